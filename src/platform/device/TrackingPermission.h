#pragma once

#include "engine/base/Enum.h"

#include <functional>
#include <memory>

namespace platform {

ENUM(TrackingStatus, int, NotDetermined = 0, Restricted, Denied, Authorized)

// Some systems ask the player whether a program may follow him through others.
class TrackingPermission {
public:
    virtual ~TrackingPermission() = default;
    virtual bool IsSupported() const = 0; // else nobody asks, and the rest means nothing
    virtual TrackingStatus Status() const = 0;
    virtual void Request(std::function<void(TrackingStatus)> answered) = 0; // on a later frame; works once
    virtual void OpenSettings() = 0; // where the player can change his answer

    static TrackingPermission& Instance(); // this system has no such question
    static void Use(std::unique_ptr<TrackingPermission> permission);
};

} // namespace platform
