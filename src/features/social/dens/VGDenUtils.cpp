/*
 * Answers questions about the dens' rules for the rest of the game, checks what is typed into
 * their text fields, and reports errors with the player's den attached. The unlocking is the one
 * state kept here: OnDragonPowerChanged sets it and tells the listeners, and CanAccessDensUI
 * combines it with the app's configuration and the camp profile. Most other answers are worked out
 * anew on each call from the group service, the configuration or the preferences.
 */
#include "features/social/dens/VGDenUtils.h"

#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "config/HalcyraAppConfig.h"
#include "data/DragonPowerGoal.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/json/JsonMapping.h"
#include "engine/store/Preferences.h"
#include "features/social/dens/EmojiConverter.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"

#include <clocale>
#include <cwctype>

namespace game::VGDenUtils {

using Dens = VGNakamaGroupService;

// The comma expression is there for its side effect: it hands IsDenChest to the board's hook
// during static initialization, so the board can recognize den chests without including this code.
static const bool s_denChests = (BoardHooks::IsChestOfItsOwnKind = IsDenChest, true);

// --- The way into the dens ---

static bool s_areDensUnlocked = false;

bool IsDensFeatureUnlocked() {
    return s_areDensUnlocked;
}
bool HasCampProfile() {
    const ISocialModuleFriendService* friends = VGServices::GetFriendService();
    return friends && friends->HasCampProfileBeenSet();
}
bool CanAccessDensUI() {
    return HalcyraAppConfig::DEN_FEATURE_ENABLED() && HasCampProfile() && s_areDensUnlocked;
}

int DensUnlockDragonPower() {
    return HalcyraAppConfig::DEN_UNLOCK_DRAGON_POWER_THRESHOLD();
}
static const DragonPowerGoal s_densGoal("Script/Dens", DensUnlockDragonPower);
// The share isn't capped: with 200 needed, 150 gives 0.75 and 300 gives 1.5. A threshold of 0 or
// less counts as reached, which also keeps the division from a zero.
static float ShareOfUnlock(int dragonPower) {
    const int needed = DensUnlockDragonPower();
    return needed <= 0 ? 1 : float(dragonPower) / float(needed);
}
float GetDensUnlockProgress() {
    return ShareOfUnlock(DrawnObject::GetCampDragonPower());
}

engine::Event<float, bool>& OnDensUnlockProgress() {
    static engine::Event<float, bool> progress;
    return progress;
}

void OnDragonPowerChanged(int dragonPower) {
    if (!HalcyraAppConfig::DEN_FEATURE_ENABLED() || s_areDensUnlocked ||
        Game::GameState() != GameStateID::InLevel)
        return;
    // Set before the event goes out, so that listeners who ask CanAccessDensUI already get the new
    // answer. Once it is true the check above returns early: a later loss of dragon power doesn't
    // lock the dens again, and listeners hear of the unlocking just once. They get exactly 1 then,
    // not the uncapped share.
    s_areDensUnlocked = dragonPower >= DensUnlockDragonPower();
    OnDensUnlockProgress()(s_areDensUnlocked ? 1 : ShareOfUnlock(dragonPower), s_areDensUnlocked);
}

// --- Dens and their members ---

int GetDragonPowerIndexFromValue(int dragonPower) {
    // Only an exact tier is found: 500 gives 3. Another number, such as 250, gives 0, the place of
    // -1, which stands for a number the founder wrote.
    const auto found = std::ranges::find(DenDragonPowerTier, dragonPower);
    return found == DenDragonPowerTier.end() ? 0 : int(found - DenDragonPowerTier.begin());
}
bool HasMinDpRequirementForGroup(const VGNakamaGroupApi::Group& group) {
    return DrawnObject::GetCampDragonPower() >= group.GetMetadata().MinDP;
}
int CREATE_GROUP_COST() {
    return HalcyraAppConfig::DEN_CREATION_COIN_COST();
}
bool CanLeaveMyGroup() {
    using enum Dens::PermissionType;
    return Dens::CheckMyPermission(LeaveGroup) || Dens::CheckMyPermission(DeleteGroup);
}
std::string GetMyUserId() {
    const VGNakamaSessionApi* session = Dens::Session();
    return session && session->account ? session->account->user.id : "";
}

static constexpr char k_sortPreference[] = "HC_GROUP_SORT_TYPE";

MemberSortType SortType() {
    return MemberSortType(engine::Preferences::GetInt(k_sortPreference));
}
void SetSortType(MemberSortType type) {
    engine::Preferences::SetInt(k_sortPreference, int(type));
    engine::Preferences::Save();
}

bool IsGroupEventLevel(const std::string& levelId) {
    return levelId.starts_with("Level_Random_");
}

bool IsDenChest(const DrawnObject& object) {
    // An object may have no definition, and then it is no den chest.
    return object.Definition && IsDenChestPrefabName(object.Definition->PrefabName);
}

// --- Texts ---

std::string GetInlineIconString(const std::string& icon) {
    // The result is a mark for a rich text. It mustn't go through EmojiConverter::ForDisplay,
    // which escapes sprites that aren't emoji.
    return "<sprite name=" + icon + ">";
}

// Asks by a Unicode locale of its own, made once and kept, so the answer doesn't hang on the
// locale the process has set. If that locale can't be made, the answer is false for every
// character.
static bool IsOf(int (*kind)(wint_t, locale_t), char32_t character) {
    static const locale_t unicode = newlocale(LC_CTYPE_MASK, "C.UTF-8", nullptr);
    return unicode && kind(wint_t(character), unicode);
}

char32_t ValidateDenDescriptionInput(const std::string& text, int, char32_t typed) {
    // The text is tested along with the typed character, because an emoji made of several code
    // points can't be recognized from one of them. The cheap tests come first; those for emoji go
    // through the whole list.
    const bool isRefused = typed == '%' || IsOf(iswcntrl_l, typed) || EmojiConverter::ContainsEmoji(text) ||
                           EmojiConverter::ContainsEmoji(engine::FromCodePoints({&typed, 1}));
    return isRefused ? 0 : typed;
}
char32_t ValidateMotdInput(const std::string& text, int place, char32_t typed) {
    return ValidateDenDescriptionInput(text, place, typed);
}
char32_t ValidateDenNameInput(const std::string& text, int place, char32_t typed) {
    // Narrows the rule for descriptions rather than replacing it: a space is refused here at once,
    // while a letter or digit must still pass the other test.
    return IsOf(iswalnum_l, typed) ? ValidateDenDescriptionInput(text, place, typed) : 0;
}

// --- Reports to developers ---

static void AddDen(ReportKeys& keys) {
    const Dens::Group* den = Dens::MyGroup();
    const Dens::Member* me = Dens::MyMember();
    keys["group_id"] = den ? den->Id : "none";
    keys["group_member"] = me ? engine::EnumName(me->Role) : "none";
}

void LogError(const std::string& name, const std::string& message, RpcResponseCode code,
              const std::string& requestId, const engine::Json& request) {
    // Left before any keys are gathered. The default code, Undefined, does get through, so callers
    // without a server's answer can report as well.
    if (code == RpcResponseCode::NetworkNotReachable) return;
    ReportKeys keys;
    AddDen(keys);
    keys["group_response_code"] = engine::EnumName(code);
    if (!requestId.empty()) keys["group_request_id"] = requestId;
    if (!request.is_null()) keys["group_request"] = engine::JsonText(request);
    ErrorReporting::RecordException(name, message, keys);
}

void LogApiResponseException(const SocialApiError& error, const std::string& name,
                             const std::string& message) {
    // Unlike LogError this has no exception for a lost connection; each call is recorded, with
    // both status codes of the error.
    ReportKeys keys;
    keys["group_statuscode"] = std::to_string(error.StatusCode);
    keys["group_grpc"] = std::to_string(error.GrpcStatusCode);
    AddDen(keys);
    ErrorReporting::RecordException(name, message, keys);
}

void LogWarning(const std::string& message) {
    // Goes to the report's log, not out as an exception of its own, and carries the time but not
    // the den.
    ErrorReporting::RecordLog(
        engine::FormatText("({0}) [Nakama] [Dens] {1}", float(engine::Time::Now()), message));
}

} // namespace game::VGDenUtils
