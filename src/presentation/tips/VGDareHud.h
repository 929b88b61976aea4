#pragma once

#include "engine/base/Enum.h"
#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "framework/infra/Singleton.h"

#include <string>

namespace engine {
class Animator;
class Label;
class Picture;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class DrawnObject;
enum class GameActionTypeID : int;
struct SystemEvent;

// Dare looks in when something happens: a face, a voice, and sometimes a bubble beside it. She shares only
// away from home, and never while she explains something in a tip.
class VGDareHud : public Singleton<VGDareHud> {
    COMPONENT(VGDareHud, engine::Component)
public:
    ENUM_IN_CLASS(Expression, int, Normal = 0, Happy, Excited, Worried, Surprised, Impressed)

    engine::Ref<engine::Object> Face;
    engine::Ref<engine::Picture> faceSprite;
    engine::Ref<engine::Object> eyelids; // for the normal face
    engine::Ref<engine::Animator> animator;
    engine::Ref<engine::Object> goalBubble, genericBubble;
    engine::Ref<Component_UGUI_DrawnObjectIcon> GoalIcon;
    engine::Ref<engine::Label> GoalCount, GenericText, GenericInfo;
    engine::Ref<engine::Picture> GenericIcon;
    FIELDS(VGDareHud, Face, faceSprite, eyelids, animator, goalBubble, genericBubble, GoalIcon, GoalCount,
           GenericText, GenericInfo, GenericIcon)

    void SetExpression(Expression expression); // for some seconds; one that she has stays
    void SetExpression(Expression expression, float chance);
    void ShowGoalBubble(const std::string& prefabName, int count);
    void ShowGenericBubble(const std::string& sprite, const std::string& text, const std::string& info);
    void HideGenericBubble();
    void OnTapGoalBubble();
    void ShowWhatWins(); // a tap on her face
    METHODS(VGDareHud, HideGenericBubble, OnTapGoalBubble, ShowWhatWins)

    void SetUpOnCreate() override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    engine::Routine Express(Expression expression);
    void SetFace(Expression expression);
    void Open(engine::Object* bubble);
    void Close(engine::Object* bubble);
    void UpdateFace();
    void React(GameActionTypeID action, DrawnObject* object, int count);
    void OnLevelWin(const SystemEvent& event);

    bool m_isAnimating = false;
};

} // namespace game
