#include "platform/device/Device.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "platform/device/Hardware.h"

#include <SDL.h>
#include <elf.h>
#include <fmt/format.h>
#include <link.h>
#include <sys/utsname.h>
#include <unistd.h>

#include <cstdlib>
#include <cstring>

namespace platform::Device {
namespace {

std::string FirstLine(const char* file) {
    const auto text = engine::Files::ReadIfThere(file);
    return text ? std::string(engine::Trim(text->substr(0, text->find('\n')))) : "";
}

utsname System() {
    utsname system{};
    uname(&system);
    return system;
}

// The linker's digest of the program, from its notes.
int FindBuildId(dl_phdr_info* program, std::size_t, void* found) {
    for (int i = 0; i < program->dlpi_phnum; ++i) {
        const auto& segment = program->dlpi_phdr[i];
        if (segment.p_type != PT_NOTE) continue;
        const auto* at = reinterpret_cast<const char*>(program->dlpi_addr + segment.p_vaddr);
        const auto* end = at + segment.p_memsz;
        const auto padded = [](std::size_t size) { return (size + 3) & ~std::size_t(3); };
        while (at + sizeof(ElfW(Nhdr)) <= end) {
            ElfW(Nhdr) note;
            std::memcpy(&note, at, sizeof note);
            const char* content = at + sizeof note + padded(note.n_namesz);
            if (note.n_type == NT_GNU_BUILD_ID)
                for (std::size_t byte = 0; byte < note.n_descsz; ++byte)
                    *static_cast<std::string*>(found) +=
                        fmt::format("{:02x}", static_cast<unsigned char>(content[byte]));
            at = content + padded(note.n_descsz);
        }
    }
    return 1; // the program itself comes first; libraries don't matter
}

std::string s_clipboard; // without a window there is no other

} // namespace

std::string ApplicationVersion() {
    return "1.0.0";
}
std::string ApplicationIdentifier() {
    return "com.ombrevia.halcyra";
}
int BuildNumber() {
    return 1;
}
std::string BuildId() {
    std::string id;
    dl_iterate_phdr(FindBuildId, &id);
    return id;
}

std::string Model() {
    return FirstLine("/sys/class/dmi/id/product_name");
}
std::string Manufacturer() {
    return FirstLine("/sys/class/dmi/id/sys_vendor");
}
std::string Board() {
    return FirstLine("/sys/class/dmi/id/board_name");
}
std::string HostName() {
    return System().nodename;
}
std::string Processor() {
    return System().machine;
}
// The first of these that the system tells, or "".
static std::string ProcessorFact(const std::vector<std::string_view>& names) {
    for (const std::string_view wanted : names)
        for (const std::string& line :
             engine::Split(engine::Files::ReadIfThere("/proc/cpuinfo").value_or(""), '\n'))
            if (const auto parts = engine::Split(line, ':');
                parts.size() == 2 && engine::Trim(parts[0]) == wanted)
                return std::string(engine::Trim(parts[1]));
    return {};
}
std::string ProcessorName() {
    const std::string name = ProcessorFact({"Hardware", "model name"});
    return name.empty() ? Processor() : name;
}
int MemoryInMegabytes() {
    return int(std::int64_t(sysconf(_SC_PHYS_PAGES)) * sysconf(_SC_PAGE_SIZE) >> 20);
}
int GraphicsMemoryInMegabytes() {
    std::int64_t most = 0;
    for (int card = 0; card < 8; ++card) {
        const std::string path = "/sys/class/drm/card" + std::to_string(card) + "/device/mem_info_vram_total";
        most = std::max(most, engine::ParseNumber<std::int64_t>(FirstLine(path.c_str())).value_or(0));
    }
    return int(most >> 20);
}
int ProcessorMegahertz() {
    const std::string kilohertz = FirstLine("/sys/devices/system/cpu/cpu0/cpufreq/cpuinfo_max_freq");
    if (const auto most = engine::ParseNumber<int>(kilohertz)) return *most / 1000;
    return int(engine::ParseNumber<float>(ProcessorFact({"cpu MHz"})).value_or(0));
}
std::string OperatingSystem() {
    constexpr std::string_view k_name = "PRETTY_NAME=";
    for (const std::string& line :
         engine::Split(engine::Files::ReadIfThere("/etc/os-release").value_or(""), '\n'))
        if (line.starts_with(k_name)) return engine::ReplaceAll(line.substr(k_name.size()), "\"", "");
    return System().sysname;
}

std::string UniqueId() {
    // The machine's own id is secret, so a digest of it stands for it.
    const std::string machine = FirstLine("/etc/machine-id");
    if (!machine.empty()) return engine::ToHex(engine::Md5(ApplicationIdentifier() + machine));

    constexpr char k_storedId[] = "device_id";
    if (!engine::Preferences::Has(k_storedId)) {
        engine::Preferences::SetText(k_storedId, engine::ReplaceAll(engine::NewGuid(), "-", ""));
        engine::Preferences::Save();
    }
    return engine::Preferences::GetText(k_storedId);
}

float BatteryLevel() {
    for (const char* battery : {"BAT0", "BAT1"}) {
        const std::string percent =
            FirstLine((std::string("/sys/class/power_supply/") + battery + "/capacity").c_str());
        if (!percent.empty()) return std::strtof(percent.c_str(), nullptr) / 100;
    }
    return -1;
}

std::string Locale() {
    for (const char* variable : {"LC_ALL", "LC_MESSAGES", "LANG"}) {
        const char* value = std::getenv(variable);
        const std::string locale(value ? std::string_view(value, std::strcspn(value, ".@")) : "");
        if (locale.size() >= 5 && locale[2] == '_') return locale;
    }
    return "en_US";
}

SystemLanguage Language(const std::string& locale) {
    using enum SystemLanguage;
    static const std::map<std::string, SystemLanguage> languages = {
        {"af", Afrikaans},  {"ar", Arabic},        {"eu", Basque},   {"be", Belarusian}, {"bg", Bulgarian},
        {"ca", Catalan},    {"zh", Chinese},       {"cs", Czech},    {"da", Danish},     {"nl", Dutch},
        {"en", English},    {"et", Estonian},      {"fo", Faroese},  {"fi", Finnish},    {"fr", French},
        {"de", German},     {"el", Greek},         {"he", Hebrew},   {"hu", Hungarian},  {"is", Icelandic},
        {"id", Indonesian}, {"it", Italian},       {"ja", Japanese}, {"ko", Korean},     {"lv", Latvian},
        {"lt", Lithuanian}, {"nb", Norwegian},     {"pl", Polish},   {"pt", Portuguese}, {"ro", Romanian},
        {"ru", Russian},    {"sr", SerboCroatian}, {"sk", Slovak},   {"sl", Slovenian},  {"es", Spanish},
        {"sv", Swedish},    {"th", Thai},          {"tr", Turkish},  {"uk", Ukrainian},  {"vi", Vietnamese}};
    if (locale == "zh_CN" || locale == "zh_SG") return ChineseSimplified;
    if (locale == "zh_TW" || locale == "zh_HK") return ChineseTraditional;
    const auto found = languages.find(locale.substr(0, 2));
    return found == languages.end() ? Unknown : found->second;
}

bool SetClipboardText(const std::string& text) {
    s_clipboard = text;
    if (!SDL_WasInit(SDL_INIT_VIDEO) || SDL_SetClipboardText(text.c_str()) == 0) return true;
    engine::Log::Error(std::string("[Clipboard] Unhandled exception while setting text to clipboard:\n") +
                       SDL_GetError());
    return false;
}

std::optional<std::string> ClipboardText() {
    std::string text = s_clipboard;
    if (SDL_WasInit(SDL_INIT_VIDEO)) {
        char* shared = SDL_GetClipboardText();
        text = shared ? shared : "";
        SDL_free(shared);
    }
    return text.empty() ? std::nullopt : std::optional(text);
}

} // namespace platform::Device
