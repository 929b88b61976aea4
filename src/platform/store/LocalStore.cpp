/*
 * Sells the game's products for play money and keeps the money and the sales in one JSON file.
 * Connect loads prices and books and has to come first. A purchase goes from Purchase, by way of
 * Ask if money is taken, to Sell, which writes the books before Deliver hands out a signed
 * receipt. Confirm closes the sale; what is still unconfirmed is delivered again at the next
 * Connect. Answers to the game pass through Later, so none arrives inside the call that caused it.
 */
#include "platform/store/LocalStore.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/JsonMapping.h"
#include "engine/object/Routine.h"
#include "engine/store/Files.h"
#include "engine/ui/widgets/Translated.h"
#include "platform/Deployment.h"
#include "platform/store/LocalStoreWindow.h"

#include <algorithm>

namespace platform {

using namespace engine;

static Files::Path SalesFile() {
    return Files::DataFolder() / "local_store.json";
}

// The action is taken by value because the coroutine's frame outlives the call; a reference would
// dangle at the first wait. Even with 0 seconds a frame goes by.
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

template <class T> static bool TryReadEntry(const Json& entry, T& value) {
    try {
        FillFromJson(entry, value);
        return true;
    } catch (const JsonError& error) {
        Log::Error("The store's books have an entry that can't be read: " + JsonText(entry) + "; " +
                   error.what());
        return false;
    }
}

// A damaged entry takes no other along. Where nothing can be read, they make room for new ones.
LocalStore::Books LocalStore::ReadBooks() {
    std::error_code isMissing;
    const bool isFolder = std::filesystem::is_directory(SalesFile(), isMissing);
    const auto text = isFolder ? "" : Files::ReadIfThere(SalesFile());
    // No file means empty books. Reading stands outside the try, so a FileError from it reaches
    // Connect, which then leaves m_hasBooks false and the store unreachable.
    if (!text) return {};
    try {
        const Json json = ParseJson(*text, SalesFile());
        std::map<std::string, Json> saved{{"sales", json}}; // a list alone is from before there was money
        if (!json.is_array()) FillFromJson(json, saved);
        Books books;
        TryReadEntry(saved["money"], books.money);
        for (const Json& entry : saved["sales"]) {
            Sale sale;
            if (TryReadEntry(entry, sale)) books.sales.push_back(std::move(sale));
        }
        return books;
    } catch (const Error& error) {
        Log::Error(std::string(error.what()) + "; it is kept as " + Files::SetAside(SalesFile()).string());
        return {};
    }
}

bool LocalStore::Keep(Books books) {
    try {
        // The file comes first and memory follows only when it is written. Callers therefore
        // change a copy of m_books and pass that, never m_books itself.
        Files::WriteSafely(SalesFile(), JsonText(ToJson(books)));
    } catch (const FileError& error) {
        Log::Error(error.what());
        return false;
    }
    m_books = std::move(books);
    return true;
}

std::string LocalStore::Sign(const Receipt& receipt) const {
    // The line breaks keep the parts apart: without them "ab" and "c" would be signed like "a" and
    // "bc".
    return ToHex(
        HmacSha256(m_key, receipt.productId + "\n" + receipt.transactionId + "\n" + receipt.purpose));
}
bool LocalStore::IsGenuine(const Receipt& receipt) const {
    return receipt.signature == Sign(receipt);
}

void LocalStore::Connect(std::vector<StoreProductDefinition> wanted, Answers answers) {
    m_prices = FromJson<std::map<std::string, Offer>>(
        ReadJsonFile(Files::FindContent("data/Pocket_Money_Prices.json")));
    m_products = std::move(wanted);
    // What has no price is dropped here, so m_prices.at finds an offer for whatever is left in
    // m_products. Products, Ask and Sell rely on it.
    std::erase_if(m_products, [this](const auto& product) { return !m_prices.contains(product.ProductId); });
    m_answers = std::move(answers);
    try {
        m_books = ReadBooks();
        m_hasBooks = true;
        Books books = m_books;
        books.money.PayOut(Clock::UnixSeconds());
        if (books.money != m_books.money) Keep(std::move(books)); // the weeks count from what it knows now
    } catch (const FileError& error) {
        Log::Error(error.what());
    }
    Later(0, [this] {
        if (!IsReachable()) return m_answers.notConnected(ConnectFailure::PurchasingUnavailable);
        m_answers.connected();
        // Deliver only schedules the receipts, so no Confirm can change the list while this loop
        // walks through it.
        for (const Sale& sale : m_books.sales)
            if (!sale.isConfirmed) Deliver(sale);
    });
}

std::vector<StoreProduct> LocalStore::Products() const {
    std::vector<StoreProduct> products;
    for (const StoreProductDefinition& definition : m_products) {
        const Offer& offer = m_prices.at(definition.ProductId);
        // Prices are in hundredths: 499 makes 4,990,000 millionths, which is 4.99.
        products.push_back({.Definition = definition,
                            .Enabled = true,
                            .AvailableToPurchase = true,
                            .LocalizedPriceString = LocalStoreWindow::PriceText(offer.price),
                            .LocalizedTitle = Translated(offer.name),
                            .IsoCurrencyCode = "USD", // its prices are those of the catalogue
                            .PriceInMillionths = offer.price * 10'000});
    }
    return products;
}

void LocalStore::Deliver(const Sale& sale, float delay, bool isForged) const {
    Receipt receipt{sale.productId, sale.transactionId, sale.purpose, ""};
    // The books hold no signature. Each delivery signs anew, so a sale from an earlier run fits
    // the key of this one.
    receipt.signature = isForged ? "forged" : Sign(receipt);
    Later(delay, [this, receipt] { m_answers.bought(receipt); });
}
void LocalStore::Refuse(const std::string& productId, PurchaseFailure reason, float delay) const {
    Later(delay, [this, productId, reason] { m_answers.notBought(productId, reason); });
}

void LocalStore::Purchase(const std::string& productId, const std::string& purpose) {
    Behaviour behaviour;
    if (!s_next.empty()) {
        // A planned behaviour is used up by this purchase even if the product is then refused.
        behaviour = s_next.front();
        s_next.pop_front();
    }
    if (behaviour.kind == Behaviour::Fails) return Refuse(productId, behaviour.failure, behaviour.seconds);
    if (std::ranges::find(m_products, productId, &StoreProductDefinition::ProductId) == m_products.end())
        return Refuse(productId, PurchaseFailure::ProductUnavailable);
    // An unconfirmed sale is delivered again under its old transactionId and costs nothing more. A
    // confirmed one is still in the books only if Confirm kept it, so it is refused as a
    // duplicate.
    const auto earlier = std::ranges::find(m_books.sales, productId, &Sale::productId);
    if (earlier != m_books.sales.end()) // paid for already
        return earlier->isConfirmed ? Refuse(productId, PurchaseFailure::DuplicateTransaction)
                                    : Deliver(*earlier);
    const Sale sale{.productId = productId, .transactionId = NewGuid(), .purpose = purpose};
    TakesMoney ? Ask(sale, behaviour) : Sell(sale, behaviour);
}

bool LocalStore::IsAsking() const {
    return LocalStoreWindow::IsOpen();
}

void LocalStore::Ask(const Sale& sale, const Behaviour& behaviour) {
    m_books.money.PayOut(Clock::UnixSeconds()); // the game may have been open for days
    const Offer& offer = m_prices.at(sale.productId);
    // Sale and behaviour are copied into the lambda, for the references are gone by the time the
    // player answers.
    LocalStoreWindow::Ask(offer.name, offer.price, m_books.money, [=, this](bool isAgreed) {
        isAgreed ? Sell(sale, behaviour) : Refuse(sale.productId, PurchaseFailure::UserCancelled);
    });
}

void LocalStore::Sell(const Sale& sale, const Behaviour& behaviour) {
    Books books = m_books;
    // The amount isn't compared with the price here: the window shows its BuyButton only when the
    // money is enough.
    if (TakesMoney) books.money.amount -= m_prices.at(sale.productId).price;
    books.sales.push_back(sale);
    // Nothing is delivered that isn't in the books. If the program ends before the receipt
    // arrives, or the behaviour is Never, the next Connect finds the sale unconfirmed and delivers
    // it.
    if (!Keep(std::move(books))) return Refuse(sale.productId, PurchaseFailure::Unknown);
    if (behaviour.kind == Behaviour::Never) return;
    Deliver(sale, behaviour.seconds, behaviour.kind == Behaviour::Forged);
    // Both receipts carry the same transactionId. This one has no delay, so it may overtake the
    // first.
    if (behaviour.kind == Behaviour::Twice) Deliver(sale);
}

void LocalStore::Confirm(const std::string& transactionId) {
    Books books = m_books;
    const auto sale = std::ranges::find(books.sales, transactionId, &Sale::transactionId);
    // Confirming an unknown sale, or the same one twice, changes nothing.
    if (!HearsConfirmations || sale == books.sales.end() || sale->isConfirmed) return;
    const auto product = std::ranges::find(m_products, sale->productId, &StoreProductDefinition::ProductId);
    // A product that the game no longer lists has no known type here, so its sale is kept as
    // confirmed rather than erased.
    if (product != m_products.end() && product->Type != StoreProductType::NonConsumable)
        books.sales.erase(sale); // may be bought again; subscriptions don't renew themselves
    else
        sale->isConfirmed = true;
    // If this can't be written, the sale stays unconfirmed and comes again at the next Connect.
    Keep(std::move(books));
}

} // namespace platform
