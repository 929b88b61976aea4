#pragma once

#include "engine/anim/Tween.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <string>
#include <vector>

namespace engine {
class Label;
class Picture;
} // namespace engine

namespace game {

struct CRMRedeemPayloadData {
    std::string id; // a kind of object, or a land
    int amount = 0;
    std::string target; // a level; none: the camp
    FIELDS(CRMRedeemPayloadData, id, amount, target)
};

ENUM(RedeemNotifyType, int, Auto = 0, Manual) // whether the server waits to hear that it was given

struct RedeemGiftData {
    std::string id, product, status;
    int amount = 0;
    RedeemNotifyType redeemNotifyType = RedeemNotifyType::Auto;
    std::vector<CRMRedeemPayloadData> payloads;

    FIELDS_NAMED(RedeemGiftData, (id, "id"), (amount, "amount"), (product, "product"), (status, "status"),
                 (redeemNotifyType, "redeemNotifType"), (payloads, "payload"))
    bool IsWhole() const { return !id.empty(); } // by which it is given once
};

// Gifts that the maker sends to single players.
namespace CRMGifts {

void OnArrivedInCamp();                                  // fetches them, and what a code still owes
bool Complete(const std::vector<RedeemGiftData>& gifts); // false when one couldn't be given

} // namespace CRMGifts

class CRMRedeemModalDefintion : public ModalDialogDefinition {
public:
    explicit CRMRedeemModalDefintion(RedeemGiftData gift)
        : ModalDialogDefinition("ModalCRMRedeemItems"), Item(std::move(gift)) {
        CloseWithExternalTap = false;
    }
    RedeemGiftData Item;
};

// Says that something came that is no thing: land, or the gold pass. The player has it already.
class CRMRedeemPictureDefinition : public ModalDialogDefinition {
public:
    CRMRedeemPictureDefinition(std::string picture, std::string text, std::string nameInEvents)
        : ModalDialogDefinition("ModalCRMRedeemPicture"),
          Picture(std::move(picture)),
          Text(std::move(text)),
          NameInEvents(std::move(nameInEvents)) {}
    static std::shared_ptr<CRMRedeemPictureDefinition> GoldPass();
    static std::shared_ptr<CRMRedeemPictureDefinition> Land(const std::string& id);

    std::string Picture, Text, NameInEvents;
    std::string Art; // a template that stands in for the picture, if there is one
};

class CRMRedeemPictureModal : public ModalView<CRMRedeemPictureDefinition, NGUI_ModalDialog> {
    COMPONENT(CRMRedeemPictureModal, NGUI_ModalDialog)
public:
    engine::Ref<engine::Picture> picture;
    engine::Ref<engine::Label> text;
    FIELDS(CRMRedeemPictureModal, picture, text)

    void RedeemItems() { Hide(); }
    METHODS(CRMRedeemPictureModal, RedeemItems)

protected:
    void Fill(const CRMRedeemPictureDefinition& definition) override;
    void OnClosed() override;
};

// Shows what came, three things to a page. Closing it in any way gives them.
class CRMRedeemItemModal : public ModalView<CRMRedeemModalDefintion, NGUI_ModalDialog> {
    COMPONENT(CRMRedeemItemModal, NGUI_ModalDialog)
public:
    engine::Ref<engine::Object> grid, leftButton, rightButton; // the grid slides in a strip of one page
    FIELDS(CRMRedeemItemModal, grid, leftButton, rightButton)

    void Left() { ShowPage(m_pageIndex - 1); }
    void Right() { ShowPage(m_pageIndex + 1); }
    void RedeemItems() { Hide(); }
    METHODS(CRMRedeemItemModal, Left, Right, RedeemItems)

protected:
    void Fill(const CRMRedeemModalDefintion& definition) override;
    void OnClosed() override;

private:
    void ShowPage(int page);

    int m_count = 0, m_pageIndex = 0;
    engine::Tween m_slide; // to another page
};

} // namespace game
