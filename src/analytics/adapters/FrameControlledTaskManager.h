#pragma once

#include <cstdint>
#include <functional>
#include <list>
#include <string>

namespace game {

// Small jobs that are tried until they are done, after longer and longer pauses.
class FrameControlledTaskManager {
public:
    using FrameControlledTask = std::function<bool()>; // true: it is done

    void Push(std::string name, FrameControlledTask task, bool removeIfExceptionOccurs = false);
    void Update(); // once a frame: the oldest goes first
    void Clear();
    std::size_t Count() const { return m_tasks.size(); }
    bool IsEmpty() const { return m_tasks.empty(); }

private:
    struct FrameTaskModel {
        std::string name;
        FrameControlledTask task;
        bool removeIfExceptionOccurs;
        int tries = 0;
        std::int64_t framesToWait = 1; // until the next one
    };
    bool IsDone(FrameTaskModel& model) const;

    std::list<FrameTaskModel> m_tasks;
};

} // namespace game
