/*
 * Fills the isle's window, sells another isle from it, and shows the wanted thing's shape and the
 * way to the isle. The views keep no isle state of their own: they ask CloudIsleManager, which
 * also does the paying and drawing.
 */
#include "features/cloud_isle/Modal_CloudIsle.h"

#include "assets/PrefabDB.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "data/currencies/Currencies.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/cloud_isle/CloudIsleExperiment.h"
#include "features/cloud_isle/CloudIsleManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_ModalCloudIsle)
REGISTER_COMPONENT(Component_UGUI_ModalCloudIsle_Surfacing)
REGISTER_COMPONENT(CloudIsleWish)

void Component_UGUI_ModalCloudIsle::Fill(const CloudIsleModalDefinition& definition) {
    m_guard.Begin();
    const bool isReset = definition.Mode == CloudIsleModalMode::Reset;
    // When a reset is offered no lock is active any more, so that mode counts as having a shape
    // without one. Info without an active lock shows "Empty".
    const bool hasShape = isReset || CloudIsleManager::ActiveLock();
    UIUtils::SafeSetState(ModeStateSwitch, hasShape ? engine::EnumName(definition.Mode) : "Empty");
    UIUtils::SafeSetText(Title, Localization::Translate(isReset ? "Dialogs/CloudIsle_Reset_Header"
                                                                : "Dialogs/CloudIsle_Info_Header"));
    UIUtils::SafeSetText(GemCostLabel, std::to_string(k_cloudIsleExperiment->ResetGemCost));
    if (NextIsleTimeLeft)
        NextIsleTimeLeft->Show([] { return double(CloudIsleManager::GetTimeLeftForNextIsle()); }, false);
}

void Component_UGUI_ModalCloudIsle::BT_OnTapPayToReset() {
    if (m_guard.IsOn()) return;
    Hide();
    // The window may have stood open past midnight, so this is asked again before the player is
    // sent to get gems.
    if (!CloudIsleManager::IsResetAvailable()) return;
    if (!Currencies::EnsureGems(k_cloudIsleExperiment->ResetGemCost)) return;
    CloudIsleManager::ResetForGems();
}

void CloudIsleWish::OnEnabled() {
    const SaveData_CloudIsleLock* lock = CloudIsleManager::ActiveLock();
    auto* shape = Get<engine::Picture>();
    // Read only when enabled: a lock that changes while the picture is shown isn't followed until
    // the next time.
    shape->SetEnabled(lock != nullptr);
    if (lock) shape->sprite = PrefabDB::GetSpriteFromPrefab(lock->LockItem);
}

void Component_UGUI_ModalCloudIsle_Surfacing::BT_OnOkayButtonClicked() {
    Hide();
    const FeatureBeacon* isle = FeatureBeacon::Of(FeatureBeaconType::CloudIsle);
    CameraManager* camera = CameraManager::Instance();
    if (isle && camera) camera->SetFollowTarget(isle->Get<DrawnObject>(), true, false);
}

} // namespace game
