#include "config/experiments/PlayerAttributes.h"

#include "engine/base/Log.h"
#include "framework/infra/ApplicationInfo.h"

using engine::Json;

namespace game {

static std::vector<PlayerAttributes::Attribute> s_playerAttributes;

PlayerAttributes::PlayerAttributes(std::vector<Attribute> attributes) {
    s_playerAttributes = std::move(attributes);
}

Json PlayerAttributes::Tell(const Json& before) {
    Json told = before.is_object() ? before : Json::object();
    told["request.client.appversion"] = ApplicationInfo::Version();
    for (const Attribute& attribute : s_playerAttributes) {
        const std::string name = std::string("request.custom.") + attribute.name;
        try {
            if (Json value = attribute.read(); !value.is_null())
                told[name] = std::move(value);
            else if (attribute.isKnown && attribute.isKnown())
                told.erase(name);
        } catch (const std::exception& error) {
            engine::Log::Exception(error, "Exception when building AXO Game Attributes: " + name);
        }
    }
    return told;
}

} // namespace game
