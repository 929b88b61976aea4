/*
 * Holds the state of the dragon house and drives it: its config, its mood, the arrival of the
 * player and the work of each frame. A document becomes the config only after Init and after its
 * check, and without one the house is closed. Changes on the board merely mark the mood as
 * outdated; whoever asks for it next sets off the count, and AnnounceMood passes a new total on to
 * goals, intros and listeners. Static objects tie the house to the experiments, the player's save,
 * the board and the settings as the program starts.
 */
#include "features/dragon_house/DragonHouseManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/grid/Board.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/VGExperimentState.h"
#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "features/beacons/BeaconData.h"
#include "features/beacons/BeaconEvents.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseDailyDeals.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseMenu_Manager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "features/dragon_house/HouseDragons.h"
#include "features/dragon_house/HouseIntros.h"
#include "features/dragon_house/HouseStorage.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelDataManager.h"
#include "levels/goals/GoalManager.h"
#include "save/records/PlayerSection.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

#include <algorithm>
#include <map>

namespace game {

using Manager = DragonHouseManager;

// --- What the house is like ---

// The document that counts now, checked against the tables.
static std::optional<DragonHouseConfig> s_houseConfig;
// False until Init. Documents that arrive sooner are turned away, as they couldn't be checked yet.
static bool s_houseTablesAreThere = false;

// The same document comes again and again.
static void TellFaults(const std::vector<std::string>& faults) {
    static std::vector<std::string> s_told;
    // The exchange stores the new list and returns the old one, so equal lists are told once. An
    // empty list is stored too, so a fault that went away and comes back is told again.
    if (std::exchange(s_told, faults) == faults) return;
    for (const std::string& fault : faults) engine::Log::Error("The dragon house " + fault);
}

static void TakeHouseDocument() {
    // Dropped first, so that each way out below, an exception included, leaves the house closed
    // and not with an outdated config.
    s_houseConfig.reset();
    BeaconData::SourceChanged(); // its beacon comes from here
    // A copy, because the default id and LeaveOutFaults change it while the experiment's own
    // config has to stay as it is.
    DragonHouseConfig document = k_dragonHouseExperiment->Config;
    if (!s_houseTablesAreThere || !document.Active) return;
    try {
        if (document.DragonHouseId.empty()) document.DragonHouseId = DragonHouseConfig().DragonHouseId;
        // Faults that can be left out cost only their part of the house. One that can't throws,
        // and the house stays closed.
        std::vector<std::string> faults = document.LeaveOutFaults();
        for (std::string& fault : faults) fault = "has to do without " + fault;
        TellFaults(faults);
        s_houseConfig = std::move(document);
    } catch (const std::exception& fault) {
        TellFaults({std::string("stays closed: ") + fault.what()});
    }
}
// The comma gives the constant its value after the subscription, which is all this line is for.
static const bool s_houseDocument = (VGExperimentState::DataRegenerated += TakeHouseDocument, true);

static bool s_furnitureChanged = false; // since its mood was counted

void Manager::Init() {
    // A thing takes its cells before it is one of the house's.
    if (!std::exchange(s_houseTablesAreThere, true))
        DrawnObject::OnObjectSpawn += [](DrawnObject*) { s_furnitureChanged = true; };
    // Documents from before the tables were there have been refused, so the current one is taken
    // now. The exchange above keeps a second Init from subscribing twice.
    TakeHouseDocument();
}
// Points into s_houseConfig, which the next document resets: ask again each time and don't keep
// the pointer.
const DragonHouseConfig* Manager::Config() {
    return s_houseConfig ? &*s_houseConfig : nullptr;
}

// --- Coming and going ---

void Manager::LoadDefaultHouseLevel() {
    if (const DragonHouseConfig* config = Config()) Game::LoadLevel(config->DragonHouseId);
}

void Manager::ReportDataProblem() {
    VGAnalyticsHelper::SendDragonHouseFunnelEvent("data_problem");
    BeaconEvents::SendFunnelEvent(FeatureBeaconType::DragonHouse, "fail");
}
void Manager::ShowGenericErrorPopup() {
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           "Script/Dialog_Purchase_Fail_Title", "Dialogs/Online_Connection_Warning"),
                       PopupAdditionMode::REPLACE);
}

// --- Mood ---

static std::map<int, int> s_roomMoods; // by zone; 0 are the places outside all rooms

// While the house is built or left, its things come and go without saying anything about the mood.
static bool CanCountMood() {
    const Level* level = Game::CurrentLevel();
    return Game::InADragonHouseArea() && level->LoadComplete && !Game::IsChangingScenes;
}

static void CountMoodIfChanged() {
    // When counting isn't possible the mark stays, and the first call that may count catches up.
    // Until then the total in the save is the answer, also outside the house.
    if (!s_furnitureChanged || !CanCountMood()) return;
    s_furnitureChanged = false;
    s_roomMoods.clear();
    int total = 0;
    for (const DrawnObject* thing : DrawnObject::All()) {
        // Things without a cell don't count.
        if (!thing->m_metaCell || !thing->Definition->HasMoodPoints()) continue;
        const MetaCell& place = thing->m_metaCell;
        // One cell decides, so a thing across two rooms gives all its points to one of them.
        // Things of 5 and 10 in zone 1 and one of 3 in zone 0 make 15 and 3, and a total of 18.
        const int zone =
            Board::Instance()->GetZoneIdFromCellCoordinates(place.CellIndex_Left(), place.CellIndex_Bottom());
        s_roomMoods[zone] += thing->Definition->MoodPoints;
        total += thing->Definition->MoodPoints;
    }
    Manager::SaveData.TotalMoodPoints = LevelDataManager::HomeStats.m_moodPoints = total;
    // Only ever rises: taking furniture away lowers the total but not the maximum.
    Manager::SaveData.MaximumMoodPoints = std::max(Manager::SaveData.MaximumMoodPoints, total);
}

int Manager::ActiveMoodPoints() {
    CountMoodIfChanged();
    return SaveData.TotalMoodPoints;
}
static const SupportFact s_moodFact("engage_mood_points",
                                    [] { return engine::Json(Manager::ActiveMoodPoints()); });
int Manager::MaximumMoodPoints() {
    CountMoodIfChanged();
    return SaveData.MaximumMoodPoints;
}
int Manager::GetRoomMoodPoints(int zone) {
    CountMoodIfChanged();
    // Looked up with find, as the index operator would add an entry for each zone that is asked
    // about.
    const auto room = s_roomMoods.find(zone);
    return room == s_roomMoods.end() ? 0 : room->second;
}

// No house has been announced yet at -1, so the first AnnounceMood after entering speaks up even
// when the mood is 0.
static int s_announcedMood = -1; // since the player entered

static void AnnounceMood() {
    const int mood = Manager::ActiveMoodPoints();
    // Update calls this in each frame, and an unchanged mood ends it here.
    if (std::exchange(s_announcedMood, mood) == mood) return;
    GoalManager::MoodPointsChanged(mood);
    HouseIntros::OnMoodChanged();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::MoodPointsChanged);
}

void Manager::OnEntered() {
    // Marks the mood as outdated, since the rooms counted last may be those of an earlier visit.
    s_furnitureChanged = true;
    s_announcedMood = -1;
    DustBunnySpawnHandler::OnEntered();
    DragonHouseDailyDeals::CheckRefreshItems();
    DragonHouseMenu_Manager::BeginFirstVisit();
    HouseStorage::FlushBasket();
    HouseIntros::OnEnteredHouse();
    // Comes last, so that what the steps above put on the board can be counted. If counting isn't
    // possible yet, the saved total is announced, and Update follows with the new one if it
    // differs.
    AnnounceMood();
}

// Who set the clock back waits for nothing longer than before.
static void BeginNothingInTheFuture() {
    const auto now = std::uint64_t(engine::Clock::UnixSeconds());
    // A start at 5000 with the clock at 3000 becomes 3000, while one in the past stays. No start
    // then lies ahead of the clock.
    for (std::uint64_t* begin :
         {&Manager::SaveData.dustBunniesInDragonHouse.m_timestamp, &Manager::SaveData.MayhemStartTimestamp})
        *begin = std::min(*begin, now);
}

void Manager::Update() {
    if (Game::GameState() != GameStateID::InLevel) return;
    BeginNothingInTheFuture();
    if (Game::InHomeCampArea()) BunnyMayhem::UpdateCamp();
    if (!Game::InADragonHouseArea()) return;
    // The house can close while the player is in it, as a new document may switch it off. The
    // player is sent home before anything below works on a closed house.
    if (!IsLoaded()) {
        ReportDataProblem();
        return Game::Request_LoadHome();
    }
    AnnounceMood();
    DustBunnySpawnHandler::UpdateHouse();
    HouseDragons::Update();
}

// --- What it takes part in ---

// Whatever a save says: the basket is looked at thing by thing.
static void KeepPossibleCounts(SaveData_DragonHouse_Inventory& things) {
    constexpr int k_most = 1000;
    for (auto thing = things.begin(); thing != things.end();) {
        // 5000 becomes 1000, while 0 or -3 removes the entry. Erase returns the one that follows,
        // so the loop itself doesn't step on.
        thing->second = std::min(thing->second, k_most);
        thing = thing->second < 1 ? things.Erase(thing) : std::next(thing);
    }
}

static const PlayerSection s_houseSection(
    "dragon house",
    [](SaveData_PlayerData& saved) {
        // Counts first, so that the total and the maximum written to the save fit the furniture of
        // this moment.
        CountMoodIfChanged();
        saved.DragonHouseData = Manager::SaveData;
    },
    [](const SaveData_PlayerData& saved) {
        // Replaces everything at once, and a player without house data starts with a fresh record.
        // The counts are put right after that, or the loaded ones would escape the limits.
        Manager::SaveData = saved.DragonHouseData.value_or(SaveData_DragonHouse());
        KeepPossibleCounts(Manager::SaveData.InventoryData);
        KeepPossibleCounts(Manager::SaveData.Basket);
    });

static const bool s_houseMood = [] {
    // Only sets the mark. Many moves in a row cost one count, and a thing that is just leaving its
    // cells isn't counted halfway.
    const auto noteChange = [](const DrawnObject&) { s_furnitureChanged = true; };
    BoardHooks::TookCells() += noteChange;
    BoardHooks::LeavesCells() += noteChange;
    return true;
}();

static const Setting
    s_houseOverlapSetting({.name = "DragonHouse",
                           .text = "Settings/Overlap_DragonHouse",
                           .icon = "icon_dragon_house",
                           .page = SettingsPage::Playing,
                           .order = 21, // below the one for all other places
                           .event = "DragonHouseMergeOverlapToggle",
                           .isShown = [] { return Manager::IsLoaded() && Manager::SaveData.BeaconUnlocked; },
                           .isOn = Manager::MergeRequiresOverlap,
                           .set = Manager::SetMergeRequiresOverlap});

} // namespace game
