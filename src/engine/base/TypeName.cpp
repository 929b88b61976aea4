/*
 * Turns the compiler's mangled type names into dotted readable ones.
 */
#include "engine/base/TypeName.h"

#include "engine/base/Text.h"

#include <cxxabi.h>

#include <cstdlib>
#include <memory>

namespace engine {

std::string ReadableName(const char* compilerName) {
    int status = 0;
    // __cxa_demangle allocates its result with malloc, so it must be released with free.
    const std::unique_ptr<char, void (*)(void*)> name(
        abi::__cxa_demangle(compilerName, nullptr, nullptr, &status), std::free);
    // A name that can't be demangled is kept, with its "::" still replaced.
    return ReplaceAll(status == 0 ? name.get() : compilerName, "::", ".");
}

} // namespace engine
