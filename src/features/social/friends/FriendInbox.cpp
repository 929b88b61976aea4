// What waits for the player on the server.
#include "features/social/api/VGNakamaCompetitionApi.h"
#include "features/social/friends/VGNakamaFriendService.h"
#include "framework/events/SystemEventManager.h"
#include "framework/infra/VGJson.h"
#include "levels/GivenOnce.h"

using engine::Promise;
using engine::Task;

namespace game {

// Removes notifications here once the server has consumed them. If that fails, the gifts already
// given go all the same, so that they can't be taken twice, while the others stay for another try.
// With ids a and b, a failed call and only a given, a goes, b stays and the answer is false.
Promise<bool> VGNakamaFriendService::ConsumeNotifications(const std::vector<std::string>& ids) {
    return m_friendApi.ConsumeNotifications(ids).Then([=, this](bool isDone) {
        for (const std::string& id : ids) // of what was given the server hears again after the next start
            if (isDone || GivenOnce::Has("gift:" + id)) m_notifications.Remove(id);
        return isDone;
    });
}

Promise<std::optional<ISocialModuleFriendService::Requests>>
VGNakamaFriendService::GetRequestsList(int code) {
    return SignedIn([=, this]() -> Promise<std::optional<Requests>> { return Poll(code); });
}

// Tells listeners that a round of reading has ended, and whether it worked. Poll raises it before
// it looks at the result, so they hear of failures in Read too.
static void TellOfPoll(bool isRead) {
    SystemEventManager::Instance().RaiseEvent(SystemEventType::OnPersistentNotificationParsed,
                                              OnPersistentNotificationsParsedData{isRead});
}

// Asks the server only when the book is stale, and otherwise answers from what is already there.
// None means that some step failed; the cursor then stays where it was, and NoteUpdate isn't
// reached.
Task<std::optional<ISocialModuleFriendService::Requests>> VGNakamaFriendService::Poll(int code) {
    constexpr int k_mostAtOnce = 10, k_mostOnServer = 100;
    if (m_notifications.IsStale()) {
        const bool areFriendsKnown = co_await FetchFriends(); // gifts and requests come from them
        if (!areFriendsKnown) co_return std::nullopt;
        const VGNakamaFriendApi::NotificationResponse listed =
            co_await m_friendApi.GetNotifications(k_mostOnServer, m_notificationCursor);
        if (!listed.success) co_return std::nullopt;
        const Promise<bool> reading = Read(listed.notifications);
        const bool isRead = co_await reading;
        TellOfPoll(isRead);
        if (!isRead) co_return std::nullopt; // the same ones come again
        // Read may succeed although some senders couldn't be looked up. The flag is taken and
        // reset here, and the cursor then stays put, so that their notifications are listed again
        // by a later poll.
        const bool comeAgain = std::exchange(m_isSenderUnreadable, false);
        // An empty answer leaves the cursor alone.
        if (!listed.notifications.empty() && !comeAgain) m_notificationCursor = listed.cursor;
        m_notifications.NoteUpdate();
    }
    co_return m_notifications.GetListOfType(code, k_mostAtOnce);
}

// What doesn't read is reported, and stays out.
template <class T> static std::optional<T> ContentOf(const SocialNotification& notification) {
    return VGJson::Deserialize<T>(notification.content);
}

// What the den has won. None: it tells of something else, or doesn't read.
static NotificationsBook::Request EndOfCompetition(const SocialNotification& told,
                                                   const std::shared_ptr<VGUserModel::Player>& me) {
    using namespace VGNakamaCompetitionApi;
    // Both of the first two codes carry the same content and give the same model. Missing results
    // become empty ones, so the end of the competition is still told.
    switch (told.code) {
    case int(NotificationCode::CompetitionEnd):
    case int(NotificationCode::CompetitionJoin):
        if (const auto end = ContentOf<CompetitionEndNotificationMetadata>(told))
            return std::make_shared<CompetitionEndNotificationModel>(
                me, told.id, end->Results.value_or(TournamentResults()));
        return nullptr;
    case int(NotificationCode::CompetitionEnd_DenChest):
        if (const auto end = ContentOf<DenChestEndNotificationMetadata>(told))
            return std::make_shared<DenChestEndNotificationModel>(me, told.id, end->Results, end->DenID);
        return nullptr;
    default:
        return nullptr;
    }
}

// Sorts the notifications by code. Accepted invitations and competition ends are dealt with at
// once; gifts and friend requests are collected first, because their senders may have to be
// fetched, and one request can then serve them all.
Task<bool> VGNakamaFriendService::Read(std::vector<SocialNotification> notifications) {
    constexpr int k_acceptedInvite = -3;
    std::vector<std::string> settled; // on the server they have done their work
    std::vector<std::shared_ptr<VGGiftRequestModel>> gifts;
    std::vector<std::shared_ptr<VGFriendRequestModel>> requests;
    for (const SocialNotification& told : notifications) {
        switch (told.code) {
        case k_acceptedInvite:
            m_friends.AcceptPending(told.sender_id);
            settled.push_back(told.id);
            break;
        case VGGiftRequestModel::k_code: {
            const auto gift = ContentOf<VGNakamaFriendApi::Payload::Gift>(told);
            // Comes before the check of the content: a gift that was already given is consumed on
            // the server even if its content no longer reads, and isn't offered again.
            if (GivenOnce::Has("gift:" + told.id)) // the answer to its end was lost
                settled.push_back(told.id);
            else if (gift && !gift->gift_id.empty() && !told.sender_id.empty())
                gifts.push_back(
                    std::make_shared<VGGiftRequestModel>(told.sender_id, m_myUser, told.id, gift->gift_id));
            break;
        }
        case VGFriendRequestModel::k_code:
            requests.push_back(std::make_shared<VGFriendRequestModel>(told.sender_id, m_myUser, told.id));
            break;
        default:
            if (const NotificationsBook::Request end = EndOfCompetition(told, m_myUser))
                m_notifications.Add(end);
        }
    }
    // Nobody waits for this. If it gets lost, the gifts among them are still known to GivenOnce.
    if (!settled.empty()) m_friendApi.ConsumeNotifications(settled).Forget();
    const bool areGiftsRead = co_await ReadGifts(gifts);
    // The requests are read even if the gifts failed, so one failure doesn't keep the other kind
    // out of the book.
    const bool areRequestsRead = co_await ReadFriendRequests(requests);
    const bool isAllRead = areGiftsRead && areRequestsRead;
    co_return isAllRead;
}

Task<bool> VGNakamaFriendService::ReadGifts(std::vector<std::shared_ptr<VGGiftRequestModel>> gifts) {
    const auto isStranger = [this](const auto& gift) { return !m_friends.IsFriend(gift->SenderID); };
    if (std::ranges::any_of(gifts, isStranger)) { // he may be a new friend
        // Without this FetchFriends would answer from the list it has, which doesn't know the
        // sender.
        m_friends.Expire();
        const bool areFriendsKnown = co_await FetchFriends();
        if (!areFriendsKnown) co_return false;
    }
    for (const auto& gift : gifts) {
        gift->From = m_friends.GetFriendById(gift->SenderID);
        if (gift->From) {
            m_notifications.Add(gift);
            continue;
        }
        // An incomplete friend list doesn't prove that the sender is a stranger, so the gift is
        // neither shown nor consumed. The flag makes Poll keep its cursor.
        if (!m_friends.IsWhole()) {
            m_isSenderUnreadable = true;
            continue;
        }
        // The list is whole and he isn't in it: the gift could not be shown later either, so it is
        // consumed and reported.
        m_friendApi.ConsumeNotifications({gift->RequestKey}).Forget();
        ErrorReporting::RecordException(
            "ParseFriendNotificationFailed", "Received a gift but failed to find friend ID",
            {{"friend_gift_sender_id", gift->SenderID}, {"friend_gift_id", gift->GiftID}});
    }
    // True also when senders were missing. False would make Poll give up the gifts that did read.
    co_return true;
}

Task<bool>
VGNakamaFriendService::ReadFriendRequests(std::vector<std::shared_ptr<VGFriendRequestModel>> requests) {
    std::vector<std::string> unknown;
    bool areAllReadable = true;
    // Only senders that aren't pending yet are fetched; if all are known, no request is made.
    for (const auto& request : requests)
        if (!m_friends.IsPending(request->SenderId)) unknown.push_back(request->SenderId);
    if (!unknown.empty()) {
        const auto users = co_await m_friendApi.GetUsers(unknown);
        if (!users) co_return false;
        for (const SocialUser& user : *users) m_friends.AddPending(VGUserModel::FromApiUser(user));
        // If some of the users didn't read, a missing sender may be one of those, and his request
        // is kept for later instead of being consumed.
        areAllReadable = users->isWhole;
    }
    std::vector<std::string> fromNobody, nobodies;
    for (const auto& request : requests) {
        request->From = m_friends.GetPending(request->SenderId);
        if (request->From) {
            m_notifications.Add(request);
            continue;
        }
        if (!areAllReadable) {
            m_isSenderUnreadable = true;
            continue;
        }
        // Both lists grow together, so that key and sender at the same place in the report belong
        // to one request.
        fromNobody.push_back(request->RequestKey);
        nobodies.push_back(request->SenderId);
    }
    if (fromNobody.empty()) co_return true;
    m_friendApi.ConsumeNotifications(fromNobody).Forget();
    ErrorReporting::RecordException("FriendsException", "Missing sender data in friend request",
                                    {{"sender_ids", engine::JsonText(engine::ToJson(nobodies))},
                                     {"notification_ids", engine::JsonText(engine::ToJson(fromNobody))}});
    co_return true;
}

} // namespace game
