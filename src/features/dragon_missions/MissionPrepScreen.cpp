/*
 * Runs the screen on which a player fills a mission's altars with dragons, adds boosters and
 * starts it. Show creates m_prep, which holds the choices; the screen itself keeps the open
 * booster place, the booster looked at there, the tab and the step of the first-time guide.
 * Handlers change this state and then call Render, which draws altars, lists, bow and buttons anew
 * from it. An altar and a booster place aren't open together, so a handler that opens one leaves
 * the other first. BT_StartMission passes the choices to the manager and, if it accepts, lets the
 * dragons leave before closing.
 */
#include "features/dragon_missions/DragonMissionsScreens.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "data/currencies/Currencies.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/ScrollView.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/MissionAltar.h"
#include "features/dragon_missions/MissionMeters.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/CloseWithBackButton.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>

namespace game {

using PrepScreen = Component_UGUI_ModalDragonMissions_MissionPrep;
REGISTER_COMPONENT(Component_UGUI_ModalDragonMissions_MissionPrep)

using Manager = DragonMissionsManager;
using FTUE = Manager::FTUE;
using engine::Tween;
using engine::Vec2;

static void TellTap(const char* button) {
    VGAnalyticsHelper::SendUIEvent_Revised(button, "dm_mission");
}

// A dragon with an id in own is the player's and counts as being at home; 0 there stands for one
// who is hired.
void PrepScreen::Tell(const std::string& type, const Choice& dragon, int place, bool isAutofilled) const {
    DragonMissionEvents::SendDragonFunnel(type, m_prep->Mission().MissionId,
                                          {.kind = dragon.Kind(),
                                           .gems = dragon.GemCost(),
                                           .isAutofilled = isAutofilled,
                                           .isAtHome = dragon.own != 0,
                                           .place = place});
}

// --- Coming and going ---

void PrepScreen::Show(const std::string& missionId) {
    const DragonMission* mission = DragonMissionTables::Get().missions.Find(missionId);
    // Leaves before m_prep exists, which is why Tick checks for it.
    if (!mission) return Close();
    m_prep.emplace(missionId);
    Open(mission->WorldId);
    if (MissionInfoCard) MissionInfoCard->Show(missionId);
    // The marks have to be there before the first Render, as SetProgress measures power against
    // them.
    if (SuccessMeter) SuccessMeter->Init(Manager::GetSuccessMeterValues(*mission, m_prep->Level()));
    SystemEventManager::Instance().Subscribe(SystemEventType::TomeTipFinishedShowing,
                                             {this, &PrepScreen::OnTomeTipFinishedShowing});
    Render(false);
    // Nobody is kept here who has no dragon at home to send.
    if (!Manager::IsFTUEStepActive(FTUE::MissionPrep) || m_prep->Eligible(0).empty()) return;
    m_ftueState = FTUEState::Intro;
    DragonMissionEvents::SendFtue("dialog", "start");
    TomeTipManager::ShowDragonMissionsTomeTip(GameTipTypeID::Tip_DragonMissions_MissionPrep_Intro);
}

// Takes away the same pair of object and method that Show subscribed; otherwise the event would
// still be sent to a screen that is gone.
void PrepScreen::OnDestroyed() {
    SystemEventManager::Instance().Unsubscribe(SystemEventType::TomeTipFinishedShowing,
                                               {this, &PrepScreen::OnTomeTipFinishedShowing});
    DragonMissionsScreen::OnDestroyed();
}

void PrepScreen::BT_Back() {
    // Back first closes an open altar or booster place, and a further press leaves the screen.
    // During the guide neither happens, as the method called here checks for that as well.
    if (m_prep->selectedPlace >= 0 || m_boosterPlace >= 0) return BT_OnTapOutsideDragonBoosterSelectClicked();
    if (m_ftueState != FTUEState::FTUEComplete) return; // the first mission leads on
    const DragonMissionParams chosen = m_prep->Chosen();
    DragonMissionEvents::SendMissionFunnel("cancel", chosen.MissionId, {.chosen = &chosen});
    TellTap("back");
    // Copied while m_prep is surely there, since it is needed after Close.
    const std::string worldId = m_prep->Mission().WorldId;
    Close();
    PopupFactory::ShowDragonMissions(worldId);
}

// Gives up the selection without confirming it: LeaveBoosters needs the open place to report a
// booster that wasn't added, and Render then returns to the mission's details.
void PrepScreen::BT_OnTapOutsideDragonBoosterSelectClicked() {
    if (m_ftueState != FTUEState::FTUEComplete) return;
    m_prep->Deselect();
    LeaveBoosters();
    Render(true);
}

// --- The altars ---

// Two above and up to three below, the closer the more there are.
static Vec2 PlaceOfAltar(int place, int count) {
    constexpr float k_rows = 160, k_wide = 186, k_narrow = 246;
    // A single altar stands halfway between the two rows, at y = -80.
    if (count == 1) return {0, -k_rows / 2};
    if (place < 2) return {place == 0 ? -k_wide : k_wide, 0};
    const int below = count - 2;
    // Two below stand 372 apart, right under the upper ones; three stand 246 apart.
    const float spacing = below == 2 ? 2 * k_wide : k_narrow;
    // Centres the lower row: for five altars, places 2, 3 and 4 get (-1, 0, 1) * 246, so x is
    // -246, 0 and 246.
    return {(float(place - 2) - float(below - 1) / 2) * spacing, -k_rows};
}

void PrepScreen::RenderAltars() {
    if (!Altars) return;
    using State = DragonMissionsDragonSlotView::State;
    Altars->SetCount(m_prep->Places());
    for (int i = 0; i < Altars->Count(); ++i) {
        engine::RectTransform::Of(Altars->Row(i))->SetAnchoredPosition(PlaceOfAltar(i, Altars->Count()));
        auto* altar = Altars->RowAs<DragonMissionsDragonSlotView>(i);
        const bool isSelected = i == m_prep->selectedPlace;
        // The open altar shows the dragon being tried out, even if another is still assigned
        // there, so a choice is seen before it is confirmed.
        const Choice& dragon = isSelected ? m_prep->pending : m_prep->assigned[std::size_t(i)];
        altar->tapped = [this, i] { OnDragonSlotTapped(i); };
        // An open altar is drawn as selected whether or not it holds a dragon.
        altar->Show(isSelected ? State::Selected
                    : dragon   ? State::Assigned
                               : State::Empty,
                    dragon, m_prep->Level().DragonSlots[std::size_t(i)]);
    }
}

void PrepScreen::OnDragonSlotTapped(int place) {
    CloseMissionTip();
    // A tap while the intro is still up counts as having finished it. If closing the tip has
    // already moved the guide on, this call does nothing, as it applies to that one step.
    AdvanceFTUEState(FTUEState::Intro);
    TellTap("dragon_slot");
    AudioManager::Play(SoundClipId::SFX_SelectObject1);
    // An open booster place wins over an altar in Render, so it must be closed for the dragon list
    // to appear.
    LeaveBoosters();
    // Opens the tab in which the dragon now on this altar is found.
    m_isForHire = m_prep->assigned[std::size_t(place)].hired.has_value();
    m_prep->Select(place);
    if (m_prep->Eligible(place).empty()) {
        const DragonMissionParams chosen = m_prep->Chosen();
        DragonMissionEvents::SendMissionFunnel("cannot_fill_dragons", chosen.MissionId, {.chosen = &chosen});
    }
    Render(true);
    ScrollToChoice();
    // After a tap during the intro this is the second step taken in the same call, from tapping
    // the altar to choosing a dragon.
    AdvanceFTUEState(FTUEState::TapSlot);
}

void PrepScreen::BT_OnAutofillClicked() {
    TellTap("autofill");
    // The tap has been reported by now, even if nothing can be filled or the guide is still
    // running.
    if (!m_prep->CanAutofill() || m_ftueState != FTUEState::FTUEComplete) return;
    AudioManager::Play(SoundClipId::SFX_Zazo_ItemHitsShip);
    // Kept to tell apart those whom Autofill brings from those who already stood there.
    const std::vector<Choice> before = m_prep->assigned;
    m_prep->Autofill();
    m_boosterPlace = -1;
    // Reports the player's own dragons whose place has changed; hired ones and those who stayed
    // are left out.
    for (int i = 0; i < m_prep->Places(); ++i)
        if (const Choice& dragon = m_prep->assigned[std::size_t(i)];
            dragon.own && dragon != before[std::size_t(i)])
            Tell("free", dragon, i, true);
    const DragonMissionParams chosen = m_prep->Chosen();
    DragonMissionEvents::SendMissionFunnel("autofill", chosen.MissionId, {.chosen = &chosen});
    Render(true);
}

// --- Choosing a dragon ---

void PrepScreen::ShowList(bool isForHire) {
    // The guide keeps to the tab that the altar's tap has opened, and without an open altar there
    // is no list to switch.
    if (m_ftueState != FTUEState::FTUEComplete || m_prep->selectedPlace < 0) return;
    AudioManager::Play(SoundClipId::SFX_SelectObject1);
    m_isForHire = isForHire;
    Render(false);
    ScrollToChoice();
}

// To who is chosen, else to the first who can go.
void PrepScreen::ScrollToChoice() {
    if (!DragonListScrollView || !Dragons || m_prep->selectedPlace < 0) return;
    // Goes to the start first, so the early returns below leave the list there and not where the
    // last altar's list was scrolled to.
    DragonListScrollView->SetPosition({0, 1});
    if (m_isForHire) return; // these are few
    const auto& own = m_prep->Eligible(m_prep->selectedPlace);
    // With an own dragon chosen, his id is looked for; otherwise the first who isn't away.
    const auto wanted = std::ranges::find_if(own, [&](const SaveData_DrawnObject& dragon) {
        return m_prep->pending.own ? dragon.m_guid == m_prep->pending.own
                                   : Manager::IsDragonAvailable(dragon.m_guid);
    });
    // The first card is in view already, and the end means that nobody was found.
    if (wanted == own.begin() || wanted == own.end()) return;
    engine::Layout::Update(*Owner()); // until then all cards stand at the start
    // The position in Eligible serves as the row number, so RenderDragons must have filled the
    // rows from the same list, in the same order, before this runs.
    DragonListScrollView->CenterOn(*engine::RectTransform::Of(Dragons->Row(int(wanted - own.begin()))));
}

void PrepScreen::RenderDragons() {
    const int place = m_prep->selectedPlace;
    if (place < 0 || !Dragons) return;
    const auto& own = m_prep->Eligible(place);
    const auto& hired = m_prep->ForHire(place);
    // Counts the tab on show; the other list is still needed, as the hire tab and its button are
    // hidden when there is nobody to hire.
    const int count = int(m_isForHire ? hired.size() : own.size());
    UIUtils::SafeSetState(DragonSelectStateSwitch, count > 0 ? "Filled" : "Empty");
    UIUtils::SafeSetState(Tabs ? Tabs->Get<engine::StateSwitch>() : nullptr,
                          m_isForHire ? "ForHire" : "Yours");
    UIUtils::SafeSetActive(ForHireTab.Get(), !hired.empty());
    UIUtils::SafeSetActive(HireCTA.Get(), !hired.empty());
    const DragonMissionDragonAttribute element = m_prep->Level().DragonSlots[std::size_t(place)];
    if (EmptyElement)
        EmptyElement->SetSprite(engine::SpriteLibrary::Get("attribute_" + engine::EnumName(element)));
    Dragons->SetCount(count);
    for (std::size_t i = 0; i < std::size_t(count); ++i) {
        auto& card = *Dragons->RowAs<DragonMissionsDragonCard>(int(i));
        // Rows are used for both tabs: a hired dragon gets 0 as his id and brings his own data,
        // while one of the player's is known by id alone.
        if (m_isForHire)
            ShowCard(card, {0, hired[i]}, hired[i].Name);
        else
            ShowCard(card, {own[i].m_guid, {}}, own[i].m_monsterData->m_name);
    }
    RenderAddButton();
}

void PrepScreen::ShowCard(DragonMissionsDragonCard& card, const Choice& dragon, const std::string& name) {
    // Stays empty for those who can go. Both reasons concern own dragons; a hired one can be
    // chosen at any time.
    std::string whyNot; // he can't be chosen
    if (dragon.own && !Manager::IsDragonAvailable(dragon.own))
        whyNot = "Dialogs/DragonMissions_MissionDetails_DragonUnavailable";
    else if (dragon.own && m_prep->IsOnAnotherAltar(dragon.own))
        whyNot = "Dialogs/DragonMissions_MissionDetails_AlreadySelected";
    // The choice is copied, as the callback outlives this call. A card that can't be chosen still
    // gets a callback, which does nothing, so one left from an earlier list can't fire.
    card.tapped = [this, dragon, mayGo = whyNot.empty()] {
        if (mayGo) OnDragonCardTapped(dragon);
    };
    card.Show(dragon, name, dragon == m_prep->pending, whyNot);
}

void PrepScreen::RenderAddButton() {
    // The price decides the wording: a hired dragon for 20 gems reads as the word for hiring
    // followed by 20, while a price of 0 gives the word for adding and hides the gem.
    const int gems = m_prep->pending.GemCost();
    UIUtils::SafeSetInteractable(AddButton, bool(m_prep->pending));
    UIUtils::SafeSetText(AddText, gems > 0
                                      ? Localization::Translate("Missions/Hire") + " " + std::to_string(gems)
                                      : Localization::Translate("Missions/Add"));
    UIUtils::SafeSetActive(HireGem.Get(), gems > 0);
}

void PrepScreen::OnDragonCardTapped(const Choice& dragon) {
    // While the guide explains the bow, the choice stays as it is until that step has passed.
    if (m_prep->selectedPlace < 0 || m_ftueState == FTUEState::SuccessMeter) return;
    TellTap("dragon_select");
    AudioManager::Play(SoundClipId::SFX_SelectObject1);
    // Sent before the choice changes, both when the dragon is tapped again and when another takes
    // his place.
    if (m_prep->pending) Tell("remove", m_prep->pending, m_prep->selectedPlace);
    // A second tap on the chosen dragon clears the choice.
    m_prep->pending = m_prep->pending == dragon ? Choice() : dragon;
    // The argument refers to the copy held by the card's callback, and Render sets that callback
    // anew, so don't read it after this.
    Render(true);
    if (m_prep->pending) AdvanceFTUEState(FTUEState::SelectDragon);
}

void PrepScreen::BT_OnAddDragonClicked() {
    if (m_prep->selectedPlace < 0 || !m_prep->pending) return;
    TellTap("dragon_add");
    AudioManager::Play(SoundClipId::SFX_Zazo_ItemHitsShip);
    // Has to come before Confirm and Select, which move on from this dragon and this place.
    Tell(m_prep->pending.hired ? "hire" : "free", m_prep->pending, m_prep->selectedPlace);
    m_isForHire = false;
    // Confirm answers with the place to open next, and Select opens it; a negative one means that
    // there is none left.
    m_prep->Select(m_prep->Confirm());
    const bool isDone = m_prep->selectedPlace < 0;
    // The order matters: without an open place there is no valid number to ask Eligible for.
    if (isDone || m_prep->Eligible(m_prep->selectedPlace).empty()) {
        const DragonMissionParams chosen = m_prep->Chosen();
        DragonMissionEvents::SendMissionFunnel(isDone ? "fill_dragons" : "cannot_fill_dragons",
                                               chosen.MissionId, {.chosen = &chosen});
    }
    Render(true);
    ScrollToChoice();
    // Comes after the dragon has been confirmed, because the guide then checks whether the mission
    // can start already.
    AdvanceFTUEState(FTUEState::AddDragon);
}

// --- Boosters ---

int PrepScreen::BoostersLeft(const std::string& boosterId) const {
    // Takes off those set in other places but not the one in the open place, which can be put back
    // there. With two owned and one used elsewhere, one is left. It doesn't fall below 0.
    int left = Manager::GetBoosterInventoryCount(boosterId);
    for (int i = 0; i < MissionPreparation::k_boosterPlaces; ++i)
        if (i != m_boosterPlace && m_prep->boosters[std::size_t(i)] == boosterId) --left;
    return std::max(left, 0);
}

void PrepScreen::RenderBoosters() {
    if (BoosterPlaces) {
        BoosterPlaces->SetCount(MissionPreparation::k_boosterPlaces);
        for (int i = 0; i < BoosterPlaces->Count(); ++i) {
            auto* place = BoosterPlaces->RowAs<DragonMissionsBoosterCard>(i);
            place->tapped = [this, i] { OnBoosterSlotTapped(i); };
            // Like an altar, the open place shows what is being tried out, while the others show
            // what has been added.
            place->Show(i == m_boosterPlace ? m_booster : m_prep->boosters[std::size_t(i)],
                        i == m_boosterPlace);
        }
    }
    // The list of boosters is filled just while a place is open; the places above are drawn either
    // way.
    if (m_boosterPlace < 0 || !Boosters) return;
    const auto& all = DragonMissionTables::Get().boosters;
    Boosters->SetCount(int(all.Size()));
    int i = 0;
    for (const auto& [id, booster] : all) {
        auto* card = Boosters->RowAs<DragonMissionsBoosterCard>(i++);
        card->tapped = [this, boosterId = id] { OnBoosterCardTapped(boosterId); };
        card->Show(id, id == m_booster, BoostersLeft(id));
    }
    // With a booster in the place, the button also works when nothing is chosen: pressing it then
    // empties the place.
    const bool isChange = !m_prep->boosters[std::size_t(m_boosterPlace)].empty();
    UIUtils::SafeSetText(AddBoosterText,
                         Localization::Translate(isChange ? "Missions/Change" : "Missions/Add"));
    UIUtils::SafeSetInteractable(AddBoosterButton, isChange || !m_booster.empty());
}

void PrepScreen::OnBoosterSlotTapped(int place) {
    if (m_ftueState != FTUEState::FTUEComplete) return;
    TellTap("booster_slot");
    AudioManager::Play(SoundClipId::SFX_SelectObject1);
    m_prep->Deselect();
    // Must run before m_boosterPlace is overwritten, as it reports on the place that was open
    // until now.
    LeaveBoosters();
    m_boosterPlace = place;
    // Starts from what the place holds, so opening it changes neither the power on show nor the
    // choice.
    m_booster = m_prep->boosters[std::size_t(place)];
    Render(true);
}

void PrepScreen::OnBoosterCardTapped(const std::string& boosterId) {
    AudioManager::Play(SoundClipId::SFX_SelectObject1);
    // Tapping the chosen booster again clears it. This is settled before m_booster changes, and
    // just a new choice is reported.
    const bool isChosen = m_booster != boosterId;
    m_booster = isChosen ? boosterId : "";
    if (isChosen) {
        TellTap("booster_select");
        DragonMissionEvents::SendBoost("add", m_prep->Mission().MissionId, boosterId,
                                       DragonMissionTables::Get().boosters.Get(boosterId).GemCost,
                                       m_boosterPlace);
    }
    Render(true);
}

// One that was chosen and not added goes back.
void PrepScreen::LeaveBoosters() {
    // Where the place already held a booster nothing is reported, as that one stays.
    if (m_boosterPlace >= 0 && !m_booster.empty() && m_prep->boosters[std::size_t(m_boosterPlace)].empty())
        DragonMissionEvents::SendBoost("remove", m_prep->Mission().MissionId, m_booster,
                                       DragonMissionTables::Get().boosters.Get(m_booster).GemCost,
                                       m_boosterPlace);
    // m_booster keeps its old value; it counts only while a place is open, and opening one sets it
    // anew.
    m_boosterPlace = -1;
}

void PrepScreen::AssignBooster() {
    if (m_boosterPlace < 0) return;
    std::string& place = m_prep->boosters[std::size_t(m_boosterPlace)];
    // Adding with nothing chosen empties the place, and the booster that was in it is reported as
    // removed.
    if (m_booster.empty() && !place.empty())
        DragonMissionEvents::SendBoost("remove", m_prep->Mission().MissionId, place, 0, m_boosterPlace);
    place = m_booster;
    m_boosterPlace = -1;
    Render(true);
}

// What is missing is bought first; it stays the player's until a mission begins with it.
void PrepScreen::BT_OnAddBoosterClicked() {
    if (m_boosterPlace < 0) return;
    TellTap("booster_add");
    AudioManager::Play(SoundClipId::SFX_Zazo_ItemHitsShip);
    const DragonMissionBooster* booster = DragonMissionTables::Get().boosters.Find(m_booster);
    // Nothing chosen leads here as well, so the place is emptied. One that the player still has is
    // set without buying.
    if (!booster || BoostersLeft(m_booster) > 0) return AssignBooster();
    const MatchObjectDefinition* kind = MatchObjectDefinition::Find(booster->Prefab);
    const std::string name = (kind ? kind->Name() + " " : "") + Localization::Translate(booster->SizeLocKey);
    // May run much later, from the dialog, so it holds a Ref and checks that the screen still
    // exists. If the purchase fails, the place is left alone.
    const Action buy([screen = engine::Ref<PrepScreen>(this), booster] {
        if (!screen || !Manager::BuyBooster(booster->BoosterId)) return;
        // Has to precede AssignBooster, which sets the open place back to -1.
        DragonMissionEvents::SendBoost("buy", screen->m_prep->Mission().MissionId, booster->BoosterId,
                                       booster->GemCost, screen->m_boosterPlace);
        screen->AssignBooster();
    });
    // With no price there is nothing to confirm, so the purchase runs at once.
    if (booster->GemCost <= 0) return Run(buy);
    PopupManager::Show(ModalDialogDefinition::Presets::PurchaseConfirmation(
                           Localization::Translate("Script/Dialog_ConfirmPurchase_Header"),
                           engine::ReplaceAll(Localization::Translate(
                                                  "Dialogs/DragonMissions_MissionDetails_BuySuccessBooster"),
                                              "{Booster Name}", name),
                           CurrencyID::Premium, booster->GemCost, true, kind, false, buy),
                       PopupAdditionMode::STACK);
}

// Now and then an empty place reminds of itself, once all dragons are there.
void PrepScreen::Tick() {
    // Time is counted down in the last condition, so it stands still as long as an altar is empty.
    if (!m_prep || !BoosterPlaces || !m_prep->IsFull() || (m_nextWiggle -= engine::Time::Delta()) > 0) return;
    // Set before the further checks, so that if one of them fails, the next try comes after a new
    // wait and not in the next frame.
    m_nextWiggle = Globals::Random(5, 15);
    if (!Game::CanMakePurchase()) return;
    const auto empty = std::ranges::find(m_prep->boosters, "");
    if (empty == m_prep->boosters.end()) return;
    Tween::RotateBy(BoosterPlaces->Row(int(empty - m_prep->boosters.begin())), 8, 0.08f)
        .Loops(engine::TweenLoop::PingPong, 6);
}

// --- The bow and the start ---

void PrepScreen::Render(bool tween) {
    // An open booster place goes before an open altar.
    UIUtils::SafeSetState(DetailsPaneStateSwitch, m_boosterPlace >= 0          ? "BoosterSelect"
                                                  : m_prep->selectedPlace >= 0 ? "DragonSelect"
                                                                               : "MissionInfo");
    RenderAltars();
    RenderDragons();
    RenderBoosters();

    int power = m_prep->PowerWithPending();
    // Shows the power as if the booster looked at were already added: that of the one in the place
    // is taken off and the new one's put in. With 100 in all, 10 of it from the old one and 25
    // from the new, the bow shows 115.
    if (m_boosterPlace >= 0)
        power += Manager::GetBoosterPower(m_booster, m_prep->Mission(), m_prep->Level()) -
                 Manager::GetBoosterPower(m_prep->boosters[std::size_t(m_boosterPlace)], m_prep->Mission(),
                                          m_prep->Level());
    const bool isSupercharged = power >= Manager::GetSuperchargeMinDP(m_prep->Mission(), m_prep->Level());
    if (SuccessMeter) {
        SuccessMeter->SetProgress(m_prep->AssignedPower(), power, tween);
        // With all altars filled, a mission that can't start is one that lacks power; before that,
        // the missing dragons are named as the reason.
        const bool isTooWeak = m_prep->IsFull() && !m_prep->CanStart();
        SuccessMeter->SetFailure(!m_prep->IsFull() ? "AddDragons" : isTooWeak ? "NotEnoughPower" : "");
    }
    // The flag is set just when the first two conditions hold, so the celebration comes once, and
    // drawing without movement, as on opening, doesn't use it up.
    if (isSupercharged && tween && !std::exchange(m_hasCelebratedSupercharge, true)) {
        AudioManager::Play(SoundClipId::SFX_Zazo_TapCollectReward);
        if (SuccessMeter) {
            Tween::PunchScale(SuccessMeter->Owner(), Vec2{0.08f, 0.08f}, 0.5f);
            FloatingText::CreateOverUGUI(
                Localization::Translate("Dialogs/DragonMissions_MissionDetails_Supercharged"),
                "FloatingTextPro_ShoutYelloPurple", SuccessMeter->Owner(), {.rise = 50, .tilt = 6});
        }
    }
    if (MissionInfoCard) MissionInfoCard->SetSuperchargedState(isSupercharged);
    RenderStart();
    RenderFTUEState();
}

void PrepScreen::RenderStart() {
    const int gems = m_prep->GemCost();
    UIUtils::SafeSetInteractable(StartButton, m_prep->CanStart());
    UIUtils::SafeSetActive(StartGems.Get(), gems > 0);
    UIUtils::SafeSetText(StartGemsText, std::to_string(gems));
    // During the guide the altars have to be filled by hand, which is also what
    // BT_OnAutofillClicked demands.
    UIUtils::SafeSetInteractable(FillButton, m_ftueState == FTUEState::FTUEComplete && m_prep->CanAutofill());
}

void PrepScreen::BT_StartMission() {
    TellTap("start_mission");
    if (Currencies::GetCurrencyAmount(CurrencyID::DragonMission_Energy) < m_prep->Mission().EnergyCost)
        return Manager::OfferEnergy(); // the first mission comes without a choice
    // Energy and gems are checked before the manager is asked, and each failed check leaves the
    // screen and its choices as they are.
    if (!Currencies::EnsureGems(m_prep->GemCost())) return;
    const DragonMissionParams chosen = m_prep->Chosen();
    // The manager can still refuse; the event and the farewell follow only once the mission has
    // begun.
    if (!Manager::TryStartDragonMission(chosen)) return;
    AudioManager::Play(SoundClipId::SFX_Zazo_ItemHitsShip);
    DragonMissionEvents::SendMissionFunnel("start", chosen.MissionId, {.chosen = &chosen});
    StartRoutine(Leave());
}

// They are away already; here one sees them go, one after the other.
engine::Routine PrepScreen::Leave() {
    constexpr float k_apart = 0.08f, k_seconds = 0.4f, k_way = 1100;
    // From here on the mission runs, so neither a tap nor the back button may change anything
    // while the dragons fly off.
    Owner()->GetOrAdd<engine::CanvasGroup>()->interactable = false;
    Owner()->GetOrAdd<CloseWithBackButton>()->OnlySwallows = true;
    for (int i = 0; Altars && i < Altars->Count(); ++i)
        if (auto* dragon = Altars->RowAs<DragonMissionsDragonSlotView>(i)->Dragon.Get())
            Tween::Value(dragon->Owner(), 0, 1, k_seconds,
                         [rect = engine::RectTransform::Of(dragon->Owner())](float way) {
                             rect->SetAnchoredPosition({-k_way * way, 260 * way});
                         })
                .After(k_apart * float(i))
                .With(engine::Ease::InCubic);
    // Long enough for the last one: of five, he starts after 0.32 seconds and is gone at 0.72,
    // while the wait lasts 0.8. Closing earlier would cut the flights short.
    co_await engine::Seconds{k_seconds + k_apart * float(m_prep->Places())};
    Close();
}

// --- The first time ---

static std::string NameOfStep(int step) {
    // The names stand in the order of the steps in FTUEState, whose numbers are used as the index,
    // so a step put in between needs its name at the same position.
    constexpr const char* k_names[]{"dialog",        "tap_altar",  "choose_dragon",
                                    "success_meter", "add_dragon", "fill_slots"};
    return step < int(std::size(k_names)) ? k_names[step] : "";
}

// Moves on by one step, and only from the one that is named. Handlers can therefore call it on
// each tap: for a step that has passed or hasn't come yet, nothing happens.
void PrepScreen::AdvanceFTUEState(FTUEState from) {
    if (m_ftueState != from || from == FTUEState::FTUEComplete) return;
    DragonMissionEvents::SendFtue(NameOfStep(int(from)), "success");
    m_ftueState = FTUEState(int(from) + 1);
    DragonMissionEvents::SendFtue(NameOfStep(int(m_ftueState)), "start");
    if (m_ftueState == FTUEState::SuccessMeter)
        TomeTipManager::ShowDragonMissionsTomeTip(GameTipTypeID::Tip_DragonMissions_MissionPrep_SuccessMeter);
    // If the mission can start already, there is nothing left to fill, so this step is passed at
    // once. The inner call draws the arrows, hence the return.
    if (m_ftueState == FTUEState::FillSlots && m_prep->CanStart())
        return AdvanceFTUEState(FTUEState::FillSlots);
    RenderFTUEState();
}

void PrepScreen::OnTomeTipFinishedShowing(const SystemEvent&) {
    // The event isn't asked which tip has ended; the current step tells. Outside the two steps
    // with a tip, the call does nothing.
    AdvanceFTUEState(m_ftueState == FTUEState::Intro ? FTUEState::Intro : FTUEState::SuccessMeter);
}

// An arrow shows where to tap next.
void PrepScreen::RenderFTUEState() {
    // The three arrows belong to different steps, so one at most is on show. Of the altars, the
    // first alone gets one.
    for (int i = 0; Altars && i < Altars->Count(); ++i)
        UIUtils::SafeSetActive(Altars->RowAs<DragonMissionsDragonSlotView>(i)->TapArrow.Get(),
                               i == 0 && m_ftueState == FTUEState::TapSlot);
    UIUtils::SafeSetActive(AddArrow.Get(), m_ftueState == FTUEState::AddDragon);
    UIUtils::SafeSetActive(StartArrow.Get(), m_ftueState == FTUEState::StartMission);
}

} // namespace game
