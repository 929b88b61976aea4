#pragma once

namespace game {

// The cloud isle beside the camp: an object that is dragged over to its lock opens it.
class CloudIsleManager {
public:
    static bool IsFeatureEnabled();
};

} // namespace game
