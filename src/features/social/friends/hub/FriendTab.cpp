/*
 * Holds what the pages of the friend hub have in common: the change between waiting rows, a filled
 * list and a note, and the deeds a row can ask for. Each of the three Show methods puts away what
 * the others brought, so a page calls just the one that fits. RemoveRow ends in ShowRows, so a
 * removal keeps the scroll position as a refill does.
 */
#include "features/social/friends/hub/FriendTab.h"

#include "board/touch/InputManager.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/friends/VGFriendUtils.h"
#include "features/social/friends/hub/Component_NGUI_FriendHub.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/services/VGServices.h"
#include "sound/AudioManager.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(FriendTab)

void FriendTab::SetUpOnCreate() {
    List->Initialize("Friends_Row");
}

void FriendTab::ShowWaiting() {
    if (!List->Data().empty()) return;
    Note->Hide();
    UIUtils::SafeSetActive(Waiting, true);
}

void FriendTab::ShowRows(std::vector<Row> rows) {
    constexpr float k_secondsBetweenRows = 0.03f;
    UIUtils::SafeSetActive(Waiting, false);
    Note->Hide();
    // Only the first filling lets the rows come one by one: row 0 at once, row 1 after 0.03
    // seconds, row 10 after 0.3. An empty first list uses this up too.
    if (!std::exchange(m_wasShown, true))
        for (std::size_t i = 0; i < rows.size(); ++i) rows[i]->comesAfter = float(i) * k_secondsBetweenRows;
    // Read before Clear empties the list, and put back only when the new rows are in.
    const auto place = List->SaveScrollPosition();
    List->Clear();
    for (Row& row : rows) List->AddElement(std::move(row));
    List->LoadScrollPosition(place, true);
}

void FriendTab::ShowNote(const std::string& why, EmptyNote::Way on, const std::string& dragon) {
    UIUtils::SafeSetActive(Waiting, false);
    List->Clear();
    Note->Show(why, std::move(on), dragon);
}

void FriendTab::RemoveRow(Component_NGUI_FriendScrollItem& row, std::function<void()> then) {
    // Captures the row's data, by which the entry is found when the slide has ended. The list is
    // read at that time, and the caller's function runs after the rows are shown again.
    row.SlideAway([this, gone = row.Data(), then = std::move(then)] {
        std::vector<Row> rows;
        for (const auto& data : List->Data())
            if (data != gone) rows.push_back(std::static_pointer_cast<FriendRowData>(data));
        ShowRows(std::move(rows));
        if (then) then();
    });
}

bool FriendTab::IsHeld() const {
    return !List->Data().empty() && InputManager::IsDown(KeyInputID::MainAction);
}
void FriendTab::PutOffWhileHeld(double& renewal) const {
    constexpr double k_glide = 2; // which a renewal would stop
    // Moves the time only later: at 100, a renewal due at 101 becomes 102, and one due at 105
    // stays.
    if (IsHeld()) renewal = std::max(renewal, engine::Time::RealNow() + k_glide);
}

// Deeds other than these three have no effect here, so a page can handle its own beside them.
void FriendTab::Act(FriendDeed deed, Component_NGUI_FriendScrollItem& row) {
    const VGUserModel::Ref user = row.DataAs<FriendRowData>()->user;
    if (deed == FriendDeed::EditProfile) VGFriendUtils::ShowEditProfilePopup(true, false);
    if (deed == FriendDeed::Visit) Visit(user);
    if (deed == FriendDeed::Report) Report(user);
}

void FriendTab::Visit(const VGUserModel::Ref& user) {
    // Further taps are dropped until the answer to the first visit has come.
    if (std::exchange(m_isVisitPending, true)) return;
    auto* hub = Owner()->GetInParents<Component_NGUI_FriendHub>();
    // Holds a Ref to the hub, so it can still be asked once the hub is gone and then says no.
    const auto isHere = [hub = engine::Ref<Component_NGUI_FriendHub>(hub)] {
        return hub && hub->IsShowing();
    };
    VGServices::GetFriendService()
        ->VisitCamp(user, isHere)
        .Then([self = engine::Ref<FriendTab>(this), isHere](bool isDone) {
            if (self) self->m_isVisitPending = false;
            // Nothing is said after a visit that worked or once the hub is closed. Otherwise the
            // reasons are tried in turn: the connection, a ban, and last a camp that can't be
            // shown.
            if (isDone || !isHere()) return;
            if (!VGFriendUtils::IsConnectionActive()) return VGFriendUtils::ShowGenericError();
            if (!KestrinReportManager::ShowBan()) // else that is why
                PopupFactory::ShowMessage("Dialogs/Friend_NoCamp_Error_Title", "Dialogs/Friend_NoCamp_Error");
        })
        .Forget();
}

void FriendTab::Report(const VGUserModel::Ref& user) {
    AudioManager::Play(SoundClipId::SFX_Friend_ShowHideFriend);
    VGFriendUtils::ShowBlockOrReportUserPopup(user, VGFriendUtils::GetDefaultBlockAction(user));
}

} // namespace game
