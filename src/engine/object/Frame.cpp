#include "engine/object/Frame.h"

#include "engine/base/Event.h"
#include "engine/base/Log.h"
#include "engine/base/MainThread.h"
#include "engine/base/Time.h"
#include "engine/object/FrameLists.h"
#include "engine/object/Routine.h"
#include "engine/object/Scene.h"

#include <array>

namespace engine::Frame {
namespace {

std::array<Event<>, 5>& Phases() {
    static std::array<Event<>, 5> phases;
    return phases;
}
bool s_quitting = false;

void Run(FramePhase phase) {
    try {
        Phases()[std::size_t(phase)]();
    } catch (const std::exception& error) {
        Log::Exception(error, "frame phase " + std::to_string(int(phase)));
    }
}

template <class Call> void TellAll(Call call) {
    for (Object* root : Scene::Roots())
        for (Component* component : root->GetAllInChildren<Component>(true)) {
            try {
                call(*component);
            } catch (const std::exception& error) {
                Log::Exception(error, "telling " + component->Name());
            }
        }
}

} // namespace

void Step(float seconds) {
    Time::Advance(seconds);
    MainThread::RunPosted();
    Run(FramePhase::Input);
    Scene::Update();
    FrameLists::Instance().Begin();
    FrameLists::Instance().Tick();
    Routines::Step();
    Run(FramePhase::Tweens);
    FrameLists::Instance().AfterTick();
    Run(FramePhase::Late);
    RemoveDestroyed();
    Run(FramePhase::Layout);
    Run(FramePhase::Draw);
}

void On(FramePhase phase, Delegate<void()> work) {
    Phases()[std::size_t(phase)] += std::move(work);
}
void Off(FramePhase phase, const Delegate<void()>& work) {
    Phases()[std::size_t(phase)] -= work;
}

void AnnouncePause(bool paused) {
    TellAll([&](Component& component) { component.OnAppPaused(paused); });
}
void AnnounceQuit() {
    s_quitting = true;
    TellAll([](Component& component) { component.OnAppQuit(); });
}
bool IsQuitting() {
    return s_quitting;
}

} // namespace engine::Frame
