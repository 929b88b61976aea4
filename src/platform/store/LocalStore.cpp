#include "platform/store/LocalStore.h"

#include "engine/base/Log.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/JsonMapping.h"
#include "engine/object/Routine.h"
#include "engine/store/Files.h"
#include "platform/Deployment.h"

#include <algorithm>

namespace platform {

using namespace engine;

static Files::Path SalesFile() {
    return Files::DataFolder() / "local_store.json";
}

static Routine Wait(float seconds, std::function<void()> action) {
    co_await NextFrame{};
    if (seconds > 0) co_await RealSeconds{seconds};
    action();
}
static void Later(float seconds, std::function<void()> action) {
    Routines::StartPersistent(Wait(seconds, std::move(action)));
}

// Receipts are signed when they are handed out, so a key needs to last no longer than the program.
LocalStore::LocalStore() : m_key(DeploymentSetting("STORE_KEY", RandomBytes(32))) {}

// Damaged, they would keep the game from starting.
std::vector<LocalStore::Sale> LocalStore::ReadSales() {
    try {
        const auto text = Files::ReadIfThere(SalesFile());
        return text ? FromJson<std::vector<Sale>>(ParseJson(*text, SalesFile())) : std::vector<Sale>();
    } catch (const JsonError& error) {
        Log::Error(std::string(error.what()) + "; it is kept as " + Files::SetAside(SalesFile()).string());
        return {};
    }
}

std::string LocalStore::Sign(const Receipt& receipt) const {
    return ToHex(HmacSha256(m_key, receipt.productId + "\n" + receipt.transactionId));
}
bool LocalStore::IsGenuine(const Receipt& receipt) const {
    return receipt.signature == Sign(receipt);
}

void LocalStore::Connect(std::vector<StoreProductDefinition> wanted, Answers answers) {
    m_products.clear();
    for (StoreProductDefinition& definition : wanted)
        m_products.push_back({.Definition = std::move(definition),
                              .Enabled = true,
                              .AvailableToPurchase = true,
                              .LocalizedPriceString = "Free",
                              .IsFree = true});
    m_answers = std::move(answers);
    m_sales = ReadSales();
    Later(0, [this] {
        if (!IsOpen) return m_answers.notConnected(ConnectFailure::PurchasingUnavailable);
        m_answers.connected(m_products);
        for (const Sale& sale : m_sales)
            if (!sale.isConfirmed) Deliver(sale);
    });
}

const StoreProduct* LocalStore::Find(const std::string& productId) const {
    const auto found = std::ranges::find(m_products, productId, [](const StoreProduct& product) {
        return std::string_view(product.Definition.ProductId);
    });
    return found == m_products.end() ? nullptr : &*found;
}

void LocalStore::Remember() const {
    Files::WriteSafely(SalesFile(), JsonText(ToJson(m_sales)));
}

void LocalStore::Deliver(const Sale& sale, float delay, bool isForged) const {
    Receipt receipt{sale.productId, sale.transactionId, ""};
    receipt.signature = isForged ? "forged" : Sign(receipt);
    Later(delay, [this, receipt] { m_answers.bought(receipt); });
}

void LocalStore::Purchase(const std::string& productId) {
    Behaviour behaviour;
    if (!s_next.empty()) {
        behaviour = s_next.front();
        s_next.pop_front();
    }
    const auto fail = [&](PurchaseFailure reason) {
        Later(behaviour.seconds, [this, productId, reason] { m_answers.notBought(productId, reason); });
    };
    if (behaviour.kind == Behaviour::Fails) return fail(behaviour.failure);
    if (!Find(productId)) return fail(PurchaseFailure::ProductUnavailable);
    const auto earlier = std::ranges::find(m_sales, productId, &Sale::productId);
    if (earlier != m_sales.end()) // paid for already
        return earlier->isConfirmed ? fail(PurchaseFailure::DuplicateTransaction) : Deliver(*earlier);

    m_sales.push_back({productId, NewGuid()});
    Remember();
    if (behaviour.kind == Behaviour::Never) return;
    Deliver(m_sales.back(), behaviour.seconds, behaviour.kind == Behaviour::Forged);
    if (behaviour.kind == Behaviour::Twice) Deliver(m_sales.back());
}

void LocalStore::Confirm(const std::string& transactionId) {
    const auto sale = std::ranges::find(m_sales, transactionId, &Sale::transactionId);
    if (!HearsConfirmations || sale == m_sales.end() || sale->isConfirmed) return;
    const StoreProduct* product = Find(sale->productId);
    if (product && product->Definition.Type != StoreProductType::NonConsumable)
        m_sales.erase(sale); // may be bought again; subscriptions don't renew themselves
    else
        sale->isConfirmed = true;
    Remember();
}

} // namespace platform
