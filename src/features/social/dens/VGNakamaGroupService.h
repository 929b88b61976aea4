#pragma once

#include "engine/base/Event.h"
#include "engine/object/Task.h"
#include "features/social/api/VGNakamaGroupApi.h"

namespace game {

// The one place that knows which den the player is in. Every operation asks the server, and tells its outcome
// as an event before it answers; nothing is thrown. What the player's role doesn't allow is refused here, and
// by the server.
class VGNakamaGroupService {
public:
    using Group = VGNakamaGroupApi::Group;
    using Member = VGNakamaGroupApi::Member;
    using Members = std::vector<Member>;
    using Code = engine::Task<RpcResponseCode>;
    template <class T> using Answer = engine::Task<RpcResponse<T>>;

    ENUM_IN_CLASS(PermissionType, int, CreateGroup = 0, JoinGroup, LeaveGroup, DeleteGroup,
                  UpdateGroupProfile, PromoteUser, DemoteUser, KickUser)

    // Begins with the player's den; callable again when that failed.
    static engine::Task<> InitializeAsync(VGNakamaSessionApi* session);
    static bool IsInitialized();
    static void ReloadFromSave(); // perhaps another player's; initialise anew
    static VGNakamaSessionApi* Session();

    // What is known now. After a wait ask again.
    static const Group* MyGroup();          // null: in no den
    static const Member* MyMember();        // the player; null: unknown
    static const Members* MyGroupMembers(); // null: unknown
    static const Member* FindGroupMember(const std::string& memberId);
    static const Members* GetCachedGroupMembers(const std::string& groupId); // of any den that was looked at
    static bool IsMyGroup(const std::string& groupId);
    static bool CheckMyPermission(PermissionType permission);

    static Code RetrieveMyGroupAsync();
    static Answer<VGNakamaGroupApi::SearchGroupsResult>
    SearchForGroupsAsync(std::string name, std::string langTag, int minDP, int playType, int limit);
    static Answer<Members> RetrieveMembersAsync(std::string groupId, bool refresh);
    static Code UpdateGroupProfileAsync(VGNakamaGroupApi::UpdateGroupProfileRequest request);
    static Code CreateGroupAsync(VGNakamaGroupApi::CreateGroupRequest request);
    static Code JoinGroupAsync(std::string groupId);
    static Code LeaveGroupAsync(std::string groupId);
    static Code DeleteGroupAsync(std::string groupId);
    static void OnRemovedFromGroup(const std::string& groupId);            // others have sent the player away
    static Code PromoteUserAsync(std::string groupId, std::string userId); // makes a leader
    static Code DemoteUserAsync(std::string groupId, std::string userId);  // makes a plain member
    static Code KickUserAsync(std::string groupId, std::string userId);

    // The den is null unless the code is Success; after loading it is also null for a player without one.
    using GroupEvent = engine::Event<RpcResponseCode, const Group*>;
    using GroupIdEvent = engine::Event<RpcResponseCode, const std::string&>;
    using MemberIdEvent = engine::Event<RpcResponseCode, const std::string&, const std::string&>; // den, user
    static inline GroupEvent Event_LoadedService, Event_CreatedGroup, Event_JoinedGroup,
        Event_UpdatedGroupProfile;
    static inline GroupIdEvent Event_LeftGroup, Event_DeletedGroup; // after deleting both, in this order
    static inline GroupIdEvent Event_RetrievedMembers;              // of the player's own den
    static inline MemberIdEvent Event_UserPromoted, Event_UserDemoted, Event_UserKicked;
    static inline engine::Event<RpcResponseCode, const VGNakamaGroupApi::SearchGroupsResult&>
        Event_ReceivedSearchResults;
};

} // namespace game
