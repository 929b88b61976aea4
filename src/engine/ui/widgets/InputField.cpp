/*
 * Lets the player edit a text with touches, keys and an input method. One field at a time has the
 * focus, kept in s_focused; its Tick looks for touches elsewhere, reads the keys, takes over the
 * composed text and places the caret. Edits go through Insert or Erase into SetText, which cuts,
 * shows and reports. The text is stored as UTF-8 while the caret counts code points, so each edit
 * converts there and back. Composed text is merely shown at the caret until it arrives as typed
 * text.
 */
#include "engine/ui/widgets/InputField.h"

#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/text/Font.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

#include <algorithm>
#include <numbers>

namespace engine {

REGISTER_COMPONENT(InputField)

namespace {

Ref<InputField> s_focused;
// Shared by the fields: after Tab the next one may still have its Tick in this frame and would
// read the same presses again.
int s_keysReadInFrame = -1; // what led to the next field isn't for that one, too

// Made on first use, so that SetClipboard also works before this file's statics are set up.
std::function<std::string()>& TheClipboard() {
    static std::function<std::string()> read;
    return read;
}

} // namespace

void InputField::SetClipboard(std::function<std::string()> read) {
    TheClipboard() = std::move(read);
}

InputField* InputField::Focused() {
    return s_focused;
}

void InputField::SetUpOnCreate() {
    TouchHandler::SetUpOnCreate();
    // Takes the first label that isn't the placeholder, unless one is set already.
    for (Label* found : Owner()->GetAllInChildren<Label>(true))
        if (!label && found != placeholder) label = found;
    if (label) {
        label->rich = false; // what players write never acts as a mark
        label->shrinks = false;
        label->wrap = multiline;
        if (multiline) label->anchor = TextAnchor::Top;
        // What the template wrote in the label becomes the text, unless the game has set one
        // before.
        if (m_text.empty()) m_text = label->Text();
    }
    Show();
}

void InputField::SetText(const std::string& text) {
    std::u32string letters = ToCodePoints(text);
    // Counts code points, not bytes: with a limit of 3, "äöü" stays whole although it has 6 bytes.
    if (characterLimit > 0 && int(letters.size()) > characterLimit)
        letters.resize(std::size_t(characterLimit));
    const std::string kept = FromCodePoints(letters);
    // Before the comparison, so that the caret is within the text even when nothing else changes.
    m_caret = std::min(m_caret, int(letters.size()));
    if (kept == m_text) return;
    m_text = kept;
    // Any real change ends an offer. That is why Offer sets its mark after calling this.
    m_isOffered = false;
    // The label is up to date before listeners run.
    Show();
    changed(m_text);
}

void InputField::Offer(const std::string& text) {
    SetText(text);
    m_isOffered = true;
}

std::string InputField::LengthText() const {
    return LengthText(ToCodePoints(m_text).size(), std::size_t(characterLimit));
}
std::string InputField::LengthText(std::size_t length, std::size_t limit) {
    const std::string text = std::to_string(length) + "/" + std::to_string(limit);
    // 15 of 16 stays plain, 16 of 16 is marked.
    return length < limit ? text : "<color=#b02e36>" + text + "</color>";
}

void InputField::Show() {
    std::u32string shown = ToCodePoints(m_text);
    // The composed text goes into the shown copy alone; m_text and the listeners don't know of it
    // yet.
    shown.insert(std::size_t(std::clamp(m_caret, 0, int(shown.size()))), ToCodePoints(m_composed));
    // After the insertion, so that composed letters are hidden, too. The number of characters
    // stays the same, so caret positions still fit the label's layout.
    if (secret) shown.assign(shown.size(), U'•');
    if (label) label->SetText(FromCodePoints(shown));
    if (placeholder) placeholder->Owner()->SetActive(shown.empty());
}

void InputField::Compose(const std::string& text) {
    if (text == m_composed) return;
    m_composed = text;
    Show();
}

void InputField::Nod() {
    constexpr float k_depth = 4, k_seconds = 0.2f;
    // A second nod during the first would take the lowered position for the resting place and
    // leave the field there.
    if (Tween::CountNamed(Owner(), "Nod") > 0) return;
    RectTransform* rect = RectTransform::Of(Owner());
    const Vec2 place = rect->AnchoredPosition();
    Tween::Value(Owner(), 0, 1, k_seconds, [rect, place](float time) {
        // Half a sine wave: down by 4 at half time and back at the end. At time 1 the exact place
        // is set, without a rounding rest.
        const float depth = k_depth * std::sin(time * std::numbers::pi_v<float>);
        rect->SetAnchoredPosition(place - Vec2{0, time < 1 ? depth : 0});
    }).Named("Nod");
}

void InputField::Focus() {
    if (s_focused == this || !interactable) return;
    // The former field reports its end before this one takes over.
    if (s_focused) s_focused->Unfocus();
    s_focused = this;
    if (ring) ring->SetActive(true);
    m_endedByReturn = false;
    // The caret starts at the end; OnRelease then moves it to where the press was.
    m_caret = int(ToCodePoints(m_text).size());
    m_caretSince = Time::RealNow();
}

void InputField::Unfocus() {
    if (s_focused != this) return;
    // Cleared first, so that a further Unfocus from a listener or from OnDisabled returns at once
    // and the end is told once.
    s_focused = nullptr;
    m_isAllSelected = false;
    Compose("");
    if (ring) ring->SetActive(false);
    for (const Ref<Picture>& line : {m_caretLine, m_underline, m_selection})
        if (line) line->Owner()->SetActive(false);
    // Back from wherever KeepInView moved it, so that the beginning is seen again.
    if (label) label->GetRect().SetAnchoredPosition({});
    ended(m_text);
}

void InputField::OnRelease(const WidgetTouch& touch, bool inside) {
    if (!inside || !label || !CanvasGroup::AllowsUse(Owner())) return;
    Focus();
    // While an input method composes, its text stands at the caret, which therefore stays.
    if (!m_composed.empty()) return;
    // The first press on an offered text selects it, so typing replaces it; the exchange makes the
    // next press an ordinary one.
    if (std::exchange(m_isOffered, false)) return SelectAll();
    const Rect area = label->GetRect().Area();
    const Vec2 inOwnSpace = ToLocal(touch.position);
    // From the field's space through the world into the label's, then measured from the label's
    // lower left corner, where its layout begins.
    const Vec2 inText = label->Owner()->ToLocal(Owner()->World().Point(Vec3(inOwnSpace))).XY();
    MoveCaret(label->GetLayout().GapAt(inText - Vec2{area.x, area.y}));
}

void InputField::Tick() {
    if (s_focused != this) return;
    for (const Touch& touch : Input::Touches()) {
        // Only a touch that begins now can take the focus away. Others start at the owner, so the
        // climb ends at once and they count as inside.
        const Object* at = touch.phase == TouchPhase::Began ? WidgetTouches::At(touch.position) : Owner();
        while (at && at != Owner()) at = at->Parent();
        if (!at) {
            Unfocus();
            return;
        }
    }
    ReadKeys();
    // Tab, Escape or Return may have ended the focus; composing or a caret would then appear in a
    // field that no longer has it.
    if (s_focused != this) return;
    Compose(Input::ComposedText());
    PlaceCaret();
}

void InputField::ReadKeys() {
    // The exchange stores this frame and gives back the last one: if they are equal, the keys have
    // been read.
    if (std::exchange(s_keysReadInFrame, Time::Frame()) == Time::Frame()) return;
    const std::u32string typed = ToCodePoints(Input::TypedText());
    if (!typed.empty()) Insert(typed);
    if (!m_composed.empty()) return; // they belong to the input method
    for (const KeyPress& press : Input::KeyPresses()) {
        // Asked anew for each press, as an earlier one in the same frame may have changed the
        // text.
        const int length = int(ToCodePoints(m_text).size());
        switch (press.key) {
        case Key::Left:
            MoveCaret(m_caret - 1);
            break;
        case Key::Right:
            MoveCaret(m_caret + 1);
            break;
        case Key::Up:
            MoveCaretByLines(-1);
            break;
        case Key::Down:
            MoveCaretByLines(1);
            break;
        case Key::Home:
            MoveCaret(0);
            break;
        case Key::End:
            MoveCaret(length);
            break;
        case Key::Backspace:
            // Inserting nothing into a full selection just removes it.
            if (m_isAllSelected)
                Insert(U"");
            else if (m_caret > 0)
                Erase(--m_caret);
            break;
        case Key::Delete:
            if (m_isAllSelected)
                Insert(U"");
            else if (m_caret < length)
                Erase(m_caret);
            break;
        case Key::A:
            if (press.control) SelectAll();
            break;
        case Key::V:
            // Pasted text takes the same way as typed text, with the limit and the validator.
            if (press.control && TheClipboard()) Insert(ToCodePoints(TheClipboard()()));
            break;
        case Key::Tab:
            GoToField(press.shift ? -1 : 1);
            // Returns rather than breaks: the remaining presses of this frame are dropped.
            return;
        case Key::Escape: // leaves the field; the next press closes what it stands on
            Input::Spend(Key::Escape);
            Unfocus();
            return;
        case Key::Return:
            if (multiline) {
                Insert(U"\n");
                break;
            }
            // Set before Unfocus, so that listeners of ended can ask for it.
            m_endedByReturn = true;
            Unfocus();
            return;
        default:
            break;
        }
    }
}

void InputField::MoveCaret(int letter) {
    // Clamped here, so callers may step past either end.
    m_caret = std::clamp(letter, 0, int(ToCodePoints(m_text).size()));
    m_isAllSelected = false;
    m_caretSince = Time::RealNow();
}

void InputField::SelectAll() {
    MoveCaret(int(ToCodePoints(m_text).size()));
    // After MoveCaret, which takes the selection back. An empty text never counts as selected.
    m_isAllSelected = !m_text.empty();
}

// Round and round, in the order in which they stand there. What is typed then replaces what the field held.
void InputField::GoToField(int step) {
    const auto* canvas = Owner()->GetInParents<Canvas>();
    if (!canvas) return;
    std::vector<InputField*> fields = canvas->Owner()->GetAllInChildren<InputField>();
    // Fields that can't be used are passed over; if this one is among them, Tab does nothing.
    std::erase_if(fields, [](const InputField* field) {
        return !field->interactable || !CanvasGroup::AllowsUse(field->Owner());
    });
    const auto own = std::ranges::find(fields, this);
    if (own == fields.end() || fields.size() < 2) return;
    const std::ptrdiff_t count = std::ssize(fields);
    // Adding count keeps the number from going negative, for which % would give a negative rest:
    // of three fields, going back from the first gives (0 - 1 + 3) % 3 = 2, the last.
    InputField* next = fields[std::size_t((own - fields.begin() + step + count) % count)];
    next->Focus();
    next->SelectAll();
}

void InputField::MoveCaretByLines(int lines) {
    if (!label) return;
    const TextLayout& layout = label->GetLayout();
    // Aims at the middle of the letters rather than at their foot, so that the point lies well
    // within the line it should find.
    const Vec2 middle{0, layout.FontSize() * 0.35f};
    // Upwards is positive, so a step down is negative. With size 20 and a line height of 1.2, one
    // line down is -24.
    const Vec2 way{0, -float(lines) * layout.FontSize() * layout.GetFont().LineHeight()};
    MoveCaret(layout.GapAt(layout.PenAt(m_caret) + middle + way));
}

// The letter must exist; both callers check that before.
void InputField::Erase(int letter) {
    std::u32string letters = ToCodePoints(m_text);
    letters.erase(std::size_t(letter), 1);
    SetText(FromCodePoints(letters));
    m_caretSince = Time::RealNow();
}

void InputField::Insert(std::u32string_view typed) {
    std::u32string letters = ToCodePoints(m_text);
    // Typing over a selection begins with an empty text, so the caret has to go to 0 before
    // anything is inserted.
    if (std::exchange(m_isAllSelected, false)) letters.clear(), m_caret = 0;
    bool isRefused = false;
    for (char32_t letter : typed) {
        // Pasted lines are joined by spaces in a field with one line.
        if (letter == '\n' && !multiline) letter = ' ';
        // Other control characters vanish without a nod.
        if (letter < 32 && letter != '\n') continue;
        // From here on 0 means refused. A full field doesn't ask the validator, which otherwise
        // sees the text with the letters already taken from this input. Pasting "defg" after "abc"
        // with a limit of 5 gives "abcde" and one nod.
        if (characterLimit > 0 && int(letters.size()) >= characterLimit)
            letter = 0;
        else if (validator)
            letter = validator(FromCodePoints(letters), m_caret, letter);
        if (letter != 0) letters.insert(std::size_t(m_caret++), 1, letter);
        isRefused |= letter == 0;
    }
    if (isRefused) Nod();
    SetText(FromCodePoints(letters));
    m_caretSince = Time::RealNow();
}

Ref<Picture> InputField::MakeLine(const char* name) const {
    // A child of the label, so it moves along when KeepInView shifts the text.
    auto* line = Object::Create(name, label->Owner())->Add<Picture>();
    line->texture = std::make_shared<Texture>(Image(2, 2, {}));
    line->touchable = false;
    // With anchor and pivot in the lower left corner, positions from the layout can be used as
    // they are.
    line->GetRect().SetAnchors(AnchorPreset::BottomLeft);
    line->GetRect().SetPivot({0, 0});
    return line;
}

void InputField::Underline(Vec2 from, Vec2 to) {
    if (!m_underline) m_underline = MakeLine("Underline");
    // Just the part in the last line gets underlined, from the line's start.
    if (from.y != to.y) from = {0, to.y}; // it goes on in the next line
    m_underline->GetRect().SetSize({to.x - from.x, 2});
    m_underline->GetRect().SetAnchoredPosition(from - Vec2{0, 5});
    m_underline->SetColor(label->GetColor());
}

void InputField::ShowSelection() {
    if (m_isAllSelected && !m_selection) m_selection = MakeLine("Selection");
    if (!m_selection) return;
    m_selection->Owner()->SetActive(m_isAllSelected);
    const TextLayout& layout = label->GetLayout();
    const Vec2 first = layout.PenAt(0), last = layout.PenAt(int(ToCodePoints(m_text).size()));
    // Over several lines the selection is one block as wide as the label. With size 20 and pens at
    // heights 40 and 16, it starts at 11 and is 48 high.
    const float width = first.y == last.y ? last.x - first.x : label->GetRect().Width();
    m_selection->GetRect().SetAnchoredPosition({first.x, last.y - layout.FontSize() * 0.25f});
    m_selection->GetRect().SetSize({width, first.y - last.y + layout.FontSize() * 1.2f});
    m_selection->SetColor({0.2f, 0.55f, 0.95f, 0.35f});
}

void InputField::PlaceCaret() {
    if (s_focused != this || !label) return;
    ShowSelection();
    if (!m_caretLine) m_caretLine = MakeLine("Caret");
    const TextLayout& layout = label->GetLayout();
    const bool isComposing = !m_composed.empty();
    // An empty line has no letter to go by, so the caret is centred: in a label 40 high with size
    // 20, the pen is at 20 - 7 = 13.
    const bool isInMiddle = m_text.empty() && !isComposing && !multiline;
    const Vec2 pen = isInMiddle ? Vec2{0, label->GetRect().Height() / 2 - layout.FontSize() * 0.35f}
                                : layout.PenAt(m_caret + int(ToCodePoints(m_composed).size()));
    if (isComposing) Underline(layout.PenAt(m_caret), pen);
    if (m_underline) m_underline->Owner()->SetActive(isComposing);
    const Vec2 bottom = pen - Vec2{0, layout.FontSize() * 0.25f};
    RectTransform& rect = m_caretLine->GetRect();
    rect.SetSize({3, layout.FontSize() * 1.2f});
    rect.SetAnchoredPosition(bottom);
    // Needs the caret's size, set above, and must come before the place on the screen is worked
    // out, since it moves the label.
    KeepInView(bottom);
    m_caretLine->SetColor(label->GetColor());
    // Seen for 0.6 of every second. Each edit or move starts the count anew, so the caret stays
    // visible while the player types.
    m_caretLine->Owner()->SetActive(std::fmod(Time::RealNow() - m_caretSince, 1.0) < 0.6);
    const Canvas* canvas = Owner()->GetInParents<Canvas>();
    if (const Camera* camera = canvas ? canvas->GetCamera() : nullptr)
        Input::SetCaretPlace(camera->WorldToScreen(label->Owner()->World().Point(Vec3(bottom))));
}

// The text stands in a mask of its own size.
void InputField::KeepInView(Vec2 caret) {
    RectTransform& text = label->GetRect();
    const Vec2 size = m_caretLine->GetRect().Size(), room = text.Size() - size;
    const auto moved = [](float now, float at, float room) {
        // The caret is in view while its place plus the shift lies between 0 and room. With room
        // 197 and the caret at 250, a shift of 0 becomes -53; back at 100 it stays -53, and at 20
        // it becomes -20. The max keeps clamp's bounds in order when the caret is larger than the
        // field.
        return std::clamp(now, -at, std::max(-at, room - at));
    };
    const Vec2 now = text.AnchoredPosition();
    // Text never moves right of its start, nor, with several lines, below its top.
    text.SetAnchoredPosition({std::min(0.f, moved(now.x, caret.x, room.x)),
                              multiline ? std::max(0.f, moved(now.y, caret.y, room.y)) : 0});
}

} // namespace engine
