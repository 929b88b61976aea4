/*
 * Holds the whole file in memory and moves a position through it. The encrypted reader decrypts
 * line by line on top of that.
 */
#include "framework/infra/LocalFileReader.h"

#include "engine/store/Files.h"

#include <algorithm>
#include <utility>

namespace game {

LocalFileReader::LocalFileReader(const std::filesystem::path& fileName)
    : m_text(engine::Files::Read(fileName)) {}

std::optional<std::string> LocalFileReader::ReadLine() {
    if (m_position >= m_text.size()) return std::nullopt;
    const std::size_t end = std::min(m_text.find_first_of("\r\n", m_position), m_text.size());
    // Skips the line break, counting "\r\n" as one: in "a\r\nb" the position goes from 0 to 3,
    // then to 5, one past the size, which is why the end is tested with >=.
    const std::size_t begin = std::exchange(m_position, end + (m_text.compare(end, 2, "\r\n") == 0 ? 2 : 1));
    return m_text.substr(begin, end - begin);
}

std::optional<std::string> LocalFileReader::ReadToEnd() {
    if (m_position >= m_text.size()) return std::nullopt;
    return m_text.substr(std::exchange(m_position, m_text.size()));
}

std::optional<std::string> EncryptedLocalReader::ReadLine() {
    // The qualified name is needed; a plain ReadLine() would call itself forever.
    const auto line = LocalFileReader::ReadLine();
    return line ? std::optional(m_converter.Decrypt(*line)) : std::nullopt;
}

std::optional<std::string> EncryptedLocalReader::ReadToEnd() {
    auto line = ReadLine();
    if (!line) return std::nullopt;
    std::string text;
    for (; line; line = ReadLine()) text += *line + "\n";
    // If there are only line feeds, the search gives npos, and npos + 1 is 0, so the text becomes
    // empty.
    text.erase(text.find_last_not_of('\n') + 1);
    return text;
}

} // namespace game
