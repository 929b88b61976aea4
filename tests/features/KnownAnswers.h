/*
 * Fills in shipped JSON answers and writes them as experiments.json into the data folder. Round
 * and day marks are replaced in the text before it is parsed, then the caller may change the
 * variables, and each experiment is stored under its own id. Call it before the game starts up.
 */
#pragma once

#include "engine/base/Clock.h"
#include "engine/base/Text.h"
#include "engine/json/PlainText.h"
#include "engine/store/Files.h"
#include "save/records/SaveData_Experiment.h"

#include <filesystem>

namespace game {

// What the game kept from the server's shipped answers, so that it starts with them, without a server. Rounds
// begin with the test, and events are announced no more.
inline void KnowAnswers(const std::filesystem::path& dataFolder, const std::vector<std::string>& files,
                        const std::function<void(engine::Json&)>& change = {}) {
    // An hour ago, so that what begins on day 0 is already running.
    const std::int64_t start = engine::Clock::UtcNow().UnixSeconds() - 3600;
    Experiments known;
    for (const std::string& name : files) {
        const auto path = engine::Files::ContentFolder() / "server" / (name + ".json");
        std::string text = engine::ReplaceAll(engine::JsonText(engine::ReadJsonFile(path)), "{round}", "7");
        // The quotes belong to the mark: "+2d" becomes the bare number start + 172800, and "+1d"
        // can't match inside "+14d".
        for (int day = 0; day <= 28; ++day)
            text = engine::ReplaceAll(text, "\"+" + std::to_string(day) + "d\"",
                                      std::to_string(start + day * 86400));
        engine::Json file = engine::ParseJson(text);
        const engine::Json::json_pointer announced("/variables/data/TeaserStartDateTimestamp"),
            begins("/variables/data/StartDateTimestamp");
        if (file.contains(announced)) file[begins] = file[announced];
        if (change) change(file["variables"]);
        const std::string id = file["experiment"];
        SaveData_Experiment& experiment = known[id];
        experiment.Id = id;
        experiment.Variant = "main";
        for (const auto& [variable, value] : file["variables"].items())
            experiment.Variables.Set(variable, engine::PlainText(value));
    }
    engine::Files::Write(dataFolder / "experiments.json", engine::JsonText(engine::ToJson(known)));
}

} // namespace game
