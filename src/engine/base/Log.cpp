#include "engine/base/Log.h"

#include "engine/base/Errors.h"

#include <cstdio>
#include <mutex>
#include <shared_mutex>

namespace engine::Log {
namespace {

std::mutex s_mutex;
std::shared_mutex s_delivery; // shared by those that call listeners
// Never destroyed: objects that end after this file's own may still log and unsubscribe.
auto& s_listeners = *new engine::Event<const Entry&>;
bool s_printed = true;
thread_local bool t_delivering = false;

void Write(LogKind kind, std::string_view message, std::string stack) {
    std::shared_lock delivery(s_delivery, std::defer_lock);
    if (!t_delivering) delivery.lock();
    engine::Event<const Entry&> listeners;
    {
        const std::lock_guard lock(s_mutex);
        if (s_printed) {
            std::FILE* out = kind == LogKind::Log ? stdout : stderr;
            std::fprintf(out, "%.*s\n", int(message.size()), message.data());
            if (kind == LogKind::Exception) std::fputs(stack.c_str(), out);
            std::fflush(out);
        }
        listeners = s_listeners;
    }
    if (t_delivering || listeners.IsEmpty()) return;
    t_delivering = true;
    try {
        listeners({std::string(message), std::move(stack), kind});
    } catch (...) { // a broken listener must not break the code that logs
    }
    t_delivering = false;
}

} // namespace

void Info(std::string_view message) {
    Write(LogKind::Log, message, {});
}
void Warning(std::string_view message) {
    Write(LogKind::Warning, message, {});
}
void Error(std::string_view message) {
    Write(LogKind::Error, message, CurrentStackText(1));
}

void Exception(const std::exception& error, std::string_view where) {
    std::string message = ErrorTypeName(error) + ": " + error.what();
    if (!where.empty()) message += " (" + std::string(where) + ")";
    const auto* own = dynamic_cast<const engine::Error*>(&error);
    Write(LogKind::Exception, message, own ? own->StackText() : CurrentStackText(1));
}

void AddListener(Delegate<void(const Entry&)> listener) {
    const std::lock_guard lock(s_mutex);
    s_listeners += std::move(listener);
}
void RemoveListener(const Delegate<void(const Entry&)>& listener) {
    {
        const std::lock_guard lock(s_mutex);
        s_listeners -= listener;
    }
    if (t_delivering) return;
    const std::lock_guard untilNobodyIsCalled(s_delivery);
}
void SetPrinted(bool printed) {
    s_printed = printed;
}

} // namespace engine::Log
