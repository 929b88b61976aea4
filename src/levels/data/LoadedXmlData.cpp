#include "levels/data/LoadedXmlData.h"

#include "engine/base/Errors.h"
#include "engine/store/Files.h"

#include <algorithm>

namespace game {

static std::filesystem::path FindMapFile(const std::string& resourcePath) {
    const auto name = std::filesystem::path(resourcePath).filename().string();
    for (const char* ending : {".tmx", ".tsx"})
        if (const auto file = engine::Files::FindContent("maps/" + name + ending); !file.empty()) return file;
    throw engine::FormatError("Could not find resource with name: " + resourcePath);
}

LoadedXmlData::LoadedXmlData(const std::string& resourcePath)
    : m_file(FindMapFile(resourcePath)), m_text(engine::Files::Read(m_file)) {
    const pugi::xml_parse_result result = m_document.load_buffer(m_text.data(), m_text.size());
    if (!result) throw engine::FormatError(PlaceOf(result.offset) + ": " + result.description());
}

std::string LoadedXmlData::PlaceOf(pugi::xml_node element) const {
    return PlaceOf(element.offset_debug());
}

std::string LoadedXmlData::PlaceOf(std::ptrdiff_t offset) const {
    const auto end = m_text.begin() + std::clamp<std::ptrdiff_t>(offset, 0, std::ptrdiff_t(m_text.size()));
    return m_file.filename().string() + ":" + std::to_string(1 + std::count(m_text.begin(), end, '\n'));
}

} // namespace game
