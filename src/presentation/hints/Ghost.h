#pragma once

#include "engine/object/Component.h"

namespace game {

class DrawnObject;

// A pale copy of how an object looks now. It shows what could be done with the object, which itself stays
// where it is.
class Ghost : public engine::Component {
    COMPONENT(Ghost, engine::Component)
public:
    static Ghost* Of(const DrawnObject& object, engine::Object* parent);

    float Alpha() const { return m_alpha; }
    void SetAlpha(float alpha);

private:
    float m_alpha = 1;
};

} // namespace game
