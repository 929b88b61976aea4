#include "levels/ends/BringHomeMenuDefinition.h"

#include "beings/dragons/EggNestChestMap.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "data/currencies/Currencies.h"
#include "levels/Goods.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/VictoryGift.h"
#include "levels/goals/Goal.h"
#include "save/engine/VGSaveLoad.h"
#include "save/engine/VGSyncObject.h"
#include "save/records/SaveData_BringHome.h"
#include "save/records/SaveData_PlayerData.h"
#include "save/records/board/SaveData_Level.h"

#include <algorithm>
#include <limits>
#include <ranges>

namespace game {

int BringHomeOffer::Price() const {
    if (isFree || isKept) return 0;
    return std::max(isGift ? kind->OnTapGemCost() : kind->TakeHomeCost, 0);
}

namespace {

// As many offers as the player's stars allow. Things of the level itself fill up what its rewards leave.
class Draw {
public:
    explicit Draw(const LevelData& level)
        : m_level(level),
          m_allowed(LevelDataManager::GetNumPickAndChooseRewardsAllowed()),
          m_freeLeft(level.MaxFreeLoot < 0 ? std::numeric_limits<int>::max() : level.MaxFreeLoot) {}

    std::vector<BringHomeOffer> Offers() {
        OfferVictoryGift();
        OfferEgg();
        if (m_level.PremiumReward && Globals::Chance(m_level.PremiumRewardChance))
            m_offers.push_back({m_level.PremiumReward});
        OfferPackedNest();
        OfferWhatMustBeOffered();
        if (m_level.FreeCoin1 && m_freeLeft > 0 && m_added < m_allowed)
            Add(m_level.FreeCoin1, true, std::max(m_level.FreeCoin_CountRange.Random(), 1));
        const std::vector<const MatchObjectDefinition*> nests = DrawNests(); // they keep their places,
        OfferFreeThings();
        for (const MatchObjectDefinition* nest : nests) m_offers.push_back({nest}); // but come later
        if (!m_level.CreationLootDisabled) OfferOwnThings(m_allowed - m_added);
        return std::move(m_offers);
    }

private:
    void Add(const MatchObjectDefinition* kind, bool isFree, int count = 1) {
        m_offers.push_back({kind, isFree, count});
        ++m_added;
        if (isFree) --m_freeLeft;
    }

    void OfferVictoryGift() {
        const VictoryGiftInfo* gift = VictoryGift::Get();
        const MatchObjectDefinition* kind = gift ? gift->draw(m_level) : nullptr;
        if (kind) m_offers.push_back({.kind = kind, .isGift = true, .isKept = gift->hasRoom()});
    }

    const MatchObjectDefinition* DrawEgg() const {
        const bool isRare = m_level.RareRewardEgg && Globals::Chance(Globals::k_rareEggChance);
        return isRare ? m_level.RareRewardEgg : m_level.FreeRewardEgg;
    }
    void OfferEgg() {
        const float chance = VictoryGift::Get() ? Globals::k_pickAndChoose_BasicEggIsFreeChance_VictoryChest
                                                : Globals::k_pickAndChoose_BasicEggIsFreeChance;
        const bool isFree = Globals::Chance(chance) && m_freeLeft > 0;
        if (isFree || Globals::Chance(Globals::k_pickAndChoose_ChanceOfBasicEggIfNotFree))
            Add(DrawEgg(), isFree);
    }

    // A chest or a vault full of eggs, for those who are strong enough for the breed.
    void OfferPackedNest() {
        if (!Globals::Chance(LevelData::k_chanceOfFreeEggChest)) return;
        const MatchObjectDefinition* egg = DrawEgg();
        if (LevelDataManager::HomeStats.m_dragonPower < egg->LEVEL_EGG_Proxy_MinDragonPower) return;
        const bool isVault = Globals::Chance(LevelData::k_chanceOfFreeEggVaultInsteadOfChest);
        if (const MatchObjectDefinition* nest = isVault
                                                    ? EggNestChestMap::TryGetVaultDefinition(egg->PrefabName)
                                                    : EggNestChestMap::TryGetChestDefinition(egg->PrefabName))
            m_offers.push_back({nest, true});
    }

    void OfferWhatMustBeOffered() {
        const auto forced = std::ranges::stable_partition(
            m_own, [](const DrawnObject* object) { return !object->Definition->ForceIntoTakeHomeList; });
        for (DrawnObject* object : forced | std::views::reverse)
            m_offers.push_back({object->Definition, object->Definition->TakeHomeCost == 0, 1, object});
        m_own.erase(forced.begin(), forced.end());
    }

    static int DrawCount() {
        const int count = LevelData::k_countRangePerNormalFreeItem.Random();
        return count > 2 && Globals::CoinFlip() ? 2 : count;
    }
    void OfferFreeThings() {
        const bool offersBoth = Globals::CoinFlip();
        for (const MatchObjectDefinition* kind :
             {m_level.FreeReward_Chance1, offersBoth ? m_level.FreeReward_Chance2 : nullptr})
            if (kind && m_freeLeft > 0 && m_added < m_allowed - 1) Add(kind, true, DrawCount());
    }

    std::vector<const MatchObjectDefinition*> DrawNests() {
        std::vector<const MatchObjectDefinition*> nests;
        const auto draw = [&](const MatchObjectDefinition* nest, float chance) {
            if (!nest || m_added >= m_allowed || !Globals::Chance(chance)) return;
            nests.push_back(nest);
            ++m_added;
        };
        draw(m_level.ExaltedReward_Nest, Globals::k_pickAndChoose_ExaltedNestChance);
        draw(m_level.EliteReward_Nest, Globals::k_pickAndChoose_EliteNestChance);
        return nests;
    }

    // At random; but a dragon always has a chance to come along.
    void OfferOwnThings(int places) {
        std::vector<DrawnObject*> dragonsLeftOut;
        while (int(m_own.size()) > std::max(places, 0)) {
            DrawnObject* leftOut = Globals::RemoveRandomElement(m_own);
            if (leftOut->IsAMonster()) dragonsLeftOut.push_back(leftOut);
        }
        if (places <= 0) return;
        if (!dragonsLeftOut.empty()) m_own.insert(m_own.begin(), Globals::RandomElement(dragonsLeftOut));
        for (DrawnObject* object : m_own) m_offers.push_back({object->Definition, false, 1, object});
    }

    const LevelData& m_level;
    const int m_allowed;
    int m_freeLeft, m_added = 0;
    std::vector<DrawnObject*> m_own = DrawnObject::GetCanBringHomeList();
    std::vector<BringHomeOffer> m_offers;
};

} // namespace

static void MarkWhatTheShipWants(std::vector<BringHomeOffer>& offers) {
    const auto quest = SaveData_PlayerData::GetSaveDataObject().m_dailyQuestData;
    if (!quest || !quest->hasActiveQuest || quest->collectedItemCount >= quest->requestedItemCount) return;
    for (BringHomeOffer& offer : offers) offer.isWanted = offer.kind->PrefabName == quest->requestedItemId;
}

static std::unique_ptr<SaveData_Level> SavedCamp() {
    try {
        return VGSaveLoad::LoadLevelData(Globals::k_homeLevelID);
    } catch (const SaveError&) {
        return nullptr; // the way home tells the player
    }
}

// The open one of each chain. What the player is to make there himself isn't marked, nor what is dear anyway.
static void MarkWhatTheCampsGoalsNeed(std::vector<BringHomeOffer>& offers) {
    const LevelData* camp = LevelDataManager::Find(Globals::k_homeLevelID);
    const auto saved = offers.empty() || !camp ? nullptr : SavedCamp();
    if (!saved) return;
    constexpr int k_mostRare = 2;
    const auto isOpen = [&](const Goal* goal) {
        const SaveData_Goal* progress = saved->m_goals.Find(goal->LocalID);
        return !progress || !progress->m_completed;
    };
    for (const auto& [id, chain] : camp->ChainGoals) {
        const auto goal = std::ranges::find_if(chain, isOpen);
        if (goal == chain.end() || (*goal)->GoalType == GameActionTypeID::Create) continue;
        for (BringHomeOffer& offer : offers)
            offer.isForGoal |=
                !offer.isWanted && offer.kind->PrefabName == (*goal)->PrefabName &&
                (!offer.kind->ItemRarity || int(offer.kind->ItemRarity->Rareness) <= k_mostRare);
    }
}

BringHomeMenuDefinition::BringHomeMenuDefinition(const LevelData& level)
    : ModalDialogDefinition("ModalBringHomeMenu"), m_levelID(level.LevelID) {
    CloseWithExternalTap = false;
    if (level.HasPickAndChooseRewards() && LevelDataManager::UnlockedRewardsYet())
        Offers = Draw(level).Offers();
    MarkWhatTheShipWants(Offers);
    MarkWhatTheCampsGoalsNeed(Offers);
}

int BringHomeMenuDefinition::NumSelected() const {
    return int(std::ranges::count_if(Offers, &BringHomeOffer::IsSelected));
}

std::vector<SaveData_DrawnObject> BringHomeMenuDefinition::Things(const BringHomeOffer& offer) const {
    const ItemSource source = ItemSource::FromLevel(m_levelID);
    if (offer.object) {
        offer.object->OverwriteSource(source);
        return {offer.object->GetSaveDataObject()};
    }
    std::vector<SaveData_DrawnObject> things;
    for (int i = 0; i < offer.count; ++i) {
        things.push_back(DrawnObject::Create_SaveData(*offer.kind, source));
        things.back().m_onTapCostPaid = true;
    }
    return things;
}

bool BringHomeMenuDefinition::TryTake(BringHomeOffer& offer) const {
    const Goods goods{.instances = Things(offer)};
    const Price price{CurrencyID::Premium, offer.Price(), EnumEconSpendType::LEVEL_REWARD, offer.kind};
    const bool isTaken = VGSaveLoad::InOneStep([&] {
        if (!goods.GiveFor(price)) return false;
        LockIn();
        return true;
    });
    if (!isTaken) return false;
    for (const SaveData_DrawnObject& thing : goods.instances) offer.taken.push_back(thing.m_guid);
    return true;
}

void BringHomeMenuDefinition::GiveBack(BringHomeOffer& offer) const {
    VGSaveLoad::InOneStep([&] {
        if (const auto waiting = VGSaveLoad::LoadBringHomeData(Globals::k_homeLevelID)) {
            std::vector<SaveData_DrawnObject>& things = waiting->m_drawnObjectsData;
            // What came from another level may have the same guid, but stands before these.
            for (const std::uint64_t guid : offer.taken) {
                const auto last =
                    std::ranges::find(things.rbegin(), things.rend(), guid, &SaveData_DrawnObject::m_guid);
                if (last != things.rend()) things.erase(std::next(last).base());
            }
            VGSaveLoad::SaveBringHomeData(*waiting, Globals::k_homeLevelID);
        }
        if (offer.Price() > 0)
            Currencies::Credit(CurrencyID::Premium, offer.Price(), EnumEconEarnType::REFUND);
        return true;
    });
    offer.taken.clear();
}

} // namespace game
