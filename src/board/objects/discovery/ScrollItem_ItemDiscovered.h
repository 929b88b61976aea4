#pragma once

#include "engine/object/Component.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

namespace engine {
class Label;
}

namespace game {

class Component_NGUI_DrawnObjectIcon;
class Component_SceneObjBaseAnimTween;
class MatchObjectDefinition;
enum class DiscoveryItemStateID : int;

// One kind of a chain in the discovery menu. A bauble hides it until it was discovered and opened by a tap.
class ScrollItem_ItemDiscovered : public engine::Component {
    COMPONENT(ScrollItem_ItemDiscovered, engine::Component)
public:
    engine::Ref<engine::Object> m_lockedStateContainer, m_unlockedStateContainer;
    engine::Ref<Component_NGUI_DrawnObjectIcon> m_drawnIcon_main;
    engine::Ref<engine::Label> m_labelName, m_itemDesc, m_labelLevel, m_labelRarity;
    engine::Ref<engine::Label> m_questionMarks; // in place of the name while it is locked
    engine::Ref<engine::Object> m_tapToUnlock, m_rays, m_baubelIcon;
    engine::Ref<engine::Object> m_arrow; // to the next one
    engine::Ref<engine::Object> m_particleBurstLocatorWidget;
    engine::Ref<Component_SceneObjBaseAnimTween> m_baubelPulser;
    FIELDS(ScrollItem_ItemDiscovered, m_lockedStateContainer, m_unlockedStateContainer, m_drawnIcon_main,
           m_labelName, m_itemDesc, m_labelLevel, m_labelRarity, m_questionMarks, m_tapToUnlock, m_rays,
           m_baubelIcon, m_arrow, m_particleBurstLocatorWidget, m_baubelPulser)

    void SetInfo(MatchObjectDefinition& definition, bool isLastInChain);

    void Event_Clicked();
    METHODS(ScrollItem_ItemDiscovered, Event_Clicked)

private:
    void ShowAsLocked();
    void ShowAsDiscovered(bool showRays);
    void ShowLevel();
    void UpdateDescriptionState();
    bool ShouldShowDescriptionBasedOnChainPosition() const;
    void TriggerUnlock();
    void TryPlayAudioCueForDiscovery() const;
    DiscoveryItemStateID State() const;

    MatchObjectDefinition* m_def = nullptr;
};

} // namespace game
