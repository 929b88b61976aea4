#pragma once

#include <pugixml.hpp>

#include <filesystem>
#include <string>

namespace game {

// A level map or a tile set, as the map editor wrote it, by its resource path: "Levels/" and the name.
class LoadedXmlData {
public:
    // Throws a FormatError that names file and line when it is missing or isn't XML.
    explicit LoadedXmlData(const std::string& resourcePath);

    pugi::xml_node Root() const { return m_document.document_element(); }
    // "Level_1.tmx:12", for messages.
    std::string PlaceOf(pugi::xml_node element) const;

private:
    std::string PlaceOf(std::ptrdiff_t offset) const;

    std::filesystem::path m_file;
    std::string m_text;
    pugi::xml_document m_document;
};

} // namespace game
