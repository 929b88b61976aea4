#include "features/season_pass/RoyalPassManager.h"

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/draw/Screen.h"
#include "engine/ui/widgets/ListView.h"
#include "features/beacons/BeaconDiscard.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "features/season_pass/views/Component_UGUI_SeasonPassHUD.h"
#include "game/Game.h"
#include "game/VGServices.h"
#include "tests/Restart.h"
#include "tests/features/KnownAnswers.h"
#include "ui/popups/PopupManager.h"

namespace game {
namespace {

using Progress = RoyalPassProgressManager;
using enum FeatureBeaconType;

class SeasonPassTest : public RestartTest {
protected:
    void OpenCamp(const std::function<void(engine::Json&)>& change = {}) {
        KnowAnswers(DataFolder(), {"hc_basic_camp", "hc_royal_pass", "hc_royalpass_beacon"}, change);
        Game::TutorialOn = false;
        StartUp("Level_Home");
        Run(2);
        VGServices::GetTimerService()->MarkRemoteTimeClear();
        while (!DailyQuestManager::IsEnabled()) DailyQuestManager::OnEnterCamp();
        for (int missing = 200 - DrawnObject::TotalDragonPower(); missing > 0; missing -= 75)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
        FeatureBeacon::PlaceAll();
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    static void Merge(int times) {
        DrawnObject* flower = DrawnObject::All().front();
        GameActionHandler::RegisterAction(GameActionTypeID::Match, flower, times);
    }
    void OpenSeason() {
        Component_UGUI_SeasonPassHUD::OnClick();
        Run(1);
    }
};

TEST_F(SeasonPassTest, Looks) {
    OpenCamp();
    Progress::Saved.m_hasGoldPass = getenv("GOLD") != nullptr;
    if (getenv("UP")) engine::Screen::SetSize(720, 1280);
    Merge(24);
    Run(2);
    Picture("s_hud.png");
    OpenSeason();
    Picture("s_season.png");
    Press("Free");
    Run(2);
    Picture("s_claimed.png");
    PopupManager::CloseAll();
    Run(1);
    const auto look = [&](const std::string& popup) {
        PopupManager::Show(popup, PopupAdditionMode::STACK);
        Run(1.5f);
        Picture("s_" + popup + ".png");
        PopupManager::CloseAll();
        Run(0.5f);
    };
    for (const char* popup : {"ModalSeasonPurchase", "ModalGoldPassActivated", "ModalSeasonIntro", "Modal_SeasonInfo", "Modal_SeasonUpgradeError"}) look(popup);
    Component_UGUI_SeasonPassHUD::ShowMissingPower();
    Run(1);
    Picture("s_power.png");
    PopupManager::CloseAll();
    Modal_BeaconUpgrade::Show(Season);
    Run(1);
    PopupManager::CloseAll();
    Modal_BeaconUpgrade::Show(Season);
    Run(1);
    Picture("s_beacon.png");
    PopupManager::CloseAll();
    Modal_BeaconUpgrade::Show(GrindingEvent);
    Run(1);
    Picture("s_event.png");
    BeaconDiscard::Choose();
    Run(1.5f);
    Picture("s_waiting.png");
    PopupManager::CloseAll();
    OpenSeason();
    Press("Speed");
    Run(0.5f);
    Picture("s_boost.png");
}

} // namespace
} // namespace game
