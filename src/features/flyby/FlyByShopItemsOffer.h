#pragma once

#include "board/objects/kinds/ItemSource.h"
#include "features/flyby/FlyByShopBaseOffer.h"

#include <vector>

namespace game {

// Three things in a bubble, of different chains. Now and then one of them is a gift. What was bought waits in
// the player's record until the window closes.
class FlyByShopItemsOffer : public FlyByShopOrbOffer {
public:
    static FlyByShopItemsOffer& Instance();

    struct Item {
        const MatchObjectDefinition* OfferItem;
        bool IsFree = false, Purchased = false;
        int Cost() const; // gems
    };
    const std::vector<Item>& Offers() const { return m_offers; }
    static const std::vector<SaveData_BoughtItem>& Bought() { return Saved().PurchaseBubble._items; }

    bool Purchase(std::size_t index); // false: it couldn't be paid, or is sold
    bool IsSoldOut() const;
    static void BubbleRewards(); // what was bought comes down

private:
    FlyByShopItemsOffer() : FlyByShopOrbOffer(Feature::ItemsOffer, "magic_merchant") {}
    static SaveData_FlyByShop_ItemsOffer& Saved() { return FlyByShopsManager::SaveData.ItemsOffer; }

    float& Cooldown() const override { return Saved().CooldownRemainingSeconds; }
    bool Generate() override;
    const std::string& OrbPrefab() const override { return Tuning().ItemsOfferPrefab; }
    const char* Source() const override { return ItemSource::CustomSourceFlyByShopItemOffer; }
    std::vector<std::string> ThingsInside() const override;
    EventFields DescribeForStats() const override;

    void TakeOrDrawGift();
    bool MayBeOffered(const MatchObjectDefinition& kind, bool asGift) const;
    int WeightOf(const MatchObjectDefinition& kind) const;
    void Draw(bool asGift);

    std::vector<Item> m_offers;
};

} // namespace game
