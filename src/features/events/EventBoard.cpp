// What a live event changes on the board of its level, and what it learns from there.
#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/Arrival.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "features/events/EventPoints.h"
#include "features/events/VGEventManager.h"
#include "features/events/VGItemOverrides.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"

#include <algorithm>
#include <cmath>

namespace game {

static bool StandsForPoints(const VGEventDefinition& event, const MatchObjectDefinition& kind) {
    return std::ranges::any_of(event.Document().CurrencyToPrefabNameDict,
                               [&](const auto& entry) { return entry.second == kind.PrefabName; });
}

// While an event runs, an object that stands for its points says how many it brings, not how strong it is.
static std::string WithEventScore(const std::string& text, const MatchObjectDefinition& kind) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || !StandsForPoints(*event, kind)) return text;
    // Asked as if one object were activated. Below 1 the event pays nothing for it, and the text
    // keeps its strength.
    const int score = EventPoints::GetActionRewardValue(GameActionTypeID::Activate, &kind, 1).points;
    if (score < 1) return text;
    // The text already holds the strength as a written number, so it is written again in three
    // ways until one is found there. The first hit replaces all its occurrences; with none, the
    // text stays as it is.
    for (const char* written : {"{0}", "{0:# ##0}", "{0:#.##0}"}) {
        const std::string strength = engine::FormatText(written, kind.Strength);
        if (text.find(strength) != std::string::npos)
            return engine::ReplaceAll(text, strength, std::to_string(score));
    }
    return text;
}

// An event about merges counts the chains.
static void PlayChainPoints(int merges) {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    if (!event || event->GetEventType() != VGEventType::MergeCombo ||
        event->GetEventState() != EventState::Live)
        return;
    AudioManager::Play(merges == 2   ? SoundClipId::SFX_PointsEarned_Short_2
                       : merges == 3 ? SoundClipId::SFX_PointsEarned_Medium
                                     : SoundClipId::SFX_PointsEarned_Long_2);
}

// Runs while the program's statics are set up and hangs the event's answers on the board. Each
// lambda asks for the current event when it is called, so nothing has to be set again when another
// event begins.
static bool s_eventBoard = [] {
    BoardHooks::Description = WithEventScore;
    BoardHooks::SellsForOne = [] {
        // The playable check stands first because the right side follows the event's pointer
        // without testing it. The two lambdas below lean on the same order.
        return VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() &&
               VGEventManager::GetCurrentEvent()->Custom().nerfSellValues;
    };
    BoardHooks::ShowsMergeBonuses = [] { // a wishing well takes what merges make
        return !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() ||
               !VGEventManager::GetCurrentEvent()->HasWishingWell();
    };
    Arrival::ShowsPoints = [] {
        return !VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() ||
               !VGEventManager::GetCurrentEvent()->Custom().hideMergePoints;
    };
    BoardHooks::MergeOutputFor = VGItemOverrides::GetMergeOverride;
    BoardHooks::LootFor = VGItemOverrides::GetLootOverride;
    BoardHooks::ChainEnded() += PlayChainPoints;
    return true;
}();

// --- The event's own tips ---

static bool Tells(const VGEventNarrativeTrigger& trigger) {
    // The id may be a list such as "a,b". The dialogs are tried in turn and the first that
    // ShowDialog accepts ends the search, so b is asked for only when a was refused.
    return std::ranges::any_of(engine::Split(trigger.NarrativeId, ','), TomeTipManager::ShowDialog);
}
static void TellStory(GameActionTypeID action, DrawnObject* object, int count) {
    if (!VGEventManager::IsPlayerInEventLevelAndEventIsPlayable()) return;
    const EventPtr event = VGEventManager::GetCurrentEvent();
    for (const VGEventActionNarrative& narrative : event->Custom().narrative) {
        if (narrative.Action != action) continue;
        // Order in the document is priority. A trigger whose filter fits but whose dialogs are all
        // refused doesn't end the search; the next one gets its chance.
        for (const VGEventNarrativeTrigger& trigger : narrative.Triggers)
            if (trigger.ApplyFilter(object ? object->Definition : nullptr, count, true) && Tells(trigger))
                return;
    }
}
static const bool s_eventsTellStories = (GameActionHandler::OnAction() += TellStory, true);

// --- Points that still lie there ---

static int PointsLeft(const VGEventDefinition& event) {
    int sum = 0;
    for (const auto& [points, kindName] : event.Document().CurrencyToPrefabNameDict) {
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(kindName);
        if (!kind || kind->Strength <= 0) continue;
        const int score = EventPoints::GetActionRewardValue(GameActionTypeID::Activate, kind, 1).points;
        // Without a score the strength itself counts, rounded: 2.5 becomes 3, and three such
        // objects add 9.
        const int worth = score > 0 ? score : int(std::lround(kind->Strength));
        for (const DrawnObject* object : DrawnObject::ObjectsOfKind(*kind))
            if (!object->OnAnyDeadCell()) sum += worth;
    }
    return sum;
}
static const CommonEventField s_pointsLeft("event_level_points_left", [] {
    const EventPtr event = VGEventManager::GetCurrentEvent();
    // The event is followed only after the check that it is playable. Outside a grinding event the
    // field gives no value rather than 0, which would mean that nothing is left.
    const bool isPlayed = VGEventManager::IsPlayerInEventLevelAndEventIsPlayable() &&
                          event->GetEventType() == VGEventType::Grinding;
    return isPlayed ? std::optional(std::to_string(PointsLeft(*event))) : std::nullopt;
});

} // namespace game
