#include "engine/anim/Animator.h"
#include "engine/anim/StateSwitch.h"
#include "engine/json/Json.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "tests/GameTest.h"

namespace engine {
namespace {

struct Actor : Component {
    COMPONENT(Actor, Component)
    float glow = 0;
    Color tint;
    std::string look;
    FIELDS(Actor, glow, tint, look)

    std::string heard;
    void DoneOpening() { heard += "open "; }
    void Say(const std::string& word) { heard += word + " "; }
    METHODS(Actor, DoneOpening, Say)
};
REGISTER_COMPONENT(Actor)

class ClipTest : public GameTest {
protected:
    Object* Make(const char* description) { return Template::CreateFrom(ParseJson(description), "thing"); }
};

TEST_F(ClipTest, MovesPlacesAndFieldsAndCallsMethods) {
    Object* thing = Make(R"({"components": {"Actor": {}, "ClipPlayer": {"playOnStart": true, "clips": [{
            "curves": {"Box:position.x": [[0, 10], [0.5, 20]], "Box:scale": [[0, 1], [0.25, 3], [0.5, 1]],
                       "Actor.glow": [[0, 1], [0.5, 3]], "Actor.tint": [[0, "#000000"], [0.5, "#ffffff"]],
                       "Actor.look": [[0, "shut"], [0.25, "wide"]], "Box:active": [[0, false], [0.1, true]],
                       "Gone:position.x": [[0, 1]]},
            "events": [[0.5, "DoneOpening"], [0, "Say", "go"], [0.1, "Unheard"]]}]}},
        "children": [{"name": "Box", "position": [0, 5, 7]}]})");
    auto* actor = thing->Get<Actor>();
    Object* box = thing->Find("Box");
    EXPECT_EQ(box->LocalPosition(), Vec3(10, 5, 7)); // no frame shows it elsewhere
    EXPECT_FALSE(box->IsActive());
    Run(0.25f);
    EXPECT_NEAR(box->LocalPosition().x, 15, 1e-3f);
    EXPECT_NEAR(box->LocalScale().y, 3, 1e-3f);
    EXPECT_NEAR(actor->glow, 2, 1e-3f);
    EXPECT_NEAR(actor->tint.g, 0.5f, 1e-3f);
    EXPECT_EQ(actor->look, "wide");
    EXPECT_TRUE(box->IsActive());
    EXPECT_EQ(actor->heard, "go ");
    Run(0.25f);
    EXPECT_EQ(actor->heard, "go open ");
    EXPECT_EQ(box->LocalPosition(), Vec3(20, 5, 7));
    EXPECT_FALSE(thing->Get<ClipPlayer>()->IsPlaying());
    EXPECT_EQ(LogText(), "Animation Default: \"thing\" has no child \"Gone\"\n");
}

TEST_F(ClipTest, ClipsCanBeParkedBlendedAndMissing) {
    Object* thing = Make(R"({"components": {"ClipPlayer": {"clips": [
        {"name": "Show", "curves": {"position.x": [[0, 0], [1, 100]]}},
        {"name": "Hide", "curves": {"position.x": [[0, 100], [1, 100]]}}]}}})");
    auto* player = thing->Get<ClipPlayer>();
    player->Play("Show");
    player->SetSpeed("Show", 0);
    player->SetTime("Show", 0.5f);
    Run(1);
    EXPECT_NEAR(thing->LocalPosition().x, 50, 1e-3f);
    EXPECT_FLOAT_EQ(player->ShareDone("Show"), 0.5f);
    player->CrossFade("Hide", 0.2f);
    Run(0.1f);
    EXPECT_NEAR(thing->LocalPosition().x, 75, 0.1f);
    Run(0.1f);
    EXPECT_NEAR(thing->LocalPosition().x, 100, 0.1f);
    EXPECT_FALSE(player->IsPlaying("Show"));

    std::string ended;
    player->ended += [&](const std::string& clip) { ended = clip; };
    player->Play("Nowhere"); // whoever waits for its end isn't kept waiting
    Frames();
    EXPECT_EQ(ended, "Nowhere");
}

TEST_F(ClipTest, LoopsCallTheirEventsInEveryPass) {
    Object* thing = Make(R"({"components": {"Actor": {}, "ClipPlayer": {"clips": [
        {"loop": "PingPong", "length": 0.5, "curves": {"rotation": [[0, 0], [0.5, 90]]},
         "events": [[0.1, "Say", "a"], [0.4, "Say", "b"]]}]}}})");
    thing->Get<ClipPlayer>()->Play();
    Run(1.2f);
    EXPECT_EQ(thing->Get<Actor>()->heard, "a b b a a ");
    EXPECT_NEAR(thing->LocalRotation().z, 36, 0.1f);
}

TEST_F(ClipTest, AnAnimatorGoesThroughItsStates) {
    Object* thing = Make(R"({"components": {"Actor": {}, "Animator": {
        "clips": [{"name": "In", "curves": {"scale": [[0, 0], [0.2, 1]]}}, {"name": "Out", "length": 0.2}],
        "start": "Idle", "triggers": {"Play": "In", "Idle/End": "Idle"},
        "states": {"In": {"next": "Rest", "onExit": ["DoneOpening"]}, "Rest": {"clip": "Out"}, "Idle": {"clip": "Out"}}}}})");
    auto* animator = thing->Get<Animator>();
    animator->SetTrigger("End");
    EXPECT_EQ(animator->CurrentState(), "Idle");
    animator->SetTrigger("Play");
    Run(0.25f);
    EXPECT_EQ(animator->CurrentState(), "Rest");
    EXPECT_EQ(thing->Get<Actor>()->heard, "open ");
    EXPECT_EQ(thing->LocalScale().x, 1);
    animator->SetTrigger("Out"); // no such trigger: the clip of that name
    EXPECT_TRUE(animator->IsPlaying("Out"));
}

TEST_F(ClipTest, AStateSwitchShowsOneStateAndKnowsTheEmptyOne) {
    Object* thing = Make(R"({"components": {"StateSwitch": {"start": "Off", "states":
        {"": ["Plain"], "Off": ["Shade"], "On": ["Lamp", "Glow"], "Bright": ["Lamp"]}}},
        "children": [{"name": "Plain"}, {"name": "Shade"}, {"name": "Lamp"}, {"name": "Glow"}]})");
    auto* state = thing->Get<StateSwitch>();
    const auto shown = [&] {
        std::string names;
        for (const auto& child : thing->Children())
            if (child->IsActive()) names += child->Name() + " ";
        return names;
    };
    EXPECT_EQ(shown(), "Shade ");
    state->SetState("On");
    EXPECT_EQ(shown(), "Lamp Glow ");
    state->SetState("Bright");
    EXPECT_EQ(shown(), "Lamp ");
    state->SetState("Nonsense");
    EXPECT_EQ(state->State(), "Bright");
    EXPECT_EQ(LogText(), "\"thing\" has no state \"Nonsense\"\n");
    state->SetState("");
    EXPECT_EQ(shown(), "Plain ");
}

} // namespace
} // namespace engine
