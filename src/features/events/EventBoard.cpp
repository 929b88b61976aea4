// What a live event changes on the board of its level.
#include "board/objects/BoardHooks.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "features/events/VGEventManager.h"
#include "features/events/VGItemOverrides.h"
#include "levels/GameActionHandler.h"
#include "presentation/AudioManager.h"

#include <algorithm>

namespace game {

// While an event runs, an object that stands for its points says how many it brings, not how strong it is.
static std::string WithEventScore(const std::string& text, const MatchObjectDefinition& kind) {
    const auto event = VGEventManager::eventDefinition;
    if (!event || std::ranges::none_of(event->CurrencyToPrefabNameDict,
                                       [&](const auto& entry) { return entry.second == kind.PrefabName; }))
        return text;
    const int score = VGEventManager::GetActionRewardValue(GameActionTypeID::Activate, &kind, 1);
    if (score < 1) return text;
    for (const char* written : {"{0}", "{0:# ##0}", "{0:#.##0}"}) {
        const std::string strength = engine::FormatText(written, kind.Strength);
        if (text.find(strength) != std::string::npos)
            return engine::ReplaceAll(text, strength, std::to_string(score));
    }
    return text;
}

// An event about merges counts the chains.
static void PlayChainPoints(int merges) {
    const auto& event = VGEventManager::eventDefinition;
    if (!event || event->eventType != VGEventType::MergeCombo || event->state != EventState::Live) return;
    AudioManager::Play(merges == 2   ? SoundClipId::SFX_PointsEarned_Short_2
                       : merges == 3 ? SoundClipId::SFX_PointsEarned_Medium
                                     : SoundClipId::SFX_PointsEarned_Long_2);
}

static bool s_eventBoard = [] {
    BoardHooks::Description = WithEventScore;
    BoardHooks::SellsForOne = [] {
        return VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() && VGEventManager::eventDefinition->nerfSellValues;
    };
    BoardHooks::ShowsMergeBonuses = [] { // a wishing well takes what merges make
        return !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() || !VGEventManager::eventDefinition->HasWishingWell;
    };
    BoardHooks::MergeOutputFor = VGItemOverrides::GetMergeOverride;
    BoardHooks::LootFor = VGItemOverrides::GetLootOverride;
    BoardHooks::ChainEnded() += PlayChainPoints;
    return true;
}();

} // namespace game
