#pragma once

#include "board/objects/kinds/CategoryID.h"
#include "board/objects/kinds/ItemSource.h"
#include "data/Range.h"
#include "data/containers/UberDictionary.h"
#include "data/currencies/CurrencyID.h"
#include "data/loot/LootTable.h"
#include "engine/base/Enum.h"

#include <functional>
#include <memory>
#include <optional>
#include <set>
#include <string>
#include <vector>

namespace game {

class DiscoveryChain;
class DrawnObject;
class ExcelRowData;
class MatchRecipe;
class MetaCell;
class OnTapBehaviorDefinition;
class SpawnBehaviorDefinition;
struct Rarity;
enum class Data_Object_Definitions : int;
enum class DeathReasonID : int;

ENUM(DiscoveryItemStateID, int, NONE = 0, Undiscovered, JustDiscoveredAndUnlockable, Discovered)
ENUM(MatchObjectDefinitionTypeID, int, Base = 0, Monster, Enemy)

// One kind of board object: a row of the object table, or of the dragons' or the zomblins'. Game data, fixed
// once loaded but for what play changes: the discovery state, the tap arrow's memory and the fly-by offers.
class MatchObjectDefinition {
public:
    MatchObjectDefinition();
    virtual ~MatchObjectDefinition();
    MatchObjectDefinition(const MatchObjectDefinition&) = delete;

    // --- The registry of all kinds, by PrefabName ---

    using Definitions_ = UberDictionary<std::string, std::shared_ptr<MatchObjectDefinition>>;
    static Definitions_& Definitions();
    static MatchObjectDefinition* Find(const std::string& prefabName); // null when there is none
    // Replaces an earlier kind of that name.
    static void AddDefinitionToDictionary(std::shared_ptr<MatchObjectDefinition> definition);
    static void LoadAllMatchObjectDefinitions();
    // In load order; a kind with several of the categories comes once for each.
    static std::vector<MatchObjectDefinition*>
    GetDefinitionsForCategories(const std::vector<std::string>& names);
    static inline int s_maxStartingHPFound = 1;

    void LoadDefinition(const ExcelRowData& row);
    void ParseCategories(const std::vector<std::string>& names);
    void LoadDefinition_NumTaps(const ExcelRowData& row, int column);

    // --- Identity and texts (terms of the texts) ---

    std::string PrefabName;                                         // the template, and the kind's key
    virtual std::string TemplateName() const { return PrefabName; } // from which its board objects are made
    MatchObjectDefinitionTypeID Type = MatchObjectDefinitionTypeID::Base;
    std::string m_locKey_Name, m_locKey_NamePlural, m_locKey_NameShort, m_locKey_NameShortPlural,
        m_locKey_Description, m_locKey_Chain, m_locKey_Action, m_locKey_Text2, m_locKey_DisplayCategory;
    std::vector<CategoryID> Categories;
    const Rarity* ItemRarity = nullptr;
    int ItemLevel = 1;     // in its chain
    int VisibleLevel = -1; // as shown; below 1: none
    int CollectionBookSortOrder = 0;
    std::string OnCreatedDialogID, Selected_GameTip;

    // --- Its chain ---

    bool HasChain = false;
    int ChainPosition = -1; // from 1
    std::string EnglishChainName;
    DiscoveryChain* ChainObj = nullptr;
    int DiscoveryRewardLevel = 0;
    std::shared_ptr<game::MatchRecipe> MatchRecipe; // null: it doesn't merge

    // --- On the board ---

    int WidthInTiles = 1, HeightInTiles = 1;
    float ZPush = 0;
    bool RequiresCellPlacement = true; // else it hovers off the grid
    bool CanDropFarOutOfBounds = false;
    bool KeepAtBirthPoint = false; // stays where it was created
    bool SpawnAtSpawnersRoot = false;
    bool Saves = false;
    bool Draggable = false, Selectable = false, HideInfoAndHighlight = false;
    bool Stealable = false, EnemyBreakable = false, DragonBreakable = false;
    bool ImmuneToDeathComponent = false;
    bool IsEgg = false, IsFog = false, IsDeadThing = false;
    bool IsUIKindOfObject = false;
    int CreationScore = 0, DragonPower = 0, MoodPoints = 0;
    float Strength = 0, FloatRegister2 = 0, FloatRegister3 = 0;
    bool UsesDynamicStrength = false; // each object has its own
    CurrencyID CurrencyTypeStored = CurrencyID::NONE;

    // --- Home, selling, duplicates, offers ---

    bool CanTakeHome = false, ForceIntoTakeHomeList = false;
    int TakeHomeCost = 0;
    std::string LEVEL_EGG_HomeProxy, LEVEL_EGG_HomeProxy_Tier2; // stand for a level's egg outside levels
    int LEVEL_EGG_Proxy_MinDragonPower = 0;
    int SellValue = -1, m_eventBaseSellValue = -1; // negative: can't be sold
    bool GetIsSellable() const;                    // where the player is now
    int GetSellValue() const;
    bool ConfirmSell = false;
    CategoryID PreventSellIfLastInThisCategory = CategoryID::NONE;
    float m_dupeChance = 0, m_eventDupeChance = 0;
    int m_dupeCostGems = 0, m_eventDupeCostGems = 0;
    int FlyBy_SetOffer_Weight = 0, FlyBy_ItemOffer_Weight = 0;
    int m_flyBy_SetOffer_CampGemCost = 0, m_flyBy_SetOffer_EventGemCost = 0, m_flyBy_ItemOffer_GemCost = 0;
    // Prices now; defined in features/flyby/FlyByPrices.cpp.
    int FlyBy_SetOffer_CampGemCost() const;
    int FlyBy_SetOffer_EventGemCost() const;
    int FlyBy_ItemOffer_GemCost() const;
    std::set<std::string> FlyByTags;

    // --- Life and death ---

    int StartingHP = -1;
    RangeI BreakIntoCountRange;
    std::string DieVFXPrefabName;
    // Of dragons and zomblins.
    float AttackInitiationRange = 0;
    LootTableRef OnDefeated_Loot1, OnDefeated_Loot2;
    RangeI OnDefeated_Loot2CountRange;
    std::optional<RangeF> LifetimeRange; // seconds; none: it never times out
    bool InstaDeathOnDie = false;
    std::string SFX_Bundle_Destroyed; // a clip, or a bundle when it says so
    std::string SFX_UniqueAppearByMatchingSound;
    std::string WinProxyPrefab; // stands in its place once the level has been won

    // --- Uses ---

    std::unique_ptr<OnTapBehaviorDefinition> TapBehavior;
    std::unique_ptr<SpawnBehaviorDefinition> SpawnDefinition;
    RangeI NumTaps;
    bool InfiniteTaps = false;
    bool ShowTapArrowBeforeFirstTap = false, EverTapped = false;
    bool ConfirmOnTap = false;
    float TimedUnlockSeconds = -1;
    int MaxConcurrentHarvesters = 1;
    bool PreventHomeAutonomyHarvest = false;
    float HarvestSeconds = 0, HarvestTimeoutSeconds = 0;
    int HarvestCharges = 0; // below 1: endless
    bool HarvestRequiresDeadLand = false, ShrinkWithHarvest = false;

    // Named in the table; empty when it names none that exists.
    std::function<void(DrawnObject*)> Event_CreatedFunction, Event_AdjacentTileRestored;
    std::function<void(DrawnObject*, DeathReasonID)> Event_DestroyedFunction;

    bool DisallowAsPrefabLoot = false; // goes into loot as a whole record, not by name
    bool VideoBoothEnabled = false;
    std::string VideoBoothUguiVfxPrefabName;

    // --- Loot: null when there is none ---

    LootTable* BreaksInto() const { return m_breaksInto.LootTable(); }
    LootTable* HarvestLoot() const { return m_harvestLoot.LootTable(); }
    LootTable* DeathLootTable() const { return m_deathLoot.LootTable(); }
    void SetDeathLoot(std::string lootTable) { m_deathLoot = LootTableRef(std::move(lootTable)); }
    LootTable* TransformOnLevelWinLootTable() const { return m_transformOnLevelWin.LootTable(); }
    LootTable* ChainBonusLootTable() const { return m_chainBonus.LootTable(); }

    // --- Questions ---

    int AreaInTiles() const { return WidthInTiles * HeightInTiles; }
    bool IsADragon() const { return Type == MatchObjectDefinitionTypeID::Monster && DragonPower > 0; }
    bool HasDragonPower() const { return DragonPower > 0; }
    bool HasMoodPoints() const { return MoodPoints > 0; }
    bool HasVisibleLevel() const { return VisibleLevel > 0; }
    bool HasDiscoveryBonus() const { return DiscoveryRewardLevel > 0; }
    bool Matchable() const { return MatchRecipe != nullptr; }
    bool HarvestIsExhaustible() const { return HarvestCharges > 0; }
    bool SpawnsObjects() const { return SpawnDefinition != nullptr; }
    bool DiesAfterTimeout() const { return LifetimeRange.has_value(); }
    bool IsDecayObject() const { return TransformOnLevelWinLootTable() != nullptr; }
    bool HasHP() const { return StartingHP > 0; }
    bool IsWonder() const { return VisibleLevel <= 0 && ChainPosition > 4; }
    int OnTapGemCost() const; // 0 without a tap behaviour
    bool IsSameSize(const MatchObjectDefinition& other) const {
        return WidthInTiles == other.WidthInTiles && HeightInTiles == other.HeightInTiles;
    }
    bool HasCategory(CategoryID category) const;

    DiscoveryItemStateID DiscoveryState() const { return m_discoveryState; }
    void SetDiscoveryState(DiscoveryItemStateID state); // tells ItemDiscovered when it changes

    // Undiscovered kinds have a better chance.
    float GetDupeChance(bool isEvent) const;
    bool HasDupeChance(bool isEvent) const { return (isEvent ? m_eventDupeChance : m_dupeChance) > 0; }
    int GetDupeCostGems(bool inEvent) const { return inEvent ? m_eventDupeCostGems : m_dupeCostGems; }

    // One roll of its recipe: the names of what a merge makes, the main one first.
    std::vector<std::string> GetMatchOutputList() const;

    // --- Texts in the player's language ---

    std::string Name() const;
    std::string EnglishName() const;
    std::string NamePlural() const;
    std::string NameShort() const;
    std::string NameShortPlural() const;
    std::string ChainName() const;
    std::string ActionText() const;
    std::string Text2() const;
    std::string DisplayCategory() const;
    std::string DescriptionShort_Base() const;
    virtual std::string InfoPanelHeadlineText() const; // "Flower - Level 3"
    std::string GetVisibleLevelText() const;           // "Level 3", or nothing
    std::string GetVisibleLevelTextShortParenthetical() const;

    DrawnObject* CreateInMetaCell(const MetaCell& target, bool isLevelLoad, const ItemSource& source,
                                  bool isFromFreshMapData) const;

private:
    static constexpr float k_firstTimeDupeChanceBonus = 0.1f;

    void LoadTexts(const ExcelRowData& row);
    void LoadChain(const ExcelRowData& row);
    void LoadUses(const ExcelRowData& row);
    int FlyByGemCost(int baseCost, float experimentFactor) const;
    std::string PluralOr(const std::string& term, const std::string& singular, const char* kind) const;

    DiscoveryItemStateID m_discoveryState = DiscoveryItemStateID::Undiscovered;
    mutable LootTableRef m_breaksInto, m_harvestLoot, m_deathLoot, m_transformOnLevelWin, m_chainBonus;
};

} // namespace game
