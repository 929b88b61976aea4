#pragma once

#include "engine/base/Math.h"
#include "engine/object/Ref.h"
#include "engine/object/Routine.h"

#include <string>

namespace engine {
class Object;
}

namespace game {

class Component_ObjectLabel;
class Component_ProgressMeter;
class DrawnObject;

// What tells the player something about a board object, on it and over it: its glow, lock, arrow, label and
// bar.
class ObjectMarks {
public:
    explicit ObjectMarks(DrawnObject& object) : m_object(object) {}

    // --- The glow ---

    void Highlight();
    void RemoveHighlight();
    static std::string HighlightPrefabFor(const DrawnObject& object, const std::string& color);

    // --- Lock and arrows ---

    void AddLock();
    void RemoveLock(bool playUnlockVFXandAudio);
    bool HasTapArrow() const { return bool(m_tapArrow); }
    bool PutTapArrow(const char* prefab);
    void RemoveTapArrow();
    void PointAt(engine::Vec2 place); // to which the player sends it
    void StopPointing();

    // --- Label and bar ---

    void SetLabel(const std::string& termOrText);
    Component_ObjectLabel* Label() const { return m_label; }
    Component_ProgressMeter* AttachBar(const std::string& prefab, bool searchForLabelToUpdate, float height);
    void DetachBar();
    Component_ProgressMeter* Bar() const { return m_bar; }
    void ShowHealth();

private:
    DrawnObject& m_object;
    engine::Ref<engine::Object> m_highlight, m_lock, m_tapArrow;
    engine::Ref<DrawnObject> m_greenArrow;
    engine::Ref<Component_ObjectLabel> m_label;
    engine::Ref<Component_ProgressMeter> m_bar;
    engine::RoutineHandle m_healthTimeout;
};

} // namespace game
