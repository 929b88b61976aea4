#include "features/dragon_missions/DragonAttributeViewSet.h"

#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(DragonAttributeViewSet)

void DragonAttributeViewSet::TryRenderMatchObjectDragonAttributes(const MatchObjectDefinition*) {
    PENDING("dragons don't show their elements");
    Owner()->SetActive(false);
}

} // namespace game
