#pragma once

#include "features/social/api/VGUserModel.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/infra/VGJson.h"

namespace game {

// Somebody asks to be a friend.
struct VGFriendRequestModel : VGBaseRequestModel {
    static constexpr int k_code = -2;
    VGFriendRequestModel(std::string senderId, User to, std::string requestKey)
        : VGBaseRequestModel(k_code, nullptr, std::move(to), std::move(requestKey)),
          SenderId(std::move(senderId)) {}
    std::string SenderId;
};

// A friend sent something.
struct VGGiftRequestModel : VGBaseRequestModel {
    static constexpr int k_code = 10;
    VGGiftRequestModel(std::string senderId, User to, std::string requestKey, std::string giftId)
        : VGBaseRequestModel(k_code, nullptr, std::move(to), std::move(requestKey)),
          SenderID(std::move(senderId)),
          GiftID(std::move(giftId)) {}
    std::string SenderID, GiftID; // the gift is the name of an object
};

// What players do with each other, as calls to the social backend. It knows no rules and keeps nothing. The
// session must have begun. A failure is logged, and is an answer as shown; only GetMetadata is rejected.
class VGNakamaFriendApi {
public:
    struct Payload {
        using Stats = SocialStats;
        using User = SocialUser;
        using UserMetadata = SocialUserMetadata;

        // What the server counts of this player. Times are milliseconds.
        struct Metadata {
            struct Gifts {
                std::vector<std::string> recipients;
                std::int64_t reset_timestamp = 0;
                FIELDS(Gifts, recipients, reset_timestamp)
            };
            struct Invite {
                int rewards_claimed = 0, invites_sent = 0;
                std::int64_t reset_timestamp = 0;
                bool is_day_full = false; // no more count until then
                FIELDS(Invite, rewards_claimed, invites_sent, reset_timestamp, is_day_full)
            };
            Gifts gifts;
            Invite invite;
            FIELDS(Metadata, gifts, invite)
        };
        struct Gift { // a gift notification's content
            std::string gift_id;
            FIELDS(Gift, gift_id)
        };
    };
    struct NotificationResponse {
        bool success = false;
        std::string cursor; // for the next listing
        ReadableEntries<SocialNotification> notifications;
        FIELDS(NotificationResponse, cursor, notifications)
    };
    struct VisitData {
        std::string camp, dragons; // packed, as uploaded
        FIELDS(VisitData, camp, dragons)
    };
    struct VisitResponse {
        bool success = false;
        VisitData data;
    };
    struct InviteResponse {
        bool success = false;
        std::int64_t timestamp = 0; // until which invites are counted, in milliseconds
        bool isDayFull = false;     // no more count until then
    };
    template <class T> using Promise = engine::Promise<T>;

    explicit VGNakamaFriendApi(std::shared_ptr<VGNakamaSessionApi> sessionApi)
        : m_sessionApi(std::move(sessionApi)) {}

    // --- The player's own profile ---
    // Gives the tag of the profile; none when it wasn't made.
    Promise<std::optional<std::string>> CreateProfile(const std::string& displayName,
                                                      const std::string& avatarUrl);
    Promise<bool> UpdateInfo(const std::string& displayName, const std::string& avatarUrl);
    Promise<bool> UpdateStats(const SocialStats& stats);
    Promise<Payload::Metadata> GetMetadata();

    // --- Other players ---
    Promise<std::optional<ReadableEntries<SocialUser>>> GetUsers(const std::vector<std::string>& ids);
    Promise<VGUserModel::Ref> FindUser(const std::string& tag);              // null: nobody
    Promise<std::optional<std::vector<VGUserModel::Ref>>> FindSuggestions(); // none on a failure
    Promise<std::optional<ReadableEntries<SocialFriend>>> GetFriends();      // also requests and blocks
    Promise<bool> AddFriend(const std::string& userId);                      // asks, or accepts who asked
    Promise<bool> RemoveFriend(const std::string& userId);
    Promise<bool> BlockUser(const std::string& userId);
    Promise<bool> UnblockUser(const std::string& userId);
    Promise<VisitResponse> VisitFriend(const std::string& userId);

    // --- The inbox ---
    Promise<InvitationAnswer> AcceptInvitation(const std::string& userId, const std::string& notificationId);
    Promise<InvitationAnswer> DeclineInvitation(const std::string& userId, const std::string& notificationId,
                                                bool block);
    Promise<NotificationResponse> GetNotifications(int limit, const std::string& cursor = {});
    Promise<bool> ConsumeNotifications(const std::vector<std::string>& ids);

    // --- Gifts and invitations ---
    // The status is a GiftErrorCode, the payload of a success Payload::Metadata::Gifts.
    Promise<RpcResponse<>> SendGift(const std::string& toUserId, const std::string& giftId);
    Promise<InviteResponse> SendSocialNetworkInvite(); // counts one that was shared outside the game
    Promise<bool> ClaimSocialReward();

private:
    Promise<InvitationAnswer> AnswerInvitation(const std::string& call, const std::string& userId,
                                               const std::string& notificationId, const std::string& what);

    std::shared_ptr<VGNakamaSessionApi> m_sessionApi;
};

} // namespace game
