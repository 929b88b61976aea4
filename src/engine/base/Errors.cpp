#include "engine/base/Errors.h"

#include "engine/base/TypeName.h"

#include <dlfcn.h>
#include <execinfo.h>

#include <algorithm>

namespace engine {
namespace {

constexpr int k_mostFrames = 48;

// "game::Shop::Open(int)" becomes "game.Shop.Open".
std::string ReadableFrame(void* address) {
    Dl_info info{};
    if (!dladdr(address, &info) || !info.dli_sname) return "?";
    std::string name = ReadableName(info.dli_sname);
    if (const auto arguments = name.find('('); arguments != std::string::npos && arguments > 0)
        name.resize(arguments);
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
    void* frames[k_mostFrames];
    const int count = backtrace(frames, k_mostFrames);
    m_frames.assign(frames, frames + count);
}

std::string Error::StackText() const {
    return Describe(m_frames.data(), m_frames.size(), 2);
}

std::string ErrorTypeName(const std::exception& error) {
    if (const auto* own = dynamic_cast<const Error*>(&error)) return own->TypeName();
    return TypeName(typeid(error));
}

std::string ErrorDetails(const std::exception& error) {
    const auto* own = dynamic_cast<const Error*>(&error);
    return ErrorTypeName(error) + ": " + error.what() + (own ? "\n" + own->StackText() : "");
}

std::string CurrentStackText(int leaveOut) {
    void* frames[k_mostFrames];
    const int count = backtrace(frames, k_mostFrames);
    // A sanitizer adds frames of its own, so the caller's isn't always the second.
    const auto caller = std::find(frames, frames + count, __builtin_return_address(0));
    return Describe(frames, count, caller - frames + leaveOut);
}

} // namespace engine
