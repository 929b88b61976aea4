#pragma once

#include "engine/base/DateTime.h"
#include "features/social/session/SocialRecords.h"
#include "features/social/session/SocialSocket.h"
#include "features/social/session/VGNakamaSessionApi.h"
#include "framework/infra/VGJson.h"

namespace game {

// Dens, as calls to the social backend. Every answer has a code; none is rejected.
namespace VGNakamaGroupApi {

struct Metadata {
    bool IsHidden = false;                   // found only by its whole name
    int MinDP = 0;                           // dragon power needed to join
    int PlayType = 0;                        // casual, intermediate, hardcore
    std::string Emblem;                      // its code
    std::string MotD;                        // the message of the day
    ReadableEntries<std::string> BlockedIds; // players to whom the den is closed; the server keeps them
    FIELDS_NAMED(Metadata, (IsHidden, "h"), (MinDP, "dp"), (PlayType, "pt"), (Emblem, "em"), (MotD, "mo"),
                 (BlockedIds, "blk"))
};

// When a den was founded: a text in the list of one's own, else seconds.
struct Timestamp {
    std::int64_t UnixTime = 0;
    std::string DateString;
    std::string GetDateString() const { return DateString.empty() ? "--" : DateString; }
};
void ReadJson(const engine::Json& json, Timestamp& time);
void WriteJson(engine::Json& json, const Timestamp& time);

struct Group {
    std::string Id, Name, Description, LangTag;
    Timestamp CreateTime;
    std::string Meta; // Metadata as JSON text
    FIELDS_NAMED(Group, (Id, "id"), (Name, "name"), (Description, "description"), (LangTag, "lang_tag"),
                 (CreateTime, "create_time"), (Meta, "metadata"))

    bool IsWhole() const { return !Id.empty(); }
    std::optional<Metadata> ReadMetadata() const; // nothing when it can't be read
    Metadata GetMetadata() const { return ReadMetadata().value_or(Metadata()); }

private:
    mutable std::optional<Metadata> m_parsed;
};

struct Member {
    ENUM_IN_CLASS(Rights, int, Undefined = 0, Member, Admin, SuperAdmin) // the last one leads the den

    SocialUser User;
    Rights Role = Rights::Undefined;
    engine::DateTime LastActiveDateTime; // UTC; the earliest one when it isn't known
    bool IsOnline() const;

    static Rights ConvertUserStateToRights(int state);
};

// What the server calls roles.
enum UserState { LeaderState, AdminState, MemberState };

struct CreateGroupRequest {
    std::string Name, Desc, Language;
    VGNakamaGroupApi::Metadata Metadata;
    FIELDS_NAMED(CreateGroupRequest, (Name, "name"), (Desc, "desc"), (Language, "lang"), (Metadata, "meta"))
};
struct UpdateGroupProfileRequest {
    std::string Id, Name, Desc, Language;
    VGNakamaGroupApi::Metadata Metadata;
    FIELDS_NAMED(UpdateGroupProfileRequest, (Id, "id"), (Name, "name"), (Desc, "desc"), (Language, "lang"),
                 (Metadata, "meta"))
};
struct SearchGroupsRequest {
    std::string Name; // "%part%"; "" is all
    std::string Language;
    int MinDp = 0, PlayType = -1; // 0 and -1 don't filter
    int Limit = 0;
    std::optional<std::string> Cursor;
    FIELDS_NAMED(SearchGroupsRequest, (Name, "name"), (Language, "lang"), (MinDp, "dp"), (PlayType, "pt"),
                 (Limit, "limit"), (Cursor, "cursor"))
};
struct SearchGroupsResult {
    ReadableEntries<Group> SearchResults;
    std::string Cursor;
    FIELDS_NAMED(SearchGroupsResult, (SearchResults, "searchResults"), (Cursor, "cursor"))
};
struct SetUserRoleRequest {
    std::string UserId, GroupId;
    int Value = MemberState; // a UserState
    FIELDS_NAMED(SetUserRoleRequest, (UserId, "user_id"), (GroupId, "group_id"), (Value, "value"))
};

using Session = VGNakamaSessionApi*;
template <class T> using Answer = engine::Promise<RpcResponse<T>>;
using CodeAnswer = engine::Promise<RpcResponseCode>;

Answer<std::vector<Group>> RetrieveMyGroupsAsync(Session session); // one at most
Answer<Group> CreateGroupAsync(Session session, const CreateGroupRequest& request);
Answer<Group> UpdateGroupProfileAsync(Session session, const UpdateGroupProfileRequest& request);
Answer<SearchGroupsResult> SearchGroupsAsync(Session session, const SearchGroupsRequest& request);
CodeAnswer JoinGroupAsync(Session session, const std::string& groupId); // DenFull, ...
CodeAnswer LeaveGroup(Session session, const std::string& groupId);
CodeAnswer DeleteGroupAsync(Session session, const std::string& groupId);
Answer<std::vector<Member>> RetrieveMembersAsync(Session session, const std::string& groupId);
CodeAnswer SetUserRoleAsync(Session session, const SetUserRoleRequest& request);
CodeAnswer KickUserAsync(Session session, const std::string& groupId, const std::string& userId);

// --- The chat ---

// Opens the den's line. What was written after the message with that number comes first; 0: only what is new.
Answer<SocialSocket::Ref> ConnectToChatAsync(Session session, const std::string& groupId,
                                             std::int64_t lastNumber = 0);

struct ChannelMessages {
    ReadableEntries<SocialChannelMessage> messages; // newest first
    std::string next_cursor;                        // of the older ones; "" when there are none
    FIELDS(ChannelMessages, messages, next_cursor)
};
Answer<ChannelMessages> ListChannelMessagesAsync(Session session, const std::string& groupId, int limit,
                                                 const std::string& cursor = {});
// Gives the message as it was stored. Muted players get PermissionDenied.
Answer<SocialChannelMessage> SendChannelMessageAsync(Session session, const std::string& groupId,
                                                     const std::string& content);

} // namespace VGNakamaGroupApi
} // namespace game
