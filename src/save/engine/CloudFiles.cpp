/*
 * Packs a save document into text that can travel, and sorts a set of such files back into
 * documents and older binary files. The decoded bytes tell which is which: what is gzipped is read
 * as JSON, the rest is kept as it is. One bad file voids the whole set.
 */
#include "save/engine/CloudFiles.h"

#include "engine/crypto/Encoding.h"
#include "engine/crypto/Gzip.h"
#include "framework/logging/ErrorReporting.h"

#include <algorithm>

namespace game {

std::string Compress(const VGSyncObject& document) {
    return engine::ToBase64(engine::Gzip(document.ToString()));
}

std::string TimeOfSave(const VGSyncObject& document) {
    const SyncValue* time = document.Find(VGSyncObject::TimestampKey);
    return time ? time->ToText() : "-1";
}

static constexpr std::size_t k_mostFiles = 2000, k_largestFile = 16 << 20, k_largestSave = 64 << 20;

// A name becomes a key of the store, and may become a file's.
static void RequireFileName(const std::string& name) {
    // Taken as unsigned, so that bytes above 127, as in UTF-8 names, don't count as negative and
    // fail.
    const auto isPlain = [](unsigned char c) { return c >= ' ' && c != '/' && c != '\\' && c != 127; };
    if (name.empty() || name.size() > 100 || name.front() == '.' || !std::ranges::all_of(name, isPlain))
        throw SaveError("no save has such a name");
}

std::optional<CloudSaveSplitData> SplitMigratedData(const CloudFiles& files) {
    CloudSaveSplitData split;
    std::size_t size = 0;
    std::string current;
    try {
        if (files.Size() > k_mostFiles) throw SaveError("there are too many files");
        for (const auto& [file, payload] : files) {
            // Set before the checks, so that the report names the file that failed.
            current = file;
            RequireFileName(file);
            // An empty file is no error; it just appears in neither map.
            if (payload.empty()) continue;
            std::string bytes = engine::FromBase64(payload);
            const bool isDocument = engine::IsGzip(bytes);
            // The limit goes along because the total is only checked once the bytes are unpacked.
            if (isDocument) bytes = engine::Gunzip(bytes, k_largestFile);
            size += bytes.size();
            if (size > k_largestSave) throw SaveError("all together is too large");
            if (isDocument)
                split.dataSyncObject[file] = VGSyncObject::FromJson(bytes);
            else
                split.dataBinary[file] = std::move(bytes);
        }
        return split;
    } catch (const engine::Error& error) {
        ErrorReporting::RecordException("InvalidCloudDataFormat", "Failed to deserialize",
                                        {{"filename", current}, {"problem", error.what()}});
        return std::nullopt;
    }
}

} // namespace game
