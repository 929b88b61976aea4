/*
 * Keeps the lookup of all homes, chooses among them and passes dragons on to the bailiff in force,
 * which decides whether they go inside. Homes enter the lookup through AddHome and leave it
 * through ForgetHome or RemoveHome. A dragon that must move while no home is open goes into a
 * waiting list, which either the next home to be added or a timer empties. Callbacks registered as
 * the program starts tie removal and taps on the board to the homes.
 */
#include "beings/homes/MonsterHomeManager.h"

#include "beings/dragons/Monster.h"
#include "beings/homes/Component_MonsterHome.h"
#include "beings/homes/HardcapMonsterBailiff.h"
#include "beings/homes/LegacyMonsterBailiff.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "config/switches/DebugCommand.h"
#include "data/Globals.h"
#include "engine/object/Object.h"
#include "framework/logging/ErrorReporting.h"
#include "presentation/FloatingText.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

// Both bailiffs are built on the first call and live until the program ends. KeepsHardCap is asked
// anew each time, so the answer can change between two calls; don't hold on to the reference.
AMonsterBailiff& MonsterHomeManager::Bailiff() {
    static HardcapMonsterBailiff hardcap;
    static LegacyMonsterBailiff legacy;
    if (KeepsHardCap()) return hardcap;
    return legacy;
}

// The list is a copy, so what a caller does to each home may add or erase entries of the lookup
// without upsetting the caller's loop.
static std::vector<Component_MonsterHome*> AllHomes() {
    std::vector<Component_MonsterHome*> homes;
    for (const auto& [guid, home] : MonsterHomeManager::AllHomesLookup) homes.push_back(home);
    return homes;
}

// --- Dragons without a home ---

struct WaitingDragon {
    engine::Ref<Monster> dragon;
    HomeEnterReasonID reason;
};
static std::vector<WaitingDragon> s_awaitingAHouse;

// Homes that merge are away for a moment; the last one can't be sold.
static void LetWaitingOut() {
    // Emptied before anyone is let out, so a dragon that has to wait again meanwhile starts a new
    // list and a new timer.
    const auto all = std::exchange(s_awaitingAHouse, {});
    // Dragons that are gone by now don't count: if none is left, nothing is recorded.
    if (std::ranges::any_of(all, [](const WaitingDragon& waiting) { return bool(waiting.dragon); }))
        ErrorReporting::RecordException(
            "NO_MONSTER_HOMES",
            "No monster homes available when searching for a house, this shouldn't be possible");
    for (const WaitingDragon& waiting : all)
        if (waiting.dragon) waiting.dragon->SetToIdle();
}

void MonsterHomeManager::RelocateToRandomHome(Monster& dragon, HomeEnterReasonID reason) {
    constexpr float k_patience = 3;
    if (Component_MonsterHome* home = GetRandomHome()) return home->EnterHome(dragon, reason);
    // The dragon's link to its home is cleared first, so it is already without a home when Leave
    // runs.
    if (const auto home = std::exchange(dragon.HomeCurrentlyInside, nullptr)) home->Leave(dragon);
    // Only a dragon that finds the list empty starts the timer. One that joins 2 seconds later is
    // thus let out after about 1, not 3.
    if (s_awaitingAHouse.empty()) Globals::WaitThenDo(k_patience, LetWaitingOut, true);
    s_awaitingAHouse.push_back({&dragon, reason});
}

// --- Homes come and go ---

void MonsterHomeManager::AddHome(Component_MonsterHome& home) {
    AllHomesLookup.Set(home.Get<DrawnObject>()->GUID(), &home);
    // The waiting list is taken over whole before the first dragon enters. The timer that is still
    // running then finds none of them and records no error.
    for (const auto& [dragon, reason] : std::exchange(s_awaitingAHouse, {}))
        if (dragon) home.EnterHome(*dragon, reason);
}

void MonsterHomeManager::ForgetHome(const Component_MonsterHome& home) {
    for (const auto& [guid, known] : AllHomesLookup)
        if (known == &home) {
            // The search must end here, because the erased entry is the one that the loop stands
            // on. A home that isn't in the lookup changes nothing.
            AllHomesLookup.Erase(guid);
            return;
        }
}

void MonsterHomeManager::RemoveHome(Component_MonsterHome& home, DeathReasonID reason) {
    // Forgotten before it is emptied, so that a search for a home made by those who leave can't
    // lead back to this one.
    ForgetHome(home);
    if (FocusedHome == &home) FocusedHome = nullptr;
    // Relaxers bring up the notice whatever the reason, sleepers only when the home was sold.
    if (!home.Relaxers.empty() || (reason == DeathReasonID::Sold && !home.Sleepers.empty()))
        FloatingText::CreateInfoText(Localization::Translate("Dialogs/House_Sold_Dragon_Move_Notif"),
                                     InfoTextColorID::Blue, *home.Get<DrawnObject>());
    home.Empty();
}

static const bool s_homeCalls[] = {
    CustomCalls::OnObject("Created_Home", [](DrawnObject*) {}), // homes announce themselves
    CustomCalls::OnDestroyed("Destroyed_MonsterHome",
                             [](DrawnObject* object, DeathReasonID reason) {
                                 if (auto* home = object->Get<Component_MonsterHome>())
                                     MonsterHomeManager::RemoveHome(*home, reason);
                             }),
    CustomCalls::OnObject("CustomCall_MonsterHomeTapped", [](DrawnObject* object) {
        if (auto* home = object->Get<Component_MonsterHome>()) home->Tapped();
    })};

static void EmptyAllHomes(const std::string&) {
    for (Component_MonsterHome* home : AllHomes()) home->Empty();
}
static const DebugCommand s_emptyHomes("Component_MonsterHome: DEBUG_EjectAllMonstersWithoutRest",
                                       EmptyAllHomes);

void MonsterHomeManager::CatchUp() {
    for (Component_MonsterHome* home : AllHomes()) home->CatchUp();
}

bool MonsterHomeManager::IsOnlyHome(const DrawnObject& object) {
    return AllHomesLookup.Size() == 1 && AllHomesLookup.Contains(object.GUID());
}

// --- Choosing one ---

static std::vector<Component_MonsterHome*> OpenHomes() {
    auto homes = AllHomes();
    std::erase_if(homes, [](const auto* home) { return home->template Get<DrawnObject>()->Dead(); });
    return homes;
}

Component_MonsterHome* MonsterHomeManager::GetBestHome() {
    Component_MonsterHome* best = nullptr;
    float least = 0;
    for (Component_MonsterHome* home : OpenHomes()) {
        const float left = home->GetSleepSecondsLeftForAllOccupants();
        // The least time left wins, and a coin decides between equals. With a fair coin, the last
        // of three equal homes is taken half of the time, the other two a quarter each.
        if (best && (left > least || (left == least && !Globals::CoinFlip()))) continue;
        best = home;
        least = left;
    }
    return best;
}
Component_MonsterHome* MonsterHomeManager::GetRandomHome() {
    return Globals::RandomElement(OpenHomes());
}

void MonsterHomeManager::SetHomeFocus() {
    const auto homes = AllHomes();
    // Pairs compare their first part first: 2 sleepers at item level 1 beat 1 sleeper at level 9,
    // and the level counts only between equal numbers. Without homes the focus stays as it was.
    const auto score = [](const Component_MonsterHome* home) {
        return std::pair(home->Sleepers.size(), home->Get<DrawnObject>()->Definition->ItemLevel);
    };
    const auto best = std::ranges::max_element(homes, {}, score);
    if (best != homes.end()) FocusedHome = *best;
}

// --- Sending and calling dragons ---

bool MonsterHomeManager::TrySendToRest(Monster& dragon) {
    return Bailiff().TrySleepBehaviour(dragon);
}
void MonsterHomeManager::TrySendToRelax(Monster& dragon) {
    Bailiff().TrySendToRelax(dragon);
}

// Only players who can put their dragons to rest can call them out of it.
Monster* MonsterHomeManager::TryCallOneOut() {
    // All homes are asked for a relaxer before any sleeper is woken, so sleep is cut short only
    // when nobody relaxes.
    for (Component_MonsterHome* home : AllHomes())
        if (HalcyraAppConfig::DRAGON_PAUSE_ENABLED())
            if (Monster* dragon = home->EjectARelaxer(false)) {
                dragon->SetToIdle();
                return dragon;
            }
    if (!HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED() || !Bailiff().MayComeOut()) return nullptr;
    for (Component_MonsterHome* home : AllHomes())
        if (const auto woken = home->Wake_N_Sleepers(1, 0); !woken.empty()) {
            home->ExitHome(*woken[0], ExitHomeMovementTypeID::SwoopToAnywhere, false);
            return woken[0];
        }
    return nullptr;
}

} // namespace game
