#pragma once

#include "board/behaviours/TapsLeft_Visualizer.h"

namespace game {

// The dust bunnies that can be seen in a thing. It goes with the last one.
class DragonHouse_TapsLeft_Visualizer final : public CountOfPictures {
    COMPONENT(DragonHouse_TapsLeft_Visualizer, CountOfPictures)
public:
    static void AttachTo(const DrawnObject& thing);

    void Tick() override;

protected:
    int Count() const override;
    std::string PictureOf() const override { return "House_Dust_Object_VFX"; }
};

} // namespace game
