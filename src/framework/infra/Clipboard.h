#pragma once

#include "platform/device/Device.h"

#include <optional>
#include <string>

// The system's clipboard.
namespace game::Clipboard {

inline bool SetText(const std::string& text) {
    return platform::Device::SetClipboardText(text);
} // false: not set
inline std::optional<std::string> GetText() {
    return platform::Device::ClipboardText();
}

} // namespace game::Clipboard
