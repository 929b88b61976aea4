#pragma once

#include "levels/challenge/ChallengeExitDefinition.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace engine {
class Label;
}

namespace game {

// More time for gems; the player's first is free.
class Component_UGUI_ModalBuyTime : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalBuyTime, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> HeaderLabel, TimeAddedLabel, GemCostLabel;
    engine::Ref<engine::Object> SpecialFreeBadge;
    FIELDS(Component_UGUI_ModalBuyTime, HeaderLabel, TimeAddedLabel, GemCostLabel, SpecialFreeBadge)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void OnConfirm();
    void OnCancel() { Hide(); }
    METHODS(Component_UGUI_ModalBuyTime, OnConfirm, OnCancel)

    static std::string TimeAddedText(int seconds); // "+1 minute"

protected:
    void OnClosed() override;

private:
    bool m_isConfirmed = false;
};

// What a player who wants out of a race can do instead.
class Modal_ChallengeExit : public ModalView<ChallengeExitDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_ChallengeExit, NGUI_ModalDialog)
public:
    void OnShopClicked() { HideAndRun(&ChallengeExitDefinition::OnShopClicked); }
    void OnBuyTimeClicked() { HideAndRun(&ChallengeExitDefinition::OnTimeClicked); }
    void OnExitAnywayClicked() { HideAndRun(&ChallengeExitDefinition::OnExitClicked); }
    void OnCancelClicked() { Hide(); }
    METHODS(Modal_ChallengeExit, OnShopClicked, OnBuyTimeClicked, OnExitAnywayClicked, OnCancelClicked)

protected:
    void Fill(const ChallengeExitDefinition&) override {}

private:
    void HideAndRun(Action ChallengeExitDefinition::* action);
};

// Leads to the shop, after the tip that it is open in a race, too.
class Modal_ChallengeShopTutorial : public NGUI_ModalDialog {
    COMPONENT(Modal_ChallengeShopTutorial, NGUI_ModalDialog)
public:
    void OnShopTutorialButtonPressed();
    void OnCancelClicked() { Hide(); }
    METHODS(Modal_ChallengeShopTutorial, OnShopTutorialButtonPressed, OnCancelClicked)
};

} // namespace game
