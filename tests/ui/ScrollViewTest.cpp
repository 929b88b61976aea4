/*
 * Scrolls lists of numbered rows and checks that the views show the numbers of the elements they
 * stand for. ScrollViewTest creates a list from the widget template and gives it the Row template,
 * whose NumberView turns NumberData into text. A long list has far fewer views than elements and
 * reuses them while it scrolls, so the tests compare data, text and place.
 */
#include "tests/GameTest.h"
#include "tests/ui/ListFixture.h"

#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "ui/UIPanelManager.h"
#include "ui/UIUtils.h"

using namespace game;
using engine::Vec2;

namespace {

class NumberView : public VGScrollViewElement {
    COMPONENT(NumberView, VGScrollViewElement)
public:
    engine::Ref<engine::Label> Text;
    FIELDS(NumberView, Text)
    static inline int made = 0;

    // Needs NumberData in the list; Fill puts in nothing else.
    int Number() const { return DataAs<NumberData>()->number; }
    bool CheckForViewportVisibility() const override { return true; }
    void Render() override { UIUtils::SafeSetText(Text, std::to_string(Number())); }
};
REGISTER_COMPONENT(NumberView)

class ScrollViewTest : public GameTest {
protected:
    ScrollViewTest() {
        engine::Template::Define("Row", nlohmann::ordered_json::parse(R"({
            "template": "widgets/ListRow", "components": { "NumberView": { "Text": "Text" } } })"));
        UIPanelManager::CreateIfNotExists();
        engine::Object* root = UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal);
        list = engine::Template::Create("widgets/VGScrollView", root)->Get<VGScrollView>();
        // Counts the views that the list makes; the long list test allows fewer than 40 for 500
        // elements.
        list->Initialize("Row", [](VGScrollViewElement&) { ++NumberView::made; });
    }
    int First() const { // that the player sees whole
        for (VGScrollViewElement* view : list->GetVisibleElements())
            if (view->VisibilityState() == ViewportVisibility::FullyInViewport)
                return static_cast<NumberView*>(view)->Number();
        // Not a number that Fill gives, so it can't be taken for an element.
        return -1;
    }
    engine::Ref<VGScrollView> list;
};

} // namespace

TEST_F(ScrollViewTest, AFewViewsServeALongListFromEndToEnd) {
    Fill(*list, 500);
    Frames(2);
    Picture("list.png");
    EXPECT_EQ(First(), 0);
    const Vec2 middle = PlaceOf("VGScrollView");
    int before = 0;
    // At most 1000 drags, so a list that never reaches its end fails the check below instead of
    // hanging.
    for (int i = 0; i < 1000 && !list->IsAtEnd(0.01f); ++i) {
        Drag(middle, middle + Vec2{0, 140}, 0.07f);
        EXPECT_GE(First(), before) << "what is seen must not jump back";
        before = First();
        // A reused view must carry the text of its new element, not of the one it showed before.
        for (VGScrollViewElement* view : list->GetVisibleElements())
            EXPECT_EQ(view->Get<NumberView>()->Text->Text(),
                      std::to_string(static_cast<NumberView*>(view)->Number()));
    }
    Run(1);
    EXPECT_EQ(static_cast<NumberView*>(list->GetVisibleElements().back())->Number(), 499);
    EXPECT_LT(NumberView::made, 40);

    list->LerpToStart(0.5f);
    Run(1);
    EXPECT_EQ(First(), 0);
}

TEST_F(ScrollViewTest, APlaceIsFoundAgainInAListMadeAnew) {
    Fill(*list, 200);
    Frames();
    // A new object with the same number: the list has to find its element through Equals.
    list->GoToElement(std::make_shared<NumberData>(90));
    Frames(2);
    EXPECT_EQ(First(), 90);
    list->GoToElement(std::make_shared<NumberData>(92), 0.3f);
    Run(0.5f);
    EXPECT_EQ(First(), 92);

    const auto place = list->SaveScrollPosition();
    list->Clear();
    Fill(*list, 200);
    Frames(2);
    EXPECT_EQ(First(), 0);
    EXPECT_TRUE(list->LoadScrollPosition(place, true));
    Frames(2);
    EXPECT_EQ(First(), 92);

    // The elements now end at 49, so the saved 92 can't be found.
    list->Clear();
    Fill(*list, 50);
    EXPECT_FALSE(list->LoadScrollPosition(place, true)) << "its elements are gone";
}

TEST_F(ScrollViewTest, GridsKeepTheirLines) {
    engine::Object* content = list->Get<engine::ScrollView>()->content->Owner();
    // The old content goes at once, before a grid takes its place under the same View and as the
    // ScrollView's content.
    engine::DestroyNow(content);
    engine::Object* view = list->Owner()->Find("View");
    content = engine::Template::CreateFrom(nlohmann::ordered_json::parse(R"({ "components": {
        "RectTransform": { "anchors": "StretchTop", "size": [0, 0] }, "ContentSizeFitter": {},
        "GridLayout": { "cell": [100, 80], "constraint": "FixedColumnCount", "constraintCount": 3 } } })"),
                                           "Grid", view);
    list->Get<engine::ScrollView>()->content = engine::RectTransform::Of(content);
    Fill(*list, 100);
    Frames();
    for (const int wanted : {50, 7, 98}) {
        list->GoToElement(std::make_shared<NumberData>(wanted));
        Frames(90);
        bool isSeen = false;
        for (VGScrollViewElement* cell : list->GetVisibleElements()) {
            const int number = static_cast<NumberView*>(cell)->Number();
            const float column = cell->Owner()->LocalPosition().x / 100;
            // Cells are 100 wide and the middle column lies at 0: 50 % 3 is 2, which gives column
            // 1, at x = 100.
            EXPECT_NEAR(column, number % 3 - 1, 0.01f) << number;
            isSeen |= number == wanted && cell->VisibilityState() == ViewportVisibility::FullyInViewport;
        }
        EXPECT_TRUE(isSeen) << wanted;
    }
}

TEST_F(ScrollViewTest, ACellBesideTheListIsSeen) {
    engine::Object* pinned =
        engine::Template::Create("Row", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    Frames(2);
    EXPECT_EQ(pinned->Get<NumberView>()->VisibilityState(), ViewportVisibility::FullyInViewport);
}
