#pragma once

#include "engine/base/Math.h"

#include <nlohmann/json_fwd.hpp>

#include <filesystem>
#include <functional>
#include <optional>
#include <string>

namespace engine {

class Component;
class Object;

// Objects described in JSON files:
//
//   { "name": "Popup_Hello", "position": [0, 0, 0], "scale": 1, "rotation": 0, "active": true, "layer": "UI",
//     "components": { "Popup_Hello": { "title": "Panel/Title" }, "Image": { "sprite": "ui_panel" } },
//     "children": [ { "name": "Panel", ... },
//                   { "template": "Button", "name": "Okay", "components": {...}, "at": { "Text": {...} } } ]
//                   }
//
// References to objects and components are child paths from the template's top. Handlers are
// "Component.Method", "Child/Path:Component.Method", or [handler, argument]. A child made from another
// template may set more fields on it, and on the nodes below it with "at".
namespace Template {

// Null, and a line in the log, when there is no such template.
Object* Create(const std::string& name, Object* parent = nullptr);
// At a point of the world.
Object* CreateAt(const std::string& name, Vec3 position, Object* parent = nullptr);
Object* CreateFrom(const nlohmann::ordered_json& description, const std::string& name,
                   Object* parent = nullptr);
bool Exists(const std::string& name);
void RequireSound(const std::string& name); // throws, with the place, when its file can't be read

// Every *.json below the folder is a template, named by its path: "popups/Hello.json" is "Hello" and
// "popups/Hello". Read when first used; App::OpenContent adds the shipped ones. A file *.templates.json holds
// several, each under its name.
void AddFolder(const std::filesystem::path& folder);
void RemoveFolder(const std::filesystem::path& folder);
void Define(const std::string& name, nlohmann::ordered_json description);

// Called for each component that a template made, before the first hook runs, to fill in what the template
// leaves out. `isUsed` tells whether the template mentions a field, or binds a method to something.
using Completer =
    std::function<void(Component& component, const std::function<bool(const std::string&)>& isUsed)>;
void SetCompleter(Completer completer);

} // namespace Template
} // namespace engine
