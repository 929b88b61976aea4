#include "engine/object/Template.h"

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Layers.h"
#include "engine/object/Object.h"
#include "engine/object/TemplateReader.h"

#include <fstream>
#include <set>
#include <sstream>
#include <unordered_map>

namespace engine {
namespace {

struct Source {
    std::filesystem::path file; // empty for those defined in code
    std::optional<TemplateJson> json;
};

struct Library {
    std::unordered_map<std::string, std::shared_ptr<Source>> sources;
    std::set<std::string> missing; // each reported once
    Template::EmptyFieldHandler onEmptyField;
};
Library& TheLibrary() {
    static Library library;
    return library;
}

const TemplateJson* Load(const std::string& name) {
    const auto found = TheLibrary().sources.find(name);
    if (found == TheLibrary().sources.end()) return nullptr;
    Source& source = *found->second;
    if (!source.json) {
        std::ifstream file(source.file, std::ios::binary);
        std::stringstream text;
        text << file.rdbuf();
        try {
            source.json = TemplateJson::parse(text.str(), nullptr, true, true);
        } catch (const TemplateJson::parse_error& error) {
            Log::Error(source.file.string() + ": " + error.what());
            source.json = TemplateJson::object();
        }
    }
    return &*source.json;
}

} // namespace

// Makes the whole tree first, then fills the fields, and only then lets the hooks run.
class TemplateBuilder {
public:
    explicit TemplateBuilder(std::string file) : m_file(std::move(file)) {}

    Object* Build(const TemplateJson& json, const std::string& name, Object* parent) {
        Object* top = Object::CreateAsleep(name, parent);
        Fill(json, *top, *top);
        for (const Pending& pending : m_pending) ReadFields(pending);
        if (const auto& handler = TheLibrary().onEmptyField) {
            for (Component* component : m_made)
                for (const auto& [field, description] : component->GetType().fields)
                    if (description.refersTo && description.isEmpty(*component)) handler(*component, field);
        }
        return top;
    }
    static void WakeUp(Object& top) { top.WakeUp(); }

private:
    struct Pending {
        Component* component;
        const TemplateJson* fields;
        Object* top; // where its references start
    };

    void Fill(const TemplateJson& json, Object& object, Object& top) {
        TemplateReader reader(top);
        const auto read = [&](const char* key, auto apply) {
            const auto found = json.find(key);
            if (found == json.end()) return;
            try {
                apply(*found);
            } catch (const std::exception& error) {
                Complain(object, key, error);
            }
        };
        const auto vector = [&](const TemplateJson& value) {
            if (value.is_number()) return Vec3{value, value, value};
            Vec3 v;
            reader.Read(value, v);
            return v;
        };
        read("template", [&](const TemplateJson& value) {
            const auto name = value.get<std::string>();
            const TemplateJson* other = Load(name);
            if (!other) throw KeyNotFound("there is no template \"" + name + "\"");
            if (++m_depth > 32) throw InvalidOperation("templates contain each other");
            object.SetName(name);
            Fill(*other, object, object);
            --m_depth;
        });
        read("name", [&](const TemplateJson& value) { object.SetName(value.get<std::string>()); });
        read("tag", [&](const TemplateJson& value) { object.SetTag(value.get<std::string>()); });
        read("layer", [&](const TemplateJson& value) {
            object.SetLayer(value.is_number() ? value.get<int>() : LayerNumber(value.get<std::string>()));
        });
        read("active", [&](const TemplateJson& value) { object.SetActive(value.get<bool>()); });
        read("position", [&](const TemplateJson& value) { object.SetLocalPosition(vector(value)); });
        read("scale", [&](const TemplateJson& value) { object.SetLocalScale(vector(value)); });
        read("rotation", [&](const TemplateJson& value) {
            object.SetLocalRotation(value.is_number() ? Vec3{0, 0, value.get<float>()} : vector(value));
        });
        read("components", [&](const TemplateJson& value) {
            for (const auto& [name, fields] : value.items()) AddComponent(name, fields, object, top);
        });
        read("children", [&](const TemplateJson& value) {
            for (const auto& child : value) Fill(child, *Object::Create("Child", &object), top);
        });
        read("at", [&](const TemplateJson& value) {
            for (const auto& [path, more] : value.items()) {
                Object* below = object.Find(path);
                if (!below) throw KeyNotFound("there is no child \"" + path + "\"");
                Fill(more, *below, top);
            }
        });
    }

    void AddComponent(const std::string& name, const TemplateJson& fields, Object& object, Object& top) {
        // "Blinker#2" is a second component of the same class.
        const ComponentType* type = ComponentType::Find(name.substr(0, name.find('#')));
        if (!type) {
            Complain(object, "components", KeyNotFound("there is no component class \"" + name + "\""));
            return;
        }
        Component* component = nullptr;
        if (name.find('#') == std::string::npos)
            for (const auto& present : object.Components())
                if (&present->GetType() == type) component = present.Get();
        if (!component) m_made.push_back(component = object.Add(*type));
        m_pending.push_back({component, &fields, &top});
    }

    void ReadFields(const Pending& pending) {
        TemplateReader reader(*pending.top);
        for (const auto& [key, value] : pending.fields->items()) {
            const std::string place = pending.component->GetType().name + "." + key;
            try {
                if (key == "enabled") {
                    pending.component->SetEnabled(value.get<bool>());
                    continue;
                }
                const auto* field = pending.component->GetType().fields.Find(key);
                if (!field) throw KeyNotFound("there is no such field");
                field->read(*pending.component, value, reader);
            } catch (const std::exception& error) {
                Complain(*pending.component->Owner(), place, error);
            }
        }
    }

    void Complain(const Object& object, const std::string& place, const std::exception& error) const {
        Log::Error("Template " + m_file + ", \"" + object.Name() + "\", " + place + ": " + error.what());
    }

    std::string m_file;
    int m_depth = 0;
    std::vector<Pending> m_pending;
    std::vector<Component*> m_made;
};

namespace Template {

static Object* Create(const std::string& name, Object* parent, std::optional<Vec3> position) {
    const TemplateJson* json = Load(name);
    if (!json) {
        if (TheLibrary().missing.insert(name).second) Log::Warning("There is no template \"" + name + "\"");
        return nullptr;
    }
    TemplateBuilder builder(name);
    Object* object = builder.Build(*json, name, parent);
    if (position) object->SetPosition(*position);
    TemplateBuilder::WakeUp(*object);
    return object;
}

Object* Create(const std::string& name, Object* parent) { return Create(name, parent, std::nullopt); }
Object* CreateAt(const std::string& name, Vec3 position, Object* parent) { return Create(name, parent, position); }

Object* CreateFrom(const TemplateJson& description, const std::string& name, Object* parent) {
    TemplateBuilder builder(name);
    Object* object = builder.Build(description, name, parent);
    TemplateBuilder::WakeUp(*object);
    return object;
}

bool Exists(const std::string& name) { return TheLibrary().sources.contains(name); }

void AddFolder(const std::filesystem::path& folder) {
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        if (entry.path().extension() != ".json") continue;
        const auto source = std::make_shared<Source>(Source{entry.path(), std::nullopt});
        TheLibrary().sources.insert_or_assign(entry.path().stem().string(), source);
        TheLibrary().sources.insert_or_assign(
            entry.path().lexically_relative(folder).replace_extension().generic_string(), source);
    }
    if (error) Log::Warning("No templates in " + folder.string() + ": " + error.message());
}

void Define(const std::string& name, TemplateJson description) {
    TheLibrary().sources.insert_or_assign(name, std::make_shared<Source>(Source{{}, std::move(description)}));
}

void SetEmptyFieldHandler(EmptyFieldHandler handler) { TheLibrary().onEmptyField = std::move(handler); }

} // namespace Template
} // namespace engine
