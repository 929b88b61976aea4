#pragma once

#include "engine/net/WebRequest.h"

#include <functional>
#include <list>
#include <mutex>
#include <thread>

namespace engine {

struct HttpCall {
    std::string method, path; // the path with its query
    WebHeaders headers;       // names in lower case
    std::string body;
};

struct HttpReply {
    int status = 200;
    std::string body;
    std::string contentType = "application/json";
};

// A small HTTP server for this machine alone: it plays services that can't be reached.
class HttpServer {
public:
    // Called on threads of the server's own, several at a time. What it throws is answered with status 500.
    using Handler = std::function<HttpReply(const HttpCall&)>;

    // Port 0 takes a free one. Throws InvalidOperation when the port is in use.
    explicit HttpServer(Handler handler, int port = 0);
    ~HttpServer(); // waits for handlers that run

    int Port() const { return m_port; }
    std::string Address() const { return "http://127.0.0.1:" + std::to_string(m_port); }

private:
    struct Connection {
        int socket;
        std::thread thread;
        bool isDone = false;
    };

    void Accept();
    void Serve(Connection& connection);
    void CloseFinished();

    Handler m_handler;
    int m_socket = -1, m_port = 0;
    std::mutex m_mutex;
    std::list<Connection> m_connections;
    std::thread m_thread;
};

} // namespace engine
