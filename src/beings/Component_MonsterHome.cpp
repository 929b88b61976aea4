#include "beings/Component_MonsterHome.h"

#include "beings/MonsterHomeManager.h"
#include "board/objects/DrawnObject.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"

namespace game {

REGISTER_COMPONENT(Component_MonsterHome)

void Component_MonsterHome::BeginOnFirstFrame() {
    const DrawnObject& object = *Get<DrawnObject>();
    if (object.IsIcon || object.State() == MatchStateID::Keyhole) return;
    MonsterHomeManager::AddHome(*this);
    PENDING("dragons don't go home to sleep");
}
void Component_MonsterHome::OnDestroyed() {
    MonsterHomeManager::RemoveHome(*this);
}

} // namespace game
