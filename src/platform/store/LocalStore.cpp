#include "platform/store/LocalStore.h"

#include "engine/base/MainThread.h"

namespace platform {

void LocalStore::Connect(std::vector<std::string> productIds,
                         std::function<void(std::vector<Product>)> connected) {
    std::vector<Product> products;
    for (std::string& id : productIds) products.push_back({std::move(id), "Free"});
    engine::MainThread::Post([=] { connected(products); });
}

void LocalStore::Purchase(const std::string&, std::function<void(bool isBought)> done) {
    engine::MainThread::Post([=] { done(true); });
}

} // namespace platform
