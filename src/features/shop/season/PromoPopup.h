#pragma once

#include "engine/draw/gpu/Texture.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "ui/popups/NGUI_ModalDialog.h"
#include "ui/widgets/TimeLeft.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

// Tells of something new in the shop.
struct PromoPopupDefinition : ModalDialogDefinition {
    explicit PromoPopupDefinition(std::string prefabName) : ModalDialogDefinition(std::move(prefabName)) {}

    std::string Title, Body, Button;          // terms
    std::vector<std::string> Things;          // kinds to be seen, up to three
    engine::TexturePtr Image;                 // or a picture
    std::function<double()> SecondsLeft = {}; // none: it doesn't end
    Action Go;                                // the button was pressed
    Action NotNow;                            // it was closed
};

class Component_UGUI_ModalPromo : public ModalView<PromoPopupDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_ModalPromo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> HeaderText, BodyText, ButtonLabel;
    engine::Ref<engine::Picture> SplashImage;
    std::vector<engine::Ref<engine::Object>> Things; // places for them, each with rays
    engine::Ref<TimeLeft> Time;
    FIELDS(Component_UGUI_ModalPromo, HeaderText, BodyText, ButtonLabel, SplashImage, Things, Time)

    void OnGoClicked();
    void OnCloseClicked() { Hide(); }
    METHODS(Component_UGUI_ModalPromo, OnGoClicked, OnCloseClicked)

protected:
    void Fill(const PromoPopupDefinition& definition) override;
    void OnClosed() override;

private:
    bool m_goes = false;
};

} // namespace game
