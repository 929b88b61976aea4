#pragma once

#include <string>

namespace game {

// What founding a den costs. It is paid once the den is there: also when the game ended before it heard so.
class DenPrice {
public:
    static bool CanPay();
    static void Promise();                     // before the server is asked
    static void Pay(const std::string& denId); // once for each den
    static void Forget();                      // there is no den
};

} // namespace game
