#pragma once

namespace game {

struct SaveData_DrawnObject;

// A component of a board object that keeps something of its own in the object's save record.
class SavedWithObject {
public:
    virtual void SaveTo(SaveData_DrawnObject& saved) const = 0;
    // Before the object's life on the board begins. Throws when it can't be without what is missing; the
    // record is then kept for a version that understands it.
    virtual void RestoreFrom(const SaveData_DrawnObject& saved) = 0;

protected:
    ~SavedWithObject() = default;
};

} // namespace game
