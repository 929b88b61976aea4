#pragma once

#include "engine/base/Fields.h"
#include "platform/store/Store.h"

#include <deque>

namespace platform {

// Stands in for a store on this machine: it sells everything, and takes no money. Like a real one it
// remembers what was bought, in a file of its own, and delivers it again until the game has confirmed it.
class LocalStore final : public Store {
public:
    LocalStore();

    bool IsReachable() const override { return IsOpen; }
    void Connect(std::vector<StoreProductDefinition> wanted, Answers answers) override;
    void Purchase(const std::string& productId) override;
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

private:
    struct Sale {
        std::string productId, transactionId;
        bool isConfirmed = false;
        FIELDS(Sale, productId, transactionId, isConfirmed)
    };
    static std::vector<Sale> ReadSales();
    void Deliver(const Sale& sale, float delay = 0, bool isForged = false) const;
    std::string Sign(const Receipt& receipt) const;
    void Remember() const;
    const StoreProduct* Find(const std::string& productId) const; // or null

    static inline std::deque<Behaviour> s_next;

    std::string m_key;
    std::vector<StoreProduct> m_products;
    std::vector<Sale> m_sales;
    Answers m_answers;
};

} // namespace platform
