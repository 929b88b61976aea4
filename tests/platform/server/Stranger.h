/*
 * Sends handwritten HTTP requests to the local server, each over a socket of its own. Begin()
 * registers a device and keeps the session it gets, which all later requests carry in their
 * header. Open() and Say() can also be used alone, for a connection that stays open or a request
 * that is sent in pieces.
 */
#pragma once

#include "engine/base/NumberText.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/Json.h"
#include "engine/json/PlainText.h"
#include "platform/server/LocalServer.h"

#include <arpa/inet.h>
#include <sys/socket.h>
#include <unistd.h>

// Another game that speaks with this one's server, or somebody who only says so. His requests come from the
// address that he is given, and are sent at once, without a frame.
class Stranger {
public:
    explicit Stranger(std::string address = "127.0.0.2") : m_address(std::move(address)) {}

    struct Answer {
        int status = 0; // 0: the connection ended without one
        engine::Json body;
    };
    Answer Ask(const std::string& path, const engine::Json& body) {
        return AskWithText(path, engine::JsonText(body));
    }
    // The session header goes along even while it is empty, before Begin().
    Answer AskWithText(const std::string& path, const std::string& body, const std::string& method = "POST") {
        const int line = Open();
        Say(line, method + " " + path + " HTTP/1.1\r\nX-Session: " + m_session +
                      "\r\nAuthorization: Bearer " + socialToken +
                      "\r\nContent-Length: " + std::to_string(body.size()) + "\r\n\r\n" + body);
        std::string text;
        char part[4096];
        // Reads until the server closes the connection, so an answer on a line that stays open
        // would never be complete.
        for (ssize_t size; (size = recv(line, part, sizeof part, 0)) > 0;)
            text.append(part, std::size_t(size));
        close(line);
        const std::size_t head = text.find("\r\n\r\n");
        if (head == std::string::npos) return {};
        // "HTTP/1.1 " has nine characters, so the three after them are the status. A body that
        // isn't JSON gives a discarded value instead of an exception.
        return {engine::ParseNumber<int>(text.substr(9, 3)).value_or(0),
                engine::Json::parse(text.substr(head + 4), nullptr, false)};
    }
    // As a new device. Gives the status.
    int Begin() {
        // The secret is random each time, so calling this again asks for another player. If that
        // is refused, the earlier session stays.
        const Answer answer =
            Ask("/device", {{"device", "d"}, {"secret", engine::ToHex(engine::RandomBytes(32))}});
        if (answer.status == 200) m_session = engine::TextMember(answer.body, "session");
        return answer.status;
    }

    std::string socialToken; // for requests to the social backend

    // The caller has to close what he gets.
    int Open() const {
        const int line = socket(AF_INET, SOCK_STREAM | SOCK_CLOEXEC, 0);
        const std::string server = platform::LocalServer::Address();
        const auto connectWith = [&](auto function, const std::string& address, int port) {
            sockaddr_in place{.sin_family = AF_INET, .sin_port = htons(port)};
            inet_pton(AF_INET, address.c_str(), &place.sin_addr);
            function(line, reinterpret_cast<const sockaddr*>(&place), sizeof place);
        };
        // Port 0 lets the system choose a free one. The address must be bound before connecting,
        // else the system picks that as well.
        connectWith(bind, m_address, 0);
        connectWith(connect, "127.0.0.1",
                    engine::ParseNumber<int>(server.substr(server.rfind(':') + 1)).value());
        return line;
    }
    // Without MSG_NOSIGNAL, writing to a connection that the server has closed would end the whole
    // test program with SIGPIPE.
    static void Say(int line, const std::string& text) { send(line, text.data(), text.size(), MSG_NOSIGNAL); }

private:
    std::string m_address, m_session;
};
