// How many merges are possible, or needed, counted over the objects on the board.

#include "beings/dragons/DragonBreed.h"
#include "beings/dragons/Monster.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/switches/DebugCommand.h"
#include "engine/base/Log.h"
#include "game/Game.h"

#include <fmt/format.h>

#include <algorithm>

namespace game {

bool DrawnObject::IsMergeableFromDragonBookUI() const {
    return Verify() && IsInASelectableState();
}

// One that is about to merge already is taken. Who is at home is called out.
bool Monster::IsMergeableFromDragonBookUI() const {
    // A monster inside a home skips the base check, so it counts even when it can't be selected on
    // the board. The first three conditions hold for it all the same.
    return Definition->Matchable() && !HasMatchPartners() &&
           MonsterState() != MonsterStateID::OnDragonMission &&
           (HomeCurrentlyInside || DrawnObject::IsMergeableFromDragonBookUI());
}

bool DrawnObject::IsTypeMergeableFromDragonBook(const MatchObjectDefinition& definition) {
    // An egg counts only if its chain leads to a known breed; anything in the dragon category
    // counts without that.
    return definition.HasCategory(CategoryID::Dragons) ||
           (definition.IsEgg && GameData::ChainIdToBreed.contains(definition.m_locKey_Chain));
}

int DrawnObject::CountMergesForDragonBookPIP() {
    constexpr int k_free = 3; // enough for the badge, whatever the player waits for
    // This is how many must be on the board, free or not. With five preferred, five owned of which
    // three are free count, but four owned don't, even if all four are free.
    const std::size_t needed = Game::PreferDragonMerge5 ? 5 : 3;
    int kinds = 0;
    for (const auto& [name, kind] : MatchObjectDefinition::Definitions()) {
        const std::vector<DrawnObject*>& objects = ObjectsOfKind(*kind);
        // The cheap size test comes first and spares most checks of single objects. Each kind adds
        // one however many merges it allows: nine free ones still make 1.
        if (objects.size() >= needed && IsTypeMergeableFromDragonBook(*kind) &&
            std::ranges::count_if(objects, &DrawnObject::IsMergeableFromDragonBookUI) >= k_free)
            ++kinds;
    }
    return kinds;
}

// The cheapest way: five make two, and three make the odd one that is left over.
int DrawnObject::GetNumMergesRequiredToObtain(const std::string& prefabName, int amount, bool includeDead,
                                              const std::function<void(const std::string&)>& explain,
                                              bool recurse) {
    // An empty function is allowed and makes the calculation silent.
    const auto say = [&](const std::string& line) {
        if (explain) explain(line);
    };
    // The outermost call passes false for recurse, so the heading and the closing total are
    // written once, while the steps between come from each level.
    if (!recurse) say(fmt::format("Begin Merge Calculation for {} {}", amount, prefabName));
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(prefabName);
    if (!kind) {
        say("error - " + prefabName + " has no MatchObjectDefinition");
        // Minus one means that no way was found, in contrast to 0, which means that no merge is
        // needed.
        return -1;
    }
    const auto counts = [&](const DrawnObject* object) { return includeDead || !object->Dead(); };
    const int owned = int(std::ranges::count_if(ObjectsOfKind(*kind), counts));
    if (owned >= amount) {
        say(fmt::format("player has {} {}, 0 merges required to obtain {}", owned, prefabName, amount));
        return 0;
    }
    const int missing = amount - owned;
    say(fmt::format("player has {} {}, needs {} more", owned, prefabName, missing));

    if (!kind->ChainObj) {
        say(prefabName + " is not part of a chain");
        return -1;
    }
    // The recursion ends here. First-level objects come from no merge, so however many are
    // missing, they add nothing to the total.
    if (kind->ChainPosition == 1) {
        say(prefabName + " chain level 1 requires 0 merges");
        return 0;
    }
    // ChainPosition counts from 1 and Chain from 0: for level 3 the level before it is at index 1.
    const MatchObjectDefinition* previous = kind->ChainObj->Chain[kind->ChainPosition - 2];
    if (!previous) {
        say(prefabName + " has no level before it");
        return -1;
    }
    // For 5 missing there are 2 pairs and 1 odd: 5 * 2 + 3 = 13 ingredients in 2 + 1 = 3 merges.
    const int pairs = missing / 2, odd = missing % 2;
    const int ingredients = 5 * pairs + 3 * odd, merges = pairs + odd;
    say(fmt::format("{} requires {} {} and {} merges to obtain {}. recursing to previous chain level",
                    prefabName, ingredients, previous->PrefabName, merges, missing));
    // The level below subtracts what is owned there before it goes deeper. With nothing owned, one
    // object of level 3 needs 3 of level 2 (1 merge), and those need 8 of level 1 (2 merges), so
    // the total is 3.
    const int before =
        GetNumMergesRequiredToObtain(previous->PrefabName, ingredients, includeDead, explain, true);
    // A break further down the chain makes the whole result -1 and must not be added to the
    // merges.
    if (before < 0) return -1;
    const int total = before + merges;
    if (!recurse) say(fmt::format("{} requires a total of {} to obtain {}", prefabName, total, missing));
    return total;
}

// The number returned is dropped, as the lines sent to the log already tell it. Dead objects are
// left out.
static const DebugCommand s_explainMerges("Merges: GetNumMergesRequired", [](const std::string& kind) {
    DrawnObject::GetNumMergesRequiredToObtain(kind, 1, false, &engine::Log::Info);
});

} // namespace game
