#pragma once

#include "data/currencies/CurrencyID.h"
#include "data/currencies/EconomyTypes.h"
#include "features/shop/season/SeasonalOffersManager.h"
#include "ui/lists/VGScrollViewElement.h"

#include <optional>
#include <string>

namespace game {

class MatchObjectDefinition;

// Something on a shelf of the shop, and what the player can do with it now.
class BaseShopItemData : public VGScrollViewElementData {
public:
    ENUM_IN_CLASS(ItemState, int, Locked = 0, TapToUnlock, Unlocked)

    std::string SaveId;
    const MatchObjectDefinition* Kind = nullptr; // null for packs of gems
    float IconScale = 1;
    int SortOrder = 0;
    int BaseCost = 0;     // before what makes it dearer
    std::string Location; // the shelf, for statistics
    bool HasSeen = false; // before it was laid out

    // As RefreshDynamicProperties found it.
    ItemState State = ItemState::Unlocked;
    int StarsToUnlock = 0;
    CurrencyID CostCurrency = CurrencyID::NONE;
    int Cost = 0;
    int Remaining = -1;                 // that may be bought; below 0: any number
    int SoldOfThree = -1;               // of a gift for who buys three other things; else below 0
    std::optional<SeasonalOffer> Offer; // that runs for it

    bool IsSoldOut() const { return Remaining == 0; }
    bool IsGift() const { return SoldOfThree >= 0; }
    bool Equals(const VGScrollViewElementData& other) const override;

    virtual void RefreshDynamicProperties() = 0;
    virtual bool ShouldBadge() const;
    virtual bool IsNamed(const std::string& id) const;        // by its kind, or a tag
    virtual void Unlock();                                    // by the tap that it waits for
    virtual const char* WhyDearer() const { return nullptr; } // the next one will be; a term. Null: it won't
    virtual std::string LockText() const;                     // how much is there of what opens it
    virtual const char* LockIcon() const { return "ui_star"; }

    // --- How it is bought with the game's own money ---

    virtual std::string StoreType() const = 0; // in statistics
    virtual EnumEconSpendType SpendType() const {
        return Offer ? EnumEconSpendType::SEASONAL_OFFER_PURCHASE : EnumEconSpendType::BUY_ITEM;
    }
    virtual bool IsConstruction() const { return false; }
    virtual void
    PutIntoBasket(const std::string& levelId) const; // this and the next are in the step that pays:
    virtual void CountPurchase();                    // they change only what is saved with the player
    virtual void SayWhatIsMissing() const;           // the player can't pay
    virtual void OnBought();

protected:
    void RefreshCommon(ShopV2Manager::ShopV2_Tab_Behavior tab, const SeasonalOffer* offer);
    void RefreshLock(int starsToUnlock);

private:
    bool m_isOfferNew = false;
};

} // namespace game
