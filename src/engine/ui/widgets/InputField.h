#pragma once

#include "engine/base/Event.h"
#include "engine/object/Ref.h"
#include "engine/ui/TouchHandler.h"

#include <functional>
#include <string>
#include <string_view>

namespace engine {

class Label;
class Picture;

// A line that the player writes, or several. What is longer than the field moves with the caret. It nods at
// what it can't take. Tab leads to the next field of its canvas, with Shift to the one before.
class InputField final : public TouchHandler {
    COMPONENT(InputField, TouchHandler)
public:
    Ref<Label> label;       // none: the first one below
    Ref<Label> placeholder; // seen while the field is empty
    Ref<Object> ring;       // around the one that gets the keys
    int characterLimit = 0; // 0: none
    bool interactable = true;
    bool multiline = false; // Return begins a new line
    bool secret = false;    // shows a dot for each character
    Event<const std::string&> changed;
    Event<const std::string&> ended; // Return, or the player went elsewhere
    FIELDS(InputField, label, placeholder, ring, characterLimit, interactable, multiline, secret, changed,
           ended)

    // Asked for every typed character: the text so far, where it goes, and which. What it returns is written;
    // 0 refuses it.
    Delegate<char32_t(const std::string&, int, char32_t)> validator;

    const std::string& Text() const { return m_text; }
    void SetText(const std::string& text); // cut to the limit; tells the listeners when it changes
    void Offer(const std::string& text);   // a suggestion: who presses the field and types replaces it
    std::string LengthText() const;        // "9/16", for a label with marks: red when it is full
    static std::string LengthText(std::size_t length, std::size_t limit); // of who counts otherwise

    // Where Ctrl+V takes its text from.
    static void SetClipboard(std::function<std::string()> read);

    // The one that gets the keys; null when there is none.
    static InputField* Focused();
    void Focus();
    void Unfocus();
    bool EndedByReturn() const { return m_endedByReturn; }

    void SetUpOnCreate() override;
    void Tick() override;
    void OnDisabled() override { Unfocus(); }
    bool TakesPresses() const override { return true; }
    void OnRelease(const WidgetTouch& touch, bool inside) override;

private:
    void ReadKeys();
    void Insert(std::u32string_view typed);
    void Erase(int letter);
    void MoveCaret(int letter);
    void SelectAll();
    void GoToField(int step);
    void MoveCaretByLines(int lines);
    void Nod();
    void Show();
    void Compose(const std::string& text);
    Ref<Picture> MakeLine(const char* name) const;
    void PlaceCaret();
    void ShowSelection();
    void Underline(Vec2 from, Vec2 to);
    void KeepInView(Vec2 caret); // by moving the text

    std::string m_text;
    int m_caret = 0; // in characters
    bool m_isAllSelected = false, m_isOffered = false;
    std::string m_composed; // by an input method; it stands at the caret, underlined
    Ref<Picture> m_caretLine, m_underline, m_selection;
    bool m_endedByReturn = false;
    double m_caretSince = 0;
};

} // namespace engine
