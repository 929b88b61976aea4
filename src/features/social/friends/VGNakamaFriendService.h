/*
 * Declares the service through which the game deals with the friend server: sign-in, profile,
 * friends, gifts, invites, inbox and account links. The service and its friend API share one
 * session object. Requests return promises, and SignedIn is the gate that has a player signed in
 * before a request is made. What is known of the player stands in m_myUser, and what is known of
 * others in the books and the suggestion cache, from which the plain getters answer at once.
 */
#pragma once

#include "engine/object/Task.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/friends/FriendsBook.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/NotificationsBook.h"
#include "features/social/friends/SuggestionCache.h"
#include "framework/services/AbstractService.h"

#include <memory>

namespace game {

// Comes with SystemEventType::OnPersistentNotificationParsed. What was read stands in the service's lists.
struct OnPersistentNotificationsParsedData {
    // Starts as false, so the event tells of a failure unless whoever raises it says otherwise.
    // Listeners have to look at it before they take the lists as fresh.
    bool IsParsedSuccessfully = false;
};

class VGNakamaFriendService : public AbstractService, public ISocialModuleFriendService {
public:
    // Where the key-value store keeps who the player is among others; cloud saves carry both.
    static constexpr char FRIEND_TAG_USERPREF[] = "FRIEND_TAG", NAKAMA_USERID[] = "__NAKAMA_USERID";
    static constexpr int GIFT_LIMIT = 5;

    // The friend API is built from the member, as the parameter has been moved from by then. This
    // relies on m_sessionApi being declared before m_friendApi.
    explicit VGNakamaFriendService(std::shared_ptr<VGNakamaSessionApi> sessionApi)
        : m_sessionApi(std::move(sessionApi)), m_friendApi(m_sessionApi) {}
    // Only sets the sign-in going and doesn't wait for it. Requests made in the meantime join the
    // same attempt through SignedIn.
    void Start() override { Authenticate(); }

    Promise<bool> Authenticate() override;
    bool IsSocialModuleEnabled() const override;
    // Null until the first sign-in succeeds, after one that the server refused, and after Logout,
    // so callers have to check it.
    std::shared_ptr<VGUserModel::Player> GetMyUserModel() const override { return m_myUser; }

    bool CanSetCampProfile() const override;
    // Asks the model alone and not the session, so it can still be true while CanSetCampProfile is
    // false.
    bool HasCampProfileBeenSet() const override { return m_myUser && !m_myUser->CampName.empty(); }
    Promise<bool> SetProfileInfo(const std::string& campName, const std::string& picture) override;
    Promise<bool> SetUserStats(const SocialStats& stats) override;

    Promise<std::optional<std::vector<Friend>>> GetFriendLists() override;
    void ExpireLists() override { m_friends.Expire(), m_notifications.Expire(); }
    Friend GetNPC() const override;
    Promise<User> GetUserByTag(const std::string& tag) override;
    Promise<bool> InviteFriend(const User& user) override;
    bool CanInvite(const std::string& userId) const override;
    bool HasInviteBeenSent(const std::string& userId) const override;
    Promise<InvitationAnswer> RespondFriendRequest(std::shared_ptr<VGFriendRequestModel> request,
                                                   FriendRequestResponseType response) override;
    Promise<bool> BlockPlayer(const User& user) override;
    Promise<bool> UnblockPlayer(const User& user) override;
    Promise<bool> VisitCamp(const User& user, std::function<bool()> isWanted) override;

    Promise<std::optional<std::vector<User>>> GetFindFriendsList() override;
    bool IsSuggestionsCacheExpired() const override { return SuggestionCache::IsExpired(); }
    double SecondsToNewSuggestions() const override { return SuggestionCache::SecondsLeft(); }

    Promise<GiftErrorCode> SendGiftToUser(const User& user, const std::string& giftId) override;
    bool HasUserBeenSentGift(const std::string& userId) const override;
    int GetNumberOfGiftsLeftToSend() const override;
    bool IsGiftingInCooldown() const override;
    double SecondsToNewGifts() const override;

    // Counts as 0 while there is no model; CanClaimSocialDragon judges by the same number.
    int GetSocialInvitesSent() const override { return m_myUser ? m_myUser->InvitesSent : 0; }
    Promise<bool> SocialInviteSent() override;
    bool IsSocialInviteInCooldown() const override;
    double SecondsToNewInvites() const override;
    bool CanClaimSocialDragon() const override { return GetSocialInvitesSent() >= k_invitesForDragon; }
    Promise<bool> TryClaimSocialDragon() override;

    Promise<std::optional<Requests>> GetRequestsList(int code) override;
    // Reads only what the book already holds, where GetRequestsList gives a promise.
    Requests GetCachedNotificationsList(int code, int limit) const override {
        return m_notifications.GetListOfType(code, limit);
    }
    int GetRequestCount() const override { return m_notifications.GetCount(); }
    Promise<bool> ConsumeNotifications(const std::vector<std::string>& ids) override;

    Promise<bool> LinkFacebook() override;
    Promise<bool> HijackFacebookLink() override;
    Promise<bool> SetAsSecondaryDevice(const std::string& friendTag, const std::string& nakamaId) override;

private:
    // --- Signing in ---
    bool IsSignedIn() const;
    // To be started through Authenticate, which keeps two attempts from running side by side and
    // turns exceptions into a no.
    engine::Task<bool> SignIn();
    // Needs the session's account to be there. It makes a new model each time, so a pointer got
    // earlier from GetMyUserModel no longer follows the player.
    void GreetPlayer(const VGNakamaFriendApi::Payload::Metadata& counted);
    void ForgetOthers(); // whom the former account knew
    void Logout();
    // What `ask` answers once the player is signed in; else the answer of who can't be.
    template <class Ask, class Answer = typename std::invoke_result_t<Ask>>
    Answer SignedIn(Ask ask, typename engine::detail::PromisedBy<Answer>::Type otherwise = {}) {
        // Somebody signed in is served at once, within this call, and what `ask` throws here goes
        // straight to the caller.
        if (IsSignedIn()) return ask();
        // `ask` is copied and may run much later, so whatever it captures by pointer, the service
        // included, has to live until then. If the sign-in fails it isn't run at all and
        // `otherwise` is the answer: false for a bool unless the caller gives another. A type
        // whose empty value means success needs one of its own.
        return Authenticate().Then(
            [=](bool isSignedIn) { return isSignedIn ? ask() : Answer::Resolved(otherwise); });
    }
    engine::Promise<int> Call(const std::string& rpcName,
                              const engine::OrderedMap<std::string, std::string>& payload);

    void TakeGiftCounts(const VGNakamaFriendApi::Payload::Metadata::Gifts& gifts);
    void TakeInviteCounts(const VGNakamaFriendApi::Payload::Metadata::Invite& invites);
    bool IsGiftPeriodOver() const;
    Promise<bool> FetchFriends();

    // --- The inbox ---
    engine::Task<std::optional<Requests>> Poll(int code);
    engine::Task<bool> Read(std::vector<SocialNotification> notifications);
    engine::Task<bool> ReadGifts(std::vector<std::shared_ptr<VGGiftRequestModel>> gifts);
    engine::Task<bool> ReadFriendRequests(std::vector<std::shared_ptr<VGFriendRequestModel>> requests);

    std::shared_ptr<VGNakamaSessionApi> m_sessionApi;
    VGNakamaFriendApi m_friendApi;
    std::shared_ptr<VGUserModel::Player> m_myUser;
    bool m_isInviteDayFull = false; // no more count today
    // Empty until the first Authenticate. It stays after the attempt has ended, so its being there
    // doesn't mean that one is running; IsSettled tells that.
    std::optional<Promise<bool>> m_signingIn;
    FriendsBook m_friends;
    NotificationsBook m_notifications;
    // Belongs to one account's inbox, so ForgetOthers empties it together with m_notifications.
    std::string m_notificationCursor; // of this run
    // Perhaps he who sent something is the one whom the last list of players had damaged: then it isn't a
    // stranger's, and comes again.
    bool m_isSenderUnreadable = false;
};

} // namespace game
