#pragma once

#include "engine/draw/SpriteRenderer.h"
#include "engine/object/Routine.h"
#include "features/social/dens/VGNakamaGroupService.h"

namespace game {

// The castle in the camp: the way to the dens. Until there is enough dragon power it stands in scaffolding;
// later it wears the emblem of the player's den.
class DensViewCastle : public engine::Component {
    COMPONENT(DensViewCastle, engine::Component)
public:
    engine::SpritePtr lockedSprite, openSprite;
    std::vector<engine::Ref<engine::SpriteRenderer>> emblem; // its layers
    engine::Ref<engine::SpriteRenderer> chest;               // ready to be taken
    FIELDS(DensViewCastle, lockedSprite, openSprite, emblem, chest)

    static void PlaceInCamp(); // when the player arrives, or has enough dragons to see it
    static void RefreshAll();  // the chest, or who may have it, has changed
    static std::function<engine::SpritePtr()>& ReadyChest(); // set by the den chest; none: nothing is ready

    void SetUpOnCreate() override;
    void OnDestroyed() override;

private:
    void OnUnlockProgress(float share, bool didUnlock);
    void ShowProgress(float share);
    void ShowLook();
    engine::Routine Celebrate();
};

} // namespace game
