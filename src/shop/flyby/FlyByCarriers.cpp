#include "shop/flyby/FlyByCarriers.h"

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
#include "game/Game.h"
#include "shop/flyby/FlyByDialogs.h"
#include "shop/flyby/FlyByShopIAPOffer.h"
#include "shop/flyby/FlyByShopItemsOffer.h"
#include "shop/flyby/FlyByShopSetOffer.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupManager.h"

namespace game {

using engine::Vec2;

REGISTER_COMPONENT(Component_FlyByShopOrb)
REGISTER_COMPONENT(Component_FlyByShopSetOffer)

static constexpr float k_killWhenThisFarPastBoardRatio = 0.35f;

// Around the middle of its place, as large as there is room.
static void ShowThingInside(engine::SpriteRenderer* renderer, const std::string& prefab, float size) {
    if (!renderer) return;
    renderer->sprite = PrefabDB::GetSpriteFromPrefab(prefab);
    if (!renderer->sprite) return;
    const engine::Rect area = renderer->sprite->Area();
    const float scale = size / std::max(area.width, area.height);
    engine::Object* thing = renderer->Owner();
    thing->SetLocalScale({scale, scale, 1});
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
    m_destroyAtTime = engine::Time::RealNow() + offer.GetConfig().OfferDurationInSeconds;
    for (std::size_t i = 0; i < std::min(Things.size(), things.size()); ++i)
        ShowThingInside(Things[i], things[i], things.size() > 1 ? k_thingSize : k_onlyThingSize);
    const engine::Rect beyond = GuiManager::GetWorldSpaceRectOfScreenByRatio(-0.3f, 0.75f, -0.1f, 0.45f);
    Get<DrawnObject>()->SetRootPosition(
        place ? *place
              : Vec2{Globals::Random(beyond.x, beyond.x + beyond.width), CameraManager::Instance()->Y()});
}

void Component_FlyByShopOrb::Tick() {
    constexpr float k_speed = 0.5f, k_distanceThresholdForHeightAdjustment = 2;
    const Board* board = Board::Instance();
    if (!m_offer || !board || Game::IsSimulationPaused()) return;
    auto& orb = *Get<DrawnObject>();
    if (!IsHeld(orb)) {
        const float above = CameraManager::Instance()->Y() - orb.Y();
        const Vec2 wind = above > k_distanceThresholdForHeightAdjustment    ? Vec2{1, 3}
                          : above < -k_distanceThresholdForHeightAdjustment ? Vec2{1, -3}
                                                                            : Vec2{1, 0};
        orb.MoveRootPosition(wind.Normalized() * (k_speed * engine::Time::Delta()));
    }
    const engine::Bounds& land = board->WorldBounds();
    const float end = land.max.x + k_killWhenThisFarPastBoardRatio * (land.max.x - land.min.x);
    if (engine::Time::RealNow() > m_destroyAtTime || orb.X() > end) m_offer->OnVisualOffScreen();
}

// --- The parachute ---

void Component_FlyByShopSetOffer::Init(FlyByShopSetOffer& offer, bool fliesIn) {
    constexpr float k_itemSize = 0.8f, k_hoverHeight = 0.5f;
    m_offer = &offer;
    ShowThingInside(Thing, offer.Kind()->PrefabName, k_itemSize);
    m_target = offer.Target() + Vec2{0, k_hoverHeight};
    m_flyingState = fliesIn ? FlyingState::FlyingIn : FlyingState::Hovering;
    const engine::Rect screen = GuiManager::GetWorldSpaceRectOfScreenByRatio(0, 1, 1, 0);
    const float top = std::max(screen.y, screen.y + screen.height);
    Get<DrawnObject>()->SetRootPosition(fliesIn ? Vec2{m_target.x, std::max(top, m_target.y)} : m_target);
}

void Component_FlyByShopSetOffer::FloatOffscreenAndCleanup() {
    if (m_flyingState == FlyingState::FlyingOut) return;
    m_flyingState = FlyingState::FlyingOut;
    m_destroyAtTime = engine::Time::RealNow() + m_offer->GetConfig().OfferDurationInSeconds;
}

void Component_FlyByShopSetOffer::Tick() {
    constexpr float k_speed = 0.6f;
    const Board* board = Board::Instance();
    if (!m_offer || !board || Game::IsSimulationPaused() || m_flyingState == FlyingState::Hovering) return;
    auto& parachute = *Get<DrawnObject>();
    if (!IsHeld(parachute)) parachute.MoveRootPosition({0, -k_speed * engine::Time::Delta()});
    if (m_flyingState == FlyingState::FlyingIn) {
        if (parachute.Y() > m_target.y) return;
        m_flyingState = FlyingState::Hovering;
        m_offer->SendFunnelEvent("hover_down");
        return;
    }
    const engine::Bounds& land = board->WorldBounds();
    const float end = land.min.y - k_killWhenThisFarPastBoardRatio * (land.max.y - land.min.y);
    if (engine::Time::RealNow() > m_destroyAtTime || parachute.Y() < end) m_offer->OnVisualOffscreen();
}

// --- Taps ---

template <class Definition, class Offer> static void ShowOffer(Offer& offer) {
    if (!offer.IsEnabled() || !offer.IsActive()) return;
    VGAnalyticsHelper::SendUIEvent_Revised(offer.StatsName());
    PopupManager::Show(std::make_shared<Definition>(offer), PopupAdditionMode::ENQUEUE);
}

static void ParachuteTapped(DrawnObject* parachute) {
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
static const bool s_flyByTaps =
    CustomCalls::OnObject("CustomCall_FlyByShop_SetOffer_Tapped", ParachuteTapped) &&
    CustomCalls::OnObject("CustomCall_FlyByShop_ItemsOffer_Tapped", BubbleTapped) &&
    CustomCalls::OnObject("CustomCall_FlyByShop_IAPOffer_Tapped", BalloonTapped);

} // namespace game
