#pragma once

#include "engine/json/Json.h"

#include <vector>

namespace game {

// What the server may know of a player when it chooses his experiments, offers and events. They are told in
// this order.
class PlayerAttributes {
public:
    struct Attribute {
        const char* name;            // sent as "request.custom.name"
        engine::Json (*read)();      // null while it isn't known
        bool (*isKnown)() = nullptr; // then null means that he has none
    };
    explicit PlayerAttributes(std::vector<Attribute> attributes);

    // What isn't known now is sent as it was known before.
    static engine::Json Tell(const engine::Json& before);
};

} // namespace game
