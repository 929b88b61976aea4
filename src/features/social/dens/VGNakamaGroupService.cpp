/*
 * Keeps a copy of the player's den and its members and brings it in step with the server's
 * answers. Most operations check the player's role against that copy, ask the server, update the
 * copy and fire an event. Other code can run during a wait, so two counters tell whether an answer
 * still counts: s_playerNumber for a change of player, s_timesChanged for a change of the den.
 * Where a failure may hide a success, the den or its members are fetched again and decide.
 * Entering and losing a den also open and close its chat.
 */
#include "features/social/dens/VGNakamaGroupService.h"

#include "engine/json/JsonMapping.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"

#include <algorithm>
#include <unordered_map>

namespace game {

using engine::Task;
using Dens = VGNakamaGroupService;
using Rights = Dens::Member::Rights;
using enum RpcResponseCode;

namespace {

VGNakamaSessionApi* s_denSession = nullptr;
bool s_isInitializing = false, s_isInitialized = false;
int s_playerNumber = 0; // grows with ReloadFromSave: what was asked before may be about somebody else

std::optional<Dens::Group> s_myGroup;
int s_timesChanged = 0; // by the player: an answer to what was asked before is out of date
std::optional<Dens::Members> s_myMembers;
std::unordered_map<std::string, Dens::Members> s_membersOfDens; // as last fetched

} // namespace

// --- What is known ---

VGNakamaSessionApi* Dens::Session() {
    return s_denSession;
}
bool Dens::IsInitialized() {
    return s_isInitialized;
}
const Dens::Group* Dens::MyGroup() {
    // Points into s_myGroup, so it mustn't be kept across a co_await: the den may be gone or
    // replaced afterwards.
    return s_myGroup ? &*s_myGroup : nullptr;
}
const Dens::Members* Dens::MyGroupMembers() {
    return s_myMembers ? &*s_myMembers : nullptr;
}
const Dens::Member* Dens::FindGroupMember(const std::string& memberId) {
    if (!s_myMembers || memberId.empty()) return nullptr;
    const auto found = std::ranges::find(*s_myMembers, memberId, [](const Member& m) { return m.User.id; });
    return found == s_myMembers->end() ? nullptr : &*found;
}
// Needs both the account and the fetched members, so it is null for a while after a den has been
// entered.
const Dens::Member* Dens::MyMember() {
    return s_denSession && s_denSession->account ? FindGroupMember(s_denSession->account->user.id) : nullptr;
}
const Dens::Members* Dens::GetCachedGroupMembers(const std::string& groupId) {
    const auto found = s_membersOfDens.find(groupId);
    return found == s_membersOfDens.end() ? nullptr : &found->second;
}
bool Dens::IsMyGroup(const std::string& groupId) {
    return s_myGroup && !groupId.empty() && s_myGroup->Id == groupId;
}

// Decides from the members as last fetched. Leaving, deleting, promoting and demoting therefore
// fetch them first.
bool Dens::CheckMyPermission(PermissionType permission) {
    using enum PermissionType;
    if (!s_isInitialized) return false;
    if (permission == CreateGroup || permission == JoinGroup) return !s_myGroup;
    if (!s_myGroup) return false;
    const Member* me = MyMember();
    // Until the player's own entry is known, nothing that concerns his den is allowed but leaving
    // it.
    if (!me) return permission == LeaveGroup;
    const bool leads = me->Role == Rights::SuperAdmin;
    const bool helpsToLead = leads || me->Role == Rights::Admin;
    switch (permission) {
    case LeaveGroup: // a den never stays behind without a leader
        // Who doesn't lead may go unless his role is Undefined. A leader needs a second
        // SuperAdmin: with two plain members beside him the answer is false until one of them is
        // promoted.
        if (!leads) return me->Role != Rights::Undefined;
        return std::ranges::any_of(*s_myMembers, [&](const Member& member) {
            return member.Role == Rights::SuperAdmin && member.User.id != me->User.id;
        });
    case DeleteGroup:
        // The leader must be the last one there: with one member this is true, with two it is
        // false.
        return leads && s_myMembers->size() < 2;
    case DemoteUser:
        return leads;
    default:
        // UpdateGroupProfile, PromoteUser and KickUser end up here; an Admin may do these too.
        return helpsToLead;
    }
}

// --- The player's den ---

static void ForgetDen() {
    ++s_timesChanged;
    s_myGroup.reset();
    s_myMembers.reset();
}

// Whatever ends it, nothing of the old den stays: neither its members nor its chat.
static void LoseDen() {
    // Several paths may find out about the same loss; only the first gets past this, so
    // Event_LeftGroup comes once.
    if (!s_myGroup) return;
    // Copied because ForgetDen destroys the den, while the tracking and the event still need
    // these.
    const std::string id = s_myGroup->Id, name = s_myGroup->Name;
    const int members = s_myMembers ? int(s_myMembers->size()) : 0;
    VGDensChat::DisconnectFromChat();
    ForgetDen();
    s_membersOfDens.erase(id); // he is no longer among them
    VGDenAnalyticsHelper::TrackDenLeave(Success, id, name, members);
    // Comes last, so that listeners already find no den, no members and no chat.
    Dens::Event_LeftGroup(Success, id);
}

// Overwrites the den without an event, so a caller must have lost an earlier one through LoseDen.
static Task<> EnterDen(Dens::Group group) {
    const std::string id = group.Id;
    ++s_timesChanged;
    s_myGroup = std::move(group);
    // Otherwise the old den's members would pass for those of the new one while the fetch runs.
    s_myMembers.reset();
    // The den must be set by now: RetrieveMembersAsync fills s_myMembers only for the player's own
    // den.
    co_await Dens::RetrieveMembersAsync(id, true);
    // The den may have been lost again during the wait. The connection isn't awaited, so a chat
    // that can't be reached doesn't hold up entering.
    if (Dens::IsMyGroup(id)) VGDensChat::ConnectToChat().Forget();
}

Task<> Dens::InitializeAsync(VGNakamaSessionApi* session) {
    // Taken over even while an earlier call is still loading; this call then ends without an
    // event, and the earlier one fires it.
    s_denSession = session;
    if (s_isInitializing) co_return;
    RpcResponseCode code = Success;
    // Once initialised, a further call asks nothing and only fires the event again with the den
    // that is known.
    if (!s_isInitialized) {
        s_isInitializing = true;
        const int player = s_playerNumber;
        code = co_await RetrieveMyGroupAsync();
        // ReloadFromSave has cleared both flags, and a newer call may have set them again, so this
        // one must not touch them.
        if (player != s_playerNumber) co_return; // who came meanwhile begins anew
        s_isInitializing = false;
        s_isInitialized = code == Success;
    }
    // A copy, so that the pointer given to the listeners stays valid when one of them changes the
    // den. Creating and joining do the same.
    const std::optional<Group> mine = s_myGroup;
    Event_LoadedService(code, mine ? &*mine : nullptr);
}

void Dens::ReloadFromSave() {
    VGDensChat::DisconnectFromChat();
    // Not LoseDen: the player hasn't left the den, so neither the tracking nor Event_LeftGroup may
    // say so.
    ForgetDen();
    s_isInitialized = s_isInitializing = false;
    ++s_playerNumber;
}

Dens::Code Dens::RetrieveMyGroupAsync() {
    const int player = s_playerNumber, before = s_timesChanged;
    const auto found = co_await VGNakamaGroupApi::RetrieveMyGroupsAsync(s_denSession);
    // Comes before the next check because ReloadFromSave raises both counters, and another
    // player's question must not be asked again.
    if (player != s_playerNumber) co_return UnknownError;
    // The den changed during the wait, so the answer may describe the time before. It is asked
    // again until nothing changes meanwhile.
    if (before != s_timesChanged) co_return co_await RetrieveMyGroupAsync();
    if (found.ResponseCode != Success) {
        if (found.ResponseCode != PermissionDenied) // which whoever is banned hears
            VGDenUtils::LogError("RetrieveMyGroupsException", "Failed to retrieve my groups",
                                 found.ResponseCode);
        // A failed request says nothing about the den, so the one that is known stays.
        co_return found.ResponseCode;
    }
    // An empty list is a valid answer, unlike a failure: the player is in no den, and one that is
    // still known here is lost.
    if (found.Data.empty()) {
        LoseDen();
        co_return Success;
    }
    if (found.Data.size() > 1)
        VGDenUtils::LogError("RetrieveMyGroup", "user is in more than one group", Success);
    const Group group = found.Data.front();
    if (IsMyGroup(group.Id)) {
        // Only the profile is refreshed here; the members and the chat line stay as they are.
        s_myGroup = group;
        Event_UpdatedGroupProfile(Success, &group);
        co_return Success;
    }
    LoseDen(); // the player joined another elsewhere
    co_await EnterDen(group);
    co_return Success;
}

// --- Any den ---

Dens::Answer<VGNakamaGroupApi::SearchGroupsResult>
Dens::SearchForGroupsAsync(std::string name, std::string langTag, int minDP, int playType, int limit) {
    VGNakamaGroupApi::SearchGroupsRequest request;
    // Sends "oak" as "%oak%". An empty name stays empty and doesn't become "%%".
    request.Name = name.empty() ? name : "%" + name + "%";
    request.Language = langTag;
    request.MinDp = minDP;
    request.PlayType = playType;
    request.Limit = limit;
    auto found = co_await VGNakamaGroupApi::SearchGroupsAsync(s_denSession, request);
    if (found.ResponseCode != Success)
        VGDenUtils::LogError("SearchGroupsException", "Failed to search for group", found.ResponseCode, {},
                             engine::ToJson(request));
    else if (s_denSession->account)
        std::erase_if(found.Data.SearchResults, [](const Group& group) {
            // Drops dens that have blocked the player. This happens after the server has applied
            // the limit, so fewer than that may be left.
            const auto closedTo = group.GetMetadata().BlockedIds;
            return std::ranges::find(closedTo, s_denSession->account->user.id) != closedTo.end();
        });
    Event_ReceivedSearchResults(found.ResponseCode, found.Data);
    co_return found;
}

Dens::Answer<Dens::Members> Dens::RetrieveMembersAsync(std::string groupId, bool refresh) {
    if (groupId.empty()) {
        VGDenUtils::LogError("RetrieveMembersAsync", "Tried to retrieve members for a null group.",
                             UnknownError);
        co_return RpcResponse<Members>::EmptyResponse(UnknownError);
    }
    const Members* known = GetCachedGroupMembers(groupId);
    // An empty list in the cache doesn't count as known and is fetched again.
    if (!refresh && known && !known->empty()) co_return RpcResponse<Members>{Success, *known};
    const auto found = co_await VGNakamaGroupApi::RetrieveMembersAsync(s_denSession, groupId);
    if (found.ResponseCode == Success) {
        s_membersOfDens[groupId] = found.Data;
        // Checked after the wait, when the player may be in another den. The answer is cached in
        // either case but becomes s_myMembers only for his own.
        if (IsMyGroup(groupId)) {
            s_myMembers = found.Data;
            if (!MyMember())
                VGDenUtils::LogError("MyMemberNotFound",
                                     "Failed to find our own member ID in our group's member list", Success);
        }
    } else
        VGDenUtils::LogError("RetrieveMembersException", "Failed to retrieve members for group",
                             found.ResponseCode, groupId);
    // Fires after a failure too, so that whoever waits for the members learns of it. For other
    // dens only the caller gets the answer.
    if (IsMyGroup(groupId)) Event_RetrievedMembers(found.ResponseCode, groupId);
    co_return found;
}

// --- Founding, joining, changing ---

Dens::Code Dens::UpdateGroupProfileAsync(VGNakamaGroupApi::UpdateGroupProfileRequest request) {
    if (!CheckMyPermission(PermissionType::UpdateGroupProfile)) {
        Event_UpdatedGroupProfile(PermissionDenied, nullptr);
        co_return PermissionDenied;
    }
    // Set here whatever the caller filled in, so the edit goes to the den for which the permission
    // was checked.
    request.Id = s_myGroup->Id;
    request.Metadata.BlockedIds = s_myGroup->GetMetadata().BlockedIds; // an edit must not let them in again
    const auto changed = co_await VGNakamaGroupApi::UpdateGroupProfileAsync(s_denSession, request);
    if (changed.ResponseCode != Success) {
        VGDenUtils::LogError("UpdateGroupProfileFailed", "Failed to update my group profile",
                             changed.ResponseCode, {}, engine::ToJson(request));
        Event_UpdatedGroupProfile(changed.ResponseCode, nullptr);
        co_return changed.ResponseCode;
    }
    if (IsMyGroup(changed.Data.Id)) {
        // A fetch of the den that began before the edit may carry the old profile; the raised
        // number makes it ask again.
        ++s_timesChanged;
        s_myGroup = changed.Data;
    }
    Event_UpdatedGroupProfile(Success, &changed.Data);
    co_return Success;
}

// After such an answer he may be in a den all the same: this one was lost or damaged, or an earlier one.
static bool IsUnclear(RpcResponseCode code) {
    return code == UnknownError || code == NetworkNotReachable || code == PermissionDenied ||
           code == InvalidResponse || code == Undefined;
}

Dens::Code Dens::CreateGroupAsync(VGNakamaGroupApi::CreateGroupRequest request) {
    if (!CheckMyPermission(PermissionType::CreateGroup)) {
        Event_CreatedGroup(PermissionDenied, nullptr);
        co_return PermissionDenied;
    }
    const int player = s_playerNumber;
    const auto founded = co_await VGNakamaGroupApi::CreateGroupAsync(s_denSession, request);
    // The answer belongs to the player before the reload, so it must not give the present one a
    // den.
    if (player != s_playerNumber) {
        Event_CreatedGroup(UnknownError, nullptr);
        co_return UnknownError;
    }
    RpcResponseCode code = founded.ResponseCode;
    if (code != Success)
        VGDenUtils::LogError("CreateGroupException", "Unexpected error in CreateGroup", code, {},
                             engine::ToJson(request));
    if (IsUnclear(code)) {
        // The fetch enters the den that it finds, so nothing more needs to be set up after it.
        const RpcResponseCode fetched = co_await RetrieveMyGroupAsync();
        const bool leads = MyMember() && MyMember()->Role == Rights::SuperAdmin;
        // Leading the den, or its having the requested name, shows that the founding worked. If
        // the answer for "Oak" was lost and the fetch finds the player in "Oak", the code becomes
        // Success.
        const bool isThere = fetched == Success && s_myGroup && (leads || s_myGroup->Name == request.Name);
        if (isThere) code = Success;
    } else if (code == Success && !IsMyGroup(founded.Data.Id)) {
        // Usually there is no den here and this does nothing; it clears away one that was entered
        // during the wait.
        LoseDen();
        co_await EnterDen(founded.Data);
    }
    if (code == Success && !s_myGroup) code = InvalidResponse; // lost again meanwhile
    const std::optional<Group> mine = code == Success ? s_myGroup : std::nullopt;
    Event_CreatedGroup(code, mine ? &*mine : nullptr);
    co_return code;
}

Dens::Code Dens::JoinGroupAsync(std::string groupId) {
    RpcResponseCode code = PermissionDenied;
    const int player = s_playerNumber;
    if (CheckMyPermission(PermissionType::JoinGroup)) {
        code = co_await VGNakamaGroupApi::JoinGroupAsync(s_denSession, groupId);
        if (code != Success)
            VGDenUtils::LogError("JoinGroupException", "Failed to join group", code, groupId);
        if (player == s_playerNumber && (code == Success || IsUnclear(code))) {
            // Needed after Success as well, since joining answers with a code only; this fetches
            // the den and enters it.
            const RpcResponseCode fetched = co_await RetrieveMyGroupAsync();
            // Being in a den now outweighs the first answer. If joining succeeded but no den is
            // known, the code is that of the failed fetch, or InvalidResponse if the fetch worked.
            if (s_myGroup)
                code = Success;
            else if (code == Success)
                code = fetched == Success ? InvalidResponse : fetched;
        }
    }
    if (player != s_playerNumber) code = UnknownError;
    const std::optional<Group> mine = code == Success ? s_myGroup : std::nullopt;
    Event_JoinedGroup(code, mine ? &*mine : nullptr);
    co_return code;
}

// --- Leaving ---

// He may be out though it seems to have failed: the answer was lost, or an earlier one.
static Dens::Code OutcomeOfLeaving(RpcResponseCode code, std::string groupId) {
    if (code == Success) {
        if (Dens::IsMyGroup(groupId)) LoseDen();
        co_return code;
    }
    const RpcResponseCode fetched = co_await Dens::RetrieveMyGroupAsync();
    // If the player is out, the fetch has already called LoseDen. If the fetch failed it proves
    // nothing, and the first code stands.
    co_return fetched == Success && !Dens::IsMyGroup(groupId) ? Success : code;
}

Dens::Code Dens::LeaveGroupAsync(std::string groupId) {
    const auto members = co_await RetrieveMembersAsync(groupId, true); // who leads now decides
    RpcResponseCode code = members.ResponseCode;
    if (code == Success && !CheckMyPermission(PermissionType::LeaveGroup)) code = PermissionDenied;
    if (code != Success) {
        Event_LeftGroup(code, groupId);
        co_return code;
    }
    code = co_await VGNakamaGroupApi::LeaveGroup(s_denSession, groupId);
    if (code != Success) VGDenUtils::LogError("LeaveGroupException", "Failed to leave group", code, groupId);
    co_return co_await OutcomeOfLeaving(code, groupId);
}

void Dens::OnRemovedFromGroup(const std::string& groupId) {
    if (IsMyGroup(groupId)) LoseDen();
}

Dens::Code Dens::DeleteGroupAsync(std::string groupId) {
    const std::string name = IsMyGroup(groupId) ? s_myGroup->Name : "";
    // Somebody may have joined since the last fetch, and the den may be deleted only while its
    // leader is alone in it.
    const auto members = co_await RetrieveMembersAsync(groupId, true);
    RpcResponseCode code = members.ResponseCode;
    if (code == Success && !CheckMyPermission(PermissionType::DeleteGroup)) code = PermissionDenied;
    if (code == Success) {
        code = co_await VGNakamaGroupApi::DeleteGroupAsync(s_denSession, groupId);
        if (code != Success)
            VGDenUtils::LogError("DeleteGroupException", "Failed to delete group", code, groupId);
        // Deleting puts the player out of the den just as leaving does, so a lost answer is
        // settled in the same way.
        code = co_await OutcomeOfLeaving(code, groupId);
        VGDenAnalyticsHelper::TrackDenDelete(code, groupId);
    }
    Event_DeletedGroup(code, groupId);
    co_return code;
}

// --- Members and their roles ---

// After a lost answer the den's members tell whether it worked.
static Dens::Code SetRole(std::string groupId, std::string userId, VGNakamaGroupApi::UserState state) {
    VGNakamaGroupApi::SetUserRoleRequest request;
    request.UserId = userId;
    request.GroupId = groupId;
    request.Value = state;
    const RpcResponseCode code = co_await VGNakamaGroupApi::SetUserRoleAsync(s_denSession, request);
    // Only a failure needs the second look at the members below.
    if (code == Success) co_return code;
    VGDenUtils::LogError("SetUserRoleException",
                         state == VGNakamaGroupApi::LeaderState ? "Failed to promote user"
                                                                : "Failed to demote user",
                         code, groupId, engine::ToJson(request));
    const auto members = co_await Dens::RetrieveMembersAsync(groupId, true);
    const bool isSet = std::ranges::any_of(members.Data, [&](const Dens::Member& member) {
        return member.User.id == userId && member.Role == Dens::Member::ConvertUserStateToRights(state);
    });
    co_return isSet ? Success : code;
}

Dens::Code Dens::PromoteUserAsync(std::string groupId, std::string userId) {
    const auto members = co_await RetrieveMembersAsync(groupId, true);
    RpcResponseCode code = members.ResponseCode;
    if (code == Success) {
        // The order matters: PromoteUser is allowed only if MyMember() was found, so it can be
        // dereferenced after that check.
        const bool isAllowed = CheckMyPermission(PermissionType::PromoteUser) && IsMyGroup(groupId) &&
                               userId != MyMember()->User.id && FindGroupMember(userId);
        // The code is still Success from the fetch; without this a refused promotion would be
        // reported as done.
        code = PermissionDenied;
        if (isAllowed) code = co_await SetRole(groupId, userId, VGNakamaGroupApi::LeaderState);
    }
    Event_UserPromoted(code, groupId, userId);
    co_return code;
}

Dens::Code Dens::DemoteUserAsync(std::string groupId, std::string userId) {
    const auto members = co_await RetrieveMembersAsync(groupId, true);
    RpcResponseCode code = members.ResponseCode;
    if (code == Success) {
        // Only a SuperAdmin gets past this, whereas an Admin may promote.
        const bool isAllowed = CheckMyPermission(PermissionType::DemoteUser) && FindGroupMember(userId);
        code = PermissionDenied;
        if (isAllowed) code = co_await SetRole(groupId, userId, VGNakamaGroupApi::MemberState);
    }
    Event_UserDemoted(code, groupId, userId);
    co_return code;
}

Dens::Code Dens::KickUserAsync(std::string groupId, std::string userId) {
    RpcResponseCode code = PermissionDenied;
    // Judged by the members already known, without a fetch. The permission again comes first
    // because it guarantees that MyMember() isn't null.
    const bool isAllowed =
        CheckMyPermission(PermissionType::KickUser) && IsMyGroup(groupId) && userId != MyMember()->User.id;
    if (isAllowed) {
        code = co_await VGNakamaGroupApi::KickUserAsync(s_denSession, groupId, userId);
        if (code != Success) VGDenUtils::LogError("KickUserException", "Failed to kick member", code, userId);
    }
    if (IsMyGroup(groupId)) { // they also tell what a lost answer would have said
        const auto members = co_await RetrieveMembersAsync(groupId, true);
        // Without isAllowed, a refused kick of somebody who isn't in the den would turn into
        // Success.
        if (isAllowed && members.ResponseCode == Success && !FindGroupMember(userId)) code = Success;
    }
    Event_UserKicked(code, groupId, userId);
    co_return code;
}

} // namespace game
