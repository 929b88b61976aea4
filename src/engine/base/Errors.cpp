#include "engine/base/Errors.h"

#include <cxxabi.h>
#include <dlfcn.h>
#include <execinfo.h>

#include <cstdlib>
#include <memory>
#include <typeinfo>

namespace engine {
namespace {

constexpr int kMostFrames = 48;

std::string Demangle(const char* name) {
    int status = 0;
    const std::unique_ptr<char, void (*)(void*)> text(abi::__cxa_demangle(name, nullptr, nullptr, &status), std::free);
    return status == 0 ? text.get() : name;
}

// "game::Shop::Open(int)" becomes "game.Shop.Open".
std::string ReadableFrame(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_sname) return "?";
    std::string name = Demangle(info.dli_sname);
    if (const auto arguments = name.find('('); arguments != std::string::npos && arguments > 0)
        name.resize(arguments);
    for (std::size_t at; (at = name.find("::")) != std::string::npos;) name.replace(at, 2, ".");
    return name;
}

std::string Describe(void* const* frames, std::size_t count, std::size_t first) {
    std::string text;
    for (std::size_t i = first; i < count; ++i) text += ReadableFrame(frames[i]) + "\n";
    return text;
}

} // namespace

Error::Error(const char* typeName, const std::string& message)
    : std::runtime_error(message), m_typeName(typeName) {
    void* frames[kMostFrames];
    const int count = backtrace(frames, kMostFrames);
    m_frames.assign(frames, frames + count);
}

std::string Error::StackText() const { return Describe(m_frames.data(), m_frames.size(), 2); }

std::string ErrorTypeName(const std::exception& error) {
    if (const auto* own = dynamic_cast<const Error*>(&error)) return own->TypeName();
    return Demangle(typeid(error).name());
}

std::string CurrentStackText(int leaveOut) {
    void* frames[kMostFrames];
    const int count = backtrace(frames, kMostFrames);
    return Describe(frames, count, 1 + leaveOut);
}

} // namespace engine
