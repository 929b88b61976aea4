/*
 * Checks routines that advance step by step and the containers that run tasks in turn or side by
 * side. Work is the task used here, with its number of steps and its ending chosen by the test.
 * Without a proxy it runs to its end within Execute; with the one from WorkOnFrames it moves on as
 * frames pass, and with MultiThreadedProxy it works on another thread. Containers mix these kinds,
 * so a test can decide which task is still busy when it looks.
 */
#include "framework/tasks/ConcurrentQueue.h"
#include "framework/tasks/Fiber.h"
#include "framework/tasks/ParallelTask.h"
#include "framework/tasks/SerialTask.h"
#include "framework/tasks/VGTaskExtensions.h"
#include "tests/GameTest.h"

#include <semaphore>

namespace game {
namespace {

class Tasks : public GameTest {};

// Works for some steps, then ends well or badly.
struct Work : BasicTask<int> {
    Work(int steps, bool fails = false) : steps(steps), fails(fails) {}
    TaskRoutine HandleExecute() override {
        for (int i = 1; i <= steps; ++i) {
            co_yield {};
            // Dividing by steps + 1 keeps the progress below 1 until the task has finished: three
            // steps give 0.25, 0.5 and 0.75.
            SendProgress(float(i) / float(steps + 1));
        }
        if (fails)
            FinishTaskWithError("no luck");
        else
            FinishTask(steps);
    }
    int steps;
    bool fails;
};

std::shared_ptr<Work> WorkOnFrames(int steps, bool fails = false) {
    auto work = std::make_shared<Work>(steps, fails);
    work->Proxy = std::make_shared<ProxyWithRunner>();
    return work;
}

TEST_F(Tasks, AFiberTakesAStepToEnterAndToLeaveANestedRoutine) {
    std::string order;
    const auto inner = [&]() -> TaskRoutine {
        order += "i";
        co_yield {};
        order += "j";
    };
    const auto outer = [&]() -> TaskRoutine {
        order += "o";
        co_yield inner();
        order += "p";
        co_yield 7;
    };
    engine::Value last;
    Fiber fiber(outer);
    fiber.FiberTerminated += [&](const engine::Value& value) { last = value; };
    int steps = 1;
    // Step 1 runs to the yield of inner, step 2 enters it, step 3 finishes it, step 4 goes on in
    // outer up to the 7, and step 5 finds the end and returns false. The four successful steps
    // leave four blanks, and the last value yielded is handed to FiberTerminated.
    for (; fiber.Step(); ++steps) order += ' ';
    EXPECT_EQ(order, "o i j p ");
    EXPECT_EQ(steps, 5);
    EXPECT_EQ(last, engine::Value(7));
}

TEST_F(Tasks, RunOneAfterAnother) {
    const auto serial = std::make_shared<SerialTask>();
    const auto second = WorkOnFrames(1);
    serial->AddTask(std::make_shared<Work>(0));
    serial->AddTask(second);
    serial->AddTask(std::make_shared<Work>(3, true)); // not critical
    std::vector<float> progress;
    serial->ProgressCallback.AddListener([&](ITask&, float p) { progress.push_back(p); });
    serial->Execute();
    Frames(1);
    // Five more frames would be enough to end this task, so the pause alone keeps the container
    // active.
    second->Pause();
    Frames(5);
    EXPECT_TRUE(serial->IsActive());
    EXPECT_EQ(progress.back(), 0.5f);
    // Finishes the second task at once. The third has no proxy and runs straight after it, so
    // success shows without another frame.
    second->Resume();
    EXPECT_TRUE(serial->IsSuccess());
    EXPECT_EQ(serial->GetResult().Get(second), engine::Value(1));
    // The failed task has an entry too; as it isn't critical, it doesn't fail the container.
    EXPECT_EQ(serial->GetResult().Size(), 3u);
}

TEST_F(Tasks, ACriticalFailureFailsTheContainer) {
    const auto serial = std::make_shared<SerialTask>();
    const auto failing = WorkOnFrames(1, true), never = WorkOnFrames(1);
    failing->IsCritical = true;
    serial->AddTask(failing);
    serial->AddTask(never);
    serial->Execute();
    Frames(5);
    ASSERT_TRUE(serial->HasError());
    // Both the error of the container and its cause are TaskErrors, so the type alone would prove
    // little. The text is compared first, then the cause is thrown on for EXPECT_THROW to see.
    EXPECT_THROW(
        try { std::rethrow_exception(serial->GetError()); } catch (const TaskError& error) {
            EXPECT_STREQ(error.what(), "Critical Task Failed");
            std::rethrow_exception(error.cause);
        },
        TaskError);
    // The container stops at the failure and doesn't begin the next task.
    EXPECT_EQ(never->Status(), TaskStatus::Created);
}

TEST_F(Tasks, RunSideBySide) {
    const auto all = std::make_shared<ParallelAndTask>();
    const auto any = std::make_shared<ParallelOrTask>();
    for (const int steps : {1, 3}) all->AddTask(WorkOnFrames(steps));
    // The two tasks with 0 steps have no proxy and end inside Execute, so the container succeeds
    // before a frame has run, while the one with 9 steps is still under way.
    for (const int steps : {0, 0, 9})
        any->AddTask(steps ? WorkOnFrames(steps) : std::make_shared<Work>(steps));
    all->Execute();
    any->Execute();
    EXPECT_TRUE(any->IsSuccess());
    Frames(3);
    // The task with one step doesn't settle it: the container waits for the one with three.
    EXPECT_TRUE(all->IsActive());
    Frames(3);
    EXPECT_TRUE(all->IsSuccess());
}

TEST_F(Tasks, WorkOnOtherThreadsAndHandOver) {
    std::binary_semaphore ended(0);
    const auto elsewhere = std::make_shared<Work>(3);
    elsewhere->Proxy = std::make_shared<MultiThreadedProxy>();
    // Added before Execute, because the thread could otherwise end before anyone listens, and
    // acquire would wait for ever.
    elsewhere->EndCallback.AddListener([&](ITask&) { ended.release(); });
    elsewhere->Execute();
    ended.acquire();
    EXPECT_EQ(elsewhere->GetResult(), 3);

    ConcurrentQueue<int> queue;
    const auto fill = [&] {
        for (int i = 0; i < 1000; ++i) queue.Enqueue(i);
    };
    {
        // Both threads are joined when this block ends, so the count below is read after the last
        // Enqueue. Anything less than 2000 would mean that entries were lost.
        const std::jthread one = ThreadUtils::RunOnThread(fill), two = ThreadUtils::RunOnThread(fill);
    }
    EXPECT_EQ(queue.Count(), 2000u);
    queue.Clear();
    EXPECT_THROW(queue.Dequeue(), engine::InvalidOperation);
}

TEST_F(Tasks, FailuresThatNobodyWaitsForAreTold) {
    std::string told;
    VGTaskExtensions::DefaultExceptionHandler = [&](const std::exception& error) { told = error.what(); };
    engine::Promise<int> operation;
    // The promise is still open here. Its later rejection has to reach both the handler and the
    // log, though nobody waits for it.
    VGTaskExtensions::DoNotAwait(operation);
    operation.Reject(engine::InvalidOperation("offline"));
    EXPECT_EQ(told, "offline");
    EXPECT_NE(LogText().find("[VGTaskExtensions] Caught exception: InvalidOperation: offline"),
              std::string::npos);
}

} // namespace
} // namespace game
