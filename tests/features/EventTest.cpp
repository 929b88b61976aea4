#include "features/events/VGEventManager.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/input/Input.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/events/EventPopups.h"
#include "features/events/EventPrizes.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/offers/EventEndPopups.h"
#include "features/events/offers/EventOffers.h"
#include "features/events/offers/VGGachaManager.h"
#include "features/events/views/ModalEventEntryPortal.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/fog/Component_FogArea.h"
#include "levels/fog/FogMap.h"
#include "levels/goals/Goal.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/VGSaveLoad.h"
#include "tests/features/EventFixture.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>
#include <random>

namespace game {
namespace {

using Events = VGEventManager;
using engine::Json;

class EventTest : public EventFixture {};

TEST_F(EventTest, IsPlayedUntilItEndsUnderAnOpenWindowAndNothingIsLost) {
    OpenCamp();
    ASSERT_TRUE(Events::GetCurrentEvent());
    const EventPtr event = Events::GetCurrentEvent();
    const EventPrizes::Reward first = EventPrizes::At(*event, 0);
    const int before = Count(first.kind);
    Run(2);
    Picture("event_camp.png");
    EventPopups::OpenEvent();
    Run(1);
    Picture("event_portal.png");
    Press("Play");
    Run(3);
    EXPECT_EQ(Here(), "Level_Event_Lanterns_7");
    EXPECT_EQ(Game::CurrentLevel()->Data->AllGoalsIDMap.Size(), 8u); // six stars and two clouds
    PopupManager::CloseAll();
    Collect("Event_Coin_2_Root", 3);
    EXPECT_EQ(Events::GetCurrentEventCurrency(), 12);
    Run(1);
    Picture("event_level.png");
    Collect("Event_Coin_2_Root", 1); // the first prize
    Run(1);
    Picture("event_prize.png");
    engine::Clock::Advance(event->GetTimeUntilEventEnds());
    Run(2);
    PopupManager::CloseAll();
    Run(4);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
    Game::Request_LoadHome();
    Run(6);
    EXPECT_EQ(Count(first.kind), before + first.count);
    EXPECT_EQ(Events::userEventData.at(0).m_eventProgress, 16);
}

TEST_F(EventTest, AllGoalsOfItsLandBringOneMoreGiftOnce) {
    OpenCamp();
    const auto play = [&] {
        EventPopups::OpenEvent();
        Run(1);
        Press("Play");
        Run(3);
    };
    const auto isToldOfGift = [] {
        const auto popup = PopupManager::CurrentDefinition();
        return popup && popup->PrefabName == "ModalFinalEventMissionReward";
    };
    play();
    std::string toldAfter;
    int reached = 0;
    for (const auto& goal : Game::CurrentLevel()->Data->AllStarGoals()) {
        goal->Skip(false);
        Run(2);
        ++reached;
        if (isToldOfGift()) toldAfter += std::to_string(reached) + " ";
        PopupManager::CloseAll();
    }
    EXPECT_EQ(toldAfter, "2 6 ") << "while it is still to come, and when it does";
    Game::Request_LoadHome();
    Run(6);
    play();
    Game::Request_LoadHome();
    Run(6);
    EXPECT_EQ(Count("Dragon_Star_0"), 1);
}

TEST_F(EventTest, OffersTheNextPrizeAndSomeOnceMoreWhenItIsOver) {
    std::string id;
    const auto end = [&](int points) {
        SaveData_Event& record = *Events::GetEventSaveDataForCurrentEvent();
        record.m_eventProgress = points;
        record.m_hasUserSeenEventUpSellPopup = record.m_hasUserSeenDoubleOffer = false;
        record.m_timeOfEventEnd = engine::Clock::UtcNow().UnixSeconds() - 1;
        id = record.m_eventId;
    };
    PlayEarlier([&] {
        OpenCamp();
        end(34); // one prize is too little
        EXPECT_FALSE(EventEnd::FindForNextPrize());
        end(400);
        ASSERT_TRUE(EventEnd::FindForNextPrize());
        const auto next = *EventEnd::NextPrizeOf(*EventEnd::FindForNextPrize());
        EXPECT_EQ(next.cost, 6); // for 40 points
        PopupManager::Show(std::make_shared<PastEventDefinition>("ModalDialog_LiveEvent_Upsell", id),
                           PopupAdditionMode::STACK);
        Run(0.5f);
        Picture("event_next_prize.png");
        PopupManager::CloseAll();
        const int before = Count(next.reward.kind), gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
        EXPECT_TRUE(EventEnd::BuyNextPrize(id));
        EXPECT_EQ(Count(next.reward.kind), before + next.reward.count);
        EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems - 6);
        EXPECT_EQ(EventEnd::Find(id)->m_eventProgress, 440);
        PopupManager::Show(std::make_shared<PastEventDefinition>("ModalDialog_LiveEvent_DoubleItems", id),
                           PopupAdditionMode::STACK);
        Run(0.5f);
        for (int tap = 0; tap < 2; ++tap) Press("Spin");
        EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems - 6 - 40); // one was meant
        Run(3);
        Picture("event_double.png");
        EXPECT_EQ(EventEnd::Doubled(id).size(), 3u);
    });
    OpenCamp();
    id = Events::userEventData.at(0).m_eventId;
    EXPECT_EQ(EventEnd::Doubled(id).size(), 3u); // what was paid for waits
    PopupManager::Show(std::make_shared<PastEventDefinition>("ModalDialog_LiveEvent_DoubleItems", id),
                       PopupAdditionMode::STACK);
    Run(0.5f);
    Press("Spin");
    const std::vector<int> doubled = EventEnd::Doubled(id);
    ASSERT_EQ(doubled.size(), 3u);
    const std::string kind = Events::userEventData[0].m_rewardMap->at(std::size_t(doubled[0])).Name;
    const int before = Count(kind);
    PressKey(engine::Key::Escape); // while the wheels turn
    EXPECT_GT(Count(kind), before);
    EXPECT_FALSE(EventEnd::TakeDoubled(id));
    Run(1);
    EXPECT_TRUE(IsSeen("ModalCongratulationReward_UGUI"));
}

TEST_F(EventTest, ThatIsOverGivesTheOtherPrizesWhenOneNoLongerExists) {
    OpenCamp();
    SaveData_Event past{.m_eventId = "past", .m_timeOfEventEnd = 1};
    past.m_rewardMap = {{{"Gone", 1}, {"Chest_2", 1}, {"Dreamflower_1", 2'000'000'000}}}; // damaged
    past.m_rewardProgressThresholds = {{10, 20, 25}};
    past.m_pointsToTell = 30;
    const int before = Count("Chest_2");
    Events::userEventData.push_back(past);
    Run(1);
    EXPECT_EQ(Count("Chest_2"), before + 1);
    EXPECT_TRUE(std::ranges::any_of(DrawnObject::All(), [](const DrawnObject* object) {
        const auto* bubble = object->Get<LootOrb>();
        return bubble && std::ranges::count(bubble->Inside(), "Gone") == 1;
    })) << "it waits for a version that has it";
}

TEST_F(EventTest, SellsChestsInItsLevelAndPacksForBothPlaces) {
    OpenCamp();
    const auto gems = [] { return Currencies::GetCurrencyAmount(CurrencyID::Premium); };
    const int before = gems(), eggs = Count("Dragon_Star_0");
    Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById("event_offer_small"));
    Run(4);
    EXPECT_EQ(gems(), before + 40);
    EXPECT_EQ(Count("Dragon_Star_0"), eggs + 1);
    for (const bool isOffered : {false, true}) { // a test may choose other packs for this player
        for (auto& pack : PremiumCurrencyPackDefinition::Definitions) pack.IsOffered = isOffered;
        EXPECT_EQ(VGEventOfferManager::GetOffers().size(), isOffered ? 1u : 0u);
    }
    PopupManager::CloseAll();
    VGEventOfferManager::ShowOffers();
    Run(0.5f);
    Picture("event_offers.png");
    PopupManager::CloseAll();

    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    EXPECT_EQ(Count("Life_Orb_4_Root"), 1);
    EXPECT_FALSE(VGGachaManager::IsGachaUnlocked());
    Collect("Event_Coin_3_Root", 2);
    PopupManager::CloseAll();
    EXPECT_TRUE(VGGachaManager::IsGachaUnlocked());
    HalcyraAppConfig::Settings.LootInfoEnabled = true;
    PopupManager::Show("ModalGachaShop");
    Run(0.5f);
    Picture("event_chests.png");
    Press("Odds");
    Run(0.5f);
    EXPECT_TRUE(TextOf("OddsTooltip/GuaranteedReward").starts_with("Event points for sure: "));
    Picture("event_odds.png");
    PopupManager::CloseAll();
    Frames(2);
    EXPECT_FALSE(IsSeen("OddsTooltip"));
    using enum VGGachaManager::GachaLevel;
    EXPECT_TRUE(VGGachaManager::Purchase(Small));
    EXPECT_EQ(gems(), before + 40); // the first is free
    EXPECT_TRUE(VGGachaManager::Purchase(Small));
    EXPECT_EQ(gems(), before + 35);
    EXPECT_EQ(Count("Chest_1"), 2);
    const Board::Cells land = Board::Instance()->DeadCells();
    for (Cell* cell : land) cell->TryInstantHeal();
    Run(2);
    EXPECT_FALSE(PopupManager::IsInQueue("ModalEventDoubleOffer")); // the player has seen the offers
    PopupManager::CloseAll();
    engine::Clock::Advance(engine::TimeSpan::FromHours(-50)); // set back
    EXPECT_FALSE(VGGachaManager::IsFree(Small));
    engine::Clock::Advance(engine::TimeSpan::FromHours(3));
    EXPECT_TRUE(VGGachaManager::IsFree(Small));
}

TEST_F(EventTest, TellsNoOddsOfChestsThatHoldPointsAlone) {
    OpenCamp([](engine::Json& variables) {
        for (engine::Json& chest : variables["data"]["GachaData"]["GachaTierMap"]) {
            chest["Items"] = engine::Json::array();
            chest["MinRewards"] = chest["MaxRewards"] = 0;
        }
    });
    HalcyraAppConfig::Settings.LootInfoEnabled = true;
    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    PopupManager::Show("ModalGachaShop");
    Run(0.5f);
    EXPECT_TRUE(IsSeen("Chests"));
    EXPECT_FALSE(IsSeen("Odds"));
}

TEST_F(EventTest, PromisesPointsOnHealedLandUntilAllPrizesAreWon) {
    OpenCamp();
    Events::EnterEvent();
    Run(4);
    for (const auto& [group, clouds] : Board::Instance()->Fog()->FogAreas()) clouds->Unfog();
    Run(8); // they drift away
    for (Cell* cell : std::vector(Board::Instance()->DeadCells())) cell->TryInstantHeal();
    Run(3);
    for (const int points : {0, 1'000'000}) {
        Events::GetEventSaveDataForCurrentEvent()->m_eventProgress = points;
        PopupManager::CloseAll();
        PopupManager::Show("ModalEventPortal_UGUI");
        Run(0.5f);
        EXPECT_EQ(IsSeen("Event/Hint"), points == 0);
    }
}

TEST_F(EventTest, ThatIsOverSendsHomeWhatWasBoughtForItsLand) {
    OpenCamp();
    const auto buy = [](const char* pack) {
        Billing::TryMakePurchase(*PremiumCurrencyPackDefinition::GetDefinitionById(pack));
    };
    buy("event_offer_small");
    Run(4);
    EXPECT_EQ(Count("Life_Orb_4_Root"), 0); // it waits there
    buy("event_offer_small");
    engine::Clock::Advance(Events::GetCurrentEvent()->GetTimeUntilEventEnds());
    Run(4);
    EXPECT_EQ(Count("Life_Orb_4_Root"), 1);
    Game::Request_LoadWorldMap();
    Run(4);
    for (int visit = 0; visit < 2; ++visit) {
        Game::Request_LoadHome();
        Run(6);
        EXPECT_EQ(Count("Life_Orb_4_Root"), 2);
    }
}

TEST_F(EventTest, ThatIsOverSendsHomeWhatThePlinthSoldGiftsAndCoinsBeyondThePurse) {
    OpenCamp();
    const int before = Count("Chest_1"), gifts = Count("Chest_2");
    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    DrawnObject::CreateInFreeCell("Chest_1", ItemSource::Custom(ItemSource::CustomSourceBoonItem), {});
    DrawnObject::CreateInFreeCell("Chest_2", ItemSource::FromRedeem(), {});
    Globals::HandleCurrencyRemainderCreation(CurrencyID::Emblems, 7, false);
    Run(1);
    Game::Request_LoadWorldMap();
    Run(4);
    engine::Clock::Advance(Events::GetCurrentEvent()->GetTimeUntilEventEnds());
    Game::Request_LoadHome();
    Run(6);
    EXPECT_EQ(Count("Chest_1"), before + 1);
    EXPECT_EQ(Count("Chest_2"), gifts + 1);
    EXPECT_EQ(Count("Magic_Coin_Overflow"), 1);
}

TEST_F(EventTest, WithANewMapKeepsWhatWasBoughtForTheOldOne) {
    OpenCamp();
    const int before = Count("Chest_1");
    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    Collect("Event_Coin_3_Root", 2);
    PopupManager::CloseAll();
    EXPECT_TRUE(VGGachaManager::Purchase(VGGachaManager::GachaLevel::Small));
    LevelData& level = *LevelDataManager::Find(Here());
    Game::Request_LoadWorldMap();
    Run(4);
    ++level.MapVersion;
    EXPECT_TRUE(VGSaveLoad::TryDropOutdatedLevel(level));
    Game::Request_LoadHome();
    Run(6);
    EXPECT_EQ(Count("Chest_1"), before + 1);
}

TEST_F(EventTest, GivesEachPrizeOnceWhateverItCostsLater) {
    OpenCamp();
    const Json good = engine::ToJson(Events::GetCurrentEvent()->Document());
    const auto serve = [&](int first, int second) {
        Json changed = good;
        changed["RewardData"]["Tiers"][0]["Tier"] = first;
        changed["RewardData"]["Tiers"][1]["Tier"] = second;
        Events::HandleEventResponseJson(engine::JsonText(changed));
        Run(1);
    };
    const auto tiersWon = [] {
        return Events::GetCurrentEvent()->GetEventProgress(Events::GetCurrentEventCurrency()).level;
    };
    Events::GetEventSaveDataForCurrentEvent()->m_eventProgress = 16; // with the first prize, for 15
    const int second = Count("Dragon_Star_0");
    serve(18, 35);
    EXPECT_EQ(tiersWon(), 1) << "it would come again";
    EXPECT_EQ(Events::GetCurrentEventCurrency(), 16) << "others may play against him";
    for (int i = 0; i < 2; ++i) {
        serve(10, 16);
        EXPECT_EQ(tiersWon(), 2);
        EXPECT_EQ(Count("Dragon_Star_0"), second + 1);
    }
}

TEST_F(EventTest, GoesOnAfterAnotherGameTookThisOnesPlace) {
    OpenCamp();
    for (const bool hasRecord : {true, false}) { // it may never have played this event
        if (!hasRecord) {
            Events::userEventData.clear();
            VGSaveLoad::SavePlayerData();
        }
        SaveEvents::Replaced();
        Run(4);
        ASSERT_TRUE(Game::InWorld());
        PopupManager::CloseAll();
        Events::EnterEvent();
        Run(4);
        PopupManager::CloseAll();
        EXPECT_EQ(Here(), "Level_Event_Lanterns_7");
        const int points = Events::GetCurrentEventCurrency();
        Collect("Event_Coin_3_Root", 1);
        EXPECT_GT(Events::GetCurrentEventCurrency(), points) << hasRecord;
    }
}

TEST_F(EventTest, LetsThePlayerGoWhenNobodyKnowsItsTime) {
    OpenCamp();
    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    VGServices::GetTimerService()->MarkRemoteTimeDirty();
    Run(50);
    EXPECT_FALSE(PopupManager::CurrentDialog());
    Run(15);
    ASSERT_TRUE(PopupManager::CurrentDialog());
    Picture("event_offline.png");
    Press("BT_OkayPressed");
    Run(4);
    EXPECT_EQ(Game::GameState(), GameStateID::WorldMap);
}

TEST_F(EventTest, MayBeLeftAndEnteredAgainWhileItRuns) {
    OpenCamp();
    for (int visit = 0; visit < 3; ++visit) {
        Events::EnterEvent();
        Run(4);
        PopupManager::CloseAll();
        Run(2);
        Game::Request_LoadHome();
        Run(5);
        ASSERT_EQ(Here(), Globals::k_homeLevelID);
        EXPECT_FALSE(PopupManager::CurrentDialog()) << PopupManager::CurrentDefinition()->PrefabName;
    }
}

TEST_F(EventTest, IsNotOverBecauseTheDevicesClockWasChanged) {
    OpenCamp();
    const int before = Count("Chest_1");
    Events::EnterEvent();
    Run(4);
    PopupManager::CloseAll();
    Collect("Event_Coin_3_Root", 2);
    PopupManager::CloseAll();
    EXPECT_TRUE(VGGachaManager::Purchase(VGGachaManager::GachaLevel::Small));
    engine::Clock::Advance(engine::TimeSpan::FromDays(60));
    VGServices::GetTimerService()->MarkRemoteTimeDirty(); // until the server answers
    Run(3);
    EXPECT_FALSE(PopupManager::CurrentDialog());
    Game::Request_LoadHome();
    Run(6);
    EXPECT_EQ(Count("Chest_1"), before) << "it stays where it was bought for";
    engine::Clock::Advance(engine::TimeSpan::FromDays(-60));
    VGServices::GetTimerService()->MarkRemoteTimeClear();
    Events::EnterEvent();
    Run(4);
    EXPECT_TRUE(Events::IsPlayerInEventLevelAndEventIsPlayable());
}

TEST_F(EventTest, MayEndWhileItsWindowCountsThePoints) {
    OpenCamp();
    Events::GetEventSaveDataForCurrentEvent()->m_eventProgress = 200;
    EventPopups::OpenEvent();
    Frames(10);
    EXPECT_TRUE(IsSeen("Play"));
    engine::Clock::Advance(Events::GetCurrentEvent()->GetTimeUntilEventEnds());
    Run(1);
    EXPECT_FALSE(IsSeen("Play"));
}

TEST_F(EventTest, IsAnnouncedBeforeItBegins) {
    const auto beginsTomorrow = [](Json& variables) {
        Json& data = variables["data"];
        data["StartDateTimestamp"] = engine::Clock::UtcNow().UnixSeconds() + 86400;
        data.erase("ExternalResources"); // without a server no picture comes
    };
    OpenCamp(beginsTomorrow);
    ASSERT_TRUE(Events::GetCurrentEvent());
    EXPECT_EQ(Events::GetCurrentEvent()->GetEventState(), EventState::Countdown);
    EventPopups::OpenEvent();
    Run(1);
    Picture("event_teaser.png");
    EXPECT_TRUE(IsSeen("Steps"));
    EXPECT_FALSE(IsSeen("Play"));
    engine::Clock::Advance(engine::TimeSpan::FromDays(1)); // under the open window
    Run(1);
    EXPECT_FALSE(IsSeen("Steps"));
    Press("Play");
    Run(4);
    EXPECT_EQ(Here(), "Level_Event_Lanterns_7");
}

TEST_F(EventTest, ThatEndsWhileTheGameIsClosedSendsHomeWhatLiesOnItsLand) {
    using enum VGGachaManager::GachaLevel;
    const auto notes = DataFolder() / "notes";
    PlayEarlier([&] {
        OpenCamp();
        engine::Files::Write(notes, std::to_string(Count("Chest_1") + 2));
        Events::EnterEvent();
        Run(4);
        PopupManager::CloseAll();
        Collect("Event_Coin_3_Root", 2);
        PopupManager::CloseAll();
        ShopV2Manager::AddPurchasedItemToBasket(Here(), "Life_Orb_2_Root", false);
        ShopV2Manager::FlushPurchasedItemBasket(Here());
        ShopV2Manager::AddPurchasedItemToBasket(Here(), "Life_Orb_2_Root", false); // the shop is still open
        for (int i = 0; i < 2; ++i) EXPECT_TRUE(VGGachaManager::Purchase(Small));
    });
    engine::Clock::Advance(engine::TimeSpan::FromDays(15));
    OpenCamp([](Json& variables) { // the next round
        variables["data"]["ID"] = "lanterns_8";
        variables["data"]["CustomParameters"]["levelName"] = "Level_Event_Lanterns_8";
    });
    ASSERT_EQ(Here(), Globals::k_homeLevelID);
    EXPECT_EQ(Events::GetCurrentEvent()->EventId(), "lanterns_8");
    for (int visit = 0; visit < 2; ++visit) {
        EXPECT_EQ(std::to_string(Count("Chest_1")), engine::Files::Read(notes));
        EXPECT_EQ(Count("Life_Orb_2_Root"), 2);
        Game::Request_LoadWorldMap();
        Run(4);
        Game::Request_LoadHome();
        Run(6);
    }
}

// Some value of a document that an attacker, or a slip, has changed.
static Json* AnyPart(Json& document, std::mt19937& random) {
    Json* part = &document;
    while (part->is_structured() && !part->empty() && random() % 5 != 0)
        part = &std::next(part->begin(), std::ptrdiff_t(random() % part->size())).value();
    return part;
}
TEST_F(EventTest, ThatIsHostileHarmsNothing) {
    OpenCamp();
    ASSERT_TRUE(Events::GetCurrentEvent());
    const Json good = engine::ToJson(Events::GetCurrentEvent()->Document());
    Json deep = 1;
    for (int i = 0; i < 90; ++i) deep = Json::array({deep});
    const std::vector<Json> values{nullptr,
                                   -1,
                                   0,
                                   2'000'000'000,
                                   4e18,
                                   "",
                                   "../Level_Home",
                                   "Level_Home",
                                   std::string(5000, 'x'),
                                   Json::array(),
                                   Json::object(),
                                   deep,
                                   true};
    Run(3); // the star for the first dragon drops its chest
    const std::size_t things = DrawnObject::All().size();
    const int gems = Currencies::GetCurrencyAmount(CurrencyID::Premium);
    std::mt19937 random(7);
    int accepted = 0;
    for (int i = 0; i < 400; ++i) {
        Json data = good;
        for (int faults = 0; faults <= i % 3; ++faults)
            *AnyPart(data, random) = values[random() % values.size()];
        const std::size_t before = LogText().size();
        const EventPtr running = Events::GetCurrentEvent();
        Events::HandleEventResponseJson(engine::JsonText(data));
        const std::string said = LogText().substr(before);
        if (Events::GetCurrentEvent() != running) {
            ++accepted;
            EventPopups::ShowEvent(PopupAdditionMode::STACK);
            Frames(2);
            PopupManager::CloseAll();
        } else {
            EXPECT_LE(std::ranges::count(said, '\n'), 1) << said;
        }
    }
    EXPECT_GT(accepted, 20);
    Events::HandleEventResponseJson(engine::JsonText(good));
    EXPECT_TRUE(Events::GetCurrentEvent());
    Run(1);
    EXPECT_EQ(DrawnObject::All().size(), things);
    EXPECT_EQ(Currencies::GetCurrencyAmount(CurrencyID::Premium), gems);
}

TEST_F(EventTest, MayTurnThingsIntoWhatThisGameLacksAndLeavesThemAsTheyAreThen) {
    OpenCamp();
    Json data = engine::ToJson(Events::GetCurrentEvent()->Document());
    const auto into = [](const char* kind) { return Json{{"ItemFrom", "Life_Flower_1"}, {"ItemTo", kind}}; };
    data["CustomParameters"]["itemOverrides"] = {
        {"MergeOverrides", {into("Nothing"), into("Loot_Eggs"), into("Chest_1")}},
        {"LootOverrides", {into("Loot_Eggs"), into("Chest_1")}}}; // a table can't lie in a table
    Events::HandleEventResponseJson(engine::JsonText(data));
    ASSERT_TRUE(Events::GetCurrentEvent());
    const ItemOverrideData& left = Events::GetCurrentEvent()->Custom().itemOverrides;
    EXPECT_EQ(left.MergeOverrides.size(), 2u);
    EXPECT_EQ(left.LootOverrides.size(), 1u);
}

TEST_F(EventTest, BringsNoWindThatWouldBuryTheBoard) {
    OpenCamp();
    Json data = engine::ToJson(Events::GetCurrentEvent()->Document());
    const auto served = engine::Files::ContentFolder() / "server" / "hc_event_1_wishing_well.json";
    Json well = engine::ReadJsonFile(served)["variables"]["data"]["CustomParameters"]["wishingWell"];
    const std::size_t good = well["WindLoot"].size();
    well["WindLoot"].push_back({{"WindLootId", "storm"}, {"LootTable", "Loot_Seedlings"}});
    data["CustomParameters"]["wishingWell"] = well;
    Events::HandleEventResponseJson(engine::JsonText(data));
    ASSERT_TRUE(Events::GetCurrentEvent()->Custom().wishingWell);
    EXPECT_EQ(Events::GetCurrentEvent()->Custom().wishingWell->WindLoot.size(), good);
}

TEST_F(EventTest, WindowShowsWhatThereIsToWinBeforeTheFirstOne) {
    OpenCamp({}, "hc_basic_camp");
    ASSERT_FALSE(Events::GetCurrentEvent());
    PopupManager::Show("ModalEventPortal_UGUI");
    Run(1);
    Picture("event_none.png");
    const auto* window = dynamic_cast<ModalEventEntryPortal*>(PopupManager::CurrentDialog());
    ASSERT_TRUE(window);
    EXPECT_EQ(window->Rewards->Count(), 10);
    EXPECT_EQ(TextOf("Upgrade"), "Upgrade");

    PopupManager::CloseAll();
    BeaconMissionManager::GetProgress(FeatureBeaconType::GrindingEvent).Level = 4; // there is no better one
    Frames(2);
    PopupManager::Show("ModalEventPortal_UGUI");
    Run(1);
    EXPECT_EQ(TextOf("Upgrade"), "Missions");
}

TEST_F(EventTest, WindowOfASmallOneThatIsComingShowsWhatTheGreatOneBrings) {
    const auto beginsTomorrow = [](Json& variables) {
        if (variables.contains("data"))
            variables["data"]["StartDateTimestamp"] = engine::Clock::UtcNow().UnixSeconds() + 86400;
    };
    OpenCamp(beginsTomorrow, "hc_event_3_lanterns", 0, {"hc_basic_camp"});
    VGABTestUtils::PersistAndLoadToContextABTestConfigOnRegisterSuccess({{"beaconV5_enabled", "true"}}, "");
    Run(3);
    ASSERT_TRUE(Events::CheckIfUsingQuickEvent());
    EventPopups::ShowEvent(PopupAdditionMode::STACK);
    Run(1);
    Picture("event_small.png");
    const auto* window = dynamic_cast<ModalEventEntryPortal*>(PopupManager::CurrentDialog());
    ASSERT_TRUE(window);
    EXPECT_EQ(window->Rewards->Count(), 5);
    EXPECT_EQ(window->NextRewards->Count(), 10);

    DrawnObject::CreateInFreeCell("Dragon_Crimson_4", ItemSource::Untracked, {.allowLootOrb = false});
    Run(2);
    Picture("event_small_grown.png");
    EXPECT_FALSE(Events::CheckIfUsingQuickEvent());
    EXPECT_EQ(window->Rewards->Count(), 10) << "the great one's";
}

TEST_F(EventTest, IsPlayedWithoutAnEntryThatCantBeRead) {
    OpenCamp([](Json& variables) {
        Json& custom = variables["data"]["CustomParameters"];
        for (const char* list : {"eventOffers", "actionRewards", "narrative", "shoutsOverride"}) {
            if (!custom.contains(list)) custom[list] = Json::array();
            custom[list].push_back("damaged");
        }
    });
    ASSERT_TRUE(Events::GetCurrentEvent());
    EXPECT_FALSE(Events::GetCurrentEvent()->GetEventOffers().empty());
}

TEST_F(EventTest, ThatIsBrokenSaysWhyAndTheGoodOneGoesOn) {
    const std::pair<const char*, std::function<void(Json&)>> documents[] = {
        {"no prizes", [](Json& data) { data.erase("RewardData"); }},
        {"no kind of object",
         [](Json& data) { data["RewardData"]["Tiers"][2]["RewardObjectID"] = "../Chest"; }},
        {"can't be the name", [](Json& data) { data["CustomParameters"]["levelName"] = "../Level_Home"; }},
        {"there is no level", [](Json& data) { data["RerunParameters"]["levelNameBase"] = "Nowhere"; }},
        {"EndDateTimestamp", [](Json& data) { data["EndDateTimestamp"] = "soon"; }}};
    constexpr auto spoiled = [](Json& variables) { variables["data"]["EndDateTimestamp"] = "soon"; };
    PlayEarlier([&] { // a player who has just come
        OpenCamp(spoiled);
        EXPECT_FALSE(Events::GetCurrentEvent());
        EXPECT_EQ(Events::Status(), EventFetchStatus::Error);
    });
    PlayEarlier([&] {
        OpenCamp();
        const EventPtr running = Events::GetCurrentEvent();
        ASSERT_TRUE(running);
        for (const auto& [fault, spoil] : documents) {
            Json data = engine::ToJson(running->Document());
            spoil(data);
            Events::HandleEventResponseJson(engine::JsonText(data));
            EXPECT_EQ(Events::GetCurrentEvent(), running) << fault;
            EXPECT_NE(LogText().find(fault), std::string::npos) << fault;
        }
    });
    for (const auto& spoil : {+spoiled, +[](Json& variables) { variables.erase("data"); }}) {
        PlayEarlier([&] {
            OpenCamp(spoil);
            ASSERT_TRUE(Events::GetCurrentEvent());
            EXPECT_TRUE(Events::GetEventSaveDataForCurrentEvent());
            EXPECT_TRUE(Events::IsEventLoaded());
        });
    }
}

} // namespace
} // namespace game
