/*
 * Plays the game for a number of evenings and prints a report on each. An evening runs in a forked
 * process that is killed at its end, so the next one knows only what lies in the data folder: the
 * save, the purse amounts and the first times met. In each simulated second the game runs, Act()
 * answers whatever is on the screen, and Watch() follows the purses. Play() looks after levels,
 * camp and visits, while NextLevel() decides whether another level can be played. A stalled level
 * or a purse that shrank overnight fails the day.
 */
#include "board/objects/kinds/CategoryID.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Random.h"
#include "engine/input/Input.h"
#include "features/beacons/BeaconMissionManager.h"
#include "features/chests/VictoryChestManager.h"
#include "features/cloud_isle/CloudIsleManager.h"
#include "features/daily_quest/DailyQuestManager.h"
#include "features/daily_streak/VGDailyChestsManager.h"
#include "features/debug/AutoMergeUtility.h"
#include "features/dragon_book/DragonBook.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseGifts.h"
#include "features/dragon_house/HouseStorage.h"
#include "features/dragon_missions/MissionPreparation.h"
#include "features/events/VGEventManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/shop/ShopV2Manager.h"
#include "features/shop/items/BaseShopItemData.h"
#include "features/shop/items/ShopPurchase.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/LevelUtils.h"
#include "levels/ends/BringHomeMenuDefinition.h"
#include "levels/map/WorldMapLocation.h"
#include "levels/map/WorldMapManager.h"
#include "platform/Deployment.h"
#include "tests/FirstTimes.h"
#include "tests/ServedGame.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <map>
#include <mutex>

namespace game {
namespace {

// The purses, the evening file and the report all go by the index in this list, so its order must
// be the same for all three.
constexpr std::array k_purse{CurrencyID::Emblems, CurrencyID::Stone, CurrencyID::Premium, CurrencyID::Energy};

// What goes into a purse and out of it, and how much is left.
struct Purse {
    int amount = 0, earned = 0, spent = 0;

    // From 50 to 30 adds 20 to spent, then from 30 to 45 adds 15 to earned. Only the difference
    // between two looks counts: what comes and goes within the same second cancels out.
    void Follow(int now) {
        (now > amount ? earned : spent) += std::abs(now - amount);
        amount = now;
    }
};

// One who reads no more than he must: he merges, taps, takes home what is free, and buys eggs and buildings.
// What opens in his camp he uses once an evening.
class PlayedDaysTest : public ServedGameTest {
protected:
    PlayedDaysTest() { engine::Log::AddListener({this, &PlayedDaysTest::OnComplaint}); }
    ~PlayedDaysTest() override { engine::Log::RemoveListener({this, &PlayedDaysTest::OnComplaint}); }

    // An evening: levels for half of it, as long as the chalices last, then the live event, the dragon house
    // and the camp.
    void PlayEvening(int day, int minutes) {
        // Counted from the first day and not from the day before: each evening is forked from a
        // parent whose clock was never moved, so the fourth one (day 3) has to advance 259200
        // seconds at once.
        engine::Clock::Advance(engine::TimeSpan::FromSeconds(day * 86400.0));
        // Each evening gets a seed of its own, and the same one whenever the test is run.
        engine::Random::Shared().Seed(std::uint32_t(day));
        Start();
        const int wonBefore = LevelDataManager::GetNumLevelsWon();
        if (const auto met = engine::Files::ReadIfThere(Met())) m_firstTimes.met = engine::ParseJson(*met);
        for (int second = 0; second < minutes * 60; ++second) {
            // With 10 minutes this turns true at second 301 of 600. From then on NextLevel() finds
            // nothing, which sends him home and on to the event and the house.
            m_isLate = second > minutes * 30;
            Run(1);
            std::this_thread::sleep_for(std::chrono::milliseconds(3)); // answers of the server take real time
            Act();
            Watch();
            m_firstTimes.LookAround(day);
        }
        AutoMergeUtility::StopAutoPlay();
        if (Game::InHomeCampArea()) SendDragons();
        Run(5); // the game saves itself; then it is killed
        // A last look, so that the amounts written below include what the dragons' departure and
        // the last seconds changed. The next evening is measured against them.
        Watch();
        engine::Files::Write(Evening(), engine::JsonText(Amounts()));
        engine::Files::Write(Met(), engine::JsonText(m_firstTimes.met));
        Picture("day_" + std::to_string(day + 1) + ".png");
        Tell(day, LevelDataManager::GetNumLevelsWon() - wonBefore);
    }

private:
    // Equal texts share one count, so a complaint that comes every frame takes one line in the
    // report.
    void OnComplaint(const engine::Log::Entry& entry) {
        if (entry.kind == engine::LogKind::Log || entry.message.starts_with("[Automation]")) return;
        const std::lock_guard lock(m_complaintsLock);
        ++m_complaints[entry.message];
    }

    // The first case that fits is the only one in this second. Popups come before the map and the
    // level, so nothing beneath an open one is touched.
    void Act() {
        if (IsSeen("Buttons/Done"))
            Press("Buttons/Done");
        else if (const ModalDialogDefinitionPtr popup = PopupManager::CurrentDefinition())
            Answer(*popup);
        else if (IsSeen("Tally/Continue"))
            Tap({640, 360});
        else if (Game::InWorld())
            Leave();
        else if (const Level* level = Game::CurrentLevel(); level && level->State() == LevelStateID::Playing)
            Play(*level);
    }

    void Answer(ModalDialogDefinition& popup) {
        // Free offers are taken first, because the Escape below is meant to close the menu.
        if (auto* menu = dynamic_cast<BringHomeMenuDefinition*>(&popup))
            for (BringHomeOffer& offer : menu->Offers)
                if (!offer.IsSelected() && offer.Price() == 0) menu->TryTake(offer);
        PressKey(engine::Key::Escape);
        // A popup that is still current after Escape has refused. The count runs through the whole
        // evening and over different popups; from the sixth refusal on, everything is closed by
        // force.
        if (PopupManager::CurrentDefinition().get() == &popup && ++m_refused > 5) PopupManager::CloseAll();
    }

    void Play(const Level& level) {
        AutoMergeUtility::AutoPlayLevel();
        // The seconds start again when the level ID changes. Leave() empties m_place, so entering
        // the same level a second time from the map starts them again too.
        if (std::exchange(m_place, level.ID) != level.ID) m_secondsHere = 0;
        ++m_secondsHere;
        const bool isVisit = Game::InAnEventArea() || Game::InADragonHouseArea();
        if (!isVisit && !Game::InHomeCampArea()) {
            constexpr int k_mostSeconds = 1200;
            // Compared with == so that a stall is noted once and the map is asked for once. An
            // evening of 10 minutes has only 600 seconds and cannot get here.
            if (m_secondsHere == k_mostSeconds) {
                m_stalls += level.ID + " ";
                Game::Request_LoadWorldMap();
            }
        } else if (m_secondsHere % 20 == 0) {
            Gather();
            if (Game::InADragonHouseArea()) KeepHouse();
            if (!isVisit) KeepCamp();
            // Both limits must be multiples of 20, since this line is reached only in every
            // twentieth second: 110 would never match. An event lasts 300 seconds, a visit to the
            // house 100.
            if (isVisit && m_secondsHere == (Game::InAnEventArea() ? 300 : 100)) Game::Request_LoadWorldMap();
        }
    }

    void KeepCamp() {
        Claim();
        MergeDragons();
        Buy();
        // Once in each stay, after two minutes of tending the camp. This too must be a multiple of
        // 20, or it would be stepped over.
        if (m_secondsHere != 120) return;
        SendDragons();
        // Levels come first. The event and the house get their turn only when no level is left,
        // once each in an evening; the flag is set last in its condition, so a place that is still
        // locked does not use up its turn. With nothing left he stays in the camp, for second 120
        // does not come again in the same stay.
        if (NextLevel())
            Game::Request_LoadWorldMap();
        else if (VGEventManager::AreEventsUnlockedForPlayer() && !std::exchange(m_wasInEvent, true))
            VGEventManager::EnterEvent();
        else if (const FeatureBeacon* house = FeatureBeacon::Of(FeatureBeaconType::DragonHouse);
                 house && house->IsUnlocked() && !std::exchange(m_wasInHouse, true))
            DragonHouseManager::LoadDefaultHouseLevel();
    }

    // Catches bunnies, opens surprises for their dust, and sends home what the rooms have earned.
    static void KeepHouse() {
        const auto& bunnies = DustBunnySpawnHandler::Here().o_bunniesData;
        // This reads the live list and asks for its first entry each time, so the loop ends when
        // the list is empty or when that entry cannot be released.
        while (!bunnies.empty())
            if (DrawnObject* hideout = DrawnObject::TryGetFromGuidMap(bunnies.front().objectId);
                !hideout || !DustBunnySpawnHandler::DoesReleaseBunnyOnTap(*hideout))
                break;
        using Tab = DragonHouseMenu_Manager::TabType;
        for (const Tab tab : {Tab::DailyDeals, Tab::Gacha})
            BuyCheapest(DragonHouseMenu_Manager::GetVisibleItems(tab));
        HouseStorage::FlushBasket();
        const std::vector<DrawnObject*> surprises = DrawnObject::ObjectsOfCategory(CategoryID::HomeGacha);
        for (DrawnObject* surprise : surprises) surprise->Tapped();
        for (const DragonHouseCCRewardsEntryR0& gift : HouseGifts::GetUnclaimedCCRewards())
            HouseGifts::Claim(gift);
    }

    // Before he leaves: they are back when he is.
    static void SendDragons() {
        for (const auto& [id, world] : DragonMissionTables::Get().worlds)
            for (const std::string& mission : world.Missions) {
                // These end the whole search and not just this mission: once a locked world is
                // met, the worlds after it are not looked at either.
                if (!DragonMissionsManager::IsFeatureUnlocked() ||
                    DragonMissionsManager::AtMaxActiveMissions() ||
                    !DragonMissionsManager::IsWorldUnlocked(world))
                    return;
                // A mission that is already under way is passed over, so calling this twice in an
                // evening, from the camp and at the end, starts none of them twice.
                if (DragonMissionsManager::GetActiveMission(mission)) continue;
                MissionPreparation team(mission);
                team.Autofill();
                if (team.CanStart()) DragonMissionsManager::TryStartDragonMission(team.Chosen());
            }
    }

    // Money and chests are tapped, and fruit that sells well is sold.
    static void Gather() {
        constexpr std::array k_money{CategoryID::Coins, CategoryID::StoneBricks, CategoryID::Riches};
        // Collected before anything is touched, because a tap or a sale can change the objects
        // that All() goes through. It can also remove a thing further down the list, so each
        // reference is tested again before use.
        std::vector<engine::Ref<DrawnObject>> things;
        for (DrawnObject* thing : DrawnObject::All())
            if (thing->m_metaCell && !thing->Dead() && thing->Definition) things.emplace_back(thing);
        for (const engine::Ref<DrawnObject>& thing : things) {
            if (!thing || !thing->IsInASelectableState()) continue;
            const MatchObjectDefinition& kind = *thing->Definition;
            const auto isOf = [&](CategoryID category) { return kind.HasCategory(category); };
            // Tapped if it is money, or if it has taps left that cost no gems. Fruit is sold only
            // when neither holds.
            if (std::ranges::any_of(k_money, isOf) || (thing->m_tapsLeft > 0 && kind.OnTapGemCost() == 0))
                thing->Tapped();
            else if (isOf(CategoryID::Fruit) && kind.ItemLevel >= 3)
                thing->TrySell(true, false);
        }
    }

    // What the camp's goals and visitors give.
    void Claim() {
        for (const char* goal : {"Goal1", "Goal2", "Goal3"})
            if (IsSeen(goal)) Tap(PlaceOf(goal));
        if (DailyQuestManager::HasQuest() && !DailyQuestManager::IsCompleted())
            DailyQuestManager::CollectAvailableItemsFromCamp();
        // Asked again, since the collecting above may have completed the quest; then it is handed
        // in during the same round.
        if (DailyQuestManager::HasQuest() && DailyQuestManager::IsCompleted())
            DailyQuestManager::CompleteQuest();
        if (VGDailyChestsManager::IsDailyChestUnlocked()) VGDailyChestsManager::TryClaimChest();
        using enum DailyStreakState; // its gift comes when the calendar closes
        if (const DailyStreakState streak = DailyStreakManager::CurrentState();
            streak == Locked || streak == ReadyToCollect)
            DailyStreakManager::OnPlinthTapped();
        // Goes through a copy, because completing a mission may take it out of the saved list
        // while the loop is still running.
        for (const auto& mission : std::vector(DragonMissionsManager::Saved.ActiveMissions))
            DragonMissionsManager::TryCompleteDragonMission(mission.MissionId);
        if (const int quest = RoyalPassProgressManager::GetFirstClaimableQuestId())
            RoyalPassProgressManager::ClaimReward(quest, false);
        // Both calls are made for each slot whatever its state. Collecting comes first, so that a
        // slot is emptied before the next unlocking is tried.
        for (int slot = 0; slot < VictoryChestManager::SlotCount; ++slot) {
            VictoryChestManager::CollectChest(slot);
            VictoryChestManager::StartUnlocking(slot);
        }
        AnswerIsle();
        for (const FeatureBeaconType type : {FeatureBeaconType::GrindingEvent, FeatureBeaconType::Season})
            AnswerBeacon(type);
    }
    static void AnswerIsle() {
        const SaveData_CloudIsleLock* lock = CloudIsleManager::ActiveLock();
        const MatchObjectDefinition* wish = lock ? MatchObjectDefinition::Find(lock->LockItem) : nullptr;
        if (wish && !DrawnObject::ObjectsOfKind(*wish).empty())
            CloudIsleManager::UnlockActiveLock(*DrawnObject::ObjectsOfKind(*wish).front());
        // Read after the attempt above, so a lock that has just been opened can give its rewards
        // in the same round.
        if (lock && lock->Unlocked) CloudIsleManager::CollectRewards();
    }
    static void AnswerBeacon(FeatureBeaconType type) {
        const SaveData_BeaconMission* mission = BeaconMissionManager::GetMission(type);
        if (!mission) return;
        for (std::size_t task = 0; task < mission->Tasks.size(); ++task)
            BeaconMissionManager::Give(type, task);
        // Comes after the giving, so a mission completed by the last item is rewarded at once, and
        // the upgrade is looked at only after that.
        if (mission->IsCompleted()) BeaconMissionManager::ClaimReward(type);
        if (BeaconMissionManager::IsUpgradeReady(type)) BeaconMissionManager::Upgrade(type);
    }

    // By five, for fewer dragons do less work. Only the first clouds are worth it.
    static void MergeDragons() {
        constexpr int k_powerOfFirstClouds = 15;
        // With power 14 three dragons are enough; from power 15 on, an entry that offers fewer
        // than five waits.
        const int fewest = DrawnObject::GetCampDragonPower() < k_powerOfFirstClouds ? 3 : 5;
        DragonBook book;
        book.Load();
        book.Refresh();
        for (const DragonBookTab& breed : book.Tabs())
            for (const DragonBookItem& one : breed.items)
                if (one.isDragon && one.merge >= fewest) DragonBook::TryMerge(one.guid, one.merge);
    }

    // The cheapest egg and the cheapest building, for what the camp brings in.
    static void Buy() {
        using Tab = ShopV2Manager::ShopV2_Tab_Behavior;
        for (const Tab tab : {Tab::Egg, Tab::Build}) BuyCheapest(ShopV2Manager::GetVisibleItems(tab));
        // Buy() runs only from KeepCamp(), and that only in the home camp, so the basket is
        // emptied into this level.
        ShopV2Manager::FlushPurchasedItemBasket(Globals::k_homeLevelID);
    }
    static void BuyCheapest(const ShopShelf& shelf) {
        ShopV2Manager::Item cheapest;
        for (const ShopV2Manager::Item& item : shelf) {
            // State and price are read only after the refresh. The state is read once more after
            // Unlock(), so an item that was just unlocked can be bought in the same round.
            item->RefreshDynamicProperties();
            if (item->State == BaseShopItemData::ItemState::TapToUnlock) item->Unlock();
            // Leaves out what costs gems and what costs nothing, so buying never touches the
            // premium purse.
            const bool isForSale = item->State == BaseShopItemData::ItemState::Unlocked &&
                                   !item->IsSoldOut() && item->Cost > 0 &&
                                   item->CostCurrency != CurrencyID::Premium;
            // Only what he can afford competes, so a dear item does not block the shelf. Prices
            // are compared as bare numbers whatever their currency: 40 of one beats 50 of another,
            // and of equal prices the first stays.
            if (isForSale && Currencies::CanAfford(item->CostCurrency, item->Cost) &&
                (!cheapest || item->Cost < cheapest->Cost))
                cheapest = item;
        }
        if (cheapest) TryPurchase(cheapest);
    }

    // The one that was won least, if there are chalices for it: first the way, then all of it again.
    const LevelData* NextLevel() const {
        if (m_isLate) return nullptr;
        const LevelData* next = nullptr;
        for (const auto& level : LevelDataManager::All()) {
            // A level without parents is open if it starts visible; any other needs just one
            // parent that was ever completed.
            const bool isOpen = level->Parents.empty()
                                    ? level->StartsVisible
                                    : std::ranges::any_of(level->Parents, &LevelData::EverCompleted);
            // Among those that pass, the strict comparison keeps the first with the fewest wins:
            // of levels won 1, 0 and 0 times, the second is chosen.
            if (isOpen && !level->IsAHomeArea && !level->IsTest && !level->IsSecret &&
                !level->IsEventLevel() && level->LevelID != WorldMapManager::LockedLevelID &&
                (level->EnergyCost > 0 || !level->EverCompleted()) && // the first ones are free for ever
                std::ranges::count(m_tried, level->LevelID) == 0 &&
                Currencies::CanAfford(CurrencyID::Energy, WorldMapManager::GetCost(*level)) &&
                (!next || level->TimesWon < next->TimesWon))
                next = level.get();
        }
        return next;
    }
    void Leave() {
        m_place.clear();
        WorldMapManager* map = WorldMapManager::Instance();
        // Nothing is lost by returning here: Act() calls again in the next second, until the map
        // is there and the scene stands still.
        if (!map || Game::IsChangingScenes) return;
        const LevelData* next = NextLevel();
        // Without a level to play, the way from the map leads home.
        const std::string id = next ? next->LevelID : Globals::k_homeLevelID;
        if (next && next->IsChallenge) m_tried.push_back(id); // it may be lost
        map->TryEnterLevelAndChargeProperEnergyCost(id);
    }

    engine::Files::Path Evening() const { return DataFolder() / "evening"; }
    engine::Files::Path Met() const { return DataFolder() / "met"; }
    std::vector<int> Amounts() const {
        std::vector<int> amounts;
        for (const Purse& purse : m_purses) amounts.push_back(purse.amount);
        return amounts;
    }

    void Watch() {
        if (Game::GameState() != GameStateID::InLevel && !Game::InWorld()) return;
        for (std::size_t i = 0; i < k_purse.size(); ++i) {
            const int now = Currencies::GetCurrencyAmount(k_purse[i]);
            // The first look only takes over the amounts. Otherwise all that the save brought, say
            // 500, would be reported as earned this evening.
            if (m_isWatching)
                m_purses[i].Follow(now);
            else
                m_purses[i].amount = now;
        }
        // Done once an evening, on the first amounts seen, while they are still close to what was
        // saved.
        if (!std::exchange(m_isWatching, true)) CompareWithEvening();
        // Adds one for each second beyond the thirtieth without an action, so a pause of 40
        // seconds counts as about 10.
        if (AutoMergeUtility::SecondsWithoutAction() > 30) ++m_idle;
    }

    // The program was killed then.
    void CompareWithEvening() const {
        const auto text = engine::Files::ReadIfThere(Evening());
        // On the first evening no file has been written yet, so there is nothing to compare.
        if (!text) return;
        const auto before = engine::FromJson<std::vector<int>>(engine::ParseJson(*text));
        for (std::size_t i = 0; i < before.size(); ++i)
            EXPECT_GE(m_purses[i].amount, before[i]) << engine::EnumName(k_purse[i]) << " are gone overnight";
    }

    void Tell(int day, int won) const {
        std::string line =
            fmt::format("day {:2}: {} levels won, {} stars, power {}, idle {} s", day + 1, won,
                        LevelDataManager::TotalStarsEarned(), DrawnObject::GetCampDragonPower(), m_idle);
        for (std::size_t i = 0; i < k_purse.size(); ++i)
            line += fmt::format(", {} {} (+{} -{})", engine::EnumName(k_purse[i]), m_purses[i].amount,
                                m_purses[i].earned, m_purses[i].spent);
        // The board is asked only at home, so these two numbers are left out when the evening ends
        // elsewhere.
        if (Game::InHomeCampArea())
            line += fmt::format(", {} merges, {} tiles to heal", LevelUtils::levelStats.mergeCount,
                                Board::Instance()->DeadCells().size());
        if (!m_stalls.empty()) line += ", stalled in " + m_stalls;
        line += m_firstTimes.Of(day);
        const std::lock_guard lock(m_complaintsLock);
        for (const auto& [complaint, times] : m_complaints)
            line += fmt::format("\n    {} times logged: {}", times, complaint);
        std::puts(line.c_str());
        // Needed because the process ends with _exit(), which does not flush the output buffers: a
        // line sent to a file or a pipe would be lost.
        std::fflush(stdout);
        EXPECT_EQ(m_stalls, "") << "day " << day + 1;
    }

    mutable std::mutex m_complaintsLock; // others than the main thread log too
    std::map<std::string, int> m_complaints;
    // This and the fields below live for one evening. Each fork starts from the parent's untouched
    // copy, so what has to last must go through the files in the data folder.
    std::array<Purse, k_purse.size()> m_purses;
    FirstTimes m_firstTimes;
    // Challenges already entered this evening. The list is not saved, so each may be tried again
    // on the next.
    std::vector<std::string> m_tried;
    std::string m_stalls, m_place;
    int m_secondsHere = 0, m_idle = 0, m_refused = 0;
    bool m_isWatching = false, m_isLate = false, m_wasInEvent = false, m_wasInHouse = false;
};

int NumberFrom(const char* setting, int fallback) {
    return engine::ParseNumber<int>(platform::DeploymentSetting(setting)).value_or(fallback);
}

// HALCYRA_DAYS=30 HALCYRA_MINUTES=20 plays a month, and tells of each day.
TEST_F(PlayedDaysTest, EachLeadsOn) {
    const int days = NumberFrom("DAYS", 2), minutes = NumberFrom("MINUTES", 10);
    // A failed evening does not end the loop: the assertion in PlayEarlier() leaves only that
    // function, and the next day is played all the same.
    for (int day = 0; day < days; ++day) PlayEarlier([&] { PlayEvening(day, minutes); });
}

} // namespace
} // namespace game
