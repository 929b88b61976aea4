/*
 * Lets one field at a time take typed letters and keys, and shows a blinking caret in it.
 * s_focused is shared by all fields and names the one that listens; Return, a touch elsewhere or
 * the focus of another field ends its turn. While focused, Tick looks at touches, then keys, then
 * places the caret. m_caret counts code points, not bytes, and edits go through SetText, which
 * cuts, stores, shows and reports the text.
 */
#include "engine/ui/InputField.h"

#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/Font.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Label.h"
#include "engine/ui/Picture.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"

namespace engine {

REGISTER_COMPONENT(InputField)

namespace {

Ref<InputField> s_focused;

} // namespace

InputField* InputField::Focused() {
    return s_focused;
}

void InputField::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    for (Label* found : Owner()->GetAllInChildren<Label>(true))
        if (!label && found != placeholder) label = found;
    if (label) {
        label->rich = false; // what players write never acts as a mark
        if (m_text.empty()) m_text = label->Text();
    }
    Show();
}

void InputField::SetText(const std::string& text) {
    std::u32string letters = ToCodePoints(text);
    // Cutting code points instead of bytes never splits a letter: a limit of 3 turns "añbc" into
    // "añb". A limit of 0 or less means none.
    if (characterLimit > 0 && int(letters.size()) > characterLimit)
        letters.resize(std::size_t(characterLimit));
    const std::string kept = FromCodePoints(letters);
    m_caret = std::min(m_caret, int(letters.size()));
    if (kept == m_text) return;
    m_text = kept;
    Show();
    changed(m_text);
}

void InputField::Show() {
    if (label) label->SetText(m_text);
    if (placeholder) placeholder->Owner()->SetActive(m_text.empty());
}

void InputField::Focus() {
    if (s_focused == this || !interactable) return;
    // Comes before s_focused changes, since Unfocus does nothing for a field that is no longer the
    // focused one.
    if (s_focused) s_focused->Unfocus();
    s_focused = this;
    m_endedByReturn = false;
    m_caret = int(ToCodePoints(m_text).size());
    m_caretSince = Time::RealNow();
}

void InputField::Unfocus() {
    if (s_focused != this) return;
    // Cleared before ended is called, so a handler finds no focus and can give it to another
    // field.
    s_focused = nullptr;
    if (m_caretLine) m_caretLine->Owner()->SetActive(false);
    ended(m_text);
}

void InputField::OnRelease(const WidgetTouch& touch, bool inside) {
    if (!inside || !label || !CanvasGroup::AllowsUse(Owner())) return;
    Focus();
    const float x = ToLocal(touch.position).x - label->Owner()->LocalPosition().x - label->GetRect().Area().x;
    const int length = int(ToCodePoints(m_text).size());
    // Focus put the caret at the end; the touch now decides. With letters 10 wide starting at 0, a
    // touch at 14 is past the middle of the first (5) but not of the second (15), so the caret
    // goes to 1.
    m_caret = 0;
    while (m_caret < length && (PlaceOf(m_caret) + PlaceOf(m_caret + 1)) / 2 < x) ++m_caret;
}

void InputField::Tick() {
    if (s_focused != this) return;
    for (const Touch& touch : Input::Touches()) {
        // A touch that did not just begin counts as inside, so dragging out of the field keeps the
        // focus.
        const Object* at = touch.phase == TouchPhase::Began ? WidgetTouches::At(touch.position) : Owner();
        while (at && at != Owner()) at = at->Parent();
        if (!at) {
            Unfocus();
            return;
        }
    }
    ReadKeys();
    PlaceCaret();
}

void InputField::ReadKeys() {
    for (const char32_t letter : ToCodePoints(Input::TypedText())) Insert(letter);
    for (const KeyPress& press : Input::KeyPresses()) {
        // Read anew for each key, as the one before may have changed the text.
        std::u32string letters = ToCodePoints(m_text);
        const int length = int(letters.size());
        switch (press.key) {
        case Key::Left:
            m_caret = std::max(0, m_caret - 1);
            break;
        case Key::Right:
            m_caret = std::min(length, m_caret + 1);
            break;
        case Key::Home:
            m_caret = 0;
            break;
        case Key::End:
            m_caret = length;
            break;
        case Key::Backspace:
            if (m_caret > 0) {
                // The caret steps back first: "abc" with the caret at 2 becomes "ac" with the
                // caret at 1.
                letters.erase(std::size_t(--m_caret), 1);
                SetText(FromCodePoints(letters));
            }
            break;
        case Key::Delete:
            if (m_caret < length) {
                letters.erase(std::size_t(m_caret), 1);
                SetText(FromCodePoints(letters));
            }
            break;
        case Key::Return:
            m_endedByReturn = true;
            Unfocus();
            return;
        default:
            continue;
        }
        m_caretSince = Time::RealNow();
    }
}

void InputField::Insert(char32_t letter) {
    std::u32string letters = ToCodePoints(m_text);
    // Checked before inserting, because in a full text SetText would otherwise cut off the last
    // letter to make room for one typed in the middle.
    if (letter < 32 || (characterLimit > 0 && int(letters.size()) >= characterLimit)) return;
    // The validator may swap the letter for another or refuse it by returning 0.
    if (validator) letter = validator(m_text, m_caret, letter);
    if (letter == 0) return;
    letters.insert(std::size_t(m_caret++), 1, letter);
    SetText(FromCodePoints(letters));
}

float InputField::PlaceOf(int letter) const {
    const TextLayout& layout = label->GetLayout();
    const std::u32string letters = ToCodePoints(m_text).substr(0, std::size_t(letter));
    float x = m_text.empty() ? 0 : layout.Area().x;
    for (const char32_t before : letters)
        x += layout.GetFont().Advance(before, layout.Style().weight) * layout.FontSize();
    return x;
}

void InputField::PlaceCaret() {
    // ReadKeys may just have ended the input, and the hidden caret must not come back.
    if (s_focused != this || !label) return;
    if (!m_caretLine) {
        Object* line = Object::Create("Caret", label->Owner());
        m_caretLine = line->Add<Picture>();
        m_caretLine->texture = std::make_shared<Texture>(Image(2, 2, {}));
        m_caretLine->touchable = false;
    }
    const TextLayout& layout = label->GetLayout();
    const float height = layout.FontSize() * 1.2f;
    RectTransform& rect = m_caretLine->GetRect();
    rect.SetAnchors({{0, 0.5f}, {0, 0.5f}});
    rect.SetSize({3, height});
    rect.SetAnchoredPosition({PlaceOf(m_caret), 0});
    m_caretLine->SetColor(label->GetColor());
    // Shown in the first 0.6 of each whole step: 2.3 after m_caretSince it is visible, at 2.7 it
    // is not. Keys reset that time, so the caret shows while it moves.
    m_caretLine->Owner()->SetActive(std::fmod(Time::RealNow() - m_caretSince, 1.0) < 0.6);
}

} // namespace engine
