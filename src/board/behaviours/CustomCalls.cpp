#include "board/behaviours/CustomCalls.h"

#include "ui/GuiManager.h"

#include <unordered_map>
#include <unordered_set>

namespace game {
namespace {

template <class Call> std::unordered_map<std::string, Call>& Calls() {
    static std::unordered_map<std::string, Call> calls;
    return calls;
}

// An error in it is its own, not the board's.
template <class... A> std::function<void(A...)> Guarded(std::string name, std::function<void(A...)> call) {
    return [name = std::move(name), call = std::move(call)](A... args) {
        try {
            call(args...);
        } catch (const std::exception& error) {
            GuiManager::ErrorMessage(error, "The custom call " + name + " failed");
        }
    };
}

template <class Call> bool Register(std::string name, Call call) {
    return Calls<Call>().emplace(name, Guarded(name, std::move(call))).second;
}

template <class Call> Call Find(std::string_view name) {
    if (name.empty()) return {};
    const auto found = Calls<Call>().find(std::string(name));
    if (found != Calls<Call>().end()) return found->second;
    static std::unordered_set<std::string> missing; // each is told once
    if (missing.emplace(name).second) {
        GuiManager::ErrorMessage("The object table names a custom call that doesn't exist: " +
                                 std::string(name));
    }
    return {};
}

} // namespace

bool CustomCalls::OnObject(std::string name, ObjectCall call) {
    return Register(std::move(name), std::move(call));
}
bool CustomCalls::OnDestroyed(std::string name, DestroyedCall call) {
    return Register(std::move(name), std::move(call));
}
CustomCalls::ObjectCall CustomCalls::FindObjectCall(std::string_view name) {
    return Find<ObjectCall>(name);
}
CustomCalls::DestroyedCall CustomCalls::FindDestroyedCall(std::string_view name) {
    return Find<DestroyedCall>(name);
}

} // namespace game
