#pragma once

namespace engine {
class Object;
}

namespace game {

// The screens of the dens, the player's guilds.
class DensUI {
public:
    static bool Exists();
    static bool IsPanelOpen();
    static void CreateInstanceIfNotExists();
    static engine::Object* tometipContainerRootTransform(); // null: the dens aren't there
};

} // namespace game
