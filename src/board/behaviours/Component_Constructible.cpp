/*
 * Lets a building site take in work until its time is used up, and then puts the building in its
 * place. AddWork runs the timer down and Tick shows on the bar how far it is. The bar's button
 * leads through a question to SpeedUp, which takes gems and leaves one second of work, so the end
 * comes through AddWork and FinishBuilding in either case. A site needs Init or RestoreFrom first,
 * since without a target no work counts.
 */
#include "board/behaviours/Component_Constructible.h"

#include "analytics/Track.h"
#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "framework/events/SystemEventManager.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "sound/AudioManager.h"
#include "sound/SoundIds.h"
#include "texts/Localization.h"
#include "ui/popups/ModalDialogDefinition.h"
#include "ui/popups/PopupManager.h"

namespace game {

REGISTER_COMPONENT(Component_Constructible)

void Component_Constructible::Init(const BuildMenu_ItemDefinition& item) {
    m_targetDefinition = item.ObjectDef;
    m_timeLeft.Set(item.BuildSeconds);
    m_speedUpCost = item.SpeedUpCost;
}

void Component_Constructible::SetUpOnCreate() {
    m_bar.speedUp = [this] { AskToSpeedUp(); };
}

void Component_Constructible::AddWork(float seconds) {
    // Work that still arrives after the end must not put up a second building.
    if (Done || !m_targetDefinition) return;
    m_timeLeft.Update(seconds);
    if (m_timeLeft.Done()) return FinishBuilding();
    m_bar.Worked(*Get<DrawnObject>());
}
void Component_Constructible::Tick() {
    m_bar.Update(m_timeLeft.PercentElapsed());
}

void Component_Constructible::FinishBuilding() {
    // Set before the replacement, so that the site offers no more work while it is being
    // exchanged.
    Done = true;
    Get<DrawnObject>()->DestroyAndReplaceWith(*m_targetDefinition, true, ItemSource::Untracked, true);
    AudioManager::Play(SoundClipId::SFX_BuildingFinished);
    if (m_spedUp) ObjectAnim::ShakeCamera_VerticalImpact();
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnConstructionCompleted);
}

// --- Finishing it for gems ---

void Component_Constructible::AskToSpeedUp() {
    if (m_timeLeft.TimeLeft() <= 1) return; // gems can't make it any sooner
    // The question stays open while dragons work on, so it holds a Ref and not a bare pointer to
    // the site.
    const auto speedUp = [site = engine::Ref<Component_Constructible>(this)] {
        if (site) site->SpeedUp(); // the building may stand by now
    };
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           Localization::Translate("Script/Dialog_SpeedUpConstruction_Title"),
                           Localization::Translate("Script/Dialog_SpeedUpConstruction_Body"),
                           CurrencyID::Premium, m_speedUpCost, true, nullptr, false, speedUp),
                       PopupAdditionMode::STACK);
}

// The last second is still the dragons'.
void Component_Constructible::SpeedUp() {
    // Two questions could be answered one after the other; the second must not cost gems again.
    if (m_spedUp || Done) return;
    const DrawnObject& site = *Get<DrawnObject>();
    const Price price{CurrencyID::Premium, m_speedUpCost, EnumEconSpendType::SPEEDUP, site.Definition,
                      std::int64_t(site.GUID())};
    // Paying and shortening belong to one step of saving, so that neither is kept without the
    // other. If the payment fails, the time stays as it was.
    const bool isPaid = VGSaveLoad::InOneStep([&] {
        if (!price.TryPay()) return false;
        // With 600 seconds left this adds -599, which leaves 1. With 0.4 left, 1 - 0.4 is above 0,
        // so 0 is added and the work doesn't get longer.
        m_timeLeft.AddTime(std::min(1 - m_timeLeft.TimeLeft(), 0.f));
        return true;
    });
    if (!isPaid) return;
    m_spedUp = true;
    m_bar.speedUp = nullptr;
    m_bar.Remove(); // it comes back without the button
    Track::SpendGems_SpeedUpBuild(m_speedUpCost);
    engine::Template::CreateAt("ParticleRoot_SpeedUp", site.DrawnObjectPosition());
    AudioManager::PlayAt(SoundClipId::SFX_SpeedUpBuild, site.Root(), site.DrawnObjectPosition());
}

// --- Saving ---

void Component_Constructible::SaveTo(SaveData_DrawnObject& saved) const {
    // Whether gems were spent isn't written down. A site that is loaded after that finishes
    // without shaking the camera.
    if (m_targetDefinition)
        saved.m_constructibleData = {m_targetDefinition->PrefabName, m_timeLeft.GetSaveDataObject(),
                                     m_speedUpCost};
}

void Component_Constructible::RestoreFrom(const SaveData_DrawnObject& saved) {
    const auto& site = saved.m_constructibleData;
    m_targetDefinition = site ? MatchObjectDefinition::Find(site->m_targetPrefabName) : nullptr;
    // A site that doesn't know its building could never be finished, so loading it fails here.
    if (!m_targetDefinition) throw engine::FormatError("nobody knows what is built there");
    // Without a saved time the timer stays as it is.
    if (site->m_timeLeft) m_timeLeft = Timer(*site->m_timeLeft);
    m_speedUpCost = site->m_speedUpCost;
}

} // namespace game
