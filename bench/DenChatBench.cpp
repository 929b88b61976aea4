// A thousand messages run through a den's full chat, one a frame, without drawing. Aim: no frame above 2 ms.

#include "engine/app/App.h"
#include "engine/base/Log.h"
#include "engine/object/Frame.h"
#include "engine/object/Template.h"
#include "engine/store/Files.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/views/DensViewChat.h"
#include "tests/TemporaryFolder.h"
#include "ui/UIPanelManager.h"

#include <benchmark/benchmark.h>

#include <ctime>

namespace game {
namespace {

// The number is static and goes on rising from call to call, so no two messages share an id. The
// remainder by 30 spreads them over 30 senders: message 31 comes from sender 1 again.
void Hear(int count) {
    static int s_number = 0;
    for (int i = 0; i < count; ++i) {
        ChatMessage message;
        message.id = std::to_string(++s_number);
        message.senderId = std::to_string(s_number % 30);
        message.username = "Rider";
        message.text =
            "Two more merges and the chest is ours. Who has water eggs to spare? <sprite name=e16_3>";
        // One message in five is a notice instead of plain chat, 200 in a thousand.
        if (s_number % 5 == 0) message.type = ChatMessage::NotificationJoin;
        VGDensChat::Event_ReceivedMessage(message);
    }
}

// Of this thread: on a busy machine others come in between.
double Milliseconds() {
    timespec time;
    // Seconds and nanoseconds are joined into milliseconds: 2 s and 500,000 ns give 2000.5.
    clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
    return double(time.tv_sec) * 1e3 + double(time.tv_nsec) / 1e6;
}
// Gives the longest single frame, not the sum, because one slow frame among a thousand would
// vanish in an average.
double StepFrames(int count) {
    double slowest = 0;
    for (int i = 0; i < count; ++i) {
        const double start = Milliseconds();
        engine::Frame::Step();
        slowest = std::max(slowest, Milliseconds() - start);
    }
    return slowest;
}

void AThousandMessagesInAFullChat(benchmark::State& state) {
    // Set before the content is opened, as are the log and the data folder.
    setenv("HALCYRA_SERVER", "none", 1);
    engine::Log::SetPrinted(false);
    const TemporaryFolder folder;
    engine::Files::SetDataFolder(folder.Path());
    engine::App::OpenContent();
    UIPanelManager::CreateIfNotExists();
    engine::Object* page = engine::Template::Create(
        "Dens-Panel-Chat", UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
    // Fills the history to its limit before the measuring begins, so that each measured message
    // arrives in a chat that is already full. The ten frames beyond the number of messages leave
    // room for the last ones to settle.
    Hear(DensViewChat::MAX_HISTORY_MESSAGES);
    StepFrames(DensViewChat::MAX_HISTORY_MESSAGES + 10);
    double slowest = 0;
    for (auto _ : state) {
        const double start = Milliseconds();
        Hear(1000);
        const double took = Milliseconds() - start;
        // Hearing the thousand messages happens between frames, so it's timed as one piece of work
        // and competes with the 1010 frames after it for the slowest.
        slowest = std::max({slowest, took, StepFrames(1010)});
    }
    state.counters["slowest_ms"] = slowest;
    engine::DestroyNow(page);
}
BENCHMARK(AThousandMessagesInAFullChat)->Unit(benchmark::kMillisecond);

} // namespace
} // namespace game
