/*
 * Fills the entry modal from its definition and reports how the player left it. One state is
 * derived from the earned stamp and the mayhem, and it selects the look, the words and the
 * optional parts. A newly earned stamp is animated once per definition. Entering sets m_didEnter,
 * which OnClosed() reads to tell a cancel from an entry, so the flag has to be set before the
 * modal closes.
 */
#include "features/dragon_house/Modal_DragonHouseEntry.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "features/dragon_house/BunnyMayhem.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseEvents.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/DustBunnySpawnHandler.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(Modal_DragonHouseEntry)
REGISTER_COMPONENT(Modal_DH_UnlockDPFeature)

using Door = Modal_DragonHouseEntry::PopupState;

DragonHouseEntryDefinition::DragonHouseEntryDefinition(int stamp, std::string rewardId)
    : ModalDialogDefinition("Canvas-DragonHouse_Beacon_Enter"),
      PlayStampIndex(stamp),
      RewardId(std::move(rewardId)) {}

// The first match wins, so an earned stamp outranks the mayhem and cleaning. A stamp equal to the
// maximum means the crate, a smaller positive one a plain stamp. With stamp 0 an active mayhem
// comes before cleaning, and collected stamps matter only when neither applies.
static Door StateOf(const DragonHouseEntryDefinition& definition) {
    return definition.PlayStampIndex == BunnyMayhem::MaxMayhemStampCount ? Door::CrateCollected
           : definition.PlayStampIndex > 0                               ? Door::StampCollected
           : BunnyMayhem::IsMayhemActive()                               ? Door::MayhemActive
           : DustBunnySpawnHandler::IsTimeToClean()                      ? Door::TimeToClean
           : BunnyMayhem::GetMayhemStampCount() > 0                      ? Door::MayhemInactive
                                                                         : Door::Default;
}

void Modal_DragonHouseEntry::Fill(const DragonHouseEntryDefinition& definition) {
    const int earned = definition.PlayStampIndex;
    const Door state = StateOf(definition);
    // The enumerator's name serves as switch state and as text key, as in
    // "House/State_MayhemActive", so renaming an enumerator breaks both.
    UIUtils::SafeSetState(_stateSwitch, engine::EnumName(state));
    UIUtils::SafeSetText(Words, Localization::Translate("House/State_" + engine::EnumName(state)));
    UIUtils::SafeSetActive(Stamps.Get(), !definition.RewardId.empty());
    // An earned stamp decides the row by itself. Without one, a crate collected today shows the
    // full row, and otherwise the current count does.
    const int stamps = earned > 0                                  ? earned
                       : BunnyMayhem::DidCollectMayhemCrateToday() ? BunnyMayhem::MaxMayhemStampCount
                                                                   : BunnyMayhem::GetMayhemStampCount();
    UIUtils::SafeSetState(_stateStampsFull, "Stamp" + std::to_string(stamps));
    if (_imageReward && !definition.RewardId.empty()) _imageReward->CreateLayeredObject(definition.RewardId);
    UIUtils::SafeSetActive(Rays.Get(), state == Door::CrateCollected);
    if (state == Door::MayhemActive) {
        const int all = DragonHouseManager::Config()->MayhemConfig.BunnySpawnAmount;
        UIUtils::SafeSetText(_textBunniesRemaining, std::to_string(BunnyMayhem::GetMayhemBunniesCollected()) +
                                                        "/" + std::to_string(all));
        if (_textTimeRemaining)
            _textTimeRemaining->Show([] { return double(BunnyMayhem::GetMayhemSecondsRemaining()); }, true);
    }
    // The flag lives in the definition, not in the view, so filling again from the same definition
    // doesn't replay the stamp.
    if (earned > 0 && !std::exchange(definition.WasStampPlayed, true)) PlayStampCollection(earned);
}

// It falls in with a thump; the crate opens on rays.
void Modal_DragonHouseEntry::PlayStampCollection(int stamp) {
    using engine::Tween;
    constexpr float k_wait = 0.5f, k_fall = 0.25f;
    // Stamps count from 1 and pictures from 0: stamp 2 uses picture 1. A stamp without a picture
    // plays nothing, not even the punch of the crate.
    if (std::size_t(stamp) > _stampAnimation.size()) return;
    engine::Object* picture = _stampAnimation[std::size_t(stamp) - 1];
    // Scale 0 hides the picture for the first 0.5 s. It then appears at 2.6 and shrinks to 1
    // within 0.25 s, so sound and particles come at 0.75 s, and the crate's punch at 0.95 s.
    picture->SetLocalScale(0.f);
    Tween::Delay(picture, k_wait, [picture] {
        picture->SetLocalScale(2.6f);
        Tween::ScaleTo(picture, engine::Vec2{1, 1}, k_fall).With(engine::Ease::InCubic);
    });
    Tween::Delay(picture, k_wait + k_fall, [picture] {
        AudioManager::Play(SoundClipId::SFX_StarImpact);
        engine::Template::Create("ParticleRoot_GemPurchase", picture);
    });
    if (stamp == BunnyMayhem::MaxMayhemStampCount && _imageReward)
        Tween::PunchScale(_imageReward->Owner(), {0.35f, 0.35f}, 0.7f).After(k_wait + k_fall + 0.2f);
}

void Modal_DragonHouseEntry::OnEnterClick() {
    // Without the data the modal stays open and m_didEnter stays false, so closing it afterwards
    // still counts as a cancel.
    if (!DragonHouseManager::IsLoaded()) {
        DragonHouseManager::ReportDataProblem();
        return DragonHouseManager::ShowGenericErrorPopup();
    }
    // Set before Hide(), so that OnClosed() finds it and doesn't report a cancel after the
    // success.
    m_didEnter = true;
    for (const char* step : {"confirm_ok", "success"}) VGAnalyticsHelper::SendDragonHouseFunnelEvent(step);
    Hide();
    DragonHouseManager::LoadDefaultHouseLevel();
}
void Modal_DragonHouseEntry::OnClosed() {
    if (!m_didEnter) VGAnalyticsHelper::SendDragonHouseFunnelEvent("confirm_cancel");
}
// There is no way into the house from here, so closing is reported as a cancel without a
// condition.
void Modal_DH_UnlockDPFeature::OnClosed() {
    VGAnalyticsHelper::SendDragonHouseFunnelEvent("confirm_cancel");
}

} // namespace game
