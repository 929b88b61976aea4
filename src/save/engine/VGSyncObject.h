#pragma once

#include "engine/base/Errors.h"

#include <cstdint>
#include <string>
#include <string_view>
#include <type_traits>
#include <variant>
#include <vector>

namespace game {

// A save that can't be read or written. Says which part of it, and what is wrong.
struct SaveError : engine::Error {
    explicit SaveError(const std::string& problem, const std::string& place = {})
        : Error("SaveError", place.empty() ? problem : place + ": " + problem),
          problem(problem),
          place(place) {}
    std::string problem, place;
};

class SyncValue;

// The content of a save file: values by key, in the order in which the keys came. Records and lists are trees
// inside it.
class VGSyncObject {
public:
    static constexpr const char* TimestampKey = "-1"; // the time of the save, Unix seconds as text

    struct Member;

    VGSyncObject();
    VGSyncObject(const VGSyncObject&);
    VGSyncObject(VGSyncObject&&) noexcept;
    VGSyncObject& operator=(VGSyncObject) noexcept;
    ~VGSyncObject();
    bool operator==(const VGSyncObject&) const;

    // The tree as one line of JSON, all ASCII; and back. Throws SaveError when the text isn't whole.
    std::string ToString() const;
    static VGSyncObject FromJson(std::string_view text);

    bool IsEmpty() const;
    std::size_t GetCount() const;
    const std::vector<Member>& Members() const { return m_members; }
    bool ContainsKey(std::string_view key) const { return Find(key) != nullptr; }
    // Null where there is none.
    const SyncValue& GetValue(std::string_view key) const;
    const SyncValue* Find(std::string_view key) const;
    // Begins to look at that place, and tells the one after what it found: quick for keys in their order.
    const SyncValue* FindNear(std::size_t& place, std::string_view key) const;

    // A value that replaces another takes its place.
    void SetValue(std::string_view key, SyncValue value);
    // The same for a key that is certainly new, without looking for it.
    void Append(std::string key, SyncValue value);
    void Reserve(std::size_t members);
    // What a SaveError names as its place. False when there is no such value.
    bool Remove(std::string_view place);

private:
    std::vector<Member> m_members;
};

// Whole numbers of 64 bits are kept as texts: readers of the JSON would round them.
class SyncValue {
public:
    using List = std::vector<SyncValue>; // read and written, but no record makes one

    SyncValue() = default; // null
    SyncValue(std::same_as<bool> auto value) : m_value(value) {}
    SyncValue(std::int32_t value) : m_value(value) {}
    SyncValue(float value) : m_value(value) {}
    SyncValue(std::string value) : m_value(std::move(value)) {}
    SyncValue(const char* value) : m_value(std::string(value)) {}
    SyncValue(VGSyncObject value) : m_value(std::move(value)) {}
    SyncValue(List value) : m_value(std::move(value)) {}

    bool IsNull() const { return std::holds_alternative<std::monostate>(m_value); }
    bool IsTree() const { return std::holds_alternative<VGSyncObject>(m_value); }
    bool operator==(const SyncValue&) const = default;

    // What was written as one kind may have to be read as another: a float of 3.0 comes back as the number 3.
    // Null is 0, false and "". Whatever else doesn't fit throws SaveError.
    std::int32_t ToInt() const; // halves go to the even number
    float ToFloat() const;
    std::string ToText() const;
    // These forgive: what is no such number is 0, what is no flag is false and reported.
    std::int64_t ToLong() const;
    std::uint64_t ToULong() const;
    bool ToBool() const;
    const VGSyncObject& ToTree() const; // an empty one, and logged, when it is none

    // The value of exactly this kind, or null.
    template <class T> const T* Get() const { return std::get_if<T>(&m_value); }
    std::string ToJson() const;

private:
    [[noreturn]] void ThrowNot(const char* expected) const;
    template <class T> T ParseOrZero() const;

    std::variant<std::monostate, bool, std::int32_t, float, std::string, VGSyncObject, List> m_value;
};

struct VGSyncObject::Member {
    std::string key;
    SyncValue value;
    bool operator==(const Member&) const = default;
};

// Here, since saving and loading a camp moves a hundred thousand of them.
inline VGSyncObject::VGSyncObject() = default;
inline VGSyncObject::VGSyncObject(VGSyncObject&&) noexcept = default;
inline VGSyncObject::~VGSyncObject() = default;
inline VGSyncObject& VGSyncObject::operator=(VGSyncObject other) noexcept {
    m_members.swap(other.m_members);
    return *this;
}
inline bool VGSyncObject::IsEmpty() const {
    return m_members.empty();
}
inline std::size_t VGSyncObject::GetCount() const {
    return m_members.size();
}
inline void VGSyncObject::Append(std::string key, SyncValue value) {
    m_members.push_back({std::move(key), std::move(value)});
}
inline void VGSyncObject::Reserve(std::size_t members) {
    m_members.reserve(members);
}

} // namespace game
