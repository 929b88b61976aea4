/*
 * Runs the two dialogs of the daily pass: one asks before the purchase, the other shows what was
 * collected. In the first, okay only sets m_isWanted and hides the dialog; OnClosed then reports
 * the choice and starts or cancels the purchase. The second only reads the stored pass, so the
 * gems must have been given before it opens.
 */
#include "features/shop/pass/DailyPassDialogs.h"

#include "analytics/VGAnalyticsHelper.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/shop/gems/Billing.h"
#include "features/shop/gems/PurchaseEvents.h"
#include "features/shop/pass/DailyPass.h"
#include "framework/logging/ErrorReporting.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalDailyPassConfirm)
REGISTER_COMPONENT(Component_UGUI_ModalCollectDailyGems)

void Component_NGUI_ModalDailyPassConfirm::Fill(const ModalDailyPassConfimationDefinition& definition) {
    const PremiumCurrencyPackDefinition& pack = definition.PackDefinition;
    // A yes from an earlier showing must not start a purchase when this one is closed.
    m_isWanted = false;
    UIUtils::SafeSetText(BodyText, Localization::Translate("Script/Dialog_DailyGems_Confirm_Body",
                                                           pack.NumberOfGems, pack.SubscriptionDays));
    UIUtils::SafeSetText(Price, pack.LocalizedCost);
}

void Component_NGUI_ModalDailyPassConfirm::Event_OkayClicked() {
    m_isWanted = true;
    Hide();
}
void Component_NGUI_ModalDailyPassConfirm::OnClosed() {
    // Asked again at closing, since the pass may have started while the dialog was open. In that
    // case neither the purchase nor the two events below happen.
    if (m_isWanted && !DailyPass::CanBeBought()) // it came as a gift meanwhile
        return ErrorReporting::RecordException(
            "DailyPassAlreadyExists",
            "Tried to show the DailyPass purchase popup when DailyPass already exists.");
    VGAnalyticsHelper::SendUIEvent("DailyPassConfirm", m_isWanted ? "Okay" : "Cancel");
    // The definition is kept under its base type; this view is filled only with this kind, so the
    // cast holds. The pack is a reference into it and not a copy.
    const auto& pack = static_cast<const ModalDailyPassConfimationDefinition&>(*m_definition).PackDefinition;
    if (m_isWanted)
        Billing::TryMakePurchase(pack);
    else
        PurchaseEvents::SendStoreFunnelIAPEvent("iap", "cancel", &pack);
}

void Component_UGUI_ModalCollectDailyGems::Event_OkayClicked() {
    VGAnalyticsHelper::SendUIEvent("CollectDaily", "Okay");
    Hide();
}

void Component_UGUI_ModalCollectDailyGems::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_ModalDialog::InitFromDefinition(definition);
    const SaveData_DailyPass* pass = DailyPass::Instance();
    // The texts below all come from the record, so without one the dialog is refused before they
    // are filled.
    if (!pass) {
        GuiManager::ErrorMessage(
            "Trying to set info for a Daily Dragon Gems collect window, but DailyPass.Instance is null.");
        return Refuse();
    }
    // Missed days aren't stored but follow from the other counts: 30 started with, 5 collected and
    // 22 left make 3 missed. This fits because giving the gems has just settled the days left.
    const int missed = pass->TotalDaysStartedWith - pass->DaysCollected - pass->DaysLeftToCollect;
    UIUtils::SafeSetText(_labelPlusGems, Localization::Translate("Shop/DailyPass_Gems", pass->GemsPerDay));
    UIUtils::SafeSetText(_bodyText, Localization::Translate("Shop/DailyPass_Collected", pass->DaysCollected,
                                                            missed, pass->DaysLeftToCollect));
    // With no day left the player is told that the pass is complete, not to come back tomorrow.
    UIUtils::SafeSetText(_labelOutlook,
                         Localization::Translate(pass->DaysLeftToCollect > 0 ? "Shop/DailyPass_Tomorrow"
                                                                             : "Shop/DailyPass_Complete"));
    AudioManager::Play(SoundClipId::SFX_CollectDailyGems);
    // The particles and the growing both hang on the icon; without it the dialog is complete with
    // its texts and sound.
    if (!_giantGemIcon) return;
    engine::Template::Create("ParticleRoot_GemPurchase", _giantGemIcon);
    // Set before the tween, which grows the icon from half to full size in 0.35 seconds; OutBack
    // goes a little beyond the goal and then settles.
    _giantGemIcon->SetLocalScale(0.5f);
    engine::Tween::ScaleTo(_giantGemIcon, engine::Vec2{1, 1}, 0.35f).With(engine::Ease::OutBack);
}

} // namespace game
