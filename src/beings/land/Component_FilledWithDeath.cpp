/*
 * Runs the healing of dead land, from the hit of a particle to the return to life. A hit lowers
 * only the target HP at once; Tick then lets the real HP follow, updates the meter and the flash,
 * and revives the place when no HP and no meter are left. Tiles below one large object add up
 * their needs and show a single bar, and one component at a time, kept in a static reference, may
 * write words on its bar. The living look of each sprite is remembered when it is first seen, so
 * that every dead colour can be derived from it and undone.
 */
#include "beings/land/Component_FilledWithDeath.h"

#include "beings/land/Component_LifeParticle.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/draw/ParticleSystem.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/FloatingText.h"
#include "save/records/board/SaveData_DeathComponent.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <set>

namespace game {

REGISTER_COMPONENT(Component_FilledWithDeath)

using engine::Time::Delta;

static constexpr float k_secondsForHPChange = 0.75f, k_meterTimeoutAfterHealing = 0.75f,
                       k_meterTimeoutAfterTouch = 2;

// Gives null for a missing cell, an empty one, and an object that covers just one cell, so callers
// treat these as a place of their own.
static const DrawnObject* LargeObjectOn(const Cell* cell) {
    const DrawnObject* object = cell ? cell->Occupant() : nullptr;
    return object && object->m_metaCell.Area() > 1 ? object : nullptr;
}

// --- How dead it is ---

void Component_FilledWithDeath::SetDeadLevel(int level, engine::Object* root) {
    const auto found = DeadLevel::All().find(level);
    // A level without data still keeps its number; its other values are the defaults of DeadLevel.
    m_deadLevel = found != DeadLevel::All().end() ? found->second : DeadLevel{.Level = level};
    m_startingDeadLevel = level;
    m_flashDeadLevel = level + 1;
    m_root = root;
    UpdateRendererSetAndAlignVisuals();
}

void Component_FilledWithDeath::InitDeadLevel(int level, engine::Object* root, bool giveRevivalScore) {
    SetDeadLevel(level, root);
    m_HP = m_targetHP = m_maxHP = float(m_deadLevel.HP);
    m_revivalPoints = giveRevivalScore ? m_deadLevel.RevivalScore : 0;
}

void Component_FilledWithDeath::InitFromSave(const SaveData_DeathComponent& saved, engine::Object* root) {
    SetDeadLevel(saved.m_deadLevel, root);
    // One saved number holds two values: above zero it is the life still needed, below zero the
    // life left over. A saved -5 gives 0 HP and 5 overheal, and the place revives on a Tick soon
    // after.
    m_HP = m_targetHP = float(std::max(saved.m_HP_Target, 0));
    m_overheal = float(std::max(-saved.m_HP_Target, 0));
    m_maxHP = float(saved.m_maxHP);
    m_revivalPoints = saved.m_revivalPoints;
    m_revivalPointsMultiplier = saved.m_revivalPointsMultiplier;
}

SaveData_DeathComponent Component_FilledWithDeath::GetSaveDataObject() const {
    // Overheal grows only once the target is 0, so the difference loses neither of them. The
    // target is saved, not the HP still running down: a hit counts in full even if the game is
    // saved in the middle of it. Fractions are cut off.
    return {m_deadLevel.Level, int(m_targetHP - m_overheal), int(m_maxHP), m_revivalPoints,
            m_revivalPointsMultiplier};
}

void Component_FilledWithDeath::FakeDeath(int level, engine::Object* root) {
    InitDeadLevel(level, root, false);
    SetEnabled(false);
}

// --- Healing ---

void Component_FilledWithDeath::HitByLifeParticle(float strength, int particleItemLevel) {
    m_targetHP -= strength;
    // A hit of 5 on a target of 3 leads to -2; the target goes back to 0 and 2 are added to the
    // overheal.
    if (m_targetHP < 0) m_overheal -= std::exchange(m_targetHP, 0.f);
    StartHealing(particleItemLevel);
}

void Component_FilledWithDeath::HitByInfiniteHeal() {
    constexpr int k_likeAParticleOfLevel = 8;
    m_targetHP = 0;
    StartHealing(k_likeAParticleOfLevel);
}

void Component_FilledWithDeath::InstantHeal(float revivalPointsMultiplier) {
    // With both values at 0 there is nothing to run down, so RunDownHP won't set the timeout. It
    // is set here, or a meter already open could stay and hold up the revival.
    m_HP = m_targetHP = 0;
    m_revivalPointsMultiplier = revivalPointsMultiplier;
    m_meterTimeout.Set(k_meterTimeoutAfterHealing);
}

void Component_FilledWithDeath::StartHealing(int particleItemLevel) {
    // Land whose target was already 0 and whose HP has run down gets no new effects from a further
    // hit; only its overheal has grown.
    if (m_targetHP == m_HP) return;
    // The speed comes from the whole gap, so each hit starts the 0.75 seconds afresh: from 10 HP
    // down to 4 it is 8 per second.
    m_HPPerSecond = (m_HP - m_targetHP) / k_secondsForHPChange;
    if (!IsImmune() || NeedsMoreHealing()) TryShowMeter(); // it would deny what is healed whole
    m_flashDeadLevel = 0;
    m_flashFrame.Set(0);
    engine::Object* life = engine::Template::CreateAt("ParticleRoot_LifeParticleHit", Owner()->Position());
    // Level 1 leaves the rate as it is, level 3 makes it 5 times as high, level 8 15 times.
    if (auto* particles = life ? life->Get<engine::ParticleSystem>() : nullptr)
        particles->rate *= float(2 * particleItemLevel - 1);
}

// The HP must move before the meter reads them. Revival comes last and waits for the meter to go,
// so the player sees the full bar first.
void Component_FilledWithDeath::Tick() {
    RunDownHP();
    UpdateMeter();
    UpdateFlash();
    if (m_HP <= 0 && !m_meter) RemoveAllDeathComponents();
}

// Lets the HP sink to the target without overshooting on a long frame, and starts the meter's
// timeout on arrival. The dead level follows: the last one in the map with less HP than are left
// holds. With levels of 5, 10 and 20 HP, 12 left give the one with 10, and exactly 10 give the one
// with 5.
void Component_FilledWithDeath::RunDownHP() {
    if (m_HP <= m_targetHP) return;
    m_HP = std::max(m_HP - m_HPPerSecond * Delta(), m_targetHP);
    if (m_HP == m_targetHP) m_meterTimeout.Set(k_meterTimeoutAfterHealing);
    // It is as dead as the life that it still needs.
    for (const auto& [number, level] : DeadLevel::All())
        if (float(level.HP) < m_HP) m_deadLevel = level;
}

void Component_FilledWithDeath::RemoveAllDeathComponents() {
    // Both Tick and outside callers get here; the flag keeps points, particles and the event from
    // coming twice.
    if (m_destroyed) return;
    m_destroyed = true;
    // The other tiles below the object are credited with this one's whole life. Of two tiles with
    // 10 each, the second then shows 10 of 20 after the first is healed; without the credit the
    // shared bar would fall back to empty.
    if (const DrawnObject* object = LargeObjectOn(Get<Cell>()))
        for (const Cell& cell : object->m_metaCell.Cells())
            if (cell.DeathComponent()) cell.DeathComponent()->m_givenBeside += m_maxHP;
    Paint(nullptr);
    const int points = int(m_revivalPointsMultiplier * float(m_revivalPoints));
    if (Level* level = Game::CurrentLevel(); level && points > 0) {
        level->UpdatePointsCount(points);
        FloatingText::CreateDeathHealedPointsText(points, Owner()->Position());
    }
    if (m_meter) m_meter->DetachProgressBar();
    engine::Template::CreateAt("ParticleRoot_TileRestored", Owner()->Position());
    if (m_overheal > 0) Component_LifeParticle::CreateFor(m_overheal, Owner()->Position().XY());
    engine::Destroy(this);
    // Listeners are told last, when IsDestroyed already holds and the living colours are back.
    Event_OnRevived();
}

// --- What shows ---

void Component_FilledWithDeath::TryShowMeter() {
    constexpr float k_minDynamicMeterWidth = 100;
    // Immunity goes by the starting level, so it doesn't wear off as the current level sinks.
    if (IsImmune()) return ShowImmuneInfo();
    // Without end for now: the bar stays until the HP reach the target or a touch sets a shorter
    // time.
    m_meterTimeout.Set(std::numeric_limits<float>::max());
    if (m_meter) return;
    m_meter = Owner()->Add<Component_ProgressMeter>();
    const DrawnObject* large = LargeObjectOn(Get<Cell>());
    m_meter->Init(large ? large->Root() : Owner(), "NGUI_InWorld_ProgressMeter_HealLand",
                  large ? -0.2f : 0.3f, true);
    // Deeper dead land has a longer bar.
    const float step = (m_meter->Width() - k_minDynamicMeterWidth) / float(DeadLevel::Highest());
    // If the bar is 220 wide and the highest level is 12, a step is 10 and level 5 gets 150. The
    // starting level is used so that the bar keeps its length while the land heals.
    m_meter->SetWidth(k_minDynamicMeterWidth + step * float(m_startingDeadLevel));
    UpdateMeter();
}

// Nothing else is left to heal: what still wants life must be seen.
static bool IsLastDeadPlace(const Cell* cell) {
    const DrawnObject* gate = cell ? cell->Occupant() : nullptr;
    return gate && std::ranges::all_of(Board::Instance()->DeadCells(),
                                       [&](const Cell* other) { return other->Occupant() == gate; });
}

// Whoever waits for a large object to live again waits for all tiles below it. They share one bar.
bool Component_FilledWithDeath::SpeaksForItsPlace() const {
    // The first cell below the object whose component has a meter speaks, and the others hide
    // their bars. When its meter goes, the next one takes over by itself.
    const DrawnObject* object = LargeObjectOn(Get<Cell>());
    if (!object) return true;
    for (const Cell& cell : object->m_metaCell.Cells())
        if (const Component_FilledWithDeath* death = cell.DeathComponent(); death && death->m_meter)
            return death == this;
    return true;
}
Component_FilledWithDeath::Need Component_FilledWithDeath::NeedOfItsPlace() const {
    const DrawnObject* object = LargeObjectOn(Get<Cell>());
    if (!object) return {m_HP, m_maxHP};
    // The whole starts with what healed tiles have given, while only tiles that are still dead add
    // to what is left.
    Need need{0, m_givenBeside};
    for (const Cell& cell : object->m_metaCell.Cells())
        if (const Component_FilledWithDeath* death = cell.DeathComponent()) {
            need.left += death->m_HP;
            need.whole += death->m_maxHP;
        }
    return need;
}

void Component_FilledWithDeath::UpdateMeter() {
    if (!m_meter) return;
    m_meterTimeout.Update(Delta());
    // The last dead place keeps its bar beyond the timeout, but not once it is healed: Tick would
    // wait for the meter forever and never revive it.
    if (m_meterTimeout.Done() && (m_HP <= 0 || !IsLastDeadPlace(Get<Cell>())))
        return m_meter->DetachProgressBar();
    const bool speaks = SpeaksForItsPlace();
    UIUtils::SafeSetActive(m_meter->ProgressBar(), speaks);
    if (!speaks) return;
    const auto [left, whole] = NeedOfItsPlace();
    // 5 left of 20 fill three quarters of the bar, and the text then says 15/20.
    m_meter->SetProgress(1 - left / whole);
    if (whole <= 1) return; // the bar says it all, and such land heals in crowds
    m_meter->SetText(TakesTheWord()
                         ? fmt::format("{} {}/{}", Localization::Translate("Script/HealingLandLabel"),
                                       int(whole - left), int(whole))
                         : "");
}

static bool LiesOverLargeObject(const engine::Rect& words) {
    return std::ranges::any_of(Board::Instance()->DeadCells(), [&](const Cell* cell) {
        const DrawnObject* object = LargeObjectOn(cell);
        if (!object) return false;
        const engine::Bounds picture = object->DrawnBounds();
        return words.Intersects({picture.min.x, picture.min.y, picture.Size().x, picture.Size().y});
    });
}

// One place at a time, in front of all bars: its neighbours' words and numbers would lie over them. Beside a
// gate they would seem to be about it, so large objects come first, and who would write over one is silent.
bool Component_FilledWithDeath::TakesTheWord() const {
    const bool isLarge = LargeObjectOn(Get<Cell>());
    // The word is free when the speaker is gone or has lost its meter, and a large object takes it
    // from a small place. Otherwise the speaker keeps it, even against another large object.
    if (!s_speaker || !s_speaker->m_meter || (isLarge && !LargeObjectOn(s_speaker->Get<Cell>()))) {
        const auto* words = m_meter->ProgressBar()->GetInChildren<engine::Label>(true);
        if (!isLarge && LiesOverLargeObject(words->GetRect().WorldArea())) return false;
        s_speaker = this;
    }
    if (s_speaker != this) return false;
    m_meter->ProgressBar()->SetSiblingIndex(std::numeric_limits<int>::max());
    return true;
}

// The touch takes the word without the usual checks. Its timeout has to be set after TryShowMeter,
// which would otherwise overwrite it with the endless one.
void Component_FilledWithDeath::TryShowMeterFromPlayerTouch() {
    TryShowMeter();
    if (SpeaksForItsPlace()) s_speaker = this;
    m_meterTimeout.Set(k_meterTimeoutAfterTouch);
}

void Component_FilledWithDeath::ShowImmuneInfo() {
    // Holds back a second text for as long as the first one exists, since every hit and touch may
    // ask for it.
    if (m_immuneInfo) return;
    const FloatingText* info =
        FloatingText::Create(Localization::Translate("Script/ImmuneLand"), "FloatingTextPro_InfoNormal_Red",
                             Owner()->Position() + engine::Vec3{0, 0.4f, 0}, {.rise = 0.2f});
    if (info) m_immuneInfo = info->Owner();
}

void Component_FilledWithDeath::UpdateFlash() {
    constexpr float k_secondsPerLevel = 0.25f;
    // StartHealing sets the counter to 0 and the timer to nothing, so the living colours come at
    // once. At level 3 the steps 0, 1, 2 and 3 follow a quarter of a second apart; the counter
    // then stands at 4 and the flash rests. A number without data keeps the colours before it for
    // its step.
    if (m_flashDeadLevel > m_deadLevel.Level) return;
    m_flashFrame.Update(Delta());
    if (!m_flashFrame.Done()) return;
    const int number = m_flashDeadLevel++; // 0: alive; some are missing
    const auto level = DeadLevel::All().find(number);
    if (number == 0 || level != DeadLevel::All().end()) Paint(number == 0 ? nullptr : &level->second);
    m_flashFrame.Set(k_secondsPerLevel);
}

// Cracks and thorns, the more the deader. Objects on dead land, and places of the map, have none.
void Component_FilledWithDeath::ShowMarks(int level) {
    constexpr int k_most = 3;
    // Level 1 has no marks, 2 and 3 have the first picture, 4 and 5 the second, and from 6 on it
    // is the third.
    const int marks = std::min(level / 2, k_most);
    // The marks' object is made only when the first marks are needed; later it stays and just
    // loses its sprite.
    if (!Get<Cell>() || (!m_marks && marks == 0)) return;
    if (!m_marks)
        if (engine::Object* made = engine::Template::Create("Dead_Marks", Owner()))
            m_marks = made->Get<engine::SpriteRenderer>();
    if (m_marks)
        m_marks->sprite =
            marks > 0 ? engine::SpriteLibrary::Get("dead_marks_" + std::to_string(marks)) : nullptr;
}

// For developers: what is alike is drawn together.
static void CountLook(const engine::Color& look) {
    static std::set<std::array<float, 3>> s_looks;
    // Only a colour that wasn't in the set yet is logged, with the new total.
    if (s_looks.insert({look.r, look.g, look.b}).second)
        Globals::LogEngineMessage("Total Shared Dead Materials: " + std::to_string(s_looks.size()));
}

void Component_FilledWithDeath::Paint(const DeadLevel* level) {
    ShowMarks(level ? level->Level : 0);
    for (const Look& look : m_looks) {
        if (!look.renderer) continue;
        // The colour counts as hue, saturation and value.
        look.renderer->material = level ? engine::Material::Named("Custom/Color to HSV") : look.material;
        // Hue and alpha stay, saturation and brightness are scaled. The factors apply to the
        // remembered living colour, not the one now shown, so painting again and again doesn't
        // darken it further.
        look.renderer->color =
            level ? look.color * engine::Color{1, level->DeadSaturation, level->DeadBrightness, 1}
                  : look.color;
        if (level && DebugSwitches::PrintSharedDeadMaterialCounts) CountLook(look.renderer->color);
    }
}

void Component_FilledWithDeath::UpdateRendererSetAndAlignVisuals() {
    if (!m_root) return;
    // Known renderers are skipped because they may wear dead colours now, and recording these
    // would make them the living look. The marks are left out as they belong to the dead look
    // itself.
    for (engine::SpriteRenderer* renderer : m_root->GetAllInChildren<engine::SpriteRenderer>(true))
        if (renderer != m_marks &&
            std::ranges::none_of(m_looks, [&](const Look& look) { return look.renderer == renderer; }))
            m_looks.push_back({renderer, renderer->material, renderer->color});
    Paint(&m_deadLevel);
}

} // namespace game
