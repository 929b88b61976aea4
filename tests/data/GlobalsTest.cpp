#include "data/Globals.h"

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "tests/GameTest.h"
#include "texts/Localization.h"

#include <gmock/gmock.h>

using engine::Object;
using engine::SpriteRenderer;
using engine::Vec3;
using testing::ElementsAre;

namespace game {
namespace {

struct GlobalsTest : GameTest {
    // Three sprites, one of them on an inactive object.
    static Object* Sprites(std::vector<int> orders) {
        Object* root = Object::Create("root");
        for (const int order : orders)
            Object::Create("sprite", root)->Add<SpriteRenderer>()->sortingOrder = order;
        root->Children().back()->SetActive(false);
        return root;
    }
    static std::vector<int> Orders(const Object& root) {
        std::vector<int> orders;
        for (const SpriteRenderer* sprite : root.GetAllInChildren<SpriteRenderer>(true))
            orders.push_back(sprite->sortingOrder);
        return orders;
    }
};

TEST_F(GlobalsTest, Texts) {
    EXPECT_EQ(Localization::Number(-1234567), "-1,234,567");
    EXPECT_EQ(Globals::TruncateFloatString(59.8765f, 1), "59.8");
    EXPECT_EQ(Globals::TruncateFloatString(60, 1), "60.0");
}

TEST_F(GlobalsTest, SortingOrdersAreMovedOrBecomeDepths) {
    Object* root = Sprites({-2, 0, 3});
    Globals::SetSortingLayerOnAll(*root, "HUD", SortOrderTransferTypeID::RemapTo1AsMinimum);
    EXPECT_THAT(Orders(*root), ElementsAre(1, 3, 6));
    Globals::SetSortingLayerOnAll(*root, "HUD", SortOrderTransferTypeID::RemapTo1AsMinimum);
    EXPECT_THAT(Orders(*root), ElementsAre(1, 3, 6));
    Globals::SetSortingLayerOnAll(*root, "HUD", SortOrderTransferTypeID::CollapseToZ);
    EXPECT_THAT(Orders(*root), ElementsAre(0, 0, 0));
    EXPECT_EQ(root->Children()[2]->Position().z, -3);
}

TEST_F(GlobalsTest, FireworksAndDelayedActionsEndWithTheScene) {
    engine::Template::Define("Here", nlohmann::ordered_json::object());
    engine::Template::Define("FireworksFX", nlohmann::ordered_json::object());
    const auto fireworks = [] {
        int count = 0;
        for (const Object* root : engine::Scene::Roots()) count += root->Name() == "FireworksFX";
        return count;
    };
    engine::Scene::Load("Here");
    Frames(2);
    Globals::PlayFireworks(3);
    EXPECT_EQ(fireworks(), 1);
    Run(1);
    EXPECT_EQ(fireworks(), 3);

    std::string done;
    Globals::PlayFireworks(3);
    Globals::WaitThenDo(0.5f, [&] { done += "aborted "; }, true);
    Globals::WaitThenDo(0.5f, [&] { done += "done "; }, false);
    engine::Scene::Load("Here"); // another place may have the same name
    Run(2);
    EXPECT_EQ(fireworks(), 0);
    EXPECT_EQ(done, "done ");
}

} // namespace
} // namespace game
