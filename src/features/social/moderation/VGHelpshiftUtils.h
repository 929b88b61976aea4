#pragma once

#include "engine/json/Json.h"

namespace game {

// The way to the customer support.
class VGHelpshiftUtils {
public:
    static void ShowHelpshift();      // frequent questions, and how to write to us
    static void ShowHowFriendsMeet(); // the same, with that question at the top
    // What the support must know to help this player, who is about to write. Nothing without statistics.
    static void TellAboutPlayer();
    static engine::Json GetMetadataMap();
};

// What a feature adds to that.
class SupportFact {
public:
    SupportFact(const char* name, engine::Json (*read)());
};

} // namespace game
