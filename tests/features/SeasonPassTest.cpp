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
#include "features/retention/DailyQuestManager.h"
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
    Picture("season_button.png");
    Merge(12);
    OpenSeason();
    Picture("season.png");
    PopupManager::CloseAll();
    Merge(12);
    OpenSeason();
    Picture("season_claim.png");
    Press("1/Free");
}

} // namespace
} // namespace game
