/*
 * These tests play through the dragon house: its dust bunnies, surprises, shelves, basket, moods,
 * gifts, deals, the hunt in the camp and the beacon that leads there. Open starts the game with a
 * served configuration that a test may alter first, while GoTo changes the place within the
 * running game. Much of the state lies in House::SaveData, which tests also write directly to
 * reach a situation quickly. Furniture moves between floor, shelves and basket, and Owned adds up
 * all three, so that a loss or a doubling shows wherever it happens. Tests about saving use
 * PlayEarlier for a game that ends before the next one starts.
 */
#include "features/dragon_house/DragonHouseManager.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Object.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseDailyDeals.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseGifts.h"
#include "features/dragon_house/HouseMoodPopups.h"
#include "features/dragon_house/HouseStorage.h"
#include "features/dragon_house/HouseSurprises.h"
#include "features/dragon_house/Modal_DragonHouseEntry.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/Goal.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "tests/Restart.h"
#include "tests/features/CountThings.h"
#include "tests/features/KnownAnswers.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/LootInfo.h"

#include <map>

namespace game {
namespace {

using House = DragonHouseManager;
using Result = DropLootResult;
using Bunnies = DustBunnySpawnHandler;
using Deals = DragonHouseDailyDeals;
using Menu = DragonHouseMenu_Manager;
using engine::TimeSpan;
using engine::Clock::Advance;

constexpr const char* k_house = "Level_House_4_Rooms";

class DragonHouseTest : public RestartTest {
protected:
    // The change is handed over before StartUp, because the game reads the configuration while it
    // starts. Popups of the start are closed, so that a test begins with a free screen. Tutorials
    // are off here, and a test that wants tips turns them on afterwards.
    void Open(const std::string& place, const std::function<void(engine::Json&)>& change = {}) {
        KnowAnswers(DataFolder(), {"hc_dragonhouse"}, change);
        Game::TutorialOn = false;
        StartUp(place);
        Run(2);
        PopupManager::CloseAll();
        Run(0.5f);
    }
    void OpenHouse() { Open(k_house); }
    // The running game stays as it is, so this shows what survives a change of place. A new start
    // needs Open.
    void GoTo(const std::string& place) {
        Game::LoadLevel(place);
        Run(3);
    }

    static const MatchObjectDefinition& Kind(const std::string& kind) {
        return *MatchObjectDefinition::Find(kind);
    }
    // Gives null when none stands on the board. Things on the shelves or in the basket are not
    // found, and callers that follow the result at once need the thing to be on the floor.
    static DrawnObject* Find(const std::string& kind) {
        const auto& all = DrawnObject::ObjectsOfKind(Kind(kind));
        return all.empty() ? nullptr : all.front();
    }
    static Vec2 OnScreen(const DrawnObject& object) {
        return CameraManager::Camera()->WorldToScreen(object.DrawnCenter());
    }
    // The tap goes to the place where the thing is drawn, so it has to be within the camera's
    // view.
    void TapThing(const std::string& kind) {
        Tap(OnScreen(*Find(kind)));
        Run(1);
    }
    DrawnObject* Place(const std::string& kind) {
        // Without a loot orb the thing itself stands on the board, where Find and the counts can
        // see it.
        DrawnObject* thing =
            DrawnObject::CreateInFreeCell(kind, ItemSource::Untracked, {.allowLootOrb = false});
        Frames(2);
        return thing;
    }
    void FillFloor(int free) {
        // The free cells are asked for again in each round, because each crate takes one away. If
        // no more than the wanted number are free, nothing happens.
        while (int(Board::Instance()->EmptyLivingCells().size()) > free) {
            Cell* cell = Board::Instance()->EmptyLivingCells().front();
            DrawnObject* box = DrawnObject::Create("BunnyCrate_1", ItemSource::Untracked);
            // The cell is taken first, which is what shortens the list of free ones. The position
            // only moves the crate to where it belongs.
            box->OccupyMetaCell(MetaCell(cell->XIndex(), cell->YIndex(), 1, 1));
            box->SetRootPosition(cell->Center());
        }
        Frames(2);
    }
    // Wherever it is.
    static int Owned(const std::string& kind) {
        // A single lamp gives 1 + 0 + 0 on the floor, 0 + 1 + 0 on the shelves and 0 + 0 + 1 in
        // the basket. If a move lost it the sum would be 0, if it left a copy behind 2.
        return CountThings(kind) + House::SaveData.InventoryData.GetItemAmount(Kind(kind)) +
               House::SaveData.Basket.GetItemAmount(Kind(kind));
    }
    void OpenMenu(Menu::TabType tab) {
        Menu::OpenMenu(tab, false);
        Run(1);
    }
    static int Dust() { return Currencies::GetCurrencyAmount(CurrencyID::Dust); }
    void FindAllBunnies() {
        // Releasing a bunny takes its entry out of the list, so the first entry is a new one each
        // time and the loop ends. Here() goes by the current place, so this works for the house
        // and for the hunt in the camp.
        while (!Bunnies::Here().o_bunniesData.empty())
            Bunnies::DoesReleaseBunnyOnTap(
                *DrawnObject::TryGetFromGuidMap(Bunnies::Here().o_bunniesData[0].objectId));
        Frames(3);
    }
};

TEST_F(DragonHouseTest, AFirstVisitGoesFromDustToAGift) {
    OpenHouse();
    Picture("house_first.png");
    EXPECT_FALSE(IsSeen("HouseThings"));
    Run(6);
    EXPECT_EQ(TextOf("Headline"), "Dust bunnies are in the house!");
    TapThing("DH_Plant");
    Picture("house_bunnies.png");
    EXPECT_FALSE(Find("DH_Plant")->Selected()) << "first the bunnies";
    Run(3); // the banner of the place is gone
    EXPECT_FALSE(IsSeen("Headline")) << "it would cover them";
    for (int i = 0; i < 3; ++i) TapThing("DustBunny_2");
    EXPECT_EQ(TextOf("Headline"), " All clean! New ones come in 4 hr.");
    Run(1);
    // Three bunnies left 5 each, which is just the price of the first surprise, as the 0 after
    // buying it shows.
    EXPECT_EQ(Dust(), 15);
    Picture("house_dust.png");

    Press("HouseThings");
    Run(1);
    Picture("house_surprises.png");
    Press("DH_Gacha_1/Buy");
    Run(1);
    EXPECT_EQ(Dust(), 0);
    Press("Close");
    Run(1);
    Picture("house_box.png");
    TapThing("DH_Gacha_1");
    Run(2);
    Picture("house_furniture.png");
    EXPECT_TRUE(Find("DH_Lamp"));
    // One plant stood here from the start, so the second came out of the box.
    EXPECT_EQ(CountThings("DH_Plant"), 2);
    ASSERT_GE(House::ActiveMoodPoints(), 15);

    Press("HouseMood");
    Run(1);
    Picture("house_gifts.png");
    Press("Send");
    Run(1);
    Picture("house_gifts_sent.png");
    Press("Okay");
    EXPECT_TRUE(HouseGifts::GetUnclaimedCCRewards().empty());
    // The camp is not loaded now, so the gift waits in the camp's saved data until the player gets
    // there.
    EXPECT_EQ(VGSaveLoad::LoadBringHomeData("Level_Home")->m_drawnObjectsData.size(), 1u);
}

TEST_F(DragonHouseTest, WhoHasDustForASurpriseReadsWhenTheNextBunniesCome) {
    OpenHouse();
    Game::TutorialOn = true;
    TapThing("DH_Plant");
    Run(3);
    for (int i = 0; i < 3; ++i) TapThing("DustBunny_2");
    Picture("house_tip.png");
    EXPECT_EQ(TextOf("Page/Text"), "Open a surprise with your dust! New bunnies come in 3h 59m.");
    // The page stays open while an hour passes, so its text has to be made anew: 3h 59m becomes 2h
    // 59m.
    Advance(TimeSpan::FromSeconds(3600));
    Frames(1);
    EXPECT_EQ(TextOf("Page/Text"), "Open a surprise with your dust! New bunnies come in 2h 59m.");
    Press("Buttons/Done");
    Run(2);
    EXPECT_FALSE(IsSeen("Headline")) << "he knows";
}

// While a tip is open the land stands still.
TEST_F(DragonHouseTest, FurnitureFindsItsPlaceBeforeTheTipAboutGifts) {
    OpenHouse();
    Game::TutorialOn = true;
    Place("DH_Gacha_1");
    TapThing("DH_Gacha_1");
    Run(2);
    ASSERT_EQ(TextOf("Page/Text"), "A cosy house has gifts for your camp. Tap the heart!");
    // The meta cell is where a thing belongs and the position is where it is now. A distance under
    // 0.1 means that it has arrived and does not hang in the air behind the tip.
    for (const char* kind : {"DH_Lamp", "DH_Plant"})
        EXPECT_LT((Find(kind)->Position2D() - Find(kind)->m_metaCell.Center()).Length(), 0.1f) << kind;
}

TEST_F(DragonHouseTest, RoomsCountWhatStandsInThem) {
    OpenHouse();
    // The house has furniture from the start, so changes are compared with this number and not
    // with zero.
    const int before = House::ActiveMoodPoints();
    DrawnObject* lamp = Place("DH_Lamp");
    const int mood = Kind("DH_Lamp").MoodPoints;
    const int room = Board::Instance()->GetZoneIdFromCellCoordinates(lamp->m_metaCell.CellIndex_Left(),
                                                                     lamp->m_metaCell.CellIndex_Bottom());
    EXPECT_EQ(House::ActiveMoodPoints(), before + mood);
    // All furniture stands in the same room so far, so the room has as many points as the whole
    // house.
    EXPECT_EQ(House::GetRoomMoodPoints(room), before + mood);
    GoTo("Level_Home");
    EXPECT_EQ(House::ActiveMoodPoints(), before + mood) << "it is as the player left it";
    GoTo(k_house);
    EXPECT_EQ(House::ActiveMoodPoints(), before + mood);
    Find("DH_Lamp")->DestroyDrawnObject(DeathReasonID::Sold);
    EXPECT_EQ(House::ActiveMoodPoints(), before);
    // The maximum keeps the best mood there ever was: selling the lamp lowers the active points
    // but not this.
    EXPECT_EQ(House::MaximumMoodPoints(), before + mood);
}

TEST_F(DragonHouseTest, RoomsOpenWhenTheMoodIsBetter) {
    OpenHouse();
    EXPECT_FALSE(Board::Instance()->IsZoneUnfogged(2));
    Place("DH_Bed_2");
    Run(1);
    Picture("house_room_ready.png");
    int open = 0;
    // Complete is a bool and adds 1 for each goal that is reached, so the sum is the number of
    // rooms that may be opened.
    for (const auto& [group, goal] : Game::CurrentLevel()->Data->FogGoals) open += goal->Complete;
    EXPECT_EQ(open, 1) << "at 40";
}

TEST_F(DragonHouseTest, FullShelvesAndAFullFloorTakeNothingMore) {
    OpenHouse();
    // Forty things fill the shelves. The basket gets 2 + 3 = 5, and the floor keeps two free
    // cells.
    House::SaveData.InventoryData.SetItemAmount(Kind("DH_Toy_3"), 40);
    House::SaveData.Basket.SetItemAmount(Kind("DH_Bed"), 2);
    House::SaveData.Basket.SetItemAmount(Kind("DH_Gacha_1"), 3);
    FillFloor(2);
    // The thing has to be refused before it is taken from the floor, otherwise it would be in
    // neither place.
    EXPECT_EQ(HouseStorage::TryMoveItemFromLevelToInventory(*Find("DH_Toy")), Result::InventoryFull);
    EXPECT_TRUE(Find("DH_Toy"));
    EXPECT_EQ(HouseStorage::FlushBasket(), Result::BoardTooFull);
    EXPECT_EQ(HouseStorage::TryMoveItemFromInventoryToLevel(Kind("DH_Toy_3")), Result::BoardTooFull);
    // A refused move must not change a count, neither in the basket nor on the shelves.
    EXPECT_EQ(Owned("DH_Bed"), 2);
    EXPECT_EQ(Owned("DH_Toy_3"), 40);
    Press("HouseBasket");
    Run(0.5f);
    EXPECT_TRUE(IsSeen("HouseBasket/Full"));
    Picture("house_full.png");

    Find("BunnyCrate_1")->DestroyDrawnObject(DeathReasonID::Sold); // three are free: room for one
    EXPECT_EQ(HouseStorage::FlushBasket(), Result::BoardTooFull);
    // Two cells stay in reserve: with two free nothing was placed, with three one thing is. So the
    // basket goes from 5 to 4, and the result still says that the board is too full for the rest.
    EXPECT_EQ(HouseStorage::GetBasketItemCount(), 4);
    EXPECT_TRUE(Find("DH_Gacha_1")) << "surprises come first";
}

TEST_F(DragonHouseTest, ASurpriseThatIsntServedAnyMoreWaitsInTheBasketInsteadOfOpeningEmpty) {
    // The first entry is the one for DH_Gacha_1, which is then a known kind of object without a
    // surprise behind it.
    Open(k_house, [](engine::Json& variables) { variables["config"]["gacha"]["GachaTierMap"].erase(0); });
    Place("DH_Gacha_1"); // it may still hold what was drawn
    EXPECT_FALSE(HouseStorage::CanPutAway(*Find("DH_Gacha_1")));
    Find("DH_Gacha_1")->DestroyDrawnObject(DeathReasonID::Sold);
    House::SaveData.Basket.SetItemAmount(Kind("DH_Gacha_1"), 1);
    House::SaveData.Basket.SetItemAmount(Kind("DH_Gacha_2"), 1);
    // The basket has to pass over the box that can't be opened and still bring out the one behind
    // it.
    HouseStorage::FlushBasket();
    EXPECT_TRUE(Find("DH_Gacha_2"));
    EXPECT_EQ(House::SaveData.Basket.GetItemAmount(Kind("DH_Gacha_1")), 1);
    Press("HouseBasket");
    Run(1);
    EXPECT_TRUE(PopupManager::CurrentDialog()) << "the shelves can still be reached";
}

TEST_F(DragonHouseTest, CountsThatCantBeLeaveItsShelvesAsTheyAre) {
    PlayEarlier([&] {
        OpenHouse();
        // Set takes a bare name and any number, so counts get into the save that play would not
        // produce. Two thousand million is close to the largest 32-bit int, so little more could
        // be added to it.
        House::SaveData.Basket.Set("DH_Bed", -1);
        House::SaveData.Basket.Set("DH_Gacha_1", 2'000'000'000);
        House::SaveData.InventoryData.Set("DH_Sofa_3", -5);
        House::SaveData.InventoryData.Set("DH_Toy_3", 2);
        Game::SavePlace();
    });
    OpenHouse();
    OpenMenu(Menu::TabType::Inventory);
    EXPECT_TRUE(IsSeen("DH_Toy_3"));
    // With the negative count included the sum would be -5 + 2 = -3. Only the two toys count.
    EXPECT_EQ(HouseStorage::TotalInventoryCount(), 2);
}

TEST_F(DragonHouseTest, ThingsGoOntoTheShelvesAndBack) {
    OpenHouse();
    OpenMenu(Menu::TabType::Inventory);
    Picture("house_shelves_empty.png");
    PopupManager::CloseAll();
    // While bunnies are about, a tap on furniture does not select it, and the bar with its button
    // would not come.
    FindAllBunnies();
    Place("DH_Sofa_3");
    Run(1);
    TapThing("DH_Sofa_3");
    Picture("house_bar.png");
    Press("PutAway");
    Run(1);
    EXPECT_EQ(CountThings("DH_Sofa_3"), 0);
    EXPECT_EQ(Owned("DH_Sofa_3"), 1);

    for (const char* more : {"DH_Toy_3", "DH_Bed", "DH_Lamp_2"})
        House::SaveData.InventoryData.SetItemAmount(Kind(more), 2);
    OpenMenu(Menu::TabType::Inventory);
    Picture("house_shelves.png");
    Press("DH_Sofa_3/Info");
    Frames(2);
    Picture("house_shelf_info.png");
    Press("TakeOut");
    Press("Close");
    Run(2);
    EXPECT_EQ(CountThings("DH_Sofa_3"), 1);
    // It is back on the floor and still owned once, so the shelves have given it up.
    EXPECT_EQ(Owned("DH_Sofa_3"), 1);
}

TEST_F(DragonHouseTest, EveryThingCanBeFoundByItsSetAndChainAndPutUpFromThere) {
    OpenHouse();
    House::SaveData.InventoryData.SetItemAmount(Kind("DH_Sofa_3"), 2);
    OpenMenu(Menu::TabType::Inventory);
    Press("SeeAll");
    Run(1);
    Pictures("house_sets");
    Press("Parlour");
    Run(0.2f);
    Pictures("house_chains");
    Press("DH_Sofas");
    Run(0.2f);
    EXPECT_EQ(TextOf("Header"), "Sofas");
    Press("Content/DH_Sofa_3");
    Frames(2);
    EXPECT_EQ(CountThings("DH_Sofa_3"), 1);
    // Two were on the shelves and one was put up: the floor has 1, the label says x1, and the sum
    // is still 2.
    EXPECT_EQ(Owned("DH_Sofa_3"), 2);
    EXPECT_EQ(TextOf("DH_Sofa_3/Amount"), "x1");
    Press("Content/DH_Sofa"); // he has none
    EXPECT_EQ(CountThings("DH_Sofa"), 0);
    // With no cell left the next press can only bring a popup that says so.
    FillFloor(0);
    Press("Content/DH_Sofa_3");
    Run(1);
    EXPECT_FALSE(IsSeen("DH_Sofa_3/Amount")) << "it is in the way of what the popup says";
    PressKey(engine::Key::Escape);
    Run(1);
    Pictures("house_things");
    // The amount is the same as before the refused press, so the attempt has cost nothing.
    EXPECT_EQ(TextOf("DH_Sofa_3/Amount"), "x1");

    PressKey(engine::Key::Escape);
    Run(1);
    EXPECT_FALSE(IsSeen("DH_Sofa_3/Amount"));
    EXPECT_TRUE(IsSeen("HouseBasket"));
    OpenMenu(Menu::TabType::Inventory);
    Press("SeeAll");
    Run(1);
    Press("Panel/Back"); // from where he was
    EXPECT_TRUE(IsSeen("DH_Lamps"));
    Game::Request_LoadWorldMap(); // the house may end while it is open
    Run(2);
    EXPECT_TRUE(Game::InWorld());
}

// Every screen, on both shapes of it.
TEST_F(DragonHouseTest, ItsScreensFitAnUprightOne) {
    OpenHouse();
    // Bunnies left in the house would keep it in their first scene and show up in the pictures.
    FindAllBunnies();
    Currencies::Credit(CurrencyID::Dust, 500);
    for (const char* thing : {"DH_Toy_3", "DH_Bed", "DH_Lamp_2", "DH_Sofa_3"})
        House::SaveData.InventoryData.SetItemAmount(Kind(thing), 2);
    for (const bool isUpright : {false, true}) {
        const std::string shape = isUpright ? "_upright.png" : "_wide.png";
        if (isUpright) engine::Screen::SetSize(720, 1280);
        Run(1);
        Picture("house" + shape);
        // NUM_BEHAVIORS stands behind the last tab. Walking up to it includes a tab that is added
        // later, as long as the values have no gaps.
        for (int tab = 0; tab < int(Menu::TabType::NUM_BEHAVIORS); ++tab) {
            OpenMenu(Menu::TabType(tab));
            Picture("house_menu_" + std::to_string(tab) + shape);
            PopupManager::CloseAll();
            Run(0.5f);
        }
        Press("HouseMood");
        Run(1);
        Picture("house_gifts" + shape);
        PopupManager::CloseAll();
        Run(0.5f);
        PopupManager::Show(
            std::make_shared<Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition>(80, 30));
        Run(1);
        Picture("house_room" + shape);
        PopupManager::CloseAll();
        Run(0.5f);
    }
}

TEST_F(DragonHouseTest, ItsTextsFitInEveryLanguage) {
    OpenHouse();
    FindAllBunnies();
    Place("DH_Sofa_3");
    House::SaveData.InventoryData.SetItemAmount(Kind("DH_Toy_3"), 1);
    Run(1);
    ForEveryLanguageAndShape([&](const std::string& where) {
        // To be called right after a popup was opened. It waits for the layout, measures, and
        // closes everything, so that the next popup is measured alone.
        const auto check = [&](const std::string& what) {
            Frames(3);
            ExpectTextsFit(where + what + " ");
            PopupManager::CloseAll();
            Frames(2);
        };
        for (int tab = 0; tab < int(Menu::TabType::NUM_BEHAVIORS); ++tab) {
            Menu::OpenMenu(Menu::TabType(tab), false);
            check("tab " + std::to_string(tab));
        }
        PopupManager::Show("ModalDialog_CampConnectionRewards_UGUI");
        check("gifts");
        PopupManager::Show(
            std::make_shared<Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition>(80, 30));
        check("room");
        PopupManager::Show(std::make_shared<DragonHouseEntryDefinition>(3, "BunnyCrate_1"));
        check("door");
        // Tutorials are on for this one check only, since a tip that came earlier would cover the
        // other popups. Fifteen dust, enough for the first surprise, is what brings it.
        Game::TutorialOn = true;
        TomeTipManager::ResetAllProgress(); // it comes once
        Currencies::Credit(CurrencyID::Dust, 15);
        check("tip");
        Game::TutorialOn = false;
    });
}

// After each of these steps the program is killed, without saving anything.
TEST_F(DragonHouseTest, NothingIsLostOrDoubledByAKill) {
    // The steps below start from this save: one lamp, on the floor.
    PlayEarlier([&] {
        OpenHouse();
        Place("DH_Lamp");
        Game::SavePlace();
    });
    // Each step takes two games. The first does the step and ends, the second starts from what was
    // stored and counts. The steps build on one another: the lamp goes from the floor to the
    // shelves, into the basket, back to the floor and to another cell. They can't be reordered,
    // because each needs the lamp where the one before has left it.
    const auto play = [&](const char* what, auto step) {
        PlayEarlier([&] {
            OpenHouse();
            step();
        });
        PlayEarlier([&] {
            OpenHouse();
            EXPECT_EQ(Owned("DH_Lamp"), 1) << what;
        });
    };
    play("putting away", [&] { HouseStorage::PutAway(*Find("DH_Lamp")); });
    play("taking out", [&] { HouseStorage::TryMoveItemFromInventoryToBasket(Kind("DH_Lamp")); });
    play("placing", [&] { HouseStorage::FlushBasket(); });
    play("moving", [&] {
        DrawnObject* lamp = Find("DH_Lamp");
        const Cell* free = Board::Instance()->EmptyLivingCells().back();
        Drag(OnScreen(*lamp), CameraManager::Camera()->WorldToScreen(engine::Vec3(free->Center())), 0.5f);
        Run(1);
    });
    PlayEarlier([&] { // and sold, it is paid for once
        OpenHouse();
        // The sale is confirmed directly, without the question to the player.
        Find("DH_Lamp")->Event_TrySellConfirmed();
        Run(2);
        Game::SavePlace();
    });
    OpenHouse();
    EXPECT_EQ(Owned("DH_Lamp"), 0);
    // No dust was there before, so a payment that came again after the new start would show as
    // twice the value.
    EXPECT_EQ(Dust(), Kind("DH_Lamp").SellValue);
}

TEST_F(DragonHouseTest, BoughtFurnitureSurvivesANewMap) {
    PlayEarlier([&] {
        OpenHouse();
        Currencies::Credit(CurrencyID::Premium, 100);
        Place("DH_Sofa");
        House::SaveData.InventoryData.SetItemAmount(Kind("DH_Bed"), 1);
        Game::SavePlace();
    });
    // This game starts in the camp, so that the map's version can be raised before the house is
    // loaded.
    KnowAnswers(DataFolder(), {"hc_dragonhouse"});
    Game::TutorialOn = false;
    StartUp("Level_Home");
    Run(2);
    // The saved house now belongs to an older map than the one in use. False means that the save
    // was kept all the same.
    ++LevelDataManager::Find(k_house)->MapVersion;
    EXPECT_FALSE(VGSaveLoad::TryDropOutdatedLevel(*LevelDataManager::Find(k_house)));
    GoTo(k_house);
    // The sofa stood on the floor and the bed lay on the shelves, so both ways of keeping things
    // are covered.
    EXPECT_EQ(Owned("DH_Sofa"), 1);
    EXPECT_EQ(Owned("DH_Bed"), 1);
}

TEST_F(DragonHouseTest, BunniesLeaveTheirDustWhateverHappens) {
    PlayEarlier([&] {
        OpenHouse();
        Find("DH_Plant")->DestroyDrawnObject(DeathReasonID::Sold); // with all that hid in it
        Run(1);
        EXPECT_EQ(DrawnObject::GetObjectCountOfType(Kind("DustBunny_2")), 3);
        Game::SavePlace();
    });
    Open(k_house, [](engine::Json& variables) {
        // The time is made short enough for the test to wait for the bunnies to leave by
        // themselves.
        for (engine::Json& dust : variables["config"]["dust"]["DustEntries"]) dust["TimeOutSeconds"] = 6;
    });
    // Bunnies may already have gone while the game started, so dust and bunnies are counted
    // together. None gone gives 0 + 5 * 3, one gone 5 + 5 * 2, and both make 15.
    EXPECT_EQ(Dust() + 5 * DrawnObject::GetObjectCountOfType(Kind("DustBunny_2")), 15);
    Run(7); // they go by themselves
    EXPECT_EQ(Dust(), 15);
    EXPECT_TRUE(Bunnies::Here().IsWaitingDustBunniesRespawn());
    Advance(TimeSpan::FromSeconds(4 * 3600));
    Run(2);
    EXPECT_FALSE(Bunnies::Here().IsWaitingDustBunniesRespawn());
    Picture("house_dusty.png");
    // The dust is split up with the largest bunny first. DustBunny_2 is worth 5, so the other
    // three share the remaining 22.
    EXPECT_EQ(Bunnies::GetBunniesFromDust(27),
              (std::vector<std::string>{"DustBunny_3", "DustBunny_2", "DustBunny_1", "DustBunny_1"}));
}

TEST_F(DragonHouseTest, WhoLeavesBeforeTheLastBunnyIsCaughtReadsThatAllIsCleanWhenHeIsBack) {
    OpenHouse();
    // Only a few frames pass between the taps and the departure, so the last bunnies have no time
    // to finish. The message has to come on the next visit instead.
    FindAllBunnies();
    GoTo("Level_Home");
    GoTo(k_house);
    while (Find("DustBunny_2")) TapThing("DustBunny_2");
    EXPECT_EQ(TextOf("Headline"), " All clean! New ones come in 4 hr.");
}

TEST_F(DragonHouseTest, AClockSetBackKeepsNoDustAway) {
    OpenHouse();
    // The bunnies are caught thirty days ahead, and the next ones are due four hours after that.
    // With the clock set back, the plain difference would be 2,592,000 + 14,400 seconds, over a
    // month of waiting. It must not exceed the usual 14,400.
    Advance(TimeSpan::FromSeconds(30 * 86400));
    FindAllBunnies();
    Advance(TimeSpan::FromSeconds(-30 * 86400));
    Frames(2);
    EXPECT_LE(Bunnies::GetSecondsUntilNextSpawn(), 4 * 3600);
}

TEST_F(DragonHouseTest, EveryThirdHuntInTheCampBringsACrate) {
    Open("Level_Home");
    // Both flags are set by hand in place of playing through the beacon and the first surprise.
    House::SaveData.BeaconUnlocked = House::SaveData.Tutorial.DidPurchaseRiggedGacha = true;
    for (int hunt = 1; hunt <= 3; ++hunt) {
        GoTo(k_house);
        // New bunnies come to the house after four hours. Without them there would be nothing to
        // catch in the later rounds, and catching them is what starts the hunt.
        Advance(TimeSpan::FromSeconds(4 * 3600));
        Run(2);
        EXPECT_FALSE(BunnyMayhem::IsMayhemActive());
        FindAllBunnies();
        EXPECT_TRUE(BunnyMayhem::IsMayhemActive());
        if (hunt == 1) Picture("house_clean.png");
        GoTo("Level_Home");
        EXPECT_EQ(BunnyMayhem::GetMayhemBunniesRemaining(), 8);
        if (hunt == 1) Picture("house_hunt.png");
        FindAllBunnies();
        Run(5);
        EXPECT_TRUE(IsSeen("Enter"));
        Picture("house_stamp_" + std::to_string(hunt) + ".png");
        PopupManager::CloseAll();
        EXPECT_FALSE(BunnyMayhem::IsMayhemActive());
        // Three hunts give the stamps 1, 2, 0 and the crates 0, 0, 1: the third stamp is turned
        // into the crate and the card starts again.
        EXPECT_EQ(BunnyMayhem::GetMayhemStampCount(), hunt % 3);
        EXPECT_EQ(CountThings("BunnyCrate_1"), hunt / 3);
    }
    EXPECT_FALSE(BunnyMayhem::IsMayhemAvailable()) << "one crate a day";
}

TEST_F(DragonHouseTest, TheHuntIsExplainedAfterWhatOthersSay) {
    Open("Level_Home");
    House::SaveData.BeaconUnlocked = House::SaveData.Tutorial.DidPurchaseRiggedGacha = true;
    // The dragons have to be there before PlaceAll, since beacons come with dragon power.
    for (int i = 0; i < 6; ++i) Place("Dragon_Crimson_3");
    FeatureBeacon::PlaceAll();
    GoTo(k_house);
    Run(2);
    FindAllBunnies();
    PressKey(engine::Key::Escape);
    Run(1);
    // Tutorials stay off until now, so that no tip of the house comes first and changes the order.
    Game::TutorialOn = true;
    Press("Camp");
    Run(4);
    const auto tip = [] {
        // The cast gives null when no popup is open or when it is no tip. The empty name then
        // fails the comparison instead of crashing the test.
        const auto* shown = dynamic_cast<TomeTipDefinition*>(PopupManager::CurrentDefinition().get());
        return shown ? shown->Data->ID : "";
    };
    EXPECT_EQ(tip(), "SD_CampWelcome");
    PressKey(engine::Key::Escape);
    Run(1);
    // The second tip has to wait until the first is closed, and must not be dropped because of it.
    EXPECT_EQ(tip(), "DH_BM_Tutorial_InCamp");
}

TEST_F(DragonHouseTest, ThreeDealsLeadToAGift) {
    OpenHouse();
    Place("DH_Sofa_3");
    Currencies::Credit(CurrencyID::Dust, 500);
    OpenMenu(Menu::TabType::DailyDeals);
    Picture("house_deals.png");
    const int before = HouseStorage::GetBasketItemCount();
    // The ordinary deals are bought in the first round and the gift in the second, since it can be
    // had only after them.
    for (const bool isGift : {false, true})
        for (const Deals::Deal& deal : Deals::All()) {
            if ((deal.tier == Deals::Tier::Mystery) != isGift) continue;
            // The first press selects a deal and the second one buys it. The third must not take
            // dust again.
            Press(deal.entry->TimedShopId); // looks
            Run(1);
            const int dust = Dust();
            Press(deal.entry->TimedShopId); // buys
            Run(1);
            EXPECT_EQ(Dust(), dust - deal.Cost());
            Press(deal.entry->TimedShopId);
            Run(0.5f);
            EXPECT_EQ(Dust(), dust - deal.Cost()) << "it is sold out";
        }
    // Three deals and the gift have gone into the basket.
    EXPECT_EQ(HouseStorage::GetBasketItemCount(), before + 4);
    EXPECT_TRUE(Deals::HasPurchasedAll());
    Picture("house_deals_over.png");
    // Two days and one second, so a deal that lasts a day is over whatever the time was at the
    // start.
    Advance(TimeSpan::FromSeconds(172801));
    Deals::CheckRefreshItems();
    EXPECT_FALSE(Deals::HasPurchasedAll());
}

TEST_F(DragonHouseTest, TheOddsThatAreShownAreTheOnesThatAreDrawn) {
    OpenHouse();
    // With so many boxes a measured share has a standard error of at most 0.0036, the square root
    // of 0.25 / 20,000. The tolerance of 0.015 is about four times that, so chance hardly makes
    // this fail.
    constexpr int k_boxes = 20'000;
    for (const DragonHouseGachaTierR0& tier : House::Config()->GachaData.GachaTierMap) {
        std::map<std::string, int> boxesWith;
        for (int i = 0; i < k_boxes; ++i) {
            const std::vector<std::string> loot = HouseSurprises::GenerateGachaLoot(tier);
            // The set counts a kind once for each box, even if the box holds it twice, because the
            // odds tell how many boxes contain it.
            for (const std::string& kind : std::set(loot.begin(), loot.end())) ++boxesWith[kind];
        }
        for (const LootInfoItem& line : HouseSurprises::OddsOf(tier).Items)
            EXPECT_NEAR(float(boxesWith[line.Reward->PrefabName]) / k_boxes, line.Probability, 0.015f)
                << tier.PrefabName << " " << line.Reward->PrefabName;
    }
}

TEST_F(DragonHouseTest, SendsAllItsGiftsAndPromisesNoneThatIsUnknown) {
    // It lives outside the lambda because it is filled while Open runs and compared afterwards.
    // The size is read before the unknown gift is added.
    std::size_t shipped = 0;
    Open(k_house, [&](engine::Json& variables) {
        engine::Json& gifts = variables["config"]["ccrewards"]["Items"];
        shipped = gifts.size();
        gifts.push_back({{"RewardID", "unknown"}, {"Moodpoints", 1}, {"PrefabName", "Nothing"}});
    });
    // So many points reach every gift. The unknown one asks for a single point, so it would surely
    // be in the list if it were not left out.
    House::SaveData.MaximumMoodPoints = 1'000'000;
    EXPECT_EQ(HouseGifts::GetUnclaimedCCRewards().size(), shipped);
    PopupManager::Show(std::make_shared<CampConnectionRewardsClaimDefinition>(), PopupAdditionMode::STACK);
    Run(1);
    EXPECT_TRUE(HouseGifts::GetUnclaimedCCRewards().empty());
    const std::size_t sent = VGSaveLoad::LoadBringHomeData("Level_Home")->m_drawnObjectsData.size();
    // Another popup is laid over the list and closed again. The list comes back when nothing is
    // unclaimed any more, and still has to show what was sent without sending it a second time.
    PopupManager::Show("ModalMoodPoint", PopupAdditionMode::STACK);
    Run(1);
    PressKey(engine::Key::Escape);
    Run(1);
    const auto* list =
        dynamic_cast<Component_UGUI_ModalCampConnectionRewardsClaim*>(PopupManager::CurrentDialog());
    ASSERT_TRUE(list);
    EXPECT_EQ(list->_scrollViewGrid->Count(), int(shipped)) << "as before the other popup";
    EXPECT_EQ(VGSaveLoad::LoadBringHomeData("Level_Home")->m_drawnObjectsData.size(), sent);
}

TEST_F(DragonHouseTest, WithoutBunniesTheHouseStaysClosedAndSaysSoOnce) {
    Open("Level_Home", [](engine::Json& variables) {
        // The list holds only a bunny the game does not know, so no usable one is left.
        variables["config"]["usedBunnies"] = engine::Json::array({"DustBunny_9"});
    });
    EXPECT_FALSE(House::IsLoaded());
    const std::string log = LogText(), line = "The dragon house stays closed";
    // The first and the last place are equal if the line is there once, but also if it is missing,
    // where both are npos. The next check rules that out.
    EXPECT_EQ(log.find(line), log.rfind(line));
    EXPECT_NE(log.find(line), std::string::npos) << log;
    EXPECT_FALSE(FeatureBeacon::Of(FeatureBeaconType::DragonHouse));
}

TEST_F(DragonHouseTest, ADamagedEntryOfTheDocumentCostsOnlyItself) {
    // This game leaves drawn deals in the save, whose names the changed configuration will no
    // longer contain.
    PlayEarlier([&] { OpenHouse(); });
    Open(k_house, [](engine::Json& variables) {
        engine::Json& house = variables["config"];
        house.erase("dailyResetSeconds");
        engine::Json& surprises = house["gacha"]["GachaTierMap"];
        // The copy becomes entry 3 and is made before entry 2 is damaged, so its weights of zero
        // are its only fault.
        surprises.push_back(surprises[2]);
        for (engine::Json& item : surprises[3]["Items"]) item["Weight"] = 0;
        surprises[0]["Currency"] = "Pebbles";
        surprises[1]["PrefabName"] = "Nothing";
        surprises[2]["Items"][0]["RewardId"] = "Nothing";
        house["usedBunnies"].push_back("DustBunny_9");
        house["dust"]["DustEntries"][0]["DailyDustMin"] = "much";
        house["mpranges"]["MPRangeMap"]["Odd"] = {{"Min", "few"}};
        engine::Json& deals = house["dailyDeals"]["Items"];
        for (engine::Json& deal : deals) { // others than those that were drawn
            deal["TimedShopId"] = "new_" + deal["TimedShopId"].get<std::string>();
            deal.erase("SaleLimitRangeMin");
        }
        deals.push_back(deals[0]);
        // If the deal without a currency took part in the draw, this weight would make it almost
        // sure to be drawn.
        deals.back().update({{"TimedShopId", "unpriced"}, {"Weight", 1'000'000}});
        deals.back().erase("Currency");
    });
    ASSERT_TRUE(House::IsLoaded()) << LogText();
    // Of four surprises, 0 has an unknown currency, 1 an unknown object and 3 nothing that can be
    // drawn. Entry 2 stays and loses only the one item with the unknown reward.
    ASSERT_EQ(House::Config()->GachaData.GachaTierMap.size(), 1u);
    EXPECT_EQ(House::Config()->GachaData.GachaTierMap[0].Items.size(), 9u);
    EXPECT_EQ(House::Config()->UsedBunnies.size(), 3u);
    EXPECT_EQ(House::Config()->DustData.DustEntries.size(), 3u);
    EXPECT_EQ(Deals::All().size(), 4u);
    EXPECT_EQ(Deals::CountSoldOut(), 0);
    // The length of the day was erased above, so a default has to take its place. A full day has
    // 86,400 seconds.
    EXPECT_GT(Deals::GetSecondsRemaining(), 80'000) << "they last for a day";
    EXPECT_NE(LogText().find("has to do without the deal \"unpriced\""), std::string::npos);
    EXPECT_NE(LogText().find("has to do without the surprise \"Nothing\""), std::string::npos);
}

TEST_F(DragonHouseTest, ItsBeaconOpensWithDragonPower) {
    Open("Level_Home");
    const auto beacon = [] { return FeatureBeacon::Of(FeatureBeaconType::DragonHouse); };
    // PlaceAll is called after the dragons are there, because their power decides whether the
    // beacon comes. The first loop adds one dragon at a time, so that it stops soon after 50 and
    // well below the 120 that unlock the beacon.
    const auto makeDragons = [&](int count) {
        for (int i = 0; i < count; ++i)
            DrawnObject::CreateInFreeCell("Dragon_Crimson_3", ItemSource::Untracked, {.allowLootOrb = false});
        Frames(3);
        FeatureBeacon::PlaceAll();
        Run(14);
    };
    while (DrawnObject::TotalDragonPower() < 50) makeDragons(1);
    ASSERT_TRUE(beacon());
    EXPECT_FALSE(beacon()->IsUnlocked());
    CameraManager::Instance()->CenterAt(beacon()->Get<DrawnObject>()->Position2D());
    beacon()->OnTap();
    Run(1);
    Picture("house_locked.png");
    PopupManager::CloseAll();
    while (DrawnObject::TotalDragonPower() < 120) makeDragons(3);
    ASSERT_TRUE(beacon()->IsUnlocked());
    // The tap below goes to a place on the screen, so the beacon has to be in view. The locked one
    // above was tapped by a direct call.
    CameraManager::Instance()->CenterAt(beacon()->Get<DrawnObject>()->Position2D());
    Run(2);
    Picture("house_beacon.png");
    Tap(OnScreen(*beacon()->Get<DrawnObject>()));
    Run(1);
    Picture("house_door.png");
    Press("Enter");
    Run(4);
    EXPECT_TRUE(Game::InADragonHouseArea());
    Picture("house_dragon.png");
    // Whoever comes in by the door finds bunnies waiting, just as after a start in the house.
    EXPECT_FALSE(House::SaveData.dustBunniesInDragonHouse.o_bunniesData.empty());
}

TEST_F(DragonHouseTest, WhoComesHomeWithEnoughDragonPowerSeesTheHouseOpen) {
    Open("Level_Home");
    while (DrawnObject::TotalDragonPower() < 120) Place("Dragon_Crimson_3");
    House::SaveData.BeaconUnlocked = false; // as if they had come from elsewhere
    // On the first return the beacon appears locked and opens before the player's eyes. That is
    // remembered, so on the second it is open from its first frame.
    for (const bool isOpenAtOnce : {false, true}) {
        GoTo(k_house);
        // GoTo would run three seconds and could miss the locked state.
        Game::LoadLevel("Level_Home");
        const auto beacon = [] { return FeatureBeacon::Of(FeatureBeaconType::DragonHouse); };
        // Single frames stop at the first one that has a beacon. After 200 without one the test
        // gives up, and the ASSERT reports it.
        for (int i = 0; i < 200 && !beacon(); ++i) Frames(1);
        ASSERT_TRUE(beacon());
        EXPECT_EQ(beacon()->IsUnlocked(), isOpenAtOnce);
        Run(8);
        EXPECT_TRUE(beacon()->IsUnlocked());
    }
}

} // namespace
} // namespace game
