/*
 * Keeps waiting records on disk as a log, one line each. Add appends a record and RemoveFirst
 * appends a mark that the oldest is done, so neither rewrites the file. Read replays the lines to
 * find what still waits, and Write replaces the whole file with a given list.
 */
#include "analytics/sdk/EventsFile.h"

#include "engine/json/Json.h"
#include "engine/store/Files.h"
#include "framework/logging/Logger.h"
#include "platform/Deployment.h"

namespace game {

// Written without encryption even when there is a cipher, since Read compares the raw line with
// it.
static constexpr char k_accepted[] = "-"; // the first that waits
static Logger& s_eventsFileLog = Logger::Factory::Create<EventsFile>();

EventsFile::EventsFile(std::filesystem::path path) : m_path(std::move(path)) {
    const std::string key = platform::DeploymentSetting("ANALYTICS_FILE_KEY"); // 32 hexadecimal digits
    // A key of another length leaves the cipher unset, and records are stored as plain text.
    if (key.size() == 32) m_cipher.emplace(key, key.substr(0, 16));
}

std::string EventsFile::LineOf(const std::string& record) const {
    return (m_cipher ? m_cipher->Encrypt(record) : record) + '\n';
}

// Only the last one can lack its end. To read all through would take seconds after months without a network.
std::optional<std::string> EventsFile::RecordIn(const std::string& line, bool isLast) {
    // A failure here costs this one record; Read goes on with the next line.
    try {
        std::string record = m_cipher ? m_cipher->Decrypt(line) : line;
        if (isLast ? engine::Json::accept(record) : record.starts_with('{') && record.ends_with('}'))
            return record;
        Report("A line that isn't whole");
    } catch (const std::exception&) {
        Report("A line that can't be read");
    }
    return {};
}

std::deque<std::string> EventsFile::Read() {
    std::deque<std::string> waiting;
    try {
        if (!engine::Files::Exists(m_path)) return waiting;
        const std::vector<std::string> lines = engine::Files::ReadLines(m_path);
        // From the lines A, B, "-", C remain B and C. If A is unreadable, an empty string stands
        // in for it, so that the mark removes that and not B. The leftovers are erased after the
        // loop.
        for (const std::string& line : lines)
            if (line != k_accepted)
                waiting.push_back(RecordIn(line, &line == &lines.back()).value_or("")); // keeps its turn
            else if (!waiting.empty())
                waiting.pop_front();
    } catch (const std::exception&) {
        Report("It can't be read");
    }
    std::erase(waiting, "");
    return waiting;
}

bool EventsFile::Write(const std::deque<std::string>& records) {
    // Closed first, so that the next Append opens the new file and doesn't go on with the old
    // stream.
    m_file.close();
    std::string text;
    for (const std::string& record : records) text += LineOf(record);
    try {
        engine::Files::WriteSafely(m_path, text);
        return true;
    } catch (const std::exception&) {
        Report("It can't be written");
        return false;
    }
}

bool EventsFile::Add(const std::string& record) {
    return Append(LineOf(record));
}

// When nothing is left to wait, the file is cut to zero length instead of getting another mark,
// which keeps it from growing forever.
bool EventsFile::RemoveFirst(bool isLast) {
    if (!isLast) return Append(std::string(k_accepted) + '\n');
    m_file.close();
    m_file.open(m_path, std::ios::binary | std::ios::trunc);
    return m_file.is_open();
}

bool EventsFile::Append(const std::string& line) {
    if (!m_file.is_open()) m_file.open(m_path, std::ios::binary | std::ios::app);
    m_file << line << std::flush;
    if (m_file) return true;
    Report("It can't be written");
    // Closing and clearing the error lets the next Append open the file afresh. The false makes
    // EventBuffer write its whole list anew.
    m_file.close();
    m_file.clear();
    return false;
}

void EventsFile::Delete() {
    m_file.close();
    engine::Files::Delete(m_path);
}

void EventsFile::Report(const char* problem) {
    // Logs only the first problem of this object, so a full disk doesn't fill the log with every
    // record.
    if (!std::exchange(m_hasReported, true))
        s_eventsFileLog.Error("The records that wait to be sent: {0}", problem);
}

} // namespace game
