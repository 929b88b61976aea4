#pragma once

#include <functional>
#include <string>
#include <vector>

namespace platform {

// Where players pay with real money. Answers come on later frames.
class Store {
public:
    struct Product {
        std::string id, price; // the price as the player reads it
    };

    virtual ~Store() = default;
    // Answers with those that it sells.
    virtual void Connect(std::vector<std::string> productIds,
                         std::function<void(std::vector<Product>)> connected) = 0;
    virtual void Purchase(const std::string& productId, std::function<void(bool isBought)> done) = 0;
};

} // namespace platform
