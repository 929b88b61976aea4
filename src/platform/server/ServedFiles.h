#pragma once

#include "platform/server/ServerRequest.h"

#include <vector>

// The readable files in content/server, from which experiments, settings, events and offers are answered.
namespace platform::ServedFiles {

engine::Json Read(const std::string& name); // throws when it can't be read

// Whether what is known of a player meets all conditions of a "when".
bool IsFor(const engine::Json& conditions, const engine::Json& attributes);

struct Experiment {
    std::string file, id, variant; // the file's name, without its end
    engine::Json variables;
    bool onlyWhenNamed = false;
    std::int64_t ends = 0; // of its days in this round, Unix seconds
};
// All that this player may get now, by what is known of him; of the live events only one.
std::vector<Experiment> ExperimentsFor(ServerCall& call, const engine::Json& attributes);
// What the files whose names begin so serve now, whoever asks.
std::vector<Experiment> Running(const ServerCall& call, const std::string& nameStart);

} // namespace platform::ServedFiles
