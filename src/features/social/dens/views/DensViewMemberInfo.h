/*
 * Declares the popup for a member and the definition that carries its data. The list is a copy of
 * its own, so a later refresh of the den doesn't shift the index under the player. The view's
 * methods get the current member through Shown(), which looks it up anew at each call.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Portrait;

struct DensMemberInfoDefinition : ModalDialogDefinition {
    DensMemberInfoDefinition(VGNakamaGroupService::Members members, int index)
        : ModalDialogDefinition("Dens-Popup-MemberInfo"), Members(std::move(members)), Index(index) {}
    VGNakamaGroupService::Members Members;
    // Mutable because Step moves it through a definition that the view sees as const.
    mutable int Index; // of the one who is shown
};

// Somebody of the player's den: how far he is, and what can be done for him, or by those who lead.
class DensViewMemberInfo : public ModalView<DensMemberInfoDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(DensViewMemberInfo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Label> PlayerName, Details, Power, Stars;
    // Fill sets Prev and Next, ShowMember sets Visit, Add, EditProfile and Dots, and
    // ShowAdminOptions sets Promote, Demote and Kick when the menu opens.
    engine::Ref<engine::Button> Visit, Add, EditProfile, Prev, Next, Dots, Promote, Demote, Kick, Report;
    engine::Ref<engine::Object> Menu;
    FIELDS(DensViewMemberInfo, Face, PlayerName, Details, Power, Stars, Visit, Add, EditProfile, Prev, Next,
           Dots, Promote, Demote, Kick, Report, Menu)

    void OnClose();
    void OnPrev() { Step(-1, "Prev"); }
    void OnNext() { Step(1, "Next"); }
    void OnMenu();
    void OnVisit();
    void OnAdd();
    void OnEditProfile();
    void OnPromote();
    void OnDemote();
    void OnKick();
    void OnReport();
    METHODS(DensViewMemberInfo, OnClose, OnPrev, OnNext, OnMenu, OnVisit, OnAdd, OnEditProfile, OnPromote,
            OnDemote, OnKick, OnReport)

protected:
    void Fill(const DensMemberInfoDefinition& definition) override;

private:
    using Member = VGNakamaGroupApi::Member;
    // The cast is unchecked and relies on this view being opened with a DensMemberInfoDefinition.
    const DensMemberInfoDefinition& Own() const {
        return static_cast<const DensMemberInfoDefinition&>(*m_definition);
    }
    // The index is kept in range by ShowMemberInfoPopup and Step. The reference points into the
    // definition, so copy the member or its id before closing the popup.
    const Member& Shown() const { return Own().Members[std::size_t(Own().Index)]; }
    void Step(int by, const char* click);
    void ShowMember();
    void ShowAdminOptions();
    bool CloseMenu(); // whether it was open
};

} // namespace game
