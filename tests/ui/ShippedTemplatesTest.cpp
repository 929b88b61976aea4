#include "engine/json/Json.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "tests/GameTest.h"

#include <set>

namespace game {
namespace {

class ShippedTemplatesTest : public GameTest {};

// A button whose handler has another name does nothing, and only the log of whoever presses it says so.
TEST_F(ShippedTemplatesTest, AllTheyNameIsThere) {
    const auto folder = engine::Files::ContentFolder() / "templates";
    std::set<std::string> all, extended; // by others, which add what these need
    const auto add = [&](const std::string& name, const engine::Json& description) {
        all.insert(name);
        extended.insert(description.value("template", ""));
    };
    for (const auto& entry : std::filesystem::recursive_directory_iterator(folder)) {
        const std::string file = std::filesystem::relative(entry.path(), folder).string();
        if (!file.ends_with(".json")) continue;
        const engine::Json json = engine::ReadJsonFile(entry.path());
        if (file.ends_with(".templates.json"))
            for (const auto& [name, description] : json.items()) add(name, description);
        else
            add(file.substr(0, file.size() - 5), json);
    }
    ASSERT_GT(all.size(), 1000u);
    engine::Object* asleep = engine::Object::Create("Asleep");
    asleep->SetActive(false);
    for (const std::string& name : all)
        if (!extended.contains(name)) engine::Template::Create(name, asleep);
    for (const char* fault : {"has no handler", "there is no child", "there is no such field"})
        EXPECT_EQ(LogText().find(fault), std::string::npos) << fault;
}

} // namespace
} // namespace game
