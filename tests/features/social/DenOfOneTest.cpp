#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "data/time/ITimerService.h"
#include "engine/base/Clock.h"
#include "engine/object/Object.h"
#include "features/events/VGEventManager.h"
#include "features/events/well/Component_WishingWell.h"
#include "features/events/well/VGEventWishingWell.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGNakamaCompetition.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "game/VGServices.h"
#include "platform/server/LocalServer.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/ServedGame.h"
#include "tests/features/CountThings.h"

namespace game {
namespace {

using Dens = VGNakamaGroupService;
using Points = DenChestPointSystem;
using engine::Json;
using platform::LocalServer::MoveClock;
using platform::LocalServer::Next;

// On the game's own server, where nobody else is.
class DenOfOneTest : public ServedGameTest {
protected:
    template <class T> T Ask(const engine::Promise<T>& question) {
        EXPECT_TRUE(Comes([&] { return question.IsSettled(); }));
        return question.Value();
    }
    void OpenWithDen() {
        OpenCamp();
        EXPECT_TRUE(Comes([] {
            DensUI::CreateInstanceIfNotExists();
            return Dens::IsInitialized();
        }));
        if (!Dens::MyGroup()) {
            EXPECT_TRUE(Ask(VGServices::GetFriendService()->SetProfileInfo("Moon", "Profile_picture_3")));
            EXPECT_EQ(Ask<RpcResponseCode>(
                          Dens::CreateGroupAsync({.Name = "Moonmeadow", .Desc = "Quiet", .Language = "en"})),
                      RpcResponseCode::Success);
        }
        EXPECT_TRUE(Comes(DenChestConfigManager::IsConfigLoaded));
    }
    static void Hatch(int dragons) {
        for (int i = 0; i < dragons; ++i)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {});
    }
    bool IsAllTold() {
        return Comes([] { return DenChestState::Saved.m_pointsToTell == 0; });
    }
    static int PointsOnServer() { return DenChestState::Saved.m_pointsTold; }
    void PassDays(int days) {
        MoveClock(days * 86400);
        engine::Clock::Advance(engine::TimeSpan::FromDays(days));
        VGServices::GetTimerService()->UpdateRemoteTime();
    }
};

TEST_F(DenOfOneTest, PointsAreNeitherLostNorCountedTwiceWhateverIsCutOrKilled) {
    int earned = 0;
    PlayEarlier([&] { // the server has heard, but the game doesn't know
        OpenWithDen();
        Hatch(1);
        EXPECT_TRUE(Comes([] { return Points::GetMyChestScore() > 0; }));
        EXPECT_TRUE(IsAllTold());
        Next("/social/write_record", {.cutAfter = 0, .times = platform::LocalServer::k_always});
        Hatch(1);
        const auto hasAsked = [] {
            const auto calls = platform::LocalServer::Calls();
            return std::ranges::count(calls, "POST /social/write_record") >= 2;
        };
        EXPECT_TRUE(Comes(hasAsked));
    });
    OpenWithDen();
    EXPECT_TRUE(IsAllTold());
    earned = int(Points::GetMyChestScore());
    EXPECT_EQ(earned % 2, 0);
    EXPECT_EQ(PointsOnServer(), earned);
    Hatch(1);
    EXPECT_TRUE(Comes([&] { return Points::GetMyChestScore() > earned; }));
    EXPECT_EQ(Points::GetMyChestScore(), earned / 2 * 3);
}

TEST_F(DenOfOneTest, ItsChestLiesInTheCampAndOpensOnce) {
    OpenWithDen();
    Hatch(12);
    EXPECT_TRUE(Comes(Points::DidUserPassEligibility));
    EXPECT_TRUE(IsAllTold());
    PassDays(7);
    EXPECT_TRUE(Comes(VGDenUtils::DoesUserHaveClaimableDenChest));
    const std::string kind = VGDenUtils::GetDenChestPrefabName(DenChestState::ClaimableLevel, false);
    DensUI::OpenMainPanel(DensPanelType::Chest);
    Run(1);
    Picture("dens_chest_ready.png");
    Press("Take");
    Run(1);
    PopupManager::CloseAll();
    DensUI::CloseMainPanel();
    Run(1);
    EXPECT_EQ(CountThings(kind), 1);
    EXPECT_FALSE(VGDenUtils::DoesUserHaveClaimableDenChest());
    DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find(kind)).front()->Tapped();
    Run(1);
    Picture("dens_chest_open.png");
    Press("Normal/Open");
    Run(1);
    EXPECT_EQ(CountThings(kind), 0);
}

TEST_F(DenOfOneTest, ItsWellGrantsWishesAndTheServerCountsTheirPoints) {
    Serve("hc_event_1_wishing_well", [](Json& event) {
        event["days"] = {0, 28};
        event["when"].erase("dragon_power");
        Json& data = event["variables"]["data"];
        for (const char* time : {"TeaserStartDateTimestamp", "StartDateTimestamp"}) data[time] = "+0d";
        data["EndDateTimestamp"] = "+28d";
        data["CustomParameters"]["dragonPowerThreshold"] = 0;
    });
    for (const char* other : {"hc_event_2_camp_fire", "hc_event_3_lanterns"})
        Serve(other, [](Json& event) { event["when"]["dragon_power"] = 1'000'000; });
    OpenWithDen();
    EXPECT_TRUE(Comes([] { return VGEventManager::HasPermission(); }));
    VGEventManager::EnterEvent();
    EXPECT_TRUE(Comes(VGEventManager::IsPlayerInEventLevelAndEventIsPlayable));
    Run(2);
    PopupManager::CloseAll();
    Component_WishingWell* well = Component_WishingWell::Instance();
    ASSERT_TRUE(well);
    Picture("well_no_coin.png");
    for (int i = 0; i < 4; ++i) DrawnObject::CreateInFreeCell("Event_WW_Coin", ItemSource::Untracked, {});
    Run(1);
    Picture("well_coins.png");
    well->GiveNow();
    EXPECT_TRUE(Comes([] { return VGEventWishingWell::ActiveGoal() != nullptr; }));
    EXPECT_EQ(CountThings("Event_WW_Coin"), 1); // it costs three
    Run(3);
    Picture("well_wish.png");
    well->ShowWish();
    Run(1);
    Picture("well_popup.png");
}

} // namespace
} // namespace game
