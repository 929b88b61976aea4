#include "config/ABTestService.h"

#include "engine/base/Pending.h"
#include "framework/services/Context.h"

namespace game {
namespace {

constexpr char kContext[] = "ctx/abservice";

class ABTestServiceContextDef : public ISubContextDef {
public:
    bool Validate(std::string& reason) const override {
        const Context& context = Context::GetInstance();
        if (!context.HasContext(kContext)) {
            reason = std::string("Context ") + kContext + "is missing.";
            return false;
        }
        std::string invalid;
        const auto check = [&](const char* key, auto isRight) {
            if (context.ContainsData(kContext, key) && !isRight(context.GetData(kContext, key)))
                invalid += std::string("Invalid:") + key + ",";
        };
        check("registertestcalltimelimit",
              [](const engine::Value& value) { return value.Is<std::int64_t>(); });
        check("forcedisable", [](const engine::Value& value) { return value.Is<bool>(); });
        check("testimplementations",
              [](const engine::Value& value) { return value.Is<engine::ValueList>(); });
        if (!invalid.empty())
            reason = std::string("Problem on context parameters : [") + kContext + "]: " + invalid;
        return invalid.empty();
    }
};

} // namespace

ABTestService::ABTestService() : AbstractService(std::make_unique<ABTestServiceContextDef>()) {}

void ABTestService::Start() {
    PENDING("A/B tests aren't registered");
}

} // namespace game
