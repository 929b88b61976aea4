// What lies beside dead land grows each time that a piece of it comes to life.

#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"

namespace game {

static const bool s_grow = CustomCalls::OnObject("GrowWithTheLand", [](DrawnObject* plant) {
    const MatchObjectDefinition& kind = *plant->Definition;
    MatchObjectDefinition* next = DiscoveryChain::GetChainSiblingAtIndex(&kind, kind.ChainPosition + 1);
    const bool isResting = plant->State() == MatchStateID::Idle && !plant->Selected() && !plant->Dead();
    if (next && isResting)
        plant->DestroyAndReplaceWith(*next, false, ItemSource::FromLoot(kind.PrefabName), true);
});

} // namespace game
