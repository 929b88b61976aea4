#pragma once

#include "engine/draw/Screen.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/ui/Mask.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/SizeRule.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "texts/Localization.h"
#include "ui/popups/IModalDialog.h"
#include "ui/popups/PopupManager.h"

#include <gtest/gtest.h>

// One that has no room on a line is cut in the middle. Scripts without blanks may end a line anywhere.
inline std::string LongestWord(const engine::Label& label) {
    std::string longest, word;
    for (const char letter : label.PlainText() + " ") {
        if ((letter & 0xE0) == 0xE0) return "";
        if (letter != ' ' && letter != '-' && letter != '\n') {
            word += letter;
            continue;
        }
        if (word.size() > longest.size()) longest = word;
        word.clear();
    }
    return longest;
}
inline float WidthOfWord(const std::string& word, const engine::TextLayout& layout) {
    engine::TextStyle style = layout.Style();
    style.wrap = false;
    style.size = layout.FontSize();
    return engine::TextLayout(word, style).Size().x;
}

// Lists show a part at a time; all else stands on the dialog's paper.
inline bool IsOnPaper(const engine::Label& label) {
    const auto* paper = label.Owner()->GetInParents<engine::ScaleToFit>();
    if (!paper || label.Owner()->GetInParents<engine::Mask>()) return true;
    const engine::Rect all = engine::RectTransform::Of(paper->Owner())->WorldArea(),
                       text = engine::RectTransform::Of(label.Owner())->WorldArea();
    const float slack = all.width / 100;
    return text.x >= all.x - slack && text.Right() <= all.Right() + slack;
}

inline bool IsBelow(const engine::Object* object, const engine::Object& above) {
    while (object && object != &above) object = object->Parent();
    return object;
}
// Whether a button lies over the middle of a text. Cards and bubbles, which have no word of their own, may.
inline bool IsCovered(const engine::Label& label, const engine::Object& dialog) {
    if (label.Owner()->GetInParents<engine::Mask>()) return false;
    const engine::Rect text = engine::RectTransform::Of(label.Owner())->WorldArea();
    const engine::Vec2 middle{text.x + text.width / 2, text.y + text.height / 2};
    return std::ranges::any_of(dialog.GetAllInChildren<engine::Button>(), [&](const engine::Button* button) {
        return !button->text.empty() && !IsBelow(label.Owner(), *button->Owner()) &&
               !button->Owner()->GetInParents<engine::Mask>() &&
               engine::RectTransform::Of(button->Owner())->WorldArea().Contains(middle);
    });
}

// Every text of a dialog has room in its widget.
inline void ExpectTextsFit(const engine::Object& dialog, const std::string& where) {
    for (const engine::Label* label : dialog.GetAllInChildren<engine::Label>()) {
        const engine::Vec2 room = engine::RectTransform::Of(label->Owner())->Size(),
                           text = label->GetLayout().Size();
        if (label->Text().empty()) continue;
        EXPECT_FALSE(IsCovered(*label, dialog)) << where << label->Owner()->Name() << label->Text();
        EXPECT_TRUE(IsOnPaper(*label)) << where << label->Owner()->Name() << label->Text();
        EXPECT_LE(text.x, room.x + 1) << where << label->Owner()->Name() << label->Text();
        EXPECT_LE(WidthOfWord(LongestWord(*label), label->GetLayout()), room.x + 1)
            << where << label->Owner()->Name() << label->Text();
        EXPECT_LE(text.y, room.y + 6) << where << label->Owner()->Name() << label->Text();
    }
}

inline void ExpectTextsFit(const std::string& where) { // of the popup on screen
    for (int i = 0; i < 3; ++i) engine::Frame::Step(); // until all have taken their place
    ASSERT_TRUE(game::PopupManager::CurrentDialog()) << where;
    ExpectTextsFit(*game::PopupManager::CurrentDialog()->Owner(), where);
}

// Shows something in all languages, wide and upright.
template <class Show> void ForEveryLanguageAndShape(Show show) {
    for (const bool isUpright : {false, true}) {
        isUpright ? engine::Screen::SetSize(720, 1280) : engine::Screen::SetSize(1280, 720);
        for (const std::string& language : game::Localization::LanguageCodes()) {
            game::Localization::SetCurrentLanguageCode(language);
            show(language + (isUpright ? " upright " : " wide "));
        }
    }
}
