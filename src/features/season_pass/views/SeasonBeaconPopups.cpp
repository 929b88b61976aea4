/*
 * Fills the dialog that sets a season reward beside its better version, and leads on to the beacon
 * upgrade. Fill runs the same lambda for both rewards, so the two sides follow the same rules for
 * icon, name and amount. The picture of the button tells whether the season beacon can be upgraded
 * now.
 */
#include "features/season_pass/views/SeasonBeaconPopups.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(ModalDialog_SeasonBeaconRewardUpgrade)

void ModalDialog_SeasonBeaconRewardUpgrade::Fill(const SeasonBeaconRewardUpgradeDefinition& definition) {
    VGAnalyticsHelper::SendUIEvent_Revised("reward_info", "season tracker screen");
    // Missing widgets are tolerated: the icon is checked here, and the texts go through the
    // SafeSet helpers.
    const auto show = [](const SeasonQuestRewardData& reward, Component_UGUI_DrawnObjectIcon* icon,
                         engine::Label* name, engine::Label* amount) {
        if (icon) icon->CreateLayeredObject(reward.Id, true);
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(reward.Id);
        // Only camp objects with a visible level get a second line under the name. An id without a
        // definition just leaves that line out.
        const bool hasLevel =
            reward.Type == SeasonQuestRewardType::CampObject && kind && kind->HasVisibleLevel();
        UIUtils::SafeSetText(name, SeasonUIHelper::NameOf(reward) +
                                       (hasLevel ? "\n" + kind->GetVisibleLevelText() : ""));
        // An amount of 5 reads "+5%" for a boost and "x5" for the rest, and a single item still
        // reads "x1".
        UIUtils::SafeSetText(amount, reward.IsBoost() ? "+" + std::to_string(reward.Amount) + "%"
                                                      : "x" + std::to_string(reward.Amount));
    };
    show(definition.First, _firstItemVisual, _firstText, _firstAmount);
    show(definition.Second, _secondItemVisual, _secondText, _secondAmount);
    UIUtils::SafeSetSprite(Beacon, engine::SpriteLibrary::Get(SeasonBeaconManager::IsReadyToUpgrade()
                                                                  ? "ui_button_green"
                                                                  : "ui_button_blue"));
}
void ModalDialog_SeasonBeaconRewardUpgrade::OnUpgradeButton() {
    // CloseAll comes first so that it can't catch the beacon dialog opened by the next call.
    PopupManager::CloseAll();
    Modal_BeaconUpgrade::Show(FeatureBeaconType::Season);
}

} // namespace game
