#pragma once

#include "beings/land/DeadLevel.h"
#include "data/time/Timer.h"
#include "engine/base/News.h"
#include "engine/draw/Material.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {
class Object;
class SpriteRenderer;
} // namespace engine

namespace game {

class Component_ProgressMeter;
struct SaveData_DeathComponent;

// Makes a tile, or an object on it, dead until it is healed. Life that hits it takes a moment to work: a
// meter shows how much is still missing, and the tile flashes in its living colours.
class Component_FilledWithDeath : public engine::Component {
    COMPONENT(Component_FilledWithDeath, engine::Component)

public:
    engine::News<> Event_OnRevived{"dead land lives again"}; // once, when it returns to life

    void InitDeadLevel(int level, engine::Object* root, bool giveRevivalScore);
    void FakeDeath(int level, engine::Object* root); // the look only
    void InitFromSave(const SaveData_DeathComponent& saved, engine::Object* root);
    SaveData_DeathComponent GetSaveDataObject() const;
    void SetOriginalDeadLevelValue(int level) { m_startingDeadLevel = level; }

    void HitByLifeParticle(float strength, int particleItemLevel);
    void InstantHeal(float revivalPointsMultiplier);
    void HitByInfiniteHeal();
    void RemoveAllDeathComponents(); // returns to life at once

    const DeadLevel& GetDeadLevel() const { return m_deadLevel; }
    bool IsDestroyed() const { return m_destroyed; } // it has returned to life
    bool IsImmune() const { return m_startingDeadLevel == DeadLevel::k_immune; }
    bool NeedsMoreHealing() const { return m_targetHP > 0; }

    void TryShowMeterFromPlayerTouch();
    void UpdateRendererSetAndAlignVisuals(); // after parts were added to the root or taken away

    void Tick() override;

private:
    // How a part looks while it lives.
    struct Look {
        engine::Ref<engine::SpriteRenderer> renderer;
        engine::MaterialPtr material;
        engine::Color color;
    };

    // Of life.
    struct Need {
        float left = 0, whole = 0;
    };

    void SetDeadLevel(int level, engine::Object* root);
    void StartHealing(int particleItemLevel);
    void RunDownHP();
    void UpdateFlash();
    void Paint(const DeadLevel* level); // null: in living colours
    void ShowMarks(int level);
    void TryShowMeter();
    void UpdateMeter();
    bool SpeaksForItsPlace() const;
    Need NeedOfItsPlace() const;
    bool TakesTheWord() const;
    void ShowImmuneInfo();

    DeadLevel m_deadLevel;
    int m_startingDeadLevel = 0;
    float m_HP = 0, m_targetHP = 0, m_maxHP = 0, m_HPPerSecond = 0;
    // To tiles below the same large object that live again, since the level was opened.
    float m_givenBeside = 0;
    float m_overheal = 0; // life beyond what it needed; it flies on
    int m_revivalPoints = 0;
    float m_revivalPointsMultiplier = 1;
    bool m_destroyed = false;
    engine::Ref<engine::Object> m_root;
    std::vector<Look> m_looks;
    engine::Ref<engine::SpriteRenderer> m_marks;
    int m_flashDeadLevel = 0; // the colours that come next; above its own: no flash
    Timer m_flashFrame;
    engine::Ref<Component_ProgressMeter> m_meter;
    Timer m_meterTimeout;
    engine::Ref<engine::Object> m_immuneInfo;
    static inline engine::Ref<const Component_FilledWithDeath> s_speaker; // its bar has words
};

} // namespace game
