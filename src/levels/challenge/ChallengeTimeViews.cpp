#include "levels/challenge/ChallengeTimeViews.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalBuyTime)
REGISTER_COMPONENT(Modal_ChallengeExit)
REGISTER_COMPONENT(Modal_ChallengeShopTutorial)

std::string Component_UGUI_ModalBuyTime::TimeAddedText(int seconds) {
    const int minutes = seconds / 60, rest = seconds % 60;
    const char* term = minutes == 0   ? "Script/GetTime_HowMuch"
                       : rest != 0    ? "Script/GetTime_HowMuch_MinutesSeconds"
                       : minutes == 1 ? "Script/GetTime_HowMuch_JustMinute"
                                      : "Script/GetTime_HowMuch_JustMinutes";
    return Localization::Translate(term, minutes == 0 ? seconds : minutes, rest);
}

void Component_UGUI_ModalBuyTime::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const VGChallengeLevelController& race = *VGChallengeLevelController::Instance();
    const int cost = race.GetTimeBoostCost();
    UIUtils::SafeSetText(HeaderLabel,
                         Localization::Translate(race.IsTimeUp() ? "Levels/TimeUp" : "Levels/Race_MoreTime"));
    UIUtils::SafeSetText(TimeAddedLabel, TimeAddedText(int(race.GetTimeAwarded())));
    UIUtils::SafeSetText(GemCostLabel,
                         cost > 0 ? std::to_string(cost)
                                  : fmt::format("<s> {} </s>", VGChallengeLevelController::k_usualTimeCost));
    UIUtils::SafeSetActive(SpecialFreeBadge, cost == 0);
}

void Component_UGUI_ModalBuyTime::OnConfirm() {
    m_isConfirmed = true;
    Hide();
}
void Component_UGUI_ModalBuyTime::OnClosed() {
    Run(m_isConfirmed ? m_definition->ConfirmCallback : m_definition->CloseCallback);
}

void Modal_ChallengeExit::HideAndRun(Action ChallengeExitDefinition::* action) {
    const Action chosen = static_cast<const ChallengeExitDefinition&>(*m_definition).*action;
    Hide();
    Run(chosen);
}

void Modal_ChallengeShopTutorial::OnShopTutorialButtonPressed() {
    Hide();
    PopupFactory::OpenShop("challenge_tutorial");
}

} // namespace game
