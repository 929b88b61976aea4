#pragma once

#include "platform/server/ServerRequest.h"

// Players as others see them: a camp's name and picture, and how far its player has come.
namespace platform::Profiles {

bool Has(const ServerCall& call, std::int64_t player); // none before he chose a name
std::string NameOf(const ServerCall& call, std::int64_t player);

// {id, display_name, avatar_url, metadata}.
engine::Json Tell(const ServerCall& call, std::int64_t player);
// With the metadata as text, as the social backend's own calls tell them.
engine::Json TellPlainly(const ServerCall& call, std::int64_t player);

// Whom others know by this id; 0: nobody, or somebody who blocks whoever asks.
std::int64_t Find(const ServerCall& call, const std::string& socialId);

} // namespace platform::Profiles
