#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "tests/TemporaryFolder.h"

#include <gtest/gtest.h>

namespace engine {
namespace {

std::string s_calls; // what the hooks below did, in order

struct Recorder : Component {
    COMPONENT(Recorder, Component)
    std::string id = "r";
    Ref<Recorder> other;
    Ref<Object> place;
    Color tint;
    Event<> onPress;
    int pressed = 0;
    FIELDS(Recorder, id, other, place, tint, onPress)

    void Press(int n) { pressed += n; }
    METHODS(Recorder, Press)

    void Say(const char* what) { s_calls += id + what + " "; }
    void SetUpOnCreate() override { Say("+"); }
    void OnEnabled() override { Say("on"); }
    void BeginOnFirstFrame() override { Say("1"); }
    void Tick() override { Say("t"); }
    void AfterTick() override { Say("a"); }
    void OnDisabled() override {
        Say("off");
        if (endsWhenOff) Destroy(this);
    }
    bool endsWhenOff = false;
    void OnDestroyed() override { Say("x"); }
};
REGISTER_COMPONENT(Recorder)

struct Quiet : Component {
    COMPONENT(Quiet, Component)
};
REGISTER_COMPONENT(Quiet)

std::string Calls() {
    return std::exchange(s_calls, "");
}

TEST(Object, HooksRunInTheOrderOfALife) {
    Recorder* recorder = Object::Create("a")->Add<Recorder>();
    EXPECT_EQ(Calls(), "r+ ron ");
    Frame::Step();
    EXPECT_EQ(Calls(), "r1 rt ra ");
    recorder->SetEnabled(false);
    Frame::Step();
    EXPECT_EQ(Calls(), "roff ");
    recorder->Owner()->SetActive(false);
    recorder->SetEnabled(true);
    Frame::Step();
    EXPECT_EQ(Calls(), "");
    recorder->Owner()->SetActive(true);
    Destroy(recorder->Owner());
    EXPECT_EQ(Calls(), "ron roff ");
    Frame::Step();
    EXPECT_EQ(Calls(), "rx ");
}

TEST(Object, AComponentEndsOnceAlsoWhenItsOwnHookDestroysItAgain) {
    Recorder* recorder = Object::Create("a")->Add<Recorder>();
    recorder->endsWhenOff = true;
    Calls();
    Destroy(recorder);
    Frame::Step();
    EXPECT_EQ(Calls(), "roff rx ");
}

TEST(Object, AnInactiveObjectWakesWithItsFirstActivation) {
    Object* object = Object::Create("a");
    object->SetActive(false);
    object->Add<Recorder>();
    Frame::Step();
    EXPECT_EQ(Calls(), "");
    object->SetActive(true);
    EXPECT_EQ(Calls(), "r+ ron ");
}

TEST(Ref, ReadsAsNoneOnceDestroyedAndThrowsAfterTheFrame) {
    Object* parent = Object::Create("parent");
    parent->SetLocalPosition({5, 0, 0});
    const Ref<Recorder> ref = Object::Create("child", parent)->Add<Recorder>();
    const Ref<Object> object = ref->Owner();
    Destroy(parent);
    EXPECT_FALSE(ref);
    EXPECT_EQ(ref.Get(), nullptr);
    EXPECT_EQ(ref->id, "r"); // readable until the end of the frame
    EXPECT_EQ(object->Position().x, 5);
    Frame::Step();
    EXPECT_THROW(ref->Say("late"), NullReference);
}

TEST(Ref, ALateCallbackStillFindsItsReceiver) {
    Recorder* recorder = Object::Create("a")->Add<Recorder>();
    const Delegate<void(int)> paid(recorder, &Recorder::Press);
    DestroyNow(recorder->Owner());
    paid(3);
    EXPECT_EQ(recorder->pressed, 3);
    EXPECT_FALSE(recorder->Owner()->IsActiveInScene());
}

TEST(Object, DestroyedChildrenLeaveTheTreeAtOnce) {
    Object* parent = Object::Create("parent");
    Object::Create("old", parent)->Add<Recorder>();
    parent->DestroyChildren();
    EXPECT_TRUE(parent->Children().empty()); // so that new ones can take their place
    Object::Create("new", parent);
    Calls();
    Frame::Step();
    EXPECT_EQ(Calls(), "rx ");
    EXPECT_EQ(parent->Children().size(), 1u);
}

TEST(Object, KeepsItsWorldPlaceUnderANewParent) {
    Object* parent = Object::Create("parent");
    parent->SetLocalPosition({10, 0, 1});
    parent->SetLocalScale(2);
    parent->SetLocalRotation({0, 0, 90});
    Object* child = Object::Create("child");
    child->SetLocalPosition({3, 4, 5});
    child->SetParent(parent);
    EXPECT_LT(Distance(child->Position(), Vec3{3, 4, 5}), 1e-4f);
    EXPECT_FLOAT_EQ(child->LocalScale().x, 0.5f);
    parent->SetLocalPosition({0, 0, 1});
    EXPECT_LT(Distance(child->Position(), Vec3{-7, 4, 5}), 1e-4f);
    EXPECT_THROW(parent->SetParent(child), InvalidOperation);
}

Routine Inner() {
    s_calls += "in ";
    co_await NextFrame{};
    s_calls += "out ";
}
Routine Outer() {
    s_calls += "start ";
    co_await Seconds{0.5f};
    s_calls += "half ";
    co_await NextFrame{};
    s_calls += "next ";
    co_await Inner();
    s_calls += "end ";
}

TEST(Routine, GoesOnOnExactlyTheFramesItWaitsFor) {
    Quiet* owner = Object::Create("a")->Add<Quiet>();
    owner->StartRoutine(Outer());
    owner->SetEnabled(false); // doesn't stop it
    EXPECT_EQ(Calls(), "start ");
    for (int i = 0; i < 29; ++i) Frame::Step();
    EXPECT_EQ(Calls(), "");
    Frame::Step();
    EXPECT_EQ(Calls(), "half ");
    Frame::Step();
    EXPECT_EQ(Calls(), "next in ");
    Frame::Step();
    EXPECT_EQ(Calls(), "out end ");
}

TEST(Routine, EndsWithItsObjectAndWhenThatIsDeactivated) {
    Quiet* a = Object::Create("a")->Add<Quiet>();
    Quiet* b = Object::Create("b")->Add<Quiet>();
    const RoutineHandle first = a->StartRoutine(Outer()), second = b->StartRoutine(Outer());
    a->Owner()->SetActive(false);
    EXPECT_FALSE(first.IsRunning());
    Destroy(b->Owner());
    EXPECT_FALSE(second.IsRunning());
}

Routine Fails() {
    co_await NextFrame{};
    throw InvalidOperation("broken");
}
Routine Catches() {
    try {
        co_await Fails();
    } catch (const InvalidOperation&) {
        s_calls += "caught ";
    }
}
TEST(Routine, AnErrorReachesTheRoutineThatWaits) {
    Routines::StartPersistent(Catches());
    Frame::Step();
    EXPECT_EQ(Calls(), "caught ");
}

TEST(Template, FillsFieldsReferencesAndHandlersBeforeTheFirstHook) {
    Template::Define("Inner", TemplateJson::parse(R"({"components": {"Recorder": {"id": "inner"}},
        "children": [{"name": "Deep"}]})"));
    Template::Define("Outer", TemplateJson::parse(R"({
        "components": {"Recorder": {"id": "top", "other": "Box/Okay", "place": "Box/Okay/Deep", "tint": "#ff0000"}},
        "children": [{"name": "Box", "position": [1, 2], "children": [
            {"template": "Inner", "name": "Okay",
             "components": {"Recorder": {"onPress": ["Recorder.Press", 4], "nonsense": 1}}}]}]})"));
    std::string logged;
    Log::AddListener([&](const Log::Entry& entry) { logged += entry.message; });
    auto* top = Template::Create("Outer")->Get<Recorder>();
    ASSERT_TRUE(top->other && top->place);
    EXPECT_EQ(top->other->id, "inner");
    EXPECT_EQ(top->place->Position(), Vec3(1, 2));
    EXPECT_EQ(top->tint, (Color{1, 0, 0, 1}));
    top->other->onPress();
    EXPECT_EQ(top->pressed, 4);
    EXPECT_NE(logged.find("Recorder.nonsense"), std::string::npos);
    EXPECT_EQ(Calls(), "top+ topon inner+ inneron ");
    EXPECT_EQ(Template::Create("Nowhere"), nullptr);
}

TEST(Template, AFaultIsReportedWithItsFileAndLine) {
    const TemporaryFolder folder;
    Files::Write(folder.Path() / "Some.templates.json", R"({
  "First": { "components": { "Recorder": { "id": "a: {\"}" } } },
  "Second": { "components": { "Quiet": {},
                              "Recorder": { "id": "b",
                                            "tint": "blue" } } }
})");
    Files::Write(folder.Path() / "Broken.json", "{\n\n  \"name\": }");
    Template::AddFolder(folder.Path());
    std::string logged;
    Log::AddListener([&](const Log::Entry& entry) { logged += entry.message + "\n"; });
    EXPECT_EQ(Template::Create("Second")->Get<Recorder>()->id, "b");
    EXPECT_NE(Template::Create("Broken"), nullptr); // empty, but there
    EXPECT_NE(logged.find("Some.templates.json:5: \"Second\", Recorder.tint"), std::string::npos) << logged;
    EXPECT_NE(logged.find("Broken.json:3"), std::string::npos) << logged;
    Scene::Load("Broken");
    EXPECT_THROW(Frame::Step(), FormatError) << "a place can't be empty";
}

TEST(Scene, LoadingReplacesAllButTheKept) {
    Template::Define("Level", TemplateJson::parse(R"({"children": [{"name": "Board"}]})"));
    const Ref<Object> kept = Object::Create("Game", Object::Create("old"));
    const Ref<Object> old = kept->Parent();
    Scene::KeepAcrossLoads(kept);
    Scene::Load("Level");
    EXPECT_TRUE(old);
    Frame::Step();
    EXPECT_FALSE(old);
    EXPECT_TRUE(kept);
    EXPECT_NE(Scene::Find("Board"), nullptr);
}

} // namespace
} // namespace engine
