#include "engine/object/Template.h"

#include "engine/base/Log.h"
#include "engine/json/Json.h"
#include "engine/json/JsonLines.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Layers.h"
#include "engine/object/Object.h"
#include "engine/object/TemplateReader.h"
#include "engine/store/Files.h"

#include <set>
#include <unordered_map>

namespace engine {
namespace {

// A file with one template, or with several under their names.
struct Source {
    std::filesystem::path file; // empty for those defined in code
    std::string text;           // kept for the lines in messages
    std::string problem;        // why it can't be read
    std::optional<Json> json;

    const Json& Document() {
        if (json) return *json;
        try {
            text = Files::Read(file);
            json = ParseJson(text, file.string());
        } catch (const Error& error) {
            problem = error.what();
            Log::Error(problem);
            json = Json::object();
        }
        return *json;
    }
    std::string PlaceOf(const Json& part) const {
        const int line = file.empty() ? 0 : LineOf(part, *json, text);
        return line > 0 ? file.string() + ":" + std::to_string(line) : file.string();
    }
};

struct Library {
    struct Entry {
        std::shared_ptr<Source> source;
        const Json* json = nullptr; // null: the whole document, once it is read
    };
    std::unordered_map<std::string, Entry> templates;
    std::set<std::string> missing; // each reported once
    Template::Completer completer;
};
Library& TheLibrary() {
    static Library library;
    return library;
}

struct Found {
    const Source* source = nullptr;
    const Json* json = nullptr;
};
Found Load(const std::string& name) {
    const auto found = TheLibrary().templates.find(name);
    if (found == TheLibrary().templates.end()) return {};
    auto& [source, json] = found->second;
    return {source.get(), json ? json : &source->Document()};
}

} // namespace

std::string LastPart(const std::string& path) {
    return path.substr(path.rfind('/') + 1);
}

// Makes the whole tree first, then fills the fields, and only then lets the hooks run.
class TemplateBuilder {
public:
    Object* Build(const Found& found, const std::string& name, Object* parent) {
        m_source = found.source;
        Object* top = Object::CreateAsleep(name, parent);
        Fill(*found.json, *top, *top);
        if (!found.json->contains("name")) top->SetName(name);
        for (const Pending& pending : m_pending) ReadFields(pending);
        if (const auto& complete = TheLibrary().completer)
            for (Component* component : m_made)
                complete(*component, [&](const std::string& name) { return IsUsed(*component, name); });
        return top;
    }
    static void WakeUp(Object& top) { top.WakeUp(); }

private:
    struct Pending {
        Component* component;
        const Json* fields;
        Object* top; // where its references start
        const Source* source;
    };

    void Fill(const Json& json, Object& object, Object& top) {
        TemplateReader reader(top);
        const auto read = [&](const char* key, auto apply) {
            const auto found = json.find(key);
            if (found == json.end()) return;
            try {
                apply(*found);
            } catch (const std::exception& error) {
                Complain(m_source, *found, object, key, error);
            }
        };
        const auto vector = [&](const Json& value) {
            if (value.is_number()) return Vec3{value, value, value};
            Vec3 v;
            reader.Read(value, v);
            return v;
        };
        read("template", [&](const Json& value) {
            const auto name = value.get<std::string>();
            const Found other = Load(name);
            if (!other.json) throw KeyNotFound("there is no template \"" + name + "\"");
            if (m_depth == 32) throw InvalidOperation("templates contain each other");
            const Source* outer = std::exchange(m_source, other.source);
            ++m_depth;
            Fill(*other.json, object, object);
            if (!other.json->contains("name")) object.SetName(LastPart(name));
            --m_depth;
            m_source = outer;
        });
        read("name", [&](const Json& value) { object.SetName(value.get<std::string>()); });
        read("tag", [&](const Json& value) { object.SetTag(value.get<std::string>()); });
        read("layer", [&](const Json& value) {
            object.SetLayer(value.is_number() ? value.get<int>() : LayerNumber(value.get<std::string>()));
        });
        read("active", [&](const Json& value) { object.SetActive(value.get<bool>()); });
        read("position", [&](const Json& value) { object.SetLocalPosition(vector(value)); });
        read("scale", [&](const Json& value) { object.SetLocalScale(vector(value)); });
        read("rotation", [&](const Json& value) {
            object.SetLocalRotation(value.is_number() ? Vec3{0, 0, value.get<float>()} : vector(value));
        });
        read("components", [&](const Json& value) {
            for (const auto& [name, fields] : value.items()) AddComponent(name, fields, object, top);
        });
        read("children", [&](const Json& value) {
            for (const auto& child : value) Fill(child, *Object::Create("Child", &object), top);
        });
        read("at", [&](const Json& value) {
            for (const auto& [path, more] : value.items()) {
                Object* below = object.Find(path);
                if (!below) throw KeyNotFound("there is no child \"" + path + "\"");
                Fill(more, *below, top);
            }
        });
    }

    void AddComponent(const std::string& name, const Json& fields, Object& object, Object& top) {
        // "Blinker#2" is a second component of the same class.
        const ComponentType* type = ComponentType::Find(name.substr(0, name.find('#')));
        if (!type) {
            Complain(m_source, fields, object, name, KeyNotFound("there is no such component class"));
            return;
        }
        Component* component = nullptr;
        if (name.find('#') == std::string::npos)
            for (const auto& present : object.Components())
                if (&present->GetType() == type) component = present.Get();
        if (!component) m_made.push_back(component = object.Add(*type));
        m_pending.push_back({component, &fields, &top, m_source});
    }

    void ReadFields(const Pending& pending) {
        TemplateReader reader(*pending.top, &m_bound);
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
                Complain(pending.source, value, *pending.component->Owner(), place, error);
            }
        }
    }

    bool IsUsed(const Component& component, const std::string& name) const {
        return m_bound.contains({&component, name}) ||
               std::ranges::any_of(m_pending, [&](const Pending& pending) {
                   return pending.component == &component && pending.fields->contains(name);
               });
    }

    static void Complain(const Source* source, const Json& part, const Object& object,
                         const std::string& what, const std::exception& error) {
        const std::string place = source ? source->PlaceOf(part) : "";
        Log::Error((place.empty() ? "A template" : place) + ": \"" + object.Name() + "\", " + what + ": " +
                   error.what());
    }

    const Source* m_source = nullptr; // of what is being read
    int m_depth = 0;
    std::vector<Pending> m_pending;
    std::vector<Component*> m_made;
    TemplateReader::BoundMethods m_bound;
};

namespace Template {

static Object* Create(const std::string& name, Object* parent, std::optional<Vec3> position) {
    const Found found = Load(name);
    if (!found.json) {
        if (TheLibrary().missing.insert(name).second) Log::Warning("There is no template \"" + name + "\"");
        return nullptr;
    }
    Object* object = TemplateBuilder().Build(found, LastPart(name), parent);
    if (position) object->SetPosition(*position);
    TemplateBuilder::WakeUp(*object);
    return object;
}

Object* Create(const std::string& name, Object* parent) {
    return Create(name, parent, std::nullopt);
}
Object* CreateAt(const std::string& name, Vec3 position, Object* parent) {
    return Create(name, parent, position);
}

Object* CreateFrom(const Json& description, const std::string& name, Object* parent) {
    Object* object = TemplateBuilder().Build({nullptr, &description}, name, parent);
    TemplateBuilder::WakeUp(*object);
    return object;
}

bool Exists(const std::string& name) {
    return TheLibrary().templates.contains(name);
}
void RequireSound(const std::string& name) {
    const Found found = Load(name);
    if (found.source && !found.source->problem.empty()) throw FormatError(found.source->problem);
}

void AddFolder(const std::filesystem::path& folder) {
    constexpr std::string_view several = ".templates.json";
    auto& templates = TheLibrary().templates;
    std::error_code error;
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder, error)) {
        const std::filesystem::path& file = entry.path();
        if (file.extension() != ".json") continue;
        const auto source = std::make_shared<Source>(Source{file});
        if (file.string().ends_with(several)) {
            for (const auto& [name, json] : source->Document().items())
                templates.insert_or_assign(name, Library::Entry{source, &json});
            continue;
        }
        const std::string path = file.lexically_relative(folder).replace_extension().generic_string();
        templates.insert_or_assign(file.stem().string(), Library::Entry{source});
        templates.insert_or_assign(path, Library::Entry{source});
    }
    if (error) Log::Warning("No templates in " + folder.string() + ": " + error.message());
}

void RemoveFolder(const std::filesystem::path& folder) {
    const std::string start = (folder / "").string();
    std::erase_if(TheLibrary().templates,
                  [&](const auto& entry) { return entry.second.source->file.string().starts_with(start); });
}

void Define(const std::string& name, Json description) {
    const auto source = std::make_shared<Source>();
    source->json = std::move(description);
    TheLibrary().templates.insert_or_assign(name, Library::Entry{source});
}

void SetCompleter(Completer completer) {
    TheLibrary().completer = std::move(completer);
}

} // namespace Template
} // namespace engine
