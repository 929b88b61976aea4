#include "board/objects/marks/ObjectMarks.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "engine/draw/Renderer.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>

namespace game {

using engine::Template::CreateAt;

// --- The glow ---

// Sizes for which there is none, and objects off the grid, get a circle.
std::string ObjectMarks::HighlightPrefabFor(const DrawnObject& object, const std::string& color) {
    const MatchObjectDefinition& kind = *object.Definition;
    const std::string fitting =
        fmt::format("Highlight_{}{}x{}", color, kind.WidthInTiles, kind.HeightInTiles);
    if (object.RequiresCellPlacement() && engine::Template::Exists(fitting)) return fitting;
    return "Highlight Circle_" + color + "1x1";
}

void ObjectMarks::Highlight() {
    RemoveHighlight();
    const MatchObjectDefinition& kind = *m_object.Definition;
    const std::string color = !kind.Draggable ? "Brown" : !kind.Matchable() ? "Yellow" : "SelectedObject";
    engine::Object* root = m_object.Root();
    m_highlight = CreateAt(HighlightPrefabFor(m_object, color), root->Position(), root);
}
void ObjectMarks::RemoveHighlight() {
    Destroy(m_highlight.Get());
}

// --- Lock and arrows ---

void ObjectMarks::AddLock() {
    if (m_lock) return;
    m_lock = CreateAt("Lock", m_object.DrawnCenter());
    if (!m_lock) return;
    m_lock->SetParent(m_object.Owner());
    m_lock->SetLocalPosition({0, m_lock->LocalPosition().y, -0.01f});
}
void ObjectMarks::RemoveLock(bool playUnlockVFXandAudio) {
    if (!m_lock) return;
    if (playUnlockVFXandAudio) {
        AudioManager::PlayAt(SoundClipId::SFX_Unlock, nullptr, m_object.DrawnObjectPosition());
        CreateAt("ParticleRoot_ChestUnlock", m_lock->Position());
    }
    Destroy(m_lock.Get());
}

bool ObjectMarks::PutTapArrow(const char* prefab) {
    m_tapArrow = CreateAt(prefab, m_object.DrawnCenter());
    if (!m_tapArrow) return false;
    const float top = engine::BoundsOf(*m_object.Root()).max.y;
    m_tapArrow->SetParent(m_object.Root());
    m_tapArrow->SetLocalPosition({0, top - m_object.Y(), -2});
    return true;
}
void ObjectMarks::RemoveTapArrow() {
    Destroy(m_tapArrow.Get());
}

void ObjectMarks::PointAt(engine::Vec2 place) {
    StopPointing(); // the former one has shrunk
    m_greenArrow = DrawnObject::Create("GreenDownArrow_Root", ItemSource::Untracked);
    if (!m_greenArrow) return;
    m_greenArrow->SetRootPosition(place);
    ObjectAnim::PlayGreenArrowAppear(*m_greenArrow);
}
void ObjectMarks::StopPointing() {
    if (m_greenArrow) m_greenArrow->DestroyDrawnObject(DeathReasonID::PurposeFulfilled);
}

// --- Label and bar ---

void ObjectMarks::SetLabel(const std::string& termOrText) {
    if (termOrText.empty())
        Destroy(m_label.Get());
    else if (m_label)
        m_label->SetLabel(termOrText);
    else
        m_label = Component_ObjectLabel::Create(m_object, termOrText);
}

Component_ProgressMeter* ObjectMarks::AttachBar(const std::string& prefab, bool searchForLabelToUpdate,
                                                float height) {
    if (m_bar) return m_bar;
    m_bar = m_object.Owner()->Add<Component_ProgressMeter>();
    m_bar->Init(m_object.Root(), prefab, height, searchForLabelToUpdate);
    return m_bar;
}
void ObjectMarks::DetachBar() {
    if (m_bar) m_bar->DetachProgressBar();
}

static engine::Routine HideHealthLater(engine::Ref<Component_ProgressMeter> bar) {
    constexpr float k_secondsToTimeoutHPMeter = 6;
    co_await engine::Seconds{k_secondsToTimeoutHPMeter};
    if (bar) bar->DetachProgressBar();
}

void ObjectMarks::ShowHealth() {
    constexpr float k_minDynamicMeterWidth = 100;
    const int full = m_object.Definition->StartingHP;
    if (!m_bar) {
        m_object.AttachProgressBar("NGUI_InWorld_ProgressMeter_HP_Normal", true, 0);
        if (!m_bar) return;
        // The strongest object of the game has the longest bar.
        const float share = float(full) / float(MatchObjectDefinition::s_maxStartingHPFound);
        const float dynamicWidth = std::max(m_bar->Width() - k_minDynamicMeterWidth, 0.f);
        m_bar->SetWidth(std::floor(share * dynamicWidth) + k_minDynamicMeterWidth);
    }
    m_bar->SetProgress(m_object.HP / float(full));
    m_bar->SetText(fmt::format("{} {}/{}", Localization::Translate("Script/LifeLabel"),
                               std::max(int(m_object.HP), 1), full));
    m_object.StopRoutine(m_healthTimeout);
    m_healthTimeout = m_object.StartRoutine(HideHealthLater(m_bar));
}

} // namespace game
