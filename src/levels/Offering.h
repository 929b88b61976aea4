#pragma once

#include "engine/base/Math.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Things that the player gives to somebody on the board, like Zazo or a beacon in the camp. They are taken in
// the step that counts them; only their pictures fly over afterwards.
class Offering {
public:
    static std::vector<DrawnObject*> Available(const std::string& kind); // on any board
    static std::vector<DrawnObject*> AvailableInCamp(const std::string& kind);

    explicit Offering(std::string kind) : m_kind(std::move(kind)) {}

    // Each returns how many it took. Part of VGSaveLoad::InOneStep
    int Take(int most) { return TakeOf(AvailableInCamp(m_kind), most); }
    int TakeOf(const std::vector<DrawnObject*>& things, int most);
    // Returns how many pictures fly. Each tells when it arrives, as long as the taker is there.
    int FlyTo(DrawnObject& taker, const std::function<void()>& onArrive = {}) const;

    const char *trail = "ItemTrailFX", *hit = "ItemHitFX"; // effects

private:
    void Hit(const DrawnObject& taker) const;

    std::string m_kind;
    std::vector<engine::Vec3> m_places; // where they stood
};

} // namespace game
