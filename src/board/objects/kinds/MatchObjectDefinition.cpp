#include "board/objects/kinds/MatchObjectDefinition.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/Data_Object_Definitions.h"
#include "board/objects/merge/MatchRecipe.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGABTestUtils.h"
#include "config/switches/DebugSwitches.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "data/Rarity.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "framework/events/SystemEventManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <cmath>

namespace game {

using Column = Data_Object_Definitions;

namespace {

// By the category's text, in load order.
using CategoryMap = engine::OrderedMap<std::string, std::vector<MatchObjectDefinition*>>;
CategoryMap& CategoryObjects() {
    static CategoryMap objects;
    return objects;
}

constexpr int k_largestFootprint = 16;

int Footprint(const ExcelCellData& cell) {
    const int size = cell.Int32();
    if (size >= 1 && size <= k_largestFootprint) return size;
    cell.Report("is no size of an object");
    return 1;
}

} // namespace

MatchObjectDefinition::MatchObjectDefinition() = default;
MatchObjectDefinition::~MatchObjectDefinition() = default;

// --- Registry ---

MatchObjectDefinition::Definitions_& MatchObjectDefinition::Definitions() {
    static Definitions_ definitions{"Definitions", "MatchObjectDefinition"};
    return definitions;
}

MatchObjectDefinition* MatchObjectDefinition::Find(const std::string& prefabName) {
    const auto* found = Definitions().Find(prefabName);
    return found ? found->get() : nullptr;
}

void MatchObjectDefinition::AddDefinitionToDictionary(std::shared_ptr<MatchObjectDefinition> definition) {
    const std::string name = definition->PrefabName;
    Definitions().Set(name, std::move(definition));
}

void MatchObjectDefinition::LoadAllMatchObjectDefinitions() {
    ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>(Column::Mood_Points);
    if (!table) return;
    const OverrideData overrides =
        VGABTestUtils::LoadOverrideData<Column>(HalcyraAppConfig::MATCH_OBJECT_DEFINITION_OVERRIDE());
    // Chains and categories point at the kinds, so those that a later row replaces live on.
    static std::vector<std::shared_ptr<MatchObjectDefinition>> replaced;
    for (ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Column::Prefab)) continue;
        VGABTestUtils::ApplyOverrideData(overrides, row[Column::Prefab].String(), row);
        auto definition = std::make_shared<MatchObjectDefinition>();
        definition->LoadDefinition(row);
        if (auto* earlier = Definitions().Find(definition->PrefabName)) replaced.push_back(*earlier);
        AddDefinitionToDictionary(std::move(definition));
    }
}

std::vector<MatchObjectDefinition*>
MatchObjectDefinition::GetDefinitionsForCategories(const std::vector<std::string>& names) {
    std::vector<MatchObjectDefinition*> found;
    for (const std::string& name : names)
        if (const auto* kinds = CategoryObjects().Find(name))
            found.insert(found.end(), kinds->begin(), kinds->end());
    return found;
}

// --- Loading a row ---

void MatchObjectDefinition::LoadDefinition(const ExcelRowData& row) {
    PrefabName = row[Column::Prefab].String();
    ItemLevel = row[Column::iLvl].Int32();
    VisibleLevel = row[Column::Visible_Level].Int32();
    CollectionBookSortOrder = row[Column::Sort_Order].Int32();
    Selected_GameTip = row[Column::On_Selected__Game_Tip].String();
    OnCreatedDialogID = row[Column::On_Created__Dialog_ID].String();
    LoadTexts(row);
    LoadChain(row);
    if (row.HasValue(Column::Categories)) ParseCategories(row[Column::Categories].StringArray());
    if (row.HasValue(Column::Rarity)) ItemRarity = Rarity::Find(row[Column::Rarity].Enum<RarityID>());
    DiscoveryRewardLevel = row[Column::Disc_Reward_Level].Int32();

    if (row.HasValue(Column::W)) WidthInTiles = Footprint(row[Column::W]);
    if (row.HasValue(Column::H)) HeightInTiles = Footprint(row[Column::H]);
    ZPush = row[Column::ZPush].Float();
    RequiresCellPlacement = !row[Column::Off_Grid].Bool();
    CanDropFarOutOfBounds = row[Column::Allow_Drop_Far_Out_Of_Bounds].Bool();
    if (CanDropFarOutOfBounds && RequiresCellPlacement)
        GuiManager::ErrorMessage("Object " + PrefabName +
                                 " has CanDropFarOutOfBounds set true, but it isn't an off-grid object.");
    KeepAtBirthPoint = row[Column::On_Creation__Keep_At_Birth_Point].Bool();
    SpawnAtSpawnersRoot = row[Column::On_Created_by_Other_Object__Spawn_at_Root].Bool();
    Saves = row[Column::Saves].Bool();
    Draggable = row[Column::Can_Drag].Bool();
    Selectable = row[Column::Can_Select].Bool();
    if (Draggable && !Selectable) {
        GuiManager::ErrorMessage(
            "Object " + PrefabName +
            " is set to be draggable but not selectable. This makes no sense. Temporarily letting "
            "it be selectable. Please fix the definition.");
        Selectable = true;
    }
    HideInfoAndHighlight = row[Column::Hide_Selection_Info_and_Highlight].Bool();
    Stealable = row[Column::Can_Steal].Bool();
    ImmuneToDeathComponent = row[Column::Immune_to_Death_Component].Bool();
    IsEgg = row[Column::Is_Egg].Bool();
    IsDeadThing = row[Column::Is_Dead].Bool();
    IsUIKindOfObject = row[Column::UI_].Bool();
    CreationScore = row[Column::Creation_Score].Int32();
    DragonPower = row[Column::Dragon_Power].Int32();
    MoodPoints = row[Column::Mood_Points].Int32();
    Strength = row[Column::Strength].Float();
    FloatRegister2 = row[Column::Float_Register_2].Float();
    FloatRegister3 = row[Column::Float_Register_3].Float();
    UsesDynamicStrength = row[Column::Uses_Dynamic_Strength].Bool();
    CurrencyTypeStored = row[Column::Stores_Currency_Enum].Enum<CurrencyID>();

    if (row.HasValue(Column::Bring_Home_Cost)) {
        TakeHomeCost = row[Column::Bring_Home_Cost].Int32();
        CanTakeHome = TakeHomeCost >= 0;
        ForceIntoTakeHomeList = row[Column::Force_Home_].Bool();
    }
    LEVEL_EGG_HomeProxy = row[Column::Level_Egg_Home_Proxy].String();
    LEVEL_EGG_HomeProxy_Tier2 = row[Column::LEHP_T2].String();
    LEVEL_EGG_Proxy_MinDragonPower = int(std::nearbyint(
        row[Column::Egg_Proxy___Min_DP].Float() * HalcyraAppConfig::LOCKED_CHEST_APPEARANCE_MULTIPLIER()));
    if (row.HasValue(Column::Sell_Value)) {
        SellValue = row[Column::Sell_Value].Int32();
        m_eventBaseSellValue = row[Column::Event_Sell_Value].Int32();
        ConfirmSell = row[Column::Confirm_Sell_].Bool();
        PreventSellIfLastInThisCategory = row[Column::Stop_Sell_if_Last_of_Category].Enum<CategoryID>();
    }
    m_dupeChance = row[Column::Dupe_Chance].Float();
    m_dupeCostGems = row[Column::Dupe_Cost].Int32();
    m_eventDupeChance = row[Column::Event_Dupe_Chance].Float();
    m_eventDupeCostGems = row[Column::Event_Dupe_Cost].Int32();

    if (row.HasValue(Column::HP)) StartingHP = row[Column::HP].Int32();
    s_maxStartingHPFound = std::max(s_maxStartingHPFound, StartingHP);
    if (row.HasValue(Column::Break__Breaks_Into)) {
        m_breaksInto = LootTableRef(row[Column::Break__Breaks_Into].String());
        BreakIntoCountRange = row[Column::Break__Count_Range].RangeI().value_or(RangeI{2, 2});
        EnemyBreakable = row[Column::Enemy_Breakable].Bool();
        DragonBreakable = row[Column::Dragon_Breakable].Bool();
    }
    DieVFXPrefabName = row[Column::Destroyed_VFX].String();
    if (!DieVFXPrefabName.empty() && !HasHP())
        GuiManager::ErrorMessage("Object Definition for " + PrefabName +
                                 " has value for Destroyed VFX, but has no HP defined.");
    SFX_Bundle_Destroyed = row[Column::Destroyed_SFX].String();
    SFX_UniqueAppearByMatchingSound = row[Column::SFX_Unique_Appear].String();
    LifetimeRange = row[Column::Lifetime_Range].RangeF();
    InstaDeathOnDie = row[Column::Insta_Death_on_Die].Bool();
    m_deathLoot = LootTableRef(row[Column::Lifetime___Tap___Harvest__On_Die].String());
    m_transformOnLevelWin = LootTableRef(row[Column::Level_End_Loot_Swap].String());
    m_chainBonus = LootTableRef(row[Column::Chain_Bonus_Loot_Drop].String());
    WinProxyPrefab = row[Column::Win_Proxy].String();

    LoadUses(row);

    const auto* recipe = MatchRecipe::MatchRecipes().Find(PrefabName);
    if (recipe)
        MatchRecipe = *recipe;
    else if (DebugSwitches::PrintNoMatchRecipeWarning)
        Globals::LogEngineMessage("Build Match Object Definition for [" + PrefabName +
                                  "]. It has no recipes to match into. Is this okay?");
    DisallowAsPrefabLoot = row[Column::DAPL].Bool();
    VideoBoothEnabled = row[Column::VideoBooth_Enabled].Bool();
    VideoBoothUguiVfxPrefabName = row[Column::VideoBooth_Ugui_Vfx_Prefab].String();

    const auto number = [&](Column column) { return row.HasValue(column) ? row[column].Int32() : 0; };
    FlyBy_SetOffer_Weight = number(Column::FlyBy_SetOffer_Weight);
    m_flyBy_SetOffer_CampGemCost = number(Column::FlyBy_SetOffer_CampGemCost);
    m_flyBy_SetOffer_EventGemCost = number(Column::FlyBy_SetOffer_EventGemCost);
    FlyBy_ItemOffer_Weight = number(Column::FlyBy_ItemOffer_Weight);
    m_flyBy_ItemOffer_GemCost = number(Column::FlyBy_ItemOffer_GemCost);
    if (row.HasValue(Column::FlyByShopTags))
        for (std::string& tag : row[Column::FlyByShopTags].StringArray()) FlyByTags.insert(std::move(tag));
}

void MatchObjectDefinition::LoadTexts(const ExcelRowData& row) {
    m_locKey_Name = row[Column::Key___Name].String();
    m_locKey_NamePlural = row[Column::Key___Name___Plural].String();
    const auto shortOr = [&](Column column, const std::string& full) {
        const std::string& term = row[column].String();
        return Localization::Exists(term) ? term : full;
    };
    m_locKey_NameShort = shortOr(Column::Key___Name_Short, m_locKey_Name);
    m_locKey_NameShortPlural = shortOr(Column::Key___Name_Short_Plural, m_locKey_NamePlural);
    m_locKey_Description = row[Column::Key___Desc].String();
    m_locKey_Action = row[Column::Key___Action].String();
    m_locKey_Text2 = row[Column::Key___Text2].String();
    m_locKey_DisplayCategory = row[Column::Key___Display_Category].String();
}

void MatchObjectDefinition::LoadChain(const ExcelRowData& row) {
    m_locKey_Chain = row[Column::Key___Chain].String();
    HasChain = !m_locKey_Chain.empty();
    if (!HasChain) return;
    EnglishChainName = Localization::GetEnglish(m_locKey_Chain);
    ChainPosition = row[Column::Chain_Order].Int32();
    ChainObj = DiscoveryChain::AddToChain(*this);
    HasChain = ChainObj != nullptr;
    if (row[Column::Prediscovered_].Bool()) SetDiscoveryState(DiscoveryItemStateID::Discovered);
}

void MatchObjectDefinition::ParseCategories(const std::vector<std::string>& names) {
    if (names.empty()) {
        GuiManager::ErrorMessage(
            "Expected a non-empty list of category strings if this method is called. Loading "
            "match object definition for: " +
            PrefabName);
        return;
    }
    Categories.clear();
    for (const std::string& name : names) {
        const auto category = engine::EnumParse<CategoryID>(name);
        if (!category)
            GuiManager::ErrorMessage("Error when trying to parse enum value from string [" + name +
                                     "] with enum type [CategoryID]");
        Categories.push_back(category.value_or(CategoryID::NONE));
        CategoryObjects()[name].push_back(this);
    }
}

void MatchObjectDefinition::LoadUses(const ExcelRowData& row) {
    // Any of these gives it a tap behaviour.
    const auto taps = {Column::On_Tap__Create, Column::On_Tap__Die, Column::On_Tap__Particles,
                       Column::On_Tap__Custom_Script, Column::On_Tap__Audio};
    if (std::ranges::any_of(taps, [&](Column column) { return row.HasValue(column); }))
        TapBehavior = std::make_unique<OnTapBehaviorDefinition>(row);
    LoadDefinition_NumTaps(row, int(Column::On_Tap__Num_Taps));
    ShowTapArrowBeforeFirstTap = row[Column::Tap_Arrow_].Bool();
    ConfirmOnTap = row[Column::Tap_Confirm_].Bool();
    if (row.HasValue(Column::Unlock_Hours)) TimedUnlockSeconds = row[Column::Unlock_Hours].Float() * 60 * 60;
    if (row.HasValue(Column::Loot_Spawn_Nearby))
        SpawnDefinition = std::make_unique<SpawnBehaviorDefinition>(row);

    MaxConcurrentHarvesters = row[Column::Max_Concurrent_Harvesters].Int32();
    if (row.HasValue(Column::Harvest_Loot)) {
        m_harvestLoot = LootTableRef(row[Column::Harvest_Loot].String());
        HarvestRequiresDeadLand = row[Column::Harvest_Requires_Dead_Land].Bool();
        HarvestSeconds = row[Column::Harvest_Seconds].Float();
        HarvestTimeoutSeconds = row[Column::Harvest_Timeout_Seconds].Float();
        HarvestCharges = row[Column::Harvest_Charges].Int32();
        PreventHomeAutonomyHarvest = row[Column::Stop_Home_Harvest_].Bool();
        ShrinkWithHarvest = row[Column::On_Harvest__Shrink].Bool();
    }

    Event_CreatedFunction = CustomCalls::FindObjectCall(row[Column::On_Created__Custom_Function].String());
    Event_DestroyedFunction =
        CustomCalls::FindDestroyedCall(row[Column::On_Destroyed__Custom_Function].String());
    Event_AdjacentTileRestored =
        CustomCalls::FindObjectCall(row[Column::Adjacent_Tile_Restored_Callback].String());
}

void MatchObjectDefinition::LoadDefinition_NumTaps(const ExcelRowData& row, int column) {
    const auto range = row[column].RangeI();
    NumTaps = range.value_or(RangeI{});
    if (HasCategory(CategoryID::Nests)) {
        // An experiment on how much nests give.
        const int variant = HalcyraAppConfig::NEST_DROP_TEST_VARIANT();
        if (variant == 1 && NumTaps == RangeI{3, 7}) NumTaps = {4, 6};
        if (variant == 2 && (NumTaps.Min == 3 || NumTaps.Min == 4)) NumTaps.Min = 5;
    }
    InfiniteTaps = NumTaps.Max < 1;
}

// --- Questions ---

int MatchObjectDefinition::OnTapGemCost() const {
    const int cost = TapBehavior ? TapBehavior->OnTapGemCost : 0;
    const bool varies = HasCategory(CategoryID::EggChests) || HasCategory(CategoryID::NestVaults);
    const float factor = varies ? HalcyraAppConfig::CHEST_PRICE_MULTIPLIER() : 1;
    return factor > 0 ? int(factor * float(cost)) : cost;
}

bool MatchObjectDefinition::HasCategory(CategoryID category) const {
    return std::ranges::find(Categories, category) != Categories.end();
}

void MatchObjectDefinition::SetDiscoveryState(DiscoveryItemStateID state) {
    if (state == m_discoveryState) return;
    m_discoveryState = state;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::ItemDiscovered);
}

float MatchObjectDefinition::GetDupeChance(bool isEvent) const {
    const float chance = isEvent ? m_eventDupeChance : m_dupeChance;
    if (chance <= 0) return 0;
    return m_discoveryState == DiscoveryItemStateID::Undiscovered
               ? std::min(chance + k_firstTimeDupeChanceBonus, 1.f)
               : chance;
}

std::vector<std::string> MatchObjectDefinition::GetMatchOutputList() const {
    if (MatchRecipe) return MatchRecipe->GetPrefabsOfOutputs();
    GuiManager::ErrorMessage("Trying to create a match output from an object that isn't matchable: " +
                             PrefabName);
    return {};
}

// --- Texts ---

static std::string Translate(const std::string& term) {
    return term.empty() ? "" : Localization::Translate(term);
}

std::string MatchObjectDefinition::Name() const {
    return Translate(m_locKey_Name);
}
std::string MatchObjectDefinition::EnglishName() const {
    return m_locKey_Name.empty() ? "" : Localization::GetEnglish(m_locKey_Name);
}
std::string MatchObjectDefinition::NameShort() const {
    return Translate(m_locKey_NameShort);
}
std::string MatchObjectDefinition::ChainName() const {
    return Translate(m_locKey_Chain);
}
std::string MatchObjectDefinition::ActionText() const {
    return Translate(m_locKey_Action);
}
std::string MatchObjectDefinition::Text2() const {
    return Translate(m_locKey_Text2);
}
std::string MatchObjectDefinition::DisplayCategory() const {
    return Translate(m_locKey_DisplayCategory);
}

std::string MatchObjectDefinition::PluralOr(const std::string& term, const std::string& singular,
                                            const char* kind) const {
    if (!term.empty()) return Translate(term);
    GuiManager::ErrorMessage(std::string("Trying to get plural ") + kind +
                             "for thing that has no plural defined: " + singular);
    return singular;
}
std::string MatchObjectDefinition::NamePlural() const {
    return PluralOr(m_locKey_NamePlural, Name(), "");
}
std::string MatchObjectDefinition::NameShortPlural() const {
    return PluralOr(m_locKey_NameShortPlural, NameShort(), "_short_ name ");
}

std::string MatchObjectDefinition::InfoPanelHeadlineText() const {
    if (!HasVisibleLevel()) return Name();
    return Name() + " - " + GetVisibleLevelText();
}

static std::string WithLevel(const char* term, int level) {
    return level < 1 ? "" : Localization::Translate(term, level);
}
std::string MatchObjectDefinition::GetVisibleLevelText() const {
    return WithLevel("Script/ObjectLevelLabel_WithNumber", VisibleLevel);
}
std::string MatchObjectDefinition::GetVisibleLevelTextShortParenthetical() const {
    return WithLevel("Script/ObjectLevelLabel_WithNumber_Short", VisibleLevel);
}

std::string MatchObjectDefinition::DescriptionShort_Base() const {
    const bool isHomeWithButtons = m_locKey_Description.find("Desc/MonsterHouse_") != std::string::npos &&
                                   HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED();
    return BoardHooks::Description(
        Translate(isHomeWithButtons ? "Script/Home_Description_WakeTest" : m_locKey_Description), *this);
}

} // namespace game
