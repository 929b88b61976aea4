/*
 * Runs an HTTP server whose calls all end in one shared Door, either beside the game or for other
 * machines. Each call is noted, may meet a planned fault, and then passes Ask: the request is
 * looked up, the asker found by session, the limits checked, the query and body parsed, and only
 * then the answer made, mostly within one step of the database. A ServerRefusal thrown on that way
 * becomes a bare status. Locks are taken in the order turn, data, m_mutex, and nothing reads the
 * data while it holds m_mutex.
 */
#include "platform/server/LocalServer.h"

#include "engine/base/Clock.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/store/Files.h"
#include "platform/Deployment.h"
#include "platform/server/Accounts.h"
#include "platform/server/RateLimit.h"
#include "platform/server/ServerRequest.h"
#include "platform/server/ServerSession.h"

#include <array>
#include <atomic>
#include <chrono>
#include <ctime>
#include <malloc.h>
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

class Door {
public:
    Door(const Files::Path& folder, bool isForOthers)
        : m_data((folder / "server.db").string(),
                 isForOthers ? ServerDatabase::WhenDamaged::Stop : ServerDatabase::WhenDamaged::BeginAnew),
          m_isForOthers(isForOthers) {}

    HttpReply Answer(const HttpCall& http) {
        const auto started = std::chrono::steady_clock::now();
        // Without a '?' find gives npos, and substr keeps the whole path; "/device?x=1" becomes
        // "/device".
        const std::string path = http.path.substr(0, http.path.find('?'));
        const LocalServer::Fault fault = NoteCall(http.method, path);
        HttpReply reply = fault.says ? *fault.says : Ask(http, path);
        // The first reply is dropped and the second sent. A call that carries an "x-call" number
        // thus meets its own remembered answer, as after a real repeat.
        if (fault.twice) reply = Ask(http, path);
        reply.delay = fault.delay;
        reply.mostBytes = fault.cutAfter;
        const std::chrono::duration<double, std::milli> time = std::chrono::steady_clock::now() - started;
        // The time is that of the work alone: a fault's delay is only handed on in the reply and
        // not waited for here.
        Tell(ServerRequest::Find(http.method, path), reply.status, int(time.count()));
        return reply;
    }

    // Large bodies only of those who are known.
    std::size_t MostBytesOf(const HttpCall& head) {
        constexpr std::size_t k_mostOfAnybody = 64 << 10;
        const ServerRequest* request =
            ServerRequest::Find(head.method, head.path.substr(0, head.path.find('?')));
        if (!request) return 0;
        // The session is looked up only when the request's own limit is above 64 KiB, so small
        // requests cost no read of the data here. A request that allows 1 MiB grants it to a known
        // player and 65536 bytes to anybody else.
        const bool mayBeLarge = request->rules.mostBytes <= k_mostOfAnybody || AskerOf(head).player;
        return mayBeLarge ? request->rules.mostBytes : k_mostOfAnybody;
    }

    void Expect(const std::string& pathStart, LocalServer::Fault fault) {
        const std::lock_guard lock(m_mutex);
        // A fault already waiting for the same start is replaced, together with the times it had
        // left.
        m_faults[pathStart] = std::move(fault);
    }
    void MoveClock(std::int64_t seconds) { m_clockOffset += seconds; }
    std::vector<std::string> Calls() {
        const std::lock_guard lock(m_mutex);
        return m_calls;
    }

private:
    static constexpr std::size_t k_mostCallsToNote = 1000; // a server may run for years

    // Gives the fault for this call, or one that changes nothing. The map is sorted, so of two
    // starts that both fit, the shorter is found first: "/den" goes before "/den/join".
    LocalServer::Fault NoteCall(const std::string& method, const std::string& path) {
        const std::lock_guard lock(m_mutex);
        if (m_calls.size() < k_mostCallsToNote) m_calls.push_back(method + " " + path);
        for (auto place = m_faults.begin(); place != m_faults.end(); ++place) {
            if (!path.starts_with(place->first)) continue;
            // Copied before the erase, which would leave a reference dangling. The return right
            // after it also keeps the loop from stepping on an erased place.
            const LocalServer::Fault fault = place->second;
            if (--place->second.times == 0) m_faults.erase(place);
            return fault;
        }
        return {};
    }

    // Refusals come as fast as somebody asks, so only some of them are told. Statistics that arrived well
    // would bury all else.
    void Tell(const ServerRequest* request, int status, int milliseconds) {
        if (status < 400 && request && request->path == "/analytics/") return;
        // Only 4xx answers count as refusals; a 5xx is told each time.
        const bool isRefused = status >= 400 && status < 500;
        std::string untold;
        {
            const std::lock_guard lock(m_mutex);
            // The one key "" makes all refusals share a single allowance, whoever caused them. The
            // next line that is told, of whatever status, carries the number left out and sets it
            // back to zero.
            if (isRefused && !m_toldRefusals.Admits("")) return void(++m_numUntold);
            if (m_numUntold) untold = " (and " + std::to_string(std::exchange(m_numUntold, 0)) + " refused)";
        }
        Log::Info("Server: " + (request ? request->path : "unknown") + " " + // the rest may name a player
                  std::to_string(status) + " " + std::to_string(milliseconds) + " ms" + untold);
    }

    // The data are locked only where they are needed: neither reading a large body nor whoever has no
    // business here keeps others waiting.
    HttpReply Ask(const HttpCall& http, const std::string& path) {
        // The order matters: Admit needs the player and device that KnowAsker finds, and Read
        // comes after it so that nobody who is turned away has his body parsed. A refusal thrown
        // inside the database step is caught here as well.
        const ServerRequest* request = ServerRequest::Find(http.method, path);
        if (!request) return ServerReply(404, Json::object());
        ServerCall call{
            .http = http, .path = path, .now = Clock::UnixSeconds() + m_clockOffset, .data = m_data};
        try {
            KnowAsker(call);
            Admit(*request, call);
            Read(http, call);
            if (request->rules.prepare) request->rules.prepare(call);
            // Such a request gets no turn, no second look at the asker, no charge for its time and
            // no remembered answer; its answer function runs outside the shared step.
            if (request->rules.hasOwnSteps) return request->answer(call);
            // Of one address only one waits for the data: however many it sends, others come in between.
            const std::lock_guard turn(m_turns[std::hash<std::string>()(http.caller) % m_turns.size()]);
            return m_data.InOneStep([&] { return AskInOneStep(*request, call); });
        } catch (const ServerRefusal& refusal) {
            return ServerReply(refusal.status, Json::object());
        }
    }

    Accounts::Asker AskerOf(const HttpCall& http) {
        const std::string session = http.headers.GetOr("x-session", "");
        return session.empty() ? Accounts::Asker() : Accounts::BySession(m_data, session);
    }
    void KnowAsker(ServerCall& call) {
        const Accounts::Asker asker = AskerOf(call.http);
        call.player = asker.player, call.device = asker.device;
    }

    // Devices cost nothing, so what they may do is also counted by address, for a household of them.
    void Admit(const ServerRequest& request, const ServerCall& call) {
        // Checked before the limits, so calls without a player use up nobody's allowance.
        if (!request.rules.isPublic && !call.player) throw ServerRefusal{401};
        const std::lock_guard lock(m_mutex);
        // Without a device the address serves as the key, so callers who aren't known yet share
        // one allowance per address.
        const std::string caller = call.http.caller,
                          device = call.device ? std::to_string(call.device) : caller;
        const auto admits = [&](RateLimit& ofDevice, RateLimit& ofAddress) {
            // The address is asked only after the device was admitted. Calls from this machine
            // skip the address, but the hourly limit of their device still holds.
            return ofDevice.Admits(device) && (call.IsFromThisMachine() || ofAddress.Admits(caller));
        };
        if (!request.rules.isUnlimited && !call.IsFromThisMachine() && !admits(m_general, m_generalOfAddress))
            throw ServerRefusal{429};
        if (const int most = request.rules.perHour) {
            // Made at the first call and kept by path, so requests of different methods at one
            // path share it. With 30 per hour a device has 30 and its address 300.
            HourlyLimits& limits = m_hourly.try_emplace(request.path, most).first->second;
            if (!admits(limits.ofDevice, limits.ofAddress)) throw ServerRefusal{429};
        }
    }

    // While one is answered, others wait. So nobody takes more than a part of the time, whatever he asks for.
    class Busy {
    public:
        // Asks with a cost of 0, since the real cost is known only at the end. m_before is set
        // before this body runs. When the constructor throws, the destructor doesn't run, and the
        // refused call is charged nothing.
        Busy(Door& door, const ServerCall& call) : m_door(door), m_call(call) {
            const std::lock_guard lock(m_door.m_mutex);
            if (!call.IsFromThisMachine() && !m_door.m_secondsOfAddress.Admits(call.http.caller, 0))
                throw ServerRefusal{429};
        }
        ~Busy() {
            // Runs also when the answer throws, so failed work is paid for too. It has to happen
            // on the thread that made the object, because the clock counts that thread alone.
            const double seconds = SecondsOfWork() - m_before;
            const std::lock_guard lock(m_door.m_mutex);
            m_door.m_secondsOfAddress.Charge(m_call.http.caller, seconds);
        }

    private:
        // Of this thread: nobody pays for what else keeps the machine busy.
        static double SecondsOfWork() {
            timespec time{};
            clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
            return double(time.tv_sec) + double(time.tv_nsec) / 1e9;
        }

        Door& m_door;
        const ServerCall& m_call;
        const double m_before = SecondsOfWork();
    };

    HttpReply AskInOneStep(const ServerRequest& request, ServerCall& call) {
        KnowAsker(call); // meanwhile another request may have changed whose device it is
        if (!request.rules.isPublic && !call.player) throw ServerRefusal{401};
        // Needs its name: an unnamed object would end on this line and measure nothing.
        const Busy busy(*this, call);
        if (call.player) Accounts::NoteSeen(call);
        if (m_isForOthers) Accounts::ForgetOldPlayers(call);
        const std::string number = call.http.headers.GetOr("x-call", "");
        // Numbers are kept per device, so without a device there is nothing to remember an answer
        // by.
        if (!request.rules.changes || number.empty() || !call.device) return request.answer(call);
        return AnswerOnce(request, call, number);
    }

    // The answer and its record are made in the same database step, so a repeat that comes
    // meanwhile waits and then finds the record. If the answer throws, nothing is recorded and a
    // repeat is tried afresh. Only status and body are remembered.
    HttpReply AnswerOnce(const ServerRequest& request, ServerCall& call, const std::string& number) {
        constexpr std::int64_t k_secondsToRemember = 600;
        constexpr std::size_t k_longestNumber = 64;
        if (number.size() > k_longestNumber) throw ServerRefusal{400};
        // The real time, not call.now: MoveClock doesn't make remembered answers end. One given at
        // 1000 has ends 1600, still counts at 1600 and is deleted from 1601 on.
        const std::int64_t now = std::time(nullptr);
        m_data.Write("DELETE FROM answered_calls WHERE ends < ?", now);
        const auto known = m_data.Read(
            "SELECT status, body FROM answered_calls WHERE device = ? AND number = ?", call.device, number);
        if (!known.empty()) return {int(known[0][0].As<std::int64_t>()), known[0][1].As<std::string>()};
        HttpReply reply = request.answer(call);
        m_data.Write("INSERT INTO answered_calls VALUES (?, ?, ?, ?, ?)", call.device, number,
                     std::int64_t(reply.status), reply.body, now + k_secondsToRemember);
        return reply;
    }

    static void Read(const HttpCall& http, ServerCall& call) {
        if (const std::size_t mark = http.path.find('?'); mark != std::string::npos)
            for (const std::string& pair : Split(http.path.substr(mark + 1), '&')) {
                // Split before unescaping, so an escaped '&' or '=' stays part of its value.
                // "a=b=c" gives a the value "b=c"; "a" alone has equals at its end, and both min
                // calls keep substr in range for an empty value.
                const std::size_t equals = std::min(pair.find('='), pair.size());
                call.query[UnescapeUrl(pair.substr(0, equals))] =
                    UnescapeUrl(pair.substr(std::min(equals + 1, pair.size())));
            }
        const std::string* kind = http.headers.Find("content-type");
        if (http.body.empty() || (kind && kind->starts_with("multipart/"))) return; // files aren't JSON
        try {
            call.body = ParseJson(http.body, "text", k_mostServedValues);
        } catch (const JsonError&) {
            throw ServerRefusal{400};
        }
    }

    struct HourlyLimits {
        explicit HourlyLimits(int most)
            : ofDevice(RateLimit::PerHour(most)), ofAddress(RateLimit::PerHour(k_household * most)) {}
        RateLimit ofDevice, ofAddress;
    };
    static constexpr double k_household = 10;

    ServerDatabase m_data;
    const bool m_isForOthers; // not one game's own
    // Atomic because Ask reads it without taking m_mutex.
    std::atomic<std::int64_t> m_clockOffset = 0;
    // An address picks its mutex by hash. Two addresses may fall on the same one; then they merely
    // wait for each other.
    std::array<std::mutex, 256> m_turns;

    std::mutex m_mutex; // for what follows
    std::map<std::string, LocalServer::Fault> m_faults;
    std::vector<std::string> m_calls;
    RateLimit m_general{100, 20}, m_generalOfAddress{100 * k_household, 20 * k_household};
    std::map<std::string, HourlyLimits> m_hourly;
    RateLimit m_secondsOfAddress{1, 0.25};
    RateLimit m_toldRefusals{10, 0.1};
    int m_numUntold = 0;
};

// Opened by the first request, on the server's own thread: the game's first picture doesn't wait for it.
// Never destroyed, for a request may still be at work when the program ends.
Door& TheDoor(bool isForOthers = false) {
    // The argument counts only in the very first call; later ones get the same Door whatever they
    // pass. Threads that come at once wait until it is built.
    static Door& s_door = *new Door(Files::DataFolder(), isForOthers);
    return s_door;
}

HttpServer::Options OptionsFor(int port, bool isOpenToNetwork) {
    return {.port = port, .isOpenToNetwork = isOpenToNetwork, .mostBytes = [](const HttpCall& head) {
                return TheDoor().MostBytesOf(head);
            }};
}

std::string FindOrStart() {
    std::string address = DeploymentSetting("SERVER");
    if (address == "none") return "";
    if (address.empty()) {
        Files::DataFolder(), Files::ContentFolder(); // found on this thread
        RandomBytes(1); // what begins before the server ends after it: its last answers still need ciphers
        // Port 0 lets the system choose a free one, so the address can be known only from the
        // running server.
        static const HttpServer server([](const HttpCall& call) { return TheDoor().Answer(call); },
                                       OptionsFor(0, false));
        address = server.Address();
    }
    while (address.ends_with('/')) address.pop_back();
    // The slashes at the end were cut, so callers can append "/device" without doubling one, and
    // the route gets exactly one.
    SetWebRoute(address + "/", ServerSession::Send);
    return address;
}

} // namespace

namespace LocalServer {

std::string Address() {
    // Settled once: later calls return the same text, and a server is started at most once.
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
    // "none" isn't empty, so a game without any server doesn't count as having its own.
    return DeploymentSetting("SERVER").empty();
}

static std::string NameOfThisComputer() {
    // Filled with zeros and one byte held back, so the name ends properly even if the system had
    // to cut it.
    char name[256] = "";
    return gethostname(name, sizeof name - 1) == 0 && *name ? name : "localhost";
}
std::string AddressForOthers() {
    // Asked before Address(), which would otherwise start the game's own server just to answer
    // this.
    if (IsOwn()) return "";
    std::string address = Address();
    for (const char* here : {"//localhost", "//127.0.0.1"})
        address = ReplaceAll(std::move(address), here, "//" + NameOfThisComputer());
    return address;
}

static Files::Path MarkOfServing() {
    return Files::DataFolder() / "serves_others";
}
bool HasServedOthers() {
    return Files::Exists(MarkOfServing());
}

void Serve(int port, bool isOpenToNetwork) {
    mallopt(M_MMAP_THRESHOLD, 1 << 20); // what large requests took is given back at once
    // Must come before anything else that reaches TheDoor, or the Door would be built as one
    // game's own and begin anew when its file is damaged.
    TheDoor(true);                      // complains now when its file can't be used
    // Written before calls are taken, so the folder is marked before others' data can arrive. Only
    // the file's existence counts.
    Files::WriteSafely(MarkOfServing(), "");
    const HttpServer server([](const HttpCall& call) { return TheDoor().Answer(call); },
                            OptionsFor(port, isOpenToNetwork));
    Log::Info("Games find this server with HALCYRA_SERVER=http://" +
              (isOpenToNetwork ? NameOfThisComputer() : "127.0.0.1") + ":" + std::to_string(server.Port()));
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
