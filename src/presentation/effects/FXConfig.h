#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Math.h"
#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <functional>
#include <string>
#include <vector>

namespace game {

// What earned points in a live event, and how many.
ENUM(EventScoreType, int, None = 0, Default, Merge3Base, Merge5Base, Merge3Goal, Merge5Goal)
struct EventScoreResult {
    EventScoreType scoreType = EventScoreType::None;
    int score = 0, multiplier = 1, itemLevel = 0;
};

// Which points bring an effect.
ENUM(SwitchType, int, Undefined = 0, ItemLevel, Points)
struct SwitchConfig {
    game::SwitchType SwitchType = game::SwitchType::Undefined;
    int MinRange = 0, MaxRange = 0; // both count
    std::vector<EventScoreType> ScoreTypes;
    FIELDS(SwitchConfig, SwitchType, MinRange, MaxRange, ScoreTypes)

    bool IsMatch(const EventScoreResult& result) const;
};

// Where effects fly. A feature that has such a place says where it is:
//
//   static const bool s_bar = FXTarget::Register(FXTargetType::POINTS_HUD, {&FindEventBar, true});
ENUM(FXTargetType, int, None = 0, POINTS_HUD, WISHINGWELL)
struct FXTarget {
    engine::Ref<engine::Object> object; // none: effects stay where they are
    bool isGUI = false;                 // a piece of the interface

    engine::Vec3 Position() const; // in the world

    struct Finder {
        std::function<engine::Object*()> find;
        bool isGUI = false;
    };
    static bool Register(FXTargetType type, Finder finder);
    static FXTarget Of(FXTargetType type);
};

// One step of a sequence: an effect, or else a text.
struct FXConfig {
    game::SwitchConfig SwitchConfig;
    std::string FxPrefabName, FloatingTextPrefabName;
    std::string Message; // "POINTS", a term (with a "/"), or a text as it stands
    float Delay = 0;
    float MoveX = 0, MoveY = 0, Scale = 1, Duration = 2; // of the text
    game::FXTargetType FxTargetType = game::FXTargetType::None;
    int NumTrails = 1; // copies, itself included
    float TrailsInterval = 0;
    FIELDS(FXConfig, SwitchConfig, FxPrefabName, FloatingTextPrefabName, Message, Delay, MoveX, MoveY, Scale,
           Duration, FxTargetType, NumTrails, TrailsInterval)
};

struct FXConfigAsset {
    std::vector<FXConfig> FXConfigs;
    FIELDS(FXConfigAsset, FXConfigs)
};

} // namespace game
