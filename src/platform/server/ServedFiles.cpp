/*
 * Turns JSON files in the content folder into what the game is served. A file is read through a
 * cache, checked against the days of its repeating round, and its placeholders are filled with
 * moments, dates and the server's address. ExperimentsFor also looks at the player: his attributes
 * must meet the file's conditions, and the live event he gets is stored in kept_events, so that
 * later calls give him the same one until it ends. Running leaves the player out and stores
 * nothing.
 */
#include "platform/server/ServedFiles.h"

#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"
#include "engine/store/Files.h"

#include <fmt/format.h>
#include <mutex>
#include <regex>

using namespace engine;

namespace platform::ServedFiles {
namespace {

// The event that a player was given, until it is over.
const ServerTables s_eventTables("events", {R"(
CREATE TABLE kept_events (
    player INTEGER PRIMARY KEY REFERENCES players (id) ON DELETE CASCADE,
    file   TEXT    NOT NULL,
    until  INTEGER NOT NULL
) STRICT)"});

constexpr std::int64_t k_day = 24 * 3600;

// What always runs begins anew every so many days.
struct Round {
    std::int64_t number, start, days; // start: Unix seconds

    // Rounds are counted from 1970, so nobody has to store when one began. With 7 days, day 20000
    // lies in round 2857, which began on day 19999. The start is made from the number, which must
    // therefore be declared first.
    Round(std::int64_t now, std::int64_t length)
        : number(now / k_day / length), start(number * length * k_day), days(length) {}
    // "3d" or "5h" from the start.
    std::int64_t At(std::int64_t count, char unit) const {
        return start + count * (unit == 'h' ? 3600 : k_day);
    }
};

std::string DateText(std::int64_t unixSeconds) {
    const DateTime at = DateTime::FromUnixSeconds(unixSeconds);
    return fmt::format("{}/{}/{} {:02}:{:02}", at.Month(), at.Day(), at.Year(), at.Hour(), at.Minute());
}

// A text that is nothing but a moment becomes a number: with a start of 86400, "+5h" gives 104400.
// Inside a longer text, "{+5h}" is written out as a date instead.
Json FillText(std::string text, const Round& round, const std::string& server) {
    // Never destroyed, like all that answers need: one may still be at work when the program ends.
    static const auto& s_moment = *new std::regex(R"(\+(\d{1,4})([dh]))");
    static const auto& s_inText = *new std::regex(R"(\{\+(\d{1,4})([dh])\})");
    std::smatch found;
    const auto moment = [&] { return round.At(std::stoll(found[1]), found[2].str()[0]); };
    if (text.starts_with('+') && std::regex_match(text, found, s_moment)) return moment();
    // Returned at once, so placeholders in such a path stay as they are.
    if (text.starts_with("pictures/")) return server + "/" + text;
    if (text.find('{') == std::string::npos) return text;
    // The new text is complete before it replaces the old one, into which the match points. A date
    // has no braces, so each pass leaves one placeholder fewer.
    while (std::regex_search(text, found, s_inText))
        text = found.prefix().str() + DateText(moment()) + found.suffix().str();
    text = ReplaceAll(text, "{round}", std::to_string(round.number));
    return ReplaceAll(text, "{server}", server);
}

// Goes down through objects and arrays and replaces texts where they lie; member names stay.
void Fill(Json& json, const Round& round, const std::string& server) {
    if (json.is_structured())
        for (Json& member : json) Fill(member, round, server);
    else if (json.is_string())
        json = FillText(json.get<std::string>(), round, server);
}

// A number is the least, a text must be equal, `true` means any.
bool Fits(const Json& condition, const Json* known) {
    if (!known || known->is_null()) return false;
    // An empty text or false counts as nothing known.
    if (condition.is_boolean()) return *known != Json("") && *known != Json(false);
    if (!condition.is_number()) return condition == *known;
    // A text such as "12" meets a condition of 10. What isn't a number counts as 0.
    const double value = known->is_number()   ? known->get<double>()
                         : known->is_string() ? ParseNumber<double>(known->get<std::string>()).value_or(0)
                                              : 0;
    return value >= condition.get<double>();
}

// None when it doesn't run today.
std::optional<Experiment> Make(const std::string& name, const Json& file, const ServerCall& call) {
    const auto ahead = std::int64_t(file.value("days_ahead", 0.) * k_day); // as if it had begun earlier
    // At least one day, because Round divides by it.
    Round round(call.now + ahead, std::max<std::int64_t>(1, file.value("round", 1)));
    const Json days = file.value("days", Json{0, round.days});
    const std::int64_t today = (call.now + ahead - round.start) / k_day;
    // The second day is the first one without it: [0, 3] runs on days 0, 1 and 2.
    if (today < days.at(0).get<int>() || today >= days.at(1).get<int>()) return std::nullopt;
    // The day was found on the clock that runs ahead, but moments are given on the real one. With
    // rounds of 7 days and 2 ahead, day 20000 counts as 20002, which is day 3 of the round from
    // 19999; the start becomes 19997.
    round.start -= ahead;
    Experiment made{.file = name,
                    .variant = file.value("variant", "main"),
                    .variables = file.value("variables", Json::object()),
                    .onlyWhenNamed = file.value("only_when_named", false),
                    .ends = round.At(days.at(1).get<int>(), 'd')};
    const std::string server = "http://" + call.http.headers.GetOr("host", "");
    made.id = FillText(file.at("experiment").get<std::string>(), round, server).get<std::string>();
    Fill(made.variables, round, server);
    return made;
}

bool IsEvent(const std::string& file) {
    return file.starts_with("hc_event_");
}

// A row that is over stays in the table but no longer counts.
std::string KeptEvent(ServerCall& call) {
    const auto kept =
        call.data.Read("SELECT file FROM kept_events WHERE player = ? AND until > ?", call.player, call.now);
    return kept.empty() ? "" : kept[0][0].As<std::string>();
}

} // namespace

// Each is read again when it has changed: whoever runs a server edits them while it serves.
Json Read(const std::string& name) {
    struct Known {
        std::filesystem::file_time_type changed;
        std::uintmax_t size;
        Json content;
    };
    static auto& s_mutex = *new std::mutex;
    static auto& s_known = *new std::map<std::string, Known>;
    const Files::Path path = Files::ContentFolder() / "server" / (name + ".json");
    std::error_code isMissing;
    // Taken before the file is read: if it changes in between, the old time is kept with the new
    // content, and the next call reads again.
    const auto changed = std::filesystem::last_write_time(path, isMissing);
    const std::uintmax_t size = std::filesystem::file_size(path, isMissing);
    const std::lock_guard lock(s_mutex);
    Known& known = s_known[path];
    // When reading throws, the entry stays as it was, so the next call tries again.
    if (known.content.is_null() || known.changed != changed || known.size != size)
        known = {changed, size, ReadJsonFile(path)};
    return known.content;
}

// Without conditions everybody fits.
bool IsFor(const Json& conditions, const Json& attributes) {
    for (const auto& [name, condition] : conditions.items()) {
        const auto known = attributes.find("request.custom." + name);
        if (!Fits(condition, known == attributes.end() ? nullptr : &*known)) return false;
    }
    return true;
}

// A file that somebody has damaged is told of and left out: the others go on.
template <class Use> static void ForEachFile(const std::string& nameStart, Use use) {
    for (const Files::Path& path : Files::List(Files::ContentFolder() / "server", nameStart, ".json")) {
        try {
            use(path.stem().string());
        } catch (const std::exception& error) {
            Log::Error(path.filename().string() + " isn't served: " + error.what());
        }
    }
}

std::vector<Experiment> ExperimentsFor(ServerCall& call, const Json& attributes) {
    std::vector<Experiment> all;
    const std::string keptEvent = KeptEvent(call);
    bool hasEvent = false;
    ForEachFile("", [&](const std::string& name) {
        const Json file = Read(name);
        if (!file.contains("experiment")) return;
        const bool isKept = name == keptEvent;
        // A kept event shuts out the others even on a day when it can't be served itself.
        if (IsEvent(name) && !isKept && (hasEvent || !keptEvent.empty())) return;
        // Conditions count only when an event is first given: a player who outgrows them keeps it.
        if (!isKept && !IsFor(file.value("when", Json::object()), attributes)) return;
        auto made = Make(name, file, call);
        if (!made) return;
        // Only now, so that an event that doesn't run today takes no other's place.
        hasEvent |= IsEvent(name);
        all.push_back(std::move(*made));
    });
    // Outside the loop, where a failed write would be taken for a damaged file.
    for (const Experiment& made : all)
        if (IsEvent(made.file))
            call.data.Write("INSERT OR REPLACE INTO kept_events VALUES (?, ?, ?)", call.player, made.file,
                            made.ends);
    return all;
}

// A file without "experiment" makes Make throw, so it is logged and left out.
std::vector<Experiment> Running(const ServerCall& call, const std::string& nameStart) {
    std::vector<Experiment> all;
    ForEachFile(nameStart, [&](const std::string& name) {
        if (auto made = Make(name, Read(name), call)) all.push_back(std::move(*made));
    });
    return all;
}

} // namespace platform::ServedFiles
