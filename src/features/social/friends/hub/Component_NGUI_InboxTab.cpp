#include "features/social/friends/hub/Component_NGUI_InboxTab.h"

#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/shop/GivenOnce.h"
#include "features/social/api/VGNakamaFriendApi.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"
#include "game/VGServices.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_InboxTab)

static ISocialModuleFriendService& Post() {
    return *VGServices::GetFriendService();
}

// --- What came ---

void Component_NGUI_InboxTab::OnEnabled() {
    Refresh();
}
void Component_NGUI_InboxTab::Tick() {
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
            if (mail)
                self->ShowMail(*mail);
            else if (self->List->Data().empty())
                self->ShowNote("Friends/Offline", {}, "dragon_offline");
        })
        .Forget();
}

void Component_NGUI_InboxTab::ShowMail(const std::vector<std::shared_ptr<VGBaseRequestModel>>& mail) {
    std::vector<Row> rows;
    for (const auto& request : mail) {
        const bool isGift = request->Code == VGGiftRequestModel::k_code;
        if (!request->From || (!isGift && request->Code != VGFriendRequestModel::k_code)) continue; // results
        if (m_answered.contains(request->RequestKey)) continue;
        rows.push_back(std::make_shared<FriendRowData>(
            isGift ? FriendRowLook::Gift : FriendRowLook::Request, request->From,
            [this](FriendDeed deed, Component_NGUI_FriendScrollItem& row) { Act(deed, row); }, request));
    }
    ShowRows(std::move(rows));
    ShowHowMany();
}

void Component_NGUI_InboxTab::ShowHowMany() {
    const std::size_t gifts = Gifts().size();
    UIUtils::SafeSetInteractable(CollectAllButton, gifts > 0);
    UIUtils::SafeSetText(GiftLeft, std::to_string(gifts) + "/10");
    if (!List->Data().empty()) return;
    auto* hub = Owner()->GetInParents<Component_NGUI_FriendHub>();
    Post()
        .GetFriendLists()
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this),
               hub = engine::Ref<Component_NGUI_FriendHub>(hub)](const auto& friends) {
            if (!self || !hub || !self->List->Data().empty()) return;
            const auto lead = [hub](Component_NGUI_FriendHub::Tab tab) {
                return [=] {
                    if (hub) hub->ShowTab(tab);
                };
            };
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
    if (deed != FriendDeed::Report && m_answered.contains(data->request->RequestKey)) return;
    switch (deed) {
    case FriendDeed::TakeGift:
        return Take({data});
    case FriendDeed::DeclineGift:
        return DeclineGift(row);
    case FriendDeed::Report:
        return Report(data->user);
    default:
        return Respond(row, deed);
    }
}

// The row leaves, wherever it is by now.
void Component_NGUI_InboxTab::Settled(const VGScrollViewElementDataPtr& data) {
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
    m_answered.insert(request->RequestKey);
    AudioManager::Play(deed == FriendDeed::Accept ? SoundClipId::SFX_Friend_AcceptFriend
                                                  : SoundClipId::SFX_Friend_ShowHideFriend);
    const auto response = deed == FriendDeed::Accept    ? ACCEPT
                          : deed == FriendDeed::Decline ? REJECT
                                                        : REJECT_AND_BLOCK;
    Post()
        .RespondFriendRequest(request, response)
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this), data, deed](bool isDone) {
            if (isDone) SendFriendsEvent(EventOf(deed), data->user.get());
            if (!isDone) VGFriendUtils::ShowGenericError();
            if (!self) return;
            if (isDone) return self->Settled(data);
            self->m_answered.erase(data->request->RequestKey);
        })
        .Forget();
}

void Component_NGUI_InboxTab::DeclineGift(Component_NGUI_FriendScrollItem& row) {
    const Row data = std::static_pointer_cast<FriendRowData>(row.Data());
    m_answered.insert(data->request->RequestKey);
    AudioManager::Play(SoundClipId::SFX_Friend_ShowHideFriend);
    Post()
        .ConsumeNotifications({data->request->RequestKey})
        .Then([self = engine::Ref<Component_NGUI_InboxTab>(this), data](bool isDone) {
            if (isDone) SendFriendsEvent("reject_gift", data->user.get());
            if (!isDone) VGFriendUtils::ShowGenericError();
            if (!self) return;
            if (isDone) return self->Settled(data);
            self->m_answered.erase(data->request->RequestKey);
        })
        .Forget();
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

static DrawnObject* BubbleFromFriends() {
    DrawnObject* latest = nullptr;
    for (DrawnObject* object : DrawnObject::All())
        if (object->m_lootOrbSource == LootOrbSource::FriendGift &&
            (!latest || object->GUID() > latest->GUID()))
            latest = object;
    return latest;
}

static bool HasEverReceivedGift() {
    return std::ranges::any_of(GivenOnce::GetSaveDataObject().Ids, [](const std::string& id) {
        return id.starts_with("gift:") && !id.starts_with("gift:friend dragon:");
    });
}

// They are given first, once for all; then the server may forget them, now or when it is asked next.
void Component_NGUI_InboxTab::Take(const std::vector<Row>& rows) {
    std::vector<VGGiftModel> gifts;
    std::vector<std::string> keys;
    for (const Row& row : rows) {
        const auto& request = static_cast<const VGGiftRequestModel&>(*row->request);
        if (!m_answered.insert(request.RequestKey).second) continue;
        gifts.push_back({row->user->Name, request.GiftID, request.RequestKey});
        keys.push_back(request.RequestKey);
    }
    if (keys.empty()) return;
    if (!HasEverReceivedGift()) gifts.front().GiftId = "Dragon_Friend_0"; // whatever the first one was
    const bool isAnyGiven = VGFriendUtils::DropGiftsInCamp(gifts);
    std::erase_if(keys, [this](const std::string& key) { // of a kind that only a newer game knows
        return !GivenOnce::Has("gift:" + key) && m_answered.erase(key) > 0;
    });
    if (!isAnyGiven) return VGFriendUtils::ShowGenericError();
    AudioManager::Play(SoundClipId::SFX_Friend_CollectGift);
    for (const Row& row : rows) SendFriendsEvent("accept_gift", row->user.get());
    Post().ConsumeNotifications(keys).Forget();
    if (auto* hub = Owner()->GetInParents<Component_NGUI_FriendHub>()) hub->Hide();
    CameraManager* camera = CameraManager::Instance();
    if (DrawnObject* bubble = BubbleFromFriends(); bubble && camera)
        camera->SetFollowTarget(bubble, true, false);
}

} // namespace game
