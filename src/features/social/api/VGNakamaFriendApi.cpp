/*
 * Turns what players do with each other into requests to the backend and gives each result as a
 * typed promise. Named functions go through SendRpc and answer with a status and a payload; direct
 * calls go through Call and answer with plain JSON text. The readers passed to Then throw on a
 * reply they can't use, so a bad reply and a failed call reach the same recovery step. That step
 * is mostly OrElse, which puts a fallback in place of the error. Answering an invitation takes two
 * calls in a fixed order and is therefore a coroutine.
 */
#include "features/social/api/VGNakamaFriendApi.h"

#include "engine/base/Log.h"
#include "engine/base/NumberText.h"
#include "engine/object/Task.h"
#include "features/social/api/Recover.h"

using namespace engine;

namespace game {

namespace {

// The status by which the functions here report success. VisitFriend compares with
// RpcResponseCode::Success instead, so changing this constant doesn't reach it.
constexpr int k_friendsDone = 0;

// A failure is logged, and is an answer as well.
template <class T> Promise<T> OrElse(const Promise<T>& answer, T fallback, const std::string& what) {
    // Both captures are copies, as the handler may run after the caller has returned. With a bool
    // answer, false can be the server's refusal as well as a failure; only the failure leaves a
    // line in the log.
    return Recover(answer, [fallback, what](const std::exception& error) {
        Log::Error("[Nakama] " + what + " failed: " + error.what());
        return fallback;
    });
}

Promise<RpcResponse<>> CallFunction(VGNakamaSessionApi& session, const std::string& name,
                                    const Json& payload = {}) {
    // A call without arguments sends an empty text, because a null payload would otherwise be
    // written as the word null.
    return session.SendRpc(name, payload.is_null() ? "" : JsonText(payload)).Then(&RpcResponse<>::Read);
}
Promise<bool> IsFunctionDone(VGNakamaSessionApi& session, const std::string& name, const Json& payload = {}) {
    // Another status than 0 is an ordinary false here. The promise is rejected only when the call
    // fails or its reply can't be read.
    return CallFunction(session, name, payload).Then([](const RpcResponse<>& reply) {
        return reply.status_code == k_friendsDone;
    });
}
Promise<bool> IsCallDone(VGNakamaSessionApi& session, const std::string& name,
                         const std::vector<std::string>& ids) {
    // Gives true or is rejected, never false; the false that callers see is the fallback of
    // OrElse. SettleInvitation depends on this, as it tells the refusals apart by the exception.
    return session.Call(name, {{"ids", ids}}).Then([](const std::string& answer) {
        ParseJson(answer, "the answer"); // a stranger on the way says "200", too
        return true;
    });
}

template <class T> T ReadPayload(const RpcResponse<>& reply) {
    // Throwing here rejects the promise, so a reply without data isn't taken for one whose fields
    // are all at their defaults.
    if (reply.payload.is_null()) throw JsonError("there is no payload");
    return FromJson<T>(reply.payload);
}
template <class T> std::optional<ReadableEntries<T>> ReadList(const std::string& answer, const char* name) {
    // at() throws when the name is missing. The list is copied, since the parsed document it
    // belongs to ends with this statement.
    const Json list = ParseJson(answer, "the answer").at(name);
    if (list.is_null()) throw JsonError("it isn't there", name); // which is no empty list
    return FromJson<ReadableEntries<T>>(list);
}

} // namespace

// --- The player's own profile ---

using OptionalTag = std::optional<std::string>;

// Works in three steps: read the tag, turn any error into none, then check what is left. The last
// step also sees the none that Recover made, so a failed call leaves two records: its exception
// and the missing tag.
Promise<OptionalTag> VGNakamaFriendApi::CreateProfile(const std::string& displayName,
                                                      const std::string& avatarUrl) {
    const auto readTag = [](const RpcResponse<>& reply) {
        // The whole reply goes into the message, so the record shows what the server said.
        if (reply.status_code != k_friendsDone || reply.payload.is_null())
            throw InvalidOperation("create_profile returned error: " + JsonText(ToJson(reply)));
        // A payload without a tag gives "" here, and the last step makes it none: {"tag":"abc"}
        // ends as "abc", {} as no tag.
        return OptionalTag(reply.payload.value("tag", ""));
    };
    const auto tag = CallFunction(*m_sessionApi, "create_profile",
                                  {{"display_name", displayName}, {"avatar_url", avatarUrl}})
                         .Then(readTag);
    return Recover(tag,
                   [](const std::exception& error) {
                       ErrorReporting::RecordException(error);
                       return OptionalTag();
                   })
        .Then([](const OptionalTag& made) {
            if (made && !made->empty()) return made;
            ErrorReporting::RecordException("CreateProfileFail",
                                            "[Friends] Failed to create_profile: missing tag");
            return OptionalTag();
        });
}

Promise<bool> VGNakamaFriendApi::UpdateInfo(const std::string& displayName, const std::string& avatarUrl) {
    const auto isDone = IsFunctionDone(*m_sessionApi, "update_account",
                                       {{"display_name", displayName}, {"avatar_url", avatarUrl}});
    // Recover is used directly, so the failure goes to ErrorReporting rather than just to the log.
    // A refusal by status gives false without a record.
    return Recover(isDone, [](const std::exception& error) {
        ErrorReporting::RecordException(error);
        return false;
    });
}

Promise<bool> VGNakamaFriendApi::UpdateStats(const SocialStats& stats) {
    return OrElse(IsFunctionDone(*m_sessionApi, "update_user_stats", ToJson(stats)), false, "update stats");
}

Promise<VGNakamaFriendApi::Payload::Metadata> VGNakamaFriendApi::GetMetadata() {
    // There is no fallback, as counters of zero couldn't be told from those of a player who has
    // done nothing yet.
    return CallFunction(*m_sessionApi, "get_metadata").Then(&ReadPayload<Payload::Metadata>);
}

// --- Other players ---

Promise<std::optional<ReadableEntries<SocialUser>>>
VGNakamaFriendApi::GetUsers(const std::vector<std::string>& ids) {
    using Users = std::optional<ReadableEntries<SocialUser>>;
    const auto read = [](const std::string& answer) { return ReadList<SocialUser>(answer, "users"); };
    // An empty optional means that the call failed; a reply with an empty list gives an optional
    // that holds no entries. Callers have to keep the two apart.
    return OrElse(m_sessionApi->Call("users", {{"ids", ids}}).Then(read), Users(), "get user");
}

static VGUserModel::Ref ReadFoundUser(const RpcResponse<>& reply) {
    // Another status counts as nobody found and isn't logged.
    if (reply.status_code != k_friendsDone) return nullptr;
    // The user comes inside an array. A missing key or an empty array makes at() throw, which
    // FindUser logs and turns into null as well.
    return VGUserModel::FromApiUser(FromJson<SocialUser>(reply.payload.at("user").at(0)));
}
Promise<VGUserModel::Ref> VGNakamaFriendApi::FindUser(const std::string& tag) {
    const auto found = CallFunction(*m_sessionApi, "find_user_by_tag", {{"tag", tag}}).Then(&ReadFoundUser);
    return OrElse(found, VGUserModel::Ref(), "find user");
}

Promise<std::optional<std::vector<VGUserModel::Ref>>> VGNakamaFriendApi::FindSuggestions() {
    using Models = std::optional<std::vector<VGUserModel::Ref>>;
    const auto read = [](const RpcResponse<>& reply) {
        if (reply.status_code != k_friendsDone) {
            Log::Error("[Nakama] find suggestions returned code=" + ToText(reply.status_code));
            return Models();
        }
        // in_place makes a list that exists and is empty. Models() would be the none that stands
        // for a failure.
        Models models(std::in_place);
        // Success without users is a valid answer: status 0 with a null payload or {} gives an
        // empty list. The test also has to come before payload["users"] below, because operator[]
        // on a const object needs the key to exist.
        if (!reply.payload.is_object() || !reply.payload.contains("users")) return models;
        for (const auto& user : FromJson<ReadableEntries<SocialUser>>(reply.payload["users"]))
            models->push_back(VGUserModel::FromApiUser(user));
        return models;
    };
    const auto found = CallFunction(*m_sessionApi, "find_random_suggestions").Then(read);
    return OrElse(found, Models(), "find suggestions");
}

Promise<std::optional<ReadableEntries<SocialFriend>>> VGNakamaFriendApi::GetFriends() {
    using Friends = std::optional<ReadableEntries<SocialFriend>>;
    const auto read = [](const std::string& answer) { return ReadList<SocialFriend>(answer, "friends"); };
    // Asks once for up to 1000 entries; no cursor is sent or read.
    return OrElse(m_sessionApi->Call("friends", {{"limit", 1000}}).Then(read), Friends(), "get friends");
}

Promise<bool> VGNakamaFriendApi::AddFriend(const std::string& userId) {
    return OrElse(IsCallDone(*m_sessionApi, "add_friends", {userId}), false, "add friend");
}
Promise<bool> VGNakamaFriendApi::RemoveFriend(const std::string& userId) {
    return OrElse(IsCallDone(*m_sessionApi, "delete_friends", {userId}), false, "remove friend");
}
Promise<bool> VGNakamaFriendApi::BlockUser(const std::string& userId) {
    return OrElse(IsCallDone(*m_sessionApi, "block_friends", {userId}), false, "block user");
}
Promise<bool> VGNakamaFriendApi::UnblockUser(const std::string& userId) { // a block is a relation, too
    return OrElse(IsCallDone(*m_sessionApi, "delete_friends", {userId}), false, "unblock user");
}

Promise<VGNakamaFriendApi::VisitResponse> VGNakamaFriendApi::VisitFriend(const std::string& userId) {
    const auto read = [](const RpcResponse<>& reply) {
        // A refusal gives a response whose success is false, without a log line. Success without a
        // payload throws in ReadPayload and ends in the same response, but logged.
        if (reply.status_code != int(RpcResponseCode::Success)) return VisitResponse();
        return VisitResponse{true, ReadPayload<VisitData>(reply)};
    };
    const auto visit = CallFunction(*m_sessionApi, "friend_visit", {{"userId", userId}}).Then(read);
    return OrElse(visit, VisitResponse(), "visit friend");
}

// --- The inbox ---

Promise<InvitationAnswer> VGNakamaFriendApi::AcceptInvitation(const std::string& userId,
                                                              const std::string& notificationId) {
    return AnswerInvitation("add_friends", userId, notificationId, "accept invitation");
}
Promise<InvitationAnswer> VGNakamaFriendApi::DeclineInvitation(const std::string& userId,
                                                               const std::string& notificationId,
                                                               bool block) {
    // Blocking takes the place of removing the sender; either way the notification is deleted
    // afterwards.
    return AnswerInvitation(block ? "block_friends" : "delete_friends", userId, notificationId,
                            "decline invitation");
}
// The parameters are values because the coroutine goes on after its caller has returned, when
// references could be gone. The shared pointer keeps the session alive across both calls.
static Task<InvitationAnswer> SettleInvitation(std::shared_ptr<VGNakamaSessionApi> session, std::string call,
                                               std::string userId, std::string notificationId) {
    const std::vector<std::string> users(1, userId), notifications(1, notificationId);
    auto answer = InvitationAnswer::Heard;
    try {
        co_await IsCallDone(*session, call, users);
    } catch (const SocialApiError& error) {
        // NotFound means there is nothing left to answer, so the notification still gets cleared
        // and the caller hears TakenBack. Any other error leaves before the deletion and becomes
        // Failed in AnswerInvitation.
        if (error.GrpcStatusCode != SocialApiError::NotFound) throw;
        answer = InvitationAnswer::TakenBack;
    }
    // This has to follow the first call: if the notification went first and that call then failed,
    // the player would have nothing left to answer.
    co_await IsCallDone(*session, "delete_notifications", notifications);
    co_return answer;
}
Promise<InvitationAnswer> VGNakamaFriendApi::AnswerInvitation(const std::string& call,
                                                              const std::string& userId,
                                                              const std::string& notificationId,
                                                              const std::string& what) {
    // The named type turns the task into a promise, from which OrElse deduces its T.
    const Promise<InvitationAnswer> answered = SettleInvitation(m_sessionApi, call, userId, notificationId);
    return OrElse(answered, InvitationAnswer::Failed, what);
}

Promise<VGNakamaFriendApi::NotificationResponse>
VGNakamaFriendApi::GetNotifications(int limit, const std::string& cursor) {
    const auto read = [](const std::string& answer) {
        auto listed = FromJson<NotificationResponse>(ParseJson(answer, "the inbox"));
        // success isn't among the FIELDS, so it doesn't come from the JSON. It is set once the
        // text has been read and stays false in the fallback.
        listed.success = true;
        return listed;
    };
    const auto listed =
        m_sessionApi->Call("notifications", {{"limit", limit}, {"cursor", cursor}}).Then(read);
    return OrElse(listed, NotificationResponse(), "get notifications");
}

Promise<bool> VGNakamaFriendApi::ConsumeNotifications(const std::vector<std::string>& ids) {
    return OrElse(IsCallDone(*m_sessionApi, "delete_notifications", ids), false, "consume notification");
}

// --- Gifts and invitations ---

Promise<RpcResponse<>> VGNakamaFriendApi::SendGift(const std::string& toUserId, const std::string& giftId) {
    const auto check = [](const RpcResponse<>& reply) {
        // The gifts are read only to see that they can be; the result is dropped. A success whose
        // payload is unusable so becomes a failure here instead of at the caller. Refusals pass
        // unchanged with their code.
        if (reply.status_code == k_friendsDone) ReadPayload<Payload::Metadata::Gifts>(reply);
        return reply;
    };
    const auto sent =
        CallFunction(*m_sessionApi, "send_gift", {{"user_id", toUserId}, {"gift_id", giftId}}).Then(check);
    // As -1 differs from k_friendsDone, a failed call can't pass for a gift that was sent.
    return OrElse(sent, RpcResponse<>{.status_code = -1}, "send gift");
}

Promise<VGNakamaFriendApi::InviteResponse> VGNakamaFriendApi::SendSocialNetworkInvite() {
    const auto read = [](const RpcResponse<>& reply) {
        const bool isDone = reply.status_code == k_friendsDone;
        // The timestamp is required even in a refusal; without it the answer is the fallback. A
        // missing is_day_full follows the status: 0 gives false, any other status gives true.
        return InviteResponse{isDone, reply.payload.at("timestamp").get<std::int64_t>(),
                              reply.payload.value("is_day_full", !isDone)};
    };
    const auto sent = CallFunction(*m_sessionApi, "send_social_network_invite").Then(read);
    return OrElse(sent, InviteResponse(), "send invite");
}

Promise<bool> VGNakamaFriendApi::ClaimSocialReward() {
    // The function gets no payload; false covers both a refusal and a failure.
    return OrElse(IsFunctionDone(*m_sessionApi, "claim_social_reward"), false, "claim social reward");
}

} // namespace game
