#pragma once

#include "engine/object/Object.h"

#include <vector>

namespace engine {

// The tops of the object tree.
class SceneRoots {
public:
    std::vector<Hold<Object>> kept, scene;

    static SceneRoots& Instance();
    void Keep(Object* object);
};

} // namespace engine
