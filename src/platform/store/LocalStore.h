#pragma once

#include "platform/store/Store.h"

namespace platform {

// Stands in for a store on this machine: it sells everything, and takes no money.
class LocalStore final : public Store {
public:
    void Connect(std::vector<std::string> productIds,
                 std::function<void(std::vector<Product>)> connected) override;
    void Purchase(const std::string& productId, std::function<void(bool isBought)> done) override;
};

} // namespace platform
