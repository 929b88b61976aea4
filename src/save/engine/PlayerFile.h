#pragma once

#include "save/engine/SyncRecord.h"

#include <functional>
#include <map>
#include <string>

namespace game {

// A feature's save file, which is stored and read together with all that belongs to the player. Made once,
// where the feature is written:
//
//   static const PlayerFile s_greetingFile(GreetingManager::Saved);
//
// A damaged file is set aside, and the feature begins afresh: nobody should be kept from playing by its loss.
class PlayerFile {
public:
    // The record itself is what the feature works with.
    template <class Record> explicit PlayerFile(Record& kept) : PlayerFile(Record::FileID, Of(kept)) {}
    // The feature makes the record when it is saved, and takes it apart when it was read.
    template <class Record>
    PlayerFile(Record (*save)(), void (*restore)(const Record&))
        : PlayerFile(Record::FileID,
                     {[save] { return Export(save()); },
                      [restore](const VGSyncObject& saved) { restore(Read<Record>(saved)); }}) {}

    struct Ways {
        std::function<VGSyncObject()> Save;
        std::function<void(const VGSyncObject&)> Restore; // an empty one for a new player
    };
    static const std::map<std::string, Ways>& All() { return Registered(); } // by the file's name

private:
    PlayerFile(const char* file, Ways ways) { Registered()[file] = std::move(ways); }

    template <class Record> static Ways Of(Record& kept) {
        return {[&kept] { return Export(kept); },
                [&kept](const VGSyncObject& saved) { kept = Read<Record>(saved); }};
    }
    template <class Record> static Record Read(const VGSyncObject& saved) {
        return saved.IsEmpty() ? Record() : Import<Record>(saved);
    }
    static std::map<std::string, Ways>& Registered() {
        static std::map<std::string, Ways> s_files;
        return s_files;
    }
};

} // namespace game
