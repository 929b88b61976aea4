/*
 * Offers three ways to step a Fiber through a task's body: to its end within the call, by the
 * TaskRunner frame by frame, or on a new thread until it ends or a stop is requested.
 */
#include "framework/tasks/TaskProxy.h"

#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "framework/services/VellHandler.h"
#include "framework/tasks/TaskRunner.h"

#include <atomic>
#include <list>
#include <mutex>
#include <thread>

namespace game {

void DefaultProxy::Execute(TaskBody body) {
    Fiber fiber(std::move(body));
    while (fiber.Step()) continue;
}

void ProxyWithRunner::Execute(TaskBody body) {
    VellHandler::SystemRoot()->GetOrAdd<TaskRunner>()->Fibers.push_back(
        std::make_shared<Fiber>(std::move(body)));
}

void MultiThreadedProxy::Execute(TaskBody body) {
    struct Worker {
        std::atomic<bool> hasEnded = false;
        std::jthread thread;
    };
    // At the program's end the list goes, which stops the threads and waits for them.
    static std::mutex mutex;
    // A list, because each thread holds a reference to its Worker, which must stay valid while
    // others are added and removed.
    static std::list<Worker> workers;
    const std::lock_guard lock(mutex);
    workers.remove_if([](const Worker& worker) { return worker.hasEnded.load(); });

    Worker& worker = workers.emplace_back();
    worker.thread = std::jthread([body = std::move(body), &worker](const std::stop_token& isStopped) {
        try {
            Fiber fiber(body);
            while (!isStopped.stop_requested() && fiber.Step()) continue;
        } catch (const std::exception& error) {
            engine::Log::Exception(error, "a task on its own thread");
        }
        // Set after a failure too, so that the next Execute removes this worker; removing it joins
        // the thread, which by then has nothing left to do.
        worker.hasEnded = true;
    });
}

} // namespace game
