/*
 * Changes widgets only where they exist, and turns colour codes of one toolkit into tags of the
 * other. The setters check their target and pass the value on; sprites fetched by name come back
 * through a callback that uses the same check. The converter keeps a stack of open colours,
 * because codes may nest.
 */
#include "ui/UIUtils.h"

#include "assets/PrefabDB.h"
#include "engine/anim/StateSwitch.h"
#include "engine/draw/Screen.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "texts/Localization.h"

namespace game {

using namespace engine;

void UIUtils::SafeSetActive(Object* object, bool active) {
    if (object) object->SetActive(active);
}
void UIUtils::SafeSetActive(Component* component, bool active) {
    if (component) component->Owner()->SetActive(active);
}

void UIUtils::SafeSetText(Label* label, const std::string& text) {
    if (label) label->SetText(text);
}
void UIUtils::SafeSetText(const std::vector<Ref<Label>>& labels, const std::string& text) {
    for (const Ref<Label>& label : labels) {
        SafeSetText(label, text);
        // An empty text hides the label's object, and a later text shows it again.
        SafeSetActive(label.Get(), !text.empty());
    }
}

void UIUtils::SafeSetState(StateSwitch* states, const std::string& state) {
    if (states) states->SetState(state);
}
void UIUtils::SafeSetSprite(Picture* picture, SpritePtr sprite) {
    if (picture) picture->SetSprite(std::move(sprite));
}
void UIUtils::SafeSetSprite(Picture* picture, const std::string& prefabName) {
    if (!picture) return;
    // The callback holds a Ref and checks it on arrival, as the picture may be gone by the time
    // the sprite comes.
    PrefabDB::GetSpriteFromPrefabAsync(
        prefabName,
        [picture = Ref<Picture>(picture)](const SpritePtr& sprite) { SafeSetSprite(picture.Get(), sprite); });
}

void UIUtils::SafeSetColor(Graphic* graphic, Color color) {
    if (graphic) graphic->SetColor(color);
}
void UIUtils::SafeSetAlpha(Graphic* graphic, float alpha) {
    if (graphic) graphic->SetAlpha(alpha);
}
void UIUtils::SafeSetEnabled(Component* component, bool enabled) {
    if (component) component->SetEnabled(enabled);
}
void UIUtils::SafeSetInteractable(Button* button, bool interactable) {
    if (button) button->SetInteractable(interactable);
}
void UIUtils::SafeSetSlider(Slider* slider, float value) {
    if (slider) slider->SetValue(value);
}
void UIUtils::SafeSetFillAmount(Picture* picture, float amount) {
    if (picture) picture->fillAmount = amount;
}

float UIUtils::NotchOffset() {
    const Rect safe = Screen::SafeArea();
    // The wider of the left and right margins: with a width of 2400 and a safe area from 100 to
    // 2400 it is max(100, 0) = 100.
    return std::max(safe.x, float(Screen::Width()) - safe.Right());
}

std::string UITextHelper::ConvertColorCodesFromNguiToUgui(const std::string& text) {
    std::vector<std::string> opened; // colours, outermost first
    std::string result;
    const auto isCode = [&](std::size_t at) {
        return at + 8 <= text.size() && text[at + 7] == ']' &&
               std::all_of(text.begin() + long(at) + 1, text.begin() + long(at) + 7,
                           [](unsigned char letter) { return std::isxdigit(letter); });
    };
    // At most one tag is open in the result at a time. For [FF0000]a[00FF00]b[-]c[-] the stack
    // holds one colour, two, one, then none; a, b and c each get their own tag, c in FF0000 again.
    for (std::size_t at = 0; at < text.size();) {
        if (text[at] == '[' && isCode(at)) {
            if (!opened.empty()) result += "</color>";
            opened.push_back(text.substr(at + 1, 6));
            result += "<color=#" + opened.back() + ">";
            at += 8;
        } else if (text.compare(at, 3, "[-]") == 0 && !opened.empty()) {
            opened.pop_back();
            result += "</color>";
            if (!opened.empty()) result += "<color=#" + opened.back() + ">";
            at += 3;
        } else
            result += text[at++];
    }
    // One closing tag is enough however many codes were left open, since an outer tag is closed
    // when an inner one begins.
    if (!opened.empty()) result += "</color>";
    return result;
}

std::string UITextHelper::GetLocalizationUGUI(const std::string& term) {
    return ConvertColorCodesFromNguiToUgui(Localization::Translate(term));
}

} // namespace game
