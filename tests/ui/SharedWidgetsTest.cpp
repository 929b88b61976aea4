/*
 * Places the shared widgets on two pictures in their different states and checks looks and texts
 * that can be read back. The fixture makes one canvas with a paper card at the back; Add puts a
 * widget from its template at a screen place, and Cell, Task and ShowDayButton fill in the usual
 * parts. The tests arrange the widgets, take the picture, and then check, since some checks change
 * what is shown. States are chosen through named children or a StateSwitch, so those names must
 * match the templates.
 */
#include "engine/draw/SpriteLibrary.h"
#include "tests/data/WalletFixture.h"
#include "ui/hud/HudButton.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Slider.h"
#include "tests/board/objects/ShippedKinds.h"
#include "ui/UIUtils.h"
#include "ui/widgets/EmptyNote.h"
#include "ui/widgets/MilestoneBurst.h"
#include "ui/widgets/PlayerRow.h"
#include "ui/widgets/PriceTag.h"
#include "ui/widgets/TimeLeft.h"

namespace game {
namespace {

using engine::Object;

// The pieces that all features put their screens together from, on one picture in all their states.
class SharedWidgetsTest : public WalletFixture {
protected:
    SharedWidgetsTest() {
        // Comes before any icon is made, as Put names kinds that must be known by then.
        LoadShippedKinds();
        m_canvas = Object::Create("Canvas")->Add<engine::Canvas>()->Owner();
        Add("Card", {640, 360}, "Paper");
        // Larger than the 1280 x 720 screen by 10 on each side, so no edge of the paper shows.
        engine::RectTransform::Of(m_canvas->Find("Paper"))->SetSize({1300, 740});
    }
    // In pixels from the upper left, by its middle.
    Object* Add(const std::string& widget, Vec2 place, const std::string& name = "") {
        Object* made = engine::Template::Create("widgets/" + widget, m_canvas);
        if (!name.empty()) made->SetName(name);
        auto* rect = engine::RectTransform::Of(made);
        rect->SetAnchors(engine::AnchorPreset::MiddleCenter);
        rect->SetPivot({0.5f, 0.5f});
        // Anchored positions count from the middle with y upwards: {80, 90} becomes {-560, 270}.
        rect->SetAnchoredPosition({place.x - 640, 360 - place.y});
        return made;
    }
    static void Write(Object* in, const std::string& text) {
        in->GetInChildren<engine::Label>(true)->SetText(text);
    }
    static void Put(Object* in, const std::string& kind) {
        in->GetInChildren<Component_UGUI_DrawnObjectIcon>(true)->CreateLayeredObject(kind, true);
    }
    Object* Cell(float x, const char* look, const char* kind = "Dragon_Water_0") {
        Object* cell = Add("RewardCell", {x, 90}, std::string("Cell") + look);
        // An empty kind leaves the cell without an icon.
        if (*kind) Put(cell, kind);
        // The look names a child and also the cell: "Gold" switches on the child Gold in the cell
        // named CellGold.
        UIUtils::SafeSetActive(cell->Find(look), true);
        return cell;
    }
    Object* Task(Vec2 place, const char* end, float share) {
        Object* row = Add("TaskRow", place, std::string("Task") + end);
        Put(row, "Green_Tree_3");
        row->Find("Words")->Get<engine::Label>()->SetText("Merge <b>trees</b>");
        row->Find("Bar")->Get<engine::Slider>()->SetValue(share);
        // The same share drives bar and text: 0.4 of five gives "2 / 5".
        row->Find("Bar/Text")->Get<engine::Label>()->SetText(std::to_string(int(share * 5)) + " / 5");
        row->Find("End")->Get<engine::StateSwitch>()->SetState(end);
        return row;
    }
    void ShowDayButton(float x, const char* plate, const char* icon, const char* text, bool isLive,
                       int count) {
        Object* button = Add("DayButton", {x, 640});
        button->Get<engine::Picture>()->sprite = engine::SpriteLibrary::Get(plate);
        button->Find("Icon")->Get<engine::Picture>()->sprite = engine::SpriteLibrary::Get(icon);
        Write(button->Find("Caption"), text);
        // The caption's plate depends on isLive, the button's own on the name given.
        button->Find("Caption")->Get<engine::Picture>()->sprite = HudCaption::Plate(isLive);
        engine::Template::Create("widgets/Badge", button)->Get<engine::Badge>()->SetCount(count);
    }

private:
    Object* m_canvas;
};

TEST_F(SharedWidgetsTest, ShowTheirStates) {
    Cell(80, "");
    Write(Cell(210, "Next")->Find("Count"), "x2");
    Cell(340, "Claim");
    Cell(470, "Taken");
    Cell(600, "Gold", "Dragon_Violet_0");
    Cell(730, "Lock", "Dragon_Violet_0");
    Cell(860, "Better", "Dragon_Water_0");
    Cell(990, "Hidden", "");

    Object* track = Add("Track", {300, 210});
    // Markers sit 112 apart, starting at 70: 70, 182, 294 and 406, with the numbers 3 to 6.
    for (int i = 0; i < 4; ++i) {
        Object* marker = engine::Template::Create("widgets/TrackMarker", track->Find("Markers"));
        marker->SetName("Marker" + std::to_string(i));
        Write(marker, std::to_string(i + 3));
        engine::RectTransform::Of(marker)->SetAnchoredPosition({70.f + 112.f * float(i), 0});
    }
    engine::Template::Create("widgets/TrackStar", track->Find("Markers"))->SetName("Star");
    // At 0.45 the bar has passed Marker1 but not Marker2, which the looks checked below depend on.
    track->Get<engine::Slider>()->SetValue(0.45f);
    Object* full = Add("Bar", {760, 210}, "Full");
    full->Get<engine::Slider>()->SetValue(1);
    Write(full, "60 / 60");
    Object* need = Add("NeedBar", {1090, 210});
    need->Get<engine::Slider>()->SetValue(0.7f);
    Write(need, "50 / 70");

    Task({240, 320}, "Nothing", 0.4f);
    // The badge sits under the Give state, so it is reached through the row that Task returns.
    Task({690, 320}, "Give", 0.2f)->Find("End/Give/Badge")->Get<engine::Badge>()->SetCount(3);
    Task({240, 430}, "Done", 1);
    Task({690, 430}, "Nothing", 0.6f)->Find("Hint")->Get<engine::Badge>()->SetText("!");

    // Two days, six hours and a minute, of which "2d 6h" is shown: the minute is left out.
    Add("TimeLeft", {1000, 300}, "Runs")
        ->Get<TimeLeft>()
        ->Show([] { return 2 * 86400 + 6 * 3600 + 60.; }, true);
    Add("TimeLeft", {1160, 300}, "Waits")->Get<TimeLeft>()->Show([] { return 4 * 3600.; }, false);
    Add("TimeLeft", {1000, 350}, "Late")->Get<TimeLeft>()->Show([] { return 12 * 60.; }, true);

    // With 500 emblems, 350 can be paid and 1200 can't. One of the premium currency doesn't cover
    // 120, yet that tag must show CanAfford.
    Set(CurrencyID::Emblems, 500, 1000);
    Set(CurrencyID::Premium, 1, 1000);
    Add("PriceTag", {1010, 420}, "Cheap")->Get<PriceTag>()->Show(CurrencyID::Emblems, 350);
    Add("PriceTag", {1180, 420}, "Dear")->Get<PriceTag>()->Show(CurrencyID::Emblems, 1200);
    Add("PriceTag", {1010, 480}, "Gems")->Get<PriceTag>()->Show(CurrencyID::Premium, 120);
    Add("PriceTag", {1180, 480}, "Free")->Get<PriceTag>()->Show(CurrencyID::Premium, 0);

    ShowDayButton(640, "ui_round_violet", "icon_season", "12 / 20", false, 0);
    ShowDayButton(750, "ui_round_violet", "icon_season", "Claim", true, 1);
    ShowDayButton(860, "ui_round_red", "icon_event", "2d 6h", true, 0);
    ShowDayButton(970, "ui_round_blue", "icon_victory_chests", "45m", false, 6);
    Write(Add("StateLine", {260, 530}), "Making a copy ...");
    Object* ring = Add("CountdownRing", {1100, 620});
    Write(ring, "6");
    ring->Find("Ring")->Get<engine::Picture>()->fillAmount = 0.6f;
    Write(Add("CornerMark", {1200, 620}), "-30%");
    Write(Add("Flag", {1200, 560}), "New!");

    std::vector<Object*> bursts;
    for (int i = 0; i < 4; ++i) {
        bursts.push_back(Add("RewardCell", {80.f + 130 * float(i), 640}, "Burst" + std::to_string(i)));
        Put(bursts.back(), "Dragon_Crimson_0");
    }
    // Each pass starts one burst and then waits, so at the picture they have run for 0.85, 0.55,
    // 0.3 and 0.1 seconds: four moments side by side.
    for (const float seconds : {0.3f, 0.25f, 0.2f, 0.1f}) { // the first is the furthest
        PlayMilestoneBurst(*bursts.front());
        bursts.erase(bursts.begin());
        Run(seconds);
    }
    Picture("shared_widgets.png");

    const auto lookOf = [&](const char* marker) {
        return track->Find(std::string("Markers/") + marker)->Get<engine::StateSwitch>()->State();
    };
    EXPECT_EQ(lookOf("Marker1"), "Reached");
    EXPECT_EQ(lookOf("Marker2"), "Next");
    EXPECT_EQ(lookOf("Marker3"), "Ahead");
    EXPECT_EQ(lookOf("Star"), "Ahead");
    track->Get<engine::Slider>()->SetValue(1);
    // Gives the track a frame to pass the new value on to its markers.
    Frames();
    EXPECT_EQ(lookOf("Star"), "Reached") << "at the very end";
    EXPECT_EQ(TextOf("Runs"), "2d 6h");
    EXPECT_TRUE(IsSeen("Late/Look/Late"));
    EXPECT_TRUE(IsSeen("Dear/Look/CannotAfford"));
    EXPECT_TRUE(IsSeen("Gems/Look/CanAfford")) << "they can be bought";
    // By then the first burst is over, and what it leaves behind is the Taken mark.
    Run(1);
    EXPECT_TRUE(IsSeen("Burst0/Taken"));
}

// Those of shops, and of screens with other players.
TEST_F(SharedWidgetsTest, ShowGoodsAndPlayers) {
    // Here line is a state of the cell's Line switch and also the name of the child that holds the
    // text.
    const struct {
        const char *line, *text;
    } cells[]{{"Price", "350"},
              {"Locked", "12 / 20"},
              {"Unlock", "Unlock"},
              {"SoldOut", "Sold out"},
              {"Money", "$4.99"}};
    // Steps of 225 put the five cells at 130, 355, 580, 805 and 1030.
    float x = 130;
    for (const auto& [line, text] : cells) {
        Object* cell = Add("ShopCell", {x, 150}, std::string("Cell") + line);
        Put(cell, "Dragon_Leaf_0");
        cell->Find("Name")->Get<engine::Label>()->SetText("Leaf Egg");
        cell->Find("Line")->Get<engine::StateSwitch>()->SetState(line);
        Write(cell->Find(std::string("Line/") + line), text);
        // The rays are on for Unlock and off for the other four.
        UIUtils::SafeSetActive(cell->Find("Recess/Rays"), line == std::string("Unlock"));
        x += 225;
    }
    Write(engine::Template::Create("widgets/Flag", Add("ShopTab", {1160, 340}, "Tab")), "New!");

    // One very long name and one in Cyrillic letters. The first letter then tells the two apart,
    // for place and picture.
    for (const char* name : {"Maximiliana von Sonnenschein und Sternenglanz", "Юлия"}) {
        Object* row = Add("PlayerRow", {400, name[0] == 'M' ? 340.f : 440.f}, name);
        row->Get<PlayerRow>()->Show(name, name[0] == 'M' ? "Profile_picture_4" : "../../etc/passwd", 5120,
                                    61);
        Object* visit = engine::Template::Create("widgets/ButtonBlue", row->Find("End"));
        engine::RectTransform::Of(visit)->SetSize({130, 60});
        Write(visit, "Visit");
    }
    // The plain portrait sets x back to 830, and the others follow in steps of 90: 920, 1010 and
    // 1100.
    for (const char* mark : {"", "Crown", "Online", "Highlight"})
        UIUtils::SafeSetActive(Add("Portrait", {x = mark[0] ? x + 90 : 830, 440})->Find(mark), true);
    Object* note = Add("EmptyNote", {220, 600});
    bool wentOn = false;
    // The pair holds the button's text and its action; the press at the end must set wentOn.
    note->Get<EmptyNote>()->Show("Friends/Inbox_Empty", {"My friends", [&] { wentOn = true; }});
    Object* option = Add("OptionCard", {640, 600});
    option->Find("Name")->Get<engine::Label>()->SetText("Language");
    option->Find("Value")->Get<engine::Label>()->SetText("English");
    Write(Add("SideTab", {920, 600}), "Chat");
    Frames(2);
    Picture("goods_and_players.png");
    // The canvas is private to the fixture, so a new card is added just to reach it as the card's
    // parent. The picture is taken by then, so the card doesn't appear in it.
    const engine::TextLayout& name = Add("Card", {0, 0})
                                         ->Parent()
                                         ->Find("Maximiliana von Sonnenschein und Sternenglanz/Name")
                                         ->Get<engine::Label>()
                                         ->GetLayout();
    // Compares the width that the text takes with the width of its box.
    EXPECT_LE(name.Size().x, name.Box().x) << "a name stays in its row";
    EXPECT_EQ(TextOf("Stats/Power"), "5,120");
    EXPECT_EQ(TextOf("EmptyNote/Speech"), "No mail today. Send a gift first!");
    Press("EmptyNote/Button");
    EXPECT_TRUE(wentOn);
}

} // namespace
} // namespace game
