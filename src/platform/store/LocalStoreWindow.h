/*
 * Declares the dialog for a purchase with play money: what is sold, its price, the money at hand,
 * and the buttons. Ask takes the question together with a Done callback. Buy and Cancel both lead
 * to Close and differ only in the answer they give it, true or false.
 */
#pragma once

#include "engine/object/Component.h"
#include "engine/ui/widgets/Label.h"
#include "platform/store/PocketMoney.h"

#include <functional>

namespace platform {

// The window in which the stand-in for a store asks whether the player pays.
class LocalStoreWindow : public engine::Component {
    COMPONENT(LocalStoreWindow, engine::Component)
public:
    using Done = std::function<void(bool isAgreed)>;
    static void Ask(const std::string& name, std::int64_t price, const PocketMoney& money, Done done);
    static bool IsOpen();
    static std::string PriceText(std::int64_t price);

    engine::Ref<engine::Label> Name, Price, Money;
    engine::Ref<engine::Object> BuyButton, CancelButton, CloseButton;
    FIELDS(LocalStoreWindow, Name, Price, Money, BuyButton, CancelButton, CloseButton)

    void Buy() { Close(true); }
    void Cancel() { Close(false); }
    METHODS(LocalStoreWindow, Buy, Cancel)

private:
    void Close(bool isAgreed);

    Done m_done;
};

} // namespace platform
