/*
 * Runs the drawer of the dens, from its making to its pages, tabs, side editor and the answers of
 * the group service. The static methods work through s_drawer, which SetUpOnCreate fills; until
 * then they do nothing or answer no. Opening goes from OpenMainPanel through ShowMainPanel to
 * Turn, which makes the page at its first use and shows it. The listeners registered in
 * s_densListen pass changes of den, members and ban on to the pages, the tabs and the HUD button.
 */
#include "features/social/dens/DensUI.h"

#include "config/AXOManager.h"
#include "config/HalcyraAppConfig.h"
#include "config/VGExperimentState.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/draw/text/RichText.h"
#include "engine/object/Register.h"
#include "engine/object/Scene.h"
#include "engine/object/Template.h"
#include "engine/ui/LayoutElement.h"
#include "engine/ui/widgets/Badge.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/social/dens/DensHUDButton.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/VGDensChat.h"
#include "features/social/dens/views/DensViewEmblemEditor.h"
#include "features/social/friends/ISocialModuleFriendService.h"
#include "features/social/moderation/KestrinReportManager.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "game/UILoadingScreen.h"
#include "presentation/HintManager.h"
#include "save/engine/SaveEvents.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/FullscreenController.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"
#include "ui/settings/Setting.h"

#include <algorithm>

namespace game {

using namespace engine;
using Dens = VGNakamaGroupService;
using enum RpcResponseCode;

REGISTER_COMPONENT(DensViewPanel)
REGISTER_COMPONENT(DensUI)

static Ref<DensUI> s_drawer;
// Set and cleared by the two fullscreen listeners; while it is true, OpenMainPanel refuses.
static bool s_isScreenCovered = false; // by a popup

// --- Pages ---

static std::vector<DensPageInfo>& DensPages() {
    // Made at the first call, so a DensPage built during static initialisation finds the list
    // whichever file comes first.
    static std::vector<DensPageInfo> pages;
    return pages;
}
DensPage::DensPage(DensPageInfo info) {
    auto& all = DensPages();
    // Keeps the list sorted by order, which is also the order in which MakeTabs creates the tabs.
    // Pages with the same order stay as they were registered: a new 2 goes behind the 2 that is
    // there.
    all.insert(std::ranges::upper_bound(all, info.order, {}, &DensPageInfo::order), std::move(info));
}
const std::vector<DensPageInfo>& DensPage::All() {
    return DensPages();
}
// The pointer leads into the vector, so it must not be kept while further pages may be registered.
const DensPageInfo* DensPage::Find(DensPanelType type) {
    const auto found = std::ranges::find(All(), type, &DensPageInfo::type);
    return found == All().end() ? nullptr : &*found;
}
bool DensPage::IsInDen() {
    return Dens::MyGroup() != nullptr;
}
bool DensPage::IsInNone() {
    return !IsInDen();
}

DensViewPanel* DensUI::FindPanel(DensPanelType page) {
    if (!s_drawer) return nullptr;
    const auto found = s_drawer->m_panels.find(page);
    return found == s_drawer->m_panels.end() ? nullptr : found->second.Get();
}

// A page is made once and then kept for later visits. If the template or its DensViewPanel is
// missing, nothing is stored, so the next call tries again.
DensViewPanel* DensUI::Make(DensPanelType page) {
    if (DensViewPanel* made = FindPanel(page)) return made;
    const DensPageInfo* info = DensPage::Find(page);
    Object* object = info ? Template::Create(info->look, Page) : nullptr;
    auto* panel = object ? object->Get<DensViewPanel>() : nullptr;
    if (panel) m_panels[page] = panel;
    return panel;
}

// Reaches just the pages that were made already; the others have no old content to correct.
template <class Tell> static void TellPanels(Tell tell) {
    for (const DensPageInfo& info : DensPage::All())
        if (DensViewPanel* panel = DensUI::FindPanel(info.type)) tell(*panel);
}

// --- The drawer's life ---

bool DensUI::Exists() {
    return bool(s_drawer);
}

void DensUI::CreateInstanceIfNotExists() {
    // While the experiments are read, nobody knows. It is asked again when the buttons show.
    if (!AXOManager::IsAXOReady() || !HalcyraAppConfig::DEN_FEATURE_ENABLED()) return;
    // The drawer and the service are started apart from each other. A call may therefore find the
    // drawer there and still start the service, which is what the repeated calls rely on.
    if (!s_drawer)
        if (Object* object = Template::Create("DensUI")) Scene::KeepAcrossLoads(object);
    // Without a session this step is left out, and a later call, such as the one from Tick, makes
    // up for it.
    if (!Dens::IsInitialized() && VGServices::nakamaSession)
        Dens::InitializeAsync(VGServices::nakamaSession.get()).Forget();
}

Object* DensUI::tometipContainerRootTransform() {
    return s_drawer ? s_drawer->Tips.Get() : nullptr;
}

// The instance enters itself here, so code that creates the template needs no result to pass on.
// Both sliding parts start switched off; OpenMainPanel and ShowEmblemEditor switch them on.
void DensUI::SetUpOnCreate() {
    s_drawer = this;
    MakeTabs();
    Drawer->Owner()->SetActive(false);
    Side->Owner()->SetActive(false);
}

// The server may only have been busy when the game started, also for the sign-in. To who is banned it won't
// say more.
static void AskForDenAgain() {
    constexpr double k_secondsBetween = 60;
    static double s_next = 0;
    if (Dens::IsInitialized() || Time::RealNow() < s_next) return;
    // The next time is set before the ban is looked at, so a banned player is also checked just
    // once a minute: after a try at 100 seconds the next comes at 160.
    s_next = Time::RealNow() + k_secondsBetween;
    if (!KestrinReportManager::IsBanned()) DensUI::CreateInstanceIfNotExists();
}

void DensUI::Tick() {
    // Both calls stand before the check for the open drawer, because chat and sign-in must go on
    // while it is closed.
    VGDensChat::KeepAlive();
    AskForDenAgain();
    if (!m_isOpen) return;
    if (Game::IsChangingScenes) CloseMainPanel();
    const bool isUpright = Screen::Height() > Screen::Width();
    // The tabs are laid out again just when the screen has turned. A turn while the drawer was
    // closed is noticed at the first tick after it opens, since the stored value isn't touched in
    // between.
    if (std::exchange(m_isUpright, isUpright) != isUpright) ShowTabs();
    UIUtils::SafeSetActive(Close, isUpright || !m_isSideOpen); // the emblem editor lies over it
}

void DensUI::OnAppPaused(bool paused) {
    paused ? VGDensChat::DisconnectFromChat() : VGDensChat::TryAgain();
}

// --- Opening and closing ---

bool DensUI::CanOpen() {
    return s_drawer && Dens::IsInitialized() && VGDenUtils::CanAccessDensUI();
}
bool DensUI::IsPanelOpen() {
    return s_drawer && s_drawer->m_isOpen;
}
DensPanelType DensUI::CurrentPanel() {
    return s_drawer ? s_drawer->m_current : DensPanelType::Undefined;
}

// Undefined makes OpenMainPanel choose a first page anew. The pages already made stay.
void DensUI::ForgetPage() {
    if (s_drawer) s_drawer->m_current = DensPanelType::Undefined;
}

void DensUI::ToggleMainPanel() {
    VGDenAnalyticsHelper::TrackDenUIClick("Main");
    IsPanelOpen() ? CloseMainPanel() : OpenMainPanel();
}

void DensUI::OnCloseTapped() {
    // Must be asked before closing, for CloseMainPanel also closes the side panel and clears the
    // flag.
    if (m_isSideOpen) VGDenAnalyticsHelper::TrackDenUIClick("Close:" + EnumName(m_current));
    VGDenAnalyticsHelper::TrackDenUIClick("Main");
    CloseMainPanel();
}

void DensUI::OpenMainPanel(DensPanelType page) {
    if (!s_drawer || !VGDenUtils::CanAccessDensUI() || s_isScreenCovered) return;
    using Moderators = KestrinReportManager;
    // These come before CanOpen: a banned player's den may never be loaded, and CanOpen would then
    // end the call without a word. The first notice that shows itself stops the rest and the
    // opening.
    if (Moderators::ShowWarning() || Moderators::ShowBan() || Moderators::ShowDenWarning()) return;
    if (!CanOpen()) return; // the server hasn't said yet which den is his
    // The page left last comes first, then a choice by den. Without a den that is the search; with
    // one it is the chest if such a page is registered, else the members. ShowMainPanel may still
    // turn a remembered page into the search.
    if (page == DensPanelType::Undefined) page = CurrentPanel();
    if (page == DensPanelType::Undefined)
        page = !DensPage::IsInDen()                   ? DensPanelType::Search
               : DensPage::Find(DensPanelType::Chest) ? DensPanelType::Chest
                                                      : DensPanelType::Members;
    // Slide switches the drawer off after closing but doesn't switch it on, so that must happen
    // here. If the drawer is open already, it isn't moved again and just the page changes.
    s_drawer->Drawer->Owner()->SetActive(true);
    if (!s_drawer->m_isOpen) s_drawer->Slide(true);
    ShowMainPanel(page);
}

// The popup and the side panel go first, so neither is left standing without the drawer.
void DensUI::CloseMainPanel() {
    if (!IsPanelOpen()) return;
    CloseActivePopup();
    CloseSubPanel();
    s_drawer->Slide(false);
}

// From outside the screen to its place, or back.
static void SlideWidget(RectTransform& widget, float from, float to, float seconds, Ease ease,
                        std::function<void()> then = {}) {
    // A slide still under way would go on setting x against the new one, so it is stopped by its
    // name.
    Tween::StopNamed(widget.Owner(), "Slide");
    const float y = widget.AnchoredPosition().y;
    widget.SetAnchoredPosition({from, y});
    Tween::Value(widget.Owner(), from, to, seconds,
                 [moved = Ref<RectTransform>(&widget), y](float x) { moved->SetAnchoredPosition({x, y}); })
        .Named("Slide")
        .With(ease)
        .OnComplete(std::move(then));
}

void DensUI::Slide(bool open) {
    m_isOpen = open;
    HudFrame::Fade(open);                        // the camp goes on beside the drawer
    // Counted from the resting place at 0: a drawer 600 wide goes to -730, where the 130 takes the
    // tabs out of sight too.
    const float away = -(Drawer->Width() + 130); // with its tabs
    if (open)
        SlideWidget(*Drawer, away, 0, 0.35f, Ease::OutBack);
    else
        SlideWidget(*Drawer, Drawer->AnchoredPosition().x, away, 0.2f, Ease::InQuad, [this] {
            // The drawer may have been opened again during the 0.2 seconds; then it must stay
            // active.
            if (!m_isOpen) Drawer->Owner()->SetActive(false);
        });
    DensHUDButton::Refresh();
}

// --- Turning the pages ---

void DensUI::ShowMainPanel(DensPanelType page) {
    if (!CanOpen()) return;
    // The popup and the side panel belong to the page that is being left.
    CloseActivePopup();
    CloseSubPanel();
    const bool needsDen = page == DensPanelType::Members || page == DensPanelType::Chat ||
                          page == DensPanelType::Chest || page == DensPanelType::Events;
    // Asked at the moment of turning, because a remembered page may have lost its tab since, for
    // example when the player left the den.
    if (needsDen && !DensPage::Find(page)->hasTab()) page = DensPanelType::Search;
    s_drawer->Turn(page);
}

// The page is made before anything changes, so if that fails the old page stays with its tab.
// m_current must be set before ShowTabs, which marks the current tab by it.
void DensUI::Turn(DensPanelType page) {
    DensViewPanel* opened = Make(page);
    if (!opened) return;
    m_current = page;
    for (const auto& [type, panel] : m_panels) UIUtils::SafeSetActive(panel.Get(), type == page);
    ShowTabs();
    opened->Open();
    if (DensPage::IsInDen()) TryFetchingMembers();
}

void DensUI::TryFetchingMembers() {
    constexpr double k_cooldown = 15;
    if (!s_drawer || Time::RealNow() < s_drawer->m_membersFetched + k_cooldown) return;
    // Noted before the answer is there, so a failed request also waits: after one at 100 seconds
    // the next may go at 115. The start value of -1e9 lets the first one through.
    s_drawer->m_membersFetched = Time::RealNow();
    Dens::RetrieveMyGroupAsync().Forget(); // its members follow
}

// --- Tabs ---

void DensUI::MakeTabs() {
    // Each registered page gets a tab, even if it can't be used now; ShowTabs decides which are
    // seen. If the template is missing the loop ends, and ShowTabs passes over the tabs that
    // aren't there.
    for (const DensPageInfo& info : DensPage::All()) {
        Object* tab = Template::Create("widgets/SideTab", Tabs);
        if (!tab) return;
        tab->SetName("Tab" + EnumName(info.type));
        m_tabs[info.type] = tab;
        if (auto* icon = tab->Find("Icon")) icon->Get<Picture>()->sprite = SpriteLibrary::Get(info.icon);
        // The handler outlives the loop, so it takes its own copy of the type and not the
        // reference to the page.
        tab->Get<Toggle>()->changed += [type = info.type](bool) {
            VGDenAnalyticsHelper::TrackDenUIClick(EnumName(type));
            ShowMainPanel(type);
        };
    }
}

static void ShowTab(Object& tab, const DensPageInfo& info, bool isUpright) {
    const bool isOther = !info.textInDen.empty() && DensPage::IsInDen();
    const std::string count = info.count ? info.count() : "";
    UIUtils::SafeSetText(tab.Find("Text")->Get<Label>(),
                         Localization::Translate(isOther ? info.textInDen : info.text));
    UIUtils::SafeSetText(tab.Find("Count")->Get<Label>(), count);
    UIUtils::SafeSetActive(tab.Find("Count"), !count.empty());
    const float raised = count.empty() ? 0 : 11; // there is a line more
    // Without a count the text sits at 14 and the icon at 16; with one they rise to 25 and 21.5,
    // which leaves room for the count.
    RectTransform::Of(tab.Find("Text"))->SetAnchoredPosition({0, 14 + raised});
    RectTransform::Of(tab.Find("Icon"))->SetAnchoredPosition({0, 16 + raised / 2});
    tab.Find("Icon")->SetLocalScale(!isUpright ? 1 : count.empty() ? 0.85f : 0.7f);
}

// The sizes keep the whole about equally long. Without gaps, four upright tabs of 146 take 584 and
// five of 118 take 590.
static void FitTab(LayoutElement& room, bool isUpright, bool areMany) {
    if (isUpright) { // side by side
        room.width = areMany ? 118 : 146;
        room.height = 96;
    } else { // one below the other
        room.width = 112;
        room.height = areMany ? 104 : 116;
    }
}

void DensUI::ShowTabs() {
    const auto isShown = [this](const DensPageInfo& info) {
        // The current page keeps its tab even when its own condition says no, or when it has none,
        // so the open page is always marked.
        return info.type == m_current || (info.hasTab && info.hasTab());
    };
    const bool areMany = std::ranges::count_if(DensPage::All(), isShown) > 4;
    for (const DensPageInfo& info : DensPage::All()) {
        // For a tab that MakeTabs didn't create, this adds an empty entry, which the next line
        // skips.
        Object* tab = m_tabs[info.type];
        if (!tab) continue;
        const bool isCurrent = info.type == m_current;
        tab->SetActive(isShown(info));
        tab->Get<Toggle>()->ShowOn(isCurrent);
        FitTab(*tab->Get<LayoutElement>(), m_isUpright, areMany);
        ShowTab(*tab, info, m_isUpright);
        // The open page shows no badge, but its number stays in m_badges and comes back when
        // another page is opened.
        tab->Find("Badge")->Get<Badge>()->SetRoughCount(isCurrent ? 0 : m_badges[info.type]);
    }
}

void DensUI::RefreshTabs() {
    if (s_drawer) s_drawer->ShowTabs();
}
void DensUI::SetBadge(DensPanelType page, int count) {
    // An unchanged number costs no new layout. A page without an entry starts at 0, so a first 0
    // changes nothing either.
    if (!s_drawer || std::exchange(s_drawer->m_badges[page], count) == count) return;
    s_drawer->ShowTabs();
}

// --- The emblem editor ---

void DensUI::ShowEmblemEditor(const DensEmblemConfig& emblem,
                              std::function<void(const DensEmblemConfig&)> onSave) {
    if (!CanOpen()) return;
    RectTransform& side = *s_drawer->Side;
    // An editor made earlier is used again; the template is needed just the first time.
    auto* editor = side.Owner()->GetInChildren<DensViewEmblemEditor>(true);
    if (!editor) {
        Object* made = Template::Create("Dens-Panel-EmblemEditor", side.Owner());
        editor = made ? made->Get<DensViewEmblemEditor>() : nullptr;
    }
    if (!editor) return;
    side.Owner()->SetActive(true);
    editor->Show(emblem, std::move(onSave));
    // If the side is open already, the editor takes the new emblem and doesn't slide in again. A
    // side 500 wide starts at 560 and stops at 0 on an upright screen, else at -20.
    if (!std::exchange(s_drawer->m_isSideOpen, true))
        SlideWidget(side, side.Width() + 60, s_drawer->m_isUpright ? 0 : -20, 0.25f, Ease::OutBack);
}

void DensUI::CloseSubPanel() {
    // The flag is cleared in the same step, so a second call during the slide does nothing.
    if (!s_drawer || !std::exchange(s_drawer->m_isSideOpen, false)) return;
    RectTransform& side = *s_drawer->Side;
    SlideWidget(side, side.AnchoredPosition().x, side.Width() + 60, 0.2f, Ease::InQuad, [] {
        // Opening the editor again within the 0.2 seconds sets the flag, and the side then stays
        // active.
        if (!s_drawer->m_isSideOpen) s_drawer->Side->Owner()->SetActive(false);
    });
}

// --- What came of what was asked ---

static bool HasWorked(RpcResponseCode code) {
    // Tells the player of the failure itself, so callers just stop on false.
    if (code != Success) DensUI::ShowGenericError();
    return code == Success;
}

// Another den, or none: nothing of the old one stays on any page.
static void ChangeDen() {
    // The pages drop the old den first; the tabs and the button are then drawn from the den that
    // holds now.
    TellPanels([](DensViewPanel& panel) { panel.LeaveGroup(); });
    DensUI::RefreshTabs();
    DensHUDButton::Refresh();
    AXOManager::ReFetchAssignments().Forget(); // some events are for members only
}

static void OnDenEntered() {
    ChangeDen();
    // A closed drawer forgets its page, or it would open next on the search where the player was
    // looking for a den.
    DensUI::IsPanelOpen() ? DensUI::ShowMainPanel(DensPanelType::Members) : DensUI::ForgetPage();
}
static void OnDenCreated(RpcResponseCode code, const Dens::Group*) {
    // Handled before HasWorked, which would show the general error in place of the one about the
    // name.
    if (code == DenNameNotUnique)
        return DensUI::ShowErrorPopup("Script/CloudSave_Upload_UploadFail_Header",
                                      "Script/Den_Error_Profile_NameNotUnique");
    if (!HasWorked(code)) return;
    OnDenEntered();
    // Must follow OnDenEntered: turning the page closes the active popup, which would take an
    // earlier welcome away.
    DensUI::ShowWelcome(true);
}
static void OnDenJoined(RpcResponseCode code, const Dens::Group*) {
    if (!HasWorked(code)) return;
    OnDenEntered();
    DensUI::ShowWelcome(false);
}

static void OnDenLeft(RpcResponseCode code, const std::string&) {
    if (!HasWorked(code)) return;
    ChangeDen();
    if (DensUI::IsPanelOpen()) DensUI::ShowMainPanel(DensPanelType::Search);
}

static void OnDenUpdated(RpcResponseCode code, const Dens::Group* den) {
    // An update of a den that isn't the player's own must not redraw his pages.
    if (!HasWorked(code) || !den || !Dens::IsMyGroup(den->Id)) return;
    TellPanels([](DensViewPanel& panel) { panel.RefreshGroup(); });
    DensHUDButton::Refresh();
    // The answer comes back through OnMembersRetrieved, which refreshes the member lists and the
    // tabs.
    Dens::RetrieveMembersAsync(den->Id, true).Forget();
}

static void OnMembersRetrieved(RpcResponseCode code, const std::string&) {
    if (code != Success) return; // it was asked for in the background
    TellPanels([](DensViewPanel& panel) { panel.RefreshMembers(); });
    DensUI::RefreshTabs();
    DensHUDButton::Refresh(); // he may have joined it on another device
}

static void OnRoleChanged(RpcResponseCode code, const std::string& groupId, const std::string&) {
    // The roles on the pages come from the member list, so it is loaded again after a change.
    if (HasWorked(code)) Dens::RetrieveMembersAsync(groupId, true).Forget();
}
static void OnMemberKicked(RpcResponseCode code, const std::string&, const std::string&) {
    HasWorked(code); // the service asks for the members itself
}

static void AskWhoIsThere() {
    if (Dens::MyGroup()) Dens::RetrieveMembersAsync(Dens::MyGroup()->Id, true).Forget();
}
// Before there was a line, others may have come unheard.
static void TellPageOfHistory(const std::string& cursor, const ChatMessageHistory&) {
    // An empty cursor marks the newest page. Older pages, loaded while scrolling back, ask for
    // nothing.
    if (cursor.empty()) AskWhoIsThere();
}
static void TellPageOfMessage(const ChatMessage& message) {
    const bool isOther =
        message.type == ChatMessage::NotificationJoin || message.type == ChatMessage::NotificationLeave;
    if (isOther) AskWhoIsThere();
}

// Before the den is forgotten.
static void OnChatNotification(const SocialNotification& notification) {
    // The name for the notice is read from MyGroup, so this must run while the den is still known.
    if (notification.code != ChatMessage::NotificationKicked || !Dens::MyGroup()) return;
    // The name is chosen by players; escaped, any markup in it shows as plain text.
    const std::string name = RichText::Escape(Dens::MyGroup()->Name);
    const auto notice = ModalGeneric1ButtonDefinition::Presets::Simple1Button(
        Localization::Translate("Script/Den_YouWereKicked_Header", name),
        Localization::Translate("Script/Den_YouWereKicked_Body", name));
    PopupManager::Show(notice, PopupAdditionMode::STACK);
}

// --- Among the others ---

static void RefreshDensButton() {
    if (DensUI::Exists()) DensHUDButton::Refresh();
}
static void OnScreenCovered() {
    s_isScreenCovered = true;
    DensUI::CloseMainPanel();
}
static void OnScreenFree() {
    s_isScreenCovered = false;
}

// Another game took this one's place, or the server knows the player as somebody else.
static void BeginDensAnew() {
    // The drawer closes before the reload, so no page is open while the den under it changes. The
    // pages drop their content after it, and the last call starts the service if it isn't
    // initialised.
    DensUI::CloseMainPanel();
    DensUI::ForgetPage();
    Dens::ReloadFromSave();
    TellPanels([](DensViewPanel& panel) { panel.LeaveGroup(); });
    DensUI::CreateInstanceIfNotExists();
}

static void CreateDensLater() {
    // Before the panels are set up nothing is made; the HudShown listener creates the drawer
    // later.
    if (UIPanelManager::CurrentState() != UIPanelManager::State::Uninitialized)
        DensUI::CreateInstanceIfNotExists();
}

static void FollowBan() {
    // When a ban ends, the dens are started here at once, because AskForDenAgain held back while
    // it lasted.
    KestrinReportManager::IsBanned() ? DensUI::CloseMainPanel() : CreateDensLater();
    DensHUDButton::Refresh();
}

static const bool s_densListen = [] {
    UILoadingScreen::Gone() += RefreshDensButton;
    UIPanelManager::HudShown() += DensUI::CreateInstanceIfNotExists;
    // On a first start the server's answers come after the player.
    VGExperimentState::DataRegenerated += CreateDensLater;
    ISocialModuleFriendService::Event_LoadedFriendProfile +=
        [](const VGUserModel::Player&) { CreateDensLater(); };
    // Hands over the function and not its result, since the drawer doesn't exist yet at this
    // point.
    UIPanelManager::DensTipRoot() = DensUI::tometipContainerRootTransform;
    SaveEvents::Replaced += &BeginDensAnew;
    ISocialModuleFriendService::Event_BecameSomebodyElse += &BeginDensAnew;
    FullscreenController::ListenForFullscreen(&OnScreenCovered, &OnScreenFree);
    KestrinReportManager::OnUserStateChange += &FollowBan;
    Dens::Event_CreatedGroup += &OnDenCreated;
    Dens::Event_JoinedGroup += &OnDenJoined;
    Dens::Event_LeftGroup += &OnDenLeft;
    // Only a failure is told here; a deletion that worked changes nothing in this handler.
    Dens::Event_DeletedGroup += [](RpcResponseCode code, const std::string&) { HasWorked(code); };
    Dens::Event_UpdatedGroupProfile += &OnDenUpdated;
    Dens::Event_RetrievedMembers += &OnMembersRetrieved;
    Dens::Event_UserPromoted += &OnRoleChanged;
    Dens::Event_UserDemoted += &OnRoleChanged;
    Dens::Event_UserKicked += &OnMemberKicked;
    VGDensChat::Event_ReceivedNotification += &OnChatNotification;
    VGDensChat::Event_ReceivedMessage += &TellPageOfMessage;
    VGDensChat::Event_ChatHistoryLoaded += &TellPageOfHistory;
    return true;
}();

// The row appears in the settings once the drawer exists, because isShown asks DensUI::Exists.
static const Setting s_denHintSetting({.name = "DenHints",
                                       .text = "Settings/DenHints",
                                       .icon = "icon_den",
                                       .page = SettingsPage::General,
                                       .order = 80,
                                       .event = "OpenHints",
                                       .isShown = DensUI::Exists,
                                       .isOn = HintManager::GetDenHintsActive,
                                       .set = [](bool) { HintManager::ToggleDenHints(); }});

} // namespace game
