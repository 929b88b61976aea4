/*
 * Carries what the player knows of the object kinds between the live definitions and the save
 * record. Loading first resets the definitions, then applies the three lists of names; saving
 * walks the definitions and builds the lists again. Names without a definition are held in a
 * static record while the game runs and go out with the next save, so loading and saving doesn't
 * lose them.
 */
#include "save/records/board/SaveData_ObjectDefState.h"

#include "board/objects/discovery/Menu_ItemsDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

#include <set>

namespace game {

// Kinds that this version of the tables lacks: another may have them again.
static SaveData_ObjectDefState s_unknownKinds;

SaveData_ObjectDefState SaveData_ObjectDefState::GetSaveDataObject() {
    // Starting from the unknown names puts them back into the same list from which they came.
    SaveData_ObjectDefState saved = s_unknownKinds;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        if (kind->DiscoveryState() == DiscoveryItemStateID::Discovered)
            saved.m_discoveredItems.push_back(name);
        if (kind->DiscoveryState() == DiscoveryItemStateID::JustDiscoveredAndUnlockable)
            saved.m_justDiscoveredItems.push_back(name);
        if (kind->EverTapped) saved.m_everTappedForTapArrows.push_back(name);
    }
    return saved;
}

template <class Action>
static void ForEachKind(const std::vector<std::string>& names, std::vector<std::string>& unknown,
                        Action action) {
    // Without this, unknown names of a game loaded earlier would end up in the save of this one.
    unknown.clear();
    for (const std::string& name : names)
        if (MatchObjectDefinition* kind = MatchObjectDefinition::Find(name))
            action(*kind);
        else
            unknown.push_back(name);
}

// A copy from another device may take the place of the game that was played until now.
static void ForgetOtherGame() {
    const auto isKnown = [](const MatchObjectDefinition& kind) {
        return kind.DiscoveryState() == DiscoveryItemStateID::Discovered;
    };
    // Filled on the first call only, before the loop below changes a state. Were it computed on
    // each call, the discoveries of the last game would count as known to all.
    static const auto s_knownToAll = [&] { // as the tables say: this is the first game since they were read
        std::set<std::string> names;
        for (const auto& [name, kind] : MatchObjectDefinition::Definitions())
            if (isKnown(*kind)) names.insert(name);
        return names;
    }();
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        kind->SetDiscoveryState(s_knownToAll.contains(name) ? DiscoveryItemStateID::Discovered
                                                            : DiscoveryItemStateID::Undiscovered);
        kind->EverTapped = false;
    }
    Menu_ItemsDiscovered::NewDiscoveryList.clear();
}

void SaveData_ObjectDefState::InitObjectDefStateFromSaveData() const {
    // Has to run first, since it would wipe the states and tap marks that the lists set below.
    ForgetOtherGame();
    ForEachKind(m_discoveredItems, s_unknownKinds.m_discoveredItems, [](MatchObjectDefinition& kind) {
        kind.SetDiscoveryState(DiscoveryItemStateID::Discovered);
    });
    // Comes after the discovered list, so a name that stands in both ends as
    // JustDiscoveredAndUnlockable.
    ForEachKind(m_justDiscoveredItems, s_unknownKinds.m_justDiscoveredItems, [](MatchObjectDefinition& kind) {
        kind.SetDiscoveryState(DiscoveryItemStateID::JustDiscoveredAndUnlockable);
        Menu_ItemsDiscovered::AddToNewDiscoveryList(kind);
    });
    ForEachKind(m_everTappedForTapArrows, s_unknownKinds.m_everTappedForTapArrows,
                [](MatchObjectDefinition& kind) { kind.EverTapped = true; });
}

} // namespace game
