/*
 * Tests effects that fly, float, snow, shine and vanish, mostly by letting game time pass and
 * looking at the scene. Many tests define a small template in JSON and then get it from the pool
 * or the template itself, so they depend on no effect of the real game. Times are given in seconds
 * with Run() or in frames with Frames(), and the expected numbers follow from the configured
 * delays and lifetimes.
 */
#include "presentation/FloatingText.h"
#include "presentation/effects/Component_VFX.h"
#include "presentation/effects/CriticalMassRemoval.h"
#include "presentation/effects/EffectHelpers.h"
#include "presentation/effects/FXFactory.h"
#include "presentation/effects/SnowGlobe.h"

#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/json/Json.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/VGGradient.h"
#include "tests/GameTest.h"
#include "ui/GuiManager.h"
#include "ui/UIPanelManager.h"

#include <gmock/gmock.h>

namespace game {
namespace {

using engine::Object;
using engine::Vec3;

struct EffectsTest : GameTest {
    static void Define(const std::string& name, const std::string& json) {
        engine::Template::Define(name, engine::ParseJson(json));
    }
    // The order is that in which the scene finds them, so comparisons of several texts must not
    // rely on it.
    static std::vector<std::string> Texts() {
        std::vector<std::string> texts;
        for (const auto* text : engine::Scene::FindAll<engine::TextRenderer>()) texts.push_back(text->text);
        return texts;
    }
};

TEST_F(EffectsTest, OneFromThePoolIsUsedAgain) {
    Define("Spark", R"({"components": {"FXPoolObject": {}}})");
    FXPoolObject* first = FXPool::Request("Spark", {1, 2, 0});
    ASSERT_TRUE(first);
    std::vector<std::int64_t> ended;
    first->Init(nullptr);
    // The 7 is the caller's own number. It comes back with the callback, which tells him which
    // effect has ended.
    first->AddCompleteCallback(7, [&](std::int64_t uid, FXPoolObject&) { ended.push_back(uid); });
    first->Expire();
    // An expired effect stays for about two seconds: it is still active after 1.9 and gone after
    // 2.1.
    Run(1.9f);
    EXPECT_TRUE(first->Owner()->IsActive()) << "what it leaves behind may still be seen";
    Run(0.2f);
    EXPECT_FALSE(first->Owner()->IsActive());
    EXPECT_THAT(ended, testing::ElementsAre(7));
    // The first has been put to sleep and is given out again, at the new place. The request after
    // this one comes while it is busy and must get another.
    EXPECT_EQ(FXPool::Request("Spark", {3, 4, 0}), first);
    EXPECT_EQ(first->Owner()->Position(), (Vec3{3, 4, 0}));
    EXPECT_NE(FXPool::Request("Spark", {}), first);
    // A name without a template gives null, not an exception.
    EXPECT_FALSE(FXPool::Request("Unknown", {}));
}

TEST_F(EffectsTest, FlyToTheirTargetWhereverTheySetOff) {
    Define("Straight", R"({"components": {"Component_VFX": {}}})");
    Define("Sideways", R"({"components": {"Component_SideVFX": {"_leftInitialAngle": [100, 170],
        "_rightInitialAngle": [10, 80]}}})");
    Define("Floating", R"({"components": {"Component_Floaty_VFX": {"_rightInitialAngle": [10, 80],
        "_leftInitialAngle": [100, 170]}}})");
    Object* target = Object::Create("Target");
    target->SetPosition({9, 5, 0});
    const FXConfig config{.MoveY = 1, .Duration = 2};
    const struct {
        const char* kind;
        // The effect must still be flying after the first time and must have arrived by the
        // second, both counted from Init().
        float least, most; // seconds
    } cases[] = {{"Straight", 0.1f, 1.5f}, {"Sideways", 0.1f, 2}, {"Floating", 2, 4}};
    for (const auto& [kind, least, most] : cases) {
        FXPoolObject* effect = FXPool::Request(kind, {});
        bool hasArrived = false;
        // All set off from the origin, more than ten units from the target, so ending within one
        // unit of it means a real flight.
        effect->Init(&config, {target}, [&](std::int64_t, FXPoolObject& arrived) {
            hasArrived = true;
            EXPECT_LT(Distance(arrived.Owner()->Position().XY(), {9, 5}), 1) << kind;
        });
        Run(least);
        EXPECT_FALSE(hasArrived) << kind;
        Run(most - least);
        EXPECT_TRUE(hasArrived) << kind;
    }
}

TEST_F(EffectsTest, EndByThemselvesAndFollowTheInterface) {
    UIPanelManager::CreateIfNotExists();
    Object* root = UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal);
    Object* widget = engine::Template::CreateFrom(
        engine::ParseJson(R"({"position": [100, 50], "components": {"RectTransform": {}}})"), "Widget", root);
    Object* spark = Object::Create("Spark");
    spark->SetPosition({0, 0, 3});
    spark->Add<Component_FollowUITarget>()->Target = widget;
    spark->Add<Component_AutoKillTimer>()->SecondsLeftToLive = 1;
    // Turns empty when the object is destroyed, where the plain pointer would dangle.
    const engine::Ref<Object> alive = spark;
    Run(0.5f);
    const Vec3 place = GuiManager::GetUIParticleWorldSpacePositionOfGUI(widget);
    // Only x and y follow the widget. The 3 in z is the spark's own and must survive.
    EXPECT_EQ(spark->Position(), (Vec3{place.x, place.y, 3}));
    // That makes 1.5 seconds in all, past the single one the timer allows.
    Run(1);
    EXPECT_FALSE(alive);
}

TEST_F(EffectsTest, ASequencePlaysWithItsDelaysAndTrails) {
    const FXConfig points{.FloatingTextPrefabName = "FloatingTextPro_Points",
                          .Message = "POINTS",
                          .Delay = 0.5f,
                          .NumTrails = 3,
                          .TrailsInterval = 0.2f};
    // Nothing can be returned yet, because the delay puts off even the first text.
    EXPECT_FALSE(FXFactory::PlayFXSequence({points}, {}, EventScoreResult{.score = 30}).text)
        << "it comes later";
    std::vector<int> frames;
    for (int frame = 1; frame < 70; ++frame) {
        Frames(1);
        // Notes the frame in which a text is added. Two in the same frame would be noted once, and
        // the count below would fail.
        if (Texts().size() > frames.size()) frames.push_back(frame);
    }
    ASSERT_EQ(frames.size(), 3u);
    // At 60 frames a second, the delay of 0.5 seconds is 30 frames and the interval of 0.2 is 12,
    // so the texts come near frames 30, 42 and 54. The loop runs to 69 and sees them all.
    for (int i = 0; i < 3; ++i) EXPECT_NEAR(frames[std::size_t(i)], 30 + 12 * i, 2);
    // The score takes the place of the message: one text shows the 30, the other two only a plus.
    EXPECT_THAT(Texts(), testing::UnorderedElementsAre("+30", "+", "+"));
}

TEST_F(EffectsTest, AnEventsPointsChooseTheEffect) {
    const SwitchConfig merges{.SwitchType = SwitchType::ItemLevel,
                              .MinRange = 5,
                              .MaxRange = 7,
                              .ScoreTypes = {EventScoreType::Merge5Goal}};
    const auto fits = [&](EventScoreType type, int level) {
        return merges.IsMatch({.scoreType = type, .itemLevel = level});
    };
    // The upper end of the range belongs to it: 7 fits and 8 doesn't. Level 6 lies inside, but
    // there the type is wrong.
    EXPECT_TRUE(fits(EventScoreType::Merge5Goal, 7));
    EXPECT_FALSE(fits(EventScoreType::Merge5Goal, 8));
    EXPECT_FALSE(fits(EventScoreType::Merge3Goal, 6));
}

TEST_F(EffectsTest, TextsGrowWithTheirNumberAndEndByThemselves) {
    FloatingText::CreateBonusPointsText("Much", 525000, {});
    FloatingText* kept = FloatingText::Create("Kept", "FloatingTextPro_Points", {}, {.lifetime = 1});
    // Keeps the text when its second is over. The callback still comes at that moment, and only
    // once.
    kept->DontDestroyOnDeath();
    int ended = 0;
    kept->AddCompleteCallback(1, [&](std::int64_t, FXPoolObject&) { ++ended; });
    Run(0.6f);
    const auto* much = engine::Scene::FindFirst<FloatingText>();
    ASSERT_TRUE(much);
    EXPECT_FLOAT_EQ(much->Owner()->LocalScale().x, 3);
    Run(1.6f);
    EXPECT_THAT(Texts(), testing::ElementsAre("Kept"));
    EXPECT_EQ(ended, 1);
    // Now it has to go, although it was told to stay at the end of its lifetime.
    kept->Expire();
    Run(0.3f);
    EXPECT_THAT(Texts(), testing::IsEmpty());
}

TEST_F(EffectsTest, TextsAtTheEdgeOfTheScreenAreSeenWhole) {
    Object* camera = Object::Create("Camera");
    camera->SetTag("MainCamera");
    camera->Add<engine::Camera>();
    // The ratios from 0 to 1 span the whole screen, which gives its edges in world units.
    const engine::Rect view = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 0, 1, 1);
    // So close to the corner, a text of this length would reach over both edges unless it is moved
    // inwards. Tilt and growth make it need even more room.
    const engine::Vec3 corner{view.Right() - 0.1f, view.Top() - 0.1f};
    const FloatingText* text =
        FloatingText::Create("Two at once!", "FloatingTextPro_Chain1", corner, {.tilt = 22, .growTo = 1.2f});
    Run(1.8f);
    const engine::Bounds seen = text->Owner()->GetInChildren<engine::TextRenderer>()->WorldBounds();
    EXPECT_LE(seen.max.x, view.Right() + 0.01f);
    EXPECT_LE(seen.max.y, view.Top() + 0.01f);
}

TEST_F(EffectsTest, ManyDecorationsOfAKindGo) {
    const struct {
        const char* kind;
        int afterSixteen, afterSeventeen;
    } cases[] = {{"MiscParticles", 0, 0}, {"ChestParticles", 16, 16}};
    for (const auto& [kind, afterSixteen, afterSeventeen] : cases) {
        Define("Decoration", R"({"components": {"CriticalMassRemoval": {"m_objectToRemoveForOptimization": "",
            "m_removalType": ")" +
                                 std::string(kind) + R"("}}})");
        Object* board = Object::Create("Board");
        // Adds to what is already there, so the three calls reach 15, 16 and 17 pieces if nothing
        // is removed. The frames give the removal time to happen.
        const auto count = [&](int more) {
            for (int i = 0; i < more; ++i) engine::Template::Create("Decoration", board);
            Frames(2);
            return int(board->Children().size());
        };
        EXPECT_EQ(count(15), 15) << kind;
        EXPECT_EQ(count(1), afterSixteen) << kind;
        EXPECT_EQ(count(1), afterSeventeen) << kind;
    }
}

TEST_F(EffectsTest, SnowStaysInItsGlobeAndIsStirredUpByMoving) {
    Define(
        "Globe",
        R"({"components": {"SnowGlobeSnowSystem": {"m_sideMarker_left": "Left", "m_sideMarker_right": "Right"}},
        "children": [{"name": "Left", "position": [-3, 0]}, {"name": "Right", "position": [3, 0]},
                     {"name": "Flake", "components": {"SnowGlobeSnowParticle": {}}}]})");
    Object* globe = engine::Template::Create("Globe");
    const auto* snow = globe->Get<SnowGlobeSnowSystem>();
    std::string shaken;
    for (int frame = 0; frame < 60; ++frame) {
        // Three moves in a row, in frames 10 to 12. Frames 9 to 13 are noted, so the single x in
        // the middle of the five stands for frame 11.
        if (frame >= 10 && frame < 13) globe->SetPosition(globe->Position() + Vec3{0.1f, 0, 0});
        Frames(1);
        if (frame >= 9 && frame < 14) shaken += snow->WasShaken() ? 'x' : '.';
        // Measured from the globe's own middle, so its moving doesn't count. The markers at -3 and
        // 3 set the limit.
        EXPECT_LT(globe->Find("Flake")->LocalPosition().XY().Length(), 3);
    }
    EXPECT_EQ(shaken, "..x..") << "not twice in a row";
}

TEST_F(EffectsTest, AGradientMultipliesColoursAndKeepsStepsSharp) {
    Object* picture = Object::Create("Picture");
    auto* gradient = picture->Add<engine::VGGradient>();
    // The square is pure red, so the red found at a corner is exactly the factor the gradient has
    // multiplied it by.
    const auto colorAt = [&](Vec2 place) {
        engine::Geometry shape;
        shape.AddQuad(engine::Rect{0, 0, 100, 100}, {}, {1, 0, 0, 1});
        gradient->ModifyMesh(shape);
        float red = -1;
        for (const engine::Vertex& vertex : shape.vertices)
            if (Distance(vertex.position, place) < 0.1f) red = vertex.color.r;
        return red; // -1: no corner lies there
    };
    EXPECT_FLOAT_EQ(colorAt({0, 0}), 0);
    EXPECT_FLOAT_EQ(colorAt({100, 0}), 1);
    gradient->zoom = 2;
    // Twice as large around its middle, the gradient shows only its part from 0.25 to 0.75, and
    // the left edge gets the 0.25.
    EXPECT_FLOAT_EQ(colorAt({0, 0}), 0.25f);
    gradient->zoom = 1;
    gradient->type = engine::VGGradient::Type::Vertical;
    EXPECT_FLOAT_EQ(colorAt({0, 100}), 0) << "from the top";
    gradient->keys.insert(gradient->keys.begin() + 1, {0.25f, {1, 1, 1, 1}});
    // Counted from the top, the key at 0.25 lies at height 75. The square has no corner there by
    // itself, so one must have been cut in for the step to stay sharp.
    EXPECT_FLOAT_EQ(colorAt({100, 75}), 1);
    gradient->modifyVertices = false;
    // Without new vertices the square has only its four corners, and nothing lies at that height.
    EXPECT_FLOAT_EQ(colorAt({100, 75}), -1);

    engine::Geometry letter;
    letter.AddQuad(engine::Rect{40, 90, 10, 10}, {}, {1, 0, 0, 1});
    gradient->ModifyMesh(letter, {0, 0, 100, 100});
    // The area passed in counts, not the letter's own. Its lower edge at 90 is 0.1 from the top,
    // and on the way from black at 0 to white at 0.25 that is 0.1 / 0.25 = 0.4.
    EXPECT_FLOAT_EQ(letter.vertices.front().color.r, 0.4f) << "it is one letter of a text";
}

} // namespace
} // namespace game
