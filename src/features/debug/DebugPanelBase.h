#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"

#include <functional>
#include <memory>
#include <string>
#include <utility>
#include <vector>

namespace engine {
class InputField;
class Object;
class Picture;
} // namespace engine

namespace game {

// One panel of the developers' menu: a list of rows. Write its entry beside it; it is made when it is first
// opened, and lives as long as the menu:
//
//   static const DebugPanelBase::Entry<UIDebugTomeTips> s_tipsEntry(5, "Tips");
class DebugPanelBase {
public:
    struct Kind {
        int order;
        const char* name;
        std::unique_ptr<DebugPanelBase> (*make)();
    };
    static std::vector<Kind>& Kinds();
    template <class Panel> struct Entry {
        Entry(int order, const char* name) {
            Kinds().push_back({order, name, [] { return std::unique_ptr<DebugPanelBase>(new Panel); }});
        }
    };

    virtual ~DebugPanelBase() = default;
    void Show(engine::Object& rows);
    void Hide();
    void Update();         // each frame while it shows
    virtual void Tick() {} // each frame, once it was opened

protected:
    virtual void Fill() = 0; // with the rows below
    void FillAgain();        // where rows come or go

    // What a row says. Green: it is well, yellow: it waits, red: it isn't.
    static constexpr auto Plain = engine::Color::Rgb(0xf2ebff), Green = engine::Color::Rgb(0x7ee08a),
                          Yellow = engine::Color::Rgb(0xffd75e), Red = engine::Color::Rgb(0xff8a80);
    struct Words {
        std::string text;
        engine::Color color;
        Words(std::string text, engine::Color color = Plain) : text(std::move(text)), color(color) {}
        Words(const char* text) : Words(std::string(text)) {}
    };
    using Text = std::function<Words()>; // asked twice a second
    using Pressed = std::function<void()>;

    void Line(Text text);
    void Line(const std::string& text);
    engine::Object& Button(const std::string& text, Pressed pressed, const std::string& detail = {});
    engine::Object& Button(Text text, Pressed pressed);
    void GreyUnless(engine::Object& button, std::function<bool()> works);
    engine::Picture& Pictured(const std::string& text, const std::string& detail, Pressed pressed);
    // With the picture of a board object.
    void Thing(const std::string& text, const std::string& prefabName, Pressed pressed);
    void Switch(const std::string& name, bool& value, Pressed changed = {});
    engine::InputField& Field(const std::string& name, std::string& text); // which follows what is typed
    // Sets a number at Return.
    void Number(const std::string& name, int value, std::function<void(int)> set);

private:
    engine::Object& Row(const char* look);
    void Follow(std::function<void()> update); // now, and twice a second

    engine::Ref<engine::Object> m_rows; // none: it doesn't show
    std::vector<std::function<void()>> m_updates;
    double m_nextUpdate = 0;
};

} // namespace game
