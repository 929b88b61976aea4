#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "features/ads/Component_W2E_Toggler.h"
#include "features/dupes/ProgressionDupe.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class TimeSpan;
}

namespace game {

class Component_NGUI_DrawnObjectIcon;

struct ModalProgressionDupeOffreDefinition : ModalDialogDefinition {
    explicit ModalProgressionDupeOffreDefinition(ProgressionDupe& dupeCase)
        : ModalDialogDefinition("Modal_ProgressionDupe"), Case(&dupeCase) {}

    engine::Ref<ProgressionDupe> Case;
};

// Sells what is in a glass case, for gems or for a video, while the time runs.
class Modal_ProgressionDupeOffer : public ModalView<ModalProgressionDupeOffreDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_ProgressionDupeOffer, NGUI_ModalDialog)
public:
    engine::Ref<Component_NGUI_DrawnObjectIcon> drawnObjectIcon;
    engine::Ref<engine::Label> itemName, description, timer;
    engine::Ref<engine::Label> purchaseButtonLabel, purchaseButtonLabel2; // the other is beside a video
    engine::Ref<engine::Slider> slider;
    engine::Ref<Component_W2E_Toggler> W2EToggler;
    FIELDS(Modal_ProgressionDupeOffer, drawnObjectIcon, itemName, description, timer, purchaseButtonLabel,
           purchaseButtonLabel2, slider, W2EToggler)

    void OnPurchase();
    void OnW2E();
    void BT_CloseBoxPressed() { Hide(); }
    METHODS(Modal_ProgressionDupeOffer, OnPurchase, OnW2E, BT_CloseBoxPressed)

    // "1h 2m 5s", "59m 59s"; "0s" for none.
    static std::string FormatTimeSpanWithUnits(engine::TimeSpan span);

    void Tick() override;

protected:
    void Fill(const ModalProgressionDupeOffreDefinition& definition) override;

private:
    const engine::Ref<ProgressionDupe>& Case() const;
};

} // namespace game
