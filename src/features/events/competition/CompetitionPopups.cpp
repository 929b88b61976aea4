#include "features/events/competition/CompetitionPopups.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/time/ITimerService.h"
#include "engine/base/TextFormat.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/events/EventAnalytics.h"
#include "features/events/EventPoints.h"
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventEnd.h"
#include "features/events/views/EventBar.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "framework/services/VGServices.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "net/ImageDownloader.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/ArrivalPopup.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Component_NGUI_ModalDialogCompetitionTimeout)
REGISTER_COMPONENT(Component_NGUI_ModalLiveEvent_EndOfCompetition)

using Timeout = Component_NGUI_ModalDialogCompetitionTimeout;
using Results = DenResults::Event;

// --- While nobody answers ---

void Timeout::Open() {
    constexpr const char* k_popup = "ModalDialog_CompetitionTimeout";
    if (PopupManager::IsInQueue(k_popup)) return;
    EventAnalytics::SendFunnel("offline");
    auto definition = ModalDialogDefinition::Create(k_popup)->SetExternalTapClose(false);
    definition->CloseWithBackButton = false;
    PopupManager::Show(definition, PopupAdditionMode::STACK);
}
void Timeout::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    NGUI_ModalDialog::InitFromDefinition(definition);
    EventAnalytics::SendServerError("timeout");
}
void Timeout::Tick() {
    const double now = engine::Time::RealNow();
    if (!IsShowing() || now < m_nextLook) return;
    m_nextLook = now + 1;
    const bool isConnected = VGEventManager::HasPermission() && !EventPoints::IsTimedOut() &&
                             !VGServices::GetTimerService()->IsRemoteTimeDirty();
    if (isConnected || !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) Hide();
}
void Timeout::OnClick_GoToCamp() {
    Hide();
    Game::Request_LoadHome();
}
void Timeout::OnClick_GoToWorldmap() {
    Hide();
    Game::Request_LoadWorldMap();
}

// --- What the den has won ---

static bool TryShowResults() {
    if (VGServices::GetTimerService()->IsRemoteTimeDirty()) return false;
    for (const SaveData_Event& record : VGEventManager::userEventData) {
        if (record.m_hasUserClaimedEndOfCompetitionNotification || !record.IsEventOver()) continue;
        const auto results = DenResults::Find(record.m_eventId);
        if (!results) continue;
        PopupManager::Show(
            std::make_shared<Event_EndOfCompetitionPopupDefinition>(record.m_eventId, *results));
        return true;
    }
    return false;
}
static const ArrivalPopup s_competitionResults({.turn = ArrivalTurn::ForYou,
                                                .order = 7,
                                                .places = {HudButtonInfo::InHomeCampLevel},
                                                .tryShow = TryShowResults});

static std::vector<std::string> PrizesOf(const Results& results) {
    std::vector<std::string> prizes = results.ScoreRewards;
    prizes.insert(prizes.end(), results.RankRewards.begin(), results.RankRewards.end());
    return prizes;
}
static bool Claim(const std::string& eventId, const std::vector<std::string>& prizes) {
    Goods goods{.source = ItemSource::FromLiveEvent(eventId),
                .bubbleLabel = "Script/Event_OrbRewardsLabel",
                .bubbleSource = LootOrbSource::EventReward};
    for (const std::string& kind : prizes) goods.AddEarned(kind, 1);
    return goods.Give([&] {
        SaveData_Event* record = EventEnd::Find(eventId);
        return record && !std::exchange(record->m_hasUserClaimedEndOfCompetitionNotification, true);
    });
}

void Component_NGUI_ModalLiveEvent_EndOfCompetition::Fill(
    const Event_EndOfCompetitionPopupDefinition& definition) {
    std::vector<std::string> prizes = PrizesOf(definition.Results);
    if (!Claim(definition.EventId, prizes)) return Refuse(); // he had them before
    std::erase_if(prizes, [](const std::string& kind) { return !MatchObjectDefinition::Find(kind); });
    DenResults::Consume(definition.Results);
    EventAnalytics::SendLeaderboard(definition.EventId, "end", definition.Results.Rank);
    const auto say = [](const char* term) { return Localization::Translate(term); };
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    const SaveData_Event& record = *EventEnd::Find(definition.EventId);
    const bool wasInCamp = record.m_eventLevelId == Globals::k_homeLevelID;
    UIUtils::SafeSetText(Header, (wasInCamp ? say("Script/CampEventPrefix") + " " : "") +
                                     record.m_eventLocalizedName);
    UIUtils::SafeSetActive(ImageTeaser, false);
    if (!record.m_eventTeaserUrl.empty())
        ImageDownloader::Instance()
            .GetImage(record.m_eventTeaserUrl)
            .Then([teaser = ImageTeaser](const engine::TexturePtr& loaded) {
                if (!teaser || !loaded) return;
                teaser->texture = loaded;
                UIUtils::SafeSetActive(teaser, true);
            })
            .Forget();
    UIUtils::SafeSetText(BigSubtitle,
                         prizes.empty() ? say("Dialogs/Den_Event_Thanks_Popup_Subtitle1_NoRewards")
                         : den ? engine::FormatText(say("Script/Den_Event_Thanks_Popup_Subtitle1_Rewards"),
                                                    den->Name, int(prizes.size()))
                               : say("Script/Event_OrbRewardsLabel")); // he has left it
    UIUtils::SafeSetText(SmallSubtitle,
                         say(prizes.empty() ? "Dialogs/Den_Event_Thanks_Popup_Subtitle2_NoRewards"
                                            : "Dialogs/Den_Event_Thanks_Popup_Subtitle2_Rewards"));
    for (int i = 0; i < int(prizes.size()); ++i) {
        EventAnalytics::SendDenReward(*EventEnd::Find(definition.EventId), i,
                                      *MatchObjectDefinition::Find(prizes[std::size_t(i)]));
        EventBar::Celebrate(prizes[std::size_t(i)], 1);
    }
}

} // namespace game
