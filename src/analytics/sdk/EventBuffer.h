#pragma once

#include "analytics/sdk/EventsFile.h"

#include <functional>
#include <memory>

namespace game {

// Holds records until the service has accepted them. They go out one at a time, the oldest first. One that
// fails stays first, and is tried again with the next record and at the next start.
class EventBuffer {
public:
    using Answer = std::function<void(bool accepted)>;
    using Post = std::function<void(const std::string& record, Answer answer)>;

    EventBuffer(std::filesystem::path file, Post post);
    EventBuffer(const EventBuffer&) = delete;

    void Send(std::string record);
    void PostFirst();
    bool HasPendingEvents() const { return !m_records.empty(); }
    bool IsOnline() const { return m_isOnline; } // the last record arrived
    void DeleteAll();

private:
    void OnAnswer(bool accepted);
    void NoteWritten(bool isWritten);

    EventsFile m_file;
    Post m_post;
    std::deque<std::string> m_records;
    bool m_isPosting = false, m_isOnline = true;
    bool m_isFileRight = false; // it holds the same as the list
    std::shared_ptr<EventBuffer*> m_self = std::make_shared<EventBuffer*>(this); // for answers that come late
};

} // namespace game
