#include "engine/draw/Screen.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/input/Input.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/LayoutGroup.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/WidgetTouches.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/DefaultWidgets.h"
#include "engine/ui/widgets/DropDown.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Slider.h"
#include "engine/ui/widgets/Toggle.h"
#include "tests/GameTest.h"

using namespace engine;

namespace {

// Three of its fields and one of its methods aren't in its template.
class GreetingPopup final : public Component, public FramedView {
    COMPONENT(GreetingPopup, Component)
public:
    Ref<Label> title, message, wish;
    Ref<Slider> progress;
    Ref<Toggle> often;
    FIELDS(GreetingPopup, title, message, wish, progress, often)

    void BeginOnFirstFrame() override {
        title->SetText("A new friend!");
        message->SetText("Three eggs alike hatch a dragon.");
        wish->SetText("Take good care of it.");
        progress->SetValue(0.6f);
    }
    void Answer() { message->SetText("Hello!"); }
    void BT_Close() { Destroy(Owner()); }
    METHODS(GreetingPopup, Answer, BT_Close)
};
REGISTER_COMPONENT(GreetingPopup)

class WidgetTest : public GameTest {
protected:
    WidgetTest() {
        Object* object = Object::Create("Canvas");
        canvas = object->Add<Canvas>();
    }
    Ref<Canvas> canvas;
};

} // namespace

TEST_F(WidgetTest, APopupWorksFromATemplateThatNamesHalfOfIt) {
    Template::Define("Greeting", nlohmann::ordered_json::parse(R"({
        "components": { "RectTransform": { "anchors": "Stretch", "size": [0, 0] },
                        "GreetingPopup": { "message": "Frame/Body/Message" } },
        "children": [ { "template": "widgets/DialogFrame", "name": "Frame",
            "at": { "Body": { "active": true, "children": [ { "template": "widgets/Label", "name": "Message" } ] },
                    "Buttons": { "active": true, "children": [ { "template": "widgets/Button", "name": "Okay",
                        "components": { "Button": { "text": "Hello", "clicked": "GreetingPopup.Answer" } } } ] } } } ] })"));
    Template::Create("Greeting", canvas->Owner());
    Run(0.5f); // it opens
    Picture("popup.png");

    EXPECT_EQ(TextOf("Message"), "Three eggs alike hatch a dragon.");
    Press("Okay");
    EXPECT_EQ(TextOf("Message"), "Hello!");
    Press("BT_Close");
    EXPECT_FALSE(IsSeen("Greeting"));
}

TEST_F(WidgetTest, CornersStayOnTheScreenWhateverItsShape) {
    Template::CreateFrom(
        {{"position", {-20, -10}},
         {"components", {{"RectTransform", {{"anchors", "TopRight"}, {"size", {200, 50}}}}}}},
        "Corner", canvas->Owner());
    struct {
        int width, height;
        Vec2 middle;
    } const cases[]{{1280, 720, {1160, 685}},
                    {1920, 1080, {1740, 1027.5f}},
                    {720, 1280, {600, 1245}},
                    {1024, 768, {928, 740}}};
    for (const auto& [width, height, middle] : cases) {
        Screen::SetSize(width, height);
        Frames();
        EXPECT_NEAR(PlaceOf("Corner").x, middle.x, 0.1f) << width << " x " << height;
        EXPECT_NEAR(PlaceOf("Corner").y, middle.y, 0.1f) << width << " x " << height;
    }
}

TEST_F(WidgetTest, TabLeadsThroughTheFieldsRoundAndRound) {
    Object* column = Template::Create("widgets/Column", canvas->Owner());
    std::vector<InputField*> fields;
    for (int i = 0; i < 4; ++i)
        fields.push_back(Template::Create("widgets/InputField", column)->Get<InputField>());
    fields[1]->interactable = false;
    fields[2]->SetText("old");
    fields[3]->Owner()->SetActive(false);
    Frames(2);
    fields[0]->Focus();
    InputEvents::Text("a");
    PressKey(Key::Tab);
    Type("b");
    InputEvents::KeyDown({.key = Key::Tab, .shift = true});
    Frames();
    EXPECT_EQ(InputField::Focused(), fields[0]);
    EXPECT_EQ(fields[0]->Text(), "a");
    EXPECT_EQ(fields[2]->Text(), "b") << "what stood there is replaced";
}

TEST_F(WidgetTest, ThePlayerTypesChoosesAndSwitches) {
    Object* column = Template::Create("widgets/Column", canvas->Owner());
    auto* name = Template::Create("widgets/InputField", column)->Get<InputField>();
    name->characterLimit = 5;
    name->validator = [](const std::string&, int, char32_t letter) { return letter == '!' ? U'\0' : letter; };
    auto* language = Template::Create("widgets/DropDown", column)->Get<DropDown>();
    language->options = {"English", "Deutsch", "Français"};
    language->SetValue(0);
    auto* volume = Template::Create("widgets/SliderWithKnob", column)->Get<Slider>();
    Object* tabs = Template::Create("widgets/Row", column);
    tabs->Add<ToggleGroup>();
    auto* left = Template::Create("widgets/Toggle", tabs)->Get<Toggle>();
    auto* right = Template::Create("widgets/Toggle", tabs)->Get<Toggle>();
    left->Owner()->SetName("Left");
    right->Owner()->SetName("Right");
    Frames(2);

    Press("InputField");
    InputEvents::Text("Ab!ödefg");
    Frames();
    PressKey(Key::Backspace);
    EXPECT_EQ(name->Text(), "Aböd");
    InputEvents::Compose("かな"); // an input method: Return is its own until it has written
    Frames();
    PressKey(Key::Return);
    EXPECT_EQ(name->label->Text(), "Abödかな");
    EXPECT_EQ(name->Text(), "Aböd");
    Picture("composing.png");
    InputEvents::Compose("");
    InputEvents::Text("仮名");
    Frames();
    EXPECT_EQ(name->Text(), "Aböd仮");
    InputEvents::KeyDown({Key::Escape}); // only leaves the field
    Frames();
    EXPECT_FALSE(InputField::Focused());
    InputEvents::KeyUp(Key::Escape);
    Frames();
    EXPECT_FALSE(Input::WentBack());
    Press("DropDown");
    Run(0.3f);
    Picture("widgets.png");
    EXPECT_FALSE(InputField::Focused());
    Press("Français");
    EXPECT_EQ(language->Value(), 2);
    EXPECT_EQ(TextOf("DropDown"), "Français");
    Press("DropDown");
    Press("DropDown"); // what lies beside the list isn't pressed by the tap that closes it
    EXPECT_FALSE(language->IsOpen());

    const Vec2 middle = PlaceOf("SliderWithKnob");
    Drag(middle, middle + Vec2{1000, 0});
    EXPECT_EQ(volume->Value(), 1);
    Press("Left");
    Press("Right");
    Press("Right");
    EXPECT_FALSE(left->IsOn());
    EXPECT_TRUE(right->IsOn());
}

TEST_F(WidgetTest, ALongTextStaysInItsFieldAndTheClipboardCanBePasted) {
    auto* field = Template::Create("widgets/InputField", canvas->Owner())->Get<InputField>();
    const auto caretOffset = [&] { return PlaceOf("Caret").x - PlaceOf("InputField").x; };
    Frames(2);
    Press("InputField");
    Type("One line of a good fifty letters, too long for this.");
    Frames();
    EXPECT_LT(caretOffset(), 170);
    EXPECT_GT(caretOffset(), 140);
    PressKey(Key::Home);
    EXPECT_LT(caretOffset(), -140);

    InputField::SetClipboard([] { return std::string("AB\n12"); });
    field->SetText("");
    InputEvents::KeyDown({.key = Key::V, .control = true});
    Frames();
    EXPECT_EQ(field->Text(), "AB 12") << "it has one line";

    field->Unfocus();
    field->Offer("Camp #4711");
    Press("InputField");
    Type("My own");
    EXPECT_EQ(field->Text(), "My own");
    field->Unfocus();
    Press("InputField");
    PressKey(Key::End);
    Type("!");
    EXPECT_EQ(field->Text(), "My own!") << "what he wrote himself stays";

    const auto selectAll = [&] {
        InputEvents::KeyDown({.key = Key::A, .control = true});
        Frames();
    };
    selectAll();
    Type("new");
    Frames();
    EXPECT_EQ(field->Text(), "new");
    selectAll();
    PressKey(Key::End);
    PressKey(Key::Backspace);
    EXPECT_EQ(field->Text(), "ne");
}

TEST_F(WidgetTest, AFieldOfSeveralLinesWrapsAndScrolls) {
    Template::Define(
        "Letter",
        {{"template", "widgets/InputField"},
         {"components", {{"RectTransform", {{"size", {360, 140}}}}, {"InputField", {{"multiline", true}}}}}});
    auto* field = Template::Create("Letter", canvas->Owner())->Get<InputField>();
    Frames(2);
    Press("Letter");
    Type("Dear friend,");
    PressKey(Key::Return);
    Type("my dragons found eight eggs this morning, and");
    Frames();
    Picture("letter.png");
    const float third = PlaceOf("Caret").y;
    EXPECT_EQ(field->Text(), "Dear friend,\nmy dragons found eight eggs this morning, and");
    PressKey(Key::Up);
    PressKey(Key::Up);
    EXPECT_GT(PlaceOf("Caret").y, third + 40);
    Type("X");
    EXPECT_EQ(field->Text().find('X') < 13, true) << field->Text();
    PressKey(Key::End);
    for (int i = 0; i < 6; ++i) PressKey(Key::Return);
    EXPECT_GT(PlaceOf("Caret").y, PlaceOf("Letter").y - 70) << "the last line is seen";
}

TEST_F(WidgetTest, LongLabelsAndManyButtonsFitTheirPlaces) {
    Template::Define("Question", nlohmann::ordered_json::parse(R"({ "template": "widgets/DialogFrame",
        "components": { "ContentSizeFitter": { "maxWidth": 640 } }, "at": { "Buttons": { "active": true } } })"));
    Object* dialog = Template::Create("Question", canvas->Owner());
    for (int i = 0; i < 5; ++i) {
        auto* button = Template::Create("widgets/Button", dialog->Find("Buttons"))->Get<Button>();
        button->Owner()->SetName("Button" + std::to_string(i));
        button->SetText("Alle Hinweise erneut anzeigen");
    }
    Frames(2);
    Picture("buttons.png");
    const Rect frame = RectTransform::Of(dialog)->WorldArea();
    for (int i = 0; i < 5; ++i) {
        const Object* button = dialog->Find("Buttons/Button" + std::to_string(i));
        const Rect area = RectTransform::Of(button)->WorldArea();
        EXPECT_TRUE(area.x >= frame.x && area.Right() <= frame.Right() && area.y >= frame.y) << i;
        const TextLayout& label = button->GetInChildren<Label>()->GetLayout();
        EXPECT_LE(label.Size().x, label.Box().x) << i;
    }
}

TEST_F(WidgetTest, AGreyButtonTellsWhyItDoesNothing) {
    auto* button = Template::Create("widgets/Button", canvas->Owner())->Get<Button>();
    int told = 0;
    button->clicked += [&] { ++told; };
    button->SetGrey(true);
    Frames(2);
    EXPECT_EQ(button->plate->shownInstead, button->disabledSprite);
    Press("Button");
    EXPECT_EQ(told, 1);
    button->SetGrey(false);
    EXPECT_FALSE(button->plate->shownInstead);
}

TEST_F(WidgetTest, AGridOfSoManyRowsIsFilledColumnByColumn) {
    auto* grid = Object::Create("Grid", canvas->Owner())->Add<GridLayout>();
    grid->constraint = GridConstraint::FixedRowCount;
    grid->constraintCount = 2;
    for (int i = 0; i < 6; ++i)
        Object::Create("Cell" + std::to_string(i), grid->Owner())->Add<RectTransform>();
    Frames(2);
    EXPECT_EQ(PlaceOf("Cell0").x, PlaceOf("Cell1").x);
    EXPECT_LT(PlaceOf("Cell1").x, PlaceOf("Cell2").x);
}

namespace {

class CountedGraphic final : public Graphic {
    COMPONENT(CountedGraphic, Graphic)
public:
    static inline int drawn = 0;
    void Draw(Painter&) override { ++drawn; }
};
REGISTER_COMPONENT(CountedGraphic)

} // namespace

TEST_F(WidgetTest, RowsThatNobodySeesAreNotDrawn) {
    auto* list = Template::Create("widgets/ListView", canvas->Owner())->Get<ListView>();
    list->SetCount(200);
    for (int i = 0; i < list->Count(); ++i) list->Row(i)->Add<CountedGraphic>();
    Frames(2);
    Picture("list_top.png");
    EXPECT_GT(CountedGraphic::drawn, 2);
    EXPECT_LT(CountedGraphic::drawn, 30);
    list->Get<ScrollView>()->SetPosition({0, 0});
    Frames(2);
    CountedGraphic::drawn = 0;
    Picture("list_end.png");
    EXPECT_GT(CountedGraphic::drawn, 2) << "the last rows are seen now";

    auto& layout = *list->Get<ScrollView>()->content->Get<LayoutGroup>();
    for (const float room : {20'000.0f, 0.0f}) { // above the rows
        layout.padding.top = room;
        Run(1);
        CountedGraphic::drawn = 0;
        Picture("list_far.png");
        EXPECT_EQ(CountedGraphic::drawn > 0, room == 0) << "what is laid out anew comes back";
    }
}

TEST_F(WidgetTest, AListIsDraggedWithoutPressingItsRows) {
    Object* object = Template::Create("widgets/ListView", canvas->Owner());
    auto* scroll = object->Get<ScrollView>();
    auto* list = object->Get<ListView>();
    list->SetCount(30);
    int pressed = 0;
    for (int i = 0; i < list->Count(); ++i) {
        list->RowAs<Label>(i)->SetText("Row " + std::to_string(i));
        list->Row(i)->SetName("Row " + std::to_string(i));
        list->Row(i)->Add<Button>()->clicked += [&pressed, i] { pressed = i; };
    }
    Frames();
    const Vec2 middle = PlaceOf("ListView");
    Drag(middle, middle + Vec2{0, 120}, 0.1f);
    const float released = scroll->Position().y;
    EXPECT_LT(released, 1);
    Run(0.2f);
    EXPECT_LT(scroll->Position().y, released - 0.02f) << "it glides on";
    Tap(middle);
    const float stopped = scroll->Position().y;
    Run(0.2f);
    EXPECT_EQ(scroll->Position().y, stopped);
    EXPECT_EQ(pressed, 0);

    Drag(middle, middle - Vec2{0, 3000}, 0.2f); // far beyond the top
    Run(1.5f);
    EXPECT_NEAR(scroll->Position().y, 1, 0.001f);
    Press("Row 2");
    EXPECT_EQ(pressed, 2);
    EXPECT_NE(WidgetTouches::At(middle - Vec2{0, 200}), list->Row(6))
        << "what the mask hides can't be touched";
}

TEST_F(WidgetTest, SpritesDrawAmongTheWidgetsAroundThem) {
    const auto square = [&](const char* name, Color color, float x) {
        auto* picture = Object::Create(name, canvas->Owner())->Add<engine::Picture>();
        picture->sprite = Sprite::From(std::make_shared<Texture>(Image(4, 4, color)));
        picture->GetRect().SetAnchoredPosition({x, 0});
        return picture->Owner();
    };
    square("Back", {1, 0, 0}, 0);
    Object* icon = Object::Create("Icon", canvas->Owner());
    auto* renderer = icon->Add<SpriteRenderer>();
    renderer->sprite = Sprite::From(std::make_shared<Texture>(Image(4, 4, {0, 1, 0})), 4);
    renderer->sortingOrder = 7; // counts for nothing inside a canvas
    icon->SetLocalScale(200);
    square("Front", {0, 0, 1}, 50);
    Frames();

    const auto surface = Surface::Offscreen(Screen::Width(), Screen::Height());
    surface->DrawScene();
    const Image picture = surface->Read();
    EXPECT_EQ(picture.ColorAt(620, 360), (Color{0, 1, 0}));
    EXPECT_EQ(picture.ColorAt(680, 360), (Color{0, 0, 1}));
}
