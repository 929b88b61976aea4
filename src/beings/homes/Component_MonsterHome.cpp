// Who is in a home: coming, sleeping, going, and the save. What the player sees and pays: HomeForPlayers.cpp.
#include "beings/homes/Component_MonsterHome.h"

#include "beings/actions/RestAction.h"
#include "beings/actions/WanderAction.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/AMonsterBailiff.h"
#include "beings/homes/Component_DragonSleepControl.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/grid/Board.h"
#include "board/objects/anim/ObjectAnim.h"
#include "config/HalcyraAppConfig.h"
#include "data/Boosts.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/object/Frame.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/BouncingArrow.h"
#include "presentation/Shouts.h"
#include "presentation/TomeTipManager.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/MusicManager.h"
#include "sound/SoundIds.h"

#include <algorithm>
#include <unordered_map>

namespace game {

REGISTER_COMPONENT(Component_MonsterHome)

static AMonsterBailiff& Bailiff() {
    return MonsterHomeManager::Bailiff();
}

void Component_MonsterHome::BeginOnFirstFrame() {
    const DrawnObject& object = *Get<DrawnObject>();
    // Icons and objects in the Keyhole state neither join the manager's homes nor get buttons.
    if (object.IsIcon || object.State() == MatchStateID::Keyhole) return;
    // Needs the restored timer and the sleepers back inside; if either is missing, nobody wakes
    // here.
    CatchUp();
    MonsterHomeManager::AddHome(*this);
    if (HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED())
        m_sleepControl = Component_DragonSleepControl::CreateFor(*this);
}

void Component_MonsterHome::OnDestroyed() {
    MonsterHomeManager::ForgetHome(*this);
    if (engine::Scene::IsChanging() || engine::Frame::IsQuitting()) return;
    // Walks copies, so that a dragon that leaves on its turn does not upset the loop.
    for (const auto& inside : {std::vector(Sleepers), std::vector(Relaxers)})
        for (Monster* dragon : inside) dragon->SetToIdle(); // nobody vanishes with it
}

void Component_MonsterHome::Tick() {
    // Comes first, so that the bar and the particles below already show who has just woken.
    UpdateSleep();
    constexpr float k_chanceToComeOut = 0.05f; // each frame
    // At 5 percent a frame one comes out after about 20 frames on average, so relaxers trickle out
    // instead of bursting through the door together. The roll is made only when somebody waits and
    // the board has room.
    if (!Relaxers.empty() && !Monster::IsBoardAtOrOverActiveMonsterLimit() &&
        Globals::Chance(k_chanceToComeOut))
        EjectARelaxer(false);
    UpdateProgressMeter();
    UpdateParticles();
    UpdateSleepControl();
}

// --- Sleep ---

float Component_MonsterHome::SleepSeconds() const {
    // The register holds minutes. With 30 in it, a boost of 1.1 and a reduction of 20 percent:
    // 1800, then 1620, then 1296 seconds. It never falls below 1, so it can be divided by.
    float seconds = Get<DrawnObject>()->Definition->FloatRegister2 * 60;
    seconds *= 2 - Boosts::Of(SeasonQuestRewardType::SpeedBoost); // 10 percent off for 1.1
    return std::max(seconds * (1 - float(MonsterHomeManager::SleepReduction) / 100), 1.f);
}
int Component_MonsterHome::SecondsLeft() const {
    // An overdue timer counts as 0, not as a negative time.
    return m_sleepEnds ? int(std::max<std::int64_t>(m_sleepEnds->SecondsLeft(), 0)) : 0;
}
float Component_MonsterHome::GetSleepSecondsLeftForAllOccupants() const {
    // The first has only its remainder to sleep, the others a full sleep each: three sleepers at
    // 600 seconds with 200 left make 200 + 2 * 600 = 1400. The lower bound of 1 keeps the unsigned
    // size from wrapping when nobody sleeps.
    return float(SecondsLeft()) + SleepSeconds() * float(std::max<std::size_t>(Sleepers.size(), 1) - 1);
}

// Takes one step per tick. The timer belongs to the first sleeper: waking it clears the timer, and
// a later tick starts a full sleep for the next one. A timer further from now than one whole
// sleep, in either direction, can't come from normal running: at 600 seconds per sleep, 700
// overdue leads to CatchUp() and not to a single waking.
void Component_MonsterHome::UpdateSleep() {
    if (Sleepers.empty())
        m_sleepEnds.reset();
    else if (!m_sleepEnds)
        m_sleepEnds = TimeStamp(int(SleepSeconds()));
    else if (std::abs(float(m_sleepEnds->SecondsLeft())) > SleepSeconds())
        CatchUp(); // the machine slept, or its clock was set
    else if (m_sleepEnds->Done())
        Wake(*Sleepers.front(), GetNewPlayerBonusEnergyForSingleDragon(), ExitHomeMovementTypeID::OverlapHome,
             Bailiff().WandersAfterSleep());
}

void Component_MonsterHome::CatchUp() {
    // Wakes one sleeper per elapsed sleep, without bonus. They stay inside as relaxers and come
    // out later through Tick().
    if (m_sleepEnds)
        Wake_N_Sleepers(int(m_sleepEnds->Appointment_GetElapsedCycles(int(SleepSeconds()), true)), 0);
}

// --- In and out ---

void Component_MonsterHome::Admit(Monster& dragon, HomeEnterReasonID reason) {
    // Starts the action before the dragon joins a list. Nothing here takes a sleeper who turns
    // relaxer off its old list; that is left to Leave(), which erases from both lists and would
    // undo the push if it ran after it.
    dragon.Start<RestAction>(dragon, *this, reason, RestAction::k_inside);
    dragon.HomeCurrentlyInside = this;
    dragon.SetActiveState(false);
    (reason == HomeEnterReasonID::Sleep ? Sleepers : Relaxers).push_back(&dragon);
}

engine::Vec2 Component_MonsterHome::DoorStep() const {
    constexpr float k_beforeTheHouse = 0.3f;
    const engine::Vec2 house = Get<DrawnObject>()->Position2D();
    // Without a Door the middle of the house serves: a house at (4, 2) gives (4, 1.7).
    return {Door ? Door->Position().x : house.x, house.y - k_beforeTheHouse};
}

engine::Vec2 Component_MonsterHome::BesideTheHouse() const {
    constexpr float k_aside = 1.4f;
    const engine::Vec2 door = DoorStep();
    const float aside = Globals::RandomSignFlip(k_aside);
    const engine::Vec2 place{door.x + aside, door.y};
    // Takes the other side when the chosen one lies off the board. With the door at x 1 and a roll
    // of -1.4 the place would be -0.4; if that is outside, it becomes 2.4. The second place is not
    // tested.
    return Board::Instance()->InBounds_WorldSpace(place, true) ? place : engine::Vec2{door.x - aside, door.y};
}

void Component_MonsterHome::EnterHome(Monster& dragon, HomeEnterReasonID reason) {
    Admit(dragon, reason);
    // While a level loads, dragons are put back without sound, tips or banner.
    if (const Level* level = Game::CurrentLevel(); !level || !level->LoadComplete) return;
    engine::Tween::StopAll(dragon.Owner());
    PlayDoorSound(SoundClipId::SFX_MonsterEnterHome);
    if (reason == HomeEnterReasonID::Relax) TomeTipManager::ShowGameTip(GameTipTypeID::Tip_DragonsChill);
    ShowSleepGameTips();
}

void Component_MonsterHome::Leave(Monster& dragon) {
    // Asked before the erasing, after which another dragon would be at the front. When a later
    // sleeper leaves, the timer runs on.
    if (!Sleepers.empty() && Sleepers.front() == &dragon) m_sleepEnds.reset(); // the next one's begins
    std::erase(Sleepers, &dragon);
    std::erase(Relaxers, &dragon);
}

void Component_MonsterHome::ExitHome(Monster& dragon, ExitHomeMovementTypeID movement, bool setToWander) {
    DrawnObject& home = *Get<DrawnObject>();
    ObjectAnim::PlaySpawnedSomething(home);
    PlayDoorSound(SoundClipId::SFX_MonsterExitHome);
    dragon.ExitedHome(setToWander, home);
    // Set before the appearance and the swoop, so that both begin at the door.
    dragon.SetRootPosition(DoorStep());
    ObjectAnim::PlayNewObjectAppear(dragon);
    if (movement == ExitHomeMovementTypeID::SwoopNearby)
        Globals::SwoopOffGridObjectToLocationInCellRadius(dragon, 2, home.Position2D());
    else if (movement == ExitHomeMovementTypeID::SwoopToAnywhere)
        dragon.SwoopToFreeMetaCell();
    else // it thinks beside its house, which it would hide
        dragon.Start<WanderAction>(dragon, setToWander ? dragon.PickWanderDestination() : BesideTheHouse());
    // Takes back what ShowSleepGameTips() did when the last dragon went in: the faded music and
    // the arrow to the exit.
    MusicManager::TryStartOrContinueTrack();
    BouncingArrow::Disable(HelpArrowTypeID::ExitLevel); // there is something to do here again
}

void Component_MonsterHome::Empty() {
    // Copies again, since a bailiff that moves dragons elsewhere changes the lists.
    const auto sleepers = Sleepers, relaxers = Relaxers;
    for (Monster* dragon : sleepers) Bailiff().LoseHome(*this, *dragon, HomeEnterReasonID::Sleep);
    for (Monster* dragon : relaxers) Bailiff().LoseHome(*this, *dragon, HomeEnterReasonID::Relax);
}

// Takes the one that came first. A forced call has the bailiff make room and then lets the dragon
// out without asking again; an unforced one gives null when there is no room.
Monster* Component_MonsterHome::EjectARelaxer(bool forceEject) {
    if (Relaxers.empty()) return nullptr;
    Monster* dragon = Relaxers.front();
    if (forceEject)
        Bailiff().MakeRoomForRelaxer();
    else if (!Bailiff().MayComeOut())
        return nullptr;
    ExitHome(*dragon, ExitHomeMovementTypeID::SwoopNearby, true);
    if (Globals::Chance(0.5f))
        Shouts::Shout(ShoutCategoryID::Hi, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, *dragon);
    return dragon;
}

// --- Waking ---

void Component_MonsterHome::Wake(Monster& dragon, int bonusEnergy, ExitHomeMovementTypeID movement,
                                 bool setToWander) {
    // Done before asking for room, so that a dragon that has to stay in is rested too and needs
    // only a free place later.
    dragon.RefreshWorkCapacity(bonusEnergy);
    if (Bailiff().MayComeOut())
        ExitHome(dragon, movement, setToWander);
    else
        Admit(dragon, HomeEnterReasonID::Relax);
}

// The next one goes on with the sleep that runs.
std::vector<Monster*> Component_MonsterHome::Wake_N_Sleepers(int numToWake, int bonusEnergy) {
    // Kept aside, because Leave() drops the timer as soon as the first sleeper is moved.
    const auto sleepEnds = m_sleepEnds;
    std::vector<Monster*> woken = Sleepers;
    // Brings the number into range: of 3 sleepers, 5 wakes all 3 and -1 wakes none.
    woken.resize(std::min(woken.size(), std::size_t(std::max(numToWake, 0))));
    for (Monster* dragon : woken) {
        dragon->RefreshWorkCapacity(bonusEnergy);
        Admit(*dragon, HomeEnterReasonID::Relax);
    }
    // With nobody left asleep there is no sleep to go on with.
    if (!Sleepers.empty()) m_sleepEnds = sleepEnds;
    return woken;
}

int Component_MonsterHome::WakeAllSleepers() {
    const std::vector<Monster*> sleepers = Sleepers;
    for (Monster* dragon : sleepers) Wake(*dragon, 0, ExitHomeMovementTypeID::SwoopToAnywhere, false);
    // Counts all who were woken, also those who found no room and now relax.
    return int(sleepers.size());
}

// --- Saving ---

struct PlaceInHome {
    engine::Ref<Component_MonsterHome> home;
    HomeEnterReasonID reason;
};
// Of dragons that are still to be restored, by their GUIDs. Homes are restored before them.
static std::unordered_map<std::uint64_t, PlaceInHome> s_placesInHomes;

void Component_MonsterHome::SaveTo(SaveData_DrawnObject& saved) const {
    SaveData_MonsterHome& home = saved.m_monsterHomeComponent.emplace();
    for (const Monster* dragon : Sleepers) home.m_sleeperGuids.push_back(dragon->GUID());
    for (const Monster* dragon : Relaxers) home.m_relaxerGuids.push_back(dragon->GUID());
    // Without a saved timer, UpdateSleep() begins a full sleep for the first sleeper after
    // loading.
    if (m_sleepEnds) home.m_sleepTimeAppointment = m_sleepEnds->GetSaveDataObject();
}

void Component_MonsterHome::RestoreFrom(const SaveData_DrawnObject& saved) {
    if (!saved.m_monsterHomeComponent) return;
    const SaveData_MonsterHome& home = *saved.m_monsterHomeComponent;
    // Only notes where each dragon belongs; the lists fill as TryGoBackInside() is called for
    // them. A GUID noted before gets the newer place.
    for (const std::uint64_t guid : home.m_sleeperGuids)
        s_placesInHomes.insert_or_assign(guid, PlaceInHome{this, HomeEnterReasonID::Sleep});
    for (const std::uint64_t guid : home.m_relaxerGuids)
        s_placesInHomes.insert_or_assign(guid, PlaceInHome{this, HomeEnterReasonID::Relax});
    if (home.m_sleepTimeAppointment) m_sleepEnds = TimeStamp(*home.m_sleepTimeAppointment);
}

void Component_MonsterHome::TryGoBackInside(Monster& dragon, std::uint64_t guid) {
    // Takes the entry out, so that it serves once. A dragon without an entry, or whose home is
    // gone by now, is left as it is.
    const auto place = s_placesInHomes.extract(guid);
    if (place && place.mapped().home) place.mapped().home->EnterHome(dragon, place.mapped().reason);
}

} // namespace game
