/*
 * Describes the device with texts from the platform layer and judges by name patterns whether it
 * is an emulator. The two tests are independent and read only the stored texts, so each gives the
 * same answer for the same description. In both, one matching alternative is enough.
 */
#include "config/devices/AndroidDeviceInfo.h"

#include "engine/base/Text.h"
#include "platform/device/Device.h"

namespace game {
namespace {

// Looks for the parts anywhere in the text and minds upper and lower case. An empty text contains
// none of the parts used here.
bool Contains(const std::string& text, std::initializer_list<std::string_view> parts) {
    return std::any_of(parts.begin(), parts.end(),
                       [&](std::string_view part) { return text.find(part) != std::string::npos; });
}

} // namespace

AndroidDeviceInfo AndroidDeviceInfo::GetInfo() {
    namespace Device = platform::Device;
    // The initialisers must keep the order in which the fields are declared. Product and Device
    // carry the model here, and Brand the manufacturer, so patterns on those fields see these
    // names.
    return {.Fingerprint = Device::OperatingSystem(),
            .Model = Device::Model(),
            .Manufacturer = Device::Manufacturer(),
            .Brand = Device::Manufacturer(),
            .Device = Device::Model(),
            .Board = Device::Board(),
            .Host = Device::HostName(),
            .Product = Device::Model(),
            .Hardware = Device::Processor()};
}

bool AndroidDeviceInfo::IsEmulatorFacebook() const {
    const bool isVendorsImage = Fingerprint.starts_with("google/sdk_gphone_") &&
                                Fingerprint.ends_with(":user/release-keys") && Manufacturer == "Google" &&
                                Product.starts_with("sdk_gphone_") && Brand == "google" &&
                                Model.starts_with("sdk_gphone_");
    // The model "Android SDK built for x86_64" is caught as well, since a part of the text
    // suffices. The board name counts for every manufacturer but Xiaomi, in whatever case that is
    // written.
    return isVendorsImage || Fingerprint.starts_with("generic") || Fingerprint.starts_with("unknown") ||
           Contains(Model, {"google_sdk", "Emulator", "Android SDK built for x86"}) ||
           (Board == "QC_Reference_Phone" && !engine::EqualsIgnoringCase(Manufacturer, "Xiaomi")) ||
           Contains(Manufacturer, {"Genymotion"}) || Host == "Build2" ||
           (Brand.starts_with("generic") && Device.starts_with("generic")) || Product == "google_sdk";
}

bool AndroidDeviceInfo::IsEmulatorGoogle() const {
    // Goldfish and ranchu are the virtual hardware of Android's own emulator. The short part "sdk"
    // also covers longer product names such as "sdk_gphone_x86".
    return (Brand.starts_with("generic") && Device.starts_with("generic")) ||
           Fingerprint.starts_with("generic") || Fingerprint.starts_with("unknown") ||
           Contains(Hardware, {"goldfish", "ranchu"}) ||
           Contains(Model, {"google_sdk", "Emulator", "Android SDK built for x86"}) ||
           Contains(Manufacturer, {"Genymotion"}) ||
           Contains(Product, {"sdk", "vbox86p", "emulator", "simulator"});
}

} // namespace game
