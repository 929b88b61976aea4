#pragma once

#include "engine/base/Enum.h"
#include "engine/base/Fields.h"
#include "framework/services/IService.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <functional>
#include <optional>
#include <string>

namespace game {

ENUM(ReportType, int, Message = 0, User = 1, Den = 2)

// What a player tells the moderators of somebody else.
struct PlayerReport {
    ReportType type = ReportType::User;
    std::string id;      // of the player (VGUserModel::OmbreviaId), the den or the message
    std::string reason;  // "inappropriate_name"
    std::string words;   // the player's own
    std::string groupId; // the den in which a message stands
};

// How the moderators see the player, or his den.
struct StateData {
    std::string state = "CLEAR"; // or WARNED, MUTED, MUTED_PERMANENTLY, BANNED, BANNED_PERMANENTLY
    std::string incidentTag, reasonId;
    bool isInformed = false;                     // the player has seen it
    std::optional<std::int64_t> expireTimestamp; // Unix seconds of the server; none: no end is known
    FIELDS(StateData, state, incidentTag, reasonId, isInformed, expireTimestamp)

    bool operator==(const StateData&) const = default;
    bool IsClear() const { return state == "CLEAR"; }
    bool IsWarned() const { return state == "WARNED"; }
    bool IsMuted() const { return state.starts_with("MUTED"); }
    bool IsBanned() const { return state.starts_with("BANNED"); }
    bool IsForGood() const { return state.ends_with("_PERMANENTLY"); }
};

// Speaks with the moderators. Features ask KestrinReportManager, which knows more.
class IKestrinService : public IService {
public:
    using StateCallback = std::function<void(const StateData&)>;

    virtual void Report(const PlayerReport& report, Action succeeded,
                        std::function<void(int errorCode)> failed) = 0;
    virtual bool CanReport(ReportType type, const std::string& id) const = 0; // once a day

    // Both call back at once with what is known, and again when the server has said otherwise.
    virtual void GetUserState(StateCallback callback) = 0;
    virtual void GetGroupState(const std::string& groupId, StateCallback callback) = 0;
    // The player has seen what was said of him, or of his den.
    virtual void SetUserInformed() = 0;
    virtual void SetGroupInformed(const std::string& groupId) = 0;
};

} // namespace game
