/*
 * Runs the parachute offers, one instance for the camp and one for events, each working directly
 * on its own part of the save data. Update ends offers with their event, counts down the pause,
 * begins an offer once Choose finds an object and a cell, and sends the parachute away when time
 * is up. The offer lives in the save data and the parachute is just its visual, which is made
 * again when the player returns. Purchase, expiry and the end of an event all lead to BeginPause,
 * which clears the offer, so whatever describes it has to be read before.
 */
#include "features/flyby/FlyByShopSetOffer.h"

#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "engine/draw/Camera.h"
#include "features/events/VGEventManager.h"
#include "features/flyby/FlyByCarriers.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "sound/AudioManager.h"
#include "ui/hud/HudFrame.h"

namespace game {

using SetOffer = FlyByShopSetOffer;

SetOffer& SetOffer::InCamp() {
    static SetOffer s_offer(Feature::CampSetOffer, FlyByShopsManager::SaveData.CampFlyBySetOffer, true);
    return s_offer;
}
SetOffer& SetOffer::InEvent() {
    static SetOffer s_offer(Feature::EventSetOffer, FlyByShopsManager::SaveData.EventFlyBySetOffer, false);
    return s_offer;
}
SetOffer* SetOffer::Here() {
    return InCamp().IsHere() ? &InCamp() : InEvent().IsHere() ? &InEvent() : nullptr;
}
// The board is part of the condition because Target and the parachute need one.
bool SetOffer::IsHere() const {
    return (m_isInCamp ? Game::InHomeCampArea() : Game::InAnEventArea()) && Board::Instance();
}

// Looked up by the saved name each time. If the name is no longer known this is null, and IsActive
// then treats the offer as not running.
const MatchObjectDefinition* SetOffer::Kind() const {
    return MatchObjectDefinition::Find(m_saved.ActiveOfferPrefab);
}
int SetOffer::PriceOf(const MatchObjectDefinition& kind) const {
    return m_isInCamp ? kind.FlyBy_SetOffer_CampGemCost() : kind.FlyBy_SetOffer_EventGemCost();
}
int SetOffer::Cost() const {
    const MatchObjectDefinition* kind = Kind();
    // Only the camp has a gift, and it stays one until the first camp purchase, however many
    // offers expire before. A missing kind also gives 0, so 0 alone doesn't prove that there is a
    // gift.
    const bool isGift = m_isInCamp && !m_saved.HasUsedFirstFree;
    return kind && !isGift ? PriceOf(*kind) : 0;
}
engine::Vec2 SetOffer::Target() const {
    // The saved cell may not exist on this board; then the middle of the board serves.
    const Cell* cell = Board::Instance()->GetCell(m_saved.ActiveOfferCellX, m_saved.ActiveOfferCellY);
    return cell ? cell->Center() : Board::Instance()->Center();
}

// --- Its life ---

static std::int64_t FlyByNow() {
    return VGDate::CurrentUnixTimeInS_Synced();
}
// Also the latest end Update allows a running offer. With a duration of 300, an offer begun at
// 1000 ends at 1300; if the clock goes back to 500, the end moves to 800.
std::int64_t SetOffer::EndOfNewOffer() const {
    return FlyByNow() + GetConfig().OfferDurationInSeconds;
}

// With an event its offers end, and what was kept back is free again.
void SetOffer::CheckForNewEvent() {
    if (VGEventManager::Status() < EventFetchStatus::Success) return; // nobody knows yet
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (event && !event->IsInCamp()) {
        // The remembered level marks that an event was seen. Once it is gone, the branch below
        // runs a single time, because it clears the id. An event held in the camp counts as none
        // here.
        m_saved.EventLevelId = event->GetLevelId();
    } else if (!m_saved.EventLevelId.empty()) {
        m_saved.EventLevelId.clear();
        m_saved.FlaggedItems.Clear();
        RemoveParachute(DescribeForStats());
        BeginPause();
    }
}

void SetOffer::Update(float seconds) {
    if (!IsEnabled()) return;
    CheckForNewEvent();
    // When the clock was set back, it doesn't stay for longer.
    m_saved.ActiveOfferEndtimeSeconds = std::min(m_saved.ActiveOfferEndtimeSeconds, EndOfNewOffer());
    if (!IsActive()) {
        // IsDue stands before IsHere so that the pause also runs down while the player is
        // elsewhere.
        if (IsDue(m_saved.CooldownRemainingSeconds, seconds) && IsHere()) TryBegin();
    } else if (FlyByNow() < m_saved.ActiveOfferEndtimeSeconds) {
        if (!m_parachute && IsHere()) CreateParachute(false); // the player is back
    } else if (m_parachute) {
        // The offer stays active until the parachute is gone, so later updates can come here
        // again.
        m_parachute->FloatOffscreenAndCleanup();
    } else {
        // With no parachute to fly away, as when the player is elsewhere, the offer expires at
        // once.
        OnVisualOffscreen();
    }
}

void SetOffer::TryBegin() {
    const std::optional<Choice> choice = Choose();
    if (!choice) {
        // A failed search waits for the shorter retry time and leaves the flags alone; they count
        // offers that came, not attempts.
        m_saved.CooldownRemainingSeconds = float(Tuning().FailedToFindItemRetryCooldownInS);
        return;
    }
    m_saved.ActiveOfferPrefab = choice->kind->PrefabName;
    m_saved.ActiveOfferCellX = choice->cell->XIndex();
    m_saved.ActiveOfferCellY = choice->cell->YIndex();
    // The record has to be complete before CreateParachute, since Kind, Cost and Target read from
    // it.
    m_saved.ActiveOfferEndtimeSeconds = EndOfNewOffer();
    m_saved.State = int(FlyByShopOfferState::Active);
    CountDownFlags(m_saved.FlaggedItems);
    CreateParachute(true);
    if (Cost() == 0) ShowLanding();
}

// The gift mustn't come down where nobody looks.
void SetOffer::ShowLanding() const {
    CameraManager* camera = CameraManager::Instance();
    // The camera isn't pulled away while it is locked or while the player drags an object.
    if (!camera || camera->isLocked || MasterObjectMover::IsDraggingObject()) return;
    if (HudFrame::SignVisibility(CameraManager::Camera()->WorldToScreen(engine::Vec3(Target()))) < 1)
        camera->SwoopTo(Target());
}

// A new offer flies in; one restored on the player's return doesn't. Both send "visible", so one
// offer can send it more than once.
void SetOffer::CreateParachute(bool fliesIn) {
    DrawnObject* parachute = DrawnObject::Create(
        Tuning().SetOfferPrefab, ItemSource::Custom(ItemSource::CustomSourceFlyByShopSetOffer));
    m_parachute = parachute ? parachute->Get<Component_FlyByShopSetOffer>() : nullptr;
    if (!m_parachute) {
        engine::Log::Error("failed to create drawn object for flybyshops set offer");
        // Without this pause the offer would stay active and each Update would try to create the
        // parachute again.
        return BeginPause();
    }
    m_parachute->Init(*this, fliesIn);
    SendFunnelEvent("visible");
}

// Takes the description from the caller because Purchase has already cleared the offer by now.
// "disappear" is sent only if there was a parachute.
void SetOffer::RemoveParachute(const EventFields& offer) {
    if (!m_parachute) return;
    SendFunnelEvent("disappear", offer);
    m_parachute->Get<DrawnObject>()->DestroyDrawnObject(DeathReasonID::LifeTimedOut);
    m_parachute = nullptr;
}

// Leaves the flags and the used gift in the record; they must outlast the single offer.
void SetOffer::BeginPause() {
    m_saved.CooldownRemainingSeconds = float(GetConfig().CooldownInSeconds);
    m_saved.ActiveOfferPrefab.clear();
    m_saved.ActiveOfferCellX = m_saved.ActiveOfferCellY = 0;
    m_saved.State = int(FlyByShopOfferState::Cooldown);
}

void SetOffer::OnVisualOffscreen() {
    RemoveParachute(DescribeForStats());
    SendFunnelEvent("expire");
    // Has to come before BeginPause, which clears the name. With a cooldown of 2, the next offer
    // lowers the flag to 1 and the one after it removes it.
    m_saved.FlaggedItems.Set(m_saved.ActiveOfferPrefab, GetConfig().FlaggedItemCooldown);
    BeginPause();
}

// --- Buying ---

bool SetOffer::Purchase() {
    const MatchObjectDefinition* kind = Kind();
    const Level* level = Game::CurrentLevel();
    // IsActive includes a non-null Kind(), so kind needs no check of its own below.
    if (!IsActive() || !level) return false;
    const Price price{CurrencyID::Premium, Cost(), EnumEconSpendType::FLY_BY_SHOP_SET_OFFER, kind};
    if (!Currencies::EnsureGems(price.amount)) return false;
    // Described before paying: afterwards the name is cleared, and Cost() would no longer see the
    // gift.
    const EventFields offer = DescribeForStats();
    EventFields bought = offer;
    bought.Set("item_id", kind->PrefabName);
    bought.Set("price", price.amount > 0 ? std::to_string(price.amount) : "free");
    const Goods goods{.objects = {kind->PrefabName},
                      .source = ItemSource::Custom(ItemSource::CustomSourceFlyByShopSetOffer),
                      .bubbleLabel = "Dialogs/FlyBySetOffer_OrbLabel",
                      .bubbleSource = LootOrbSource::FlyByShops,
                      .levelID = level->ID,
                      .from = CameraManager::Instance()->Position2D()};
    // Payment, the used gift and the end of the offer happen inside the giving step. If the
    // payment fails, the offer stays as it was and can be bought later.
    const bool isBought = goods.Give([&] {
        if (!price.TryPay()) return false;
        m_saved.HasUsedFirstFree = true;
        BeginPause();
        return true;
    });
    if (!isBought) return false;
    SendFunnelEvent("success", bought);
    RemoveParachute(offer);
    AudioManager::Play(SoundClipId::SFX_ShortCelebration_1);
    return true;
}

FlyByShopBaseOffer::EventFields SetOffer::DescribeForStats() const {
    EventFields fields;
    if (const MatchObjectDefinition* kind = Kind())
        fields.Set("content", kind->PrefabName + ":" + (Cost() > 0 ? std::to_string(Cost()) : "free"));
    // Once the end has passed, the time left is negative, and SendFunnelEvent leaves such a value
    // out: an end of 1300 at 1310 gives "-10".
    if (IsActive())
        fields.Set("time_left", std::to_string(m_saved.ActiveOfferEndtimeSeconds - FlyByNow()));
    else
        fields.Set("cooldown_timer", std::to_string(int(m_saved.CooldownRemainingSeconds)));
    return fields;
}

} // namespace game
