#include "presentation/StateAnimation.h"

#include "engine/json/Json.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "tests/GameTest.h"

namespace game {
namespace {

using engine::Object;

class StateAnimationTest : public GameTest {
protected:
    // A badge with the states, each a list of actions.
    StateAnimation* Make(const std::string& states) {
        thing = engine::Template::CreateFrom(engine::ParseJson(R"({"components": {
            "ClipPlayer": {"clips": [{"name": "Shine", "length": 1.2, "curves": {"Glow:scale": [[0, 1], [1.2, 2]]}}]},
            "StateAnimation": {"SimpleStateModels": )" + states +
                                                               R"(}},
            "children": [{"name": "Glow", "components": {"Picture": {}, "CanvasGroup": {}}},
                         {"name": "Ray", "components": {"SpriteRenderer": {}}}]})"),
                                             "badge");
        return thing->Get<StateAnimation>();
    }
    Object* thing = nullptr;
};

TEST_F(StateAnimationTest, PlaysAStateOnceUnlessForced) {
    StateAnimation* badge = Make(R"([
        {"State": "Off", "StateActionModels": [{"SetActive": {"Target": "Glow", "Active": false}}]},
        {"State": "Empty"}])");
    Object* glow = thing->Find("Glow");
    badge->PlayState("Off");
    EXPECT_FALSE(glow->IsActive());
    glow->SetActive(true);
    badge->PlayState("Off");
    badge->PlayState("Empty"); // nothing to do: as if it didn't exist
    badge->PlayState("Nonsense");
    EXPECT_TRUE(glow->IsActive());
    EXPECT_EQ(badge->CurrentState(), "Off");
    badge->PlayState("Off", false, true);
    EXPECT_FALSE(glow->IsActive());

    glow->SetActive(true);
    thing->SetActive(false);
    badge->PlayState("Off", true, true);
    EXPECT_TRUE(glow->IsActive());
}

TEST_F(StateAnimationTest, SetsWhatItsActionsName) {
    StateAnimation* badge = Make(R"([{"State": "Ready", "StateActionModels": [
        {"UpdateCanvasGroup": {"CanvasGroup": "Glow", "Alpha": 0.5, "Interact": true}},
        {"SetGraphicColor": {"Image": "Glow", "SpriteRenderer": "Ray", "Color": "#ff0000"}},
        {"SetRectProperty": {"Targets": ["Glow"], "TransformType": "PositionX", "Value": 30}},
        {"SetRectProperty": {"Targets": ["Glow"], "TransformType": "PositionZ", "Value": 99}},
        {"SetTransformProperty": {"Targets": ["Ray"], "TransformType": "RotationZ", "Value": 45}},
        {"TweenSharedColor": {"Target": ["Ray"], "TargetColor": "#00ff00"}},
        {"SetActive": {"Active": true}}]}])");
    badge->PlayState("Ready");
    const auto* group = thing->Find("Glow")->Get<engine::CanvasGroup>();
    EXPECT_EQ(group->alpha, 0.5f);
    EXPECT_TRUE(group->interactable);
    EXPECT_FALSE(group->blocksTouches);
    EXPECT_EQ(thing->Find("Glow")->Get<engine::Picture>()->GetColor(), engine::Color::Rgb(0xff0000));
    EXPECT_EQ(engine::RectTransform::Of(thing->Find("Glow"))->AnchoredPosition().x, 30);
    EXPECT_EQ(thing->Find("Glow")->LocalPosition().z, 0);
    const auto* ray = thing->Find("Ray")->Get<engine::SpriteRenderer>();
    EXPECT_EQ(ray->Owner()->Rotation().z, 45);
    EXPECT_EQ(ray->material->baseColor, engine::Color::Rgb(0x00ff00));
    EXPECT_EQ(LogText(), "Your Target game object is missing in StateAnimation in badge\n");
}

TEST_F(StateAnimationTest, LastsAsLongAsItsClipOrItsLaterTween) {
    StateAnimation* badge = Make(R"([
        {"State": "Clip", "Duration": 0.5, "StateActionModels": [{"PlayAnimation": {"Clip": "Shine"}}]},
        {"State": "Both", "StateActionModels": [{"PlayAnimation": {"Clip": "Shine"}},
            {"TweenTransform": {"Target": "Ray", "TargetVector": [2, 2, 1], "Duration": 0.3}}]}])");
    EXPECT_FLOAT_EQ(badge->GetStateDuration("Clip"), 1.2f);
    EXPECT_FLOAT_EQ(badge->GetStateDuration("Both"), 0.3f);
    EXPECT_EQ(badge->GetStateDuration("Nonsense"), 0);

    int ended = 0;
    badge->PlayState("Both", false, false, [&] { ++ended; });
    Run(0.2f);
    EXPECT_EQ(ended, 0);
    Run(0.1f);
    EXPECT_EQ(ended, 1);
    EXPECT_EQ(thing->Find("Ray")->LocalScale().x, 2);
    Run(0.9f);
    EXPECT_FLOAT_EQ(thing->Find("Glow")->LocalScale().x, 2);
}

} // namespace
} // namespace game
