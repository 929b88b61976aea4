/*
 * Runs the chest page of the dens' panel. Tick works out the state a few times a second and
 * redraws only when the state or the den's total has changed. FindState decides, ShowState picks
 * the face for it, and ShowProgress, ShowMembers and ShowSteps fill in the details. Opening the
 * page or claiming a chest resets the state, which makes the next look redraw. The page and the
 * castle's chest picture are registered while the program starts.
 */
#include "features/social/dens/chest/DensViewChest.h"

#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/social/dens/DenScores.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/DensViewCastle.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/dens/chest/DenChestConfigManager.h"
#include "features/social/dens/chest/DenChestEventManager.h"
#include "features/social/dens/chest/DenChestPointSystem.h"
#include "features/social/dens/chest/DenChestPopups.h"
#include "features/social/dens/chest/DenChestRewardSystem.h"
#include "features/social/dens/chest/DenChestState.h"
#include "features/social/dens/chest/DenChestTutorial.h"
#include "framework/infra/VGUtils.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/EmptyNote.h"
#include "ui/widgets/Portrait.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DensViewChest)

using ChestConfig = DenChestConfigManager;
using ChestEvent = DenChestEventManager;
using Dens = VGNakamaGroupService;

// What he has won waits for him outside the den, too.
static bool HasChestPage() {
    return DensPage::IsInDen() || VGDenUtils::DoesUserHaveClaimableDenChest();
}
static const DensPage s_chestPage({.type = DensPanelType::Chest,
                                   .look = "Dens-Panel-DenChest",
                                   .text = "Dens/Tab_Chest",
                                   .icon = "den_chest_1",
                                   .order = 1,
                                   .hasTab = HasChestPage});

static engine::SpritePtr PictureOfChest(int level) {
    // At least 1 even without thresholds, since clamp needs an upper bound that isn't below the
    // lower one. With 5 levels, a chest of level 0 gets picture 1 and one of level 6 gets picture
    // 5.
    const int highest = std::max(VGDenUtils::GetHighestDenChestLevel(), 1);
    return engine::SpriteLibrary::Get("den_chest_" + std::to_string(std::clamp(level, 1, highest)));
}
static const bool s_castleShowsChest = (
    DensViewCastle::ReadyChest() = []() -> engine::SpritePtr {
        return VGDenUtils::DoesUserHaveClaimableDenChest() ? PictureOfChest(DenChestState::ClaimableLevel)
                                                           : nullptr;
    },
    true);

void DensViewChest::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    if (Rows) Rows->Initialize("Dens-ScoreRow");
}
void DensViewChest::OnEnabled() {
    Open();
}
void DensViewChest::Open() {
    // FindState never returns this value, so the next look counts as a change and draws
    // everything, even if the page was closed in the same state.
    m_state = DenChestPanelState::NotInitialized;
    // Starts the time that FindState waits for the configuration before it reports a connection
    // problem.
    m_askedAt = engine::Time::RealNow();
    if (!ChestConfig::GetCurrentEventData()) ChestConfig::ReFetchDenChestConfig();
}

// What others bring, what the clock does and what the server says shows within a moment.
void DensViewChest::Tick() {
    const double now = engine::Time::RealNow();
    if (now < m_nextLook) return;
    constexpr double k_pause = 0.3;
    m_nextLook = now + k_pause;
    const DenChestPanelState state = FindState();
    const std::int64_t total = DenChestPointSystem::GetChestScoreTotal();
    // Stores the new state and compares it with the old one in one go. It has to happen before
    // ShowState, which reads m_state.
    const bool hasChanged = std::exchange(m_state, state) != state;
    // Points can come in without a change of state, so the total is compared as well.
    if (!hasChanged && m_shownTotal == total) return;
    m_shownTotal = total;
    ShowState();
    ShowMembers();
    if (hasChanged) DenChestTutorial::Check(*this);
}

DensViewChest::DenChestPanelState DensViewChest::FindState() const {
    using enum DenChestPanelState;
    // The order of these tests is their rank. A chest that was won comes before all else, so it is
    // offered even offline or when no event runs.
    if (VGDenUtils::DoesUserHaveClaimableDenChest()) return ClaimReward;
    if (!VGUtils::HasInternetConnection()) return ConnectionIssue;
    const DenChestConfig* event = ChestConfig::GetCurrentEventData();
    if (!event && ChestConfig::IsLastOver()) return NoEvent;
    if (!event) {
        constexpr double k_patience = 10;
        // Counted from Open: for the first 10 seconds without data the page shows that it is
        // loading, after that the note about the connection.
        return engine::Time::RealNow() - m_askedAt < k_patience ? NoData : ConnectionIssue;
    }
    // An event whose time has run out counts as over, even if its data still calls it active.
    if (!event->IsEventActive || ChestEvent::TimeLeft() == engine::TimeSpan()) return NoEvent;
    // Asked before eligibility, because whoever has scored for another den is to see that note and
    // not the progress of this one.
    if (VGDenUtils::IsPlayerInLeaveBlockerState()) return LeaveDen;
    if (!DenChestPointSystem::DidUserPassEligibility()) return Eligibility;
    return ChestEvent::DidDenCompleteEvent() ? WaitToClaim : InProgress;
}

void DensViewChest::ShowState() {
    using enum DenChestPanelState;
    const bool isRunning =
        m_state == Eligibility || m_state == InProgress || m_state == WaitToClaim || m_state == LeaveDen;
    UIUtils::SafeSetActive(Time, isRunning);
    const char* until =
        m_state == WaitToClaim ? "Script/Victory_Chest_Misc_3" : "Script/StarterPack_TimeLeft";
    // The widget gets a function, so the time can be asked for again while the state stays the
    // same and ShowState isn't called.
    if (Time && isRunning)
        Time->Show([] { return ChestEvent::TimeLeft().TotalSeconds(); }, true,
                   Localization::Translate(until));
    switch (m_state) {
    case Eligibility:
    case InProgress:
        UIUtils::SafeSetState(Face, "Progress");
        return ShowProgress();
    case ClaimReward:
        UIUtils::SafeSetState(Face, "Claim");
        UIUtils::SafeSetSprite(Ready, PictureOfChest(DenChestState::ClaimableLevel));
        return UIUtils::SafeSetText(
            ReadyText, Localization::Translate("Script/Den_Chest_Ready", DenChestState::ClaimableLevel));
    case WaitToClaim:
        UIUtils::SafeSetState(Face, "Full");
        UIUtils::SafeSetSprite(Full, PictureOfChest(VGDenUtils::GetHighestDenChestLevel()));
        return UIUtils::SafeSetText(FullLevel,
                                    VGDenUtils::GetChestLevelText(VGDenUtils::GetHighestDenChestLevel()));
    case NoEvent:
    case ConnectionIssue:
    case LeaveDen:
        UIUtils::SafeSetState(Face, "Note");
        if (Note)
            Note->Show(m_state == NoEvent    ? "Dens/Chest_NoEvent"
                       : m_state == LeaveDen ? "Dens/Chest_LeaveDen"
                                             : "Dens/Chest_Offline",
                       {}, m_state == ConnectionIssue ? "dragon_offline" : "dragon_sleeping");
        return;
    // What is left here is the wait for data.
    default:
        UIUtils::SafeSetState(Face, "Loading");
    }
}

// Relies on there being a current event. FindState returns the two states that lead here only when
// it has found one, so don't call this from elsewhere without that check.
void DensViewChest::ShowProgress() {
    const bool isEligible = m_state == DenChestPanelState::InProgress;
    const VGDenUtils::DenChestProgress progress = VGDenUtils::GetDenChestProgress();
    const int level = VGDenUtils::GetCurrentDenChestLevel();
    // With the den at level 2, an eligible player sees chest 2 now and chest 3 next. One who isn't
    // eligible yet sees chest 2 in grey as what he can still earn.
    const int next = isEligible ? level + 1 : std::max(level, 1); // until then the den's own waits for him
    const Dens::Member* me = Dens::MyMember();
    UIUtils::SafeSetActive(Me, !isEligible);
    UIUtils::SafeSetActive(Now, isEligible);
    if (Me) Me->Show(me ? me->User.avatar_url : "");
    UIUtils::SafeSetSprite(Now, PictureOfChest(level));
    UIUtils::SafeSetSprite(Next, PictureOfChest(next));
    UIUtils::SafeSetColor(Next, isEligible ? engine::Color(1, 1, 1, 1) : engine::Color(0.6f, 0.6f, 0.6f, 1));
    UIUtils::SafeSetText(NowLevel, isEligible ? VGDenUtils::GetChestLevelText(std::max(level, 1)) : "");
    UIUtils::SafeSetText(NextLevel, VGDenUtils::GetChestLevelText(next));
    UIUtils::SafeSetSlider(Bar, progress.Share());
    UIUtils::SafeSetText(Points, std::to_string(progress.points) + " / " + std::to_string(progress.needed));
    const Dens::Members* members = Dens::MyGroupMembers();
    const bool isAlone = members && members->size() == 1;
    const std::string& awaited = DenChestState::ExpectedEndId;
    // He may still be waiting for the chest of an earlier event while this one runs. The words
    // about that take precedence over the hints on eligibility and progress.
    const bool isEarlierAwaited =
        !awaited.empty() && awaited != ChestConfig::GetCurrentEventData()->DenChestEventID;
    UIUtils::SafeSetText(Words, Localization::Translate(isEarlierAwaited ? "Dens/Chest_Awaited"
                                                        : !isEligible    ? "Dens/Chest_Eligibility"
                                                        : isAlone        ? "Dens/Alone_Chest"
                                                                         : "Dens/Chest_InProgress"));
}

void DensViewChest::ShowMembers() {
    // Also protects ShowSteps, which uses Rows without a check of its own.
    if (!Rows) return;
    if (VGDenUtils::IsPlayerInLeaveBlockerState())
        Rows->Clear();
    else
        ShowDenScores(*Rows, DenChestPointSystem::GetMemberScores());
    // Comes last because it counts the rows that were just set.
    ShowSteps();
}

void DensViewChest::ShowSteps() {
    // The steps are shown only if the list has exactly one row, as for a den with a single member.
    UIUtils::SafeSetActive(Steps, Rows->Data().size() == 1);
    if (!Steps || !Steps->Owner()->IsActive()) return;
    const std::vector<int>& thresholds = DenChestState::Saved.m_thresholds;
    Steps->SetCount(int(thresholds.size()));
    std::int64_t points = 0;
    for (int i = 0; i < Steps->Count(); ++i) {
        // Thresholds are costs per level, so they are added up to compare with the total: 100, 200
        // and 300 become 100, 300 and 600. With 350 points the first two are marked as reached,
        // which agrees with level 2.
        points += thresholds[std::size_t(i)];
        engine::Object* step = Steps->Row(i);
        step->Find("Chest")->Get<engine::Picture>()->SetSprite(PictureOfChest(i + 1));
        step->Find("Points")->Get<engine::Label>()->SetText(Localization::Number(points));
        step->Find("Reached")->SetActive(DenChestPointSystem::GetChestScoreTotal() >= points);
    }
}

void DensViewChest::OnClaim() {
    const int level = DenChestRewardSystem::Claim();
    if (level == 0) {
        // If the chest is still there, the claim has failed and he is told. If it is gone, as
        // after a second tap, there is nothing to report.
        if (VGDenUtils::DoesUserHaveClaimableDenChest()) DensUI::ShowGenericError();
        return;
    }
    m_state = DenChestPanelState::NotInitialized;
    // Outside a den this page is only there for a waiting chest, which has just been taken, so
    // another panel is shown in its place.
    if (!DensPage::IsInDen()) DensUI::ShowMainPanel(DensPanelType::Search);
    // Uses the level that Claim returned: the stored one is 0 by now, and it may have been higher
    // than the chest this game could give.
    ShowClaimedDenChest(level);
}
void DensViewChest::OnInfo() {
    DensUI::ShowPopup(ModalDialogDefinition::Create("Dens-Popup-DenChestHowTo"));
}

} // namespace game
