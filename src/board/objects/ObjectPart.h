#pragma once

#include <optional>
#include <string>

namespace game {

struct SaveData_DrawnObject;

// What a component contributes to the board object that carries it. It overrides what concerns it.
class ObjectPart {
public:
    // --- To the player ---

    virtual void Describe(std::string&) const {}                // the text in the info bar
    virtual std::optional<int> SellValue() const { return {}; } // in place of its kind's price
    virtual bool AllowsSelection() const { return true; }
    virtual void OnSelected() {}

    // --- To dragons: something to build, until it offers no more work ---

    virtual bool OffersWork() const { return false; }
    virtual void AddWork(float /*seconds*/) {} // of one dragon. The object may be gone after it

    // --- To its save record ---

    virtual void SaveTo(SaveData_DrawnObject&) const {}
    // Before the object's life on the board begins. Throws when it can't be without what is missing; the
    // record is then kept for a version that understands it.
    virtual void RestoreFrom(const SaveData_DrawnObject&) {}

protected:
    ~ObjectPart() = default;
};

} // namespace game
