#include "engine/net/HttpServer.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

#include <algorithm>
#include <arpa/inet.h>
#include <chrono>
#include <cmath>
#include <cstring>
#include <map>
#include <poll.h>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr std::size_t k_mostHeaderBytes = 64 << 10, k_mostBodyBytes = 64 << 20;
constexpr std::size_t k_mostBytesOfOneCaller = 128 << 20; // that are on their way at the same time
constexpr int k_mostConnections = 256, k_mostOfOneCaller = 64;
constexpr int k_secondsForHead = 10, k_secondsForBody = 60, k_secondsForReply = 60;

struct Refused { // before it was heard to its end
    int status;
};
struct LineIsClosed {};

using HttpClock = std::chrono::steady_clock;
HttpClock::time_point In(int seconds) {
    return HttpClock::now() + std::chrono::seconds(seconds);
}

// False when that doesn't come before the end.
bool Awaits(int socket, short event, HttpClock::time_point end) {
    const auto left = std::chrono::duration_cast<std::chrono::milliseconds>(end - HttpClock::now());
    pollfd wanted{socket, event, 0};
    return left.count() > 0 && poll(&wanted, 1, int(left.count())) > 0;
}

// Reads until the text holds `size` bytes. False when the other side stops before, or is too slow.
bool Fill(std::string& text, std::size_t size, int socket, HttpClock::time_point end) {
    char buffer[1 << 14];
    while (text.size() < size) {
        if (!Awaits(socket, POLLIN, end)) return false;
        const ssize_t got = recv(socket, buffer, sizeof buffer, 0);
        if (got <= 0) return false;
        text.append(buffer, got);
    }
    return true;
}

// False when the other side leaves, or reads too slowly.
bool SendAll(int socket, std::string_view text, HttpClock::time_point end) {
    while (!text.empty()) {
        if (!Awaits(socket, POLLOUT, end)) return false;
        const ssize_t sent = send(socket, text.data(), text.size(), MSG_NOSIGNAL | MSG_DONTWAIT);
        if (sent < 0 && errno != EAGAIN) return false;
        if (sent > 0) text.remove_prefix(sent);
    }
    return true;
}

std::optional<HttpCall> ReadHead(std::string_view head) {
    HttpCall call;
    // What isn't printable could speak to the terminal that shows the log.
    const auto isPrintable = [](char letter) { return letter >= ' ' && letter <= '~'; };
    const std::vector<std::string> lines = Split(head, '\n');
    const std::string_view asked = std::string_view(lines[0]).substr(0, lines[0].find('\r'));
    if (!std::all_of(asked.begin(), asked.end(), isPrintable)) return std::nullopt;
    const std::vector<std::string> first = Split(lines[0], ' ');
    if (first.size() != 3) return std::nullopt;
    call.method = first[0];
    call.path = first[1];
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const std::string_view line = lines[i];
        if (const std::size_t colon = line.find(':'); colon != std::string_view::npos)
            call.headers.Set(ToLower(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1))));
    }
    return call;
}

std::string CallerOf(int socket) {
    sockaddr_in address{};
    socklen_t size = sizeof address;
    char text[INET_ADDRSTRLEN] = "";
    if (getpeername(socket, reinterpret_cast<sockaddr*>(&address), &size) == 0)
        inet_ntop(AF_INET, &address.sin_addr, text, sizeof text);
    return text;
}

} // namespace

HttpServer::HttpServer(Handler handler, Options options)
    : m_handler(std::move(handler)), m_options(std::move(options)) {
    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(m_options.port);
    address.sin_addr.s_addr = htonl(m_options.isOpenToNetwork ? INADDR_ANY : INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const general = reinterpret_cast<sockaddr*>(&address);
    if (bind(m_socket, general, size) != 0 || listen(m_socket, SOMAXCONN) != 0 ||
        getsockname(m_socket, general, &size) != 0) {
        const std::string problem = std::strerror(errno);
        close(m_socket);
        throw InvalidOperation("No server on port " + std::to_string(m_options.port) + ": " + problem);
    }
    m_port = ntohs(address.sin_port);
    m_thread = std::thread(&HttpServer::Accept, this);
}

HttpServer::~HttpServer() {
    shutdown(m_socket, SHUT_RDWR);
    m_thread.join();
    close(m_socket);
    {
        const std::lock_guard lock(m_mutex);
        for (const Connection& connection : m_connections) shutdown(connection.socket, SHUT_RDWR);
    }
    for (Connection& connection : m_connections) connection.thread.join();
}

void HttpServer::Accept() {
    while (true) {
        const int socket = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC);
        const bool isEnding = socket < 0 && errno == EINVAL;
        if (isEnding) return;
        CloseFinished();
        if (socket < 0) { // that connection has failed, or there are too many files: others will come
            std::this_thread::sleep_for(std::chrono::milliseconds(10));
            continue;
        }
        const std::string caller = CallerOf(socket);
        const std::lock_guard lock(m_mutex);
        if (!HasRoomFor(caller)) {
            close(socket);
            continue;
        }
        Connection& connection = m_connections.emplace_back(Connection{socket, caller});
        try {
            connection.thread = std::thread([this, &connection] { Serve(connection); });
        } catch (const std::system_error&) { // too many threads
            m_connections.pop_back();
            close(socket);
        }
    }
}

void HttpServer::CloseFinished() {
    const std::lock_guard lock(m_mutex);
    m_connections.remove_if([](Connection& connection) {
        if (connection.stage != Stage::Done) return false;
        connection.thread.join();
        return true;
    });
}

// Where too many are open, one is dismissed that keeps the server waiting: else slowness, which costs a
// caller nothing, would keep others out. It is one of whoever has most of them.
bool HttpServer::HasRoomFor(const std::string& caller) {
    int numOpen = 0, numHis = 0;
    std::map<std::string, std::vector<Connection*>> slow; // by caller, the oldest first
    for (Connection& one : m_connections) {
        if (one.stage >= Stage::Dismissed) continue;
        ++numOpen;
        numHis += one.caller == caller;
        if (one.stage != Stage::IsHandled) slow[one.caller].push_back(&one);
    }
    const bool hasTooMany = numHis >= k_mostOfOneCaller;
    if (!hasTooMany && numOpen < k_mostConnections) return true;
    if (hasTooMany) std::erase_if(slow, [&](const auto& his) { return his.first != caller; });
    if (slow.empty()) return false;
    const auto& most =
        std::ranges::max_element(slow, {}, [](const auto& his) { return his.second.size(); })->second;
    Connection& dismissed = **std::ranges::min_element(most, {}, &Connection::stage);
    dismissed.stage = Stage::Dismissed;
    shutdown(dismissed.socket, SHUT_RDWR); // which its thread notices
    return true;
}

// Throws when it was dismissed, or when its caller has too much on its way: memory is everybody's.
void HttpServer::GoOn(Connection& connection, Stage stage, std::size_t numBytes) {
    const std::lock_guard lock(m_mutex);
    if (connection.stage == Stage::Dismissed) throw LineIsClosed();
    connection.stage = stage;
    connection.numBytes = 0;
    std::size_t sum = numBytes;
    for (const Connection& one : m_connections)
        if (one.caller == connection.caller) sum += one.numBytes;
    if (sum > std::max(k_mostBytesOfOneCaller, numBytes)) throw Refused{503};
    connection.numBytes = numBytes;
}

std::optional<HttpCall> HttpServer::Receive(Connection& connection) {
    constexpr std::string_view k_headEnd = "\r\n\r\n";
    const int socket = connection.socket;
    const HttpClock::time_point headDue = In(k_secondsForHead);
    std::string text;
    std::size_t end;
    while ((end = text.find(k_headEnd)) == std::string::npos)
        if (text.size() > k_mostHeaderBytes || !Fill(text, text.size() + 1, socket, headDue))
            return std::nullopt;

    auto call = ReadHead(std::string_view(text).substr(0, end));
    if (!call) return std::nullopt;
    call->caller = connection.caller;
    const auto size = ParseNumber<std::uint64_t>(call->headers.GetOr("content-length", "0"));
    if (!size) return std::nullopt;
    if (*size > (m_options.mostBytes ? m_options.mostBytes(*call) : k_mostBodyBytes)) throw Refused{413};
    GoOn(connection, Stage::SendsBody, *size);
    call->body.reserve(*size);
    call->body = std::string_view(text).substr(end + k_headEnd.size());
    if (!Fill(call->body, *size, socket, In(k_secondsForBody))) return std::nullopt;
    GoOn(connection, Stage::IsHandled, *size);
    return call;
}

HttpReply HttpServer::Reply(const HttpCall& call) const {
    try {
        return m_handler(call);
    } catch (const std::exception& error) {
        Log::Exception(error, "answering " + call.method + " " + call.path.substr(0, call.path.find('?')));
        return {503, "{}"};
    }
}

static void SendMore(int socket, const HttpReply& reply) {
    constexpr int k_millisecondsBetween = 100;
    pollfd leaving{socket, POLLRDHUP, 0};
    try {
        while (poll(&leaving, 1, k_millisecondsBetween) == 0) {
            const std::optional<std::string> part = reply.more();
            if (!part || !SendAll(socket, *part, In(k_secondsForReply))) return;
        }
    } catch (const std::exception& error) {
        Log::Exception(error, "in an answer that goes on");
    }
}

static void SendReply(int socket, const HttpReply& reply) {
    // Waits for the other side to leave, which ends the delay.
    pollfd leaving{socket, POLLRDHUP, 0};
    const int delay = std::isinf(reply.delay) ? -1 : int(reply.delay * 1000);
    if (delay != 0 && poll(&leaving, 1, delay) != 0) return;
    const std::string length = // else the answer ends with the line
        reply.more ? "" : "\r\nContent-Length: " + std::to_string(reply.body.size());
    const std::string head = "HTTP/1.1 " + std::to_string(reply.status) +
                             " -\r\nContent-Type: " + reply.contentType + length +
                             "\r\nConnection: close\r\n\r\n";
    const HttpClock::time_point due = In(k_secondsForReply);
    const std::size_t left = reply.mostBytes - std::min(head.size(), reply.mostBytes);
    if (SendAll(socket, std::string_view(head).substr(0, reply.mostBytes), due) &&
        SendAll(socket, std::string_view(reply.body).substr(0, left), due) && reply.more)
        SendMore(socket, reply);
}

// Closing a line on which something still comes would take the answer back. So the other side may finish.
static void SayGoodbye(int socket) {
    constexpr int k_seconds = 2;
    shutdown(socket, SHUT_WR);
    const HttpClock::time_point due = In(k_seconds);
    char buffer[1 << 14];
    while (Awaits(socket, POLLIN, due) && recv(socket, buffer, sizeof buffer, 0) > 0) {
    }
}

void HttpServer::Send(Connection& connection, HttpReply reply) {
    try {
        GoOn(connection, Stage::GetsReply, reply.body.size());
    } catch (const Refused& refused) {
        reply = {refused.status, "{}"};
    }
    SendReply(connection.socket, reply);
}

void HttpServer::Serve(Connection& connection) {
    try {
        if (const auto call = Receive(connection)) Send(connection, Reply(*call));
    } catch (const Refused& refused) {
        SendReply(connection.socket, {refused.status, "{}"});
    } catch (LineIsClosed) {
    } catch (const std::exception& error) { // who says how large a body may be can't know it now
        Log::Exception(error, "reading a request");
        SendReply(connection.socket, {503, "{}"});
    }
    SayGoodbye(connection.socket);
    const std::lock_guard lock(m_mutex);
    close(std::exchange(connection.socket, -1));
    connection.stage = Stage::Done;
    connection.numBytes = 0;
}

} // namespace engine
