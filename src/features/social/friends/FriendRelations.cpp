// Whom the player knows, and what friends do for each other.
#include "data/time/VGDate.h"
#include "features/social/api/Recover.h"
#include "features/social/friends/VGNakamaFriendService.h"
#include "texts/Localization.h"
#include "ui/widgets/Portrait.h"

#include <algorithm>

using engine::Promise;

namespace game {

// On the server's clock.
static double SecondsUntil(std::int64_t unixSeconds) {
    // A time that has passed gives 0, not a negative number: 90 seconds ahead gives 90, 10 seconds
    // ago gives 0.
    const engine::DateTime end = engine::DateTime::FromUnixSeconds(unixSeconds);
    return std::max(0., (end - VGDate::ServerUtcNow()).TotalSeconds());
}

// --- Friends ---

Promise<bool> VGNakamaFriendService::FetchFriends() {
    // Callers may ask freely: a fresh list is answered without the server, and Expire is the way
    // to force a new request.
    if (!m_friends.IsStale()) return Promise<bool>::Resolved(true);
    return m_friendApi.GetFriends().Then([this, before = m_friends.TimesChanged()](const auto& relations) {
        // The list was changed here while the request was under way, for instance by an
        // invitation. The answer may be older than that change and would overwrite it, so it is
        // dropped and the server is asked again.
        if (relations && before != m_friends.TimesChanged()) return FetchFriends();
        if (relations) m_friends.Fill(*relations);
        return Promise<bool>::Resolved(relations.has_value());
    });
}

Promise<std::optional<std::vector<ISocialModuleFriendService::Friend>>>
VGNakamaFriendService::GetFriendLists() {
    using List = std::optional<std::vector<Friend>>;
    return SignedIn([=, this] {
        return FetchFriends().Then(
            [this](bool isThere) { return isThere ? List(m_friends.GetList()) : List(); });
    });
}

// Makes a new friend on each call and doesn't add him to m_friends, so lookups there don't find
// him through this.
ISocialModuleFriendService::Friend VGNakamaFriendService::GetNPC() const {
    const auto zazo = std::make_shared<VGUserModel::Friend>();
    zazo->ProfileType = VGUserModel::Friend::Guide;
    zazo->Id = zazo->OmbreviaId = "10000000000000000000000000000001";
    zazo->Tag = "AAAAAAAAAA";
    zazo->Name = zazo->CampName = Localization::Translate("Friends/Zazo_Camp");
    zazo->ProfilePicUrl = Portrait::k_guide;
    zazo->DragonPower = zazo->Score = zazo->StarCount = 500;
    zazo->DragonsDiscovered = 1000;
    return zazo;
}

Promise<VGUserModel::Ref> VGNakamaFriendService::GetUserByTag(const std::string& tag) {
    return SignedIn([=, this] {
        // A friend is answered from the list; the server is asked only for others.
        const Friend known = m_friends.GetFriendByTag(tag);
        return known ? Promise<User>::Resolved(known) : m_friendApi.FindUser(tag);
    });
}

Promise<bool> VGNakamaFriendService::InviteFriend(const User& user) {
    return SignedIn([=, this] {
        return m_friendApi.AddFriend(user->Id).Then([=, this](bool isDone) {
            if (!isDone) return false;
            // Shown as pending right away, so CanInvite is false for him before the friend list
            // has been fetched again.
            m_friends.AddPending(user);
            m_friends.Expire(); // both may have asked: then they are friends
            SuggestionCache::Remove(user->Id);
            return true;
        });
    });
}
bool VGNakamaFriendService::CanInvite(const std::string& userId) const {
    // Before the player's own data is there, the check against himself is skipped.
    return !m_friends.IsPending(userId) && !m_friends.IsFriend(userId) &&
           !(m_myUser && m_myUser->Id == userId);
}
bool VGNakamaFriendService::HasInviteBeenSent(const std::string& userId) const {
    return m_friends.IsPending(userId);
}

Promise<InvitationAnswer>
VGNakamaFriendService::RespondFriendRequest(std::shared_ptr<VGFriendRequestModel> request,
                                            FriendRequestResponseType response) {
    using enum FriendRequestResponseType;
    return SignedIn([=, this] {
        const std::string sender = request->SenderId;
        const Promise<InvitationAnswer> answered =
            response == ACCEPT
                ? m_friendApi.AcceptInvitation(sender, request->RequestKey)
                : m_friendApi.DeclineInvitation(sender, request->RequestKey, response == REJECT_AND_BLOCK);
        return answered.Then([=, this](InvitationAnswer answer) {
            // After a failure the request and the pending sender stay, so the player can answer
            // again. Any other answer settles the request.
            if (answer == InvitationAnswer::Failed) return answer;
            m_notifications.Remove(request->RequestKey);
            SuggestionCache::Remove(sender);
            // Has to come before RemovePending, as AcceptPending gets only the id and needs the
            // pending entry. An answer other than Heard ends the request without making a friend
            // here.
            if (response == ACCEPT && answer == InvitationAnswer::Heard) m_friends.AcceptPending(sender);
            m_friends.RemovePending(sender);
            if (response == REJECT_AND_BLOCK) m_friends.Expire(); // to list him among the blocked
            return answer;
        });
    });
}

Promise<bool> VGNakamaFriendService::BlockPlayer(const User& user) {
    if (!user) {
        ErrorReporting::RecordException("BlockNullPlayer", "Tried to block a null player!");
        return Promise<bool>::Resolved(false);
    }
    return SignedIn([=, this] {
        return m_friendApi.BlockUser(user->Id).Then([=, this](bool isDone) {
            if (!isDone) return false;
            SuggestionCache::Remove(user->Id);
            // The blocked player isn't moved by hand; the next fetch brings the server's view of
            // him.
            m_friends.Expire();
            return true;
        });
    });
}
Promise<bool> VGNakamaFriendService::UnblockPlayer(const User& user) {
    return SignedIn([=, this] {
        return m_friendApi.UnblockUser(user->Id).Then([=, this](bool isDone) {
            // Unblocking makes nobody a friend again: he leaves the local list altogether.
            if (isDone) m_friends.RemoveFriend(user->Id);
            return isDone;
        });
    });
}

// --- Suggestions ---

Promise<std::optional<std::vector<VGUserModel::Ref>>> VGNakamaFriendService::GetFindFriendsList() {
    using Users = std::optional<std::vector<User>>;
    // Within the period the cache answers without signing in. After a failed request this caller
    // gets none, but later ones get what the cache holds until the period is over.
    if (!SuggestionCache::IsExpired()) return Promise<Users>::Resolved(SuggestionCache::Read());
    return SignedIn([=, this] {
        return m_friendApi.FindSuggestions().Then([](const Users& users) {
            SuggestionCache::StartPeriod(); // also after a failure
            if (users) SuggestionCache::Write(*users);
            return users;
        });
    });
}

// --- Gifts ---

void VGNakamaFriendService::TakeGiftCounts(const VGNakamaFriendApi::Payload::Metadata::Gifts& gifts) {
    // The caller has to make sure that m_myUser is there. The server counts in milliseconds and
    // SecondsUntil in seconds: 1700000000000 becomes 1700000000.
    m_myUser->GiftRecipients = gifts.recipients;
    m_myUser->GiftResetTimestamp = gifts.reset_timestamp / 1000;
}

bool VGNakamaFriendService::IsGiftPeriodOver() const {
    return m_myUser && SecondsUntil(m_myUser->GiftResetTimestamp) <= 0;
}
int VGNakamaFriendService::GetNumberOfGiftsLeftToSend() const {
    // Once the reset time has passed, the old count no longer matters and the full limit applies,
    // without asking the server. With a limit of 5 and 2 sent, 3 are left; more sent than allowed
    // gives 0.
    return !m_myUser || IsGiftPeriodOver() ? GIFT_LIMIT : std::max(GIFT_LIMIT - m_myUser->GiftsSent(), 0);
}
bool VGNakamaFriendService::IsGiftingInCooldown() const {
    // True from the first gift sent until the reset, not just when none are left.
    return GetNumberOfGiftsLeftToSend() < GIFT_LIMIT;
}
bool VGNakamaFriendService::HasUserBeenSentGift(const std::string& userId) const {
    // The list of recipients isn't cleared at the reset, so the period has to be checked along
    // with it.
    return m_myUser && !IsGiftPeriodOver() &&
           std::ranges::find(m_myUser->GiftRecipients, userId) != m_myUser->GiftRecipients.end();
}
double VGNakamaFriendService::SecondsToNewGifts() const {
    return m_myUser ? SecondsUntil(m_myUser->GiftResetTimestamp) : 0;
}

Promise<GiftErrorCode> VGNakamaFriendService::SendGiftToUser(const User& user, const std::string& giftId) {
    using Counted = VGNakamaFriendApi::Payload::Metadata;
    const auto read = [this](const RpcResponse<>& reply) {
        const auto code = GiftErrorCode(reply.status_code);
        if (code == GiftErrorCode::Success && m_myUser)
            TakeGiftCounts(engine::FromJson<Counted::Gifts>(reply.payload));
        // The two refusals show that the counts here are behind. They are fetched on the side: the
        // caller gets the code at once, perhaps before the new counts have arrived.
        if (code == GiftErrorCode::RecipientAlreadySent || code == GiftErrorCode::RecipientLimitReached)
            m_friendApi
                .GetMetadata() // the server has counted more, from another device or a lost answer
                .Then([this](const Counted& counted) {
                    if (m_myUser) TakeGiftCounts(counted.gifts);
                })
                .Forget();
        return code;
    };
    return SignedIn([=, this] { return m_friendApi.SendGift(user->Id, giftId).Then(read); },
                    GiftErrorCode::ServerError);
}

// --- Invitations ---

void VGNakamaFriendService::TakeInviteCounts(const VGNakamaFriendApi::Payload::Metadata::Invite& invites) {
    // Needs m_myUser, like TakeGiftCounts, and turns milliseconds into seconds in the same way.
    m_myUser->InvitesSent = invites.invites_sent;
    m_myUser->RewardsClaimed = invites.rewards_claimed;
    m_myUser->InviteResetTimestamp = invites.reset_timestamp / 1000;
    m_isInviteDayFull = invites.is_day_full;
}

Promise<bool> VGNakamaFriendService::SocialInviteSent() {
    return SignedIn([=, this] {
        return m_friendApi.SendSocialNetworkInvite().Then(
            [this](const VGNakamaFriendApi::InviteResponse& sent) {
                if (!m_myUser) return false;
                // Looked at before success, because a refused invitation can also bring the time
                // of the next reset. Without a time, the known values stay.
                if (sent.timestamp > 0) {
                    m_myUser->InviteResetTimestamp = sent.timestamp / 1000;
                    m_isInviteDayFull = sent.isDayFull;
                }
                if (sent.success) ++m_myUser->InvitesSent;
                return sent.success;
            });
    });
}
bool VGNakamaFriendService::IsSocialInviteInCooldown() const {
    // The flag stays set when the day ends; it is the time running out that ends the cooldown.
    return m_isInviteDayFull && SecondsToNewInvites() > 0;
}
double VGNakamaFriendService::SecondsToNewInvites() const {
    return m_myUser ? SecondsUntil(m_myUser->InviteResetTimestamp) : 0;
}
Promise<bool> VGNakamaFriendService::TryClaimSocialDragon() {
    const Promise<bool> claimed = SignedIn([=, this] {
        if (!CanClaimSocialDragon()) return Promise<bool>::Resolved(false);
        // The answer to the claim itself is ignored. What counts is the metadata read afterwards:
        // true means that there is nothing left to claim, even if an earlier claim did it and its
        // answer was lost.
        return m_friendApi.ClaimSocialReward().Then([this](bool) {
            using Counted = VGNakamaFriendApi::Payload::Metadata; // the server may have heard of it before
            return m_friendApi.GetMetadata().Then([this](const Counted& counted) {
                if (m_myUser) TakeInviteCounts(counted.invite);
                return !CanClaimSocialDragon();
            });
        });
    });
    // An exception on the way counts as not claimed, so callers only have to deal with true and
    // false.
    return Recover(claimed, [](const std::exception&) { return false; });
}

} // namespace game
