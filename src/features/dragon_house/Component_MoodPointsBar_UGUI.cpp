#include "features/dragon_house/Component_MoodPointsBar_UGUI.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/anim/Tween.h"
#include "engine/base/NumberText.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseGifts.h"
#include "game/Game.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/hud/HUD_UpdatePoints.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_MoodPointsBar_UGUI)

static void OpenMoodPopup() {
    VGAnalyticsHelper::SendUIEvent_Revised("mood_point_gauge");
    VGAnalyticsHelper::SendDragonHouseCCEvent("open", HouseGifts::GetClaimedCount(), "none");
    PopupManager::Show(HouseGifts::IsCCRewardsActive() ? "ModalDialog_CampConnectionRewards_UGUI"
                                                       : "ModalMoodPoint",
                       PopupAdditionMode::STACK);
}
static const HudButton
    s_moodButton({.look = "hud/HouseMood",
                  .group = HudGroup::Goals,
                  .order = 1,
                  .places = {HudButtonInfo::InDragonHouseLevel},
                  .badge = [] { return HudBadge{.isNew = !HouseGifts::GetUnclaimedCCRewards().empty()}; },
                  .clicked = OpenMoodPopup});

void Component_MoodPointsBar_UGUI::BeginOnFirstFrame() {
    m_currentDisplayAmount = DragonHouseManager::ActiveMoodPoints();
    if (m_valueLabel) m_valueLabel->SetText(Localization::Number(m_currentDisplayAmount));
}

void Component_MoodPointsBar_UGUI::Tick() {
    if (Game::GameState() != GameStateID::InLevel || !m_valueLabel ||
        !HUD_UpdatePoints::UpdateUINumberIncrementally(*m_valueLabel, m_currentDisplayAmount,
                                                       DragonHouseManager::ActiveMoodPoints(), true))
        return;
    AudioManager::Play(SoundClipId::SFX_EmblemHitsUI);
    if (m_iconSprite && engine::Tween::CountNamed(m_iconSprite, "Punch Dust") == 0)
        engine::Tween::PunchScale(m_iconSprite, {0.25f, 0.25f}, 1).Named("Punch Dust");
}

} // namespace game
