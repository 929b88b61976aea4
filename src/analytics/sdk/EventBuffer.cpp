#include "analytics/sdk/EventBuffer.h"

namespace game {

EventBuffer::EventBuffer(std::filesystem::path file, Post post)
    : m_file(std::move(file)), m_post(std::move(post)), m_records(m_file.Read()) {
    // Begin afresh with what is left: its last line may lack its end.
    m_isFileRight = m_records.empty() ? m_file.RemoveFirst(true) : m_file.Write(m_records);
}

// A full disk keeps lines from the file. It is written anew as soon as that works.
void EventBuffer::NoteWritten(bool isWritten) {
    m_isFileRight = (m_isFileRight && isWritten) || m_file.Write(m_records);
}

void EventBuffer::Send(std::string record) {
    m_records.push_back(std::move(record));
    NoteWritten(m_file.Add(m_records.back()));
    PostFirst();
}

void EventBuffer::PostFirst() {
    if (m_isPosting || m_records.empty()) return;
    m_isPosting = true;
    m_post(m_records.front(), [self = std::weak_ptr(m_self)](bool accepted) {
        if (const auto buffer = self.lock()) (*buffer)->OnAnswer(accepted);
    });
}

void EventBuffer::OnAnswer(bool accepted) {
    m_isPosting = false;
    m_isOnline = accepted;
    if (!accepted || m_records.empty()) return;
    m_records.pop_front();
    NoteWritten(m_file.RemoveFirst(m_records.empty()));
    PostFirst();
}

void EventBuffer::DeleteAll() {
    m_records.clear();
    // An answer that is still to come is for none of the next ones.
    m_self = std::make_shared<EventBuffer*>(this);
    m_isPosting = false;
    m_file.Delete();
}

} // namespace game
