/*
 * Builds the kinds of board objects from the rows of the object table and answers questions about
 * them. LoadAllMatchObjectDefinitions applies test overrides to a row, lets LoadDefinition fill a
 * new definition from it and registers that under its prefab name. While it loads, a definition
 * also enters itself into its chain and into the category lists, which hold plain pointers, so a
 * loaded definition must stay alive. Names and descriptions are kept as localization keys and
 * translated only when asked for.
 */
#include "board/objects/kinds/MatchObjectDefinition.h"

#include "board/GameActionHandler.h"
#include "board/behaviours/CustomCalls.h"
#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/behaviours/SpawnBehaviorDefinition.h"
#include "board/objects/BoardHooks.h"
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
// A static inside a function is built at its first use, whatever the order in which other globals
// start up. The pointers in it own nothing.
CategoryMap& CategoryObjects() {
    static CategoryMap objects;
    return objects;
}

constexpr int k_largestFootprint = 16;

// Sizes from 1 to 16 pass. Something like 0 or 17 is reported and becomes 1, so a bad cell still
// gives an object that covers a tile.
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

// Null for an unknown name. The registry keeps ownership of what is returned.
MatchObjectDefinition* MatchObjectDefinition::Find(const std::string& prefabName) {
    const auto* found = Definitions().Find(prefabName);
    return found ? found->get() : nullptr;
}

void MatchObjectDefinition::AddDefinitionToDictionary(std::shared_ptr<MatchObjectDefinition> definition) {
    // Copied before the call, because the order in which arguments are evaluated isn't fixed and
    // the pointer could already have been moved away when its name is read.
    const std::string name = definition->PrefabName;
    Definitions().Set(name, std::move(definition));
}

void MatchObjectDefinition::LoadAllMatchObjectDefinitions() {
    ExcelTextDataObject* table = ExcelTextDataObject::Find<Column>(Column::Mood_Points);
    // Without the table nothing is registered, and Find returns null for names not added before.
    if (!table) return;
    const OverrideData overrides =
        VGABTestUtils::LoadOverrideData<Column>(HalcyraAppConfig::MATCH_OBJECT_DEFINITION_OVERRIDE());
    // Chains and categories point at the kinds, so those that a later row replaces live on.
    static std::vector<std::shared_ptr<MatchObjectDefinition>> replaced;
    for (ExcelRowData& row : table->Rows) {
        // The prefab name is the key of the registry and of the overrides, so a row without one
        // can't be used.
        if (!row.HasValue(Column::Prefab)) continue;
        // Has to come before LoadDefinition, which copies the cells into the definition.
        VGABTestUtils::ApplyOverrideData(overrides, row[Column::Prefab].String(), row);
        auto definition = std::make_shared<MatchObjectDefinition>();
        definition->LoadDefinition(row);
        // Has to happen before the new definition is registered: Set could drop the last owner of
        // the earlier one and leave its chain and categories with dangling pointers. If two rows
        // share a prefab, Find gives the second, while a category named in both still lists both.
        if (auto* earlier = Definitions().Find(definition->PrefabName)) replaced.push_back(*earlier);
        AddDefinitionToDictionary(std::move(definition));
    }
}

// Results follow the order of the names, then load order within each. A kind that is in two of the
// asked categories comes twice, and an unknown name adds nothing.
std::vector<MatchObjectDefinition*>
MatchObjectDefinition::GetDefinitionsForCategories(const std::vector<std::string>& names) {
    std::vector<MatchObjectDefinition*> found;
    for (const std::string& name : names)
        if (const auto* kinds = CategoryObjects().Find(name))
            found.insert(found.end(), kinds->begin(), kinds->end());
    return found;
}

// --- Loading a row ---

using ObjectKind = MatchObjectDefinition;

static void LoadPlace(ObjectKind& kind, const ExcelRowData& row) {
    // Blank sizes keep the defaults of the definition and are not reported.
    if (row.HasValue(Column::W)) kind.WidthInTiles = Footprint(row[Column::W]);
    if (row.HasValue(Column::H)) kind.HeightInTiles = Footprint(row[Column::H]);
    kind.ZPush = row[Column::ZPush].Float();
    kind.RequiresCellPlacement = !row[Column::Off_Grid].Bool();
    kind.CanDropFarOutOfBounds = row[Column::Allow_Drop_Far_Out_Of_Bounds].Bool();
    // Only reported: both settings stay as the table gives them.
    if (kind.CanDropFarOutOfBounds && kind.RequiresCellPlacement)
        GuiManager::ErrorMessage("Object " + kind.PrefabName +
                                 " has CanDropFarOutOfBounds set true, but it isn't an off-grid object.");
    kind.KeepAtBirthPoint = row[Column::On_Creation__Keep_At_Birth_Point].Bool();
    kind.SpawnAtSpawnersRoot = row[Column::On_Created_by_Other_Object__Spawn_at_Root].Bool();
    kind.Saves = row[Column::Saves].Bool();
}

static void LoadTouch(ObjectKind& kind, const ExcelRowData& row) {
    kind.Draggable = row[Column::Can_Drag].Bool();
    kind.Selectable = row[Column::Can_Select].Bool();
    if (kind.Draggable && !kind.Selectable) {
        GuiManager::ErrorMessage(
            "Object " + kind.PrefabName +
            " is set to be draggable but not selectable. This makes no sense. Temporarily letting "
            "it be selectable. Please fix the definition.");
        // After loading, a draggable kind is therefore always selectable too.
        kind.Selectable = true;
    }
    kind.HideInfoAndHighlight = row[Column::Hide_Selection_Info_and_Highlight].Bool();
}

static void LoadTraits(ObjectKind& kind, const ExcelRowData& row) {
    kind.Stealable = row[Column::Can_Steal].Bool();
    kind.ImmuneToDeathComponent = row[Column::Immune_to_Death_Component].Bool();
    kind.IsEgg = row[Column::Is_Egg].Bool();
    kind.IsDeadThing = row[Column::Is_Dead].Bool();
    kind.IsUIKindOfObject = row[Column::UI_].Bool();
    kind.CreationScore = row[Column::Creation_Score].Int32();
    kind.DragonPower = row[Column::Dragon_Power].Int32();
    kind.MoodPoints = row[Column::Mood_Points].Int32();
    kind.Strength = row[Column::Strength].Float();
    kind.FloatRegister2 = row[Column::Float_Register_2].Float();
    kind.FloatRegister3 = row[Column::Float_Register_3].Float();
    kind.UsesDynamicStrength = row[Column::Uses_Dynamic_Strength].Bool();
    kind.CurrencyTypeStored = row[Column::Stores_Currency_Enum].Enum<CurrencyID>();
    kind.DisallowAsPrefabLoot = row[Column::DAPL].Bool();
    kind.VideoBoothEnabled = row[Column::VideoBooth_Enabled].Bool();
    kind.VideoBoothUguiVfxPrefabName = row[Column::VideoBooth_Ugui_Vfx_Prefab].String();
}

static void LoadWayHome(ObjectKind& kind, const ExcelRowData& row) {
    // A blank cost leaves all three fields at their defaults, even if the force column is filled.
    // A cost of 0 still allows taking it home, while a negative one such as -1 forbids it.
    if (row.HasValue(Column::Bring_Home_Cost)) {
        kind.TakeHomeCost = row[Column::Bring_Home_Cost].Int32();
        kind.CanTakeHome = kind.TakeHomeCost >= 0;
        kind.ForceIntoTakeHomeList = row[Column::Force_Home_].Bool();
    }
    kind.LEVEL_EGG_HomeProxy = row[Column::Level_Egg_Home_Proxy].String();
    kind.LEVEL_EGG_HomeProxy_Tier2 = row[Column::LEHP_T2].String();
    // Rounded to the nearest whole number, with halves going to the even one in the default
    // rounding mode: 25 with a multiplier of 0.5 is 12.5 and becomes 12.
    kind.LEVEL_EGG_Proxy_MinDragonPower = int(std::nearbyint(
        row[Column::Egg_Proxy___Min_DP].Float() * HalcyraAppConfig::LOCKED_CHEST_APPEARANCE_MULTIPLIER()));
}

static void LoadPrices(ObjectKind& kind, const ExcelRowData& row) {
    // Turns a blank cell into 0 without trying to read it as a number.
    const auto number = [&](Column column) { return row.HasValue(column) ? row[column].Int32() : 0; };
    // The sell value decides for the whole group: if it is blank, the event value, the
    // confirmation and the last-of-category rule are not read.
    if (row.HasValue(Column::Sell_Value)) {
        kind.SellValue = row[Column::Sell_Value].Int32();
        kind.m_eventBaseSellValue = row[Column::Event_Sell_Value].Int32();
        kind.ConfirmSell = row[Column::Confirm_Sell_].Bool();
        kind.PreventSellIfLastInThisCategory = row[Column::Stop_Sell_if_Last_of_Category].Enum<CategoryID>();
    }
    kind.m_dupeChance = row[Column::Dupe_Chance].Float();
    kind.m_dupeCostGems = row[Column::Dupe_Cost].Int32();
    kind.m_eventDupeChance = row[Column::Event_Dupe_Chance].Float();
    kind.m_eventDupeCostGems = row[Column::Event_Dupe_Cost].Int32();
    kind.FlyBy_SetOffer_Weight = number(Column::FlyBy_SetOffer_Weight);
    kind.m_flyBy_SetOffer_CampGemCost = number(Column::FlyBy_SetOffer_CampGemCost);
    kind.m_flyBy_SetOffer_EventGemCost = number(Column::FlyBy_SetOffer_EventGemCost);
    kind.FlyBy_ItemOffer_Weight = number(Column::FlyBy_ItemOffer_Weight);
    kind.m_flyBy_ItemOffer_GemCost = number(Column::FlyBy_ItemOffer_GemCost);
    if (row.HasValue(Column::FlyByShopTags))
        for (std::string& tag : row[Column::FlyByShopTags].StringArray())
            kind.FlyByTags.insert(std::move(tag));
}

static void LoadLifeAndDeath(ObjectKind& kind, const ExcelRowData& row) {
    if (row.HasValue(Column::HP)) kind.StartingHP = row[Column::HP].Int32();
    // A running maximum over all rows loaded so far: 50, 200 and 120 leave 200. A row that is
    // replaced later still counts.
    ObjectKind::s_maxStartingHPFound = std::max(ObjectKind::s_maxStartingHPFound, kind.StartingHP);
    if (row.HasValue(Column::Break__Breaks_Into)) {
        // Exactly two pieces if the count can't be read as a range. Without something to break
        // into, neither the count nor the two breakable flags are read.
        kind.BreakIntoCountRange = row[Column::Break__Count_Range].RangeI().value_or(RangeI{2, 2});
        kind.EnemyBreakable = row[Column::Enemy_Breakable].Bool();
        kind.DragonBreakable = row[Column::Dragon_Breakable].Bool();
    }
    kind.DieVFXPrefabName = row[Column::Destroyed_VFX].String();
    // This check relies on StartingHP having been read above. The effect's name is kept even when
    // it is reported.
    if (!kind.DieVFXPrefabName.empty() && !kind.HasHP())
        GuiManager::ErrorMessage("Object Definition for " + kind.PrefabName +
                                 " has value for Destroyed VFX, but has no HP defined.");
    kind.SFX_Bundle_Destroyed = row[Column::Destroyed_SFX].String();
    kind.SFX_UniqueAppearByMatchingSound = row[Column::SFX_Unique_Appear].String();
    kind.LifetimeRange = row[Column::Lifetime_Range].RangeF();
    kind.InstaDeathOnDie = row[Column::Insta_Death_on_Die].Bool();
    kind.WinProxyPrefab = row[Column::Win_Proxy].String();
}

static void LoadRecipe(ObjectKind& kind) {
    // Looked up while the row loads, so the recipes have to be there before the definitions. A
    // kind without one makes GetMatchOutputList report an error.
    if (const auto* recipe = MatchRecipe::MatchRecipes().Find(kind.PrefabName))
        kind.MatchRecipe = *recipe;
    else if (DebugSwitches::PrintNoMatchRecipeWarning)
        Globals::LogEngineMessage("Build Match Object Definition for [" + kind.PrefabName +
                                  "]. It has no recipes to match into. Is this okay?");
}

void MatchObjectDefinition::LoadDefinition(const ExcelRowData& row) {
    // Comes first, because the error messages and the recipe lookup further down use this name.
    PrefabName = row[Column::Prefab].String();
    ItemLevel = row[Column::iLvl].Int32();
    VisibleLevel = row[Column::Visible_Level].Int32();
    CollectionBookSortOrder = row[Column::Sort_Order].Int32();
    Selected_GameTip = row[Column::On_Selected__Game_Tip].String();
    OnCreatedDialogID = row[Column::On_Created__Dialog_ID].String();
    LoadTexts(row);
    LoadChain(row);
    // Categories must be known before LoadUses, which asks for them when it works out the number
    // of taps. The check for a value matters as well, as ParseCategories reports an empty list as
    // an error.
    if (row.HasValue(Column::Categories)) ParseCategories(row[Column::Categories].StringArray());
    if (row.HasValue(Column::Rarity)) ItemRarity = Rarity::Find(row[Column::Rarity].Enum<RarityID>());
    DiscoveryRewardLevel = row[Column::Disc_Reward_Level].Int32();

    LoadPlace(*this, row);
    LoadTouch(*this, row);
    LoadTraits(*this, row);
    LoadWayHome(*this, row);
    LoadPrices(*this, row);
    LoadLifeAndDeath(*this, row);
    m_breaksInto = LootTableRef(row[Column::Break__Breaks_Into].String());
    m_deathLoot = LootTableRef(row[Column::Lifetime___Tap___Harvest__On_Die].String());
    m_transformOnLevelWin = LootTableRef(row[Column::Level_End_Loot_Swap].String());
    m_chainBonus = LootTableRef(row[Column::Chain_Bonus_Loot_Drop].String());
    LoadUses(row);
    LoadRecipe(*this);
}

void MatchObjectDefinition::LoadTexts(const ExcelRowData& row) {
    m_locKey_Name = row[Column::Key___Name].String();
    m_locKey_NamePlural = row[Column::Key___Name___Plural].String();
    // A short key is taken only if the localization knows it; otherwise the full key stands in, so
    // short names needn't be filled in for each kind.
    const auto shortOr = [&](Column column, const std::string& full) {
        const std::string& term = row[column].String();
        return Localization::Exists(term) ? term : full;
    };
    // The full keys have to be set by now. The short plural falls back to the full plural, not to
    // the short singular.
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
    // A kind without a chain stops here, so its position and its prediscovered flag are not read.
    if (!HasChain) return;
    EnglishChainName = Localization::GetEnglish(m_locKey_Chain);
    // Name and position are set before AddToChain is given this object, so that they can be read
    // there.
    ChainPosition = row[Column::Chain_Order].Int32();
    ChainObj = DiscoveryChain::AddToChain(*this);
    // A key alone isn't enough: if the chain gives back null, the kind counts as having none.
    HasChain = ChainObj != nullptr;
    // If this changes the state, the event goes out while the row is still being read and before
    // the kind is registered, so a listener can't yet rely on the remaining fields.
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
        // An unknown name is stored as NONE but still listed under its text.
        // GetDefinitionsForCategories can then find the kind by that name, although HasCategory
        // can't tell it from other unknown ones.
        Categories.push_back(category.value_or(CategoryID::NONE));
        CategoryObjects()[name].push_back(this);
    }
}

void MatchObjectDefinition::LoadUses(const ExcelRowData& row) {
    // Any of these gives it a tap behaviour.
    const auto taps = {Column::On_Tap__Create, Column::On_Tap__Die, Column::On_Tap__Particles,
                       Column::On_Tap__Custom_Script, Column::On_Tap__Audio};
    // A gem cost alone is not among these columns. A row with only that gets no tap behaviour, and
    // OnTapGemCost answers 0 for it.
    if (std::ranges::any_of(taps, [&](Column column) { return row.HasValue(column); }))
        TapBehavior = std::make_unique<OnTapBehaviorDefinition>(row);
    LoadDefinition_NumTaps(row, int(Column::On_Tap__Num_Taps));
    ShowTapArrowBeforeFirstTap = row[Column::Tap_Arrow_].Bool();
    ConfirmOnTap = row[Column::Tap_Confirm_].Bool();
    // Hours in the table, seconds in the definition: 1.5 becomes 5400.
    if (row.HasValue(Column::Unlock_Hours)) TimedUnlockSeconds = row[Column::Unlock_Hours].Float() * 60 * 60;
    if (row.HasValue(Column::Loot_Spawn_Nearby))
        SpawnDefinition = std::make_unique<SpawnBehaviorDefinition>(row);

    MaxConcurrentHarvesters = row[Column::Max_Concurrent_Harvesters].Int32();
    // The loot column switches harvesting on; without it the other harvest settings keep their
    // defaults. The number of harvesters above is read either way.
    if (row.HasValue(Column::Harvest_Loot)) {
        m_harvestLoot = LootTableRef(row[Column::Harvest_Loot].String());
        HarvestRequiresDeadLand = row[Column::Harvest_Requires_Dead_Land].Bool();
        HarvestSeconds = row[Column::Harvest_Seconds].Float();
        HarvestTimeoutSeconds = row[Column::Harvest_Timeout_Seconds].Float();
        HarvestCharges = row[Column::Harvest_Charges].Int32();
        PreventHomeAutonomyHarvest = row[Column::Stop_Home_Harvest_].Bool();
        ShrinkWithHarvest = row[Column::On_Harvest__Shrink].Bool();
    }

    // The table holds functions by name. They are resolved once here and the results kept for when
    // the events happen.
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
        // Only an exact 3 to 7 is narrowed, to 4 to 6, which keeps the middle at 5. Other ranges
        // are left alone.
        if (variant == 1 && NumTaps == RangeI{3, 7}) NumTaps = {4, 6};
        // Raises only the lower end: 3 to 7 becomes 5 to 7.
        if (variant == 2 && (NumTaps.Min == 3 || NumTaps.Min == 4)) NumTaps.Min = 5;
    }
    // An upper end below 1 means that taps never run out.
    InfiniteTaps = NumTaps.Max < 1;
}

// --- Questions ---

int MatchObjectDefinition::OnTapGemCost() const {
    const int cost = TapBehavior ? TapBehavior->OnTapGemCost : 0;
    const bool varies = HasCategory(CategoryID::EggChests) || HasCategory(CategoryID::NestVaults);
    const float factor = varies ? HalcyraAppConfig::CHEST_PRICE_MULTIPLIER() : 1;
    // A factor of 0 or less is ignored and the table's cost stands. Otherwise the fraction is cut
    // off: 15 gems at 0.5 cost 7.
    return factor > 0 ? int(factor * float(cost)) : cost;
}

bool MatchObjectDefinition::HasCategory(CategoryID category) const {
    return std::ranges::find(Categories, category) != Categories.end();
}

void MatchObjectDefinition::SetDiscoveryState(DiscoveryItemStateID state) {
    // Setting the same state again raises no event. The new state is stored before the event goes
    // out, so listeners already see it.
    if (state == m_discoveryState) return;
    m_discoveryState = state;
    SystemEventManager::Instance().RaiseEvent(SystemEventType::ItemDiscovered);
}

float MatchObjectDefinition::GetDupeChance(bool isEvent) const {
    const float chance = isEvent ? m_eventDupeChance : m_dupeChance;
    // A kind that can't be duplicated gets no bonus either. Otherwise the bonus counts only while
    // the kind is undiscovered and the sum stops at 1: with a bonus of 0.1, a chance of 0.95 would
    // give 1 and not 1.05.
    if (chance <= 0) return 0;
    return m_discoveryState == DiscoveryItemStateID::Undiscovered
               ? std::min(chance + k_firstTimeDupeChanceBonus, 1.f)
               : chance;
}

std::vector<std::string> MatchObjectDefinition::GetMatchOutputList() const {
    if (MatchRecipe) return MatchRecipe->GetPrefabsOfOutputs();
    // Callers should check for a recipe first. Without one this reports an error and returns an
    // empty list.
    GuiManager::ErrorMessage("Trying to create a match output from an object that isn't matchable: " +
                             PrefabName);
    return {};
}

// --- Texts ---

static std::string Translate(const std::string& term) {
    // An empty key means that no text was given, so it yields an empty text and is not looked up.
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

// The term is a key that still has to be translated, while the singular comes in as finished text.
// It is returned as it is when no plural is defined, so the player sees a name even then.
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
    // Levels start at 1. Anything lower gives an empty text, which callers can use to hide a
    // label.
    return level < 1 ? "" : Localization::Translate(term, level);
}
std::string MatchObjectDefinition::GetVisibleLevelText() const {
    return WithLevel("Script/ObjectLevelLabel_WithNumber", VisibleLevel);
}
std::string MatchObjectDefinition::GetVisibleLevelTextShortParenthetical() const {
    return WithLevel("Script/ObjectLevelLabel_WithNumber_Short", VisibleLevel);
}

std::string MatchObjectDefinition::DescriptionShort_Base() const {
    // The marker may stand anywhere in the key. While manual waking and sleeping is enabled, all
    // such homes share one description in place of their own.
    const bool isHomeWithButtons = m_locKey_Description.find("Desc/MonsterHouse_") != std::string::npos &&
                                   HalcyraAppConfig::MANUAL_WAKE_SLEEP_ENABLED();
    // The hook gets the translated text and the kind, and its answer is what callers see. A
    // missing description reaches it as an empty text.
    return BoardHooks::Description(
        Translate(isHomeWithButtons ? "Script/Home_Description_WakeTest" : m_locKey_Description), *this);
}

} // namespace game
