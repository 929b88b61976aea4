#pragma once

#include "engine/base/Math.h"
#include "framework/infra/Singleton.h"

#include <string>

namespace game {

// Says over an object what a dragon that is dropped on it would do. Scenes without one say nothing.
class DropTargetInfo : public Singleton<DropTargetInfo> {
    COMPONENT(DropTargetInfo, engine::Component)

public:
    engine::Ref<engine::Object> DropTargetRoot; // shows and hides, with the text in it
    FIELDS(DropTargetInfo, DropTargetRoot)

    static void Show(engine::Vec3 position, const std::string& text);
    static void Hide();
};

} // namespace game
