#pragma once

#include "engine/base/TypeName.h"
#include "framework/tasks/ITask.h"

#include <concepts>

namespace game {

// A unit of work that ends in a result, an error or a cancellation:
//
//   class CountDown : public BasicTask<int> {
//       TaskRoutine HandleExecute() override {
//           for (int left = 3; left > 0; --left) co_yield left;
//           FinishTask(0);
//       }
//   };
//   auto task = std::make_shared<CountDown>();
//   task->Execute();
template <class T> class BasicTask : public ITask {
public:
    const T& GetResult() const { return m_result; }
    engine::Value GetUntypedResult() const override {
        if constexpr (std::constructible_from<engine::Value, T>)
            return engine::Value(m_result);
        else
            return engine::Value(std::make_shared<T>(m_result));
    }

protected:
    std::string DefaultName() const override {
        return engine::TypeName(typeid(*this)) + "_" + engine::TypeName<T>();
    }
    // The first end counts.
    void FinishTask(T result) {
        if (!MayEnd([=, this] { FinishTask(result); })) return;
        m_result = std::move(result);
        Finish();
    }

private:
    T m_result{};
};

} // namespace game
