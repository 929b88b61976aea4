#pragma once

#include "engine/base/Event.h"
#include "features/social/api/VGNakamaGroupApi.h"

#include <array>
#include <string>

namespace game {

class DrawnObject;

// The rules of the dens, and small questions about them.
namespace VGDenUtils {

inline constexpr int MEMBER_LIMIT = 30;
// Characters; a message of the day is as long as the latter.
inline constexpr int NameLimit = 24, DescriptionLimit = 140;
inline constexpr int LeastNameLength = 3;

ENUM(PlayType, int, Casual = 0, Intermediate, Hardcore)
ENUM(MemberSortType, int, DragonPowerDescending = 0, DragonPowerAscending)

// --- The way into the dens ---

bool CanAccessDensUI(); // switched on, unlocked, and the player has a camp profile
bool IsDensFeatureUnlocked();
bool HasCampProfile();         // others see the player by it
float GetDensUnlockProgress(); // beyond 1 once there is enough dragon power
int DensUnlockDragonPower();
void OnDragonPowerChanged(int dragonPower); // enough of it unlocks the dens, for as long as the game runs
engine::Event<float, bool>& OnDensUnlockProgress(); // the share, and whether that unlocked them

// --- Dens and their members ---

// What a den may ask of those who join. The first stands for a number that its founder writes.
inline constexpr std::array DenDragonPowerTier{-1, 0, 100, 500, 1000, 5000, 10000};
int GetDragonPowerIndexFromValue(int dragonPower);
bool HasMinDpRequirementForGroup(const VGNakamaGroupApi::Group& group);
int CREATE_GROUP_COST();   // coins
bool CanLeaveMyGroup();    // or close it, as its last member
std::string GetMyUserId(); // "" before the first login
MemberSortType SortType();
void SetSortType(MemberSortType type);
bool IsGroupEventLevel(const std::string& levelId);

inline bool IsDenChestPrefabName(const std::string& name) {
    return name.starts_with("DenChest_");
}
bool IsDenChest(const DrawnObject& object);

// --- Texts ---

std::string GetInlineIconString(const std::string& icon); // for rich texts: "DensIconCoin"
// For input fields: the character, or 0 to refuse it.
char32_t ValidateDenNameInput(const std::string& text, int place, char32_t typed); // letters and digits
char32_t ValidateDenDescriptionInput(const std::string& text, int place, char32_t typed);
char32_t ValidateMotdInput(const std::string& text, int place, char32_t typed);

// --- Reports to developers ---

// With the den and the player's role in it. A lost connection isn't reported.
void LogError(const std::string& name, const std::string& message,
              RpcResponseCode code = RpcResponseCode::Undefined, const std::string& requestId = {},
              const engine::Json& request = {});
void LogApiResponseException(const SocialApiError& error, const std::string& name,
                             const std::string& message);
void LogWarning(const std::string& message);

} // namespace VGDenUtils
} // namespace game
