/*
 * Shows the gifts and friend requests that came in and settles them, gifts also all together.
 * Refresh asks for the mail when the tab opens and every 60 seconds, ShowMail makes rows of what
 * is not yet answered, and Act sends a row's deed to the method that handles it. They share
 * s_answered: a key enters it before the server is told and leaves it only on failure, so an
 * answered item is not listed again. Being static, it outlives the tab. Accepted gifts go into the
 * camp first, and the server hears of them afterwards.
 */
#include "features/social/friends/hub/Component_NGUI_InboxTab.h"

#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/store/Preferences.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"
#include "framework/services/VGServices.h"
#include "levels/GivenOnce.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_InboxTab)

static ISocialModuleFriendService& Post() {
    return *VGServices::GetFriendService();
}

// On their way to the server, or settled. Other popups may take the tab's place meanwhile.
static std::set<std::string> s_answered;

// --- What came ---

void Component_NGUI_InboxTab::OnEnabled() {
    Post().ExpireLists(); // a friend may just have said that he sent something
    Refresh();
}
void Component_NGUI_InboxTab::Tick() {
    PutOffWhileHeld(m_nextUpdate);
    if (engine::Time::RealNow() >= m_nextUpdate) Refresh();
}

void Component_NGUI_InboxTab::Refresh() {
    constexpr double k_secondsBetweenPolls = 60;
    m_nextUpdate = engine::Time::RealNow() + k_secondsBetweenPolls;
    ShowWaiting();
    Post()
        .GetRequestsList()
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this)](const auto& mail) {
            if (!self) return;
            // An answer is dropped while the list is held; zero makes the next poll due as soon as
            // Tick stops putting it off.
            if (self->IsHeld()) return void(self->m_nextUpdate = 0); // it is asked again
            if (mail) return self->ShowMail(*mail);
            // Without an answer the old rows stay; only an empty list gets the offline note.
            if (!self->List->Data().empty()) return;
            self->ShowNote("Friends/Offline", {}, "dragon_offline");
            UIUtils::SafeSetInteractable(self->CollectAllButton, false);
        })
        .Forget();
}

void Component_NGUI_InboxTab::ShowMail(const std::vector<std::shared_ptr<VGBaseRequestModel>>& mail) {
    std::vector<Row> rows;
    for (const auto& request : mail) {
        const bool isGift = request->Code == VGGiftRequestModel::k_code;
        if (!request->From || (!isGift && request->Code != VGFriendRequestModel::k_code)) continue; // results
        // The server may still list what is just being answered, and the next poll would bring its
        // row back.
        if (s_answered.contains(request->RequestKey)) continue;
        rows.push_back(std::make_shared<FriendRowData>(
            isGift ? FriendRowLook::Gift : FriendRowLook::Request, request->From,
            [this](FriendDeed deed, Component_NGUI_FriendScrollItem& row) { Act(deed, row); }, request));
    }
    ShowRows(std::move(rows));
    ShowHowMany();
}

void Component_NGUI_InboxTab::ShowHowMany() {
    // Counts the rows in the list, so ShowRows has to come first. Three gifts give "3/10"; the ten
    // is fixed text and caps nothing here.
    const std::size_t gifts = Gifts().size();
    UIUtils::SafeSetInteractable(CollectAllButton, gifts > 0);
    UIUtils::SafeSetText(GiftLeft, std::to_string(gifts) + "/10");
    if (!List->Data().empty()) return;
    auto* hub = Owner()->GetInParents<Component_NGUI_FriendHub>();
    Post()
        .GetFriendLists()
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this),
               hub = engine::Ref<Component_NGUI_FriendHub>(hub)](const auto& friends) {
            // Mail may have come while the friends were fetched, so the list is tested again.
            // Without a hub there is no note, since its button leads to a tab of the hub.
            if (!self || !hub || !self->List->Data().empty()) return;
            const auto lead = [hub](Component_NGUI_FriendHub::Tab tab) {
                return [=] {
                    if (hub) hub->ShowTab(tab);
                };
            };
            // No list at all is treated like having no friends, and leads to Find.
            if (friends && !friends->empty())
                self->ShowNote("Friends/Inbox_Empty",
                               {"Friends/Tab_Friends", lead(Component_NGUI_FriendHub::Friends)});
            else
                self->ShowNote("Friends/Inbox_NoFriends",
                               {"Friends/Tab_Find", lead(Component_NGUI_FriendHub::Find)});
        })
        .Forget();
}

// --- Answers ---

void Component_NGUI_InboxTab::Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row) {
    const Row data = std::static_pointer_cast<FriendRowData>(row.Data());
    // A second press while the first is on its way ends here. Report is let through, as it opens a
    // popup and marks the key only later.
    if (deed != FriendDeed::Report && s_answered.contains(data->request->RequestKey)) return;
    switch (deed) {
    case FriendDeed::TakeGift:
        return Take({data});
    case FriendDeed::DeclineGift:
        return DeclineGift(data);
    case FriendDeed::Report:
        return ReportGift(data);
    default:
        // Whatever is not Accept or Decline counts as blocking in Respond; a gift's row would end
        // there at the cast.
        return Respond(row, deed);
    }
}

// The row leaves, wherever it is by now.
void Component_NGUI_InboxTab::Settled(const VGScrollViewElementDataPtr& data) {
    // Only a visible row is taken out here. One that is out of view goes with the next ShowMail,
    // which skips its key.
    for (VGScrollViewElement* shown : List->GetVisibleElements())
        if (shown->Data() == data)
            return RemoveRow(*static_cast<Component_NGUI_FriendScrollItem*>(shown),
                             [this] { ShowHowMany(); });
}

static const char* EventOf(FriendDeed deed) {
    return deed == FriendDeed::Accept    ? "accept_invitation"
           : deed == FriendDeed::Decline ? "reject_invitation"
                                         : "block_invitation";
}

void Component_NGUI_InboxTab::Respond(Component_NGUI_FriendScrollItem& row, FriendDeed deed) {
    using enum FriendRequestResponseType;
    const Row data = std::static_pointer_cast<FriendRowData>(row.Data());
    const auto request = std::dynamic_pointer_cast<VGFriendRequestModel>(data->request);
    if (!request) return;
    // Marked before asking, so that neither a second press nor a poll brings it up again. Only
    // Failed takes the mark away and lets the player retry; TakenBack counts as done, with a
    // message but no event.
    s_answered.insert(request->RequestKey);
    AudioManager::Play(deed == FriendDeed::Accept ? SoundClipId::SFX_Friend_AcceptFriend
                                                  : SoundClipId::SFX_Friend_ShowHideFriend);
    const auto response = deed == FriendDeed::Accept    ? ACCEPT
                          : deed == FriendDeed::Decline ? REJECT
                                                        : REJECT_AND_BLOCK;
    Post()
        .RespondFriendRequest(request, response)
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this), data, deed](InvitationAnswer answer) {
            const bool isDone = answer != InvitationAnswer::Failed;
            if (answer == InvitationAnswer::TakenBack)
                PopupFactory::ShowMessage("Friends/Title", "Friends/Request_TakenBack");
            if (answer == InvitationAnswer::Heard) SendFriendsEvent(EventOf(deed), data->user.get());
            if (!isDone) VGFriendUtils::ShowGenericError();
            if (!isDone) s_answered.erase(data->request->RequestKey);
            if (self && isDone) self->Settled(data);
        })
        .Forget();
}

void Component_NGUI_InboxTab::DeclineGift(const Row& data) {
    // As in Respond, the mark goes in first and comes out on failure, and the row leaves only on
    // success.
    s_answered.insert(data->request->RequestKey);
    AudioManager::Play(SoundClipId::SFX_Friend_ShowHideFriend);
    Post()
        .ConsumeNotifications({data->request->RequestKey})
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this), data](bool isDone) {
            if (isDone) SendFriendsEvent("reject_gift", data->user.get());
            if (!isDone) VGFriendUtils::ShowGenericError();
            if (!isDone) s_answered.erase(data->request->RequestKey);
            if (self && isDone) self->Settled(data);
        })
        .Forget();
}

// Whoever is blocked takes his gift along. The dialogs stand in this tab's place until then.
void Component_NGUI_InboxTab::ReportGift(const Row& data) {
    AudioManager::Play(SoundClipId::SFX_Friend_ShowHideFriend);
    // Only data is captured, not the tab, because the tab may be gone when this runs. The key is
    // marked in here and not at the press, so until then the gift can still be taken or declined.
    VGFriendUtils::ShowBlockOrReportUserPopup(data->user, [data] {
        s_answered.insert(data->request->RequestKey);
        Post().ConsumeNotifications({data->request->RequestKey}).Forget();
        SendFriendsEvent("reject_gift", data->user.get());
        VGFriendUtils::GetDefaultBlockAction(data->user)();
    });
}

// --- Taking gifts ---

std::vector<FriendTab::Row> Component_NGUI_InboxTab::Gifts() const {
    std::vector<Row> gifts;
    for (const auto& data : List->Data())
        if (const auto row = std::static_pointer_cast<FriendRowData>(data); row->look == FriendRowLook::Gift)
            gifts.push_back(row);
    return gifts;
}

void Component_NGUI_InboxTab::OnCollectAllClicked() {
    Take(Gifts());
}

// Among the objects from friends' gifts the highest GUID wins; null if there is none, which Take
// tests for.
static DrawnObject* BubbleFromFriends() {
    DrawnObject* latest = nullptr;
    for (DrawnObject* object : DrawnObject::All())
        if (object->m_lootOrbSource == LootOrbSource::FriendGift &&
            (!latest || object->GUID() > latest->GUID()))
            latest = object;
    return latest;
}

// They are given first, once for all; then the server may forget them, now or when it is asked next.
void Component_NGUI_InboxTab::Take(std::vector<Row> rows) {
    static const std::string k_hadFirst = "first gift of a friend";
    const auto keyOf = [](const Row& row) { return row->request->RequestKey; };
    // Filters and marks in one go, as insert fails for a key already there. If a is answered and b
    // is not, only b stays and is now marked; a key repeated within the batch counts once.
    std::erase_if(rows, [&](const Row& row) { return !s_answered.insert(keyOf(row)).second; });
    if (rows.empty()) return;
    std::vector<VGGiftModel> gifts;
    for (const Row& row : rows)
        gifts.push_back(
            {row->user->Name, static_cast<const VGGiftRequestModel&>(*row->request).GiftID, keyOf(row)});
    const bool hadFirst = GivenOnce::Has(k_hadFirst) ||
                          engine::Preferences::Has("HC_FRIEND_GIFT_EVER"); // kept by earlier versions
    // Only the front one is exchanged: of three gifts taken at first, one becomes Dragon_Friend_0
    // and the other two stay as sent.
    if (!hadFirst) gifts.front().GiftId = "Dragon_Friend_0";               // whatever it was
    const bool isAnyGiven = VGFriendUtils::DropGiftsInCamp(gifts, k_hadFirst);
    // What has no "gift:" record after the drop was not given. Its key is freed and its row taken
    // out of the batch, so it is neither reported as accepted nor consumed, and can be tried
    // again. With a and c recorded and b not, the server is told of a and c.
    std::erase_if(rows, [&](const Row& row) { // of a kind that only a newer game knows
        return !GivenOnce::Has("gift:" + keyOf(row)) && s_answered.erase(keyOf(row)) > 0;
    });
    if (!isAnyGiven) return VGFriendUtils::ShowGenericError();
    AudioManager::Play(SoundClipId::SFX_Friend_CollectGift);
    std::vector<std::string> keys;
    for (const Row& row : rows) {
        SendFriendsEvent("accept_gift", row->user.get());
        keys.push_back(keyOf(row));
    }
    // Not waited for: the marks keep these gifts from being listed again meanwhile.
    Post().ConsumeNotifications(keys).Forget();
    // The hub is hidden first, so that it does not cover the camp when the camera follows the
    // bubble.
    if (auto* hub = Owner()->GetInParents<Component_NGUI_FriendHub>()) hub->Hide();
    CameraManager* camera = CameraManager::Instance();
    if (DrawnObject* bubble = BubbleFromFriends(); bubble && camera)
        camera->SetFollowTarget(bubble, true, false);
}

} // namespace game
