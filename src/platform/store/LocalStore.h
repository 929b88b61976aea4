#pragma once

#include "engine/base/Fields.h"
#include "platform/store/PocketMoney.h"
#include "platform/store/Store.h"

#include <deque>
#include <map>

namespace platform {

// Stands in for a store on this machine, and takes pocket money. Like a real one it asks in a window of its
// own, remembers what was bought, and delivers it again until the game has confirmed it.
class LocalStore final : public Store {
public:
    LocalStore();

    bool IsReachable() const override { return IsOpen && m_hasBooks; }
    bool IsAsking() const override;
    std::string Note() const override { return "Store/PlayMoney"; }
    void Connect(std::vector<StoreProductDefinition> wanted, Answers answers) override;
    std::vector<StoreProduct> Products() const override;
    void Purchase(const std::string& productId, const std::string& purpose) override;
    void Confirm(const std::string& transactionId) override;
    bool IsGenuine(const Receipt& receipt) const override;

    // For tests: how the next purchases are answered, one after the other.
    struct Behaviour {
        enum { Buys, Late, Twice, Never, Forged, Fails } kind = Buys;
        float seconds = 0; // of a late answer
        PurchaseFailure failure = PurchaseFailure::Unknown;
    };
    static void Next(Behaviour behaviour) { s_next.push_back(behaviour); }
    static inline bool IsOpen = true; // else nobody reaches it
    static inline bool HearsConfirmations = true;
    static inline bool TakesMoney = true; // else it sells without a question

private:
    struct Offer { // a line of the price list
        std::int64_t price = 0;
        std::string name; // a term
        FIELDS(Offer, price, name)
    };
    struct Sale {
        std::string productId, transactionId;
        bool isConfirmed = false;
        std::string purpose;
        FIELDS(Sale, productId, transactionId, isConfirmed, purpose)
    };
    struct Books { // one file, so that money and sales change in one step
        PocketMoney money;
        std::vector<Sale> sales;
        FIELDS(Books, money, sales)
    };
    static Books ReadBooks(); // throws FileError when they can't be read now
    bool Keep(Books books);   // false, and nothing has changed, when they can't be written
    void Ask(const Sale& sale, const Behaviour& behaviour);
    void Sell(const Sale& sale, const Behaviour& behaviour);
    void Refuse(const std::string& productId, PurchaseFailure reason, float delay = 0) const;
    void Deliver(const Sale& sale, float delay = 0, bool isForged = false) const;
    std::string Sign(const Receipt& receipt) const;

    static inline std::deque<Behaviour> s_next;

    std::string m_key;
    std::map<std::string, Offer> m_prices;
    std::vector<StoreProductDefinition> m_products; // that the game wants, and the store sells
    Books m_books;
    bool m_hasBooks = false; // else nothing is sold: it would replace what stands in them
    Answers m_answers;
};

} // namespace platform
