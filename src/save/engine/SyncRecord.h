#pragma once

#include "engine/base/Concepts.h"
#include "engine/base/DateTime.h"
#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "engine/base/Log.h"
#include "engine/base/Math.h"
#include "engine/base/NumberText.h"
#include "save/engine/VGSyncObject.h"

#include <memory>

// Save records into documents and back. A record lists its fields once, each with its key, in rising order:
//
//   struct SaveData_RangeF {
//       float m_min = 0, m_max = 0;
//       FIELDS_NAMED(SaveData_RangeF, (m_min, "0"), (m_max, "1"))
//   };
//
//   VGSyncObject document = Export(range);
//   SaveData_RangeF range = Import<SaveData_RangeF>(document);   // throws SaveError: where and what
//
// Once players have saved it, a key never changes its meaning, and a new field takes a new key.
//
// Fields are flags, numbers, texts, enumerations, dates, vectors, other records, and lists, sets and maps of
// all these. An optional or pointer that holds nothing is left out. A field whose key is missing has the
// default that the record around it gives.
//
// A record may bring `void BeforeExport() const` and, to mend what older versions wrote,
// `void AfterImport(const VGSyncObject& document)`.
namespace game {

template <class T> SyncValue ToSyncValue(const T& value);
template <class T> T FromSyncValue(const SyncValue& value);

template <engine::HasFields Record> VGSyncObject Export(const Record& record) {
    if constexpr (requires { record.BeforeExport(); }) record.BeforeExport();
    VGSyncObject document;
    std::size_t fields = 0;
    Record::DescribeFields([&](const char*, auto) { ++fields; });
    document.Reserve(fields);
    engine::VisitFields(record, [&](const char* key, const auto& field) {
        if constexpr (engine::PointerLike<std::remove_cvref_t<decltype(field)>>) {
            if (!field) return;
        }
        document.Append(key, ToSyncValue(field));
    });
    return document;
}

namespace detail {

// Tells an error in an inner value where it happened.
template <class Key, class Read> void AtSavePlace(const Key& key, Read read) {
    try {
        read();
    } catch (const SaveError& error) {
        throw SaveError(error.problem, std::string(key) + (error.place.empty() ? "" : "." + error.place));
    }
}

template <class T>
concept LongNumber = std::integral<T> && (sizeof(T) == 8 || std::same_as<T, std::uint32_t>);

template <class K> std::string SaveKey(const K& key) {
    if constexpr (std::is_same_v<K, std::string>)
        return key;
    else if constexpr (std::is_enum_v<K>)
        return std::to_string(static_cast<int>(key));
    else
        return std::to_string(key);
}

// None when the text is no such key.
template <class K> std::optional<K> FromSaveKey(const std::string& text) {
    if constexpr (std::is_same_v<K, std::string>)
        return text;
    else if constexpr (std::is_enum_v<K>)
        return engine::EnumParse<K>(text);
    else
        return engine::ParseNumber<K>(text);
}

template <class T> T ReadSavedMap(const VGSyncObject& tree) {
    T map;
    for (const auto& [text, value] : tree.Members()) {
        if (const auto key = FromSaveKey<typename T::key_type>(text))
            AtSavePlace(text, [&] { map[*key] = FromSyncValue<typename T::mapped_type>(value); });
        else
            engine::Log::Error("A save has an entry that nobody knows: " + text);
    }
    return map;
}

// One damaged element doesn't cost the others. Where places count, its own stays empty:
//   static constexpr bool k_keepsPlace = true;   // in the element's record
template <class Element> bool CanBeElement(const SyncValue& value) {
    if constexpr (engine::HasFields<Element>) return value.IsTree();
    if constexpr (LongNumber<Element>) return engine::ParseNumber<Element>(value.ToText()).has_value();
    return true;
}

// Whatever the elements' keys.
template <class T> T ReadSavedList(const VGSyncObject& tree) {
    using Element = typename T::value_type;
    T list;
    if constexpr (requires { list.reserve(1); }) list.reserve(tree.GetCount());
    for (const auto& [key, value] : tree.Members()) {
        if (!CanBeElement<Element>(value)) {
            engine::Log::Error("VGSyncObject tried to get an invalid nested object! " + value.ToJson());
            if constexpr (requires { Element::k_keepsPlace; }) list.emplace_back();
            continue;
        }
        AtSavePlace(key, [&] {
            if constexpr (requires { list.Add(FromSyncValue<Element>(value)); })
                list.Add(FromSyncValue<Element>(value));
            else
                list.insert(list.end(), FromSyncValue<Element>(value));
        });
    }
    return list;
}

} // namespace detail

template <engine::HasFields Record> Record Import(const VGSyncObject& document) {
    Record record;
    std::size_t place = 0;    // the members stand in the order of the fields
    const char* current = ""; // by reference, so that an error names the field that was being read
    detail::AtSavePlace(current, [&] {
        engine::VisitFields(record, [&]<class Field>(const char* key, Field& field) {
            current = key;
            if (const SyncValue* value = document.FindNear(place, key)) field = FromSyncValue<Field>(*value);
        });
    });
    if constexpr (requires { record.AfterImport(document); }) record.AfterImport(document);
    return record;
}

template <class T> SyncValue ToSyncValue(const T& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return value.empty() ? SyncValue() : SyncValue(value); // no text is written as null
    else if constexpr (detail::LongNumber<T>)
        return std::to_string(value);
    else if constexpr (std::is_enum_v<T>)
        return static_cast<std::int32_t>(value);
    else if constexpr (std::is_arithmetic_v<T>)
        return value;
    else if constexpr (std::is_same_v<T, engine::DateTime>)
        return std::to_string(value.Ticks());
    else if constexpr (std::is_same_v<T, engine::Vec3>) {
        VGSyncObject tree;
        tree.Reserve(3);
        tree.Append("x", value.x);
        tree.Append("y", value.y);
        tree.Append("z", value.z);
        return tree;
    } else if constexpr (engine::PointerLike<T>)
        return value ? ToSyncValue(*value) : SyncValue();
    else if constexpr (engine::HasFields<T>)
        return Export(value);
    else if constexpr (engine::MapLike<T>) {
        VGSyncObject tree;
        for (const auto& [key, member] : value) tree.Append(detail::SaveKey(key), ToSyncValue(member));
        return tree;
    } else {
        static_assert(engine::ListLike<T>, "records don't save fields of this type");
        VGSyncObject tree;
        int index = 0;
        for (const typename T::value_type& element : value)
            tree.Append(std::to_string(index++), ToSyncValue(element));
        return tree;
    }
}

template <class T> T FromSyncValue(const SyncValue& value) {
    if constexpr (std::is_same_v<T, std::string>)
        return value.ToText();
    else if constexpr (std::is_same_v<T, std::uint64_t>)
        return value.ToULong();
    else if constexpr (detail::LongNumber<T>)
        return static_cast<T>(value.ToLong());
    else if constexpr (std::is_same_v<T, bool>)
        return value.ToBool();
    else if constexpr (std::is_same_v<T, float>)
        return value.ToFloat();
    else if constexpr (std::is_enum_v<T> || std::is_integral_v<T>)
        return static_cast<T>(value.ToInt());
    else if constexpr (std::is_same_v<T, engine::DateTime>)
        return engine::DateTime(value.ToLong(), engine::DateKind::Utc);
    else if constexpr (std::is_same_v<T, engine::Vec3>) {
        const VGSyncObject& tree = value.ToTree();
        return {tree.GetValue("x").ToFloat(), tree.GetValue("y").ToFloat(), tree.GetValue("z").ToFloat()};
    } else if constexpr (engine::PointerLike<T>) {
        if (value.IsNull()) return {};
        if constexpr (engine::k_isOptional<T>)
            return FromSyncValue<typename T::value_type>(value);
        else
            return T(new typename T::element_type(FromSyncValue<typename T::element_type>(value)));
    } else if constexpr (engine::HasFields<T>)
        return Import<T>(value.ToTree());
    else if constexpr (engine::MapLike<T>)
        return detail::ReadSavedMap<T>(value.ToTree());
    else
        return detail::ReadSavedList<T>(value.ToTree());
}

} // namespace game
