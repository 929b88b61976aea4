#include "analytics/sdk/EventBuffer.h"

namespace game {

EventBuffer::EventBuffer(std::filesystem::path file, Post post)
    : m_file(std::move(file)), m_post(std::move(post)), m_records(m_file.Read()) {}

void EventBuffer::Send(std::string record) {
    m_file.Add(record);
    m_records.push_back(std::move(record));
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
    if (!accepted || m_records.empty()) return;
    m_records.pop_front();
    m_file.RemoveFirst(m_records.empty());
    PostFirst();
}

void EventBuffer::DeleteAll() {
    m_records.clear();
    m_file.Delete();
}

} // namespace game
