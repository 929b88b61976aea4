#pragma once

#include <string>
#include <vector>

namespace game {

// Groups discovery chains under a name, for lists of them.
class ChainSetDefinition {
public:
    static constexpr const char* DragonHouseInventoryTag = "dh";

    std::string SetId;
    std::string LocIdName, LocIdDesc; // terms
    std::vector<std::string> Tags;

    // After the kinds and their chains. Mappings that name what doesn't exist are reported and left out.
    static void LoadAllChainSetDefinitions();
};

} // namespace game
