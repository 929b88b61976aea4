#pragma once

#include "engine/base/MainThread.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Promise.h"
#include "platform/server/LocalServer.h"
#include "platform/server/ServerSession.h"

#include <chrono>
#include <string>
#include <thread>

// Frames follow each other at once, but answers take real time. Between two frames this waits for those that
// are on their way: as long as a frame lasts for a player, or as the test says.
inline void AwaitAnswers(int mostMilliseconds = 16) {
    do {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
        engine::MainThread::RunPosted();
    } while (engine::IsWaitingForWeb() && --mostMilliseconds > 0);
}
inline constexpr int k_untilAnswered = 60'000;

// The game hears the server's answers to such requests only once the test wants it.
inline void HoldAnswers(const std::string& path, const engine::Promise<>& isWanted) {
    engine::SetWebRoute(platform::LocalServer::Address() + "/",
                        [=](engine::WebRequest request, engine::WebSend send, engine::WebAnswer onAnswer) {
                            if (request.url.find(path) != std::string::npos)
                                onAnswer = [=](const engine::WebResponse& response) {
                                    isWanted.OnSettled([=] { onAnswer(response); });
                                };
                            platform::ServerSession::Send(std::move(request), std::move(send),
                                                          std::move(onAnswer));
                        });
}
