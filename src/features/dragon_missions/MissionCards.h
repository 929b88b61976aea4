/*
 * Declares the components that draw dragon missions: a card with what a mission takes and gives, a
 * smaller one for a mission that runs, the prize, the count of scrolls and the world behind. A
 * card is filled through Show, which takes the mission's ID and the callbacks of its owner. The
 * BT_ methods take the player's taps, and Tick lets a card change between two calls of Show.
 * Between those calls a card holds an ID and no mission, so the mission has to be looked up again
 * each time it is needed.
 */
#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

#include <functional>
#include <string>

namespace engine {
class StateSwitch;
}

namespace game {

// Names are enough here, since the types below are used just through Ref and in the signatures of
// methods. A source file that touches their members has to include their own headers, as
// MissionCompleteScreen.cpp does for the icon.
class Component_UGUI_DrawnObjectIcon;
class DragonAttributeViewSet;
class ModalDragonMissions_MasteryMeter;
struct DragonMission;
struct SaveData_DragonMissionInstance;

// What the player gets for mastering a mission, or, when he has, for every so many further points.
class DragonMissionPrizeView : public engine::Component {
    COMPONENT(DragonMissionPrizeView, engine::Component)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    engine::Ref<engine::Label> Text, Count;
    engine::Ref<DragonAttributeViewSet> Attributes;
    FIELDS(DragonMissionPrizeView, Icon, Text, Count, Attributes)

    void Show(const DragonMission& mission);
};

// A mission: what it takes, what it gives, and how it stands.
class ModalDragonMissions_MissionCard : public engine::Component {
    COMPONENT(ModalDragonMissions_MissionCard, engine::Component)
public:
    engine::Ref<engine::Label> MissionName, MissionDescription, DurationLabel, PercentageDeductionSC,
        EnergyCostLabel, InProgressDurationLabel, InProgressSkipCostLabel;
    engine::Ref<engine::Picture> Border;                // its colour tells the difficulty
    engine::Ref<engine::StateSwitch> StatusStateSwitch; // "Available", "InProgress", "Ready"
    engine::Ref<DragonMissionPrizeView> Prize;
    engine::Ref<DragonAttributeViewSet> RequiredAttributes;
    engine::Ref<ModalDragonMissions_MasteryMeter> MasteryProgressMeter;
    engine::Ref<engine::Object> MasterySeal;
    FIELDS(ModalDragonMissions_MissionCard, MissionName, MissionDescription, DurationLabel,
           PercentageDeductionSC, EnergyCostLabel, InProgressDurationLabel, InProgressSkipCostLabel, Border,
           StatusStateSwitch, Prize, RequiredAttributes, MasteryProgressMeter, MasterySeal)

    using Call = std::function<void(const std::string& missionId)>;
    // A callback that is left out stays an empty std::function, and calling one of those throws
    // std::bad_function_call. Test it before the call.
    void Show(const std::string& missionId, Call open = {}, Call skip = {}, Call claim = {});
    void SetSuperchargedState(bool isSupercharged);
    void PlayMasteryAchievedAnimation();
    // A reference into the card: the next Show may change the text behind it, and it ends with the
    // card. Copy it to keep it longer.
    const std::string& MissionId() const { return m_missionId; }

    void BT_OnSelectMission();
    void BT_OnSkipMissionTapped();
    void BT_OnClaimMissionTapped();
    METHODS(ModalDragonMissions_MissionCard, BT_OnSelectMission, BT_OnSkipMissionTapped,
            BT_OnClaimMissionTapped)

    void Tick() override;

private:
    void ShowTime(const DragonMission& mission);
    // Takes no mission, unlike ShowTime, so m_missionId has to be set before this is called.
    void ShowStatus();

    // The ID and not a pointer, because TryCompleteDragonMission erases the mission from
    // Saved.ActiveMissions, and a pointer to it would dangle from then on.
    std::string m_missionId;
    Call m_open, m_skip, m_claim;
    bool m_isSupercharged = false;
};

// Returns its own string, so the result stays good after the mission has left the save.
std::string FirstDragonOf(const SaveData_DragonMissionInstance& mission); // its kind

// How many scrolls the player has.
class DragonMissions_MasteryBadgesWidget : public engine::Component {
    COMPONENT(DragonMissions_MasteryBadgesWidget, engine::Component)
public:
    engine::Ref<engine::Label> OwnedAmountLabel;
    FIELDS(DragonMissions_MasteryBadgesWidget, OwnedAmountLabel)

    void Tick() override;
};

// A place for a mission that runs, with the face of its first dragon.
class ModalDragonMissions_ActiveMissionCard : public engine::Component {
    COMPONENT(ModalDragonMissions_ActiveMissionCard, engine::Component)
public:
    engine::Ref<engine::StateSwitch> StateSwitch; // "Empty", "Active", "Ready"
    engine::Ref<engine::Label> MissionName, TimerLabel, SkipButtonCostLabel;
    engine::Ref<engine::Object> SkipGem, TapArrow;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Dragon;
    FIELDS(ModalDragonMissions_ActiveMissionCard, StateSwitch, MissionName, TimerLabel, SkipButtonCostLabel,
           SkipGem, TapArrow, Dragon)

    using Call = std::function<void(const std::string& missionId)>;
    // The owner hears of a claim but gets no callback for paying to skip, which the larger card
    // does offer.
    void Show(const std::string& missionId, Call claim); // "" for a free place

    void BT_OnClaimMissionTapped();
    void BT_OnTapPayToSkip();
    METHODS(ModalDragonMissions_ActiveMissionCard, BT_OnClaimMissionTapped, BT_OnTapPayToSkip)

    void Tick() override;

private:
    void Update();

    std::string m_missionId;
    Call m_claim;
    double m_nextUpdate = 0;
};

// The world of a mission, behind its screens.
class DragonMissionsEnvironmentBackground : public engine::Component {
    COMPONENT(DragonMissionsEnvironmentBackground, engine::Component)
public:
    engine::Ref<engine::Object> BackgroundParent, TopParent, LeftParent, RightParent, BottomParent;
    FIELDS(DragonMissionsEnvironmentBackground, BackgroundParent, TopParent, LeftParent, RightParent,
           BottomParent)

    void Render(const std::string& worldId);
};

} // namespace game
