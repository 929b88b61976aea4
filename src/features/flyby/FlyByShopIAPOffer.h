#pragma once

#include "board/objects/kinds/ItemSource.h"
#include "features/flyby/FlyByShopBaseOffer.h"

namespace game {

struct PremiumCurrencyPackDefinition;

// A pack for money, under a balloon.
class FlyByShopIAPOffer : public FlyByShopOrbOffer {
public:
    static FlyByShopIAPOffer& Instance();

    const PremiumCurrencyPackDefinition* OfferedPack() const {
        return m_pack;
    } // of the latest offer; or null
    void Purchase(); // the store asks; the offer ends

    void MysticOfferPurchaseSuccess(const PremiumCurrencyPackDefinition& pack) const;

private:
    FlyByShopIAPOffer() : FlyByShopOrbOffer(Feature::IAPOffer, "mystic_offer") {}

    float& Cooldown() const override { return FlyByShopsManager::SaveData.IAPOfferCooldownRemaining; }
    bool Generate() override;
    const std::string& OrbPrefab() const override { return Tuning().IAPOfferPrefab; }
    const char* Source() const override { return ItemSource::CustomSourceFlyByShopIAPOffer; }
    std::vector<std::string> ThingsInside() const override;
    EventFields DescribeForStats() const override;

    const PremiumCurrencyPackDefinition* m_pack = nullptr;
};

} // namespace game
