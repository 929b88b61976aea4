#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Things of the camp that the player gives to somebody there, like Zazo or a beacon. They are taken in the
// step that counts them; only their pictures fly over afterwards.
class Offering {
public:
    static std::vector<DrawnObject*> AvailableInCamp(const std::string& kind);

    explicit Offering(std::string kind) : m_kind(std::move(kind)) {}

    int Take(int most); // returns how many. Part of VGSaveLoad::InOneStep
    // Returns how many pictures fly. Each tells when it arrives, as long as the taker is there.
    int FlyTo(DrawnObject& taker, const std::function<void()>& onArrive = {}) const;

private:
    std::string m_kind;
    std::vector<engine::Vec3> m_places; // where they stood
};

} // namespace game
