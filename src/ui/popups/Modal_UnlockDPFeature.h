#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <functional>

namespace game {

// How much of the dragon power that something needs the player has.
class Component_NGUI_DragonPowerUnlockMeter : public engine::Component {
    COMPONENT(Component_NGUI_DragonPowerUnlockMeter, engine::Component)
public:
    engine::Ref<engine::Slider> bar;
    engine::Ref<engine::Label> label;
    FIELDS(Component_NGUI_DragonPowerUnlockMeter, bar, label)

    void SetData(int needed);

    static std::string WordsFor(int needed); // "50/70 to unlock", or that a tap unlocks

    void Tick() override;

private:
    int m_needed = 0, m_shown = -1;
};

// A feature that is still locked. The template has its picture and its words, if the definition brings none.
struct UnlockDPFeatureDefinition : ModalDialogDefinition {
    UnlockDPFeatureDefinition(std::string prefabName, int needed)
        : ModalDialogDefinition(std::move(prefabName)), DP(needed) {}

    int DP;
    std::string Title, Message; // terms; "{0}" stands for the dragon power
};

class Modal_UnlockDPFeature : public ModalView<UnlockDPFeatureDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Modal_UnlockDPFeature, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> TitleLabel, DescLabel;
    engine::Ref<Component_NGUI_DragonPowerUnlockMeter> Meter;
    FIELDS(Modal_UnlockDPFeature, TitleLabel, DescLabel, Meter)

    void OnGetDragonsClick();
    void OnClick_TooltipButton(); // what dragon power is
    void OnClose() { Hide(); }
    METHODS(Modal_UnlockDPFeature, OnGetDragonsClick, OnClick_TooltipButton, OnClose)

protected:
    void Fill(const UnlockDPFeatureDefinition& definition) override;
};

} // namespace game
