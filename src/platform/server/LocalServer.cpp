#include "platform/server/LocalServer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/store/Files.h"
#include "platform/Deployment.h"
#include "platform/server/Accounts.h"
#include "platform/server/ServerRequest.h"
#include "platform/server/ServerSession.h"

#include <chrono>
#include <condition_variable>
#include <ctime>
#include <mutex>

using namespace engine;

namespace platform {

// Answers to numbered calls, for ten minutes: a call that is repeated after a cut is answered from here.
static const ServerTables s_doorTables("door", {R"(
CREATE TABLE answered_calls (
    device INTEGER NOT NULL REFERENCES devices (id) ON DELETE CASCADE,
    number TEXT    NOT NULL,
    status INTEGER NOT NULL,
    body   TEXT    NOT NULL,
    ends   INTEGER NOT NULL,
    PRIMARY KEY (device, number)
) STRICT, WITHOUT ROWID)"});

namespace {

// So many at once, and then so many a second.
class RateLimit {
public:
    RateLimit(double atOnce, double perSecond) : m_atOnce(atOnce), m_perSecond(perSecond) {}

    bool Admits(const std::string& who) {
        const auto now = std::chrono::steady_clock::now();
        const auto [place, isNew] = m_left.try_emplace(who, Left{m_atOnce, now});
        Left& left = place->second;
        left.count = std::min(m_atOnce, left.count + std::chrono::duration<double>(now - left.since).count() *
                                                         m_perSecond);
        left.since = now;
        if (left.count < 1) return false;
        --left.count;
        return true;
    }

private:
    struct Left {
        double count;
        std::chrono::steady_clock::time_point since;
    };
    double m_atOnce, m_perSecond;
    std::map<std::string, Left> m_left;
};

class Door {
public:
    explicit Door(const Files::Path& folder) : m_data((folder / "server.db").string()) {}

    HttpReply Answer(const HttpCall& http) {
        const auto started = std::chrono::steady_clock::now();
        const std::string path = http.path.substr(0, http.path.find('?'));
        const std::lock_guard lock(m_mutex);
        if (m_calls.size() < kMostCallsToNote) m_calls.push_back(http.method + " " + path);
        const LocalServer::Fault fault = TakeFault(path);
        HttpReply reply = fault.says ? *fault.says : Ask(http, path);
        if (fault.twice) reply = Ask(http, path);
        reply.delay = fault.delay;
        reply.mostBytes = fault.cutAfter;
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - started;
        const ServerRequest* known = ServerRequest::Find(http.method, path);
        Log::Info("Server: " + (known ? known->path : "unknown") + " " + // the rest may name a player
                  std::to_string(reply.status) + " " + std::to_string(int(time.count())) + " ms");
        return reply;
    }

    void Expect(const std::string& pathStart, LocalServer::Fault fault) {
        const std::lock_guard lock(m_mutex);
        m_faults[pathStart] = std::move(fault);
    }
    void MoveClock(std::int64_t seconds) {
        const std::lock_guard lock(m_mutex);
        m_clockOffset += seconds;
    }
    std::vector<std::string> Calls() {
        const std::lock_guard lock(m_mutex);
        return m_calls;
    }

private:
    static constexpr std::size_t kMostCallsToNote = 1000; // a server may run for years

    LocalServer::Fault TakeFault(const std::string& path) {
        for (auto place = m_faults.begin(); place != m_faults.end(); ++place) {
            if (!path.starts_with(place->first)) continue;
            const LocalServer::Fault fault = place->second;
            if (--place->second.times == 0) m_faults.erase(place);
            return fault;
        }
        return {};
    }

    HttpReply Ask(const HttpCall& http, const std::string& path) {
        const ServerRequest* request = ServerRequest::Find(http.method, path);
        if (!request) return ServerReply(404, Json::object());
        ServerCall call{
            .http = http, .path = path, .now = Clock::UnixSeconds() + m_clockOffset, .data = m_data};
        if (!Read(http, call)) return ServerReply(400, Json::object());
        return m_data.InOneStep([&] { return AskInOneStep(*request, call); });
    }

    HttpReply AskInOneStep(const ServerRequest& request, ServerCall& call) {
        const Accounts::Asker asker = Accounts::BySession(m_data, call.http.headers.GetOr("x-session", ""));
        call.player = asker.player, call.device = asker.device;
        if (!request.rules.isPublic && !call.player) return ServerReply(401, Json::object());
        const std::string device = call.device ? std::to_string(call.device) : call.http.caller;
        if (!request.rules.isUnlimited && !m_general.Admits(device)) return ServerReply(429, Json::object());
        if (request.rules.perHour) {
            const auto limit =
                m_hourly.try_emplace(request.path, request.rules.perHour, request.rules.perHour / 3600.0);
            if (!limit.first->second.Admits(device)) return ServerReply(429, Json::object());
        }
        const std::string number = call.http.headers.GetOr("x-call", "");
        if (!request.rules.changes || number.empty() || !call.device) return request.answer(call);
        return AnswerOnce(request, call, number);
    }

    HttpReply AnswerOnce(const ServerRequest& request, ServerCall& call, const std::string& number) {
        constexpr std::int64_t kSecondsToRemember = 600;
        const std::int64_t now = std::time(nullptr);
        m_data.Write("DELETE FROM answered_calls WHERE ends < ?", now);
        const auto known = m_data.Read(
            "SELECT status, body FROM answered_calls WHERE device = ? AND number = ?", call.device, number);
        if (!known.empty()) return {int(known[0][0].As<std::int64_t>()), known[0][1].As<std::string>()};
        HttpReply reply = request.answer(call);
        m_data.Write("INSERT INTO answered_calls VALUES (?, ?, ?, ?, ?)", call.device, number,
                     std::int64_t(reply.status), reply.body, now + kSecondsToRemember);
        return reply;
    }

    static bool Read(const HttpCall& http, ServerCall& call) {
        if (const std::size_t mark = http.path.find('?'); mark != std::string::npos)
            for (const std::string& pair : Split(http.path.substr(mark + 1), '&')) {
                const std::size_t equals = std::min(pair.find('='), pair.size());
                call.query[UnescapeUrl(pair.substr(0, equals))] =
                    UnescapeUrl(pair.substr(std::min(equals + 1, pair.size())));
            }
        if (http.body.empty()) return true;
        try {
            call.body = ParseJson(http.body);
        } catch (const JsonError&) {
            return false;
        }
        return true;
    }

    std::recursive_mutex m_mutex; // one request at a time
    ServerDatabase m_data;
    std::int64_t m_clockOffset = 0;
    std::map<std::string, LocalServer::Fault> m_faults;
    std::vector<std::string> m_calls;
    RateLimit m_general{100, 20};
    std::map<std::string, RateLimit> m_hourly;
};

// Opened by the first request, on the server's own thread: the game's first picture doesn't wait for it.
// Never destroyed, for a request may still be at work when the program ends.
Door& TheDoor() {
    static Door& s_door = *new Door(Files::DataFolder());
    return s_door;
}

std::size_t MostBytesOf(const HttpCall& head) {
    const ServerRequest* request = ServerRequest::Find(head.method, head.path.substr(0, head.path.find('?')));
    return request ? request->rules.mostBytes : 0;
}

HttpServer::Options OptionsFor(int port, bool isOpenToNetwork) {
    return {.port = port, .isOpenToNetwork = isOpenToNetwork, .mostBytes = MostBytesOf};
}

std::string FindOrStart() {
    std::string address = DeploymentSetting("SERVER");
    if (address == "none") return "";
    if (address.empty()) {
        Files::DataFolder(), Files::ContentFolder(); // found on this thread
        static const HttpServer server([](const HttpCall& call) { return TheDoor().Answer(call); },
                                       OptionsFor(0, false));
        address = server.Address();
    }
    while (address.ends_with('/')) address.pop_back();
    SetWebRoute(address + "/", ServerSession::Send);
    return address;
}

} // namespace

namespace LocalServer {

std::string Address() {
    static const std::string address = FindOrStart();
    return address;
}

std::string AddressOf(const std::string& service, const std::string& path) {
    const std::string own = DeploymentSetting(service + "_URL");
    if (!own.empty()) return own;
    const std::string address = Address();
    return address.empty() ? "" : address + path;
}

bool IsOwn() {
    return DeploymentSetting("SERVER").empty();
}

static std::string NameOfThisComputer() {
    char name[256] = "";
    return gethostname(name, sizeof name - 1) == 0 && *name ? name : "localhost";
}
std::string AddressForOthers() {
    if (IsOwn()) return "";
    std::string address = Address();
    for (const char* here : {"//localhost", "//127.0.0.1"})
        address = ReplaceAll(std::move(address), here, "//" + NameOfThisComputer());
    return address;
}

void Serve(int port, bool isOpenToNetwork) {
    TheDoor(); // complains now when its file can't be used
    const HttpServer server([](const HttpCall& call) { return TheDoor().Answer(call); },
                            OptionsFor(port, isOpenToNetwork));
    Log::Info("Games find this server with HALCYRA_SERVER=http://" +
              (isOpenToNetwork ? NameOfThisComputer() : "127.0.0.1") + ":" +
              std::to_string(server.Port()));
    while (true) std::this_thread::sleep_for(std::chrono::hours(1));
}

void Next(const std::string& pathStart, Fault fault) {
    TheDoor().Expect(pathStart, std::move(fault));
}
void MoveClock(std::int64_t seconds) {
    TheDoor().MoveClock(seconds);
}
std::vector<std::string> Calls() {
    return TheDoor().Calls();
}

} // namespace LocalServer
} // namespace platform
