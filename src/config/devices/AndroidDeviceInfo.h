#pragma once

#include "engine/base/Fields.h"

#include <string>

namespace game {

// How the device describes itself, as reports and analytics want it.
struct AndroidDeviceInfo {
    std::string Fingerprint, Model, Manufacturer, Brand, Device, Board, Host, Product, Hardware;
    FIELDS(AndroidDeviceInfo, Fingerprint, Model, Manufacturer, Brand, Device, Board, Host, Product, Hardware)

    static AndroidDeviceInfo GetInfo();

    // Two different tests for an emulated device.
    bool IsEmulatorFacebook() const;
    bool IsEmulatorGoogle() const;
};

} // namespace game
