/*
 * Maps typed values onto preferences that hold whole numbers, floats and texts, and keeps the kind
 * of each key in lists beside them. The constructor loads those lists into m_keys, Write and
 * Remove rewrite them when a kind changes or a key goes, and GetItem uses them to tell a flag from
 * a number. A long number carries its kind in its own text instead. Names in the preferences,
 * those of the lists too, start with m_prefix.
 */
#include "persistence/keyvalue/PlayerPrefsAdapter.h"

#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/store/Preferences.h"

namespace game {

using engine::Value;
namespace Preferences = engine::Preferences;

namespace {

// In the order in which they are read: the first list that names a key tells its kind.
constexpr std::pair<DataType, const char*> k_keyLists[] = {{DataType::Float, "database_float_Keys"},
                                                           {DataType::Int, "database_int_Keys"},
                                                           {DataType::String, "database_string_Keys"},
                                                           {DataType::Bool, "database_bool_Keys"},
                                                           {DataType::Long, "database_long_Keys"}};
// A key must not contain this text: "a||b" would come back from ReadKeys as the two keys a and b.
constexpr std::string_view k_delimiter = "||";

// Players' devices hold this form.
constexpr std::string_view k_longMark =
    "#T#System.Int64#T#mscorlib, Version=4.0.0.0, Culture=neutral, PublicKeyToken=b77a5c561934e089";

// The default covers texts and long numbers, which both lie in the preferences as text.
bool CanHold(const Value& preference, DataType type) {
    switch (type) {
    case DataType::Int:
    case DataType::Bool:
        return preference.Is<std::int32_t>();
    case DataType::Float:
        return preference.Is<float>();
    default:
        return preference.Is<std::string>();
    }
}

void SetPreference(const std::string& name, const Value& value) {
    if (value.Is<std::int32_t>())
        Preferences::SetInt(name, value.As<std::int32_t>());
    else if (value.Is<bool>())
        Preferences::SetInt(name, value.As<bool>());
    else if (value.Is<float>())
        Preferences::SetFloat(name, value.As<float>());
    else if (value.Is<std::int64_t>())
        Preferences::SetText(name, value.ToText() + std::string(k_longMark));
    else
        Preferences::SetText(name, value.As<std::string>());
}

} // namespace

PlayerPrefsAdapter::PlayerPrefsAdapter(std::string prefix)
    : m_logger(Logger::Factory::Create<PlayerPrefsAdapter>()), m_prefix(std::move(prefix)) {
    ReadKeys();
}

void PlayerPrefsAdapter::ReadKeys() {
    for (const auto& [type, listName] : k_keyLists) {
        const std::string list = Preferences::GetText(m_prefix + listName);
        if (list.empty()) continue;
        m_logger.Debug("Reading in keys from PlayerPrefs for type '{0}': {1}", DataTypeName(type), list);
        for (const std::string& key : engine::Split(list, k_delimiter))
            // A list may name a key that has since got a value of another kind.
            if (!key.empty() && CanHold(Preferences::Get(m_prefix + key), type)) m_keys.Add(key, type);
    }
}

// Builds each list anew from m_keys, so a key that changed its kind leaves its old list. A list
// without keys is deleted.
void PlayerPrefsAdapter::WriteKeys() {
    for (const auto& [listType, listName] : k_keyLists) {
        std::string list;
        for (const auto& [key, type] : m_keys) {
            if (type != listType) continue;
            if (!list.empty()) list += k_delimiter;
            list += key;
        }
        if (list.empty())
            Preferences::Delete(m_prefix + listName);
        else
            Preferences::SetText(m_prefix + listName, list);
    }
}

void PlayerPrefsAdapter::Write(const std::string& key, const Value& value, bool flush) {
    if (value.IsNone()) {
        Remove(key); // preferences know no absent texts
    } else {
        SetPreference(m_prefix + key, value);
        // A long number is listed as text, because text is what CanHold will find at the next
        // start; GetItem knows it by its mark, not by the list.
        const DataType type = value.Is<std::int64_t>() ? DataType::String : DataTypeOf(value);
        // The lists hold kinds, not values, so they are rewritten just for a new key or a new
        // kind.
        const DataType* listed = m_keys.Find(key);
        if (!listed || *listed != type) {
            m_keys.Set(key, type);
            WriteKeys();
        }
    }
    if (flush) PersistData();
}

Value PlayerPrefsAdapter::GetItem(const std::string& key, const Value& def) {
    const Value kept = Preferences::Get(m_prefix + key);
    if (kept.IsNone()) return def;
    // The number 1 under a key listed as Bool reads as true, another number as false; under an
    // unlisted key it stays a number.
    if (kept.Is<std::int32_t>() && m_keys.GetOr(key, DataType::Int) == DataType::Bool)
        return kept.As<std::int32_t>() == 1;
    if (kept.Is<std::string>() && kept.As<std::string>().ends_with(k_longMark)) {
        const std::string_view text = kept.As<std::string>();
        // For 5 followed by the mark the number 5 is returned; if what stands before the mark is
        // no number, the whole text is.
        if (const auto number =
                engine::ParseNumber<std::int64_t>(text.substr(0, text.size() - k_longMark.size())))
            return *number;
    }
    return kept;
}

bool PlayerPrefsAdapter::HasKey(const std::string& key) {
    return Preferences::Has(m_prefix + key);
}

// Gives the listed keys without the prefix. HasKey asks the preferences themselves, so it can be
// true for a name not given here.
std::vector<std::string> PlayerPrefsAdapter::GetKeys() {
    std::vector<std::string> keys;
    for (const auto& [key, type] : m_keys) keys.push_back(key);
    return keys;
}

void PlayerPrefsAdapter::Remove(const std::string& key) {
    Preferences::Delete(m_prefix + key);
    if (m_keys.Erase(key)) WriteKeys();
}

void PlayerPrefsAdapter::DeleteAll() {
    // The key lists are preferences too and go with the rest, so WriteKeys isn't needed.
    m_keys.Clear();
    Preferences::DeleteAll();
}

void PlayerPrefsAdapter::PersistData() {
    Preferences::Save();
}

} // namespace game
