#include "engine/base/Log.h"
#include "engine/draw/Font.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Button.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/DefaultWidgets.h"
#include "engine/ui/Label.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/Slider.h"
#include "engine/ui/Toggle.h"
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
    Frames(2);
    Picture("popup.png");

    EXPECT_EQ(TextOf("Message"), "Three eggs alike hatch a dragon.");
    Press("Okay");
    EXPECT_EQ(TextOf("Message"), "Hello!");
    Press("BT_Close");
    EXPECT_FALSE(IsSeen("Greeting"));
}
