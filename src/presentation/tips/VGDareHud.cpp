/*
 * Shows a face for a few seconds when something happens in the game, and two kinds of bubbles that
 * close by themselves. Game actions reach React, which rolls the dice and hands an expression to
 * SetExpression; unless something forbids it, the routine Express then plays it. Bubbles are
 * opened by calls from outside and closed by a delay, a tap or the winning of a level. Both share
 * the face object, which stays visible while an expression runs or a bubble is open. So whatever
 * changes one of these calls UpdateFace afterwards, or sets the face itself as OnEnabled does.
 */
#include "presentation/tips/VGDareHud.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Animator.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(VGDareHud)

// --- Her face ---

struct GuideMood {
    const char* sprite;
    SoundBundleId voice;
};
static GuideMood MoodOf(VGDareHud::Expression expression) {
    using enum VGDareHud::Expression;
    switch (expression) {
    case Happy:
        return {"happy", SoundBundleId::SFX_Bundle_Dare_Happy};
    case Excited:
        return {"excited", SoundBundleId::SFX_Bundle_Dare_Excited};
    case Worried:
        return {"worried", SoundBundleId::SFX_Bundle_Dare_Worried};
    case Surprised:
        return {"surprised", SoundBundleId::SFX_Bundle_Dare_Surprised};
    case Impressed:
        return {"impressed", SoundBundleId::SFX_Bundle_Dare_Impressed};
    case Normal:
        break;
    }
    // Normal has no voice: Express takes Undefined as a sign to play nothing.
    return {"normal", SoundBundleId::Undefined};
}

void VGDareHud::SetFace(Expression expression) {
    faceSprite->SetSprite(engine::SpriteLibrary::Get(MoodOf(expression).sprite));
    eyelids->SetActive(expression == Expression::Normal);
}
void VGDareHud::UpdateFace() {
    Face->SetActive(m_isAnimating || goalBubble->IsActive() || genericBubble->IsActive());
}

// In a tip, or at the feast of a level that is won.
static bool IsSeenElsewhere() {
    const Level* level = Game::CurrentLevel();
    return TomeTipManager::AnyTutorialShowing() || (level && level->State() == LevelStateID::Complete);
}

void VGDareHud::SetExpression(Expression expression, float chance) {
    // A roll that succeeds is still only a request, which the other overload may drop.
    if (Globals::Chance(chance)) SetExpression(expression);
}
void VGDareHud::SetExpression(Expression expression) {
    // What is refused here is dropped, not queued. An expression that is running is therefore
    // never cut short by a newer one.
    if (!Owner()->IsActiveInScene() || m_isAnimating || Game::InAHomeArea() || Game::InAnEventArea() ||
        IsSeenElsewhere())
        return;
    StartRoutine(Express(expression));
}

engine::Routine VGDareHud::Express(Expression expression) {
    constexpr float K_EXPRESSION_DURATION_MIN = 2, K_EXPRESSION_DURATION_MAX = 5;
    // Set before UpdateFace, which reads it to decide whether the face is visible.
    m_isAnimating = true;
    UpdateFace();
    SetFace(expression);
    animator->SetTrigger("Bounce");
    if (const SoundBundleId voice = MoodOf(expression).voice; voice != SoundBundleId::Undefined)
        AudioManager::Play(voice);
    // If this starts at 100 and the random part is 3.5, the face goes back to normal in the first
    // frame at or after 103.5, or sooner when a tip opens or the level is complete.
    const double end =
        engine::Time::Now() + Globals::Random(K_EXPRESSION_DURATION_MIN, K_EXPRESSION_DURATION_MAX);
    while (engine::Time::Now() < end && !IsSeenElsewhere()) co_await engine::NextFrame{};
    m_isAnimating = false;
    SetFace(Expression::Normal);
    UpdateFace();
}

// --- Her bubbles ---

void VGDareHud::Open(engine::Object* bubble) {
    constexpr float K_GOAL_DURATION = 5;
    // Ends the delay of an earlier opening. Without this, a bubble opened at 0 and again at 3
    // seconds would close at 5, after 2 seconds instead of 5.
    engine::Tween::StopAll(bubble);
    bubble->SetActive(true);
    UpdateFace();
    engine::Tween::Delay(bubble, K_GOAL_DURATION, [this, bubble] { Close(bubble); });
}
void VGDareHud::Close(engine::Object* bubble) {
    // A delay that is still waiting isn't stopped here. When it fires it just repeats these steps,
    // and Open cancels it before it shows the bubble again.
    bubble->SetActive(false);
    UpdateFace();
}

void VGDareHud::ShowGoalBubble(const std::string& prefabName, int count) {
    if (!Owner()->IsActiveInScene() || Game::InAnEventArea() || !MatchObjectDefinition::Find(prefabName))
        return;
    Open(goalBubble);
    GoalIcon->CreateLayeredObject(prefabName, true);
    UIUtils::SafeSetText(GoalCount, std::to_string(count));
}
void VGDareHud::ShowGenericBubble(const std::string& sprite, const std::string& text,
                                  const std::string& info) {
    if (!Owner()->IsActiveInScene() || Game::InAnEventArea()) return;
    Open(genericBubble);
    GenericIcon->SetSprite(engine::SpriteLibrary::Get(sprite));
    UIUtils::SafeSetText(GenericText, text);
    UIUtils::SafeSetText(GenericInfo, info);
    UIUtils::SafeSetActive(GenericInfo, !info.empty());
}
void VGDareHud::HideGenericBubble() {
    Close(genericBubble);
}
void VGDareHud::OnTapGoalBubble() {
    Close(goalBubble);
}
void VGDareHud::ShowWhatWins() {
    const Level* level = Game::CurrentLevel();
    if (level)
        ShowGoalBubble(level->Data->LevelCompletion_PrefabName, level->Data->LevelCompletion_PrefabAmount);
}

// --- What she notices ---

void VGDareHud::React(GameActionTypeID action, DrawnObject* object, int) {
    constexpr float k_sometimes = 0.3f, k_often = 0.6f;
    // These checks don't exclude each other. A created object that is both a monster and an enemy
    // gets two rolls, so it goes unnoticed with 0.4 * 0.4 = 0.16.
    if (action == GameActionTypeID::Match5Plus) SetExpression(Expression::Excited, k_sometimes);
    if (action == GameActionTypeID::KillZomblins) SetExpression(Expression::Happy, k_sometimes);
    if (action == GameActionTypeID::FogUnloked) SetExpression(Expression::Impressed, k_often);
    if (action == GameActionTypeID::Create && object && object->IsAMonster())
        SetExpression(Expression::Surprised, k_often);
    if (action == GameActionTypeID::Create && object && object->IsAnEnemy())
        SetExpression(Expression::Worried, k_often);
}

// What she was saying is over, too.
void VGDareHud::OnLevelWin(const SystemEvent&) {
    // A running expression needs no call here: Express ends it once the level's state is Complete.
    Close(goalBubble);
    Close(genericBubble);
}

void VGDareHud::SetUpOnCreate() {
    // Not tied to enabling, so actions may arrive while she is inactive; SetExpression drops them.
    GameActionHandler::OnAction() += {this, &VGDareHud::React};
}
void VGDareHud::OnEnabled() {
    SystemEventManager::Instance().Subscribe(SystemEventType::LevelWin, {this, &VGDareHud::OnLevelWin});
    SetFace(Expression::Normal);
    Face->SetActive(false);
}
void VGDareHud::OnDisabled() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::LevelWin, {this, &VGDareHud::OnLevelWin});
    // If Express is cut off before its end, nobody else clears this, and SetExpression would
    // refuse everything from then on.
    m_isAnimating = false;
    goalBubble->SetActive(false);
    genericBubble->SetActive(false);
}

} // namespace game
