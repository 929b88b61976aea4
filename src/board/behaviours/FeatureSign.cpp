#include "board/behaviours/FeatureSign.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "ui/popups/Modal_UnlockDPFeature.h"

namespace game {

static Component_NGUI_DragonPowerUnlockMeter* PowerShownBy(const Component_ProgressMeter* meter) {
    engine::Object* bar = meter ? meter->ProgressBar() : nullptr;
    return bar ? bar->Get<Component_NGUI_DragonPowerUnlockMeter>() : nullptr;
}

Component_ProgressMeter* ShowFeatureSign(DrawnObject& object, bool isLocked, int dragonPower,
                                         const char* openBar, float height) {
    Component_ProgressMeter* meter = object.GetProgressBar();
    if (meter && bool(PowerShownBy(meter)) != isLocked) {
        object.DetachProgressBar();
        return nullptr; // the other one comes next time
    }
    if (!meter) {
        meter = object.AttachProgressBar(isLocked ? "NGUI_InWorld_ProgressMeter_DragonPowerUnlock" : openBar,
                                         true, height);
        if (auto* power = PowerShownBy(meter)) power->SetData(dragonPower);
    }
    return isLocked || !meter || !meter->ProgressBar() ? nullptr : meter;
}

} // namespace game
