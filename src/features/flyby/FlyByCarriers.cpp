/*
 * Moves the flying shop offers over the board and turns taps on them into dialogs. Bubbles and
 * balloons drift with the wind until their time is up or they are past the land; the parachute
 * flies in, hovers, and floats away when told to. Init has to come first, since Tick does nothing
 * without an offer. At the end of a flight the carrier does not remove itself but tells its offer.
 */
#include "features/flyby/FlyByCarriers.h"

#include "assets/PrefabDB.h"
#include "board/behaviours/CustomCalls.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/flyby/FlyByDialogs.h"
#include "features/flyby/FlyByShopIAPOffer.h"
#include "features/flyby/FlyByShopItemsOffer.h"
#include "features/flyby/FlyByShopSetOffer.h"
#include "game/Game.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupManager.h"

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(Component_FlyByShopOrb)
REGISTER_COMPONENT(Component_FlyByShopSetOffer)

// The wind blows from the left, and up or down to where the player looks.
static Vec2 WindAt(Vec2 place) {
    // Within 2 units of the camera's height the wind blows level, which keeps a carrier from
    // swinging up and down around that height.
    constexpr float k_distanceThresholdForHeightAdjustment = 2;
    const float above = CameraManager::Instance()->Y() - place.y;
    const Vec2 wind = above > k_distanceThresholdForHeightAdjustment    ? Vec2{1, 3}
                      : above < -k_distanceThresholdForHeightAdjustment ? Vec2{1, -3}
                                                                        : Vec2{1, 0};
    // Makes all three winds equally fast. With the camera at 10 and the carrier at 5, {1, 3}
    // becomes about {0.32, 0.95}, so it mostly climbs.
    return wind.Normalized();
}

static Vec2 BeyondTheLeftEdge(float y) {
    // Both horizontal ratios are negative, which puts the area left of the screen. Only its width
    // is used; the height comes from the caller.
    const engine::Rect beyond = GuiManager::GetWorldSpaceRectOfScreenByRatio(-0.3f, 0.75f, -0.1f, 0.45f);
    return {Globals::Random(beyond.x, beyond.x + beyond.width), y};
}

static bool HasLeftTheLand(Vec2 place) {
    constexpr float k_killWhenThisFarPastBoardRatio = 0.35f;
    const engine::Bounds& land = Board::Instance()->WorldBounds();
    const engine::Vec3 margin = (land.max - land.min) * k_killWhenThisFarPastBoardRatio;
    // Only the right and lower sides count, because carriers start at the left or above. For land
    // from x 0 to 40 the margin is 14, so a carrier has left beyond 54.
    return place.x > land.max.x + margin.x || place.y < land.min.y - margin.y;
}

// Around the middle of its place, as large as there is room.
static void ShowThingInside(engine::SpriteRenderer* renderer, const std::string& prefab, float size) {
    if (!renderer) return;
    renderer->sprite = PrefabDB::GetSpriteFromPrefab(prefab);
    if (!renderer->sprite) return;
    const engine::Rect area = renderer->sprite->Area();
    // The longer side gets the wanted size: a sprite of 2 by 1 at size 0.48 is scaled by 0.24 and
    // becomes 0.48 by 0.24.
    const float scale = size / std::max(area.width, area.height);
    engine::Object* thing = renderer->Owner();
    thing->SetLocalScale({scale, scale, 1});
    // Brings the middle of the sprite, not its pivot, to where the object stood. The shift starts
    // from the current position, so a second call would shift it again.
    thing->SetLocalPosition(thing->LocalPosition() - engine::Vec3(area.Center() * scale));
}

static bool IsHeld(const DrawnObject& carrier) {
    return carrier.State() != MatchStateID::Idle || carrier.Selected();
}

// --- Orbs ---

void Component_FlyByShopOrb::Init(FlyByShopOrbOffer& offer, const std::vector<std::string>& things,
                                  const std::optional<Vec2>& place) {
    constexpr float k_thingSize = 0.48f, k_onlyThingSize = 0.6f;
    m_offer = &offer;
    // A fixed moment: a pause does not move it, though Tick checks it only when the game runs.
    m_destroyAtTime = engine::Time::RealNow() + offer.GetConfig().OfferDurationInSeconds;
    // The shorter list decides: spare places stay as they are and surplus things are not shown.
    for (std::size_t i = 0; i < std::min(Things.size(), things.size()); ++i)
        ShowThingInside(Things[i], things[i], things.size() > 1 ? k_thingSize : k_onlyThingSize);
    Get<DrawnObject>()->SetRootPosition(place ? *place : BeyondTheLeftEdge(CameraManager::Instance()->Y()));
}

void Component_FlyByShopOrb::Tick() {
    constexpr float k_speed = 0.5f;
    if (!m_offer || !Board::Instance() || Game::IsSimulationPaused()) return;
    auto& orb = *Get<DrawnObject>();
    // A held orb stays put for the player. Time::Delta makes the speed 0.5 units a second at any
    // frame rate.
    if (!IsHeld(orb)) orb.MoveRootPosition(WindAt(orb.Position2D()) * (k_speed * engine::Time::Delta()));
    // Checked for a held orb too, so holding it does not outlast the deadline.
    if (engine::Time::RealNow() > m_destroyAtTime || HasLeftTheLand(orb.Position2D()))
        m_offer->OnVisualOffScreen();
}

// --- The parachute ---

static constexpr float k_near = 2; // to its place: from there it flies straight

void Component_FlyByShopSetOffer::Init(FlyByShopSetOffer& offer, bool fliesIn) {
    constexpr float k_itemSize = 1.2f, k_hoverHeight = 1.7f;
    m_offer = &offer;
    // Read once, so a flight keeps its path even if the setting changes.
    m_comesFromTheSide = FlyByShopsManager::SaveData.SetAndItemsOfferExperimentData.SetOfferMoveHorizontal;
    ShowThingInside(Thing, offer.Kind()->PrefabName, k_itemSize);
    // Must be set before Beginning, which works out the start from the target and the side.
    m_target = offer.Target() + Vec2{0, k_hoverHeight};
    m_flyingState = fliesIn ? FlyingState::FlyingIn : FlyingState::Hovering;
    Get<DrawnObject>()->SetRootPosition(fliesIn ? Beginning() : m_target);
}

// Out of sight, on the side from which it comes.
Vec2 Component_FlyByShopSetOffer::Beginning() const {
    if (m_comesFromTheSide) {
        const Vec2 edge = BeyondTheLeftEdge(m_target.y);
        // Starts at least k_near left of the target, so that it always comes from the left: with
        // the edge at 9 and the target at 10 it starts at 8.
        return {std::min(edge.x, m_target.x - k_near), edge.y};
    }
    const engine::Rect screen = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 1, 1, 0);
    // The corners are given top first, so the height of the area may be negative; taking the
    // largest of both ends and the target keeps the start from lying below the target.
    return {m_target.x, std::max({screen.y, screen.y + screen.height, m_target.y})};
}

void Component_FlyByShopSetOffer::FloatOffscreenAndCleanup() {
    // A second call would push the deadline further away.
    if (m_flyingState == FlyingState::FlyingOut) return;
    m_flyingState = FlyingState::FlyingOut;
    m_destroyAtTime = engine::Time::RealNow() + m_offer->GetConfig().OfferDurationInSeconds;
}

void Component_FlyByShopSetOffer::Fly(float way) {
    auto& parachute = *Get<DrawnObject>();
    const Vec2 left = m_target - parachute.Position2D();
    const bool comesIn = m_flyingState == FlyingState::FlyingIn;
    // The last step lands exactly on the target. A full step would overshoot and the parachute
    // would turn back and forth around it.
    if (comesIn && left.Length() <= way) {
        parachute.SetRootPosition(m_target);
        m_flyingState = FlyingState::Hovering;
        m_offer->SendFunnelEvent("hover_down");
        return;
    }
    // From above it is steered all the way. From the side the wind carries it until less than 2
    // units remain: with the target at x 10 it drifts at 7 and is steered at 8.5. On the way out
    // it is never steered.
    const bool isGuided = comesIn && (!m_comesFromTheSide || left.x < k_near);
    const Vec2 direction = isGuided             ? left.Normalized()
                           : m_comesFromTheSide ? WindAt(parachute.Position2D())
                                                : Vec2{0, -1};
    parachute.MoveRootPosition(direction * way);
}

void Component_FlyByShopSetOffer::Tick() {
    constexpr float k_speed = 0.6f;
    if (!m_offer || !Board::Instance() || Game::IsSimulationPaused() ||
        m_flyingState == FlyingState::Hovering)
        return;
    const auto& parachute = *Get<DrawnObject>();
    if (!IsHeld(parachute)) Fly(k_speed * engine::Time::Delta());
    // Means something only when flying out: before that the deadline is still 0, so this is true
    // from the start. Hence the test of the state below.
    const bool isOver = engine::Time::RealNow() > m_destroyAtTime || HasLeftTheLand(parachute.Position2D());
    if (m_flyingState == FlyingState::FlyingOut && isOver) m_offer->OnVisualOffscreen();
}

// --- Taps ---

template <class Definition, class Offer> static void ShowOffer(Offer& offer) {
    // The offer may have ended while its carrier was still in the air; such a tap opens nothing.
    if (!offer.IsEnabled() || !offer.IsActive()) return;
    VGAnalyticsHelper::SendUIEvent_Revised(offer.StatsName());
    PopupManager::Show(std::make_shared<Definition>(offer), PopupAdditionMode::ENQUEUE);
}

static void ParachuteTapped(DrawnObject* parachute) {
    // A selected carrier counts as held and would not move on, so the selection is dropped before
    // anything else.
    parachute->Deselect();
    FlyByShopSetOffer* offer = FlyByShopSetOffer::Here();
    if (!offer || !offer->Kind()) return;
    if (DrawnObject::ObjectsOfKind(*offer->Kind()).empty()) // it has come too late
        parachute->Get<Component_FlyByShopSetOffer>()->FloatOffscreenAndCleanup();
    else
        ShowOffer<FlyBySetOfferDefinition>(*offer);
}
static void BubbleTapped(DrawnObject* bubble) {
    bubble->Deselect();
    ShowOffer<FlyByItemOffersDefinition>(FlyByShopItemsOffer::Instance());
}
static void BalloonTapped(DrawnObject* balloon) {
    balloon->Deselect();
    ShowOffer<FlyByIAPOfferDefinition>(FlyByShopIAPOffer::Instance());
}
// Initialising this static registers the handlers. The chain stops at the first call that returns
// false, and later ones are then not registered.
static const bool s_flyByTaps =
    CustomCalls::OnObject("CustomCall_FlyByShop_SetOffer_Tapped", ParachuteTapped) &&
    CustomCalls::OnObject("CustomCall_FlyByShop_ItemsOffer_Tapped", BubbleTapped) &&
    CustomCalls::OnObject("CustomCall_FlyByShop_IAPOffer_Tapped", BalloonTapped);

} // namespace game
