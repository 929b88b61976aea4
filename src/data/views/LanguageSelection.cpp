#include "data/views/LanguageSelection.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/object/Register.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"

namespace game {

REGISTER_COMPONENT(LanguageSelection)

void LanguageSelection::BeginOnFirstFrame() {
    if (mList) mList->changed += {this, &LanguageSelection::Choose};
}

void LanguageSelection::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    if (!mList) return;
    const std::vector<std::string>& codes = Localization::LanguageCodes();
    mList->options.clear();
    for (const std::string& code : codes)
        mList->options.push_back(LanguageManager::GetLanguageNameFromLanguageCode(code));
    mList->SetValue(int(std::ranges::find(codes, Localization::CurrentLanguageCode()) - codes.begin()));
}

void LanguageSelection::BT_OkayPressed() {
    VGAnalyticsHelper::SendUIEvent("LanguageSelector", "Save");
    Hide();
}

void LanguageSelection::Choose(int index) {
    const std::string& code = Localization::LanguageCodes()[index];
    VGAnalyticsHelper::SendUIEvent("LanguageSelector", code);
    Localization::SetCurrentLanguageCode(code);
}

} // namespace game
