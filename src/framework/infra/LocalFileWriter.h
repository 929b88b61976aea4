#pragma once

#include "framework/infra/RijndaelConverter.h"

#include <filesystem>
#include <fstream>
#include <string>

namespace game {

// Writes a new text file line by line; each line is in the file at once. Throws when it can't.
class LocalFileWriter {
public:
    explicit LocalFileWriter(const std::filesystem::path& fileName);
    virtual ~LocalFileWriter() = default;

    virtual void WriteLine(std::string_view text);
    void Close(); // never throws

private:
    std::filesystem::path m_fileName;
    std::ofstream m_writer;
};

// Enciphers every line by itself.
class EncryptedLocalWriter : public LocalFileWriter {
public:
    EncryptedLocalWriter(const std::filesystem::path& fileName, std::string_view hexKey, std::string vector)
        : LocalFileWriter(fileName), m_converter(hexKey, std::move(vector)) {}

    void WriteLine(std::string_view text) override { LocalFileWriter::WriteLine(m_converter.Encrypt(text)); }

private:
    RijndaelConverter m_converter;
};

} // namespace game
