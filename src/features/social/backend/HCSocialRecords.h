/*
 * Describes the messages of the older social module as plain structs, each with a table that pairs
 * its members with their JSON names. A request type carries its response type and its event name,
 * so the module's Send can ask, read the answer and call back knowing nothing but the request. The
 * caller fills in the fields and the callbacks; Send then sets the player's id and asks IsComplete
 * before anything goes out. The callbacks stand in no table, so they stay on this side.
 */
#pragma once

#include "engine/base/Fields.h"
#include "features/social/backend/GameBackendClient.h"
#include "framework/infra/DateTimeUtils.h"
#include "framework/infra/VGJson.h"

#include <vector>

// What the older social module sends and receives. A text that is absent goes as null.
namespace game {

using OptionalText = std::optional<std::string>;

// What the codes in them mean.
namespace HCSocialGBSModuleConsts {
namespace PlayerProfileType {
inline constexpr int DEFAULT = 0, NPC = 1;
}
namespace FriendSources {
inline constexpr char IN_GAME[] = "INGAME", FACEBOOK[] = "FACEBOOK";
}
namespace FriendRequestResponseType {
// These numbers go to the backend as they are, so they can't be renumbered; the list skips 2.
inline constexpr int ACCEPT = 0, REJECT = 1, REJECT_AND_BLOCK = 3;
}
namespace FriendshipStatus {
inline constexpr int ACTIVE = 0, HIDDEN = 1, BLOCKED = 2, REMOVED = 3;
}
namespace GiftRequestStatus { // also the answer to a gift: consumed or rejected
// An answer to a gift uses the same numbers, so 1 in ResponseType says consumed and 2 rejected.
inline constexpr int ACTIVE = 0, CONSUMED = 1, REJECTED = 2;
}
} // namespace HCSocialGBSModuleConsts

// --- What both hold ---

struct PlayerMetaProfileRO {
    int StarCount = 0, DragonPower = 0, Score = 0, DragonsDiscovered = 0;
    OptionalText BestLevelId;
    // The JSON names are the backend's spelling and don't follow from the members': BestLevelId is
    // "bestLevelID" there.
    FIELDS_NAMED(PlayerMetaProfileRO, (StarCount, "starCount"), (DragonPower, "dragonPower"),
                 (Score, "score"), (DragonsDiscovered, "dragonsDiscovered"), (BestLevelId, "bestLevelID"))
};
struct PlayerProfileRO {
    // The id is "vgProfileID" inside a profile, while requests call the same kind of id
    // "vgClientID".
    OptionalText VGClientID, PlayerTag, ProfilePictureURL, PlayerName, CampName;
    int ProfileType = 0; // PlayerProfileType
    // Optional, so that a profile without these figures can be told from one whose figures are all
    // 0.
    std::optional<PlayerMetaProfileRO> MetaProfile;
    FIELDS_NAMED(PlayerProfileRO, (VGClientID, "vgProfileID"), (PlayerTag, "playerTag"),
                 (ProfilePictureURL, "profilePictureURL"), (PlayerName, "playerName"), (CampName, "campName"),
                 (ProfileType, "profileType"), (MetaProfile, "metaProfile"))
};
// One entry of the three lists in GetFriendListsResponse. Status belongs to the friendship and not
// to the profile, which is why it stands out here.
struct FriendPlayerProfileRO {
    std::optional<PlayerProfileRO> ProfileData;
    OptionalText Source; // FriendSources
    int Status = 0;      // FriendshipStatus
    FIELDS_NAMED(FriendPlayerProfileRO, (ProfileData, "profileData"), (Source, "source"), (Status, "status"))
};
struct ActiveFriendRequestRO {
    std::optional<PlayerProfileRO> RequesterPlayerProfile;
    int RequestStatus = 0;
    // RespondFriendRequestRequest has to carry a RequestKey under the same JSON name, so keep this
    // one for the answer.
    OptionalText FriendSource, RequestKey;
    FIELDS_NAMED(ActiveFriendRequestRO, (RequesterPlayerProfile, "requesterPlayerProfile"),
                 (RequestStatus, "requestStatus"), (FriendSource, "friendSource"), (RequestKey, "requestKey"))
};
// The same record fills both the sent and the received list of GetGiftListsResponse.
struct GiftRequestRO {
    std::optional<PlayerProfileRO> ParticipantPlayerProfile;
    OptionalText GiftID;
    int Status = 0, Type = 0; // GiftRequestStatus; as the server says
    OptionalText RequestKey;
    FIELDS_NAMED(GiftRequestRO, (ParticipantPlayerProfile, "participantPlayerProfile"), (GiftID, "giftID"),
                 (Status, "status"), (Type, "type"), (RequestKey, "requestKey"))
};
struct SendFriendRequestRO {
    // Mind the underscore in the JSON names, "playerID_1" and "playerID_2", which the members
    // lack.
    OptionalText PlayerID1, PlayerID2;
    int Status = 0;
    OptionalText Source, RequestKey;
    FIELDS_NAMED(SendFriendRequestRO, (PlayerID1, "playerID_1"), (PlayerID2, "playerID_2"),
                 (Status, "status"), (Source, "source"), (RequestKey, "requestKey"))
};

// --- Responses ---

struct BaseHCGBSResponse {
    // Send fills these two last, from the top level of the reply's result and not from
    // responseData, so the outer values are meant to be the ones the caller sees.
    OptionalText Status, Type;
    std::int64_t ResponseTimestamp = 0;
    FIELDS_NAMED(BaseHCGBSResponse, (Status, "status"), (Type, "type"),
                 (ResponseTimestamp, "responseTimestamp"))
};
// The common answer of the requests that fetch one profile, by id or by tag, of those that update
// it, and of the one that enables the social module.
struct ProfileResponse : BaseHCGBSResponse {
    std::optional<PlayerProfileRO> PlayerProfile;
    FIELDS_NAMED_WITH_BASE(ProfileResponse, BaseHCGBSResponse, (PlayerProfile, "profileData"))
};
struct GetPlayerProfileByIDListGBSResponse : BaseHCGBSResponse {
    // The optional around the list keeps a list that didn't come apart from one that came empty.
    // The other lists in the responses are wrapped in the same way.
    std::optional<ReadableEntries<PlayerProfileRO>> PlayerProfiles;
    FIELDS_NAMED_WITH_BASE(GetPlayerProfileByIDListGBSResponse, BaseHCGBSResponse,
                           (PlayerProfiles, "profileDataList"))
};
struct GetPlayerCampDataResponse : BaseHCGBSResponse {
    // Both are handed on as texts; nothing here looks inside them.
    OptionalText PlayerHomeSaveData, PlayerMonstersSaveData;
    FIELDS_NAMED_WITH_BASE(GetPlayerCampDataResponse, BaseHCGBSResponse,
                           (PlayerHomeSaveData, "playerHomeSaveData"),
                           (PlayerMonstersSaveData, "playerMonstersSaveData"))
};
struct SendFriendRequestResponse : BaseHCGBSResponse {
    // Its JSON name is "friendRequestData", not the member's name.
    std::optional<SendFriendRequestRO> SendFriendRequest;
    FIELDS_NAMED_WITH_BASE(SendFriendRequestResponse, BaseHCGBSResponse,
                           (SendFriendRequest, "friendRequestData"))
};
struct RespondFriendRequestResponse : BaseHCGBSResponse {
    OptionalText RequestKey;
    FIELDS_NAMED_WITH_BASE(RespondFriendRequestResponse, BaseHCGBSResponse, (RequestKey, "requestKey"))
};
struct SendGiftResponse : BaseHCGBSResponse {
    // The key of a gift has three JSON names: "giftRequestKey" here, "requestKey" in the gift
    // lists and "giftKey" when a gift is answered.
    OptionalText GiftRequestKey;
    FIELDS_NAMED_WITH_BASE(SendGiftResponse, BaseHCGBSResponse, (GiftRequestKey, "giftRequestKey"))
};
struct GetFriendListsResponse : BaseHCGBSResponse {
    // Each list has its own flag in GetFriendListsRequest, which asks for it.
    std::optional<ReadableEntries<FriendPlayerProfileRO>> ActiveFriendsList, HiddenFriendsList,
        BlockedPlayersList;
    FIELDS_NAMED_WITH_BASE(GetFriendListsResponse, BaseHCGBSResponse,
                           (ActiveFriendsList, "activeFriendsList"), (HiddenFriendsList, "hiddenFriendsList"),
                           (BlockedPlayersList, "blockedPlayersList"))
};
struct GetGiftListsResponse : BaseHCGBSResponse {
    // Asked for one by one, with the two flags of GetGiftListsRequest.
    std::optional<ReadableEntries<GiftRequestRO>> SentGiftsList, ReceivedGiftsList;
    FIELDS_NAMED_WITH_BASE(GetGiftListsResponse, BaseHCGBSResponse, (SentGiftsList, "sentGiftsList"),
                           (ReceivedGiftsList, "receivedGiftsList"))
};
struct RespondGiftRequestResponse : BaseHCGBSResponse {
    OptionalText GiftKey;
    int ResponseType = 0;
    FIELDS_NAMED_WITH_BASE(RespondGiftRequestResponse, BaseHCGBSResponse, (GiftKey, "giftKey"),
                           (ResponseType, "responseType"))
};
struct RespondGiftRequestBulkResponse : BaseHCGBSResponse {
    // A list of keys, where the answer to a single gift has one GiftKey.
    std::optional<std::vector<std::string>> GiftKeys;
    int ResponseType = 0;
    FIELDS_NAMED_WITH_BASE(RespondGiftRequestBulkResponse, BaseHCGBSResponse, (GiftKeys, "giftKeys"),
                           (ResponseType, "responseType"))
};
struct GetFriendRequestsResponse : BaseHCGBSResponse {
    std::optional<ReadableEntries<ActiveFriendRequestRO>> ActiveFriendRequestsList;
    // Bare ids, while the requests in the list above come with the requester's profile.
    std::optional<std::vector<std::string>> ActiveSentFriendRequestsIDList;
    FIELDS_NAMED_WITH_BASE(GetFriendRequestsResponse, BaseHCGBSResponse,
                           (ActiveFriendRequestsList, "activeFriendRequestsList"),
                           (ActiveSentFriendRequestsIDList, "activeSentFriendRequestsIDList"))
};
struct GetRandomFriendSuggestionsResponse : BaseHCGBSResponse {
    // Called "randomPlayersList" by the backend.
    std::optional<ReadableEntries<PlayerProfileRO>> RandomFriendSuggestions;
    FIELDS_NAMED_WITH_BASE(GetRandomFriendSuggestionsResponse, BaseHCGBSResponse,
                           (RandomFriendSuggestions, "randomPlayersList"))
};

// --- Requests ---

struct BaseHCGBSRequest {
    // Send overwrites whatever the caller puts here, and refuses the request when the player's id
    // is empty.
    std::string RequesterVGClientID; // set by the module
    // Taken when the request object is made, not when it is sent, so a request that is kept and
    // sent later carries the older time. Send refuses one that isn't above 0.
    std::int64_t RequestTimestamp = DateTimeUtils::GetCurrentEpochSeconds();
    // May be left empty, as Send checks it before the call. It hears of a request that was refused
    // before sending, of a failed call and of a reply that can't be read.
    std::function<void(const GameBackendServiceException&)> ErrorCallback;
    FIELDS_NAMED(BaseHCGBSRequest, (RequesterVGClientID, "vgClientID"),
                 (RequestTimestamp, "requestTimestamp"))

protected:
    // An absent text and an empty one count the same, as missing: a CampName of "" leaves
    // UpdatePlayerProfileCampNameRequest incomplete.
    static bool Has(const OptionalText& text) { return text && !text->empty(); }
};

// IsComplete says whether a request can be sent; k_event is the backend's name for it.
template <class ResponseType> struct HCGBSRequest : BaseHCGBSRequest {
    using Response = ResponseType;
    // Called with the response once the whole reply has been read. Most requests count as
    // incomplete without it.
    std::function<void(const Response&)> SuccessCallback;
    // Not virtual: a request with needs of its own hides this with its own version. Send picks the
    // right one because it is a template over the request's exact type; called through a base,
    // only the callback would be checked. The bool(...) is needed since std::function converts
    // only explicitly in a return.
    bool IsComplete() const { return bool(SuccessCallback); }
};

// The class names matter at run time. Send cuts "Request" off the end to name the operation in
// logs and errors, so this one becomes "EnableSocialModuleForPlayer". It has no table, as it adds
// nothing to the base's fields.
struct EnableSocialModuleForPlayerRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialEnableSocialModuleForPlayer";
};
// A name that ends in "GBSRequest" loses all ten letters, so the operation here is
// "GetPlayerProfileByID".
struct GetPlayerProfileByIDGBSRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialGetPlayerProfile";
    OptionalText VGClientIDToGet;
    // The base named in the table is BaseHCGBSRequest, though HCGBSRequest stands between: that
    // one adds only the callback, which isn't sent.
    FIELDS_NAMED_WITH_BASE(GetPlayerProfileByIDGBSRequest, BaseHCGBSRequest,
                           (VGClientIDToGet, "vgClientIDToGet"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToGet); }
};
struct GetPlayerProfileByIDListGBSRequest : HCGBSRequest<GetPlayerProfileByIDListGBSResponse> {
    static constexpr char k_event[] = "hcSocialGetPlayerProfileList";
    std::optional<std::vector<std::string>> VGClientIDsToGet; // an empty list is one
    FIELDS_NAMED_WITH_BASE(GetPlayerProfileByIDListGBSRequest, BaseHCGBSRequest,
                           (VGClientIDsToGet, "vgClientIDsToGet"))
    bool IsComplete() const { return SuccessCallback && VGClientIDsToGet; }
};
struct GetPlayerProfileByTagGBSRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialGetPlayerProfileByTag";
    OptionalText PlayerTag;
    FIELDS_NAMED_WITH_BASE(GetPlayerProfileByTagGBSRequest, BaseHCGBSRequest, (PlayerTag, "playerTag"))
    bool IsComplete() const { return SuccessCallback && Has(PlayerTag); }
};
struct UpdatePlayerProfileCampNameRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialUpdatePlayerProfileCampName";
    OptionalText CampName;
    FIELDS_NAMED_WITH_BASE(UpdatePlayerProfileCampNameRequest, BaseHCGBSRequest, (CampName, "campName"))
    bool IsComplete() const { return SuccessCallback && Has(CampName); }
};
struct UpdatePlayerProfilePictureURLRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialUpdatePlayerProfilePicture";
    OptionalText ProfilePictureURL;
    FIELDS_NAMED_WITH_BASE(UpdatePlayerProfilePictureURLRequest, BaseHCGBSRequest,
                           (ProfilePictureURL, "profilePictureURL"))
    bool IsComplete() const { return SuccessCallback && Has(ProfilePictureURL); }
};
// Sets the camp's name and the picture in one call and needs both. To change one alone, use one of
// the two requests above.
struct UpdatePlayerProfileCampDataRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialUpdatePlayerProfileCampData";
    OptionalText CampName, ProfilePictureURL;
    FIELDS_NAMED_WITH_BASE(UpdatePlayerProfileCampDataRequest, BaseHCGBSRequest, (CampName, "campName"),
                           (ProfilePictureURL, "profilePictureURL"))
    bool IsComplete() const { return SuccessCallback && Has(CampName) && Has(ProfilePictureURL); }
};
struct UpdatePlayerMetaProfileRequest : HCGBSRequest<ProfileResponse> {
    static constexpr char k_event[] = "hcSocialUpdatePlayerMetaProfile";
    // IsComplete asks only whether it is there, so a meta profile full of zeros can be sent.
    std::optional<PlayerMetaProfileRO> MetaProfile;
    FIELDS_NAMED_WITH_BASE(UpdatePlayerMetaProfileRequest, BaseHCGBSRequest, (MetaProfile, "metaProfile"))
    bool IsComplete() const { return SuccessCallback && MetaProfile; }
};
// Don't rename this lightly: without its ending the name is "GetPlayerCampData", which SendText
// compares with to keep the reply out of the log. Under another name whole camps would be logged.
struct GetPlayerCampDataRequest : HCGBSRequest<GetPlayerCampDataResponse> {
    static constexpr char k_event[] = "hcSocialGetPlayerCampData";
    OptionalText VGClientIDToGet;
    FIELDS_NAMED_WITH_BASE(GetPlayerCampDataRequest, BaseHCGBSRequest, (VGClientIDToGet, "vgClientIDToGet"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToGet); }
};
// What adding a friend and sending a friend request have in common. The two differ in their event
// and in the response they get. With no k_event of its own it can't be passed to Send itself.
template <class Response> struct NewFriendRequest : HCGBSRequest<Response> {
    OptionalText VGClientIDToAddAsFriend, FriendSource;
    FIELDS_NAMED_WITH_BASE(NewFriendRequest, BaseHCGBSRequest,
                           (VGClientIDToAddAsFriend, "vgClientIDToAddAsFriend"),
                           (FriendSource, "friendSource"))
    bool IsComplete() const {
        // The base depends on the template's parameter, so its members are found only through
        // this->; without it the line doesn't compile.
        return this->SuccessCallback && this->Has(VGClientIDToAddAsFriend) && this->Has(FriendSource);
    }
};
// The answer is the bare base response, with no friend request in it, unlike the one below.
struct AddPlayerAsFriendRequest : NewFriendRequest<BaseHCGBSResponse> {
    static constexpr char k_event[] = "hcSocialAddPlayerAsFriend";
};
// Only the last "Request" is cut off, so the doubled word leaves "SendFriendRequest" as the
// operation's name.
struct SendFriendRequestRequest : NewFriendRequest<SendFriendRequestResponse> {
    static constexpr char k_event[] = "hcSocialSendFriendRequest";
};
// Goes out even without a SuccessCallback, since IsComplete doesn't ask for one and Send checks it
// before the call.
struct RespondFriendRequestRequest : HCGBSRequest<RespondFriendRequestResponse> {
    static constexpr char k_event[] = "hcSocialRespondFriendRequest";
    OptionalText RequestKey;
    // The default 0 means ACCEPT, and IsComplete lets it through, so an answer that was never set
    // accepts the request.
    int ResponseType = 0; // FriendRequestResponseType
    FIELDS_NAMED_WITH_BASE(RespondFriendRequestRequest, BaseHCGBSRequest, (RequestKey, "requestKey"),
                           (ResponseType, "responseType"))
    bool IsComplete() const { return Has(RequestKey) && ResponseType >= 0; }
};
// Blocking, unblocking and removing bring back no data beyond the status, type and time of the
// base response.
struct BlockPlayerRequest : HCGBSRequest<BaseHCGBSResponse> {
    static constexpr char k_event[] = "hcSocialBlockPlayer";
    OptionalText VGClientIDToBlock;
    FIELDS_NAMED_WITH_BASE(BlockPlayerRequest, BaseHCGBSRequest, (VGClientIDToBlock, "vgClientIDToBlock"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToBlock); }
};
struct UnblockPlayerRequest : HCGBSRequest<BaseHCGBSResponse> {
    static constexpr char k_event[] = "hcSocialUnblockPlayer";
    OptionalText VGClientIDToUnblock;
    FIELDS_NAMED_WITH_BASE(UnblockPlayerRequest, BaseHCGBSRequest,
                           (VGClientIDToUnblock, "vgClientIDToUnblock"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToUnblock); }
};
struct RemoveFriendRequest : HCGBSRequest<BaseHCGBSResponse> {
    static constexpr char k_event[] = "hcSocialRemoveFriend";
    OptionalText VGClientIDToRemove;
    FIELDS_NAMED_WITH_BASE(RemoveFriendRequest, BaseHCGBSRequest, (VGClientIDToRemove, "vgClientIDToRemove"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToRemove); }
};
struct SendGiftRequest : HCGBSRequest<SendGiftResponse> {
    static constexpr char k_event[] = "hcSocialSendGift";
    OptionalText VGClientIDToSendGift, GiftID;
    FIELDS_NAMED_WITH_BASE(SendGiftRequest, BaseHCGBSRequest, (VGClientIDToSendGift, "vgClientIDToSendGift"),
                           (GiftID, "giftID"))
    bool IsComplete() const { return SuccessCallback && Has(VGClientIDToSendGift) && Has(GiftID); }
};
struct GetFriendListsRequest : HCGBSRequest<GetFriendListsResponse> {
    static constexpr char k_event[] = "hcSocialGetFriendLists";
    // All are off at first, and the inherited IsComplete asks only for the callback. A request
    // with no flag set is therefore still sent, so set one for each list that is wanted.
    bool FetchActiveFriendsListFlag = false, FetchHiddenFriendsListFlag = false,
         FetchBlockedPlayerListFlag = false;
    FIELDS_NAMED_WITH_BASE(GetFriendListsRequest, BaseHCGBSRequest,
                           (FetchActiveFriendsListFlag, "fetchActiveFriendsListFlag"),
                           (FetchHiddenFriendsListFlag, "fetchHiddenFriendsListFlag"),
                           (FetchBlockedPlayerListFlag, "fetchBlockedPlayerListFlag"))
};
struct GetGiftListsRequest : HCGBSRequest<GetGiftListsResponse> {
    static constexpr char k_event[] = "hcSocialGetGiftLists";
    // As with the friend lists, nothing checks that at least one of these is set.
    bool FetchReceivedGiftsListFlag = false, FetchSentGiftsListFlag = false;
    FIELDS_NAMED_WITH_BASE(GetGiftListsRequest, BaseHCGBSRequest,
                           (FetchReceivedGiftsListFlag, "fetchReceivedGiftsListFlag"),
                           (FetchSentGiftsListFlag, "fetchSentGiftsListFlag"))
};
// Like the answer to a friend request, it can be sent without a SuccessCallback, but the key of
// the gift must be there.
struct RespondGiftRequestRequest : HCGBSRequest<RespondGiftRequestResponse> {
    static constexpr char k_event[] = "hcSocialRespondGiftRequest";
    OptionalText GiftKey;
    int ResponseType = 0; // GiftRequestStatus
    FIELDS_NAMED_WITH_BASE(RespondGiftRequestRequest, BaseHCGBSRequest, (GiftKey, "giftKey"),
                           (ResponseType, "responseType"))
    bool IsComplete() const { return Has(GiftKey) && ResponseType >= 0; }
};
// Names no gift, only the answer; the response brings a list of keys. Its operation is known by
// the class name too: Send looks for "RespondGiftRequestBulk" and logs k_event in its place.
struct RespondGiftRequestBulkRequest : HCGBSRequest<RespondGiftRequestBulkResponse> {
    static constexpr char k_event[] = "hcSocialRespondGiftRequestBulk";
    // Takes the same codes as the answer to a single gift; a negative one is refused.
    int ResponseType = 0;
    FIELDS_NAMED_WITH_BASE(RespondGiftRequestBulkRequest, BaseHCGBSRequest, (ResponseType, "responseType"))
    bool IsComplete() const { return ResponseType >= 0; }
};
struct GetFriendRequestsRequest : HCGBSRequest<GetFriendRequestsResponse> {
    static constexpr char k_event[] = "hcSocialGetFriendRequests";
};
struct GetRandomFriendSuggestionsRequest : HCGBSRequest<GetRandomFriendSuggestionsResponse> {
    static constexpr char k_event[] = "hcSocialGetRandomFriendSuggestions";
    // Has to be set: the default 0 makes the request incomplete.
    int Count = 0;
    FIELDS_NAMED_WITH_BASE(GetRandomFriendSuggestionsRequest, BaseHCGBSRequest, (Count, "count"))
    bool IsComplete() const { return SuccessCallback && Count > 0; }
};

} // namespace game
