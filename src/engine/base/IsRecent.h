#pragma once

#include <type_traits>

namespace engine {

// Whether what was noted then is less than a span away. Either way: it may have been noted while the clock
// was ahead, and mustn't hold for years.
template <class Time, class Span> bool IsRecent(Time noted, Span span, std::type_identity_t<Time> now) {
    return now - span < noted && noted - now < span; // now + span overflows where it means "for ever"
}

} // namespace engine
