#include "analytics/IAnalyticsService.h"
#include "board/behaviours/LootBundle.h"
#include "data/currencies/Currencies.h"
#include "framework/services/ServiceLocator.h"
#include "levels/LevelUtils.h"
#include "tests/board/objects/ObjectFixture.h"

namespace game {
namespace {

struct Analytics : AbstractService, IAnalyticsService {
    AnalyticsParameters last;
    void TrackEvent(const std::string&, const AnalyticsParameters& parameters) override { last = parameters; }
};

struct EconomyTest : ObjectFixture {};

TEST_F(EconomyTest, WhatAGlassCaseEarnsIsToldOfTheThingInside) {
    const auto analytics = std::make_shared<Analytics>();
    ServiceLocator::Instance().LoadServices(ServiceMap().Add<IAnalyticsService>(analytics));
    Load(4, 4);
    Currencies::SetCurrencyAmount(CurrencyID::Emblems, 0, false);
    DrawnObject* glassCase = Put("ProgressionDupe_Case_1x1", 1, 1);
    glassCase->CustomLootBundle().AddLoot("Dreamflower_1", ItemSource::Untracked);
    Currencies::Credit(CurrencyID::Emblems, 5, EnumEconEarnType::SELL, glassCase);
    EXPECT_EQ(analytics->last.Get("type"), "duplicate");
    EXPECT_EQ(analytics->last.Get("item_id"), "Dreamflower_1");
    EXPECT_EQ(LevelUtils::levelStats.coinsEarned, 1);
}

} // namespace
} // namespace game
