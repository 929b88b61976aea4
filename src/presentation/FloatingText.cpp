/*
 * Shows short texts that grow, drift to a resting place, stay a while and shrink away. Create
 * works out where a text may rest: inside the view, off its subject and clear of the texts listed
 * in s_restingTexts, where it then enters its own place. Begin starts the growth and the
 * countdown, which OnUpdate runs down, with a flight to a target at the end if FlyTo was called.
 * CreateOverUGUI does the same over a widget, without looking for room. The functions further down
 * only choose wording, template and motion for each occasion.
 */
#include "presentation/FloatingText.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "engine/draw/Camera.h"
#include "engine/draw/Renderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/text/TextRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/hud/HudFrame.h"

#include <fmt/format.h>

#include <algorithm>
#include <cmath>
#include <numbers>
#include <unordered_map>

namespace game {

using engine::Object;
using engine::Rect;
using engine::Tween;
using engine::Vec2;
using engine::Vec3;

REGISTER_COMPONENT(FloatingText)

struct RestingText {
    engine::Ref<Object> text;
    Rect place;
};
// Holds the place where each text will come to rest, not where it is now, so a new text also
// avoids those still on their way. Entries of destroyed texts linger until FindRoomFor drops them,
// so other readers have to check the reference.
static std::vector<RestingText> s_restingTexts;

// Above those that already rest there, so that all can be read; below them where that would leave the view.
static Rect FindRoomFor(const Rect& wanted, float topOfView) {
    constexpr float k_gap = 0.01f; // or rounding lets them touch
    std::erase_if(s_restingTexts, [](const RestingText& other) { return !other.text; });
    const auto pile = [&](bool goesUp) {
        Rect place = wanted;
        const auto findCovered = [&] {
            return std::ranges::find_if(
                s_restingTexts, [&](const RestingText& other) { return other.place.Intersects(place); });
        };
        // Moves past one text at a time and looks again, as the new place may cover another. It
        // goes in one direction only, so it comes to an end. Upwards the other's top is taken as
        // it is; downwards the height is subtracted, and rounding could bring an overlap back
        // without the gap.
        for (auto other = findCovered(); other != s_restingTexts.end(); other = findCovered())
            place.y = goesUp ? other->place.Top() : other->place.y - place.height - k_gap;
        return place;
    };
    const Rect above = pile(true);
    return above.Top() <= topOfView ? above : pile(false);
}

// What the buttons leave free.
static Rect FreeView() {
    const engine::Padding taken = HudFrame::FreeField();
    const Vec2 screen = engine::Screen::Size();
    // Turns the margins into shares of the screen: on one 1000 wide, 100 taken at the right puts
    // the right edge at 0.9.
    return GuiManager::GetWorldSpaceRectOfScreenByRatio(taken.left / screen.x, taken.bottom / screen.y,
                                                        1 - taken.right / screen.x, 1 - taken.top / screen.y);
}

// A narrow screen would cut what belongs to something at its edge. Numbers are short and may lie beside a
// button, words would go on below it; the wallet above hides both. What is out of sight stays there.
static Rect PlaceInView(Rect place, Vec2 speaker, bool isWords) {
    constexpr float k_short = 0.2f; // of the width
    const Rect screen = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 0, 1, 1);
    if (!screen.Contains(speaker)) return place;
    // On a screen 10 units wide, "+5" at 1.5 units may lie beside a button, while a number 2.5
    // units wide has to keep to the free part, as words do.
    const Rect free = FreeView(), view = isWords || place.width > screen.width * k_short ? free : screen;
    // The inner max keeps the upper limit from falling below the lower, which std::clamp doesn't
    // allow. A text wider than the view starts at its left edge.
    place.x = std::clamp(place.x, view.x, std::max(view.x, view.Right() - place.width));
    place.y = std::min(place.y, free.Top() - place.height);
    return place;
}

static Rect AreaOf(const DrawnObject& object) {
    const engine::Bounds picture = object.DrawnBounds();
    return {picture.min.x, picture.min.y, picture.Size().x, picture.Size().y};
}

// By the edge of the screen or by a button.
static bool IsCut(const Rect& place) {
    constexpr int k_points = 8; // no button fits between two
    const Rect screen{0, 0, engine::Screen::Size().x, engine::Screen::Size().y};
    for (int i = 0; i <= k_points; ++i)
        for (const float y : {place.y, place.Top()}) {
            const float x = place.x + place.width * float(i) / k_points;
            const Vec2 pixel = CameraManager::Camera()->WorldToScreen({x, y, 0});
            if (!screen.Contains(pixel) || InputManager::IsScreenPosOverUgui(pixel)) return true;
        }
    return false;
}

// What belongs to something in a top row was moved over it. Above, where no button is, or around it, there is
// a place that hides fewer others.
static Rect LeaveInSight(const DrawnObject& subject, const Rect& words, float above) {
    const Rect picture = AreaOf(subject);
    if (!words.Intersects(picture)) return words;
    // The four candidates are above, left, right and below. The one that hides the fewest objects
    // is taken, and among equals the first, so their order is also the order of preference. If the
    // screen's edge or a button cuts them all, the words stay where they were.
    std::vector<Rect> places(4, words);
    places[0].y = above;
    places[1].x = picture.x - words.width;
    places[2].x = picture.Right();
    places[3].y = picture.y - words.height;
    std::erase_if(places, IsCut);
    const auto countHidden = [](const Rect& place) {
        return std::ranges::count_if(DrawnObject::All(), [&](const DrawnObject* object) {
            // Things that can't be selected may be covered, so they don't count as hidden.
            const bool isCloud = !object->Definition || !object->Definition->Selectable;
            return !isCloud && AreaOf(*object).Intersects(place);
        });
    };
    return places.empty() ? words : std::ranges::min(places, {}, countHidden);
}

// The text's own place doesn't count against it, so a text that already rests can ask whether it
// may move.
bool FloatingText::IsFree(const Rect& place, const Object& words) {
    return std::ranges::none_of(s_restingTexts, [&](const RestingText& other) {
        return other.text && other.text != &words && other.place.Intersects(place);
    });
}
// Gives up the old place first, so the text doesn't block itself; without a new place it no longer
// keeps others away.
void FloatingText::LeaveFree(Object& words, std::optional<Rect> place) {
    std::erase_if(s_restingTexts, [&](const RestingText& other) { return other.text == &words; });
    if (place) s_restingTexts.push_back({&words, *place});
}

// The upright box around a tilted one: 2 by 1 at 30 degrees needs about 2.23 by 1.87. Tilting left
// or right takes the same room. The tilt has to stay below 90 degrees, where the cosine turns
// negative.
static Vec2 SizeOfTilted(Vec2 size, float degrees) {
    constexpr float k_radians = std::numbers::pi_v<float> / 180;
    const float cos = std::cos(degrees * k_radians), sin = std::abs(std::sin(degrees * k_radians));
    return {size.x * cos + size.y * sin, size.x * sin + size.y * cos};
}

static constexpr float k_fadeOverSeconds = 0.15f;

// Takes over a freshly made object. If there is none, or it has no text renderer, the failure is
// reported and nullptr returned, so whoever creates a text has to check.
FloatingText* FloatingText::CreateWith(const std::string& text, Object* object, const std::string& prefab) {
    auto* renderer = object ? object->GetInChildren<engine::TextRenderer>() : nullptr;
    if (!renderer) {
        GuiManager::ErrorMessage("Could not show the floating text \"" + text + "\" with " + prefab);
        Destroy(object);
        return nullptr;
    }
    renderer->text = text;
    return object->Add<FloatingText>();
}

void FloatingText::Begin(const Motion& motion) {
    // The fade is part of the lifetime, which must therefore be longer than the fade: OnUpdate
    // does nothing for a text that starts with no time left.
    m_secondsLeft = motion.lifetime - k_fadeOverSeconds;
    // Has to be read before the next line sets the scale to zero.
    const Vec2 grown = Owner()->LocalScale().XY() * motion.growTo;
    Owner()->SetLocalScale({0, 0, 1});
    Tween::ScaleTo(Owner(), grown, 0.5f);
    Init(nullptr);
}

static float Tilt(Object& text, const FloatingText::Motion& motion) {
    // Returned as well as applied, so that Create can reserve room for the same angle.
    const float degrees = Globals::Random(-motion.tilt, motion.tilt);
    text.SetLocalRotation({0, 0, degrees});
    return degrees;
}
static float DriftOf(const FloatingText::Motion& motion) {
    return motion.driftsEitherWay ? Globals::Random(-motion.drift, motion.drift) : motion.drift;
}

static constexpr float k_unitsPerWorldUnit = 128; // text of the world is drawn for that

float FloatingText::GrowthToBeRead(const engine::TextRenderer& text, float leastSize, float growTo) {
    const CameraManager* camera = CameraManager::Instance();
    if (!camera) return 1;
    // A size on the player's screen, turned into world units at the present zoom.
    const float least = camera->ScreenLengthToWorldLength(GuiManager::GuiPixelsToScreenPixels(leastSize));
    // Counts the growth still to come: for a least size of 0.45 units, a style size of 32 and
    // growTo 1.2, it is 57.6 / 38.4 = 1.5. The width of the free view limits that, and may even
    // shrink a long text below its usual size.
    return std::min(std::max(1.f, least * k_unitsPerWorldUnit / (text.style.size * growTo)),
                    FreeView().width / (text.WorldBounds().Size().x * growTo));
}

FloatingText* FloatingText::Create(const std::string& text, const std::string& prefab, Vec3 position,
                                   const Motion& motion) {
    constexpr float k_leastSize = 24;
    FloatingText* floating = CreateWith(text, engine::Template::CreateAt(prefab, position), prefab);
    if (!floating) return nullptr;
    Object* object = floating->Owner();
    const auto& renderer = *object->GetInChildren<engine::TextRenderer>();
    // Enlarged before it is measured, so that the room reserved below fits what will be seen.
    object->SetLocalScale(object->LocalScale() * GrowthToBeRead(renderer, k_leastSize, motion.growTo));
    const Vec2 size = renderer.WorldBounds().Size().XY();
    object->SetPosition(position + Vec3(0, size.y / 2));
    const Vec2 rest = object->Position().XY() + Vec2{DriftOf(motion), motion.rise};
    constexpr Vec2 k_gap{0.12f, 0}; // "+1" beside "+20" would read as one number
    // The size was measured upright and at its present scale, so growth and tilt are each added
    // once here. Measuring after the tilt would count it twice.
    const Vec2 room = SizeOfTilted(size * motion.growTo, Tilt(*object, motion)) + k_gap;
    const Rect wanted{rest.x - room.x / 2, rest.y - room.y / 2, room.x, room.y};
    // A leading '+' marks a number, which may lie beside a button if it is short; everything else
    // is treated as words.
    Rect free = PlaceInView(wanted, position.XY(), !text.starts_with('+'));
    if (motion.about) free = LeaveInSight(*motion.about, free, wanted.y);
    const Rect place = FindRoomFor(free, FreeView().Top());
    if (place != wanted) // its way would cross others or the edge
        object->SetPosition(Vec3(place.Center(), position.z));
    // Entered at once, so that the next text, even in the same frame, finds this place taken.
    s_restingTexts.push_back({object, place});
    if (motion.follows) {
        floating->m_speaker = motion.follows;
        object->SetParent(motion.follows);
        // The target is given in the speaker's own space, as the text is now its child and shall
        // move along with it.
        Tween::MoveTo(object, motion.follows->ToLocal(Vec3(place.Center())).XY(), 2)
            .With(engine::Ease::OutQuint);
    } else {
        Tween::MoveTo(object, place.Center(), 2, engine::Space::World).With(engine::Ease::OutQuint);
    }
    // Comes last, because Begin sets the scale to zero and nothing could be measured after that.
    floating->Begin(motion);
    return floating;
}

FloatingText* FloatingText::CreateOverUGUI(const std::string& text, const std::string& prefab, Object* widget,
                                           const Motion& motion) {
    FloatingText* floating = CreateWith(text, engine::Template::Create(prefab, widget), prefab);
    if (!floating) return nullptr;
    // Undoes the scale at which world text is drawn, so that the style size holds among widgets.
    floating->Owner()->SetLocalScale(k_unitsPerWorldUnit);
    Tween::MoveBy(floating->Owner(), {DriftOf(motion), motion.rise}, 2).With(engine::Ease::OutQuint);
    Tilt(*floating->Owner(), motion);
    floating->Begin(motion);
    return floating;
}

void FloatingText::FlyTo(FXTarget target, float seconds) {
    if (!target.object) return;
    m_target = std::move(target);
    m_flightSeconds = seconds;
    // The flight is added to the end of the text's life. With 1.35 seconds left and a flight of
    // 0.5 there are now 1.85, and it sets off once 0.5 remain.
    m_secondsLeft += seconds;
}

void FloatingText::FlyOn() {
    constexpr float k_shareOfWayPerSecond = 10;
    // The drift would otherwise go on setting the position too.
    Tween::StopKind(Owner(), "Move");
    const Vec2 place = Owner()->Position().XY(), way = m_target.Position().XY() - place;
    // Covers a share of what is left of the way, so it slows down towards the target and follows
    // one that moves. At 60 frames a second that is a sixth per frame; the limit of 1 keeps a
    // frame longer than 0.1 seconds from overshooting.
    Owner()->SetPosition(Vec3(place + way * std::min(1.f, k_shareOfWayPerSecond * engine::Time::Delta())));
}

void FloatingText::OnUpdate() {
    if (m_secondsLeft <= 0) return; // it is kept, or goes
    m_secondsLeft -= engine::Time::Delta();
    if (m_target.object && m_secondsLeft <= m_flightSeconds) FlyOn();
    if (m_secondsLeft > 0) return;
    // Reached once per countdown, since the first line of this method returns from then on. A kept
    // text only reports that it is complete and stays.
    if (m_isKept)
        NotifyComplete();
    else
        Expire();
}

// Moves the words by as much as their box has to move, and returns the box. The object must have a
// text renderer, which isn't checked here.
Rect FloatingText::KeepInView(Object& words, Vec2 speaker) {
    const engine::Bounds bounds = words.GetInChildren<engine::TextRenderer>()->WorldBounds();
    const Vec2 corner = bounds.min.XY(), size = bounds.Size().XY();
    const Rect place = PlaceInView({corner.x, corner.y, size.x, size.y}, speaker, true);
    words.SetPosition(words.Position() + Vec3(Vec2{place.x, place.y} - corner));
    return place;
}

// A speaker at the edge of the screen can still be understood.
void FloatingText::AfterTick() {
    // Repeated each tick because the camera or the speaker may have moved. It ends when the
    // speaker is gone.
    if (m_speaker) KeepInView(*Owner(), m_speaker->Position().XY());
}

float FloatingText::DestroyDelay() const {
    // Equals the time that the shrinking in OnExpired takes, so the object lasts until it is flat.
    return k_fadeOverSeconds;
}
void FloatingText::OnExpired() {
    if (DebugSwitches::PrintObjectDestruction)
        Globals::LogEngineMessage("Destroying Floating Text: " + Name());
    // Stops the countdown, so that a text ended early doesn't expire a second time.
    m_secondsLeft = 0;
    Tween::ScaleTo(Owner(), Vec2{Owner()->LocalScale().x, 0}, k_fadeOverSeconds);
}

// The top of what shows of it.
Vec3 FloatingText::PlaceOver(const DrawnObject& object) {
    return {object.X(), engine::BoundsOf(*object.Root()).max.y, object.Z()};
}

// From 0 for one point to 1 for the most that there can be.
static float ShareOfMost(int amount, float most) {
    // Logarithmic, so that each tenfold amount adds the same step and small gains still differ
    // visibly. Zero and negative amounts count as 1, while amounts above the most give more than
    // 1.
    return std::log(float(std::max(amount, 1))) / std::log(most);
}

// --- Chains of merges ---

static constexpr int k_chainTextPrefabs = 5; // the last is for all that are longer
static constexpr FloatingText::Motion k_chainTextMotion{
    .rise = 1.5f, .drift = 0.2f, .tilt = 22, .growTo = 1.2f};

static std::string ChainTextPrefab(int number) {
    // A chain of 3 takes the third template, one of 7 the fifth.
    return fmt::format("FloatingTextPro_Chain{}", std::min(number, k_chainTextPrefabs));
}

void FloatingText::CreateChainText(const std::string& term, int chainCount, Vec3 position) {
    Create(Localization::Translate(term), ChainTextPrefab(chainCount), position, k_chainTextMotion);
}

void FloatingText::CreateCelebrationText(Vec3 position) {
    // Each key completes a term such as "Misc/Combo_3B", so a new one needs its translation.
    static const std::vector<std::string> k_CELEBRATION_TEXT_KEYS{"3B", "3C", "4B", "4C",
                                                                  "5B", "6B", "8A", "8C"};
    Create(Localization::Translate("Misc/Combo_" + Globals::RandomElement(k_CELEBRATION_TEXT_KEYS)),
           ChainTextPrefab(Globals::RandomInt(1, k_chainTextPrefabs)), position, k_chainTextMotion);
}

// --- Over objects ---

// Who taps again and again is told once.
static bool IsStillTold(const std::string& text, Vec2 place) {
    constexpr float k_near = 1.5f;
    return std::ranges::any_of(s_restingTexts, [&](const RestingText& other) {
        // Compares the text shown, and below where it is now, so the same words far away don't
        // keep this one back.
        const auto* renderer = other.text ? other.text->GetInChildren<engine::TextRenderer>() : nullptr;
        return renderer && renderer->text == text && Distance(other.text->Position().XY(), place) < k_near;
    });
}

void FloatingText::CreateInfoText(const std::string& text, InfoTextColorID color,
                                  const DrawnObject& showOver) {
    if (IsStillTold(text, PlaceOver(showOver).XY())) return;
    // The colour's name is part of the template's name, so each colour in use needs a template
    // called after it.
    Create(text, "FloatingTextPro_InfoNormal_" + engine::EnumName(color), PlaceOver(showOver),
           {.rise = 0.2f});
}

void FloatingText::CreateInfoTextOnceIn(double seconds, const std::string& text, InfoTextColorID color,
                                        const DrawnObject& showOver) {
    static std::unordered_map<std::string, double> s_saidAt;
    const CameraManager* camera = CameraManager::Instance();
    // Returns before the time is noted, so a text that couldn't be seen isn't held back later.
    if (!camera || !camera->Sees(PlaceOver(showOver))) return; // nobody would read it
    const double now = engine::Time::RealNow();
    // Goes by the text alone: the same words over another object wait too.
    if (const auto said = s_saidAt.find(text); said != s_saidAt.end() && now < said->second + seconds) return;
    s_saidAt[text] = now;
    CreateInfoText(text, color, showOver);
}

static double s_muteUntil = 0;
void FloatingText::MuteFor(double seconds) {
    // Replaces an earlier end even if that was later: MuteFor(5) followed at once by MuteFor(1)
    // mutes for one second. Only the points of matched objects heed it.
    s_muteUntil = engine::Time::RealNow() + seconds;
}

static float PointsScale(int points) {
    constexpr float k_maxPointsPossible = 525000;
    // 1 point gives 1, 1000 points about 2.05 and the maximum 3.
    return 1 + 2 * ShareOfMost(points, k_maxPointsPossible);
}

void FloatingText::CreateObjectMatchedPointsText(int points, const DrawnObject& showOver) {
    if (engine::Time::RealNow() < s_muteUntil) return;
    const float scale = 0.85f * PointsScale(points);
    Create(fmt::format("+{}", points), "FloatingTextPro_Points", PlaceOver(showOver),
           {.rise = Globals::Random(0.5f, scale * 0.5f), .drift = scale * 0.5f, .tilt = 6, .growTo = scale});
}

void FloatingText::CreateDeathHealedPointsText(int points, Vec3 position) {
    Create(fmt::format("+{}", points), "FloatingTextPro_Points", position,
           {.rise = Globals::Random(0.5f, 1), .drift = 0.5f, .tilt = 6});
}

void FloatingText::CreateBonusPointsText(const std::string& text, int points, Vec3 position) {
    // The points set only the size here; what is shown is the text.
    Create(text, "FloatingTextPro_Points", position,
           {.drift = 0.1f, .tilt = 6, .growTo = PointsScale(points)});
}

void FloatingText::CreateGainText(int amount, Vec3 position, const std::string& prefab) {
    constexpr float k_maxDragonPower = 4200;
    // Power of 1 stays at its usual size, 65 grows to about 2.5 times and 4200 to 4 times.
    Create(fmt::format("+{}", amount), prefab, position,
           {.rise = 1, .drift = 0.1f, .growTo = 1 + 3 * ShareOfMost(amount, k_maxDragonPower)});
}

void FloatingText::CreateCurrencyFloatingText(const std::string& text, CurrencyID currency, Vec3 position,
                                              int itemLevelForScale) {
    // Each level above the first adds a fifth: level 4 grows to 1.6.
    Create(text, "FloatingTextPro_" + engine::EnumName(currency) + "1", position,
           {.drift = 0.1f, .tilt = 6, .growTo = 1 + float(itemLevelForScale - 1) * 0.2f});
}

FloatingText* FloatingText::CreateEventCurrencyAtLocation(Vec3 position, int amount, float lifetime) {
    FloatingText* text = Create(fmt::format("+{}", amount), "FloatingTextPro_EngagementEventCurrency",
                                position, {.rise = 1, .drift = 0.1f, .growTo = 1.5f, .lifetime = lifetime});
    // The flight prolongs the lifetime given by half a second. Create may have failed, so the
    // result can be nullptr for the caller too.
    if (text) text->FlyTo(FXTarget::Of(FXTargetType::POINTS_HUD), 0.5f);
    return text;
}

} // namespace game
