#pragma once

#include <optional>

// What generic code that walks records asks of a field's type.
namespace engine {

template <class T>
concept MapLike = requires { typename T::mapped_type; };

template <class T>
concept ListLike = requires(T& list) {
    typename T::value_type;
    list.begin();
};

// Optionals and pointers: a value that may be absent.
template <class T>
concept PointerLike = requires(T& pointer) {
    pointer.reset();
    *pointer;
};

template <class T> inline constexpr bool k_isOptional = false;
template <class T> inline constexpr bool k_isOptional<std::optional<T>> = true;

} // namespace engine
