#pragma once

#include "save/records/SaveData_PlayerData.h"

#include <functional>
#include <map>
#include <string>

namespace game {

// A feature's part of the player's record. Made once, where the feature is written:
//
//   static const PlayerSection s_flyByShops("fly-by shops", &SaveData_PlayerData::FlyByShopsSaveData,
//                                           FlyByShopsManager::SaveData);
class PlayerSection {
public:
    using Save = std::function<void(SaveData_PlayerData&)>;
    using Restore = std::function<void(const SaveData_PlayerData&)>;

    PlayerSection(const char* name, Save save, Restore restore) {
        Registered()[name] = {std::move(save), std::move(restore)};
    }
    // The field itself is what the feature works with.
    template <class T>
    PlayerSection(const char* name, T SaveData_PlayerData::* field, T& kept)
        : PlayerSection(
              name, [field, &kept](SaveData_PlayerData& saved) { saved.*field = kept; },
              [field, &kept](const SaveData_PlayerData& saved) { kept = saved.*field; }) {}

    struct Ways {
        PlayerSection::Save Save;
        PlayerSection::Restore Restore;
    };
    static const std::map<std::string, Ways>& All() { return Registered(); } // by name, so in a fixed order

private:
    static std::map<std::string, Ways>& Registered() {
        static std::map<std::string, Ways> s_sections;
        return s_sections;
    }
};

} // namespace game
