#include "features/debug/DebugPanelBase.h"

#include "assets/PrefabDB.h"
#include "engine/base/NumberText.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

using engine::Object;

std::vector<DebugPanelBase::Kind>& DebugPanelBase::Kinds() {
    static std::vector<Kind> kinds;
    return kinds;
}

void DebugPanelBase::Show(Object& rows) {
    m_rows = &rows;
    FillAgain();
}
void DebugPanelBase::Hide() {
    m_rows = nullptr;
    m_updates.clear();
}
void DebugPanelBase::FillAgain() {
    if (!m_rows) return;
    m_rows->DestroyChildren();
    engine::RectTransform::Of(m_rows)->SetAnchoredPosition({}); // back to the top
    m_updates.clear();
    Fill();
}

void DebugPanelBase::Update() {
    constexpr double k_secondsBetween = 0.5;
    if (engine::Time::RealNow() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::RealNow() + k_secondsBetween;
    for (const auto& update : m_updates) update();
}
void DebugPanelBase::Follow(std::function<void()> update) {
    update();
    m_updates.push_back(std::move(update));
}

// --- Rows ---

Object& DebugPanelBase::Row(const char* look) {
    return *engine::Template::Create(look, m_rows);
}

static engine::Label* LabelOf(Object& row, const char* path) {
    return row.Find(path)->Get<engine::Label>();
}
static void Say(engine::Label* label, const auto& words) {
    if (!label) return;
    label->SetText(words.text);
    label->SetColor(words.color);
}

void DebugPanelBase::Line(const std::string& text) {
    Object& row = Row("DebugLine");
    row.SetName(text);
    row.Get<engine::Label>()->SetText(text);
}
void DebugPanelBase::Line(Text text) {
    const engine::Ref label = Row("DebugLine").Get<engine::Label>();
    Follow([label, text = std::move(text)] { Say(label, text()); });
}

Object& DebugPanelBase::Button(const std::string& text, Pressed pressed, const std::string& detail) {
    Object& row = Row("DebugRow");
    row.SetName(text);
    LabelOf(row, "Texts/Text")->SetText(text);
    LabelOf(row, "Texts/Detail")->SetText(detail);
    row.Find("Texts/Detail")->SetActive(!detail.empty());
    if (pressed) row.Get<engine::Button>()->clicked += std::move(pressed);
    return row;
}
Object& DebugPanelBase::Button(Text text, Pressed pressed) {
    Object& row = Button(text().text, std::move(pressed));
    const engine::Ref label = LabelOf(row, "Texts/Text");
    Follow([label, text = std::move(text)] { Say(label, text()); });
    return row;
}
void DebugPanelBase::GreyUnless(Object& button, std::function<bool()> works) {
    static constexpr auto k_grey = engine::Color::Rgb(0x7d7192);
    const engine::Ref pressed = button.Get<engine::Button>();
    Follow([pressed, works = std::move(works)] {
        if (!pressed) return;
        pressed->SetInteractable(works());
        pressed->label->SetColor(pressed->IsInteractable() ? Plain : k_grey);
    });
}

engine::Picture& DebugPanelBase::Pictured(const std::string& text, const std::string& detail,
                                          Pressed pressed) {
    Object& row = Row("DebugThing");
    row.SetName(detail);
    LabelOf(row, "Texts/Text")->SetText(text);
    LabelOf(row, "Texts/Detail")->SetText(detail);
    row.Get<engine::Button>()->clicked += std::move(pressed);
    return *row.Find("Icon")->Get<engine::Picture>();
}
void DebugPanelBase::Thing(const std::string& text, const std::string& prefabName, Pressed pressed) {
    const engine::Ref picture = &Pictured(text, prefabName, std::move(pressed));
    PrefabDB::GetSpriteFromPrefabAsync(prefabName, [picture](const engine::SpritePtr& sprite) {
        if (picture) picture->SetSprite(sprite);
    });
}

void DebugPanelBase::Switch(const std::string& name, bool& value, Pressed changed) {
    const auto word = [&value] { return value ? "on" : "off"; };
    Object& row = Button(name, {}, word());
    row.Get<engine::Button>()->clicked += [&value, word, changed, detail = LabelOf(row, "Texts/Detail")] {
        value = !value;
        detail->SetText(word());
        if (changed) changed();
    };
}

engine::InputField& DebugPanelBase::Field(const std::string& name, std::string& text) {
    Object& row = Row("DebugField");
    LabelOf(row, "Name")->SetText(name);
    auto& field = *row.Find("Input")->Get<engine::InputField>();
    field.Owner()->SetName(name);
    field.SetText(text);
    field.changed += [&text](const std::string& typed) { text = typed; };
    return field;
}
void DebugPanelBase::Number(const std::string& name, int value, std::function<void(int)> set) {
    Object& row = Row("DebugField");
    LabelOf(row, "Name")->SetText(name);
    auto& field = *row.Find("Input")->Get<engine::InputField>();
    field.Owner()->SetName(name);
    field.SetText(std::to_string(value));
    field.ended += [&field, set = std::move(set)](const std::string& typed) {
        if (const auto number = engine::ParseNumber<int>(typed); number && field.EndedByReturn())
            set(*number);
    };
}

} // namespace game
