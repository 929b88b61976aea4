/*
 * Polls the saved wish of the live event, shows it through picture, wind, panel and banner, and
 * turns things given to the well into payments. Watch compares what FindState reports with what
 * was last shown and calls SetState on a difference, so a payment changes the save record and the
 * view follows at a later poll. TakeCoins and Choose also count what is in flight, which keeps the
 * well in WAITING_FOR_TRANSACTION until it has landed. The start of a wish is announced on the
 * step from that state to a lit one, so a payment has to pass through it.
 */
#include "features/events/well/Component_WishingWell.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/store/Preferences.h"
#include "features/events/EventAnalytics.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/offers/VGGachaManager.h"
#include "features/events/well/VGEventWishingWell.h"
#include "features/events/well/WishingWellPopups.h"
#include "features/events/well/WishingWellSigns.h"
#include "game/Game.h"
#include "levels/Celebration.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/Offering.h"
#include "levels/data/LevelData.h"
#include "presentation/FloatingText.h"
#include "presentation/VGCinematicController.h"
#include "presentation/effects/FXConfig.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_WishingWell)

namespace Wishes = VGEventWishingWell;
using WishEvent = EventAnalytics::WishingWellEventType;

static engine::Ref<Component_WishingWell> s_wishingWell;
// The lambda looks the well up each time it is asked, since none exists yet when this static is
// set up at program start. Without a well the target is null.
static const bool s_pointsFlyToTheWell = FXTarget::Register(
    FXTargetType::WISHINGWELL, {[] { return s_wishingWell ? s_wishingWell->Owner() : nullptr; }});
// Objects without this component are ignored, and ShowWish itself drops the tap unless a wish is
// being shown.
static const bool s_wishingWellTapped =
    CustomCalls::OnObject("CustomCall_WishingWellTapped", [](DrawnObject* object) {
        if (auto* well = object->Get<Component_WishingWell>()) well->ShowWish();
    });

static void CheerWell() {
    if (s_wishingWell) FloatingText::CreateCelebrationText(s_wishingWell->Owner()->Position());
}
static void CheerWellLoudly() {
    CheerWell();
    if (s_wishingWell)
        engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", s_wishingWell->Owner()->Position());
}
// Moves the camera to the well first and cheers later, at 4 and 5.5 seconds. The two cheers test
// s_wishingWell again when they run, because the well may have left the board by then.
// EndCinematic is called only if the zoom really started.
static void CelebrateDenPrizes() {
    if (!s_wishingWell) return;
    const engine::Vec2 well = s_wishingWell->Owner()->Position().XY();
    const bool isCinematic = VGCinematicController::TryStartCinematicZoom(1, 4.5f);
    if (CameraManager* camera = CameraManager::Instance()) camera->SwoopTo({well.x, well.y + 0.4f});
    if (isCinematic) VGCinematicController::EndCinematic(1.5f, false);
    Celebrate("Dialogs/Den_Event_Den_Rewards_Unlocked_Celebration");
    Globals::WaitThenDo(4, CheerWell, true);
    Globals::WaitThenDo(5.5f, CheerWellLoudly, true);
}
static const bool s_wellCelebrates = (VGNakamaCompetition::Event_UnlockRewards += CelebrateDenPrizes, true);

// 1 once the player has looked at the wish.
static constexpr const char* k_seenWish = "WishingWell_ExclamationMark_Visible";

Component_WishingWell* Component_WishingWell::Instance() {
    return s_wishingWell;
}
DrawnObject& Component_WishingWell::Object() const {
    return *Get<DrawnObject>();
}

// --- What it shows ---

void Component_WishingWell::BeginOnFirstFrame() {
    // A copy that serves as an icon must not replace the real well in s_wishingWell or start
    // polling. Its state stays OFF, so CanTake refuses everything there.
    if (Object().IsIcon) return;
    s_wishingWell = this;
    StartRoutine(Watch());
}

engine::Routine Component_WishingWell::Watch() {
    while (true) {
        const WWState state = FindState();
        const Wishes::GoalPtr goal = Wishes::ActiveGoal();
        const std::string goalId = goal ? goal->GoalId : "";
        // The goal is compared as well as the state: one wish can follow another while the state
        // at two polls is the same, and the wind still has to change.
        if (state != m_state || goalId != m_goalId) {
            m_goalId = goalId;
            SetState(state);
        }
        // Panel, exclamation mark and banner are refreshed at every poll and not just on a change,
        // since they also depend on the clock, the preferences and the save record.
        ShowWishingWellPanel(Object(), m_state);
        UIUtils::SafeSetActive(exclamation.Get(), m_state == WWState::GOAL_ACTIVE &&
                                                      engine::Preferences::GetInt(k_seenWish) == 0);
        TellOfPastWish();
        co_await engine::Seconds{0.2f};
    }
}

Component_WishingWell::WWState Component_WishingWell::FindState() {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well || !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() ||
        !VGEventManager::HasPermission())
        return WWState::OFF;
    constexpr double k_glow = 1;
    if (Wishes::IsWishOwed() || m_flying > 0) {
        m_glowsUntil = engine::Time::Now() + k_glow;
        return WWState::WAITING_FOR_TRANSACTION;
    }
    if (Wishes::ActiveGoal())
        return engine::Time::Now() < m_glowsUntil ? WWState::ANIMATING : WWState::GOAL_ACTIVE;
    // Coins already paid play no part here: even one coin on the board is enough for THROW.
    return Offering::Available(well->WishCostItemId).empty() ? WWState::NO_COIN : WWState::THROW;
}

// The old wind is stopped before anything is looked up, so a null goal, or one whose WindLootId
// has no entry, leaves the air still. The first entry with that id wins.
static void SetWind(const Wishes::GoalConfig* goal) {
    Level* level = Game::CurrentLevel();
    if (!level) return;
    level->StopWindLoot();
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!goal || !well) return;
    for (const Wishes::WindLootConfig& wind : well->WindLoot)
        if (wind.WindLootId == goal->WindLootId)
            return level->StartWindLoot({wind.LootTable,
                                         {wind.SpeedRangeMin, wind.SpeedRangeMax},
                                         {float(wind.SpawnDelayMin), float(wind.SpawnDelayMax)},
                                         {float(wind.WaveDelayMin), float(wind.WaveDelayMax)},
                                         {wind.WaveCountMin, wind.WaveCountMax}});
}

void Component_WishingWell::SetState(WWState state) {
    // Has to be read before m_state is overwritten, as it decides below whether this is the start
    // of a wish.
    const bool wasWaiting = m_state == WWState::WAITING_FOR_TRANSACTION;
    m_state = state;
    const bool isLit = state == WWState::ANIMATING || state == WWState::GOAL_ACTIVE;
    if (auto* picture = Get<engine::SpriteRenderer>())
        picture->sprite = engine::SpriteLibrary::Get(isLit ? "wishing_well_lit" : "wishing_well");
    // Runs on every change, also from ANIMATING to GOAL_ACTIVE, so the wind of the same wish is
    // started anew there.
    SetWind(Wishes::ActiveGoal().get());
    // Only the step from waiting to lit counts as a new wish. A wish found running after a restart
    // comes from OFF and gets no sound, no second start event and no fresh exclamation mark. Coins
    // that don't yet make up the price lead from waiting back to an unlit state and end here too.
    if (!isLit || !wasWaiting) return;
    engine::Preferences::SetInt(k_seenWish, 0);
    AudioManager::PlayAt(SoundClipId::SFX_Zazo_QuestConditionComplete, Object().Root(),
                         Object().DrawnCenter());
    EventAnalytics::SendWell(WishEvent::start);
}

// What the last wish has brought is told once, also to who comes back later.
void Component_WishingWell::TellOfPastWish() {
    // An end time of 0 means that no wish has begun yet. With exactly no time left the wish still
    // counts as running, the same border that ActiveGoal uses. The flag lies in the save record,
    // which is why the banner comes once even across restarts; Begin clears it for the next wish.
    SaveData_Event* record = VGEventManager::GetEventSaveDataForCurrentEvent();
    if (!record || record->m_denEventCustomLong == 0 || record->m_bannerShownFlag ||
        m_state == WWState::OFF || Wishes::TimeLeft() >= engine::TimeSpan())
        return;
    record->m_bannerShownFlag = true;
    // Reads the points and sets them to 0 in one go, so they can't be told twice.
    const int points = std::exchange(record->m_pointsThisBoon, 0);
    InLevel_UIEventHandler::ShowBanner(Localization::Translate("Script/RV_YouEarned") + " " +
                                       std::to_string(points));
    EventAnalytics::SendWell(WishEvent::expired);
}

// --- What it takes ---

bool Component_WishingWell::CanTake(const DrawnObject& object) const {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well || !object.Definition || m_state == WWState::OFF || m_state == WWState::WAITING_FOR_TRANSACTION)
        return false;
    // One kind fits at a time: the choosing item while a wish lasts, else the coin. The goal is
    // asked afresh because m_state may be a poll old.
    return object.Definition->PrefabName ==
           (Wishes::ActiveGoal() ? well->WishChooseItemId : well->WishCostItemId);
}

// One coin that is thrown in by hand pays for the whole wish. A frog stays on the board until the player has
// chosen.
bool Component_WishingWell::TryTake(DrawnObject& object) {
    if (!CanTake(object)) return false;
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    // During a wish the object is not taken here, and true is returned all the same. Choose takes
    // one later, from what then lies on the board.
    if (Wishes::ActiveGoal())
        ShowMergeGoals();
    else
        TakeCoins({&object}, 1, Wishes::CurrentConfig()->WishCostItemCount);
    return true;
}

// Without a wish it gives as many coins as are still missing, each worth 1: with a price of 10 and
// 4 paid, at most 6. During a wish it opens the choice if there is a frog on the board, else the
// gacha shop if that is unlocked. If a wish is owed the number missing is 0 or less, but Pay then
// refuses before any coin is taken.
void Component_WishingWell::GiveNow() {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well) return;
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    if (!Wishes::ActiveGoal())
        return TakeCoins(Offering::Available(well->WishCostItemId),
                         well->WishCostItemCount - Wishes::CoinsPaid(), 1);
    if (!Offering::Available(well->WishChooseItemId).empty()) return ShowMergeGoals();
    if (!VGGachaManager::IsGachaUnlocked()) return;
    VGAnalyticsHelper::SendUIEvent_Revised("FrogGacha");
    PopupManager::Show("ModalGachaShop", PopupAdditionMode::STACK);
}

static Offering ThrownThings(const std::string& kind) {
    Offering thrown(kind);
    thrown.trail = "ItemTrail_WW_FX";
    thrown.hit = "ItemHit_WW_FX";
    return thrown;
}

// Each coin counts for worth, and PayCoins cuts the sum to what is missing. A coin thrown by hand
// at a price of 10 with 4 paid offers 10 and is booked as 6.
void Component_WishingWell::TakeCoins(const Things& coins, int most, int worth) {
    Offering thrown = ThrownThings(Wishes::CurrentConfig()->WishCostItemId);
    // The coins are taken inside the payment, so a refused payment leaves them on the board. They
    // fly only after it has succeeded.
    if (!Wishes::PayCoins([&] { return thrown.TakeOf(coins, most) * worth; })) return;
    EventAnalytics::SendWell(WishEvent::pay_coin);
    // Each landing takes one off again. While the count is above 0, FindState reports waiting,
    // even if the wish has begun meanwhile.
    m_flying += thrown.FlyTo(Object(), [this] { --m_flying; });
}

// Notes the goal together with the payment, and BeginOwedWish later looks it up by this id. If no
// frog can be taken any more, nothing is noted and no event is sent.
void Component_WishingWell::Choose(const std::string& goalId) {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well) return;
    Offering frog = ThrownThings(well->WishChooseItemId);
    const auto take = [&] { return frog.TakeOf(Offering::Available(well->WishChooseItemId), 1); };
    if (!Wishes::Choose(goalId, take)) return;
    EventAnalytics::SendWell(WishEvent::pay_frog);
    m_flying += frog.FlyTo(Object(), [this] { --m_flying; });
}

void Component_WishingWell::BuyWish() {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    if (!well || !Currencies::EnsureGems(well->WishCostGems) || !Wishes::PayGems()) return;
    AudioManager::Play(SoundClipId::SFX_Zazo_TapGiveButton);
    engine::Template::CreateAt("ItemHit_WW_FX", Object().DrawnCenter());
    EventAnalytics::SendWell(WishEvent::pay_gems);
    // Gems have no flight that would keep the state waiting. Left to the next poll, a wish granted
    // within 0.2 seconds would never be seen as waiting, and its sound and start event would be
    // lost.
    SetState(FindState()); // it waits, however soon the wish comes
}
void Component_WishingWell::PayToRefresh() {
    const Wishes::ConfigPtr well = Wishes::CurrentConfig();
    // No dialog while a wish is owed, as Pay would refuse the gems anyway. Pay tests it again on
    // confirmation, since things may change while the dialog is open.
    if (!well || Wishes::IsWishOwed()) return;
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           "Script/Dialog_ConfirmPurchase_Header", "Dialogs/Den_Event_WW_Context_Coin",
                           CurrencyID::Premium, well->WishCostGems, true,
                           MatchObjectDefinition::Find(well->WishCostItemId), true,
                           Action([self = engine::Ref<Component_WishingWell>(this)] {
                               if (self) self->BuyWish();
                           })),
                       PopupAdditionMode::REPLACE);
}

// Marks the wish as seen, which hides the exclamation mark at the next poll. SetState sets the
// mark back to 0 when a new wish starts.
void Component_WishingWell::ShowWish() {
    if (m_state != WWState::GOAL_ACTIVE) return;
    engine::Preferences::SetInt(k_seenWish, 1);
    PopupManager::Show("ModalDialog_WishingWell", PopupAdditionMode::STACK);
}

} // namespace game
