#pragma once

#include <functional>
#include <string>
#include <string_view>

namespace game {

class DrawnObject;
enum class DeathReasonID : int;

// Functions that the object table names. Each is registered where it is written:
//
//   static const bool s_createdNest = CustomCalls::OnObject("Created_Nest", [](DrawnObject* nest) { ... });
class CustomCalls {
public:
    using ObjectCall = std::function<void(DrawnObject*)>;
    using DestroyedCall = std::function<void(DrawnObject*, DeathReasonID)>;

    static bool OnObject(std::string name, ObjectCall call);
    static bool OnDestroyed(std::string name, DestroyedCall call);

    // Empty, and a report, for a name that isn't registered; empty for no name.
    static ObjectCall FindObjectCall(std::string_view name);
    static DestroyedCall FindDestroyedCall(std::string_view name);
};

} // namespace game
