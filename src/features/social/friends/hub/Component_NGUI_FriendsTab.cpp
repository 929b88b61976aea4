/*
 * Keeps the friends list current and carries out what is chosen in its rows. Refresh fetches the
 * friends into m_friends, adds the guide and sorts; ShowFriends turns them into rows according to
 * m_inEditMode, and a row reports its deeds back to Act. Tick runs two clocks: a renewal every 15
 * seconds and the gift display every second. Server answers come later, so their callbacks hold
 * the tab by a Ref and test it before use.
 */
#include "features/social/friends/hub/Component_NGUI_FriendsTab.h"

#include "config/HalcyraAppConfig.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "framework/services/VGServices.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_FriendsTab)

using Service = ISocialModuleFriendService;

static Service& Friends() {
    return *VGServices::GetFriendService();
}

// --- The list ---

static constexpr double k_secondsBetweenRenewals = 15;

// Edit mode is left first, and SetEditMode shows the friends kept from the last visit while
// Refresh is still waiting for its answer.
void Component_NGUI_FriendsTab::OnEnabled() {
    m_nextRenewal = engine::Time::RealNow() + k_secondsBetweenRenewals;
    SetEditMode(false);
    Refresh();
    ShowGifts();
}

// Who is known stands there already, but somebody may just have said yes.
void Component_NGUI_FriendsTab::Renew() {
    m_nextRenewal = engine::Time::RealNow() + k_secondsBetweenRenewals;
    // Has to come before Refresh, which could otherwise be answered from the lists already held.
    Friends().ExpireLists();
    Refresh();
}

void Component_NGUI_FriendsTab::Refresh() {
    ShowWaiting();
    Friends()
        .GetFriendLists()
        .Then([self = engine::Ref<Component_NGUI_FriendsTab>(this)](const auto& friends) {
            if (!self) return;
            if (!friends) { // what is there stays
                if (self->List->Data().empty()) self->ShowNote("Friends/Offline", {}, "dragon_offline");
                return;
            }
            // An answer that comes while the list is held is dropped. Zero makes the renewal
            // overdue, so Tick asks again once it no longer puts it off.
            if (self->IsHeld()) return void(self->m_nextRenewal = 0); // it is asked again
            self->m_friends.assign(friends->begin(), friends->end());
            self->m_friends.push_back(Friends().GetNPC());
            // The guide is sorted in by DragonPower like the others, and equals keep the order in
            // which they came. The player is not in here; ShowFriends adds him first.
            std::ranges::stable_sort(self->m_friends, std::ranges::greater(), &VGUserModel::DragonPower);
            self->ShowFriends();
        })
        .Forget();
}

// The player's own model is not a Friend, so the failed cast marks him. Edit mode goes before the
// guide's look: there only blocked or not counts.
static FriendRowLook LookOf(const VGUserModel& user, bool editMode) {
    const auto* known = dynamic_cast<const VGUserModel::Friend*>(&user);
    if (!known) return FriendRowLook::Me;
    if (editMode) return known->IsBlocked ? FriendRowLook::Blocked : FriendRowLook::Unblocked;
    return known->ProfileType == VGUserModel::Friend::Guide ? FriendRowLook::Guide : FriendRowLook::Friend;
}

void Component_NGUI_FriendsTab::ShowFriends() {
    std::vector<Row> rows;
    const auto add = [&](const VGUserModel::Ref& user) {
        if (user && user->ShouldAppear(m_inEditMode))
            rows.push_back(std::make_shared<FriendRowData>(
                LookOf(*user, m_inEditMode), user,
                [this](FriendDeed deed, Component_NGUI_FriendScrollItem& row) { Act(deed, row); }));
    };
    add(Friends().GetMyUserModel());
    for (const VGUserModel::Ref& user : m_friends) add(user);
    // Counted as outside edit mode, so the number does not change with the mode. The guide counts
    // if he would appear; the player does not, as he is not in m_friends.
    const auto isListed = [](const VGUserModel::Ref& user) { return user->ShouldAppear(false); };
    UIUtils::SafeSetText(
        FriendCountLabel,
        Localization::Translate("Script/Friend_Count", int(std::ranges::count_if(m_friends, isListed))));
    if (rows.empty())
        ShowNote("Friends/Blocked_Nobody");
    else
        ShowRows(std::move(rows));
}

// The mode is set first because ShowFriends reads it. Before the first answer m_friends is empty
// and nothing is drawn.
void Component_NGUI_FriendsTab::SetEditMode(bool isOn) {
    m_inEditMode = isOn;
    UIUtils::SafeSetActive(EditPanel, isOn);
    UIUtils::SafeSetActive(LowerPanel, !isOn);
    if (!m_friends.empty()) ShowFriends();
}
void Component_NGUI_FriendsTab::OnEditClicked() {
    SetEditMode(!m_inEditMode);
    AudioManager::Play(m_inEditMode ? SoundClipId::SFX_Friend_List_EditOn
                                    : SoundClipId::SFX_Friend_List_EditOff);
}
// Nothing is left to send, since a block or unblock does not wait for this button. It only toggles
// the mode, so it belongs to edit mode alone.
void Component_NGUI_FriendsTab::OnSaveClicked() {
    OnEditClicked();
    AudioManager::Play(SoundClipId::SFX_Friend_ListEditSave);
}

// --- What is done for them ---

void Component_NGUI_FriendsTab::Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row) {
    const VGUserModel::Ref user = row.DataAs<FriendRowData>()->user;
    switch (deed) {
    case FriendDeed::SendGift:
        return SendGift(row);
    case FriendDeed::Block:
        return SetBlocked(user, true);
    case FriendDeed::Unblock:
        return SetBlocked(user, false);
    default:
        return FriendTab::Act(deed, row);
    }
}

void Component_NGUI_FriendsTab::SendGift(Component_NGUI_FriendScrollItem& row) {
    const VGScrollViewElementDataPtr data = row.Data();
    const VGUserModel::Ref user = row.DataAs<FriendRowData>()->user;
    // The flag is set last in the chain, so a press refused for one of the first two reasons does
    // not set it. Once set, it turns away further gifts until onAnswer clears it, whatever the
    // answer.
    if (Friends().GetNumberOfGiftsLeftToSend() < 1 || Friends().HasUserBeenSentGift(user->Id) ||
        std::exchange(m_isSendingGift, true))
        return;
    AudioManager::Play(SoundClipId::SFX_Friend_SendGift);
    const auto onAnswer = [self = engine::Ref<Component_NGUI_FriendsTab>(this), data,
                           user](GiftErrorCode code) {
        if (self) self->m_isSendingGift = false;
        if (code == GiftErrorCode::RecipientInboxFull)
            return PopupFactory::ShowMessage("Dialogs/Friend_Cant_Send_Gift_Title",
                                             "Dialogs/Friend_Cant_Send_Gift_Desc");
        if (code != GiftErrorCode::Success) return VGFriendUtils::ShowGenericError();
        SendFriendsEvent("send_gift", user.get());
        if (!self) return;
        self->ShowGifts();
        // The row may show somebody else by now, so it is looked up by the data of the press; if
        // no visible row has it, the effect is left out.
        for (VGScrollViewElement* shown : self->List->GetVisibleElements())
            if (shown->Data() == data) static_cast<Component_NGUI_FriendScrollItem*>(shown)->ShowGiftSentFX();
    };
    Friends().SendGiftToUser(user, VGGiftManager::GetRandomGift().rewardId).Then(onAnswer).Forget();
}

// It shows at once. What the server refuses is taken back.
void Component_NGUI_FriendsTab::SetBlocked(const VGUserModel::Ref& user, bool isBlocked) {
    AudioManager::Play(SoundClipId::SFX_Friend_ShowHideFriend);
    const auto change = [self = engine::Ref<Component_NGUI_FriendsTab>(this), user, isBlocked] {
        auto* known = dynamic_cast<VGUserModel::Friend*>(user.get());
        if (!known) return;
        known->IsBlocked = isBlocked;
        if (self) self->ShowFriends();
        const auto answer = isBlocked ? Friends().BlockPlayer(user) : Friends().UnblockPlayer(user);
        answer
            .Then([=](bool isDone) {
                if (isDone) SendFriendsEvent(isBlocked ? "block_friend" : "unblock_friend", user.get());
                // The flag was turned before asking, so a refusal turns it back, and the Refresh
                // below follows either way.
                if (!isDone) known->IsBlocked = !isBlocked, VGFriendUtils::ShowGenericError();
                if (self) self->Refresh();
            })
            .Forget();
    };
    // With reporting on, the change is handed to a dialog; otherwise it runs at once.
    if (!HalcyraAppConfig::Settings.ReportingEnabled) return change();
    PopupManager::Show(std::make_shared<ModalBlockUnBlockDefinition>(isBlocked, *user, change),
                       PopupAdditionMode::STACK);
}

// --- The gifts that are left ---

void Component_NGUI_FriendsTab::Tick() {
    // Comes before the comparison, or a due renewal would start while the list is held.
    PutOffWhileHeld(m_nextRenewal);
    if (engine::Time::RealNow() >= m_nextRenewal) Renew();
    if (engine::Time::RealNow() < m_nextUpdate) return;
    ShowGifts();
}

void Component_NGUI_FriendsTab::ShowGifts() {
    m_nextUpdate = engine::Time::RealNow() + 1;
    UIUtils::SafeSetText(GiftsLeftLabel, std::to_string(Friends().GetNumberOfGiftsLeftToSend()));
    const bool isWaiting = Friends().IsGiftingInCooldown();
    // This runs every second, so the clock is started only while it is hidden, and not anew each
    // time.
    if (isWaiting && GiftsCooldown && !GiftsCooldown->Owner()->IsActive())
        GiftsCooldown->Show([] { return Friends().SecondsToNewGifts(); }, false);
    UIUtils::SafeSetActive(GiftsCooldown, isWaiting);
    List->Refresh();
}

} // namespace game
