/*
 * Converts SocialUserMetadata from and to JSON; metadata that doesn't fit becomes an empty record,
 * and the caller gets no JsonError.
 */
#include "features/social/session/SocialRecords.h"

#include "engine/base/Log.h"
#include "engine/json/JsonMapping.h"

namespace game {

void ReadJson(const engine::Json& json, SocialUserMetadata& metadata) {
    SocialUserMetadata read;
    try {
        engine::detail::ReadJsonRecord(json, read, {});
        metadata = std::move(read);
    } catch (const engine::JsonError&) {
        engine::Log::Error("[Nakama] failed to parse UserMetadata: " + engine::JsonText(json));
        metadata = {};
    }
}

void WriteJson(engine::Json& json, const SocialUserMetadata& metadata) {
    // Whatever the json held before is dropped, so that only the record's own keys travel.
    json = engine::Json::object();
    engine::VisitFields(metadata,
                        [&](const char* key, const auto& field) { json[key] = engine::ToJson(field); });
}

} // namespace game
