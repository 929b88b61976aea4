#pragma once

#include "engine/base/TextFormat.h"

#include <string>
#include <vector>

namespace engine {
class DateTime;
}

namespace game {

// The texts of content/texts/*.csv: a column of terms, then one column for each language under its code,
// English ("en") first. A text that isn't translated yet shows in English.
class Localization {
public:
    // The term itself when there is none such.
    static std::string Translate(const std::string& term);
    // With values for its places: "{0} of {1}".
    template <class... Values>
        requires(sizeof...(Values) > 0)
    static std::string Translate(const std::string& term, const Values&... values) {
        return engine::FormatText(Translate(term), values...);
    }
    static bool Exists(const std::string& term);
    // As the language writes them, for the screen only: what is sent or saved stays invariant.
    static std::string Number(std::int64_t number);        // "1,234"
    static std::string Date(const engine::DateTime& date); // "21/12/2026"
    // For names in data; "KEY NOT FOUND", and an error in the log, when there is none.
    static std::string GetEnglish(const std::string& term);

    static const std::vector<std::string>& LanguageCodes();
    // The player's choice, else the system's language if it is known, else English.
    static const std::string& CurrentLanguageCode();
    static void SetCurrentLanguageCode(const std::string& code); // remembered; unknown ones are ignored
};

} // namespace game
