/*
 * Carries out what players do with dens and their chat, and gives every answer as a response code,
 * with data where there is some. Direct calls run through CallGroups, which signs in first and
 * parses the answer; the game's own functions go through SendRpcAsync, those that must bring data
 * by way of CallForData. Errors thrown along a chain are turned into codes near its end, by
 * WithCode or by the handler in JoinGroupAsync. The session is a raw pointer that later steps
 * still use, so it must outlive the pending answers.
 */
#include "features/social/api/VGNakamaGroupApi.h"

#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "features/social/api/Recover.h"
#include "features/social/dens/VGDenUtils.h"

using namespace engine;

namespace game {

// --- Records ---

void VGNakamaGroupApi::ReadJson(const Json& json, Timestamp& time) {
    // value() throws on anything but an object, hence the test before it. {"seconds": 90} gives
    // UnixTime 90, a text fills only DateString, and any other shape leaves both at their
    // defaults.
    const Json seconds = json.is_object() ? json.value("seconds", Json()) : Json();
    time = {}; // it is only shown: a den whose date can't be read is one all the same
    if (json.is_string()) time.DateString = json.get<std::string>();
    if (seconds.is_number_integer()) time.UnixTime = seconds.get<std::int64_t>();
}
void VGNakamaGroupApi::WriteJson(Json& json, const Timestamp& time) {
    // The text wins when both are set, and the seconds are then not written. An empty time becomes
    // {"seconds": 0}, which ReadJson reads back as the same.
    json = time.DateString.empty() ? Json{{"seconds", time.UnixTime}} : Json(time.DateString);
}

std::optional<VGNakamaGroupApi::Metadata> VGNakamaGroupApi::Group::ReadMetadata() const {
    // Only a successful read is kept. After it, a change of Meta no longer shows here, and copies
    // of the group take the parsed value along. A text that can't be read is parsed and recorded
    // again on each call.
    if (m_parsed) return m_parsed;
    try {
        m_parsed = FromJson<Metadata>(ParseJson(Meta, "a den's metadata"));
        return m_parsed;
    } catch (const JsonError& error) {
        ErrorReporting::RecordException("GroupMetadataParseException",
                                        std::string("Failed to parse Group metadata: ") + error.what());
        return {};
    }
}

VGNakamaGroupApi::Member::Rights VGNakamaGroupApi::Member::ConvertUserStateToRights(int state) {
    // The server counts downwards from the leader: 0 gives SuperAdmin, 1 Admin, 2 Member. An
    // unknown number, say 7, also gives Member, the least of the three.
    return state == LeaderState ? Rights::SuperAdmin : state == AdminState ? Rights::Admin : Rights::Member;
}
bool VGNakamaGroupApi::Member::IsOnline() const {
    constexpr std::int64_t k_seconds = 10 * 60;
    // The limit is 600 seconds and exclusive: active 599 seconds ago is online, 600 is not. An
    // unknown time is the earliest one and so counts as offline.
    return VGDate::ServerUtcNow().UnixSeconds() - LastActiveDateTime.UnixSeconds() < k_seconds;
}

// A member as the list tells it, with the role still a number and the time still a text.
// ReadMember makes the Member of it.
struct ToldMember {
    int state = VGNakamaGroupApi::MemberState;
    SocialUser user;
    FIELDS(ToldMember, state, user)
    bool IsWhole() const { return user.IsWhole(); }
};
static VGNakamaGroupApi::Member ReadMember(const ToldMember& told) {
    const auto active = DateTime::Parse(told.user.update_time);
    // A time that can't be parsed doesn't cost the member; the default DateTime stands for
    // unknown.
    return {told.user, VGNakamaGroupApi::Member::ConvertUserStateToRights(told.state),
            active ? active->ToUtc() : DateTime()};
}

// --- Calls ---

namespace {

template <class T> using Answered = Promise<RpcResponse<T>>;

// What became of a failed call. The server's refusals have a code of their own where the game acts on it.
RpcResponseCode CodeOf(const std::exception& error, const std::string& what) {
    // The cast gives null for errors that aren't refusals. PermissionDenied and an unreachable
    // server return before the reporting below, as the game handles them by their codes.
    const auto* refusal = dynamic_cast<const SocialApiError*>(&error);
    if (refusal && refusal->GrpcStatusCode == SocialApiError::PermissionDenied)
        return RpcResponseCode::PermissionDenied;
    if (dynamic_cast<const SocialUnreachable*>(&error)) return RpcResponseCode::NetworkNotReachable;
    refusal ? VGDenUtils::LogApiResponseException(*refusal, what, error.what())
            : ErrorReporting::RecordException(what, error.what());
    return RpcResponseCode::UnknownError;
}

// The list of that name. None at all is no empty one.
template <class T> ReadableEntries<T> ReadList(const Json& answer, const char* name) {
    // A missing name makes at() throw, so neither that nor a null passes for a den without
    // entries.
    const Json& list = answer.at(name);
    if (list.is_null()) throw JsonError("it isn't there", name);
    return FromJson<ReadableEntries<T>>(list);
}

template <class T> Answered<T> WithCode(const Answered<T>& answer, const std::string& what) {
    // Covers only what comes before it in the chain, so it has to follow the steps that parse and
    // check. Steps added behind it must not throw, or the promise is rejected after all.
    return Recover(answer, [what](const std::exception& error) {
        return RpcResponse<T>::EmptyResponse(CodeOf(error, what));
    });
}

// Signs in before if need be. `read` makes the data of the answer's text.
template <class T, class Read>
Answered<T> CallGroups(VGNakamaSessionApi* session, const std::string& name, const Json& body, Read read) {
    using Response = RpcResponse<T>;
    // The capture copies name and body although they came as references, because this step may run
    // after the caller has returned. The session is copied only as a pointer.
    return VGNakamaSessionApi::AuthenticateSessionAsync(session).Then([=](RpcResponseCode code) {
        // A failed sign-in is passed on as an ordinary answer with its code, and the call isn't
        // made. Nothing is thrown, so WithCode leaves the code as it is.
        if (code != RpcResponseCode::Success) return Answered<T>::Resolved(Response::EmptyResponse(code));
        return session->Call(name, body).Then([read](const std::string& answer) {
            return Response{RpcResponseCode::Success, read(ParseJson(answer, "the answer"))};
        });
    });
}
// Calls one of the game's own functions, whose success brings data. None at all is no success.
template <class T>
Answered<T> CallForData(VGNakamaSessionApi* session, const std::string& function, const Json& request,
                        const std::string& what) {
    const auto demandData = [](const RpcResponse<std::optional<T>>& reply) {
        bool isThere = reply.Data.has_value();
        // Types that have IsWhole must pass it too: a Group with an empty Id counts as missing,
        // while a SearchGroupsResult only has to be there. isThere is tested first, since the
        // optional may hold nothing.
        if constexpr (requires(T data) { data.IsWhole(); }) isThere = isThere && reply.Data->IsWhole();
        // Only a success is held to this. Success without data becomes InvalidResponse, while a
        // refusal without data keeps its own code and gets a default T.
        const bool isMissing = reply.ResponseCode == RpcResponseCode::Success && !isThere;
        return RpcResponse<T>{isMissing ? RpcResponseCode::InvalidResponse : reply.ResponseCode,
                              reply.Data.value_or(T())};
    };
    const auto called = VGNakamaSessionApi::SendRpcAsync<std::optional<T>>(session, function, request);
    return WithCode(called.Then(demandData), what);
}
Promise<RpcResponseCode> ChangeGroup(VGNakamaSessionApi* session, const std::string& name, const Json& body) {
    // The bool only fills the place of the data, as the code is all that counts. The answer is
    // still parsed, so a text that isn't JSON is a failure. The name of the call also serves as
    // the label in reports.
    const auto done = CallGroups<bool>(session, name, body, [](const Json&) { return true; });
    return WithCode(done, name).Then([](const RpcResponse<bool>& reply) { return reply.ResponseCode; });
}

} // namespace

namespace VGNakamaGroupApi {

Answer<std::vector<Group>> RetrieveMyGroupsAsync(Session session) {
    const auto read = [](const Json& answer) {
        const auto groups = ReadList<Group>(answer, "groups");
        if (!groups.isWhole) throw JsonError("the player's den can't be read"); // which isn't to have none
        return std::vector<Group>(groups);
    };
    // Success with an empty vector can be taken as having no den, since an unreadable list ends in
    // an error code.
    return WithCode(CallGroups<std::vector<Group>>(session, "my_groups", {{"limit", 1}}, read),
                    "RetrieveMyGroupsAsyncFailed");
}

Answer<Group> CreateGroupAsync(Session session, const CreateGroupRequest& request) {
    return CallForData<Group>(session, "create_group", ToJson(request), "CreateGroupFailed");
}
Answer<Group> UpdateGroupProfileAsync(Session session, const UpdateGroupProfileRequest& request) {
    return CallForData<Group>(session, "update_group", ToJson(request), "UpdateGroupFailed");
}
Answer<SearchGroupsResult> SearchGroupsAsync(Session session, const SearchGroupsRequest& request) {
    return CallForData<SearchGroupsResult>(session, "search_group", ToJson(request), "SearchGroupsFailed");
}

CodeAnswer JoinGroupAsync(Session session, const std::string& groupId) {
    const auto isDone = [](const Json&) { return true; };
    const auto joined = CallGroups<bool>(session, "join_group", {{"id", groupId}}, isDone);
    // Handles errors itself because CodeOf doesn't know DenFull: it would report a full den as an
    // error and answer UnknownError. The server sends this code of the game in the place of the
    // gRPC status. Everything else goes through CodeOf as usual.
    return Recover(joined,
                   [](const std::exception& error) {
                       const auto* refusal = dynamic_cast<const SocialApiError*>(&error);
                       const bool isFull =
                           refusal && refusal->GrpcStatusCode == int(RpcResponseCode::DenFull);
                       return RpcResponse<bool>::EmptyResponse(isFull ? RpcResponseCode::DenFull
                                                                      : CodeOf(error, "JoinGroupFailed"));
                   })
        .Then([](const RpcResponse<bool>& reply) { return reply.ResponseCode; });
}
CodeAnswer LeaveGroup(Session session, const std::string& groupId) {
    return ChangeGroup(session, "leave_group", {{"id", groupId}});
}
CodeAnswer DeleteGroupAsync(Session session, const std::string& groupId) {
    return ChangeGroup(session, "delete_group", {{"id", groupId}});
}
CodeAnswer KickUserAsync(Session session, const std::string& groupId, const std::string& userId) {
    // Json::array makes sure of a list, {"ids":["u1"]}; bare braces around a single text needn't
    // become an array.
    return ChangeGroup(session, "kick", {{"id", groupId}, {"ids", Json::array({userId})}});
}
CodeAnswer SetUserRoleAsync(Session session, const SetUserRoleRequest& request) {
    // Only the code is of use here, so the demand for data that CallForData makes is left out.
    const auto set = VGNakamaSessionApi::SendRpcAsync<Json>(session, "set_group_user_role", ToJson(request));
    return WithCode(set, "SetUserRoleFailed").Then([](const RpcResponse<Json>& reply) {
        return reply.ResponseCode;
    });
}

Answer<std::vector<Member>> RetrieveMembersAsync(Session session, const std::string& groupId) {
    const auto read = [](const Json& answer) {
        std::vector<Member> members;
        // Unlike with the player's own den, isWhole isn't asked, so a list that is only partly
        // readable still counts as Success.
        for (const auto& told : ReadList<ToldMember>(answer, "members")) members.push_back(ReadMember(told));
        return members;
    };
    return WithCode(
        CallGroups<std::vector<Member>>(session, "group_users", {{"id", groupId}, {"limit", 30}}, read),
        "RetrieveMembersFailed");
}

// --- The chat ---

Answer<SocialSocket::Ref> ConnectToChatAsync(Session session, const std::string& groupId,
                                             std::int64_t lastNumber) {
    using Response = RpcResponse<SocialSocket::Ref>;
    const auto opened = VGNakamaSessionApi::AuthenticateSessionAsync(session).Then([=](RpcResponseCode code) {
        if (code != RpcResponseCode::Success)
            return Promise<Response>::Resolved(Response::EmptyResponse(code));
        // The inner session is dereferenced only here, after the sign-in has reported Success.
        return SocialSocket::Open(*session->session, groupId, lastNumber)
            .Then([](const SocialSocket::Ref& line) { return Response{RpcResponseCode::Success, line}; });
    });
    // Stands around the whole chain, so an error while signing in or while opening the line
    // becomes a code as well.
    return WithCode(opened, "ConnectToChatException");
}

Answer<ChannelMessages> ListChannelMessagesAsync(Session session, const std::string& groupId, int limit,
                                                 const std::string& cursor) {
    const auto read = [](const Json& answer) { return FromJson<ChannelMessages>(answer); };
    // The den's id is also the name of its channel. For the older messages the caller passes the
    // next_cursor of the page before.
    const Json body{{"channel", groupId}, {"limit", limit}, {"cursor", cursor}};
    return WithCode(CallGroups<ChannelMessages>(session, "channel_messages", body, read),
                    "ListChannelMessagesFailed");
}
Answer<SocialChannelMessage> SendChannelMessageAsync(Session session, const std::string& groupId,
                                                     const std::string& content) {
    const auto read = [](const Json& answer) { return FromJson<SocialChannelMessage>(answer); };
    const Json body{{"channel", groupId}, {"content", content}};
    // A PermissionDenied comes through CodeOf without a report, so muted players don't fill the
    // error records.
    return WithCode(CallGroups<SocialChannelMessage>(session, "send", body, read), "SendMessageFailed");
}

} // namespace VGNakamaGroupApi
} // namespace game
