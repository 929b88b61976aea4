#pragma once

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/object/Object.h"
#include "engine/object/TemplateReader.h"
#include "engine/store/Files.h"

#include <memory>
#include <string>
#include <unordered_map>

namespace engine {

// A record with FIELDS from content/data/NAME.json, which may name sprites, sounds and colours as templates
// do. Read once. Null, and a line in the log, when there is no such file or it can't be read.
template <HasFields T> std::shared_ptr<const T> LoadDataAsset(const std::string& name) {
    static std::unordered_map<std::string, std::shared_ptr<const T>> loaded;
    if (const auto found = loaded.find(name); found != loaded.end()) return found->second;
    const Files::Path file = Files::FindContent("data/" + name + ".json");
    if (file.empty()) {
        Log::Warning("There is no data asset \"" + name + "\"");
        return nullptr;
    }
    auto asset = std::make_shared<T>();
    try {
        Object* nothing = Object::Create("DataAsset"); // data assets refer to no objects
        TemplateReader(*nothing).Read(ReadJsonFile(file), *asset);
        DestroyNow(nothing);
    } catch (const std::exception& error) {
        Log::Error(file.string() + ": " + error.what());
        return nullptr;
    }
    return loaded[name] = asset;
}

} // namespace engine
