#include "features/events/competition/DenEventPopups.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/base/NumberText.h"
#include "engine/object/Register.h"
#include "features/events/EventPopups.h"
#include "features/events/VGEventManager.h"
#include "features/events/competition/VGNakamaCompetition.h"
#include "features/events/views/ModalEventEntryPortalReward.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(DenEventCard)
REGISTER_COMPONENT(Component_UGUI_ModalLiveEvent_DenEventInfo)

static const VGNakamaCompetition::Config* CurrentCompetition() {
    const EventPtr event = VGEventManager::GetCurrentMainEvent();
    return event && event->HasCompetition() ? &*event->Custom().competition : nullptr;
}
static bool SharesPrizes(const VGNakamaCompetition::Config& competition) {
    return VGEventManager::GetCurrentEventCurrency() >= competition.UnlockRewardsThreshold;
}
static void ShowEmblemOfDen(DensEmblemContainer* emblem) {
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    UIUtils::SafeSetActive(emblem, den != nullptr);
    if (emblem && den) emblem->SetEmblem(den->GetMetadata().Emblem);
}

void DenEventCard::OnEnabled() {
    const VGNakamaGroupService::Group* den = VGNakamaGroupService::MyGroup();
    const VGNakamaCompetition::Config* competition = CurrentCompetition();
    ShowEmblemOfDen(Emblem);
    UIUtils::SafeSetText(DenName, den ? den->Name : "");
    if (!competition || !competition->HasScoreRewards()) return;
    const std::int64_t total = VGNakamaCompetition::MyGroupScore();
    const auto& prizes = *competition->ScoreRewards;
    const auto next = std::ranges::find_if(prizes, [&](const auto& prize) { return prize.Score > total; });
    const auto& shown = next == prizes.end() ? prizes.back() : *next;
    const bool isOpen = SharesPrizes(*competition);
    const std::int64_t points = isOpen ? total : VGEventManager::GetCurrentEventCurrency();
    const std::int64_t needed = isOpen ? shown.Score : competition->UnlockRewardsThreshold;
    if (Prize) Prize->CreateLayeredObject(shown.RewardId, true);
    UIUtils::SafeSetActive(Lock.Get(), !isOpen);
    UIUtils::SafeSetSlider(Bar, needed > 0 ? std::min(float(points) / float(needed), 1.f) : 1);
    UIUtils::SafeSetText(Points, Localization::Number(points) + " / " + Localization::Number(needed));
}
void DenEventCard::OnInfo() {
    EventPopups::ShowDenInfo();
}

void ShowDenPrizes(engine::ListView& list) {
    const VGNakamaCompetition::Config* competition = CurrentCompetition();
    if (!competition || !competition->HasScoreRewards()) return list.SetCount(0);
    const std::int64_t total = VGNakamaCompetition::MyGroupScore();
    const auto& prizes = *competition->ScoreRewards;
    list.SetCount(int(prizes.size()));
    for (std::size_t i = 0; i < prizes.size(); ++i) {
        const bool isReached = SharesPrizes(*competition) && total >= prizes[i].Score;
        const bool isNext = total < prizes[i].Score && (i == 0 || total >= prizes[i - 1].Score);
        auto* cell = list.RowAs<ModalEventEntryPortalReward>(int(i));
        cell->SetData({prizes[i].RewardId, 1}, {.isClaimed = isReached, .isNext = isNext});
        const bool isKnown = i == 0 || isReached || total >= prizes[i - 1].Score;
        UIUtils::SafeSetText(cell->CounterText, isKnown ? Localization::Number(prizes[i].Score) : "?");
    }
}

void Component_UGUI_ModalLiveEvent_DenEventInfo::InitFromDefinition(
    const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const VGNakamaCompetition::Config* competition = CurrentCompetition();
    if (!competition) return Refuse();
    UIUtils::SafeSetText(EventName, VGEventManager::GetCurrentMainEvent()->EventName());
    ShowEmblemOfDen(Emblem);
    if (Prizes) ShowDenPrizes(*Prizes);
}

} // namespace game
