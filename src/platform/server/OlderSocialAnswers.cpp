// The older way to friends and gifts: events of the game's backend, which lead to the same.
#include "platform/server/Accounts.h"
#include "platform/server/Inbox.h"
#include "platform/server/Profiles.h"
#include "platform/server/SocialRequest.h"

using namespace engine;

namespace platform {

using OlderAnswer = std::optional<Json>; // nothing: it is refused

// Both sides pack their data into a member of their own.
template <OlderAnswer (*answer)(ServerCall&, const Json& request)>
static BackendReply AnswerOlderEvent(ServerCall& call, const Json& sent) {
    // The event carries its request as text within JSON, so it is parsed here, once for all
    // handlers. The answer goes back as a plain object instead.
    const OlderAnswer told = answer(call, ReadJsonText(TextMember(sent, "requestData")));
    // Only an empty optional is a refusal. A handler that answers with an empty object or a JSON
    // null has succeeded.
    if (!told) return {.error = "ERROR_REFUSED"};
    // Handlers such as BlockPlayer pass on whatever the social call answered. If that is no object
    // it is dropped for an empty one, since the timestamp below is set by name and an array or a
    // number would throw there.
    Json data = told->is_object() ? *told : Json::object();
    data["responseTimestamp"] = call.now;
    return {{{"responseData", data}}};
}

// --- Profiles ---

static Json OlderProfile(const Json& user) {
    // The metadata has to be an object here, as Profiles::Tell gives it. Where a user comes with
    // metadata as text, it must be parsed first, as TellFriends does.
    const Json& facts = user.at("metadata");
    // A player without a profile has no figures in his metadata, so a missing one counts as 0
    // instead of throwing.
    const auto number = [&](const char* name) { return facts.value(name, std::int64_t(0)); };
    return {{"vgProfileID", user.at("id")},
            {"playerTag", facts.value("tag", "")},
            {"profilePictureURL", user.at("avatar_url")},
            {"playerName", user.at("display_name")},
            {"campName", user.at("display_name")},
            {"profileType", 0},
            {"metaProfile",
             {{"starCount", number("stars")},
              {"dragonPower", number("dragon_power")},
              {"score", number("score")},
              {"dragonsDiscovered", number("dragons_discovered")},
              {"bestLevelID", facts.value("best_level", "")}}}};
}
static OlderAnswer OlderProfileOf(const ServerCall& call, std::int64_t player) {
    // Profiles::Find gives 0 for an unknown id and for somebody who blocks the asker; both become
    // the same refusal.
    if (!player) return {};
    return Json{{"profileData", OlderProfile(Profiles::Tell(call, player))}};
}
static Json OlderProfiles(const ServerCall& call, const std::vector<std::string>& ids) {
    Json profiles = Json::array();
    // Ids that Find turns into 0 are left out, so the list may be shorter than the one asked for,
    // and places in the two don't match.
    for (const std::string& id : ids)
        if (const std::int64_t player = Profiles::Find(call, id))
            profiles.push_back(OlderProfile(Profiles::Tell(call, player)));
    return profiles;
}

// This also succeeds before there is a profile: name, picture and tag are then empty and the
// figures 0.
static OlderAnswer TellOwnProfile(ServerCall& call, const Json&) {
    return OlderProfileOf(call, call.player);
}
static OlderAnswer TellProfile(ServerCall& call, const Json& request) {
    return OlderProfileOf(call, Profiles::Find(call, TextMember(request, "vgClientIDToGet")));
}
static OlderAnswer TellProfiles(ServerCall& call, const Json& request) {
    return Json{{"profileDataList", OlderProfiles(call, TextsIn(request.value("vgClientIDsToGet", Json())))}};
}
static OlderAnswer TellProfileByTag(ServerCall& call, const Json& request) {
    const auto found = AskSocially(call, "rpc/find_user_by_tag", {{"tag", TextMember(request, "playerTag")}});
    // FindByTag answers with an array of exactly one user when it succeeds, so the first can be
    // taken without a look at the size. Its metadata is still an object.
    if (!found) return {};
    return Json{{"profileData", OlderProfile(found->at("user").at(0))}};
}
// The handler is a template argument, so each event gets a plain function of its own with the
// unpacking and packing around it.
static const BackendEvent s_ownProfile("hcSocialEnableSocialModuleForPlayer",
                                       AnswerOlderEvent<TellOwnProfile>);
static const BackendEvent s_profile("hcSocialGetPlayerProfile", AnswerOlderEvent<TellProfile>);
static const BackendEvent s_profiles("hcSocialGetPlayerProfileList", AnswerOlderEvent<TellProfiles>);
static const BackendEvent s_profileByTag("hcSocialGetPlayerProfileByTag", AnswerOlderEvent<TellProfileByTag>);

// Of name and picture each event names one, or both.
static OlderAnswer ChangeProfile(ServerCall& call, const Json& request) {
    // create_profile overwrites name and picture together, so the one that the event leaves out is
    // filled in from what is stored. With only campName "Oak" sent, the old avatar_url is sent
    // along unchanged. Before there is a profile the stored name is empty, so a picture alone is
    // refused by the check of the name.
    const Json before = Profiles::Tell(call, call.player);
    const Json after{{"display_name", request.value("campName", before["display_name"])},
                     {"avatar_url", request.value("profilePictureURL", before["avatar_url"])}};
    // The profile is read again after the change, so the answer shows what was really stored.
    return AskSocially(call, "rpc/create_profile", after) ? OlderProfileOf(call, call.player) : OlderAnswer();
}
static OlderAnswer ChangeProgress(ServerCall& call, const Json& request) {
    // Without this member, or with one that is no object, nothing is written at all. The older
    // names are then translated into those that UpdateStats reads.
    const Json told = request.value("metaProfile", Json());
    if (!told.is_object()) return {};
    // All five columns are written in one go. A figure that the event leaves out travels as null,
    // which UpdateStats takes for 0, so the sender has to name each figure he wants to keep.
    const Json stats{{"best_level", told.value("bestLevelID", Json())},
                     {"dragon_power", told.value("dragonPower", Json())},
                     {"dragons_discovered", told.value("dragonsDiscovered", Json())},
                     {"score", told.value("score", Json())},
                     {"stars", told.value("starCount", Json())}};
    return AskSocially(call, "rpc/update_user_stats", stats) ? OlderProfileOf(call, call.player)
                                                             : OlderAnswer();
}
static const BackendEvent s_changeName("hcSocialUpdatePlayerProfileCampName",
                                       AnswerOlderEvent<ChangeProfile>);
static const BackendEvent s_changePicture("hcSocialUpdatePlayerProfilePicture",
                                          AnswerOlderEvent<ChangeProfile>);
static const BackendEvent s_changeBoth("hcSocialUpdatePlayerProfileCampData",
                                       AnswerOlderEvent<ChangeProfile>);
static const BackendEvent s_changeProgress("hcSocialUpdatePlayerMetaProfile",
                                           AnswerOlderEvent<ChangeProgress>);

static OlderAnswer TellCamp(ServerCall& call, const Json& request) {
    // Only the names change here: camp and dragons are handed over as the social call tells them.
    const auto camp =
        AskSocially(call, "rpc/friend_visit", {{"userId", TextMember(request, "vgClientIDToGet")}});
    if (!camp) return {};
    return Json{{"playerHomeSaveData", camp->at("camp")}, {"playerMonstersSaveData", camp->at("dragons")}};
}
static const BackendEvent s_tellCamp("hcSocialGetPlayerCampData", AnswerOlderEvent<TellCamp>);

// --- Friends ---

static OlderAnswer Relate(const ServerCall& call, const char* how, const std::string& id) {
    // The social calls take a list of ids, so the single one is wrapped. The answer is returned as
    // it came: AskFriend only tests it, while blocking, unblocking and removing pass it on.
    return AskSocially(call, how, {{"ids", Json::array({id})}});
}
static OlderAnswer AskFriend(ServerCall& call, const Json& request) {
    const std::string id = TextMember(request, "vgClientIDToAddAsFriend");
    if (!Relate(call, "add_friends", id)) return {};
    // The social call's own answer is only tested for success. What the game gets is put together
    // here: first who asked, then who was asked, with the source repeated from the request.
    return Json{{"friendRequestData",
                 {{"playerID_1", Accounts::SocialIdOf(call.data, call.player)},
                  {"playerID_2", id},
                  {"source", TextMember(request, "friendSource")}}}};
}
static OlderAnswer BlockPlayer(ServerCall& call, const Json& request) {
    return Relate(call, "block_friends", TextMember(request, "vgClientIDToBlock"));
}
static OlderAnswer UnblockPlayer(ServerCall& call, const Json& request) {
    // Unblocking, removing a friend and turning down a request all end in the same delete_friends;
    // only the member that holds the id differs.
    return Relate(call, "delete_friends", TextMember(request, "vgClientIDToUnblock"));
}
static OlderAnswer RemoveFriend(ServerCall& call, const Json& request) {
    return Relate(call, "delete_friends", TextMember(request, "vgClientIDToRemove"));
}
// Adding and asking are two events with one handler, for either way the other has to agree.
static const BackendEvent s_addFriend("hcSocialAddPlayerAsFriend", AnswerOlderEvent<AskFriend>);
static const BackendEvent s_askFriend("hcSocialSendFriendRequest", AnswerOlderEvent<AskFriend>);
static const BackendEvent s_blockPlayer("hcSocialBlockPlayer", AnswerOlderEvent<BlockPlayer>);
static const BackendEvent s_unblockPlayer("hcSocialUnblockPlayer", AnswerOlderEvent<UnblockPlayer>);
static const BackendEvent s_removeFriend("hcSocialRemoveFriend", AnswerOlderEvent<RemoveFriend>);

static OlderAnswer TellFriends(ServerCall& call, const Json&) {
    const auto listed = AskSocially(call, "friends", {});
    if (!listed) return {};
    // The first two are states in the social list, the last is the status that the older answer
    // uses for a blocked player: state 3 comes in, status 2 goes out. Players in other states
    // appear in neither list; those in state 1 are told by TellFriendRequests.
    enum { k_friends = 0, k_blocks = 3, k_shownAsBlocked = 2 };
    Json active = Json::array(), blocked = Json::array();
    for (const Json& one : listed->at("friends")) {
        Json user = one.at("user");
        // This list carries the metadata as text. OlderProfile looks up members in it and would
        // throw on a string, so it is replaced by the parsed object in a copy of the user.
        user["metadata"] = ReadJsonText(user["metadata"].get<std::string>());
        const Json profile{{"profileData", OlderProfile(user)}, {"source", "INGAME"}};
        if (one.at("state") == k_friends) active.push_back(profile);
        if (one.at("state") == k_blocks) {
            blocked.push_back(profile);
            // The status is set on the copy within the list, so active friends carry none.
            blocked.back()["status"] = int(k_shownAsBlocked);
        }
    }
    // Nobody is ever hidden here, yet the list is told, empty.
    return Json{
        {"activeFriendsList", active}, {"hiddenFriendsList", Json::array()}, {"blockedPlayersList", blocked}};
}
static const BackendEvent s_tellFriends("hcSocialGetFriendLists", AnswerOlderEvent<TellFriends>);

static OlderAnswer TellSuggestions(ServerCall& call, const Json&) {
    const auto found = AskSocially(call, "rpc/find_random_suggestions", {});
    if (!found) return {};
    Json profiles = Json::array();
    // FindSuggestions builds its users with Profiles::Tell, so the metadata is an object already
    // and needs no parsing, unlike in the friends list.
    for (const Json& user : found->at("users")) profiles.push_back(OlderProfile(user));
    return Json{{"randomPlayersList", profiles}};
}
static const BackendEvent s_tellSuggestions("hcSocialGetRandomFriendSuggestions",
                                            AnswerOlderEvent<TellSuggestions>);

// --- What waits in the inbox ---

static std::vector<Json> InInbox(const ServerCall& call, Inbox::Code code) {
    std::vector<Json> found;
    // A refused listing looks like an empty inbox to the callers. The notifications are copied
    // out, for the listing ends with this function.
    if (const auto listed = AskSocially(call, "notifications", {}))
        for (const Json& one : listed->at("notifications"))
            if (one.at("code") == int(code)) found.push_back(one);
    return found;
}
static Json SenderOf(const ServerCall& call, const Json& notification) {
    // OlderProfiles leaves out a sender who is unknown or blocks the player. The list is then
    // empty and the sender is told as null, while the notification itself still appears.
    const Json profiles = OlderProfiles(call, {notification.at("sender_id").get<std::string>()});
    return profiles.empty() ? Json() : profiles[0];
}

static OlderAnswer TellFriendRequests(ServerCall& call, const Json&) {
    // The two lists have different sources: requests received come from the inbox, those sent from
    // the friends list. Only a refusal of the latter refuses the whole answer.
    const auto listed = AskSocially(call, "friends", {});
    if (!listed) return {};
    Json requests = Json::array(), sent = Json::array();
    // The notification's id serves as requestKey, and AnswerFriendRequest finds the request again
    // by it.
    for (const Json& one : InInbox(call, Inbox::Request))
        requests.push_back({{"requesterPlayerProfile", SenderOf(call, one)}, {"requestKey", one.at("id")}});
    // State 1 marks those whom the player asked and who haven't answered. Only their ids are told,
    // not their profiles.
    for (const Json& one : listed->at("friends"))
        if (one.at("state") == 1) sent.push_back(one.at("user").at("id"));
    return Json{{"activeFriendRequestsList", requests}, {"activeSentFriendRequestsIDList", sent}};
}
static OlderAnswer AnswerFriendRequest(ServerCall& call, const Json& request) {
    enum { k_accept = 0, k_rejectAndBlock = 3 };
    const std::string key = TextMember(request, "requestKey");
    // Compared as JSON, so a missing type is null and equals neither number. 0 accepts by adding
    // the asker in return, 3 blocks him, and anything else, such as 1 or null, deletes the
    // request.
    const Json how = request.value("responseType", Json());
    // The sender is taken from the player's own inbox and not from the event, so a key that isn't
    // there is refused and changes nothing.
    for (const Json& one : InInbox(call, Inbox::Request))
        if (one.at("id") == key) {
            Relate(call,
                   how == int(k_accept)           ? "add_friends"
                   : how == int(k_rejectAndBlock) ? "block_friends"
                                                  : "delete_friends",
                   one.at("sender_id"));
            return Json{{"requestKey", key}};
        }
    return {};
}
static const BackendEvent s_tellFriendRequests("hcSocialGetFriendRequests",
                                               AnswerOlderEvent<TellFriendRequests>);
static const BackendEvent s_answerFriendRequest("hcSocialRespondFriendRequest",
                                                AnswerOlderEvent<AnswerFriendRequest>);

static OlderAnswer SendOlderGift(ServerCall& call, const Json& request) {
    return AskSocially(call, "rpc/send_gift",
                       {{"user_id", TextMember(request, "vgClientIDToSendGift")},
                        {"gift_id", TextMember(request, "giftID")}});
}
static OlderAnswer TellOlderGifts(ServerCall& call, const Json&) {
    Json received = Json::array(), sent = Json::array();
    // The content of a notification is text that holds JSON. A gift whose content has no gift_id
    // is still listed, with an empty giftID, so that it can be answered by its key.
    for (const Json& one : InInbox(call, Inbox::Gift))
        received.push_back(
            {{"participantPlayerProfile", SenderOf(call, one)},
             {"giftID", ReadJsonText(one.at("content").get<std::string>()).value("gift_id", "")},
             {"requestKey", one.at("id")}});
    const Json counted = AskSocially(call, "rpc/get_metadata", {}).value();
    // The metadata names recipients by id only. Those who can't be found any more drop out of the
    // list.
    for (const Json& profile : OlderProfiles(call, TextsIn(counted.at("gifts").at("recipients"))))
        sent.push_back({{"participantPlayerProfile", profile}});
    return Json{{"receivedGiftsList", received}, {"sentGiftsList", sent}};
}
// Taken or declined: it is gone. Without a key all are.
static OlderAnswer AnswerGifts(ServerCall& call, const Json& request) {
    const std::string key = TextMember(request, "giftKey");
    Json keys = Json::array();
    // With gifts "a" and "b" waiting, the key "b" picks just that one, an empty key picks both,
    // and an unknown key picks none.
    for (const Json& one : InInbox(call, Inbox::Gift))
        if (key.empty() || one.at("id") == key) keys.push_back(one.at("id"));
    AskSocially(call, "delete_notifications", {{"ids", keys}});
    // The keys tell the game which gifts were picked. The responseType is only repeated: it makes
    // no difference to what happens here.
    return Json{
        {"giftKey", key}, {"giftKeys", keys}, {"responseType", request.value("responseType", Json())}};
}
static const BackendEvent s_sendOlderGift("hcSocialSendGift", AnswerOlderEvent<SendOlderGift>);
static const BackendEvent s_tellOlderGifts("hcSocialGetGiftLists", AnswerOlderEvent<TellOlderGifts>);
static const BackendEvent s_answerGift("hcSocialRespondGiftRequest", AnswerOlderEvent<AnswerGifts>);
// Single and bulk share a handler, since the absence of a key is what makes it all of them.
static const BackendEvent s_answerAllGifts("hcSocialRespondGiftRequestBulk", AnswerOlderEvent<AnswerGifts>);

} // namespace platform
