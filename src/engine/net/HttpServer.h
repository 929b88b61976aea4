#pragma once

#include "engine/net/WebRequest.h"

#include <functional>
#include <list>
#include <mutex>
#include <optional>
#include <thread>

namespace engine {

struct HttpCall {
    std::string method, path; // the path with its query
    WebHeaders headers;       // names in lower case
    std::string body;
    std::string caller; // the address from which it came
};

struct HttpReply {
    int status = 200;
    std::string body;
    std::string contentType = "application/json";
    // For an answer that goes on. Asked ten times a second, on the connection's own thread, until it gives
    // nothing or the other side leaves; "": there is no news yet.
    std::function<std::optional<std::string>()> more = {};

    // Faults of a line, for tests.
    float delay = 0;                           // seconds; infinite: nothing ever comes
    std::size_t mostBytes = std::string::npos; // the connection ends after so many, head included
};

// A small HTTP server: it plays services that can't be reached.
class HttpServer {
public:
    // Called on threads of the server's own, several at a time. What it throws is answered with status 503.
    using Handler = std::function<HttpReply(const HttpCall&)>;

    struct Options {
        int port = 0;                 // 0 takes a free one
        bool isOpenToNetwork = false; // else only this machine can connect
        // How large a body may be; asked before it is read. More is answered with status 413.
        std::function<std::size_t(const HttpCall& head)> mostBytes = {};
    };
    // Throws InvalidOperation when the port is in use.
    explicit HttpServer(Handler handler, Options options);
    explicit HttpServer(Handler handler, int port = 0) : HttpServer(std::move(handler), Options{port}) {}
    ~HttpServer(); // waits for handlers that run

    int Port() const { return m_port; }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_port); }

private:
    struct Connection {
        enum class Stage { SendsHead, SendsBody, IsHandled, GetsReply, Dismissed, Done };

        int socket; // its thread closes it
        std::string caller;
        std::thread thread;
        Stage stage = Stage::SendsHead;
        std::size_t numBytes = 0; // of its body, then of its reply
    };
    using Stage = Connection::Stage;

    void Accept();
    void Serve(Connection& connection);
    void CloseFinished();
    bool HasRoomFor(const std::string& caller);
    void GoOn(Connection& connection, Stage stage, std::size_t numBytes);

    std::optional<HttpCall> Receive(Connection& connection); // none when nothing sensible came
    HttpReply Reply(const HttpCall& call) const;
    void Send(Connection& connection, HttpReply reply);

    Handler m_handler;
    Options m_options;
    int m_socket = -1, m_port = 0;
    std::mutex m_mutex;
    std::list<Connection> m_connections;
    std::thread m_thread;
};

} // namespace engine
