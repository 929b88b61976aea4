/*
 * Hands out shared text styles and colours by name from one Theme object, which is made on first
 * use and survives scene loads. Unknown names give a default value and one warning each.
 */
#include "engine/ui/Theme.h"

#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"

#include <set>

namespace engine {

REGISTER_COMPONENT(Theme)

const Theme& Theme::Current() {
    static Ref<Theme> current;
    // Also true once the object is destroyed, so the next call builds a new one.
    if (!current) {
        Object* object = Template::Exists("Theme") ? Template::Create("Theme") : Object::Create("Theme");
        Scene::KeepAcrossLoads(object);
        current = object->GetOrAdd<Theme>();
    }
    return *current;
}

static void ReportOnce(const std::string& what) {
    static std::set<std::string> reported;
    // insert reports true only for a text that wasn't in the set yet.
    if (reported.insert(what).second) Log::Warning("The theme has no " + what);
}

TextStyle Theme::Text(const std::string& style) const {
    if (const TextStyle* found = texts.Find(style)) return *found;
    ReportOnce("text style \"" + style + "\"");
    return {};
}

Color Theme::GetColor(const std::string& name) const {
    if (const Color* found = colors.Find(name)) return *found;
    ReportOnce("colour \"" + name + "\"");
    return {};
}

} // namespace engine
