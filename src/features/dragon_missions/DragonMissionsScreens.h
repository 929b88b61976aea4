/*
 * Declares the screens that open over the map of the missions and the dialogs that go with them.
 * Each screen gets an id or a mission in its Show and works from there with DragonMissionsManager,
 * which holds the saved state. The base class gives them a background, the back key and a common
 * end: closing destroys the object, and that tells the map to refresh. The way leads from the list
 * of a world to the choice of dragons, and later from a finished mission through ClaimMission to
 * its boxes and back to the list. The two dialogs are popups of the queue and don't share that
 * base.
 */
#pragma once

#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/ScrollView.h"
#include "features/dragon_missions/MissionCards.h"
#include "features/dragon_missions/MissionPreparation.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <optional>

// The screens of the dragon missions. They fill the screen, over their map and below the popups of the queue.
namespace game {

// Their names are enough here, as they are used only by reference or as the argument of a Ref; the
// sources that look inside need the full headers.
struct SystemEvent;
class DragonMissionsDragonCard;
class ModalDragonMissions_SuccessMeter;

void ClaimMission(const std::string& missionId); // opens its boxes, and then the world again
void ShowMissionsInfo();
void CloseMissionTip(); // for who does at once what it says

// What the screens have in common. A closed screen isn't hidden but destroyed, so its members
// start afresh each time it opens, and whatever must outlast it belongs into the save.
class DragonMissionsScreen : public engine::Component {
    COMPONENT(DragonMissionsScreen, engine::Component)
public:
    // May be left empty in a prefab; Open then skips the background.
    engine::Ref<DragonMissionsEnvironmentBackground> EnvironmentBackground;
    FIELDS(DragonMissionsScreen, EnvironmentBackground)

    virtual void BT_Back() { Close(); }
    void BT_Info() { ShowMissionsInfo(); }
    void OnDestroyed() override; // the map shows what has changed

protected:
    // To be called from the Show of a screen, once it is clear that it has something to show.
    void Open(const std::string& worldId); // the back key closes it
    void Close();
};

// The missions of one world.
class Component_UGUI_ModalDragonMissions : public DragonMissionsScreen {
    COMPONENT(Component_UGUI_ModalDragonMissions, DragonMissionsScreen)
public:
    engine::Ref<engine::Label> WorldLabel, BadgeFraction;
    // Missions has the cards of this world. ActiveMissions belongs to the notice and lists all
    // that run, from whichever world.
    engine::Ref<engine::ListView> Missions, ActiveMissions;
    engine::Ref<engine::ScrollView> MissionsScrollView;
    // Hidden by Show, and visible only for the seconds of the notice.
    engine::Ref<engine::Object> MaxActiveMissionsPopupContainer;
    FIELDS_WITH_BASE(Component_UGUI_ModalDragonMissions, DragonMissionsScreen, WorldLabel, BadgeFraction,
                     Missions, ActiveMissions, MissionsScrollView, MaxActiveMissionsPopupContainer)

    void Show(const std::string& worldId);
    METHODS(Component_UGUI_ModalDragonMissions, BT_Back, BT_Info)

private:
    // Needs m_worldId to name an existing world and builds all cards anew.
    void Render();
    void CelebrateMastery();
    // Leads to the choice of dragons only with enough energy and a free place; otherwise the list
    // stays open beneath the offer or the notice.
    void OnMissionSelected(const std::string& missionId);
    void TellThatAllAreAway();
    void Claim(const std::string& missionId);

    // Set by Show, which closes the screen if no world has this id. Render reads the table without
    // another check.
    std::string m_worldId;
};

// Chooses the dragons for a mission.
class Component_UGUI_ModalDragonMissions_MissionPrep : public DragonMissionsScreen {
    COMPONENT(Component_UGUI_ModalDragonMissions_MissionPrep, DragonMissionsScreen)
public:
    engine::Ref<ModalDragonMissions_SuccessMeter> SuccessMeter;
    engine::Ref<engine::ListView> Altars, BoosterPlaces, Dragons, Boosters;
    engine::Ref<engine::ScrollView> DragonListScrollView;
    engine::Ref<engine::StateSwitch> DetailsPaneStateSwitch; // "MissionInfo", "DragonSelect", "BoosterSelect"
    engine::Ref<engine::StateSwitch> DragonSelectStateSwitch; // "Filled", "Empty"
    engine::Ref<ModalDragonMissions_MissionCard> MissionInfoCard;
    engine::Ref<engine::Object> Tabs, YoursTab, ForHireTab, HireGem, StartGems, HireCTA, StartArrow, AddArrow;
    engine::Ref<engine::Button> FillButton, StartButton, AddButton, AddBoosterButton;
    engine::Ref<engine::Label> AddText, StartGemsText, EmptyText, AddBoosterText;
    engine::Ref<engine::Picture> EmptyElement;
    FIELDS_WITH_BASE(Component_UGUI_ModalDragonMissions_MissionPrep, DragonMissionsScreen, SuccessMeter,
                     Altars, BoosterPlaces, Dragons, Boosters, DragonListScrollView, DetailsPaneStateSwitch,
                     DragonSelectStateSwitch, MissionInfoCard, Tabs, YoursTab, ForHireTab, HireGem, StartGems,
                     HireCTA, StartArrow, AddArrow, FillButton, StartButton, AddButton, AddBoosterButton,
                     AddText, StartGemsText, EmptyText, AddBoosterText, EmptyElement)

    void Show(const std::string& missionId);

    // Replaces the plain Close of the base, for the button as well as for the back key, whose
    // callback calls BT_Back.
    void BT_Back() override;
    void BT_OnAutofillClicked();
    void BT_OnAddDragonClicked();
    void BT_OnAddBoosterClicked();
    void BT_OnTapOutsideDragonBoosterSelectClicked();
    // Both tabs share one list and differ only in the flag that they hand to ShowList.
    void BT_ShowYourDragons() { ShowList(false); }
    void BT_ShowDragonsForHire() { ShowList(true); }
    void BT_StartMission();
    METHODS(Component_UGUI_ModalDragonMissions_MissionPrep, BT_Back, BT_Info, BT_OnAutofillClicked,
            BT_OnAddDragonClicked, BT_OnAddBoosterClicked, BT_OnTapOutsideDragonBoosterSelectClicked,
            BT_ShowYourDragons, BT_ShowDragonsForHire, BT_StartMission)

    void Tick() override;
    // The override takes the place of the base's body, which raises the refresh event. The map
    // hears of this screen's end only if that event is still raised from here.
    void OnDestroyed() override;

private:
    // What is explained while the first mission is prepared.
    ENUM_IN_CLASS(FTUEState, int, Intro = 0, TapSlot, SelectDragon, SuccessMeter, AddDragon, FillSlots,
                  StartMission, FTUEComplete)

    using Choice = MissionPreparation::Choice;

    void Render(bool tween);
    void RenderAltars();
    void RenderDragons();
    void ShowCard(DragonMissionsDragonCard& card, const Choice& dragon, const std::string& name);
    void RenderAddButton();
    void RenderBoosters();
    void RenderStart();
    engine::Routine Leave();
    void ShowList(bool isForHire);
    void ScrollToChoice();
    void OnDragonSlotTapped(int place);
    void OnDragonCardTapped(const Choice& dragon);
    void OnBoosterSlotTapped(int place);
    void OnBoosterCardTapped(const std::string& boosterId);
    void AssignBooster();
    void LeaveBoosters();
    int BoostersLeft(const std::string& boosterId) const;
    void Tell(const std::string& type, const Choice& dragon, int place, bool isAutofilled = false) const;
    void AdvanceFTUEState(FTUEState from);
    void RenderFTUEState();
    void OnTomeTipFinishedShowing(const SystemEvent&);

    // Empty until a mission is known, so code that can run before Show, such as Tick, has to ask
    // whether there is a value.
    std::optional<MissionPreparation> m_prep;
    bool m_isForHire = false;
    // Places count from 0, so -1 says that none is being filled.
    int m_boosterPlace = -1; // for which one is chosen
    std::string m_booster;   // for it
    // Lives as long as the screen: whoever leaves and comes back starts with false again.
    bool m_hasCelebratedSupercharge = false;
    float m_nextWiggle = 5;
    // Starts at the last state and not at Intro, which has the value 0. So nothing is explained
    // unless another state is set on purpose.
    FTUEState m_ftueState = FTUEState::FTUEComplete;
};

// Uncovers what a mission has brought.
class Component_UGUI_ModalDragonMissions_MissionComplete : public DragonMissionsScreen {
    COMPONENT(Component_UGUI_ModalDragonMissions_MissionComplete, DragonMissionsScreen)
public:
    engine::Ref<engine::ListView> RewardViews, Dragons, RemainingLoot;
    engine::Ref<engine::Button> ClaimButton;
    engine::Ref<engine::Label> MissionName, NumRemainingAttemptsLabel;
    engine::Ref<engine::Object> RemainingAttemptsGO, MasteryBadgeEarnedContainer, ClaimTapArrow, FlyingPoints;
    engine::Ref<DragonMissionPrizeView> Prize;
    engine::Ref<ModalDragonMissions_MasteryMeter> MasteryProgressBar;
    engine::Ref<ModalDragonMissions_SuccessMeter> SuccessMeter;
    FIELDS_WITH_BASE(Component_UGUI_ModalDragonMissions_MissionComplete, DragonMissionsScreen, RewardViews,
                     Dragons, RemainingLoot, ClaimButton, MissionName, NumRemainingAttemptsLabel,
                     RemainingAttemptsGO, MasteryBadgeEarnedContainer, ClaimTapArrow, FlyingPoints, Prize,
                     MasteryProgressBar, SuccessMeter)

    void Show(const SaveData_DragonMissionInstance& mission, Action whenClosed);

    void BT_OnClaimRewardsButtonClicked();
    void BT_DismissMasteryScrollEarned();
    METHODS(Component_UGUI_ModalDragonMissions_MissionComplete, BT_OnClaimRewardsButtonClicked,
            BT_DismissMasteryScrollEarned)

    void Tick() override;

private:
    void OnBoxTapped(int box);
    engine::Routine Uncover(int box);
    void RenderBoxes();
    void Refresh(bool tween);
    void RenderRemainingLoot(const SaveData_DragonMissionInstance& mission);
    engine::Routine FlyPoints();
    engine::Routine FlyScrollFrom(const engine::Object& box);
    void CelebrateScroll();
    int ScrollsWith(int morePoints) const; // than are saved

    // An id and no pointer, because the list of running missions can change while the screen is
    // open. GetActiveMission finds the entry again, or gives null once it is gone.
    std::string m_missionId;
    // Comes from whoever opened the screen. ClaimMission passes one that opens the world's list
    // again, provided that the map is still there.
    Action m_whenClosed;
    // A list, as a further box can be tapped while an earlier one is still on its way.
    std::vector<int> m_uncovering; // boxes that a dragon shoots at
    double m_uncoveredAt = 0;      // when the last of them was hit
    std::vector<int> m_flyingFrom; // boxes whose points are on their way
    // What the meters show at the moment, apart from what is saved, so that the display can lag
    // behind until the points have arrived.
    int m_shownPoints = 0;         // of those found here
    int m_shownScrolls = 0;
    float m_nextNudge = 5;
};

// All that the dialog needs to know travels in here, while it may still wait in the queue. The
// members are const, so what is shown later is what was asked for.
struct DragonMissionPrizeDefinition : ModalDialogDefinition {
    DragonMissionPrizeDefinition(std::string headerTerm, std::string prize, int count)
        : ModalDialogDefinition("DragonMissions/ModalDragonMissionPrize"),
          HeaderTerm(std::move(headerTerm)),
          Prize(std::move(prize)),
          Count(count) {}
    // HeaderTerm is a key for the translation, not a finished text. Prize is the id by which
    // MatchObjectDefinition finds the object.
    const std::string HeaderTerm, Prize;
    // Serves the text only; nothing is handed out by the dialog.
    const int Count;
};

// Celebrates what was earned by mastery; it is in the camp already.
class Component_UGUI_DragonMissionPrize
    : public ModalView<DragonMissionPrizeDefinition, UGUI_UpgradedModalDialog> {
    COMPONENT(Component_UGUI_DragonMissionPrize, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> Title, Name;
    engine::Ref<Component_UGUI_DrawnObjectIcon> Icon;
    FIELDS(Component_UGUI_DragonMissionPrize, Title, Name, Icon)

    void BT_Okay() { Hide(); }
    METHODS(Component_UGUI_DragonMissionPrize, BT_Okay)

protected:
    void Fill(const DragonMissionPrizeDefinition& definition) override;
    // The callback hangs on the closing and not on BT_Okay, so what follows the celebration also
    // goes on when the dialog is closed in another way.
    void OnClosed() override { Run(m_definition->CloseCallback); }
};

// Has nothing to fill in, so ShowMissionsInfo opens it by the name of its prefab alone, without a
// definition.
class Component_UGUI_ModalDragonMissionsInfo : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalDragonMissionsInfo, UGUI_UpgradedModalDialog)
public:
    void BT_Okay() { Hide(); }
    METHODS(Component_UGUI_ModalDragonMissionsInfo, BT_Okay)
};

} // namespace game
