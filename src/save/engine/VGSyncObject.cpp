/*
 * Finds, changes and removes values in the tree of a save, and converts single values to the type
 * that a reader wants. Lookups go through FindNear, which scans the members in their order instead
 * of using an index. The conversions try the exact kind first, then the kinds that can stand for
 * it. What still doesn't fit ends in ThrowNot for ToInt, ToFloat and ToText, and in a default for
 * the others.
 */
#include "save/engine/VGSyncObject.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "framework/logging/ErrorReporting.h"

#include <limits>

namespace game {

using namespace engine;

// GetValue and ToTree return references to these two when they find nothing, so they must outlive
// the call and stay unchanged.
static const SyncValue k_null;
static const VGSyncObject k_emptyTree;

VGSyncObject::VGSyncObject(const VGSyncObject&) = default;
// Members are compared in their order, so the same keys and values in another order make an
// unequal tree.
bool VGSyncObject::operator==(const VGSyncObject&) const = default;

const SyncValue* VGSyncObject::Find(std::string_view key) const {
    std::size_t start = 0;
    return FindNear(start, key);
}

const SyncValue* VGSyncObject::FindNear(std::size_t& place, std::string_view key) const {
    const std::size_t count = m_members.size();
    for (std::size_t i = 0; i < count; ++i) {
        // Goes round once from place, which must not be above the count. With 3 members and place
        // 2 it looks at 2, 0 and 1. A hit on the last member leaves place at 3, and the next
        // search begins at 0.
        const std::size_t at = place + i < count ? place + i : place + i - count;
        if (m_members[at].key != key) continue;
        place = at + 1;
        return &m_members[at].value;
    }
    return nullptr;
}

const SyncValue& VGSyncObject::GetValue(std::string_view key) const {
    const SyncValue* found = Find(key);
    return found ? *found : k_null;
}

void VGSyncObject::SetValue(std::string_view key, SyncValue value) {
    if (const SyncValue* found = Find(key))
        const_cast<SyncValue&>(*found) = std::move(value);
    else
        Append(std::string(key), std::move(value));
}

// Takes a path such as "1.0": the member "1" matches, and "0" is then removed inside its tree. For
// "20.1" the member "2" matches as a prefix too, but the rest "0.1" doesn't begin with a dot, so
// the search goes on.
bool VGSyncObject::Remove(std::string_view place) {
    for (auto member = m_members.begin(); member != m_members.end(); ++member) {
        if (!place.starts_with(member->key)) continue;
        const std::string_view rest = place.substr(member->key.size());
        if (rest.empty()) return m_members.erase(member), true;
        const VGSyncObject* tree = member->value.Get<VGSyncObject>();
        if (tree && rest.front() == '.' && const_cast<VGSyncObject*>(tree)->Remove(rest.substr(1)))
            return true;
    }
    return false;
}

void SyncValue::ThrowNot(const char* expected) const {
    throw SaveError(std::string("expected ") + expected + ", not " + CutToUtf16Length(ToJson(), 80));
}

std::int32_t SyncValue::ToInt() const {
    if (const auto* number = Get<std::int32_t>()) return *number;
    if (const auto* flag = Get<bool>()) return *flag;
    if (IsNull()) return 0;
    if (const auto* number = Get<float>()) {
        // Compared as double, which holds both limits exactly; as a float the upper one would
        // become 2147483648, and the cast would overflow. 2.5 gives 2 and 3.5 gives 4.
        const double whole = RoundHalfToEven(static_cast<double>(*number));
        if (whole >= std::numeric_limits<std::int32_t>::min() &&
            whole <= std::numeric_limits<std::int32_t>::max())
            return static_cast<std::int32_t>(whole);
    }
    if (const auto* text = Get<std::string>())
        if (const auto number = ParseNumber<std::int32_t>(*text)) return *number;
    ThrowNot("a whole number of 32 bits");
}

float SyncValue::ToFloat() const {
    if (const auto* number = Get<float>()) return *number;
    // Beyond 24 bits a float can't hold each whole number: 16777217 becomes 16777216.
    if (const auto* number = Get<std::int32_t>()) return static_cast<float>(*number);
    if (const auto* flag = Get<bool>()) return *flag;
    if (IsNull()) return 0;
    if (const auto* text = Get<std::string>())
        if (const auto number = ParseNumber<float>(*text)) return *number;
    ThrowNot("a number");
}

std::string SyncValue::ToText() const {
    if (const auto* text = Get<std::string>()) return *text;
    if (const auto* number = Get<std::int32_t>()) return engine::ToText(*number);
    if (const auto* number = Get<float>()) return engine::ToText(*number);
    if (const auto* flag = Get<bool>()) return engine::ToText(*flag);
    if (IsNull()) return {};
    ThrowNot("a text");
}

template <class T> T SyncValue::ParseOrZero() const {
    // A negative number read as unsigned gives 0 instead of wrapping round to a huge one. Floats,
    // flags and trees give 0 as well.
    if (const auto* number = Get<std::int32_t>()) return std::in_range<T>(*number) ? T(*number) : 0;
    const auto* text = Get<std::string>();
    return text ? ParseNumber<T>(*text).value_or(0) : 0;
}
std::int64_t SyncValue::ToLong() const {
    return ParseOrZero<std::int64_t>();
}
std::uint64_t SyncValue::ToULong() const {
    return ParseOrZero<std::uint64_t>();
}

bool SyncValue::ToBool() const {
    if (const auto* flag = Get<bool>()) return *flag;
    if (IsNull()) return false;
    if (const auto* text = Get<std::string>())
        if (const auto flag = ParseBool(*text)) return *flag;
    // Numbers end here too, even 0 and 1.
    ErrorReporting::RecordException("VGSyncBoolInvalid",
                                    "Invalid boolean cast. Saved data might be corrupted.",
                                    {{"vgsync_bool", CutToUtf16Length(ToJson(), 255)}});
    return false;
}

const VGSyncObject& SyncValue::ToTree() const {
    if (const auto* tree = Get<VGSyncObject>()) return *tree;
    Log::Error("VGSyncObject tried to get an invalid nested object! " + CutToUtf16Length(ToJson(), 255));
    return k_emptyTree;
}

} // namespace game
