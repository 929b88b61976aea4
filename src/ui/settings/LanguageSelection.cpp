/*
 * Fills a drop-down with the language names and passes the player's choice on to LanguageManager.
 * The two static functions do the work, both for this popup's list and for the one in
 * Modal_Settings.
 */
#include "ui/settings/LanguageSelection.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(LanguageSelection)

void LanguageSelection::ShowLanguages(engine::DropDown& list) {
    list.options.clear();
    for (const auto& [name, code] : LanguageManager::LocalizedLanguageNameToCode())
        list.options.push_back(name);
    const auto current = std::ranges::find(list.options, LanguageManager::GetCurrentLanguageName());
    // The value is an index: a current language that stands third gives 2.
    list.SetValue(int(current - list.options.begin()));
}
void LanguageSelection::Choose(const engine::DropDown& list) {
    LanguageManager::PlayerSelectedNewLanguage(list.Text());
    // Read after the switch, so that the event carries the new code.
    VGAnalyticsHelper::SendUIEvent("LanguageSelector", Localization::CurrentLanguageCode());
}

void LanguageSelection::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (mList) ShowLanguages(*mList);
}
void LanguageSelection::BeginOnFirstFrame() {
    // Not done in InitFromDefinition, which may run again for the same dialog and would add the
    // handler twice.
    if (mList) mList->changed += {this, &LanguageSelection::ChangeLanguage};
}

} // namespace game
