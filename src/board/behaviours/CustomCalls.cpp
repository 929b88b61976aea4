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
    return Calls<ObjectCall>().emplace(std::move(name), std::move(call)).second;
}
bool CustomCalls::OnDestroyed(std::string name, DestroyedCall call) {
    return Calls<DestroyedCall>().emplace(std::move(name), std::move(call)).second;
}
CustomCalls::ObjectCall CustomCalls::FindObjectCall(std::string_view name) {
    return Find<ObjectCall>(name);
}
CustomCalls::DestroyedCall CustomCalls::FindDestroyedCall(std::string_view name) {
    return Find<DestroyedCall>(name);
}

} // namespace game
