/*
 * Declares the dialog that lists the victory chests, the card that draws one slot, and a second
 * dialog that asks before gems are spent on a chest. A slot number ties them together: SetChest
 * gives a card its slot, and the confirmation carries one in its definition.
 */
#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"
#include "features/chests/VictoryChestManager.h"
#include "ui/popups/DoubleTapGuard.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <vector>

namespace engine {
// The Refs below hold these types by name alone. Code that calls into them needs their own
// headers.
class Button;
class Label;
class ListView;
class Slider;
class StateSwitch;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class Component_UGUI_LootInfoButton;

// One slot of the room, as a card.
class Component_UGUI_VictoryChestRoom_ChestItem : public engine::Component {
    COMPONENT(Component_UGUI_VictoryChestRoom_ChestItem, engine::Component)
public:
    engine::Ref<engine::StateSwitch> Look; // "StartUnlock", "OpenNow", "CannotUnlock", "Ready" or "Empty"
    engine::Ref<engine::Label> NameLabel, TimeLabel, VideoLabel, PriceLabel;
    engine::Ref<engine::Slider> TimeBar;
    engine::Ref<engine::Button> BuyButton;
    engine::Ref<engine::Object> VideoButton;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<Component_UGUI_LootInfoButton> Odds;
    std::vector<engine::Ref<Component_UGUI_DrawnObjectIcon>>
        Finds; // an empty slot shows what a chest may hold
    // Starts as true, so a card for which nothing else is set asks first.
    bool asksBeforeItBuys = true;
    // m_slot, m_nextUpdate and m_guard are left out, being state of the running card and not part
    // of its layout.
    FIELDS(Component_UGUI_VictoryChestRoom_ChestItem, Look, NameLabel, TimeLabel, VideoLabel, PriceLabel,
           TimeBar, BuyButton, VideoButton, Icon, Odds, Finds, asksBeforeItBuys)

    void StartPressed();
    void BuyPressed();
    void CollectPressed();
    void VideoPressed();
    METHODS(Component_UGUI_VictoryChestRoom_ChestItem, StartPressed, BuyPressed, CollectPressed, VideoPressed)

    void SetChest(int slot);

    void Tick() override;

private:
    void ShowWhereItGoes(const MatchObjectDefinition* chest) const;
    void ShowFinds();
    void ShowTime();

    int m_slot = 0;
    double m_nextUpdate = 0;
    DoubleTapGuard m_guard; // since it shows what it does
};

// Three chests that open one after the other.
class Component_UGUI_ModalVictoryChestRoom : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalVictoryChestRoom, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::ListView> chestItems;
    FIELDS(Component_UGUI_ModalVictoryChestRoom, chestItems)

    void OnClose() { Hide(); }
    METHODS(Component_UGUI_ModalVictoryChestRoom, OnClose)

    static void Open();
    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void OnEnabled() override;
    void OnDisabled() override;

private:
    void RefreshChests();
};

struct PurchaseConfirmationDefinition : ModalDialogDefinition {
    // The base gets the dialog's name here, so whoever shows the confirmation supplies only the
    // slot.
    explicit PurchaseConfirmationDefinition(int chestId)
        : ModalDialogDefinition("ModalDialog_VictoryChestRoom_PurchaseConfirmation"), ChestId(chestId) {}

    int ChestId; // its slot
};

// Asks before a chest is opened for gems. It may get ready meanwhile.
class Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem
    : public ModalView<PurchaseConfirmationDefinition, UGUI_UpgradedModalDialog> {
    // The base named here is the dialog class, although the template ModalView stands between the
    // two.
    COMPONENT(Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem, UGUI_UpgradedModalDialog)
public:
    // The same kind of card as in the room, so a change to the card's looks or buttons reaches
    // this dialog too.
    engine::Ref<Component_UGUI_VictoryChestRoom_ChestItem> Chest;
    FIELDS(Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem, Chest)

    void OnClose() { Hide(); }
    METHODS(Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem, OnClose)

protected:
    // The definition arrives with its own type, so ChestId can be read without a cast.
    void Fill(const PurchaseConfirmationDefinition& definition) override;
};

} // namespace game
