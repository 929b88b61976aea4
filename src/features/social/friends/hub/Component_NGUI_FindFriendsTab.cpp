/*
 * Fills one list in two ways: with suggested players, or with the player found by a tag.
 * m_isSearching says which of them the list shows, and an answer from the server checks it, and
 * that the tab still exists, before it touches the list. Refresh fetches suggestions into
 * m_potentialFriends; OnSearchClicked switches to the search and OnClearClicked back to what was
 * kept. Tick renews the time label and asks for new suggestions when the cache has expired. What
 * is tapped in a row comes back through Act.
 */
#include "features/social/friends/hub/Component_NGUI_FindFriendsTab.h"

#include "data/time/Timer.h"
#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/friends/FriendEvents.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/moderation/VGHelpshiftUtils.h"
#include "framework/services/VGServices.h"
#include "platform/server/LocalServer.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_FindFriendsTab)

static ISocialModuleFriendService& Finder() {
    return *VGServices::GetFriendService();
}

void Component_NGUI_FindFriendsTab::SetUpOnCreate() {
    constexpr int k_longestTag = 16;
    FriendTab::SetUpOnCreate();
    FriendTagInput->characterLimit = k_longestTag;
    FriendTagInput->changed += [this](const std::string& text) {
        UIUtils::SafeSetActive(ClearButton, !text.empty());
        AudioManager::Play(SoundClipId::SFX_Friend_TextEntryCharacter);
    };
    FriendTagInput->ended += [this](const std::string&) {
        // Only the return key starts a search; input that ends in another way leaves the list as
        // it is.
        if (FriendTagInput->EndedByReturn()) OnSearchClicked();
    };
}

// --- Suggestions ---

void Component_NGUI_FindFriendsTab::OnEnabled() {
    const auto me = Finder().GetMyUserModel();
    // There is no model before the sign-in succeeds, and then the label stays empty.
    UIUtils::SafeSetText(MyTagLabel, me ? me->Tag : "");
    UIUtils::SafeSetActive(SearchPanel, !platform::LocalServer::IsOwn());
    UIUtils::SafeSetActive(ClearButton, !FriendTagInput->Text().empty());
    if (!m_isSearching) Refresh(); // else what was found still stands there
}

void Component_NGUI_FindFriendsTab::Tick() {
    // The body runs about once a second, and at the first Tick, as m_nextUpdate begins at 0.
    // Refresh moves that time further off to hold it back.
    if (engine::Time::RealNow() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::RealNow() + 1;
    ShowRefreshTime();
    if (Finder().IsSuggestionsCacheExpired() && !m_isSearching) Refresh();
}
void Component_NGUI_FindFriendsTab::ShowRefreshTime() {
    const auto left = engine::TimeSpan::FromSeconds(Finder().SecondsToNewSuggestions());
    UIUtils::SafeSetText(RefreshLabel, Localization::Translate("Script/Friend_List_Refresh",
                                                               Timer::GetDisplayString(left, 2)));
}

void Component_NGUI_FindFriendsTab::Refresh() {
    constexpr double k_patience = 30; // before it is asked again
    // Keeps Tick from asking again while the answer is on its way. Asked at second 100, Tick rests
    // until 130; an answer at 102 lets it go on from 103.
    m_nextUpdate = engine::Time::RealNow() + k_patience;
    ShowWaiting();
    Finder()
        .GetFindFriendsList()
        .Then([self = engine::Ref<Component_NGUI_FindFriendsTab>(this)](const auto& users) {
            if (!self) return;
            self->m_nextUpdate = engine::Time::RealNow() + 1;
            // Without an answer the former suggestions are kept, though the list shows the offline
            // note.
            if (users) self->m_potentialFriends = *users;
            std::erase_if(self->m_potentialFriends,
                          [](const VGUserModel::Ref& user) { return user->CampName.empty(); });
            // A search begun meanwhile keeps the list. The new suggestions are stored all the
            // same, and OnClearClicked will show them.
            if (self->m_isSearching) return;
            if (!users) return self->ShowNote("Friends/Offline", {}, "dragon_offline");
            self->ShowSuggestions();
        })
        .Forget();
}

FriendTab::Row Component_NGUI_FindFriendsTab::RowFor(const VGUserModel::Ref& user) {
    const auto me = Finder().GetMyUserModel();
    // Oneself is tested first, so searching for one's own tag gives a row of the look Me. A friend
    // is known by the type of his model, without asking the service again.
    const bool isMe = me && me->Id == user->Id,
               isFriend = dynamic_cast<const VGUserModel::Friend*>(user.get());
    return std::make_shared<FriendRowData>(
        isMe       ? FriendRowLook::Me
        : isFriend ? FriendRowLook::Found
                   : FriendRowLook::Stranger,
        user, [this](FriendDeed deed, Component_NGUI_FriendScrollItem& row) { Act(deed, row); });
}

void Component_NGUI_FindFriendsTab::ShowSuggestions() {
    ShowRefreshTime();
    std::vector<Row> rows;
    for (const VGUserModel::Ref& user : m_potentialFriends) rows.push_back(RowFor(user));
    if (rows.empty())
        ShowNobody();
    else
        ShowRows(std::move(rows));
}

// On the player's own server waiting brings nobody, so the note offers help on how friends meet
// instead of asking him to look again later.
void Component_NGUI_FindFriendsTab::ShowNobody() {
    if (platform::LocalServer::IsOwn())
        ShowNote("Friends/Alone", {"Friends/Alone_How", VGHelpshiftUtils::ShowHowFriendsMeet});
    else
        ShowNote("Friends/Find_Later", {}, "dragon_sleeping");
}

// --- By their tag ---

void Component_NGUI_FindFriendsTab::OnSearchClicked() {
    std::string tag = engine::ToUpper(FriendTagInput->Text());
    // Spaces and line breaks are dropped wherever they stand: " ab 12" is looked up as "AB12". If
    // nothing is left, the list and the mode stay as they were.
    std::erase_if(tag, [](char c) { return c == ' ' || c == '\n'; });
    if (tag.empty()) return;
    // Set before the request, so that suggestions arriving late don't replace the search.
    m_isSearching = true;
    List->Clear();
    ShowWaiting();
    AudioManager::Play(SoundClipId::SFX_Friend_SearchTriggered);
    Finder()
        .GetUserByTag(tag)
        .Then([self = engine::Ref<Component_NGUI_FindFriendsTab>(this)](const VGUserModel::Ref& user) {
            // Clearing the field during the request ends the search, and its answer is then
            // dropped.
            if (!self || !self->m_isSearching) return;
            if (user)
                self->ShowRows({self->RowFor(user)});
            else
                self->ShowNote("Friends/Find_Nobody");
        })
        .Forget();
}

void Component_NGUI_FindFriendsTab::OnClearClicked() {
    // Has to be lowered before a later Refresh can show its answer. The list is filled from the
    // suggestions kept, without a request; Tick fetches new ones if they have expired.
    m_isSearching = false;
    FriendTagInput->SetText("");
    AudioManager::Play(SoundClipId::SFX_Friend_Search_X);
    ShowSuggestions();
}

// --- What is done for them ---

void Component_NGUI_FindFriendsTab::Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row) {
    deed == FriendDeed::Add ? Add(row) : FriendTab::Act(deed, row);
}

// It shows at once, and is taken back when the server refuses.
void Component_NGUI_FindFriendsTab::Add(Component_NGUI_FriendScrollItem& row) {
    const Row data = std::static_pointer_cast<FriendRowData>(row.Data());
    // A second tap finds the flag already set and sends nothing. A refusal lowers it below, so the
    // player can try again.
    if (std::exchange(data->isAsked, true)) return;
    row.Render();
    Finder()
        .InviteFriend(data->user)
        .Then([self = engine::Ref<Component_NGUI_FindFriendsTab>(this), data](bool isDone) {
            if (isDone) {
                AudioManager::Play(SoundClipId::SFX_Friend_AddFriend);
                SendFriendsEvent("add_friend", data->user.get());
            } else {
                VGFriendUtils::ShowGenericError();
            }
            // The row's data is shared with this answer, so it is put right even when the tab is
            // gone; only the list needs the tab.
            data->isAsked = isDone;
            if (!self) return;
            self->List->Refresh();
            if (!isDone || self->m_isSearching) return;
            // Leaves the suggestions at once, though its row stays for another 1.2 seconds. A row
            // found by a search isn't removed, nor is its player taken from the suggestions.
            std::erase(self->m_potentialFriends, data->user);
            constexpr float k_toRead = 1.2f; // that he is asked
            engine::Tween::Delay(self->Owner(), k_toRead, [self, data] { self->RemoveAsked(data); });
        })
        .Forget();
}

void Component_NGUI_FindFriendsTab::RemoveAsked(const Row& data) {
    // A search may have begun during the delay, and its rows must stay.
    if (m_isSearching) return;
    // The element is looked up anew by its data instead of being remembered from the tap, as the
    // list may have been filled again since.
    for (VGScrollViewElement* shown : List->GetVisibleElements())
        if (shown->Data() == data)
            return RemoveRow(*static_cast<Component_NGUI_FriendScrollItem*>(shown), [this] {
                if (m_potentialFriends.empty()) ShowNobody();
            });
}

} // namespace game
