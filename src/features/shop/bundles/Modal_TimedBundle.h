/*
 * Declares the dialog for one bundle and the definition that carries the bundle to it. The dialog
 * reads the bundle back from that definition, in Fill as well as while it shows.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "features/shop/bundles/BundleService.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/TimeLeft.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct ModalTimedBundleDefinition : ModalDialogDefinition {
    // Taken by value and moved, so the dialog owns its bundle and a reload of the table can't pull
    // it away.
    explicit ModalTimedBundleDefinition(BundleData bundle)
        : ModalDialogDefinition("ModalDialog_TimedBundle"), bundleData(std::move(bundle)) {}

    BundleData bundleData;
};

// Sells a bundle while its time runs.
class Modal_TimedBundle : public ModalView<ModalTimedBundleDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_TimedBundle, NGUI_ModalDialog)
public:
    engine::Ref<engine::Object> Things, gemIcon;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Chest;
    engine::Ref<engine::Label> buttonLabel, Discount;
    engine::Ref<TimeLeft> timer;
    FIELDS(Modal_TimedBundle, Things, gemIcon, Chest, buttonLabel, Discount, timer)

    void OnPurchase();
    void OnClose() { Hide(); }
    METHODS(Modal_TimedBundle, OnPurchase, OnClose)

    void Tick() override;

protected:
    void Fill(const ModalTimedBundleDefinition& definition) override;

private:
    // The cast relies on this view being opened with its own type of definition, and on
    // m_definition being set.
    const BundleData& Bundle() const {
        return static_cast<const ModalTimedBundleDefinition&>(*m_definition).bundleData;
    }
};

} // namespace game
