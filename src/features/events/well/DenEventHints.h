#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "features/events/well/VGEventWishingWell.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// On the well. Every few seconds some things on the board glow that would serve the wish when merged, until
// the player merges something.
class DenEventHintcontroller : public engine::Component {
    COMPONENT(DenEventHintcontroller, engine::Component)
public:
    float delay = 8; // seconds between looks
    int maximumActiveHints = 5;
    std::string effectPrefab = "DenHintFX";
    FIELDS(DenEventHintcontroller, delay, maximumActiveHints, effectPrefab)

    using Group = std::vector<DrawnObject*>; // of one kind
    static Group FindTargets(const VGEventWishingWell::GoalConfig& wish);
    void ResetHints();

    void OnEnabled() override;
    void OnDisabled() override;
    void Tick() override;

private:
    engine::Routine HintSequence();
    void ShowDenHints();
    void RemoveAllEffects();

    VGEventWishingWell::GoalPtr m_wish; // that it helps with
    std::vector<engine::Ref<engine::Object>> m_activeEffects;
};

} // namespace game
