#pragma once

namespace game {

class DrawnObject;

// A component of a board object into which others can be thrown.
class TakesObjects {
public:
    virtual bool CanTake(const DrawnObject& object) const = 0;
    virtual bool TryTake(DrawnObject& object) = 0; // true: it has it now

protected:
    ~TakesObjects() = default;
};

} // namespace game
