/*
 * Draws a random gift kind from a fixed weighted table, going through it once to add up the
 * weights and once to find the winner.
 */
#include "features/social/friends/VGGiftManager.h"

#include "engine/base/Random.h"

#include <numeric>

namespace game {

// The server accepts the same ones.
static const VGGiftVO s_gifts[] = {
    {"Dreamflower_3", 0.0033f},  {"Dreamflower_2", 0.015f},          {"Magic_Coin_1_Root", 0.285f},
    {"Life_Orb_1_Root", 0.285f}, {"Dreamflower_1", 0.02f},           {"Green_Tree_1", 0.02f},
    {"Green_Tree_2", 0.0033f},   {"Elder_Tree_1", 0.0033f},          {"Autumn_Tree_Leaf", 0.02f},
    {"Dragon_Friend_0", 0.03f},  {"Dragon_Friend_0_Fragment", 0.1f},
};

const VGGiftVO& VGGiftManager::GetRandomGift() {
    const float sum = std::accumulate(std::begin(s_gifts), std::end(s_gifts), 0.f,
                                      [](float total, const VGGiftVO& gift) { return total + gift.chance; });
    // The weights add up to about 0.785, not 1, so the draw is scaled by their sum. A draw of 0.5
    // gives about 0.392; the running totals 0.0033, 0.0183, 0.3033, 0.5883 pass it at
    // "Life_Orb_1_Root".
    const float threshold = engine::Random::Shared().Float(0, 1) * sum;
    float total = 0;
    for (const VGGiftVO& gift : s_gifts)
        if ((total += gift.chance) > threshold) return gift;
    return s_gifts[0];
}

} // namespace game
