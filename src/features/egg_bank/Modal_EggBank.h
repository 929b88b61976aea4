#pragma once

#include "engine/object/Object.h"
#include "engine/object/Routine.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Slider.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <string>
#include <vector>

namespace game {

class Component_EggBankItem;
class Component_UGUI_DrawnObjectIcon;

// The eggs in the bank. A tap opens one; when all are open, what was in them can be bought.
class Modal_EggBank : public UGUI_UpgradedModalDialog {
    COMPONENT(Modal_EggBank, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> mysteryEggLabel, openBankCostLabel;
    engine::Ref<engine::Button> openBankButton;
    std::vector<engine::Ref<Component_EggBankItem>> EggList;
    engine::Ref<engine::Slider> ProgressBar;
    engine::Ref<engine::Object> MysteryEggFx; // while the mystery egg comes along
    FIELDS(Modal_EggBank, mysteryEggLabel, openBankCostLabel, openBankButton, EggList, ProgressBar,
           MysteryEggFx)

    void OnOpenBank();
    void OnClose() { Hide(); }
    METHODS(Modal_EggBank, OnOpenBank, OnClose)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void SetUpOnCreate() override;

private:
    void OnEggBankUpdated();
};

// One place in the bank.
class Component_EggBankItem : public engine::Component {
    COMPONENT(Component_EggBankItem, engine::Component)
public:
    engine::Ref<engine::Object> TapLabel, Empty;
    engine::Ref<Component_UGUI_DrawnObjectIcon> ItemIcon;
    FIELDS(Component_EggBankItem, TapLabel, Empty, ItemIcon)

    void SetData(std::size_t place);

    void OnClick();
    METHODS(Component_EggBankItem, OnClick)

private:
    engine::Routine Reveal(bool wasDecided);

    std::size_t m_place = 0;
    std::string m_shown;      // a kind; "" while it is empty
    bool m_isOpening = false; // the egg still wobbles
};

} // namespace game
