#include "features/events/views/EventBar.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Picture.h"
#include "features/events/EventPopups.h"
#include "features/events/EventPrizes.h"
#include "features/events/VGEventManager.h"
#include "presentation/effects/FXConfig.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(EventBar)
REGISTER_COMPONENT(Modal_EventRewardDialog)

static const HudButton s_eventBar({.look = "hud/EventBar",
                                   .group = HudGroup::Goals,
                                   .order = 1,
                                   .places = {HudButtonInfo::InEventLevel, HudButtonInfo::InHomeCampLevel},
                                   .applies = VGEventManager::IsPlayerInEventLevelAndEventIsPlayable});

static EventBar* s_shownEventBar = nullptr;
static const bool s_pointsFlyToTheBar =
    FXTarget::Register(FXTargetType::POINTS_HUD, {EventBar::PlaceOfCoin, true});

engine::Object* EventBar::PlaceOfCoin() {
    return s_shownEventBar ? s_shownEventBar->Coin.Get() : nullptr;
}
void EventBar::Celebrate(const std::string& kind, int count) {
    PopupManager::Show(std::make_shared<Modal_EventRewardDefinition>(kind, count),
                       PopupAdditionMode::ENQUEUE);
}

void EventBar::OnEnabled() {
    s_shownEventBar = this;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (auto* coin = Coin ? Coin->Get<engine::Picture>() : nullptr)
        coin->SetEnabled(!event || !event->Custom().eventResourceId.empty());
    if (event && Time) Time->Show([event] { return event->GetTimeUntilEventEnds().TotalSeconds(); }, true);
    m_shown = -1;
    m_reached = -1;
}
void EventBar::OnDisabled() {
    if (s_shownEventBar == this) s_shownEventBar = nullptr;
}

// Between two of his prizes a player may reach the points with which he shares in those of his den.
struct WayToDenPrizes {
    int from = 0, to = 0, prizesBefore = 0;
    bool Holds(int points) const { return from <= points && points < to; }
};
static WayToDenPrizes WayToDenPrizesOf(const VGEventDefinition& event) {
    const std::int64_t needed =
        event.HasCompetition() ? event.Custom().competition->UnlockRewardsThreshold : 0;
    const auto& tiers = event.GetRewardTiers();
    for (std::size_t i = 1; i < tiers.size(); ++i)
        if (tiers[i - 1].scoreThreshold < needed && needed < tiers[i].scoreThreshold)
            return {tiers[i - 1].scoreThreshold, int(needed), int(i)};
    return {};
}

void EventBar::Tick() {
    const float points = float(VGEventManager::GetCurrentEventCurrency());
    if (m_shown == points || !VGEventManager::GetCurrentEvent()) return;
    constexpr float k_seconds = 0.5f;
    const float step = std::max(points - m_shown, 1.f) * engine::Time::Delta() / k_seconds;
    m_shown = m_shown < 0 || m_shown > points ? points : std::min(m_shown + step, points);
    Show(int(m_shown));
}

void EventBar::Show(int points) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    VGEventProgress progress = event->GetEventProgress(points);
    const WayToDenPrizes way = WayToDenPrizesOf(*event);
    const bool isForDen = way.Holds(points);
    if (isForDen) progress = {progress.level, way.to - way.from, points - way.from};
    UIUtils::SafeSetSlider(Bar, progress.Share());
    UIUtils::SafeSetText(Points, std::to_string(progress.progressInCurrentTier) + " / " +
                                     std::to_string(progress.pointsInCurrentTier));
    const int marks = event->GetMaxLevel() + (way.to > 0),
              reached = progress.level + (way.to > 0 && points >= way.to);
    if (std::exchange(m_reached, reached) == reached) return;
    ShowPrizes(marks, way.to > 0 ? way.prizesBefore : -1);
    UIUtils::SafeSetActive(DenPrizes.Get(), isForDen);
    UIUtils::SafeSetActive(NextReward, !isForDen);
    const int tier = std::min(progress.level, event->GetMaxLevel() - 1);
    const EventPrizes::Reward next = EventPrizes::At(*event, tier);
    if (NextReward) NextReward->CreateLayeredObject(next.kind, true);
    UIUtils::SafeSetText(RewardCount, next.count > 1 ? "x" + std::to_string(next.count) : "");
}

void EventBar::ShowPrizes(int count, int ofDen) {
    if (!Prizes) return;
    Prizes->SetCount(count);
    for (int i = 0; i < count; ++i) {
        const bool isLast = i + 1 == count, isReached = i < m_reached;
        const char* sprite = i == ofDen ? "icon_den"
                             : isLast   ? (isReached ? "ui_star" : "ui_star_empty")
                                        : (isReached ? "ui_marker_gold" : "ui_marker_grey");
        auto* mark = Prizes->RowAs<engine::Picture>(i);
        UIUtils::SafeSetSprite(mark, engine::SpriteLibrary::Get(sprite));
        UIUtils::SafeSetColor(mark, {1, 1, 1, i == ofDen && !isReached ? 0.5f : 1});
    }
}

void EventBar::OnClick() {
    EventPopups::OpenFromBar();
}

void Modal_EventRewardDialog::Fill(const Modal_EventRewardDefinition& definition) {
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(definition.Kind);
    if (!kind) return Refuse();
    if (RewardImage) RewardImage->CreateLayeredObject(kind->PrefabName, true);
    UIUtils::SafeSetText(RewardNameText, definition.RewardCount > 1 ? kind->NamePlural() : kind->Name());
    UIUtils::SafeSetText(RewardAmountText, "x" + std::to_string(definition.RewardCount));
}

} // namespace game
