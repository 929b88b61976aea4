#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/ui/RectTransform.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensViewPanel.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <map>

namespace game {

// The drawer of the dens. It comes in from the left and holds one page at a time (DensPage); beside it the
// emblem editor opens, and popups above. It shows what came of everything that was asked of the group
// service.
class DensUI : public engine::Component {
    COMPONENT(DensUI, engine::Component)
public:
    engine::Ref<engine::RectTransform> Drawer, Side; // the second holds the emblem editor
    engine::Ref<engine::Object> Page, Tabs, Tips, Close;
    FIELDS(DensUI, Drawer, Side, Page, Tabs, Tips, Close)

    static bool Exists(); // dens are switched on
    static void CreateInstanceIfNotExists();
    static engine::Object* tometipContainerRootTransform(); // null: the dens aren't there

    static bool CanOpen(); // the player may use the dens, and the server has answered
    static bool IsPanelOpen();
    // Tells those first what they must know who were warned or banned; who is banned stays outside.
    static void OpenMainPanel(DensPanelType page = DensPanelType::Undefined); // none: as it was left
    static void CloseMainPanel();
    static void ToggleMainPanel();
    static void ForgetPage(); // the drawer opens next as if for the first time

    // In the open drawer; what the player can't use leads to the search.
    static void ShowMainPanel(DensPanelType page);
    static DensPanelType CurrentPanel();
    static DensViewPanel* FindPanel(DensPanelType page); // null: it wasn't opened yet
    static void ShowEmblemEditor(const DensEmblemConfig& emblem,
                                 std::function<void(const DensEmblemConfig&)> onSave);
    static void CloseSubPanel();
    static void SetBadge(DensPanelType page, int count); // on its tab; 0: none
    static void RefreshTabs();                           // their counts and badges
    static void TryFetchingMembers();                    // at most every 15 seconds

    // Popups over the drawer: one at a time, a new one takes the place of the last. Texts are terms, or stand
    // as they are.
    static void ShowPopup(ModalDialogDefinitionPtr popup);
    static void CloseActivePopup();
    static void ShowErrorPopup(const std::string& title, const std::string& message);
    static void ShowGenericError();
    static void ShowGenericConfirmPopup(const std::string& title, const std::string& message, Action okay);
    static void ShowConfirmPromotePopup(const VGNakamaGroupApi::Member& member);
    static void ShowConfirmKickPopup(const VGNakamaGroupApi::Member& member);
    static void ShowLeaveGroupPopup();
    static std::function<std::string()>& LostByLeaving(); // set by the den chest; "": nothing
    static void ReportMember(const VGNakamaGroupApi::Member& member);
    static void ShowDenInfoPopup(std::vector<VGNakamaGroupApi::Group> groups, int index);
    static void ShowMemberInfoPopup(std::vector<VGNakamaGroupApi::Member> members, int index);
    static void ShowMotdEditor();
    static void ShowWelcome(bool isFounder); // in the den that the player has just entered

    void OnCloseTapped();
    METHODS(DensUI, OnCloseTapped)

    void SetUpOnCreate() override;
    void Tick() override;
    void OnAppPaused(bool paused) override;

private:
    void MakeTabs();
    void ShowTabs();
    void Slide(bool open);
    void Turn(DensPanelType page);
    DensViewPanel* Make(DensPanelType page);

    std::map<DensPanelType, engine::Ref<DensViewPanel>> m_panels;
    std::map<DensPanelType, engine::Ref<engine::Object>> m_tabs;
    std::map<DensPanelType, int> m_badges;
    DensPanelType m_current = DensPanelType::Undefined;
    bool m_isOpen = false, m_isSideOpen = false;
    bool m_isUpright = false;
    double m_membersFetched = -1e9;
};

} // namespace game
