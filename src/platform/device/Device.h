#pragma once

#include "engine/base/Enum.h"

#include <optional>
#include <string>

namespace platform {

ENUM(SystemLanguage, int, Afrikaans = 0, Arabic, Basque, Belarusian, Bulgarian, Catalan, Chinese, Czech,
     Danish, Dutch, English, Estonian, Faroese, Finnish, French, German, Greek, Hebrew, Hungarian, Icelandic,
     Indonesian, Italian, Japanese, Korean, Latvian, Lithuanian, Norwegian, Polish, Portuguese, Romanian,
     Russian, SerboCroatian, Slovak, Slovenian, Spanish, Swedish, Thai, Turkish, Ukrainian, Vietnamese,
     ChineseSimplified, ChineseTraditional, Unknown)

// Facts about the program and the machine that it runs on.
namespace Device {

std::string ApplicationVersion(); // "1.0.0"
std::string ApplicationIdentifier();
int BuildNumber();
std::string BuildId(); // differs from build to build

std::string Model();
std::string Manufacturer();
std::string Board();
std::string HostName();
std::string Processor();     // the kind: "x86_64"
std::string ProcessorName(); // "Snapdragon 888", as far as the system tells it
int MemoryInMegabytes();
std::string OperatingSystem(); // "Debian GNU/Linux 12 (bookworm)"
std::string UniqueId();        // stays the same on this machine

float BatteryLevel(); // 0 to 1; -1 where there is none

std::string Locale(); // "en_GB"
SystemLanguage Language(const std::string& locale = Locale());

// False when there is no clipboard to set.
bool SetClipboardText(const std::string& text);
std::optional<std::string> ClipboardText();

} // namespace Device
} // namespace platform
