#pragma once

#include "engine/base/Errors.h"
#include "engine/base/OrderedMap.h"

#include <cstdint>
#include <memory>
#include <string>
#include <type_traits>
#include <typeindex>
#include <variant>
#include <vector>

namespace engine {

class Value;
using ValueList = std::vector<Value>;
using ValueMap = OrderedMap<std::string, Value>;

// A value of any kind that is stored and asked back by its exact kind: an int32 is not an int64.
class Value {
    struct Shared {
        std::shared_ptr<void> object;
        std::type_index type = typeid(void);
        bool operator==(const Shared& o) const { return object == o.object && type == o.type; }
    };

public:
    Value() = default;
    Value(bool v) : m_value(v) {}
    Value(std::int32_t v) : m_value(v) {}
    Value(std::int64_t v) : m_value(v) {}
    Value(float v) : m_value(v) {}
    Value(double v) : m_value(v) {}
    Value(const char* v) : m_value(std::string(v)) {}
    Value(std::string v) : m_value(std::move(v)) {}
    Value(ValueList v) : m_value(std::make_shared<ValueList>(std::move(v))) {}
    Value(ValueMap v) : m_value(std::make_shared<ValueMap>(std::move(v))) {}
    // Any other object, shared with its owner.
    template <class T> Value(std::shared_ptr<T> object) : m_value(Shared{object, typeid(T)}) {}

    bool IsNone() const { return std::holds_alternative<std::monostate>(m_value); }
    explicit operator bool() const { return !IsNone(); }

    template <class T> bool Is() const { return Pointer<T>() != nullptr; }
    // Throws CastError when the kind isn't exactly T.
    template <class T> const T& As() const {
        if (const T* value = Pointer<T>()) return *value;
        throw CastError();
    }
    template <class T> T AsOr(T fallback) const {
        const T* value = Pointer<T>();
        return value ? *value : std::move(fallback);
    }
    // The shared object itself; null when it isn't a T.
    template <class T> std::shared_ptr<T> AsShared() const {
        const Shared* shared = std::get_if<Shared>(&m_value);
        return shared && shared->type == typeid(T) ? std::static_pointer_cast<T>(shared->object) : nullptr;
    }

    // "True", "42", "0.1"; "" for none.
    std::string ToText() const;
    // "System.Int32" and the like: the names under which kinds are stored and reported.
    std::string KindName() const;

    bool operator==(const Value& other) const;

private:
    template <class T> const T* Pointer() const {
        if constexpr (std::is_same_v<T, ValueList> || std::is_same_v<T, ValueMap>) {
            const auto* shared = std::get_if<std::shared_ptr<T>>(&m_value);
            return shared ? shared->get() : nullptr;
        } else if constexpr (std::is_same_v<T, bool> || std::is_same_v<T, std::int32_t> ||
                             std::is_same_v<T, std::int64_t> || std::is_same_v<T, float> ||
                             std::is_same_v<T, double> || std::is_same_v<T, std::string>) {
            return std::get_if<T>(&m_value);
        } else {
            const Shared* shared = std::get_if<Shared>(&m_value);
            return shared && shared->type == typeid(T) ? static_cast<const T*>(shared->object.get())
                                                       : nullptr;
        }
    }

    std::variant<std::monostate, bool, std::int32_t, std::int64_t, float, double, std::string,
                 std::shared_ptr<ValueList>, std::shared_ptr<ValueMap>, Shared>
        m_value;
};

} // namespace engine
