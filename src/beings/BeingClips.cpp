/*
 * Chooses each frame which clip a being shows. AfterTick gets the speed from the way covered since
 * the last frame, then lets a single clip finish or picks a loop: the action's own, or one for
 * moving, standing or being tired. PlayOnce holds the loops back until its clip ends, while
 * PlayOver lays a clip on a higher layer and leaves them running. Both rely on Player, which finds
 * the clips and forgets the old loop when it has to look them up anew.
 */
#include "beings/BeingClips.h"

#include "beings/Being.h"
#include "beings/BeingDefinition.h"
#include "data/Globals.h"
#include "engine/anim/ClipPlayer.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"

namespace game {

REGISTER_COMPONENT(BeingClips)

engine::ClipPlayer* BeingClips::Player() {
    if (m_player) return m_player;
    m_player = Owner()->GetInChildren<engine::ClipPlayer>();
    if (!m_player || m_player->clips.empty()) return nullptr;
    const std::string& idle = m_player->clips.front()->name;
    // The first clip's name up to its last underscore: "Dragon_Leaf_Idle" gives "Dragon_Leaf_".
    // Without an underscore rfind returns npos, which plus one is 0, so the kind is empty.
    m_kind = idle.substr(0, idle.rfind('_') + 1);
    m_loop.clear();
    m_once.clear();
    m_pace = Globals::Random(0.9f, 1.1f);
    return m_player;
}

void BeingClips::PlayOnce(const Being& being, const std::string& clip) {
    auto* clips = being.Get<BeingClips>();
    engine::ClipPlayer* player = clips ? clips->Player() : nullptr;
    if (!player) return;
    player->CrossFade(clip, clips->m_loop.empty() ? 0 : 0.05f); // one that has just come showed nothing yet
    clips->m_once = clip;
}

void BeingClips::PlayOver(const Being& being, const std::string& clip) {
    auto* clips = being.Get<BeingClips>();
    engine::ClipPlayer* player = clips ? clips->Player() : nullptr;
    if (!player) return;
    player->SetLayer(clip, 1);
    player->Play(clip);
    player->SetWeight(clip, 4); // it wins where both move a limb
}

std::string BeingClips::WantedLoop(const Being* being, bool moves) const {
    const BeingAction* action = being ? being->CurrentAction() : nullptr;
    // The action's clip comes first, moving or not. Tiredness shows only while the being stands
    // still.
    if (const char* clip = action ? action->Clip() : nullptr) return clip;
    return moves ? m_kind + "Move" : being && being->IsTired() ? "Dragon_Tired" : m_kind + "Idle";
}

void BeingClips::PlayLoop(const std::string& clip) {
    // The name alone isn't enough: after a single clip m_loop still holds the old loop, which no
    // longer plays and must be faded in again.
    if (m_loop == clip && m_player->IsPlaying(clip)) return;
    m_player->CrossFade(clip, 0.15f);
    m_player->SetTime(clip, Globals::Random(m_player->Length(clip)));
    m_player->SetSpeed(clip, m_pace);
    m_loop = clip;
}

// One that the player sent runs: it leans forward and raises dust.
void BeingClips::LeanAndRaiseDust(const Being& being, float speed) {
    constexpr float k_lean = 10, k_degreesPerSecond = 80, k_secondsBetweenPuffs = 0.07f;
    const float delta = engine::Time::Delta();
    const bool runs = being.State() == MatchStateID::Idle && speed > 3 * being.BeingDef()->WalkSpeed();
    // The lean nears its goal by at most 80 degrees a second. A frame of 0.02 seconds turns it by
    // 1.6 degrees, and the full 10 take an eighth of a second.
    const float lean = std::clamp(runs ? k_lean : 0, m_lean - k_degreesPerSecond * delta,
                                  m_lean + k_degreesPerSecond * delta);
    if (std::exchange(m_lean, lean) != lean) m_player->Owner()->SetLocalRotation({0, 0, lean});
    // Counts down while the being doesn't run too, so a new run mostly raises its first puff at
    // once.
    m_secondsToPuff -= delta;
    if (!runs || m_secondsToPuff > 0) return;
    m_secondsToPuff = k_secondsBetweenPuffs;
    engine::Template::CreateAt("ParticleRoot_DragonRuns", being.Root()->Position());
}

void BeingClips::AfterTick() {
    const auto* being = Get<Being>();
    if ((being && !being->HasSavablePosition()) || !Player()) return;
    // The only moment in which several keep the same time.
    const bool merges = being && being->State() == MatchStateID::Matching;
    // Only in the first frame of the match; m_merges keeps later frames from starting the clip
    // again.
    if (merges && !m_merges) PlayOnce(*being, "Dragon_Merge");
    m_merges = merges;
    const engine::Vec2 place = being ? being->Position2D() : Owner()->Position().XY();
    const float delta = engine::Time::Delta();
    // In a frame without time the last place isn't replaced, so a way covered meanwhile counts in
    // the next one. 0.04 units in 0.02 seconds make a speed of 2.
    const float speed = delta > 0 ? Distance(place, std::exchange(m_lastPlace, place)) / delta : 0;
    if (being && being->BeingDef()) LeanAndRaiseDust(*being, speed);
    // During a match no loop follows even when the clip has ended, so the being doesn't fall back
    // to standing while it merges.
    if (!m_once.empty() && (merges || m_player->IsPlaying(m_once))) return;
    m_once.clear();
    const bool moves = speed > 0.1f;
    // PlayLoop sets the plain pace only when it starts a loop, so the speed that fits the ground
    // is set after it, each frame. At twice the wander speed a pace of 1.1 becomes 2.2.
    PlayLoop(WantedLoop(being, moves));
    // Its feet fit the ground when it wanders.
    if (moves && being)
        m_player->SetSpeed(m_loop, m_pace * std::clamp(speed / being->GetWanderSpeed(), 0.5f, 2.5f));
}

} // namespace game
