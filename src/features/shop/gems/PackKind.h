#pragma once

#include "features/shop/gems/PremiumCurrencyPackDefinition.h"
#include "levels/Goods.h"

#include <functional>
#include <string>

namespace game {

struct PackContents {
    Goods goods;
    // What else becomes the player's. Only what is saved with the player may change here.
    std::function<void()> claim = {};
    std::function<void()> given = {}; // all of it is saved: for what can be seen
    std::function<void(const std::string& transactionId)> sold = {}; // before that, if money was paid for it

    bool IsNothing() const {
        return goods.objects.empty() && goods.instances.empty() && goods.currencies.empty() && !claim;
    }
};

struct PackKindInfo {
    bool (PremiumCurrencyPackDefinition::*applies)() const;
    std::string storeType;           // in statistics
    bool hasOwnSuccessEvent = false; // the store's funnel only hears when it fails
    // Nothing: it can't be given now. Then it isn't sold, and what was paid for waits in the store.
    std::function<PackContents(const PremiumCurrencyPackDefinition&)> contents = {};
    // In its place, when a pack is sold for several things: what it gives for that purpose.
    std::function<PackContents(const PremiumCurrencyPackDefinition&, const std::string& purpose)>
        contentsFor = {};
    // The reason as statistics read it: "ofac", or "store_error_" and what the store says.
    std::function<void(const PremiumCurrencyPackDefinition&, const std::string& reason)> notBought = {};
    // It was paid for and can't be given yet.
    std::function<void(const PremiumCurrencyPackDefinition&, const std::string& purpose,
                       const std::string& transactionId)>
        waits = {};
    // It was bought before, and the save that had it is gone: it is given again.
    bool isRestored = false;
};

// A feature registers what its packs give at the top of a source of its own:
//
//   static const PackKind s_passPack({.applies = &PremiumCurrencyPackDefinition::IsRoyalPass,
//                                     .storeType = "royal_pass", .contents = ...});
//
// Billing sells them, gives each purchase once, and tells how it ended.
class PackKind {
public:
    explicit PackKind(PackKindInfo info);

    static const PackKindInfo& Of(const PremiumCurrencyPackDefinition& pack); // those without one hold gems
    static PackContents ContentsOf(const PremiumCurrencyPackDefinition& pack,
                                   const std::string& purpose = "");
    // The gems and things that its row names.
    static PackContents CatalogueContentsOf(const PremiumCurrencyPackDefinition& pack);

private:
    static std::vector<PackKindInfo>& All();
};

} // namespace game
