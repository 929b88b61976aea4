/*
 * Shows the object in a glass case with its price and remaining time, and takes the player's
 * answer. Fill sets the name, icon and price, while Tick renews the time and closes the dialog
 * when the sale ends. Both ways of buying end in the case's own CompletePurchase, with the gem
 * price or with 0 after a video. The case can go while the dialog or a video is still there, so it
 * is checked before use.
 */
#include "features/dupes/Modal_ProgressionDupeOffer.h"

#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "engine/base/DateTime.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "features/ads/W2EManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Modal_ProgressionDupeOffer)

const engine::Ref<ProgressionDupe>& Modal_ProgressionDupeOffer::Case() const {
    return static_cast<const ModalProgressionDupeOffreDefinition&>(*m_definition).Case;
}

void Modal_ProgressionDupeOffer::Fill(const ModalProgressionDupeOffreDefinition& definition) {
    const MatchObjectDefinition* item = definition.Case ? definition.Case->GetLoot() : nullptr;
    // A case that is gone or empty has nothing to sell, so the dialog closes at once.
    if (!item) return Hide();
    std::string name = item->Name();
    if (item->HasVisibleLevel()) name += " " + item->GetVisibleLevelTextShortParenthetical();
    if (drawnObjectIcon)
        DrawnObjectCreation::CreateIcon_ForNGUI(item->PrefabName, {.container = drawnObjectIcon});
    UIUtils::SafeSetText(itemName, name);
    UIUtils::SafeSetText(description,
                         Localization::Translate("Script/ProgressionDupe_TimerLabel", name, "\n\n"));
    const std::string cost = std::to_string(definition.Case->GetGemCost());
    UIUtils::SafeSetText(purchaseButtonLabel, cost);
    UIUtils::SafeSetText(purchaseButtonLabel2, cost);
    // A function and not a number, so that the price can be read when it is needed; it is 0 once
    // the case is gone.
    if (W2EToggler) W2EToggler->Init([this] { return Case() ? Case()->GetGemCost() : 0; }, true);
}

void Modal_ProgressionDupeOffer::Tick() {
    if (!IsShowing()) return;
    // IsForSale is true only with a timer, so the pointer read below isn't null.
    if (!Case() || !Case()->IsForSale()) return Hide();
    const TimerData& left = *Case()->GetTimer();
    UIUtils::SafeSetText(timer, FormatTimeSpanWithUnits(engine::TimeSpan::FromSeconds(left.RemainingTime)));
    // Fills up as the time runs out: 0.25 left puts it at 0.75.
    UIUtils::SafeSetSlider(slider, float(1 - left.GetRemainingTimePercentage()));
}

std::string Modal_ProgressionDupeOffer::FormatTimeSpanWithUnits(engine::TimeSpan span) {
    // A span below zero counts as 0. Hours don't wrap into days: 90000 s shows 25 of them.
    const auto seconds = std::max<std::int64_t>(std::int64_t(span.TotalSeconds()), 0);
    const auto unit = [](const char* term, std::int64_t count) {
        return Localization::Translate(term, count);
    };
    std::string text = unit("Script/Time_Second_Unit", seconds % 60);
    if (seconds > 0) text = unit("Script/Time_Minute_Unit", seconds / 60 % 60) + " " + text;
    if (seconds >= 3600) text = unit("Script/Time_Hour_Unit", seconds / 3600) + " " + text;
    return text;
}

void Modal_ProgressionDupeOffer::OnPurchase() {
    Hide();
    if (!Case()) return;
    const int cost = Case()->GetGemCost();
    if (Currencies::EnsureGems(cost)) Case()->CompletePurchase(cost);
}

void Modal_ProgressionDupeOffer::OnW2E() {
    if (!Case()) return;
    // The offer goes on while the video runs, so that the case stays.
    const auto offer = std::static_pointer_cast<ModalProgressionDupeOffreDefinition>(m_definition);
    // Holds the definition and not the dialog, which may be hidden by then. The event goes first
    // because it reports the time left, and CompletePurchase stops the timer.
    const auto buy = [offer] {
        if (!offer->Case) return false;
        offer->Case->SendEvent("rewarded_skip");
        return offer->Case->CompletePurchase(0);
    };
    // If no video starts, the dialog stays open and no click is reported.
    if (!W2EManager::Instance().TryPlayW2EVideo(W2EManager::Feature::DuplicateItem, Case()->GetGemCost(),
                                                buy))
        return;
    Case()->SendEvent("rewarded_click");
    Hide();
}

} // namespace game
