#include "engine/net/HttpServer.h"

#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/base/Text.h"

#include <arpa/inet.h>
#include <cstring>
#include <sys/socket.h>
#include <unistd.h>

namespace engine {
namespace {

constexpr std::size_t kMostHeaderBytes = 64 << 10, kMostBodyBytes = 64 << 20;

// Reads until the text holds `size` bytes. False when the other side stops before.
bool Receive(int socket, std::string& text, std::size_t size) {
    char buffer[1 << 14];
    while (text.size() < size) {
        const ssize_t got = recv(socket, buffer, sizeof buffer, 0);
        if (got <= 0) return false;
        text.append(buffer, got);
    }
    return true;
}

std::optional<HttpCall> ReceiveCall(int socket) {
    constexpr std::string_view kHeaderEnd = "\r\n\r\n";
    std::string text;
    std::size_t end;
    while ((end = text.find(kHeaderEnd)) == std::string::npos)
        if (text.size() > kMostHeaderBytes || !Receive(socket, text, text.size() + 1)) return std::nullopt;

    HttpCall call;
    const std::vector<std::string> lines = Split(std::string_view(text).substr(0, end), '\n');
    const std::vector<std::string> first = Split(lines[0], ' ');
    if (first.size() != 3) return std::nullopt;
    call.method = first[0];
    call.path = first[1];
    for (std::size_t i = 1; i < lines.size(); ++i) {
        const std::string_view line = lines[i];
        if (const std::size_t colon = line.find(':'); colon != std::string_view::npos)
            call.headers.Set(ToLower(line.substr(0, colon)), std::string(Trim(line.substr(colon + 1))));
    }
    const auto size = ParseNumber<std::uint64_t>(call.headers.GetOr("content-length", "0"));
    call.body = text.substr(end + kHeaderEnd.size());
    if (!size || *size > kMostBodyBytes || !Receive(socket, call.body, *size)) return std::nullopt;
    return call;
}

void SendAll(int socket, std::string_view text) {
    while (!text.empty()) {
        const ssize_t sent = send(socket, text.data(), text.size(), MSG_NOSIGNAL);
        if (sent <= 0) return;
        text.remove_prefix(sent);
    }
}

} // namespace

HttpServer::HttpServer(Handler handler, int port) : m_handler(std::move(handler)) {
    m_socket = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
    const int yes = 1;
    setsockopt(m_socket, SOL_SOCKET, SO_REUSEADDR, &yes, sizeof yes);
    sockaddr_in address{};
    address.sin_family = AF_INET;
    address.sin_port = htons(port);
    address.sin_addr.s_addr = htonl(INADDR_LOOPBACK);
    socklen_t size = sizeof address;
    auto* const general = reinterpret_cast<sockaddr*>(&address);
    if (bind(m_socket, general, size) != 0 || listen(m_socket, 16) != 0 ||
        getsockname(m_socket, general, &size) != 0) {
        const std::string problem = std::strerror(errno);
        close(m_socket);
        throw InvalidOperation("No server on port " + std::to_string(port) + ": " + problem);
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
    for (Connection& connection : m_connections) {
        connection.thread.join();
        close(connection.socket);
    }
}

void HttpServer::Accept() {
    int socket;
    while ((socket = accept4(m_socket, nullptr, nullptr, SOCK_CLOEXEC)) >= 0) {
        CloseFinished();
        const std::lock_guard lock(m_mutex);
        Connection& connection = m_connections.emplace_back(Connection{socket, {}});
        connection.thread = std::thread([this, &connection] { Serve(connection); });
    }
}

void HttpServer::CloseFinished() {
    const std::lock_guard lock(m_mutex);
    m_connections.remove_if([](Connection& connection) {
        if (!connection.isDone) return false;
        connection.thread.join();
        close(connection.socket);
        return true;
    });
}

void HttpServer::Serve(Connection& connection) {
    if (const auto call = ReceiveCall(connection.socket)) {
        HttpReply reply;
        try {
            reply = m_handler(*call);
        } catch (const std::exception& error) {
            Log::Exception(error, "answering " + call->method + " " + call->path);
            reply = {500, error.what(), "text/plain"};
        }
        SendAll(connection.socket, "HTTP/1.1 " + std::to_string(reply.status) +
                                       " -\r\nContent-Type: " + reply.contentType +
                                       "\r\nContent-Length: " + std::to_string(reply.body.size()) +
                                       "\r\nConnection: close\r\n\r\n" + reply.body);
    }
    shutdown(connection.socket, SHUT_RDWR);
    const std::lock_guard lock(m_mutex);
    connection.isDone = true;
}

} // namespace engine
