// From the winning merge to the drop in the camp, with a kill at any moment.
#include "beings/dragons/Monster.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Scene.h"
#include "engine/store/Files.h"
#include "engine/ui/widgets/ListView.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/Component_NGUI_BringHomeMenu.h"
#include "levels/goals/Goal.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_LevelStats.h"
#include "save/records/board/SaveData_Level.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

#include <sstream>

namespace game {
namespace {

class WayHomeTest : public RestartTest {
protected:
    static constexpr const char* k_level = "Level_Grasslands_5"; // without clouds

    // Frames since the program began; at the one in which it is killed it ends.
    int m_frame = 0, m_killAt = 0;
    std::vector<int> m_moments; // in which something was done
    void Step(int frames) {
        while (frames-- > 0) {
            Frames();
            if (const BringHomeMenuDefinition* menu = Menu()) Note("taken", Taken(*menu));
            if (++m_frame == m_killAt) Kill();
        }
    }
    void Note(const std::string& file, const std::string& text) const {
        engine::Files::Write(DataFolder() / file, text);
    }
    std::string Noted(const std::string& file) const {
        return std::filesystem::exists(DataFolder() / file) ? engine::Files::Read(DataFolder() / file) : "";
    }

    static const BringHomeMenuDefinition* Menu() {
        return dynamic_cast<const BringHomeMenuDefinition*>(PopupManager::CurrentDefinition().get());
    }
    static std::string Taken(const BringHomeMenuDefinition& menu) {
        std::size_t things = 1; // the gift for the first victory
        for (const BringHomeOffer& offer : menu.Offers) things += offer.taken.size();
        return fmt::format("{} things, {} gems", things, Currencies::GetCurrencyAmount(CurrencyID::Premium));
    }
    // Ticks the next row that he can pay; then he is done.
    void Choose(const BringHomeMenuDefinition& menu) {
        for (std::size_t i = 0; i < menu.Offers.size(); ++i) {
            if (menu.Offers[i].IsSelected()) continue;
            engine::Scene::FindFirst<engine::ListView>()
                ->Row(int(i))
                ->Get<Component_NGUI_BringHomeMenuItem>()
                ->Event_Pressed();
            if (menu.Offers[i].IsSelected()) return;
        }
        Press("Buttons/Done");
    }

    void Act() {
        Level* level = Game::CurrentLevel();
        const BringHomeMenuDefinition* menu = Menu();
        if (menu && IsSeen("Buttons/Done"))
            Choose(*menu);
        else if (IsSeen("BT_RedButtonPressed")) // whether he stays for more stars
            Press("BT_RedButtonPressed");
        else if (level && level->State() == LevelStateID::Playing)
            for (Cell* cell : std::vector(Board::Instance()->DeadCells())) cell->TryInstantHeal();
        else if (IsSeen("Tally/Continue"))
            Tap({640, 360});
        else if (Game::InWorld() && !Game::IsChangingScenes)
            Game::Request_LoadHome();
        else
            return;
        m_moments.push_back(m_frame);
    }

    // From wherever the last run ended.
    void PlayToTheCamp(const char* levelID = "") {
        Game::TutorialOn = false;
        StartUp(levelID);
        while (!Game::InHomeCampArea() || Game::IsChangingScenes) {
            Step(10);
            Act();
        }
        Step(60);
        Note("moments", fmt::format("{}", fmt::join(m_moments, " ")));
    }

    // What the camp has from that level, also in bubbles.
    static int ThingsInCamp() {
        const auto isFromThere = [](const SaveData_DrawnObject& thing) {
            return thing.m_itemSourceType == SourceType::Level && thing.m_itemSourceId == k_level;
        };
        int things = 0;
        const auto camp = VGSaveLoad::LoadLevelData(Globals::k_homeLevelID);
        for (const SaveData_DrawnObject& object : camp->m_drawnObjectsData) {
            things += isFromThere(object);
            if (object.m_customLootData)
                things += int(std::ranges::count_if(object.m_customLootData->m_instanceLoot, isFromThere));
        }
        return things;
    }
};

TEST_F(WayHomeTest, NothingIsLostOrDoubledWheneverTheProgramEnds) {
    namespace fs = std::filesystem;
    const fs::path begun = fs::path(DataFolder()) += "-begun";
    PlayEarlier([&] { // a player with gems, who is about to win
        Game::TutorialOn = false;
        StartUp(k_level);
        Step(60);
        Currencies::SetCurrencyAmount(CurrencyID::Premium, 500, true);
        LevelData& first = *LevelDataManager::Find("Level_Grasslands_3"); // from which on levels give things
        first.TimesWon = 1;
        VGSaveLoad::SaveLevelStats(first.GetSaveDataObject(), first.LevelID);
        VGSaveLoad::SavePlayerData();
    });
    fs::copy(DataFolder(), begun, fs::copy_options::recursive);
    const auto play = [&](int killAt) {
        fs::remove_all(DataFolder());
        fs::copy(begun, DataFolder(), fs::copy_options::recursive);
        PlayEarlier([&] {
            m_killAt = killAt;
            PlayToTheCamp();
        });
    };
    play(0);
    std::vector<int> kills;
    std::istringstream moments(Noted("moments"));
    for (int moment = 0; moments >> moment;) kills.push_back(moment + 1);
    ASSERT_GT(kills.size(), 5u);
    for (const int killAt : kills) {
        play(killAt);
        for (int visit = 0; visit < 2; ++visit)
            PlayEarlier([&] {
                PlayToTheCamp();
                EXPECT_EQ(fmt::format("{} things, {} gems", ThingsInCamp(),
                                      Currencies::GetCurrencyAmount(CurrencyID::Premium)),
                          Noted("taken"))
                    << "killed in frame " << killAt;
                EXPECT_EQ(LevelDataManager::Find(k_level)->TimesWon, 1) << "killed in frame " << killAt;
            });
    }
    fs::remove_all(begun);
}

TEST_F(WayHomeTest, AGuestFromTheCampIsSomewhereWheneverTheProgramEnds) {
    Game::TutorialOn = false;
    using enum LevelStateID;
    for (const LevelStateID end : {Playing, Complete, Defeat}) {
        std::filesystem::remove_all(DataFolder());
        PlayEarlier([&] {
            StartUp(k_level);
            Step(60);
            auto* guest =
                DrawnObject::CreateInFreeCell("Dragon_Leaf_2", ItemSource::Untracked, {})->As<Monster>();
            guest->m_homeLevelID = Globals::k_homeLevelID;
            Step(2);
            Game::CurrentLevel()->Save();
            if (end != Playing) Game::CurrentLevel()->SetState(end);
            Step(5);
            if (end == Playing) VGSaveLoad::ClearLevelData(k_level); // it begins afresh
        });
        PlayEarlier([&] {
            StartUp(end == Playing ? k_level : Globals::k_homeLevelID);
            Step(60);
            EXPECT_EQ(DrawnObject::ObjectsOfKind(*MatchObjectDefinition::Find("Dragon_Leaf_2")).size(), 1u)
                << int(end);
        });
    }
}

// A bubble that a goal gave, or that came from the shop, is the player's; and what several wins earned, also
// when this version of the game doesn't know it.
TEST_F(WayHomeTest, UnopenedRewardsOfAWonLevelComeAlong) {
    Game::TutorialOn = false;
    StartUp();
    Step(60);
    Level& level = *Game::CurrentLevel();
    level.DropSoon("Chest_2", ItemSource::FromGoal("any"), 1);
    level.Data->LevelProgressReward1 = "Chest_Of_Later";
    level.Data->TimesWonSinceLastReward = level.Data->GetTotalWinsNeededForThisProgressReward() - 1;
    Step(5);
    for (Cell* cell : std::vector(Board::Instance()->DeadCells())) cell->TryInstantHeal();
    while (!Game::InWorld()) {
        Step(10);
        if (IsSeen("Tally/Continue")) Tap({640, 360});
    }
    const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_TRUE(waiting);
    ASSERT_EQ(waiting->m_drawnObjectsData.size(), 2u);
    EXPECT_EQ(waiting->m_drawnObjectsData[0].m_prefabName, "Chest_2");
    EXPECT_EQ(waiting->m_drawnObjectsData[1].m_prefabName, "Chest_Of_Later");
}

// Numbers begin anew with the program, so that things of two levels may have the same one.
TEST_F(WayHomeTest, WhatIsPutBackTakesNothingElseAlong) {
    StartUp(k_level);
    Frames(5);
    BringHomeMenuDefinition menu(*Game::CurrentLevel()->Data);
    menu.LockIn = [] {};
    BringHomeOffer offer{.kind = MatchObjectDefinition::Find("Chest_2"), .isFree = true};
    ASSERT_TRUE(menu.TryTake(offer));
    SaveData_BringHome waiting = *VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    waiting.m_drawnObjectsData.insert(waiting.m_drawnObjectsData.begin(),
                                      {.m_guid = offer.taken[0], .m_prefabName = "Egg_Leaf"});
    VGSaveLoad::SaveBringHomeData(waiting, Globals::k_homeLevelID);
    menu.GiveBack(offer);
    waiting = *VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID);
    ASSERT_EQ(waiting.m_drawnObjectsData.size(), 1u);
    EXPECT_EQ(waiting.m_drawnObjectsData[0].m_prefabName, "Egg_Leaf");
}

} // namespace
} // namespace game
