/*
 * Takes a glass case from its appearance to its end, in two stages. An unsold case gets a timer
 * and a CountDown routine that destroys it when the time is up; a tap opens the offer, and
 * CompletePurchase swaps the case for a bought one. A tap on that one runs AwardDupe, which swaps
 * it for the object itself. The loot bundle carries the object from stage to stage, and its kind
 * decides the icon, the price and the size of the case. The timer lives in a service outside the
 * case, so it has to be stopped separately.
 */
#include "features/dupes/ProgressionDupe.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/Component_ConfirmButton.h"
#include "board/behaviours/Component_ProgressMeter.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/EconomyEvents.h"
#include "data/time/ITimerService.h"
#include "data/time/TimeFormatUtils.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/pick/Collider.h"
#include "features/ads/Component_W2E_Toggler.h"
#include "features/dupes/Modal_ProgressionDupeOffer.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/Level.h"
#include "presentation/Flasher.h"
#include "sound/AudioManager.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(ProgressionDupe)

template <auto Method> static bool Register(const char* name) {
    // Each method gets a function of its own without captures; an object that lacks this component
    // is passed by.
    return CustomCalls::OnObject(name, [](DrawnObject* object) {
        if (auto* dupe = object->Get<ProgressionDupe>()) (dupe->*Method)();
    });
}
// The array exists to run the registrations while the program starts. The names must match those
// in the object table.
static const bool s_dupeCalls[]{
    Register<&ProgressionDupe::OnProgressionDupeCaseCreation>("Created_ProgressionDupe_Case"),
    Register<&ProgressionDupe::OnProgressionDupeCasePurchasedCreation>(
        "Created_ProgressionDupe_Case_Purchased"),
    Register<&ProgressionDupe::CustomCall_ProgressionDupeDialogOpen>("CustomCall_ProgressionDupeDialogOpen"),
    Register<&ProgressionDupe::CustomCall_ProgressionDupePurchasedTap>(
        "CustomCall_ProgressionDupePurchasedTap"),
};

// --- What it is ---

std::string ProgressionDupe::GetPrefabForWidthAndHeight(const MatchObjectDefinition& inside, bool purchased) {
    // Something 2 wide and 1 high gets ProgressionDupe_Case_2x1, and
    // ProgressionDupe_Case_Purchased_2x1 once bought. CompletePurchase refuses a size that has no
    // purchased prefab.
    return fmt::format("ProgressionDupe_Case_{}{}x{}", purchased ? "Purchased_" : "", inside.WidthInTiles,
                       inside.HeightInTiles);
}

void ProgressionDupe::SetUpOnCreate() {
    m_case = Get<DrawnObject>();
}

MatchObjectDefinition* ProgressionDupe::GetLoot() const {
    // Only the first entry counts, whatever else the bundle holds.
    const LootBundle& inside = m_case->CustomLootBundle();
    if (!inside.PrefabLoot.empty()) return MatchObjectDefinition::Find(inside.PrefabLoot.front());
    GuiManager::ErrorMessage("Tried to obtain prefab from loot bundle but it was empty.");
    return nullptr;
}

int ProgressionDupe::GetGemCost() const {
    const MatchObjectDefinition* inside = GetLoot();
    return inside ? inside->GetDupeCostGems(Game::InAnEventArea()) : 0;
}

void ProgressionDupe::SendEvent(const std::string& step, int gems) const {
    const TimerData* timer = GetTimer();
    // Without a timer the time left is sent as -1, so events that should carry it must go out
    // before StopTimer.
    VGAnalyticsHelper::SendProgressionDupeEvent(step, GetLoot(), timer ? timer->RemainingTime : -1,
                                                Game::CurrentLevel()->ID, gems);
}

// --- Its time ---

// GUIDs are unique only within a level.
std::string ProgressionDupe::GetDupeId() const {
    // Built afresh for each timer call, so its parts must stay the same while the timer runs.
    // Otherwise the timer isn't found and the case counts as expired.
    return fmt::format("{}{}_{}", m_case->GetOriginalPrefabName(), m_case->GUID(), Game::CurrentLevel()->ID);
}

const TimerData* ProgressionDupe::GetTimer() const {
    return VGServices::GetTimerService()->GetTimer(GetDupeId());
}
bool ProgressionDupe::IsForSale() const {
    const TimerData* timer = GetTimer();
    // A timer that is there but not in this state doesn't count as a sale.
    return timer && timer->Status == EnumTimerStatus::STARTED;
}

void ProgressionDupe::StartTimer() {
    const int seconds = Game::InAHomeArea() ? HalcyraAppConfig::PROGRESSION_HOME_DUPE_DURATION()
                                            : HalcyraAppConfig::PROGRESSION_EVENT_DUPE_DURATION();
    StopTimer(); // one of an earlier case that had this GUID and ended unseen
    VGServices::GetTimerService()->AddTimer({.ID = GetDupeId(), .Duration = double(seconds)}, true);
}
void ProgressionDupe::StopTimer() {
    VGServices::GetTimerService()->StopTimer(GetDupeId());
}

engine::Routine ProgressionDupe::CountDown() {
    constexpr float k_untilMergeIsRead = 2.2f; // its points and its bonus would lie under the bar
    co_await engine::Seconds{m_case->LoadedFromSave ? 0 : k_untilMergeIsRead};
    co_await engine::NextFrame{}; // the case may still be on its way into the board
    const engine::Ref<Component_ProgressMeter> bar =
        m_case->AttachProgressBar("NGUI_InWorld_TimedownMeter_Dupe", true, -0.2f);
    if (auto* video = bar ? bar->ProgressBar()->GetInChildren<Component_W2E_Toggler>() : nullptr)
        video->Init([cost = GetGemCost()] { return cost; }, false);
    // An open offer or a running video holds the definition and so keeps an expired case here.
    // Once it is let go, the next check, about a second later at most, ends the loop. A restored
    // case without a timer never enters it.
    while (IsForSale() || !m_offer.expired()) {
        if (const TimerData* timer = GetTimer(); timer && bar) {
            // The bar shrinks, unlike the slider in the dialog: 30 s left of 120 gives 0.25.
            bar->SetProgress(float(timer->RemainingTime / timer->Duration));
            bar->SetText(
                TimeFormatUtils::AsTimeRemaining(engine::TimeSpan::FromSeconds(timer->RemainingTime)));
        }
        co_await engine::RealSeconds{1};
    }
    SendEvent("expire");
    StopTimer();
    engine::Template::CreateAt("ParticleRoot_EarthImpact",
                               {m_case->X(), m_case->Y(), m_case->GetProperZDepth() - 0.5f});
    m_case->DestroyDrawnObject(DeathReasonID::LifeTimedOut);
}

// --- For sale ---

void ProgressionDupe::OnProgressionDupeCaseCreation() {
    AudioManager::PlayAt(SoundClipId::SFX_DupeAppears, Owner(), m_case->DrawnObjectPosition());
    CreateDupeIcon();
    // A restored case goes on; if its timer is gone, its time ran out while the player was away.
    if (!m_case->LoadedFromSave) {
        // The timer has to be there before the event, which reports the time left, and before
        // CountDown, which takes a missing timer for an expired one.
        StartTimer();
        SendEvent("visible");
    }
    StartRoutine(CountDown());
}

void ProgressionDupe::CreateDupeIcon() {
    constexpr float k_shareOfCase = 0.85f;
    const MatchObjectDefinition* kind = GetLoot();
    DrawnObject* inside = kind ? DrawnObject::Create(kind->PrefabName, ItemSource::Untracked) : nullptr;
    if (!inside) return;
    inside->InitAsDrawOnly();
    engine::Object& root = *inside->Root();
    // The height of the case limits both sides of the object: a case 2 high leaves 1.7, so an
    // object 3.4 wide is scaled by 0.5. Smaller ones keep their size.
    const float room = m_case->DrawnBounds().Size().y * k_shareOfCase;
    root.SetParent(Owner(), false); // the case may be springing: this way both have the same scale
    root.SetLocalPosition({0, 0, 0.01f});
    const engine::Vec3 size = inside->DrawnBounds().Size();
    if (const float largest = std::max(size.x, size.y); largest > room) root.SetLocalScale(room / largest);
    for (engine::Collider* touchable : root.GetAllInChildren<engine::Collider>())
        touchable->SetEnabled(false); // taps reach the case
}

void ProgressionDupe::CustomCall_ProgressionDupeDialogOpen() {
    Globals::LogEngineMessage(
        fmt::format(">>>>>>>>>>>>>>>>>>>>>>>>>>>>>>> CustomCall_ProgressionDupeDialogOpen : {} -- {}",
                    m_case->Definition->PrefabName, m_case->CustomLootBundle().HasLoot()));
    // The second check prevents another offer for the same case, also while a video started from
    // the first one is running.
    if (!IsForSale() || !m_offer.expired()) return;
    const auto offer = std::make_shared<ModalProgressionDupeOffreDefinition>(*this);
    // Held weakly, because a shared pointer here would keep the offer alive and CountDown would
    // never end.
    m_offer = offer;
    PopupManager::Show(offer, PopupAdditionMode::STACK);
    SendEvent("click");
}

bool ProgressionDupe::CompletePurchase(int gems) {
    const MatchObjectDefinition* inside = GetLoot();
    MatchObjectDefinition* boughtKind =
        inside ? MatchObjectDefinition::Find(GetPrefabForWidthAndHeight(*inside, true)) : nullptr;
    // Nothing has changed yet at this point, so a case without contents, without a purchased
    // prefab of its size or already on its way out costs nothing. The swap below also comes before
    // the charge, for the same reason.
    if (!boughtKind || m_case->IsDying()) return false;
    m_case->Deselect();
    DrawnObject* bought = m_case->DestroyAndReplaceWith(*boughtKind, false, ItemSource::Untracked, false);
    if (!bought) return false;
    bought->UpdateZ(true);
    bought->CustomLootBundle().AddLoot(inside->PrefabName, ItemSource::FromDupe());
    // A video passes 0, which leaves out both the purchase event and the charge. A caller with a
    // price must first make sure that the gems are there, as OnPurchase does.
    if (gems > 0) {
        SendEvent("purchase", gems);
        Price{CurrencyID::Premium, gems, EnumEconSpendType::DUPLICATE, inside}.TryPay();
    }
    StopTimer();
    Game::CurrentLevel()->Save(); // the price and the goods at once
    return true;
}

// --- Bought ---

void ProgressionDupe::OnProgressionDupeCasePurchasedCreation() {
    // No timer and no countdown start here: a bought case waits for its tap.
    CreateDupeIcon();
    Component_ConfirmButton::ShowFor(*m_case);
    for (const SoundClipId sound : {SoundClipId::SFX_DupeGlassCracks_1, SoundClipId::SFX_DupeGlassCracks_2})
        AudioManager::PlayAt(sound, Owner(), m_case->DrawnObjectPosition());
}

void ProgressionDupe::CustomCall_ProgressionDupePurchasedTap() {
    // Taps during the 1.75 s of the opening are ignored; each would otherwise start another award
    // for the same case.
    if (GetLoot() && !m_award.IsRunning()) m_award = StartRoutine(AwardDupe());
}

// It ends with the case or its level. Then the case is still there on return.
engine::Routine ProgressionDupe::AwardDupe() {
    if (explosionParent) explosionParent->SetActive(true);
    co_await engine::Seconds{0.8f};
    AudioManager::PlayAt(SoundClipId::SFX_DupeGlassShatters, Owner(), m_case->DrawnObjectPosition());
    co_await engine::Seconds{0.2f};
    if (explosionParent) explosionParent->SetParent(nullptr); // the splinters fly on without the case
    for (const auto& part : {glass, cracks})
        if (part) part->SetEnabled(false);
    co_await engine::Seconds{0.75f};
    // The swap waits until the whole effect has played, so a routine cut short before this leaves
    // the case with its contents.
    MatchObjectDefinition* kind = GetLoot();
    if (!kind) co_return;
    m_case->Deselect();
    DrawnObject* award = m_case->DestroyAndReplaceWith(*kind, false, ItemSource::FromDupe(), true);
    if (!award) co_return;
    GameActionHandler::RegisterAction(GameActionTypeID::DupeJarOpened, award, 1);
    Flasher::FlashWhite(award->Root());
}

} // namespace game
