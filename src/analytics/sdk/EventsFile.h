#pragma once

#include "framework/infra/RijndaelConverter.h"

#include <deque>
#include <filesystem>
#include <fstream>
#include <optional>
#include <string>

namespace game {

// A journal of the records that wait to be sent: a line for each that came, and one for each that was
// accepted. A line is in the file when the call returns, so a program that is killed loses nothing.
class EventsFile {
public:
    explicit EventsFile(std::filesystem::path path);

    std::deque<std::string> Read(); // what still waits. A damaged line is left out, and reported

    // False when that isn't in the file.
    bool Write(const std::deque<std::string>& records); // in place of all
    bool Add(const std::string& record);
    bool RemoveFirst(bool isLast);
    void Delete();

private:
    bool Append(const std::string& line);
    std::string LineOf(const std::string& record) const;
    std::optional<std::string> RecordIn(const std::string& line, bool isLast);
    void Report(const char* problem);

    std::filesystem::path m_path;
    std::ofstream m_file;
    std::optional<RijndaelConverter> m_cipher; // where the deployment has a key for it
    bool m_hasReported = false;
};

} // namespace game
