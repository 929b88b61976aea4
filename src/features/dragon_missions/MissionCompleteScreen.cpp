/*
 * Runs the screen on which the player opens the boxes of a finished mission and then claims what
 * they held. A tap changes the save first, through MissionBoxes, and Uncover then plays the shot,
 * so what is shown runs behind what is saved. Two lists bridge that gap: m_uncovering holds the
 * boxes whose shot is still under way, and m_flyingFrom those whose mastery points are still on
 * their way to the bar. RenderBoxes and Refresh draw from the save and these lists. The claim
 * opens when no free attempt is left and both lists are empty; it then ends the mission and shows
 * one celebration at most.
 */
#include "features/dragon_missions/MissionCompleteScreen.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/BeingClips.h"
#include "beings/dragons/Monster.h"
#include "beings/projectiles/Component_ProjectileLauncher.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/DragonMissionsScreens.h"
#include "features/dragon_missions/MissionMeters.h"
#include "presentation/TomeTipManager.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using CompleteScreen = Component_UGUI_ModalDragonMissions_MissionComplete;
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions_MissionComplete)
REGISTER_COMPONENT(DragonMissionRewardView)

using Manager = DragonMissionsManager;
using FTUE = Manager::FTUE;
using BoxState = MissionBoxes::State;
using engine::Tween;
using engine::Vec2;

// Gives a reference and no sign of a missing mission, so it is meant for IDs that are in the
// tables.
static const DragonMission& MissionOf(const std::string& id) {
    return DragonMissionTables::Get().missions.Get(id);
}

// --- A box ---

static engine::Color ColorOf(RarityID rarity) {
    switch (rarity) {
    case RarityID::Uncommon:
        return {0.55f, 0.85f, 0.5f};
    case RarityID::Rare:
        return {0.42f, 0.7f, 0.97f};
    // Any rarity without a case of its own gets this colour.
    default:
        return {0.93f, 0.78f, 0.52f};
    }
}

void DragonMissionRewardView::Show(BoxState state, const SaveData_DragonMissionReward* reward, int gems,
                                   const DragonMission& mission) {
    // The switch is set by the name of the enum value, so its states must be called exactly as
    // those of MissionBoxes::State. Renaming one means renaming the other.
    UIUtils::SafeSetState(StateSwitch, engine::EnumName(state));
    // A closed box must not tell what it holds, so icon, count and frame are left as they were.
    if (!reward || state == BoxState::Hidden || state == BoxState::Locked) return;
    const bool isOffered = state == BoxState::Premium;
    // A single thing gets no number, three get "x3".
    const std::string count = reward->Quantity > 1 ? "x" + std::to_string(reward->Quantity) : "";
    // An offered box shows its content before it is bought, in an icon and a label of its own.
    if (auto* icon = isOffered ? PremiumIcon.Get() : Icon.Get())
        icon->CreateLayeredObject(reward->PrefabName, {.removeParticleSystems = true, .killTweens = true});
    UIUtils::SafeSetText(isOffered ? PremiumQuantityLabel : QuantityLabel, count);
    UIUtils::SafeSetText(PremiumCostLabel, std::to_string(gems));
    const RarityID rarity = Manager::GetRarityForMissionReward(*reward, mission);
    UIUtils::SafeSetColor(RarityFrame, ColorOf(rarity));
}

// It bursts, and what it held springs out, with its rarity above.
void DragonMissionRewardView::PlayReveal(const SaveData_DragonMissionReward& reward,
                                         const DragonMission& mission) {
    constexpr float k_rise = 26, k_seconds = 1.2f;
    const RarityID rarity = Manager::GetRarityForMissionReward(reward, mission);
    // The comparison relies on the order of RarityID: what comes up to Uncommon gets the small
    // celebration, what lies above it the large one.
    AudioManager::Play(Manager::IsMasteryPoint(reward) ? SoundClipId::SFX_MonsterCreated
                       : rarity <= RarityID::Uncommon  ? SoundClipId::SFX_ShortCelebration_1
                                                       : SoundClipId::SFX_ShortCelebration_5);
    engine::Template::Create("DragonMissions/BoxBurst", Owner());
    if (Icon) {
        // It starts small, and OutBack carries it a little past full size before it settles.
        Icon->Owner()->SetLocalScale(0.4f);
        Tween::ScaleTo(Icon->Owner(), Vec2{1, 1}, 0.45f).With(engine::Ease::OutBack);
    }
    const Rarity* shown = Rarity::Find(rarity);
    if (!RarityLabel || !shown) return;
    shown->FormatRarityLabel(*RarityLabel);
    RarityLabel->Owner()->SetActive(true);
    // The resting place is read once, before anything moves. Each step is counted from it, so the
    // steps don't add up, and at the end the label is put back there for the next reveal.
    const Vec2 place = RarityLabel->GetRect().AnchoredPosition();
    Tween::Value(RarityLabel->Owner(), 0, 1, k_seconds, [this, place](float share) {
        RarityLabel->GetRect().SetAnchoredPosition(place + Vec2{0, k_rise * share});
        // Full until two thirds of the time are over, then fading: at a share of 0.9 the alpha is
        // 3 * 0.1 = 0.3.
        RarityLabel->SetAlpha(std::min(1.f, 3 * (1 - share)));
    }).OnComplete([this, place] {
        RarityLabel->GetRect().SetAnchoredPosition(place);
        RarityLabel->Owner()->SetActive(false);
    });
}

// --- The screen ---

void CompleteScreen::Show(const SaveData_DragonMissionInstance& mission, Action whenClosed) {
    m_missionId = mission.MissionId;
    m_whenClosed = std::move(whenClosed);
    const DragonMission& kind = MissionOf(m_missionId);
    Open(kind.WorldId);
    UIUtils::SafeSetText(MissionName, Localization::Translate(kind.NameLocKey));
    UIUtils::SafeSetActive(MasteryBadgeEarnedContainer.Get(), false);
    if (Prize) Prize->Show(kind);
    if (SuccessMeter)
        SuccessMeter->Init(Manager::GetSuccessMeterValues(kind, Manager::GetMasteryLevelOf(mission, kind)));

    // The two kinds of dragons are stored differently. Assigned ones are GUIDs, looked up in the
    // mission's own dragon data and left out when not found; hired ones are names that can be used
    // as they are.
    std::vector<std::string> team;
    for (const std::string& guid : mission.AssignedDragons)
        if (const SaveData_DrawnObject* dragon = mission.GetDragonSaveDataByGUID(guid))
            team.push_back(dragon->m_prefabName);
    team.insert(team.end(), mission.HiredDragons.begin(), mission.HiredDragons.end());
    if (Dragons) Dragons->SetCount(int(team.size()));
    for (int i = 0; Dragons && i < Dragons->Count(); ++i)
        Dragons->RowAs<Component_UGUI_DrawnObjectIcon>(i)->CreateLayeredObject(team[std::size_t(i)], false);

    // Points from boxes opened on an earlier visit are in the bar from the start and don't fly
    // again. They join the saved score at the claim, so until then they are added on top of it.
    // The scrolls are counted now, so that later ones can be told from these.
    m_shownPoints = mission.InProgressRewardScreen.RevealedMasteryPoints;
    m_shownScrolls = ScrollsWith(m_shownPoints);
    if (MasteryProgressBar) MasteryProgressBar->Show(kind, m_shownPoints);
    RenderBoxes();
    Refresh(false);
    DragonMissionEvents::SendMissionFunnel("finish", m_missionId);
}

void CompleteScreen::RenderBoxes() {
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    if (!mission || !RewardViews) return;
    const MissionBoxes boxes(*mission);
    RewardViews->SetCount(boxes.Count());
    // Read from the list and not from the save, which already has the box as open while the shot
    // is on its way.
    const bool isShooting = !m_uncovering.empty();
    for (int i = 0; i < boxes.Count(); ++i) {
        auto* view = RewardViews->RowAs<DragonMissionRewardView>(i);
        view->tapped = [this, i] { OnBoxTapped(i); };
        BoxState state = boxes.StateOf(i);
        // A box under fire keeps the look it had before the tap: a bought one still shows its
        // price, a free one still looks closed. Without this the content would be seen before the
        // hit. While a shot flies and nothing has been bought, offered and locked boxes look
        // closed too, so the last free attempt doesn't show the prices early.
        if (std::ranges::count(m_uncovering, i) > 0) // until it is hit
            state = state == BoxState::Purchased ? BoxState::Premium : BoxState::Hidden;
        else if (isShooting && boxes.Bought() == 0 &&
                 (state == BoxState::Premium || state == BoxState::Locked))
            state = BoxState::Hidden;
        // The reward may be null here, which Show allows for.
        view->Show(state, boxes.RewardIn(i), boxes.GemCost(), MissionOf(m_missionId));
    }
}

// How many of each rarity the boxes still hide.
void CompleteScreen::RenderRemainingLoot(const Manager::Instance& mission) {
    if (!RemainingLoot) return;
    const DragonMission& kind = MissionOf(m_missionId);
    // A map keeps the rarities in order, so the rows don't change places between two calls.
    std::map<RarityID, int> hidden;
    for (const auto* rewards : {&mission.FreeRewards, &mission.PremiumRewards})
        for (const Manager::Reward& reward : *rewards)
            ++hidden[Manager::GetRarityForMissionReward(reward, kind)];
    const MissionBoxes boxes(mission);
    // What is open is taken off again: of 4 common and 2 rare things, one rare box opened leaves 4
    // and 1. A rarity that falls to 0 keeps its entry, and so its row with a "0".
    for (int i = 0; i < boxes.Count(); ++i)
        if (const BoxState state = boxes.StateOf(i);
            state == BoxState::Revealed || state == BoxState::Purchased)
            --hidden[Manager::GetRarityForMissionReward(*boxes.RewardIn(i), kind)];
    RemainingLoot->SetCount(int(hidden.size()));
    int row = 0;
    for (const auto& [rarity, count] : hidden) {
        // A row has to carry both a Label and a Picture, since both are asked of the same one.
        RemainingLoot->RowAs<engine::Label>(row)->SetText(std::to_string(count));
        // Halfway to white: the blue of Rare, 0.42, 0.7, 0.97, becomes 0.71, 0.85, 0.985.
        RemainingLoot->RowAs<engine::Picture>(row)->SetColor(
            Lerp(ColorOf(rarity), engine::Color{1, 1, 1}, 0.5f));
        ++row;
    }
}

void CompleteScreen::Refresh(bool tween) {
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    if (!mission) return;
    const MissionBoxes boxes(*mission);
    const int left = boxes.FreeLeft();
    UIUtils::SafeSetActive(RemainingAttemptsGO.Get(), left > 0);
    UIUtils::SafeSetText(NumRemainingAttemptsLabel, std::to_string(left));
    if (SuccessMeter) {
        const DragonMission& kind = MissionOf(m_missionId);
        const std::vector<int> marks =
            Manager::GetSuccessMeterValues(kind, Manager::GetMasteryLevelOf(*mission, kind));
        // The mark for the attempts still left. With marks 20, 50, 80, two attempts give marks[1]
        // = 50, five are held at the last mark, 80, and none gives 0. The list of marks must not
        // be empty while attempts are left.
        const int power = left > 0 ? marks[std::size_t(std::min(left, int(marks.size())) - 1)] : 0;
        SuccessMeter->SetProgress(power, power, tween);
    }
    // Both lists must be empty too: the save is ready sooner, but the player should see each box
    // open and its points land first.
    const bool mayClaim = left == 0 && m_uncovering.empty() && m_flyingFrom.empty();
    // The button jumps once, when it goes from locked to open. That needs its old state, so this
    // has to stand before SafeSetInteractable.
    if (ClaimButton && mayClaim && !ClaimButton->IsInteractable() && tween)
        Tween::PunchScale(ClaimButton->Owner(), Vec2{0.1f, 0.1f}, 0.5f);
    UIUtils::SafeSetInteractable(ClaimButton, mayClaim);
    UIUtils::SafeSetActive(ClaimTapArrow.Get(), mayClaim && Manager::IsFTUEStepActive(FTUE::CompleteMission));

    RenderRemainingLoot(*mission);
}

// --- Opening boxes ---

void CompleteScreen::OnBoxTapped(int box) {
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    // A box under fire takes no second tap. During the tutorial step no other box opens while a
    // point flies, so the tip about it comes before anything else happens.
    if (!mission || std::ranges::count(m_uncovering, box) > 0 ||
        (Manager::IsFTUEStepActive(FTUE::MasteryPointFound) && !m_flyingFrom.empty()))
        return;
    const MissionBoxes boxes(*mission);
    const BoxState state = boxes.StateOf(box);
    const bool isOffered = state == BoxState::Premium;
    // Until the last free one is hit, the others look closed, and nobody buys them by tapping fast. Nor while
    // he hasn't seen yet that they have a price now.
    constexpr double k_reaction = 1;
    // Someone who has bought before knows the prices and may tap at once. Otherwise a hit at
    // second 10 allows buying just after second 11.
    const bool seesPrices =
        boxes.Bought() > 0 || (m_uncovering.empty() && engine::Time::Now() > m_uncoveredAt + k_reaction);
    // An offered box needs seen prices; any other must be Hidden, so locked and opened ones are
    // turned away here.
    if (isOffered ? !seesPrices : state != BoxState::Hidden) return;
    VGAnalyticsHelper::SendUIEvent_Revised(isOffered ? "buy_reward" : "tap_reward", "dm_loot");
    // The save is changed before the shot starts. When buying or opening fails, nothing is shot
    // and the box stays as it was.
    if (isOffered ? MissionBoxes::Buy(m_missionId, box) : MissionBoxes::Open(m_missionId, box))
        StartRoutine(Uncover(box));
}

// A dragon shoots at the box. What it held is the player's already, whatever becomes of the shot.
engine::Routine CompleteScreen::Uncover(int box) {
    constexpr float k_longestFlight = 2;
    // Must come before RenderBoxes, which would otherwise draw the box as open at once.
    m_uncovering.push_back(box);
    RenderBoxes(); // the next one may cost more
    Refresh(true);
    std::vector<Component_ProjectileLauncher*> launchers;
    if (Dragons) launchers = Dragons->Owner()->GetAllInChildren<Component_ProjectileLauncher>();
    engine::Object* target = RewardViews->Row(box);
    // Shared with the projectile's callback, which may still come after this routine has stopped
    // waiting and ended. With no launcher it starts as true, and the box opens without a wait.
    const auto isHit = std::make_shared<bool>(launchers.empty());
    if (auto* launcher = Globals::RandomElement(launchers)) {
        if (auto* dragon = launcher->Owner()->GetInParents<Monster>())
            BeingClips::PlayOver(*dragon, "Dragon_Fire");
        launcher->ShootOneOffDummyProjectile(*target, [isHit] { *isHit = true; });
    }
    // A shot that never reports a hit must not keep the box in m_uncovering, because that would
    // lock the claim for good. After two seconds it counts as hit.
    const double end = engine::Time::Now() + k_longestFlight;
    while (!*isHit && engine::Time::Now() < end) co_await engine::NextFrame{};

    std::erase(m_uncovering, box);
    m_uncoveredAt = engine::Time::Now();
    // Looked up again, because frames have passed and the mission may have left the save
    // meanwhile.
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    const Manager::Reward* reward = mission ? MissionBoxes(*mission).RewardIn(box) : nullptr;
    if (!reward) co_return;
    AudioManager::Play(SoundBundleId::SFX_Bundle_DragonFireballHit, SoundBundleMode::Random);
    // Comes after the erase, so the real state is drawn, and before PlayReveal, which moves the
    // icon that is filled here.
    RenderBoxes();
    RewardViews->RowAs<DragonMissionRewardView>(box)->PlayReveal(*reward, MissionOf(m_missionId));
    if (Manager::IsMasteryPoint(*reward)) {
        m_flyingFrom.push_back(box);
        // One FlyPoints serves the whole list. A second box is just added, and the routine already
        // running picks it up.
        if (m_flyingFrom.size() == 1) StartRoutine(FlyPoints());
    }
    // Comes after the box has joined m_flyingFrom, so the claim doesn't open for a moment between
    // hit and flight.
    Refresh(true);
}

void CompleteScreen::Tick() {
    const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
    // The clock runs just while there is a mission and views for its boxes.
    if (!mission || !RewardViews || (m_nextNudge -= engine::Time::Delta()) > 0) return;
    const int box = Globals::RandomInt(0, RewardViews->Count() - 1);
    const BoxState state = MissionBoxes(*mission).StateOf(box);
    const bool isClosed = state == BoxState::Hidden || state == BoxState::Premium;
    // One box is picked at random. If it is closed it shakes, and the next waits 5 to 15 seconds;
    // if it is open, another pick follows after a second.
    m_nextNudge = isClosed ? Globals::Random(5, 15) : 1;
    if (isClosed) Tween::RotateBy(RewardViews->Row(box), 5, 0.08f).Loops(engine::TweenLoop::PingPong, 6);
}

// --- Mastery ---

int CompleteScreen::ScrollsWith(int morePoints) const {
    // The saved score doesn't hold this mission's points before the claim, so the caller passes
    // them in.
    const auto& progression = Manager::GetOrCreateMissionProgression(m_missionId);
    const int points = progression.MasteryScore + morePoints;
    const DragonMission& kind = MissionOf(m_missionId);
    // After mastery this is how many repeated prizes the points pay for: 27 points at 10 each make
    // 2.
    if (progression.DidGrantFinalMasteryReward) return points / kind.GrindableRewardMasteryPoints;
    // Before mastery it counts the levels reached: with levels at 0, 10 and 30, 12 points give 2.
    // A first level at 0 is counted too, so compare two results rather than read one as scrolls
    // owned.
    return int(std::ranges::count_if(kind.Levels,
                                     [&](const auto& level) { return level.MinMasteryScore <= points; }));
}

engine::Routine CompleteScreen::FlyScrollFrom(const engine::Object& box) {
    constexpr float k_seconds = 0.7f;
    engine::Object* target = MasteryProgressBar ? MasteryProgressBar->Target() : nullptr;
    // With nowhere to fly it ends at once, and FlyPoints still counts the points.
    if (!target || !FlyingPoints) co_return;
    engine::Object* scroll = engine::Template::Create("DragonMissions/FlyingScroll", FlyingPoints.Get());
    if (!scroll) co_return;
    const engine::Vec3 from = box.Position(), to = target->Position();
    // It takes the box's place but keeps its own depth, so it isn't drawn at another layer than
    // its parent gave it.
    scroll->SetPosition({from.x, from.y, scroll->Position().z});
    Tween::MoveTo(scroll, Vec2{to.x, to.y}, k_seconds, engine::Space::World).With(engine::Ease::InOutQuad);
    // The same time as the tween, so the scroll goes when it arrives.
    co_await engine::Seconds{k_seconds};
    engine::Destroy(scroll);
}

// One after the other they fly into the bar, which grows with each.
engine::Routine CompleteScreen::FlyPoints() {
    while (!m_flyingFrom.empty()) {
        const Manager::Instance* mission = Manager::GetActiveMission(m_missionId);
        const int box = m_flyingFrom.front();
        const Manager::Reward* reward = mission ? MissionBoxes(*mission).RewardIn(box) : nullptr;
        // The mission or its reward is gone, so the rest of the list can't be shown either; it is
        // cleared below.
        if (!reward) break;
        const int points = reward->Quantity; // another save may come while they fly
        co_await engine::Seconds{0.5f};
        AudioManager::Play(SoundClipId::SFX_ReviveDeadLand);
        co_await FlyScrollFrom(*RewardViews->Row(box));
        // Raised when the points land and not at the hit, so the bar and CelebrateScroll keep step
        // with what the player sees.
        m_shownPoints += points;
        if (MasteryProgressBar) MasteryProgressBar->Show(MissionOf(m_missionId), m_shownPoints, true);
        co_await engine::Seconds{0.5f};
        m_flyingFrom.erase(m_flyingFrom.begin()); // while one is left, nobody starts this a second time
        if (Manager::IsFTUEStepActive(FTUE::MasteryPointFound)) {
            TomeTipManager::ShowDragonMissionsTomeTip(
                GameTipTypeID::Tip_DragonMissions_MissionComplete_MasteryPointFound);
            Manager::MarkFTUEStateComplete(FTUE::MasteryPointFound);
            RenderBoxes();
        }
        CelebrateScroll();
        Refresh(true);
    }
    // Needed after the break above. A box left in the list would keep the claim locked, and
    // Uncover would not start this routine again, since it does so when the list grows to 1.
    m_flyingFrom.clear();
    Refresh(true);
}

// A large scroll rolls out when one more is earned.
void CompleteScreen::CelebrateScroll() {
    const int scrolls = ScrollsWith(m_shownPoints);
    // The exchange stands first so that the new count is kept even when nothing is shown. From 2
    // to 3 scrolls the large one appears, from 3 to 3 it doesn't, nor once the final reward has
    // been given.
    if (std::exchange(m_shownScrolls, scrolls) >= scrolls || !MasteryBadgeEarnedContainer ||
        Manager::GetOrCreateMissionProgression(m_missionId).DidGrantFinalMasteryReward)
        return;
    AudioManager::Play(SoundClipId::SFX_FogAreaCompleted);
    MasteryBadgeEarnedContainer->SetActive(true);
}
void CompleteScreen::BT_DismissMasteryScrollEarned() {
    UIUtils::SafeSetActive(MasteryBadgeEarnedContainer.Get(), false);
}

// --- The end ---

// All is given first; what follows only celebrates it.
void CompleteScreen::BT_OnClaimRewardsButtonClicked() {
    const Manager::Instance* running = Manager::GetActiveMission(m_missionId);
    // The same conditions that open the button in Refresh, tested again when the tap comes.
    if (!running || MissionBoxes(*running).FreeLeft() > 0 || !m_flyingFrom.empty() || !m_uncovering.empty())
        return;
    // A copy, because a successful claim erases the mission from the save, and it is still read
    // afterwards.
    const Manager::Instance mission = *running;
    const DragonMission& kind = MissionOf(m_missionId);
    const auto& progression = Manager::GetOrCreateMissionProgression(m_missionId);
    // Kept by value: progression is a reference, and the claim may change the flag behind it. Old
    // and new value together tell whether this claim mastered the mission.
    const bool wasMastered = progression.DidGrantFinalMasteryReward;
    VGAnalyticsHelper::SendUIEvent_Revised("claim_reward", "dm_loot");
    DragonMissionEvents::SendMissionReward(mission, "claim_rewards", {});
    DragonMissionEvents::SendMissionFunnel("claim_rewards", m_missionId);
    // Has to be worked out before the claim, which adds the points to the saved score and takes
    // the prizes off it. ScrollsWith would count them wrongly afterwards.
    const bool hasPrizeAgain = wasMastered && ScrollsWith(m_shownPoints) > 0 &&
                               !mission.GrindableRewards.empty() &&
                               MatchObjectDefinition::Find(mission.GrindableRewards.front().PrefabName);
    if (!Manager::TryCompleteDragonMission(m_missionId)) return;
    // Copied before Close, so that nothing below depends on what the screen still holds.
    const Action whenClosed = m_whenClosed;
    Close();
    const auto celebrate = [&](const char* header, const std::string& prize, int count) {
        const auto definition = std::make_shared<DragonMissionPrizeDefinition>(header, prize, count);
        // When a popup is shown, the owner's callback waits until that is closed; with no popup it
        // runs at once, in the last branch.
        definition->CloseCallback = whenClosed;
        PopupManager::Show(definition, PopupAdditionMode::STACK);
    };
    // Mastered by this very claim. It can't meet hasPrizeAgain, which needs a mission mastered
    // before.
    if (!wasMastered && progression.DidGrantFinalMasteryReward &&
        MatchObjectDefinition::Find(kind.GrandPrize)) {
        DragonMissionEvents::SendMissionFunnel("mastered", mission.MissionId, {.claimed = &mission});
        celebrate("Dialogs/Title/DragonMissions_Mission_Celebration_Mastered", kind.GrandPrize,
                  kind.GrandPrizeQuantity);
    } else if (hasPrizeAgain)
        celebrate("Dialogs/Title/DragonMissions_Mission_Celebration_Replay",
                  mission.GrindableRewards.front().PrefabName, int(mission.GrindableRewards.size()));
    else
        Run(whenClosed);
}

} // namespace game
