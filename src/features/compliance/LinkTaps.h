#pragma once

#include "engine/ui/TouchHandler.h"

namespace game {

// Opens the links of the legal text on the same object.
class LinkTaps : public engine::TouchHandler {
    COMPONENT(LinkTaps, engine::TouchHandler)
public:
    bool TakesPresses() const override { return true; }
    void OnRelease(const engine::WidgetTouch& touch, bool inside) override;
};

} // namespace game
