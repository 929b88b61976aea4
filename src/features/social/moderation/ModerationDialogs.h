#pragma once

#include "features/social/api/VGUserModel.h"
#include "features/social/moderation/IKestrinService.h"

namespace game {

// What the dialogs need of a player.
struct ReportedPlayer {
    ReportedPlayer() = default;
    ReportedPlayer(const VGUserModel& user) : id(user.OmbreviaId), name(user.Name) {}
    std::string id, name;
};

struct ModalReportDefinition : ModalDialogDefinition {
    ModalReportDefinition(ReportType type, std::string id, std::string name)
        : ModalDialogDefinition("Modal_Report"),
          reportType(type),
          reportedId(std::move(id)),
          displayInfo(std::move(name)) {}
    ReportType reportType;
    std::string reportedId, displayInfo;
    std::string words;      // that the player has typed so far
    std::size_t reason = 0; // that he has chosen, of KestrinReportManager::Reasons
};

struct ModalBlockOrReportDefinition : ModalDialogDefinition {
    ModalBlockOrReportDefinition(ReportedPlayer player, Action onBlock)
        : ModalDialogDefinition("Modal_BlockOrReport"),
          friendModel(std::move(player)),
          onBlockAction(std::move(onBlock)) {}
    ReportedPlayer friendModel;
    Action onBlockAction; // after a further question
};

struct ModalBlockUnBlockDefinition : ModalDialogDefinition {
    ModalBlockUnBlockDefinition(bool isBlock, ReportedPlayer player, Action action)
        : ModalDialogDefinition("Modal_BlockUnBlock"),
          isBlockAction(isBlock),
          friendModel(std::move(player)),
          onAction(std::move(action)) {}
    bool isBlockAction; // else it takes a block back
    ReportedPlayer friendModel;
    Action onAction;
};

// He can't meet others for a while, or for good.
struct ModalBanReceivedDefinition : ModalDialogDefinition {
    explicit ModalBanReceivedDefinition(StateData state)
        : ModalDialogDefinition("Modal_BanReceived"), userStateData(std::move(state)) {}
    StateData userStateData;
};

// A warning: it takes nothing away.
struct ModalReportReceivedDefinition : ModalDialogDefinition {
    explicit ModalReportReceivedDefinition(StateData state, std::string den = {})
        : ModalDialogDefinition("Modal_ReportReceived"), stateData(std::move(state)), id(std::move(den)) {}
    StateData stateData;
    std::string id; // of the den that is warned; "": the player is
};

} // namespace game
