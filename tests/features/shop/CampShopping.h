/*
 * Gives shop tests two ways to count what a purchase brought to the camp. Both walk over all drawn
 * objects and look into loot orbs, since goods may still lie in a bubble.
 */
#pragma once

#include "board/behaviours/LootOrb.h"
#include "board/objects/DrawnObject.h"
#include "engine/object/Object.h"
#include "game/Game.h"
#include "tests/Restart.h"
#include "ui/popups/PopupManager.h"

// In the camp, after all greetings.
class CampShopping : public RestartTest {
protected:
    // How many each of these bubbles holds.
    static std::vector<std::size_t> ThingsInBubbles(game::LootOrbSource source) {
        std::vector<std::size_t> counts;
        for (const game::DrawnObject* object : game::DrawnObject::All())
            if (const auto* orb = object->Get<game::LootOrb>(); orb && object->m_lootOrbSource == source)
                counts.push_back(orb->Inside().size());
        return counts;
    }
    // On the board and in bubbles.
    static int CountAll(const std::string& kind) {
        std::ptrdiff_t count = 0;
        for (const game::DrawnObject* object : game::DrawnObject::All()) {
            const auto* orb = object->Get<game::LootOrb>();
            // An orb counts for its contents and not for itself: one chest on the board and two in
            // a bubble make 3.
            count += orb ? std::ranges::count(orb->Inside(), kind) : object->GetOriginalPrefabName() == kind;
        }
        return int(count);
    }
};
