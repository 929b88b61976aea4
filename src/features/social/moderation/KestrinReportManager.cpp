/*
 * Answers whether the player or his den is under a sanction, and puts up the notices and the
 * report dialog. GetUserState and ShouldWarnDen ask the IKestrinService, whose callback writes
 * s_playerState or s_denState before the call returns; the questions are then answered from these
 * two copies. A later answer of the server to the same callback counts for the next question.
 * OnUserStateChange fires when a ban or mute comes or goes in s_playerState.
 */
#include "features/social/moderation/KestrinReportManager.h"

#include "config/HalcyraAppConfig.h"
#include "data/time/ITimerService.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "features/social/moderation/ModerationDialogs.h"
#include "framework/services/ServiceLocator.h"
#include "texts/Localization.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

engine::Event<> KestrinReportManager::OnUserStateChange;

static StateData s_playerState, s_denState;

// Null both when reporting is switched off and when no service is registered; GetUserState then
// takes the player as clear.
static IKestrinService* Moderators() {
    ServiceLocator& services = ServiceLocator::Instance();
    const bool isOn = HalcyraAppConfig::Settings.ReportingEnabled && services.HasService<IKestrinService>();
    return isOn ? &services.GetService<IKestrinService>() : nullptr;
}

static void TakePlayerState(const StateData& state) {
    const bool isChanged =
        state.IsBanned() != s_playerState.IsBanned() || state.IsMuted() != s_playerState.IsMuted();
    // Stored before the event: a listener that calls IsBanned comes back here, finds no difference
    // and ends the round. MUTED to BANNED raises the event, WARNED to CLEAR or MUTED to
    // MUTED_PERMANENTLY does not.
    s_playerState = state;
    if (isChanged) KestrinReportManager::OnUserStateChange(); // whoever hears it may ask again
}

// The moderators warn a den's leader alone.
static std::string OwnDen() {
    const auto* me = VGNakamaGroupService::MyMember();
    const bool leads = me && me->Role == VGNakamaGroupApi::Member::Rights::SuperAdmin;
    return leads ? VGNakamaGroupService::MyGroup()->Id : "";
}

// Called for what the two questions store on the way; their results don't matter here.
static void RefreshStates() {
    KestrinReportManager::ShouldWarnPlayer();
    KestrinReportManager::ShouldWarnDen();
}

void KestrinReportManager::Init() {
    using Groups = VGNakamaGroupService;
    const auto onDen = [](RpcResponseCode, const Groups::Group*) { RefreshStates(); };
    Groups::Event_LoadedService += onDen;
    Groups::Event_JoinedGroup += onDen;
    Groups::Event_CreatedGroup += onDen;
    Groups::Event_LeftGroup += [](RpcResponseCode, const std::string&) { RefreshStates(); };
    RefreshStates();
}

StateData KestrinReportManager::GetUserState() {
    IKestrinService* moderators = Moderators();
    if (!moderators) return {};
    moderators->GetUserState(TakePlayerState);
    return s_playerState;
}

// A sanction without an end holds until the state changes, one with an end up to and including
// that moment. Running out changes this answer alone: s_playerState keeps its word until the
// moderators send another.
static bool IsInForce(const StateData& state) {
    const auto& time = ServiceLocator::Instance().GetService<ITimerService>();
    // Without the server's time the device's clock could end it.
    return !state.expireTimestamp || time.IsRemoteTimeDirty() ||
           time.UtcNow() <= engine::DateTime::FromUnixSeconds(*state.expireTimestamp);
}
bool KestrinReportManager::IsBanned() {
    const StateData state = GetUserState();
    return state.IsBanned() && IsInForce(state);
}
bool KestrinReportManager::IsMuted() {
    const StateData state = GetUserState();
    return state.IsMuted() && IsInForce(state);
}

static bool IsUnseenWarning(const StateData& state) {
    return state.IsWarned() && !state.isInformed;
}
bool KestrinReportManager::ShouldWarnPlayer() {
    return IsUnseenWarning(GetUserState());
}
bool KestrinReportManager::ShouldWarnDen() {
    IKestrinService* moderators = Moderators();
    const std::string den = moderators ? OwnDen() : "";
    // This is also the way out without moderators, before the pointer is used.
    if (den.empty()) return false;
    moderators->GetGroupState(den, [](const StateData& state) { s_denState = state; });
    return IsUnseenWarning(s_denState);
}

// The state comes by reference, so the notice shows what working out isDue has just stored,
// whichever argument is evaluated first. A copy could still hold the old state.
template <class Definition> static bool ShowNotice(bool isDue, const StateData& state, const auto&... more) {
    if (isDue) PopupManager::Show(std::make_shared<Definition>(state, more...), PopupAdditionMode::STACK);
    return isDue;
}
bool KestrinReportManager::ShowBan() {
    return ShowNotice<ModalBanReceivedDefinition>(IsBanned(), s_playerState);
}
bool KestrinReportManager::ShowWarning() {
    return ShowNotice<ModalReportReceivedDefinition>(ShouldWarnPlayer(), s_playerState);
}
bool KestrinReportManager::ShowDenWarning() {
    return ShowNotice<ModalReportReceivedDefinition>(ShouldWarnDen(), s_denState, OwnDen());
}

bool KestrinReportManager::CanReport(ReportType type, const std::string& id) {
    ServiceLocator& services = ServiceLocator::Instance();
    return services.HasService<IKestrinService>() &&
           services.GetService<IKestrinService>().CanReport(type, id);
}
void KestrinReportManager::Report(ReportType type, const std::string& id, const std::string& name) {
    if (Moderators())
        PopupManager::Show(std::make_shared<ModalReportDefinition>(type, id, name), PopupAdditionMode::STACK);
}

std::vector<KestrinReportManager::Reason> KestrinReportManager::Reasons(ReportType type) {
    const Reason message{"inappropriate_message", "Dialogs/Report_Option1"};
    const Reason name{"inappropriate_name", "Dialogs/Report_Option2"};
    const Reason camp{"offensive_camp", "Dialogs/Report_Option5"};
    const Reason other{"other", "Dialogs/Report_Option_Others"};
    if (type == ReportType::User) return {name, camp, other};
    // Dens share this list with messages, which is why GetReportReason needs to search only User
    // and Message.
    return {message, name, other};
}

std::string KestrinReportManager::GetReportReason(const StateData& state) {
    // For "offensive_camp" the User list gives Dialogs/Report_Option5; "other" is found in both
    // lists, with the same term.
    std::string words = state.reasonId; // the moderators' own, unless it is one of these
    for (const ReportType type : {ReportType::User, ReportType::Message})
        for (const Reason& reason : Reasons(type))
            if (reason.id == state.reasonId) words = Localization::Translate(reason.term);
    return words.empty() ? "" : Localization::Translate("Report/Reason", words);
}

} // namespace game
