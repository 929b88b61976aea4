#pragma once

#include "engine/base/Concepts.h"
#include "engine/base/DateTime.h"
#include "engine/base/Fields.h"
#include "save/engine/VGBinaryReader.h"

#include <cstdlib>
#include <memory>

// Save records from the binary files of old versions, and into them. Both ways go through the same code, so
// they can't differ:
//
//   SaveData_Level level = ReadBinary<SaveData_Level>(bytes);   // throws SaveError
//
// A record begins with the number of its format; then come its fields in the order of their keys. What may be
// absent has a flag before it. Records say where they differ:
//
//   static constexpr int k_binaryFormat = 4;    // 1
//   static constexpr int k_lastBinaryKey = 34;  // fields with higher keys are younger than the files
//   static constexpr int k_firstBinaryKey = 8;  // this field comes before the others
//   static constexpr bool k_hasBareBinaryList = true; // without the mark before other lists of plain values
namespace game {

namespace detail {

constexpr int k_deepestRecord = 500; // loot may hold loot; nobody's files may use up the stack

template <class Record> constexpr int BinaryFormat() {
    if constexpr (requires { Record::k_binaryFormat; })
        return Record::k_binaryFormat;
    else
        return 1;
}
template <class Record> bool IsFirstInBinary(int key) {
    if constexpr (requires { Record::k_firstBinaryKey; }) return key == Record::k_firstBinaryKey;
    return false;
}
template <class Record> bool IsInBinary(int key) {
    if constexpr (requires { Record::k_lastBinaryKey; }) return key <= Record::k_lastBinaryKey;
    return key >= 0; // -1 holds the format itself
}

template <class Archive, class T> void Transfer(Archive& archive, T& value, int depth);
template <class Archive, class T> void TransferEntries(Archive& archive, T& entries, int depth);

template <class Archive, class Record> void TransferRecord(Archive& archive, Record& record, int depth) {
    if (depth > k_deepestRecord) throw SaveError("it holds too much inside each other");
    std::int32_t format = BinaryFormat<Record>();
    archive.Transfer(format);
    if (format < 1) return;
    for (const bool first : {true, false})
        engine::VisitFields(record, [&](const char* text, auto& field) {
            const int key = std::atoi(text);
            if (IsFirstInBinary<Record>(key) != first || !IsInBinary<Record>(key)) return;
            if constexpr (requires { Record::k_hasBareBinaryList; })
                TransferEntries(archive, field, depth + 1);
            else
                Transfer(archive, field, depth + 1);
        });
}

template <class Archive, class T> void TransferEntries(Archive& archive, T& entries, int depth) {
    auto count = static_cast<std::int32_t>(std::distance(entries.begin(), entries.end()));
    archive.Transfer(count);
    if constexpr (Archive::k_isReading) {
        archive.ExpectEntries(count, sizeof(typename T::value_type));
        for (std::int32_t i = 0; i < count; ++i) {
            if constexpr (engine::MapLike<T>) {
                typename T::key_type key{};
                Transfer(archive, key, depth);
                Transfer(archive, entries[key], depth);
            } else {
                typename T::value_type entry{};
                Transfer(archive, entry, depth);
                if constexpr (requires { entries.Add(entry); })
                    entries.Add(std::move(entry));
                else
                    entries.push_back(std::move(entry));
            }
        }
    } else {
        for (auto entry : entries) {
            if constexpr (engine::MapLike<T>) {
                auto key = entry.first;
                Transfer(archive, key, depth);
                Transfer(archive, entry.second, depth);
            } else
                Transfer(archive, entry, depth);
        }
    }
}

template <class Archive, class T> void Transfer(Archive& archive, T& value, int depth) {
    if constexpr (std::is_enum_v<T>) {
        auto number = static_cast<std::int32_t>(value);
        archive.Transfer(number);
        value = static_cast<T>(number);
    } else if constexpr (std::is_same_v<T, engine::DateTime>) {
        std::int64_t ticks = value.Ticks();
        archive.Transfer(ticks);
        value = engine::DateTime(ticks, engine::DateKind::Utc);
    } else if constexpr (engine::PointerLike<T>) {
        bool isThere = static_cast<bool>(value);
        archive.Transfer(isThere);
        if (!isThere) return;
        if constexpr (engine::k_isOptional<T>) {
            if (!value) value.emplace();
        } else if (!value)
            value = T(new typename T::element_type());
        Transfer(archive, *value, depth);
    } else if constexpr (engine::HasFields<T>)
        TransferRecord(archive, value, depth);
    else if constexpr (requires { archive.Transfer(value); })
        archive.Transfer(value);
    else {
        if constexpr (!engine::MapLike<T> && !engine::HasFields<typename T::value_type>) {
            bool unused = false; // lists of plain values have it
            archive.Transfer(unused);
        }
        TransferEntries(archive, value, depth);
    }
}

} // namespace detail

template <class Record> Record ReadBinary(std::string_view bytes) {
    VGBinaryReader reader(bytes);
    Record record;
    detail::Transfer(reader, record, 0);
    return record;
}

// The same for a file that is about to be given up: one in an unknown format, or with more in it, is refused.
template <class Record> Record ReadWholeBinary(std::string_view bytes) {
    std::int32_t format = 0;
    VGBinaryReader(bytes).Transfer(format);
    if (format < 1) throw SaveError("its format " + std::to_string(format) + " isn't known");
    VGBinaryReader reader(bytes);
    Record record;
    detail::Transfer(reader, record, 0);
    if (!reader.IsAtEnd()) throw SaveError("there is something else in it");
    return record;
}

template <class Record> std::string WriteBinary(Record record) {
    VGBinaryWriter writer;
    detail::Transfer(writer, record, 0);
    return writer.Bytes();
}

} // namespace game
