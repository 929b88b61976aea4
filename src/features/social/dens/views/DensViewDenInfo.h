/*
 * Declares the popup for a den and the definition that carries its data. The list of dens stays as
 * it was given, while the index in it moves as the player steps. The view keeps no den of its own:
 * Den() looks it up in the definition anew at each call.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// A declaration is enough for the Ref below; the source file includes the widget itself.
class Portrait;

struct DensDenInfoDefinition : ModalDialogDefinition {
    DensDenInfoDefinition(std::vector<VGNakamaGroupApi::Group> groups, int index)
        : ModalDialogDefinition("Dens-Popup-DenInfo"), Groups(std::move(groups)), Index(index) {}
    std::vector<VGNakamaGroupApi::Group> Groups;
    // Mutable because the view sees its definition as const, yet Step has to move the index.
    mutable int Index; // of the one that is shown
};

// A den: what it is like, who leads it, and the way into it. Arrows lead to the others of a list.
class DensViewDenInfo : public ModalView<DensDenInfoDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(DensViewDenInfo, UGUI_UpgradedModalDialog)
public:
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<Portrait> Leader;
    engine::Ref<engine::Label> DenName, Motd, Power, Stars, Members, LeaderName, Description, Kind,
        KindDescription, Language, LeastPower, Age;
    engine::Ref<engine::Button> Join, Edit, Report, Prev, Next;
    engine::Ref<engine::Object> Waiting, Menu;
    FIELDS(DensViewDenInfo, Emblem, Leader, DenName, Motd, Power, Stars, Members, LeaderName, Description,
           Kind, KindDescription, Language, LeastPower, Age, Join, Edit, Report, Prev, Next, Waiting, Menu)

    void OnClose();
    void OnPrev() { Step(-1, "Prev"); }
    void OnNext() { Step(1, "Next"); }
    void OnMenu();
    void OnReport();
    void OnJoin();
    void OnEdit();
    METHODS(DensViewDenInfo, OnClose, OnPrev, OnNext, OnMenu, OnReport, OnJoin, OnEdit)

protected:
    void Fill(const DensDenInfoDefinition& definition) override;

private:
    // The cast is unchecked, so this view must be opened with a DensDenInfoDefinition and no other
    // kind.
    const DensDenInfoDefinition& Own() const {
        return static_cast<const DensDenInfoDefinition&>(*m_definition);
    }
    // Has no range check: ShowDenInfoPopup refuses a bad index and Step wraps around. The
    // reference points into the definition, so copy what is needed after Hide.
    const VGNakamaGroupApi::Group& Den() const { return Own().Groups[std::size_t(Own().Index)]; }
    void Step(int by, const char* click);
    void ShowDen();
    void ShowMembers(const VGNakamaGroupService::Members* members);
    engine::Task<> FetchMembers(std::string groupId);
    engine::Task<> JoinDen(std::string groupId);
};

} // namespace game
