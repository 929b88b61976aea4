#pragma once

#include "engine/base/Event.h"
#include "engine/object/Promise.h"
#include "features/social/api/VGUserModel.h"
#include "features/social/friends/VGGiftManager.h"
#include "framework/services/IService.h"

#include <functional>
#include <optional>
#include <string>
#include <vector>

namespace game {

struct VGFriendRequestModel;

ENUM(FriendRequestResponseType, int, ACCEPT = 0, REJECT = 1, REJECT_AND_BLOCK = 3)

// The player among others. Questions are answered from what is known; what needs the server signs in before
// if need be. No promise is rejected: a failure is false, null or nothing, and was reported.
class ISocialModuleFriendService : public IService {
public:
    template <class T> using Promise = engine::Promise<T>;
    using User = VGUserModel::Ref;
    using Friend = std::shared_ptr<VGUserModel::Friend>;
    using Request = std::shared_ptr<VGBaseRequestModel>;
    using Requests = std::vector<Request>;

    // The player has a profile: after signing in, and after each change.
    static inline engine::Event<const VGUserModel::Player&> Event_LoadedFriendProfile;
    // The server knows the player as somebody new: it is another server, or another account. What was kept of
    // the former one counts no more.
    static inline engine::Event<> Event_BecameSomebodyElse;

    virtual Promise<bool> Authenticate() = 0;
    virtual bool IsSocialModuleEnabled() const = 0;
    virtual std::shared_ptr<VGUserModel::Player> GetMyUserModel() const = 0; // null until he is signed in

    // --- The player's own profile ---
    virtual bool CanSetCampProfile() const = 0; // signed in
    virtual bool HasCampProfileBeenSet() const = 0;
    virtual Promise<bool> SetProfileInfo(const std::string& campName, const std::string& picture) = 0;
    virtual Promise<bool> SetUserStats(const SocialStats& stats) = 0;

    // --- Friends ---
    virtual Promise<std::optional<std::vector<Friend>>> GetFriendLists() = 0; // with those who are blocked
    virtual void ExpireLists() = 0; // of friends and requests: the next ones come from the server in any case
    virtual Friend GetNPC() const = 0; // the guide, whose camp all may visit
    virtual Promise<User> GetUserByTag(const std::string& tag) = 0;
    virtual Promise<bool> InviteFriend(const User& user) = 0;
    virtual bool CanInvite(const std::string& userId) const = 0;
    virtual bool HasInviteBeenSent(const std::string& userId) const = 0; // or he has asked
    virtual Promise<InvitationAnswer> RespondFriendRequest(std::shared_ptr<VGFriendRequestModel> request,
                                                           FriendRequestResponseType response) = 0;
    virtual Promise<bool> BlockPlayer(const User& user) = 0;
    virtual Promise<bool> UnblockPlayer(const User& user) = 0;
    // The camp opens unless the player no longer wants it when the server answers.
    virtual Promise<bool> VisitCamp(const User& user, std::function<bool()> isWanted = {}) = 0;

    // --- Whom the player might like to meet: others every four hours ---
    virtual Promise<std::optional<std::vector<User>>> GetFindFriendsList() = 0;
    virtual bool IsSuggestionsCacheExpired() const = 0;
    virtual double SecondsToNewSuggestions() const = 0;

    // --- Gifts: one to each friend, five in a day ---
    virtual Promise<GiftErrorCode> SendGiftToUser(const User& user, const std::string& giftId) = 0;
    virtual bool HasUserBeenSentGift(const std::string& userId) const = 0;
    virtual int GetNumberOfGiftsLeftToSend() const = 0;
    virtual bool IsGiftingInCooldown() const = 0;
    virtual double SecondsToNewGifts() const = 0;

    // --- Invitations outside the game: four earn a dragon ---
    static constexpr int k_invitesForDragon = 4;
    virtual int GetSocialInvitesSent() const = 0;
    virtual Promise<bool> SocialInviteSent() = 0;
    virtual bool IsSocialInviteInCooldown() const = 0;
    virtual double SecondsToNewInvites() const = 0;
    virtual bool CanClaimSocialDragon() const = 0;
    virtual Promise<bool> TryClaimSocialDragon() = 0;

    // --- The inbox: gifts, requests, and results of competitions ---
    // What waits, of one code or (0) of all, ten at most. Asks the server when it last did so some time ago;
    // then SystemEventType::OnPersistentNotificationParsed follows.
    virtual Promise<std::optional<Requests>> GetRequestsList(int code = 0) = 0;
    virtual Requests GetCachedNotificationsList(int code, int limit) const = 0;
    virtual int GetRequestCount() const = 0; // without results
    virtual Promise<bool> ConsumeNotifications(const std::vector<std::string>& ids) = 0;

    // --- The account ---
    // So that the player's Facebook account also leads to this social account. One that belongs to another
    // already counts as done.
    virtual Promise<bool> LinkFacebook() = 0;
    // Takes it away from whichever social account had it.
    virtual Promise<bool> HijackFacebookLink() = 0;
    // This device joins the account whose save it was handed: that one's tag and id. The player is signed in
    // there.
    virtual Promise<bool> SetAsSecondaryDevice(const std::string& friendTag, const std::string& nakamaId) = 0;
};

} // namespace game
