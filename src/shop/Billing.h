#pragma once

namespace game {

enum class PopupAdditionMode : int;

// The store where real money is paid.
class Billing {
public:
    static bool Ready();
    static void HandleFailBillingNotReady(PopupAdditionMode mode); // says that nothing can be bought now
};

} // namespace game
