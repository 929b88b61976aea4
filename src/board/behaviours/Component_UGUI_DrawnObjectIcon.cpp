#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"

#include "assets/PrefabDB.h"
#include "engine/base/Pending.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/Picture.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(Component_UGUI_DrawnObjectIcon)

void Component_UGUI_DrawnObjectIcon::CreateLayeredObject(const std::string& prefabName, bool) {
    if (std::exchange(_cachedPrefab, prefabName) == prefabName) return;
    PENDING("icons of board objects are still pictures, without effects and movement");
    auto* picture = Owner()->GetOrAdd<Picture>();
    picture->keepAspect = true;
    picture->touchable = false;
    picture->sprite = PrefabDB::GetSpriteFromPrefab(prefabName);
}

void Component_UGUI_DrawnObjectIcon::Unload() {
    _cachedPrefab.clear();
    if (auto* picture = Get<Picture>()) picture->sprite = nullptr;
}

} // namespace game
