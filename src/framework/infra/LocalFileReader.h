#pragma once

#include "framework/infra/RijndaelConverter.h"

#include <filesystem>
#include <optional>
#include <string>

namespace game {

// Reads a text file line by line. A missing or unreadable one throws.
class LocalFileReader {
public:
    explicit LocalFileReader(const std::filesystem::path& fileName);
    virtual ~LocalFileReader() = default;

    // None at the end of the file, which an empty line isn't.
    virtual std::optional<std::string> ReadLine();
    virtual std::optional<std::string> ReadToEnd();

private:
    std::string m_text;
    std::size_t m_position = 0;
};

// Reads what an EncryptedLocalWriter wrote. Throws at a line that its key doesn't open.
class EncryptedLocalReader : public LocalFileReader {
public:
    EncryptedLocalReader(const std::filesystem::path& fileName, std::string_view hexKey, std::string vector)
        : LocalFileReader(fileName), m_converter(hexKey, std::move(vector)) {}

    std::optional<std::string> ReadLine() override;
    std::optional<std::string> ReadToEnd() override; // without line feeds at the end

private:
    RijndaelConverter m_converter;
};

} // namespace game
