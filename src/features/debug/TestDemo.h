#pragma once

namespace game {

class ARVOManager;

// What the "Ads" panel begins with: the ad engine starts anew with the developer's settings, as a demo whose
// ads are chosen for nobody.
class TestDemo {
public:
    static void Start(ARVOManager& engine);
};

} // namespace game
