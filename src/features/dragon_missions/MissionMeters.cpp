/*
 * Draws two meters of a mission: a bow that fills with dragon power, and a row of bars that fill
 * with mastery points. For the bow, Init places the marks and SetProgress then turns power into a
 * share of the arc, which moves both fills and the needle together. The shares shown last are
 * kept, so a new run starts where the bow stands. The mastery meter keeps no numbers of its own:
 * it works them out from the saved progression, and its sliders remember what was shown.
 */
#include "features/dragon_missions/MissionMeters.h"

#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Slider.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

#include <algorithm>
#include <cmath>
#include <numbers>

namespace game {

REGISTER_COMPONENT(ModalDragonMissions_SuccessMeter)
REGISTER_COMPONENT(ModalDragonMissions_MasteryMeter)

using engine::Tween;
using engine::Vec2;

// --- The bow ---

static constexpr float k_bowEnd = 110; // degrees from its top, to both sides

// Share 0 gives -110, 0.5 gives 0 at the top and 1 gives 110.
static float DegreesAt(float share) {
    return (2 * share - 1) * k_bowEnd;
}

void ModalDragonMissions_SuccessMeter::Init(std::vector<int> marks) {
    constexpr float k_radius = 112;
    m_marks = std::move(marks);
    m_lit = 0;
    if (!Marks) return;
    Marks->DestroyChildren();
    for (std::size_t i = 0; i < m_marks.size(); ++i) {
        const bool isLast = i + 1 == m_marks.size();
        engine::Object* mark = engine::Template::Create(
            isLast ? "DragonMissions/BowBolt" : "DragonMissions/BowBox", Marks.Get());
        // Marks stand at equal distances whatever their power: four of them come to shares 0.25,
        // 0.5, 0.75 and 1, or -55, 0, 55 and 110 degrees. As the angle counts from the top, sine
        // gives x and cosine gives y.
        const float angle = DegreesAt(float(i + 1) / float(m_marks.size())) * std::numbers::pi_v<float> / 180;
        engine::RectTransform::Of(mark)->SetAnchoredPosition(Vec2{std::sin(angle), std::cos(angle)} *
                                                             k_radius);
    }
    SetProgress(0, 0, false);
    SetFailure("");
}

// Between two marks it grows evenly.
float ModalDragonMissions_SuccessMeter::ShareOf(int power) const {
    // Finds the first mark above the power, so a mark that is met exactly counts as reached. With
    // marks 10, 30 and 60, a power of 20 is halfway from 10 to 30, which gives (1 + 0.5) / 3 =
    // 0.5. At the last mark or beyond, the share stays at 1.
    const auto next = std::ranges::upper_bound(m_marks, power);
    if (next == m_marks.end()) return 1;
    const int before = next == m_marks.begin() ? 0 : *(next - 1);
    const float way = float(power - before) / float(std::max(*next - before, 1));
    return (float(next - m_marks.begin()) + way) / float(m_marks.size());
}

void ModalDragonMissions_SuccessMeter::Turn(float share) {
    // In Init degrees grow towards positive x; the rotation counts the other way, hence the minus.
    if (Needle) Needle->SetRotation({0, 0, -DegreesAt(share)});
}

void ModalDragonMissions_SuccessMeter::SetProgress(int assigned, int withSelected, bool tween) {
    constexpr float k_seconds = 0.35f;
    // Marks light up for the power with the current choice, not just for what is assigned.
    const auto lit = int(std::ranges::upper_bound(m_marks, withSelected) - m_marks.begin());
    for (int i = 0; Marks && i < int(Marks->Children().size()); ++i) {
        engine::Object* mark = Marks->Children()[std::size_t(i)].Get();
        UIUtils::SafeSetState(mark->Get<engine::StateSwitch>(), i < lit ? "On" : "Off");
        // Just the marks that weren't lit at the last call jump, 0.21 seconds into a run of 0.35.
        if (tween && i >= m_lit && i < lit)
            Tween::PunchScale(mark, Vec2{0.3f, 0.3f}, 0.4f).After(k_seconds * 0.6f);
    }
    if (tween && lit > m_lit)
        AudioManager::Play(lit <= 2   ? SoundClipId::SFX_StarAppearsOnWinScreen_Star1
                           : lit <= 4 ? SoundClipId::SFX_StarAppearsOnWinScreen_Star2
                                      : SoundClipId::SFX_StarAppearsOnWinScreen_Star3);
    m_lit = lit;
    // Taken from what is on show at this moment, so a call in the middle of a run goes on without
    // a jump.
    const float from = m_shown, to = ShareOf(withSelected);
    const float fromAssigned = m_shownAssigned, toAssigned = ShareOf(assigned);
    const auto show = [=, this](float way) {
        // The bow spans 220 of 360 degrees, so a full one fills 0.611 of the circle plus 0.018 for
        // the round end. At share 0 that end is left out too, or a stub would remain.
        constexpr float k_bow = 2 * k_bowEnd / 360, k_roundEnd = 6.5f / 360; // of a whole circle
        m_shown = std::lerp(from, to, way);
        m_shownAssigned = std::lerp(fromAssigned, toAssigned, way);
        UIUtils::SafeSetFillAmount(Selected, m_shown > 0 ? k_roundEnd + m_shown * k_bow : 0);
        UIUtils::SafeSetFillAmount(Assigned, m_shownAssigned > 0 ? k_roundEnd + m_shownAssigned * k_bow : 0);
        Turn(m_shown);
    };
    // Has to come before either branch, as a run still going would keep writing its old values
    // over the new ones.
    Tween::StopNamed(Owner(), "Bow");
    if (tween)
        Tween::Value(Owner(), 0, 1, k_seconds, show).Named("Bow").With(engine::Ease::OutCubic);
    else
        show(1);
}

void ModalDragonMissions_SuccessMeter::SetFailure(const std::string& reason) {
    constexpr engine::Color k_tooWeak{1, 0.45f, 0.4f}, k_white{1, 1, 1};
    UIUtils::SafeSetState(FailureReasonCTA, reason);
    UIUtils::SafeSetColor(Assigned, reason == "NotEnoughPower" ? k_tooWeak : k_white);
}

// --- Scrolls ---

static void ShowPart(engine::Object& part, float share, bool tween) {
    constexpr float k_seconds = 0.5f;
    const bool isFull = share >= 1;
    auto* bar = part.GetInChildren<engine::Slider>(true);
    const float before = bar->Value();
    UIUtils::SafeSetState(part.Get<engine::StateSwitch>(), isFull ? "Complete" : "InProgress");
    // The slider's own value tells what was shown before; if it is the same, there is nothing to
    // move.
    if (!tween || before == share) return bar->SetValue(share);
    const auto fill = [bar = engine::Ref<engine::Slider>(bar)](float value) { bar->SetValue(value); };
    // A lower share means that the bar was filled in between. From 0.8 to 0.3 it first runs up to
    // 1, then from 0 to 0.3, half a second for each part.
    const bool beginsAnew = share < before; // a full one was a prize
    Tween::Value(&part, before, beginsAnew ? 1 : share, k_seconds, fill).OnComplete([=, owner = &part] {
        if (beginsAnew) Tween::Value(owner, 0, share, k_seconds, fill);
    });
    if (isFull || beginsAnew) Tween::PunchScale(&part, Vec2{0.1f, 0.2f}, 0.5f).After(k_seconds);
}

void ModalDragonMissions_MasteryMeter::Show(const DragonMission& mission, int morePoints, bool tween) {
    if (!Parts) return;
    const auto& progression = DragonMissionsManager::GetOrCreateMissionProgression(mission.MissionId);
    const int points = progression.MasteryScore + morePoints;
    if (progression.DidGrantFinalMasteryReward) { // each full bar is a prize, and the next one begins
        // Must be above 0, as it divides. With 50 points to a prize, 120 points leave 20 and show
        // 0.4; exactly 100 show an empty bar.
        const int full = mission.GrindableRewardMasteryPoints;
        Parts->SetCount(1);
        return ShowPart(*Parts->Row(0), float(points % full) / float(full), tween);
    }
    // Row i runs from level i to level i + 1, so there must be at least one level more than there
    // are badges.
    Parts->SetCount(mission.Badges());
    for (int i = 0; i < Parts->Count(); ++i) {
        // A negative minimum counts as 0. With minima 0, 10 and 30, 16 points give 1.6, cut to 1,
        // in the first row and 6 / 20 = 0.3 in the second.
        const int from = std::max(mission.Levels[std::size_t(i)].MinMasteryScore, 0);
        const int to = mission.Levels[std::size_t(i) + 1].MinMasteryScore;
        const float share = float(points - from) / float(std::max(to - from, 1));
        ShowPart(*Parts->Row(i), std::clamp(share, 0.f, 1.f), tween);
    }
}

// Picks the first bar that isn't full, or the last if all are. It reads the sliders, so during a
// run the answer follows what is on show and not the saved points.
engine::Object* ModalDragonMissions_MasteryMeter::Target() const {
    for (int i = 0; Parts && i < Parts->Count(); ++i)
        if (Parts->Row(i)->GetInChildren<engine::Slider>(true)->Value() < 1 || i + 1 == Parts->Count())
            return Parts->Row(i);
    return Owner();
}

} // namespace game
