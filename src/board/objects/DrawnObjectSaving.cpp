// Board objects into save records and back.

#include "board/PlaceRules.h"
#include "board/behaviours/BuildMenu_ItemDefinition.h"
#include "board/behaviours/Component_Constructible.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/Lifetime.h"
#include "board/objects/Looks.h"
#include "board/objects/Movement.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/objects/marks/Component_ObjectLabel.h"
#include "config/switches/DEBUG.h"
#include "data/Globals.h"
#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Object.h"
#include "engine/object/Scene.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <unordered_set>

namespace game {

// --- Into a record ---

static std::optional<SaveData_Timer> Saved(const std::optional<Timer>& timer) {
    return timer ? std::optional(timer->GetSaveDataObject()) : std::nullopt;
}

// Reads the object without changing it. InitFromSaveData is the counterpart, so a field added here
// needs its reading there, in RestoreCounters or in a part's RestoreFrom.
SaveData_DrawnObject DrawnObject::GetSaveDataObject() const {
    const MatchObjectDefinition& kind = *OriginalDefinition;
    // A placeholder keeps the record it was restored from. Starting from that copy preserves the
    // values that are written below only under a condition, which a blank record would lose.
    SaveData_DrawnObject saved = m_life->realOne ? *m_life->realOne : SaveData_DrawnObject();
    saved.m_newItemFromLootOrb = false; // it was counted when it came out
    saved.m_guid = m_guid;
    saved.m_prefabName = kind.PrefabName;
    if (HasSavablePosition()) // where it is going, not where it happens to be
        saved.m_position = Globals::WideLevelBoundsCheck(
            kind, engine::Vec3(m_metaCell ? m_metaCell.Center() : m_movement->PlaceOffGrid(), Z()));

    // Counters are written just for kinds that use them; for others the value from the starting
    // record stays.
    if (kind.NumTaps.Max > 0) saved.m_tapsLeft = m_tapsLeft;
    saved.m_startingTaps = m_startingTaps;
    saved.m_hasBeenTapped = HasBeenTapped;
    saved.m_onTapCostPaid = m_onTapCostPaid;
    saved.m_lootLeftToDrop = LootLeftToDrop;
    saved.m_tapRechargeTimer = Saved(m_tapRechargeTimer);
    if (kind.HarvestIsExhaustible()) {
        saved.m_harvestChargesLeft = m_harvestChargesLeft;
        saved.m_startingHarvestCharges = m_startingHarvestCharges;
    }
    if (kind.SpawnsObjects()) saved.m_spawnChargesLeft = m_spawnChargesLeft;
    if (kind.LifetimeRange) saved.m_deathTimerData = Saved(m_deathTimer);
    if (kind.UsesDynamicStrength) saved.m_dynamicStrength = m_life->strength;
    saved.m_hp = HP;

    if (m_customLootBundle && m_customLootBundle->HasLoot())
        saved.m_customLootData = m_customLootBundle->GetSaveDataObject();
    // The key is stored rather than the shown text, so the label doesn't depend on the language at
    // the time of saving.
    if (const auto* label = ObjectLabel()) saved.m_objectLabelComponent = {label->LocaleKey()};

    saved.m_isBeingCarried = m_matchState == MatchStateID::BeingCarried;
    saved.m_wasDeadWhenSaved = Dead();
    // Only objects that stand in cells keep their flip; for others it is saved as false, and
    // InitFromSaveData leaves their picture alone under the same condition.
    saved.m_isFlipped = kind.RequiresCellPlacement && m_looks->picture && m_looks->picture->flipX;
    saved.m_widthInTiles = kind.WidthInTiles;
    saved.m_heightInTiles = kind.HeightInTiles;
    saved.m_requiresCellPlacement = kind.RequiresCellPlacement;
    saved.m_isOriginalObjectInitialized = m_life->hasOwnCounters;
    saved.m_itemSourceType = m_source.Type;
    saved.m_itemSourceId = m_source.Id;
    saved.m_itemSourceMerged = m_source.Merged;
    saved.m_lootOrbSource = m_lootOrbSource;
    // Parts write last, so they can replace what was set above.
    for (const ObjectPart* part : Owner()->GetAll<ObjectPart>()) part->SaveTo(saved);
    return saved;
}

// It never is on the board: no goal counts it, and it takes no place.
SaveData_DrawnObject DrawnObject::SaveAndRemoveNew() {
    // Guid and counters have to be filled before the record is taken, since GetSaveDataObject just
    // copies what it finds. The object can go afterwards because the record is a value of its own.
    InitAsDrawOnly();
    m_life->TakeNewGuid();
    m_life->FillCounters();
    m_life->hasOwnCounters = true;
    const SaveData_DrawnObject saved = GetSaveDataObject();
    DestroyDrawnObject_Immediate(DeathReasonID::None);
    return saved;
}

SaveData_DrawnObject DrawnObjectCreation::Create_SaveData(const MatchObjectDefinition& kind,
                                                          const ItemSource& source) {
    DrawnObject* object = Create(kind.PrefabName, source);
    if (!object) return {.m_prefabName = kind.PrefabName}; // its counters begin when it is restored
    return object->SaveAndRemoveNew();
}

// Empty when the site can't be made or its prefab has no Component_Constructible; both cases are
// reported.
std::optional<SaveData_DrawnObject>
DrawnObjectCreation::Create_SaveData_BuildSite(const BuildMenu_ItemDefinition& item,
                                               const ItemSource& source) {
    DrawnObject* site = Create(item.BuildSitePrefabName, source);
    if (auto* work = site ? site->Get<Component_Constructible>() : nullptr) {
        // The site has to know its item before the record is taken from it.
        work->Init(item);
        return site->SaveAndRemoveNew();
    }
    GuiManager::ErrorMessage("Nothing can be built on " + item.BuildSitePrefabName);
    // A site made from an unsuitable prefab would otherwise stay behind on the board.
    if (site) site->DestroyDrawnObject_Immediate(DeathReasonID::None);
    return {};
}

// The order of the three passes matters: loot left by the dying appears first, then whatever has
// not finished its initialization does so, and only then are the records collected.
std::vector<SaveData_DrawnObject> DrawnObject::GetSaveDataForAllDrawnObjects() {
    // A save between two frames must not lose what a dying object leaves, nor what was made just now.
    for (DrawnObject* object : All())
        if (object->m_matchState == MatchStateID::Dying) object->m_life->EndAndLeaveLoot();
    // This also reaches objects that InitFromSaveData has already initialized, so
    // MainInitialization has to bear repeated calls.
    for (DrawnObject* object : engine::Scene::FindAll<DrawnObject>()) object->MainInitialization();

    std::vector<SaveData_DrawnObject> saved;
    for (const DrawnObject* object : All())
        if (object->ShouldSaveToLevelFile()) saved.push_back(object->GetSaveDataObject());
    if (DEBUG::PrintSaveLoadMessages)
        Globals::LogEngineMessage("SAVE: Getting Save List > " + std::to_string(saved.size()) +
                                  " DrawnObjects");
    return saved;
}

// --- And back ---

// What is left of a past event becomes an ordinary object at home.
static std::string KindAtHome(const std::string& prefabName) {
    static const std::unordered_set<std::string> k_becomeCoins{
        "Event_PileOfPumpkins",    "Event_Pumpkin_1",         "Event_Pumpkin_2",
        "Event_Pumpkin_3",         "Event_Halloween_Chest_1", "Event_Halloween_Chest_2",
        "Event_Halloween_Vault_1", "Event_Halloween_Vault_2", "Event_Halloween_Vault_3"};
    // The list holds whole names, so another pumpkin or chest of the event is not turned into a
    // coin unless it is added there.
    if (k_becomeCoins.contains(prefabName)) return "Magic_Coin_3_Root";
    // These have a counterpart under the same name without the prefix: "Event_GreatPumpkin"
    // becomes "GreatPumpkin".
    if (prefabName.starts_with("Event_HauntedHouse_") || prefabName == "Event_GreatPumpkin")
        return prefabName.substr(std::string_view("Event_").size());
    return prefabName;
}

// Restores one record as an object. A kind that can't be found or made comes back as a loot orb
// holding the record, so the item isn't lost; the result is null if the orb can't be made either.
DrawnObject* DrawnObjectCreation::LoadFromSave_Entity(const SaveData_DrawnObject& saved,
                                                      bool droppedFromInstanceLoot) {
    const std::string kind =
        PlaceRules::Here().turnsPastEventsToCoins ? KindAtHome(saved.m_prefabName) : saved.m_prefabName;
    // Untracked will do here, as InitFromSaveData sets the source from the record.
    DrawnObject* object = MatchObjectDefinition::Find(kind) ? Create(kind, ItemSource::Untracked) : nullptr;
    if (!object) {
        // The orb gets the record as it was saved, with its old prefab name, not the one from
        // KindAtHome.
        object = LootOrb::Create({saved}, LootOrbSource::Unknown);
        if (object && saved.m_position) object->SetRootPosition(saved.m_position->XY());
        return object;
    }
    // Must be set before InitFromSaveData, which reads it to decide whether the object is still
    // being carried.
    object->DroppedFromInstanceLoot = droppedFromInstanceLoot;
    try {
        // A failure halfway would leave a half-restored object on the board, so it is removed
        // before the exception goes on to the caller.
        object->InitFromSaveData(saved);
    } catch (...) {
        object->DestroyDrawnObject_Immediate(DeathReasonID::Error);
        throw;
    }
    return object;
}

// Only the label tells where the loot came from.
static void TellSourceByLabel(LootBundle& loot, const std::string& label) {
    // The saved label may be the key or its translated text, so both are compared.
    const auto says = [&](const char* term) {
        return label == term || label == Localization::Translate(term);
    };
    loot.IsLevelReward = says("Script/Level_OrbRewardsLable") || says("Script/Event_OrbRewardsLabel");
    loot.IsSeasonReward = says("Script/Season_RewardsLabel");
}

// Steps build on one another: the guid before EnterByGuid, the loot bundle before the label that
// marks its source, the parts before the label that overrides theirs, and MainInitialization last,
// so that it finds the restored values.
void DrawnObject::InitFromSaveData(const SaveData_DrawnObject& saved) {
    LoadedFromSave = true;
    // GetSaveDataObject starts from this copy when the placeholder is saved again.
    if (IsPlaceholder) m_life->realOne = std::make_shared<SaveData_DrawnObject>(saved);
    ForceSatisfyGoalOnCreate = saved.m_newItemFromLootOrb;
    m_guid = saved.m_guid;
    m_life->EnterByGuid();
    // The saved place is checked against the bounds again, and only x and y are taken from it; the
    // root keeps its z for now.
    if (saved.m_position)
        SetRootPosition(Globals::WideLevelBoundsCheck(*OriginalDefinition, *saved.m_position).XY());
    m_life->RestoreCounters(saved);

    if (saved.m_customLootData) m_customLootBundle = std::make_unique<LootBundle>(*saved.m_customLootData);
    if (saved.m_isBeingCarried && !DroppedFromInstanceLoot) // else its carrier let go of it long ago
        SetMatchState(MatchStateID::BeingCarried);
    WasDeadWhenSaved = saved.m_wasDeadWhenSaved;
    // Can only take the immunity away: an object that was dead when saved loses it, others keep
    // what they had.
    MakeImmuneToDeathOnCreation &= !WasDeadWhenSaved;
    m_source = {saved.m_itemSourceType, saved.m_itemSourceId, saved.m_itemSourceMerged};
    m_lootOrbSource = saved.m_lootOrbSource;
    if (m_looks->picture && OriginalDefinition->RequiresCellPlacement)
        m_looks->picture->flipX = saved.m_isFlipped;
    for (ObjectPart* part : Owner()->GetAll<ObjectPart>()) part->RestoreFrom(saved);
    if (saved.m_objectLabelComponent) { // above what the parts made of it
        const std::string& label = saved.m_objectLabelComponent->m_labelText;
        SetLabel(label);
        if (m_customLootBundle) TellSourceByLabel(*m_customLootBundle, label);
    }
    MainInitialization();
}

} // namespace game
