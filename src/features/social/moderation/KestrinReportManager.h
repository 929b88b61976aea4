#pragma once

#include "engine/base/Event.h"
#include "features/social/moderation/IKestrinService.h"

#include <vector>

namespace game {

// Whether the player may meet others, and his way to report them. All questions answer at once from what is
// known, and ask the server anew, every ten seconds at most. With reporting switched off there are no
// sanctions, and no dialog opens.
//
//   if (KestrinReportManager::ShowBan() || KestrinReportManager::ShowWarning()) return; // in place of the
//   hub
class KestrinReportManager {
public:
    static void Init();

    static bool IsBanned(); // he can't meet others
    static bool IsMuted();  // he can't write
    static bool ShouldWarnPlayer();
    static bool ShouldWarnDen();              // his own
    static StateData GetUserState();          // for the reason, and the end
    static engine::Event<> OnUserStateChange; // he was banned or muted, or that is over

    // Each shows its notice, if there is anything to say, and tells whether it did.
    static bool ShowBan();
    static bool ShowWarning();
    static bool ShowDenWarning();

    // A player's id is VGUserModel::OmbreviaId; a message's name is that of its author.
    static bool CanReport(ReportType type, const std::string& id);                       // not twice a day
    static void Report(ReportType type, const std::string& id, const std::string& name); // opens the dialog

    struct Reason {
        std::string id, term;
    };
    static std::vector<Reason> Reasons(ReportType type);
    static std::string GetReportReason(const StateData& state); // "Reason: An unkind name"; "" without one
};

} // namespace game
