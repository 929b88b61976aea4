#pragma once

#include "engine/object/Task.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensViewPanel.h"
#include "features/social/dens/VGNakamaGroupService.h"

namespace game {

// Founds a den, or changes the player's. What was begun stays when he looks at another page.
class DensViewCreate : public DensViewPanel {
    COMPONENT(DensViewCreate, DensViewPanel)
public:
    engine::Ref<engine::InputField> DenName, Description, LeastPower;
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<engine::Label> Heading, Length, Kind, Power, Language, Visibility;
    engine::Ref<engine::Button> Found;
    engine::Ref<engine::Object> EditButtons, Waiting;
    FIELDS(DensViewCreate, DenName, Description, LeastPower, Emblem, Heading, Length, Kind, Power, Language,
           Visibility, Found, EditButtons, Waiting)

    void OnFound();
    void OnSave();
    void OnCancel();
    void OnEmblem();
    void OnKind();
    void OnPower();
    void OnLanguage();
    void OnVisibility();
    void OnHelpKind();
    void OnHelpVisibility();
    METHODS(DensViewCreate, OnFound, OnSave, OnCancel, OnEmblem, OnKind, OnPower, OnLanguage, OnVisibility,
            OnHelpKind, OnHelpVisibility)

    void SetUpOnCreate() override;
    void Open() override;
    void Tick() override; // the price follows the wallet

private:
    struct Form {
        std::string name, description, language;
        VGNakamaGroupApi::Metadata facts;
    };
    void ShowDen(const VGNakamaGroupApi::Group& den);
    void ShowOptions();
    void ShowPrice();
    void ShowButtons(bool isWaiting);
    void SetPowerChoice(int choice);
    std::optional<Form> ReadForm(); // none, and the player hears why, when something is missing
    engine::Task<> FoundDen(Form form);
    engine::Task<> SaveDen(Form form);

    int m_kind = 0, m_power = 1, m_language = 0; // the second one of VGDenUtils::DenDragonPowerTier
    bool m_isHidden = false;
    bool m_isWaiting = false; // for an answer, also while he looks at another page
    int m_shownCoins = -1;
};

} // namespace game
