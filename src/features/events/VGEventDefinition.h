#pragma once

#include "engine/base/DateTime.h"
#include "engine/draw/gpu/Texture.h"
#include "features/events/LiveEventDocument.h"

#include <memory>

namespace game {

ENUM(EventState, int, Pending = 0, Countdown, Live, Finished)

// A prize of the event's track.
struct VGEventRewardTier {
    int level = 0, scoreThreshold = 0, pointsInTier = 0;
    std::string rewardId;
    std::vector<engine::OrderedMap<std::string, int>> rewardIdPerLevel;
};

// How far some points lead.
struct VGEventProgress {
    int level = 0; // prizes reached
    int pointsInCurrentTier = 0, progressInCurrentTier = 0;
    float Share() const { // of the way to the next one
        return pointsInCurrentTier > 0 ? float(progressInCurrentTier) / float(pointsInCurrentTier) : 1;
    }
};

// A live event. What it is doesn't change; its state follows the server's clock.
class VGEventDefinition {
public:
    // Throws an Error that says what can't be played in it.
    explicit VGEventDefinition(VGLiveEventResponse document);

    const VGLiveEventResponse& Document() const { return m_document; }
    const VGEventCustomData& Custom() const { return *m_document.CustomParameters; }
    const std::string& EventId() const { return m_document.ID; }
    const std::string& GetEventName() const { return m_document.Name; } // for analytics and keys
    std::string Text(const std::string& key) const; // of its own, in the player's language
    std::string EventName() const { return Text("title"); }
    std::string EventPopupHowToPlayInfo() const { return Text("howToPlayInfo"); }

    const std::string& GetLevelId() const { return Custom().levelName; }
    std::string GetLevelBaseId() const {
        return m_document.RerunParameters ? m_document.RerunParameters->levelNameBase : "";
    }
    bool IsInCamp() const;
    VGEventType GetEventType() const { return Custom().eventType; }
    int GetDragonPowerThreshold() const { return Custom().dragonPowerThreshold; }
    int GetTeaserDragonPowerThreshold() const { return Custom().teaserDragonPowerThreshold; }
    bool HasCompetition() const; // the player wins prizes with his den
    bool HasWishingWell() const;
    const std::vector<VGEventOffer>& GetEventOffers() const { return *Custom().eventOffers; }

    EventState GetEventState() const;
    engine::TimeSpan GetTimeUntilEventStarts() const;
    engine::TimeSpan GetTimeUntilEventEnds() const; // below zero once it is over
    std::string GetEventTimerLongText() const;

    const std::vector<VGEventRewardTier>& GetRewardTiers() const { return m_tiers; }
    int GetMaxLevel() const { return int(m_tiers.size()); }
    // Of what the player has won already: a changed document can't take it back.
    void KeepThresholds(const std::vector<int>& won);
    bool IsMultiReward() const; // its prizes grow with the beacon
    VGEventProgress GetEventProgress(int points) const;

    // The address of one of its pictures; "" when it has none for that use.
    std::string GetExternalResourcePath(const std::string& use) const;
    // Filled when they have arrived.
    mutable engine::TexturePtr teaserTexture, wideTeaserTexture, iconTexture, countdownIconTexture;

    static std::string FormatTimeSpan(engine::TimeSpan span);

private:
    VGLiveEventResponse m_document;
    std::vector<VGEventRewardTier> m_tiers;
};
using EventPtr = std::shared_ptr<const VGEventDefinition>;

} // namespace game
