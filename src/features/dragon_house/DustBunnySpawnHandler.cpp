/*
 * Hides dust bunnies in objects on the board, lets them out at a tap and times the next batch. The
 * state is saved in two lists, one for the house and one for the camp; Here() picks one by where
 * the player is. In the house this makes a loop: UpdateHouse spawns a batch when the wait is over,
 * DoesReleaseBunnyOnTap empties the list, and the last visible find starts the wait again.
 * OnEntered has to come first in a place, since it drops the entries whose object no longer exists
 * there.
 */
#include "features/dragon_house/DustBunnySpawnHandler.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/Clock.h"
#include "engine/base/Random.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DragonHouse_TapsLeft_Visualizer.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "presentation/effects/FXPool.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <algorithm>
#include <set>

namespace game {

using Handler = DustBunnySpawnHandler;
using engine::Vec2;
using VGAnalyticsHelper::MayhemFunnelStep;

// Written before AllVisibleDustBunniesDiscovered is raised, so its listeners can already read the
// place.
static engine::Vec2 s_lastBunnyFoundAt;
engine::Vec2 Handler::LastFoundAt() {
    return s_lastBunnyFoundAt;
}

// --- How it stands ---

static SaveData_DustBunnies& OfHouse() {
    return DragonHouseManager::SaveData.dustBunniesInDragonHouse;
}
// Everywhere outside the house this is the camp's list, even in other levels. Callers have to
// check the place themselves.
SaveData_DustBunnies& Handler::Here() {
    return Game::InADragonHouseArea() ? OfHouse() : DragonHouseManager::SaveData.dustBunniesInCamp;
}

// Never below 0: a batch 50 seconds overdue gives 0, not -50. Without a config it is 0 as well, so
// 0 alone does not prove that a house exists.
int Handler::GetSecondsUntilNextSpawn() {
    const DragonHouseConfig* config = DragonHouseManager::Config();
    return config ? int(std::max<std::int64_t>(
                        OfHouse().GetSecondsUntilNextSpawn(std::int64_t(config->DragonDustTimeDelta)), 0))
                  : 0;
}
bool Handler::IsTutorialComplete() {
    return OfHouse().m_timestamp != 0;
}
// The check for a first visit keeps a house that was never entered from counting as due.
bool Handler::IsTimeToClean() {
    return OfHouse().GetVisibleBunniesCount() > 0 ||
           (IsTutorialComplete() && GetSecondsUntilNextSpawn() == 0);
}

bool Handler::HasBunnies(std::uint64_t guid) {
    return Here().GetBunniesCountForGUID(guid, false) > 0;
}

// --- Hiding ---

static void ShowDustOn(const DrawnObject& object) {
    // One display for each object, however many bunnies share it.
    if (!object.Owner()->GetInChildren<DragonHouse_TapsLeft_Visualizer>(true))
        DragonHouse_TapsLeft_Visualizer::AttachTo(object);
}

// An unknown bunny leaves the list as it was. The level's ID is stored with the entry so that
// OnEntered can tell entries of another level apart.
bool Handler::AddBunnyForced(const DrawnObject& object, const std::string& bunny, bool isHidden) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(bunny);
    if (!kind) return false;
    Here().o_bunniesData.push_back(
        {object.GUID(), bunny, int(kind->Strength), isHidden, Game::CurrentLevel()->ID});
    ShowDustOn(object);
    return true;
}

// Every condition must hold. The thing has to be one that is saved and stands on a cell, because
// the bunny is tied to it only by its GUID.
static bool CanHideBunny(const DrawnObject* object) {
    using enum CategoryID;
    static constexpr CategoryID k_unsuited[]{
        Coins,           Chest_Crystal,   Chest_Nature,   Chest_Purple, Chest_Red,    Chest_MegaNest,
        Chest_SuperNest, Chest_UltraNest, DailyChest,     OrnateChest,  StarterChest, ChestOfStones,
        BabyDragonChest, DangerousChests, EggChests,      GoldChests,   MoonChests,   OccultChests,
        SpectralChests,  TimedChests,     TreasureChests, Nests,        Eggs,         NormalFallenStars,
        LifeOrbs};
    const MatchObjectDefinition& kind = *object->Definition;
    const auto isNamed = [&](const char* part) { return kind.PrefabName.find(part) != std::string::npos; };
    return !object->IsABeing() && !object->IsIcon && !object->Dead() && !object->IsDying() &&
           !kind.ConfirmOnTap && kind.Saves && kind.RequiresCellPlacement && !kind.IsFog &&
           kind.DragonPower == 0 && !kind.IsDeadThing && !kind.IsDecayObject() && !isNamed("Premium_") &&
           !isNamed("Fallen_Star_") &&
           std::ranges::none_of(k_unsuited, [&](CategoryID category) { return kind.HasCategory(category); });
}

// Each name in UsedBunnies must have a definition, as the result is used without a check.
static int DustOf(const std::string& bunny) {
    return int(MatchObjectDefinition::Find(bunny)->Strength);
}

// Takes as many as fit of each kind, from the back of UsedBunnies, so that list has to run from
// small to large. With strengths 1, 5 and 10, a dust of 27 gives 10, 10, 5, 1, 1. A rest smaller
// than the smallest bunny is dropped.
std::vector<std::string> Handler::GetBunniesFromDust(int dust) {
    // It also ends the loop for a bunny of strength 0, which would never use up the dust.
    constexpr std::size_t k_most = 100; // whatever the document says
    std::vector<std::string> bunnies;
    const auto& used = DragonHouseManager::Config()->UsedBunnies;
    for (auto bunny = used.rbegin(); bunny != used.rend(); ++bunny)
        for (; dust >= DustOf(*bunny) && bunnies.size() < k_most; dust -= DustOf(*bunny))
            bunnies.push_back(*bunny);
    return bunnies;
}

// Shares out the bunnies; only when there are more than things do some share one. False, and nothing changes,
// while there is nothing to hide in.
static bool HideBunnies(const std::vector<std::string>& bunnies, int hiddenAmount) {
    std::vector<DrawnObject*> things = DrawnObject::All();
    std::erase_if(things, [](const DrawnObject* thing) { return !CanHideBunny(thing); });
    if (things.empty()) return false;
    // Cleared only now that there are places for the new batch. Bunnies of the old one that were
    // not found are gone.
    Handler::Here().o_bunniesData.clear();
    engine::Random::Shared().Shuffle(things);
    std::vector<char> areHidden(bunnies.size());
    // At least one bunny stays visible, or the batch could not be found to its end: of 4 bunnies
    // with a hiddenAmount of 6, only 3 are hidden.
    std::fill_n(areHidden.begin(), std::clamp(hiddenAmount, 0, std::max(int(bunnies.size()) - 1, 0)), 1);
    // The flags stand at the front and the bunnies may come largest first; without this shuffle
    // the largest would be the hidden ones.
    engine::Random::Shared().Shuffle(areHidden);
    // With 5 bunnies and 3 things, the first two things get two each and the third gets one.
    for (std::size_t i = 0; i < bunnies.size(); ++i)
        Handler::AddBunnyForced(*things[i % things.size()], bunnies[i], areHidden[i]);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::NewBatchOfDustBunniesAssigned);
    return true;
}

// Needs a config. A negative argument is drawn from the amounts for the present mood. The batch
// goes into the list of Here(), so the player must be in the house.
bool Handler::SpawnHouseBunnies(int dust, int hiddenAmount) {
    const DragonHouseDustEntryR0& amounts =
        DragonHouseManager::Config()->GetDustConfig(DragonHouseManager::ActiveMoodPoints());
    // The upper amount itself is not passed on: 20 and 30 ask for 20 to 29. For 20 and 20 the max
    // keeps the bounds from crossing.
    if (dust < 0)
        dust = Globals::RandomInt(amounts.DailyDustMin,
                                  std::max(amounts.DailyDustMax - 1, amounts.DailyDustMin));
    const std::vector<std::string> bunnies = GetBunniesFromDust(dust);
    if (hiddenAmount < 0) {
        // With chances of 2 to 5 and 4 bunnies, most is 3 and the draw is from 2 to 3. A single
        // bunny gives 0.
        const int most = std::max(std::min(amounts.HiddenBunnyChanceMax, int(bunnies.size()) - 1), 0);
        hiddenAmount = Globals::RandomInt(std::min(amounts.HiddenBunnyChanceMin, most), most);
    }
    return HideBunnies(bunnies, hiddenAmount);
}

// They are seen flying from the house into their places.
static void ShowWhereTheyHide() {
    const FeatureBeacon* house = FeatureBeacon::Of(FeatureBeaconType::DragonHouse);
    if (!house) return;
    std::set<std::uint64_t> seen;
    // One trail for each object, also when bunnies share it. The objects are used without a check,
    // which holds because HideBunnies has just chosen them from the board.
    for (const SaveData_DustBunnyItem& bunny : Handler::Here().o_bunniesData)
        if (seen.insert(bunny.objectId).second)
            if (FXPoolObject* trail = FXPool::Request("House_Dust_Trail_VFX", house->Owner()->Position()))
                trail->Init(nullptr, {DrawnObject::TryGetFromGuidMap(bunny.objectId)->Root()});
}

// Kinds are drawn one by one, so they may repeat, and none is hidden. The timestamp changes only
// if the bunnies found places; on false the caller can try again later.
bool Handler::SpawnMayhemBunnies() {
    const DragonHouseConfig& config = *DragonHouseManager::Config();
    std::vector<std::string> bunnies(std::size_t(config.MayhemConfig.BunnySpawnAmount));
    for (std::string& bunny : bunnies) bunny = Globals::RandomElement(config.UsedBunnies);
    if (!HideBunnies(bunnies, 0)) return false;
    Here().m_timestamp = std::uint64_t(engine::Clock::UnixSeconds());
    ShowWhereTheyHide();
    return true;
}

// --- Finding ---

static engine::Ref<DrawnObject> LetOut(const SaveData_DustBunnyItem& hidden, const DrawnObject& thing) {
    DrawnObject* bunny = DrawnObject::Create(hidden.bunny, ItemSource::Untracked);
    if (!bunny) return {};
    bunny->SetRootPosition(thing.Position2D());
    Globals::SwoopOffGridObjectToLocationInCellRadius(*bunny, 3, thing.Position2D());
    AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, nullptr, thing.DrawnObjectPosition());
    return bunny;
}

// The last one of the house was found. The player is told when he has caught those that came out, too.
static bool s_tellsThatAllIsClean = false, s_tellsOfMayhem = false;
static double s_looksForBunniesAt = 0;
// Restarts the wait of the house and decides what the player will be told. The banner itself comes
// later, from UpdateHouse.
static void BeginToWait() {
    // Who is there for the first time has dust to spend now.
    const bool isFirstVisit = !DragonHouseManager::SaveData.Tutorial.DidPurchaseRiggedGacha;
    OfHouse().m_timestamp = std::uint64_t(engine::Clock::UnixSeconds());
    // Then a tip says when the next ones come.
    s_tellsThatAllIsClean =
        !isFirstVisit || !Game::TutorialOn || TomeTipManager::EverShown(GameTipTypeID::SD_HomeDustBunnies);
    s_looksForBunniesAt = engine::Time::Now() + 0.5; // they are among the objects of the next frame
    // TryStartMayhem is not even called on a first visit; its answer chooses the text of the
    // banner.
    s_tellsOfMayhem = !isFirstVisit && BunnyMayhem::TryStartMayhem();
}

// Lets out all bunnies of the thing at once, visible and hidden. False means there were none, and
// the tap is free for other uses.
bool Handler::DoesReleaseBunnyOnTap(const DrawnObject& thing) {
    std::vector<SaveData_DustBunnyItem>& all = Here().o_bunniesData;
    const auto hidesHere = [&](const SaveData_DustBunnyItem& bunny) {
        return bunny.objectId == thing.GUID();
    };
    std::vector<SaveData_DustBunnyItem> found;
    std::ranges::copy_if(all, std::back_inserter(found), hidesHere);
    if (found.empty()) return false;
    // Taken before the entries go, to notice the step from some visible to none. Finding a hidden
    // bunny after that step raises no second event and does not restart the wait.
    const bool wereSeen = GetVisibleBunniesCount() > 0;
    // Struck off before any bunny is created, so a call that comes back for the same thing finds
    // nothing and lets none out twice.
    std::erase_if(all, hidesHere);
    s_lastBunnyFoundAt = thing.Position2D();
    engine::Ref<DrawnObject> last;
    for (const SaveData_DustBunnyItem& bunny : found) {
        last = LetOut(bunny, thing);
        // Only finds outside the house during a mayhem are reported.
        if (!BunnyMayhem::IsMayhemActive() || Game::InADragonHouseArea()) continue;
        VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::release_bunny,
                                                 thing.GetOriginalPrefabName());
        VGAnalyticsHelper::SendMayhemFunnelEvent(MayhemFunnelStep::collect_bunny, bunny.bunny);
    }
    if (!wereSeen || GetVisibleBunniesCount() > 0) return true;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::AllVisibleDustBunniesDiscovered, last);
    // The camp has no wait of its own to start here.
    if (Game::InADragonHouseArea()) BeginToWait();
    return true;
}

static void TellThatAllIsClean() {
    // Rounded up to whole hours: 1 second gives 1, 3601 seconds give 2, and 0 stays 0.
    const int hours = (Handler::GetSecondsUntilNextSpawn() + 3599) / 3600;
    InLevel_UIEventHandler::ShowBanner(
        "<sprite name=icon_dust_bunny> " +
        (s_tellsOfMayhem ? Localization::Translate("Script/DH_BM_Notif_Body")
                         : Localization::Translate("Script/DH_Bunnies_Collect_Body", hours)));
    // The flag is cleared whatever follows. The report and the arrow come only if the tip was
    // really shown.
    if (!std::exchange(s_tellsOfMayhem, false) ||
        !TomeTipManager::ShowGameTip(GameTipTypeID::DH_BM_Tutorial_InHouse))
        return;
    VGAnalyticsHelper::TryRegisterMayhemFtueEvent(VGAnalyticsHelper::MayhemFtueStep::dh_dialogue,
                                                  VGAnalyticsHelper::MayhemFtueType::start);
    BouncingArrow::Enable(HelpArrowTypeID::ExitLevel);
}

void Handler::OnEntered() {
    SaveData_DustBunnies& bunnies = Here();
    // Must come before the loop below, which uses each object without a check.
    std::erase_if(bunnies.o_bunniesData, [](const SaveData_DustBunnyItem& bunny) {
        return bunny.levelId != Game::CurrentLevel()->ID || !DrawnObject::GuidExists(bunny.objectId);
    });
    for (const SaveData_DustBunnyItem& bunny : bunnies.o_bunniesData)
        ShowDustOn(*DrawnObject::TryGetFromGuidMap(bunny.objectId));
    // Still 0 means the house was never entered. Setting it starts the clock and makes
    // IsTutorialComplete true from now on.
    if (Game::InADragonHouseArea() && bunnies.m_timestamp == 0)
        bunnies.m_timestamp = std::uint64_t(engine::Clock::UnixSeconds());
    // Who left before he had caught the last ones finds them here.
    s_tellsThatAllIsClean = Game::InADragonHouseArea() && bunnies.IsWaitingDustBunniesRespawn() &&
                            !DrawnObject::ObjectsOfCategory(CategoryID::House_DustBunnies).empty();
    // The flag outlives a change of place, so one left from the last visit is dropped.
    s_tellsOfMayhem = false;
}

// Meant for the time the player is in the house, since Here() would otherwise give the camp's
// list.
void Handler::UpdateHouse() {
    // Waits until the bunnies let out have left the board and no tutorial is in the way.
    if (s_tellsThatAllIsClean && engine::Time::Now() > s_looksForBunniesAt &&
        DrawnObject::ObjectsOfCategory(CategoryID::House_DustBunnies).empty() &&
        !TomeTipManager::AnyTutorialShowing()) {
        s_tellsThatAllIsClean = false;
        TellThatAllIsClean();
    }
    if (!Here().IsWaitingDustBunniesRespawn() || GetSecondsUntilNextSpawn() > 0) return;
    static double s_nextTry = 0; // it looks at everything that stands there
    if (engine::Time::Now() < s_nextTry) return;
    s_nextTry = engine::Time::Now() + 1;
    // The result can be ignored: if there was nothing to hide in, the list is unchanged and the
    // next try follows after a second.
    SpawnHouseBunnies();
}

} // namespace game
