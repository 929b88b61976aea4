#pragma once

#include "features/social/api/VGNakamaGroupApi.h"

namespace game {

// What the analytics hear of the dens.
class VGDenAnalyticsHelper {
public:
    static void TrackDenUIClick(const std::string& element);  // "Chat", "Create:Confirm"
    static void TrackDenCastleClick(const std::string& type); // "unlocked", "no_profile", "locked"
    static void TrackDenLeave(RpcResponseCode status, const std::string& denId, const std::string& denName,
                              int memberCount);
    static void TrackDenDelete(RpcResponseCode status, const std::string& denId);
    static void TrackDenCreateSpend();
    static void TrackDenCreateRejected(const std::string& name, const std::string& description);
    static void TrackDenDetails(const std::string& denId); // a den of the search was looked at
    static void SetSearchParams(const std::string& name, const std::string& languageCode, int minDragonPower,
                                int playType); // before each search

    // Of the chat, since they were last told.
    static inline int ApprovedMessages = 0, RejectedMessages = 0, ApprovedLength = 0, LengthLimitHits = 0;
    static void TryDumpDenChatStats();
};

} // namespace game
