/*
 * Fills three popups of the dragon house: the mood a room asks for, the bar of gifts that mood
 * earns for the camp, and the list of gifts being sent. Each one reads its numbers once, when it
 * is initialised, from its definition or from DragonHouseManager and HouseGifts. The gift bar
 * leads on to the claim popup, whose definition gathers the unclaimed gifts as it is made. Opening
 * the claim popup is what claims them; its send button just closes it.
 */
#include "features/dragon_house/HouseMoodPopups.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/objects/BoardHooks.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "features/dragon_house/HouseGifts.h"
#include "framework/services/VGServices.h"
#include "levels/goals/Goal.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using engine::Tween;

REGISTER_COMPONENT(Component_UGUI_ModalDragonHouse_MoodPoints)
REGISTER_COMPONENT(Component_UGUI_ModalCampConnectionRewards)
REGISTER_COMPONENT(Component_UGUI_ModalCampConnectionRewardsClaim)

// --- The next room ---

static const bool s_explainsRooms = (
    BoardHooks::ExplainsFog =
        [](const Goal& goal) {
            // False tells the caller that nothing was shown for this goal.
            if (goal.GoalType != GameActionTypeID::MoodPoints) return false;
            PopupManager::Show(std::make_shared<Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition>(
                                   goal.TimesToComplete, DragonHouseManager::ActiveMoodPoints()),
                               PopupAdditionMode::STACK);
            return true;
        },
    true);

// A definition of another type casts to null: the bar is hidden, the sound still plays, and the
// text stays as it was.
void Component_UGUI_ModalDragonHouse_MoodPoints::InitFromDefinition(
    const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const auto* room =
        dynamic_cast<Component_UGUI_ModalDragonHouse_MoodPoints_ModalDefinition*>(definition.get());
    UIUtils::SafeSetActive(Bar, room != nullptr);
    AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
    if (!room) return;
    // Both sides become floats first, since whole numbers would divide to 0 until the target is
    // met: 30 of 120 fills 0.25. A target of 0 is divided as 1.
    UIUtils::SafeSetSlider(Bar, float(room->moodPointCur) / float(std::max(room->moodPointsTarget, 1)));
    UIUtils::SafeSetText(_moodPoints,
                         std::to_string(room->moodPointCur) + "/" + std::to_string(room->moodPointsTarget));
}

// --- The gifts ---

static constexpr float k_giftWidth = 264;
// Remembers whether the explanation is unfolded. Without a stored value it reads as true, so a new
// player sees it.
static constexpr const char* k_explainsGifts = "DH_RewardsTextBox";

// Sets each part on or off outright, so the cell comes out right whatever it showed before. A gift
// counts as reached at exactly its mood points, measured by the highest mood and not the active
// one.
static void ShowGift(engine::Object& cell, const DragonHouseCCRewardsEntryR0& gift) {
    const bool isReached = DragonHouseManager::MaximumMoodPoints() >= gift.Moodpoints;
    const bool isClaimed = HouseGifts::HasClaimedCCReward(gift);
    const auto show = [&](const char* part, bool on) { UIUtils::SafeSetActive(cell.Find(part), on); };
    show("Cell/Claim", isReached && !isClaimed);
    show("Cell/Claim/Plate", false);
    show("Cell/Taken", isClaimed);
    show("Cell/Lock", !isReached);
    if (auto* icon = cell.GetInChildren<Component_UGUI_DrawnObjectIcon>(true)) {
        icon->CreateLayeredObject(gift.PrefabName, true);
        icon->SetAlpha(isClaimed ? 0.6f : 1);
    }
    // A single gift gets no number: 1 gives an empty text, 5 gives "x5".
    UIUtils::SafeSetText(cell.Find("Cell/Count")->Get<engine::Label>(),
                         gift.Amount > 1 ? "x" + std::to_string(gift.Amount) : "");
    UIUtils::SafeSetText(cell.Find("Mood/Text")->Get<engine::Label>(), Localization::Number(gift.Moodpoints));
}

void Component_UGUI_ModalCampConnectionRewards::InitFromDefinition(
    const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const HouseGifts::Gifts all = HouseGifts::GetAllCCRewards();
    const int reached = int(HouseGifts::GetAllCCRewardsForMP(DragonHouseManager::MaximumMoodPoints()).size());
    const bool isMaxedOut = reached == int(all.size());
    // Shows the reached gifts and the next one, at least three, but no more than there are. With
    // 10 gifts, 4 reached show 5, none reached show 3, and all reached show 10.
    const int shown = std::min(std::max(3, reached + 1), int(all.size()));
    if (Gifts) Gifts->SetCount(shown);
    for (int i = 0; Gifts && i < shown; ++i) ShowGift(*Gifts->Row(i), all[std::size_t(i)]);
    constexpr float k_lockWidth = 130;
    // The lock stands behind the last cell. Five cells make 5 * 264 + 130 = 1450.
    const float length = k_giftWidth * float(shown) + k_lockWidth;
    if (scrollViewContent) scrollViewContent->SetWidth(length);
    // Four reached gifts fill 4 * 264 = 1056; with all of them the bar runs on under the lock.
    // This counts on the reached gifts being the first in the list.
    if (progressBarFill) progressBarFill->SetWidth(isMaxedOut ? length : k_giftWidth * float(reached));
    UIUtils::SafeSetActive(lockShine.Get(), isMaxedOut);
    UIUtils::SafeSetInteractable(claimButton, !HouseGifts::GetUnclaimedCCRewards().empty());
    UIUtils::SafeSetText(Words, Localization::Translate(isMaxedOut ? "House/Gifts_All" : "House/Gifts_How"));
    UIUtils::SafeSetActive(dustBunnyTextBox.Get(), VGServices::GetDB()->GetBool(k_explainsGifts, true));
}

// It looks at what comes next, and the lock at the end would like to open.
void Component_UGUI_ModalCampConnectionRewards::OnEnabled() {
    UGUI_UpgradedModalDialog::OnEnabled();
    StartRoutine(TugAtLock());
}
// Glides to the far end once two gifts or more are reached, then shakes the lock after each pause
// of 2 to 5 seconds. When all gifts are reached the shine is on, so the loop ends and the lock
// keeps still.
engine::Routine Component_UGUI_ModalCampConnectionRewards::TugAtLock() {
    co_await engine::NextFrame{};
    const auto reached = HouseGifts::GetAllCCRewardsForMP(DragonHouseManager::MaximumMoodPoints()).size();
    if (scrollRect && reached > 1) scrollRect->GlideTo({1, 0}, 0.6f);
    while (lockImage && !(lockShine && lockShine->IsActive())) {
        co_await engine::Seconds{Globals::Random(2, 5)};
        Tween::ShakePosition(lockImage, {8, 3}, 0.5f);
    }
}

// Stores the new state under the key that InitFromDefinition reads, so the next opening finds the
// box as the player left it.
void Component_UGUI_ModalCampConnectionRewards::ToggleDustWindow() {
    const bool isShown = dustBunnyTextBox && !dustBunnyTextBox->IsActive();
    UIUtils::SafeSetActive(dustBunnyTextBox.Get(), isShown);
    VGServices::GetDB()->SetBool(k_explainsGifts, isShown);
}
void Component_UGUI_ModalCampConnectionRewards::Onclick_OpenRewardsClaimWindow() {
    Hide();
    // The definition collects the unclaimed gifts right here, so anything that changes them must
    // come before.
    PopupManager::Show(std::make_shared<CampConnectionRewardsClaimDefinition>(), PopupAdditionMode::STACK);
}
void Component_UGUI_ModalCampConnectionRewards::OnClick_CloseRewardsClaimWindow() {
    VGAnalyticsHelper::SendUIEvent_Revised("close_mood_point_gauge");
    Hide();
}

// --- Sending them ---

void Component_UGUI_ModalCampConnectionRewardsClaim::InitFromDefinition(
    const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    const auto* sent = dynamic_cast<CampConnectionRewardsClaimDefinition*>(definition.get());
    // Taken from the definition and not asked for anew: when the popup comes back, these gifts are
    // claimed and a new list would lack them.
    const HouseGifts::Gifts gifts = sent ? sent->gifts : HouseGifts::Gifts();
    if (_scrollViewGrid) _scrollViewGrid->SetCount(int(gifts.size()));
    for (std::size_t i = 0; i < gifts.size(); ++i) {
        // The check keeps a second opening from sending a gift twice. Claiming comes before the
        // look at the grid, so the gifts go out even when there is nothing to draw them in.
        if (!HouseGifts::HasClaimedCCReward(gifts[i])) HouseGifts::Claim(gifts[i]);
        if (!_scrollViewGrid) continue;
        const engine::Object* cell = _scrollViewGrid->Row(int(i));
        const MatchObjectDefinition* kind = MatchObjectDefinition::Find(gifts[i].PrefabName);
        if (auto* icon = cell->GetInChildren<Component_UGUI_DrawnObjectIcon>(true))
            icon->CreateLayeredObject(gifts[i].PrefabName);
        const std::string count = gifts[i].Amount > 1 ? std::to_string(gifts[i].Amount) + " x " : "";
        // Three of a kind read "3 x " and the name, one reads just the name, and an unknown kind
        // leaves the text empty.
        UIUtils::SafeSetText(cell->GetInChildren<engine::Label>(true), kind ? count + kind->Name() : "");
    }
    AudioManager::Play(SoundClipId::SFX_LevelComplete_1);
}

static constexpr int k_giftsInView = 3;

// The position runs from 0 to 1. The margin of 0.01 hides an arrow when the view has all but
// arrived at that end.
void Component_UGUI_ModalCampConnectionRewardsClaim::Tick() {
    const bool scrolls = _scrollViewGrid && _scrollViewGrid->Count() > k_giftsInView;
    const float place = scrolls && _scrollRect ? _scrollRect->Position().x : 0;
    UIUtils::SafeSetActive(_leftArrow.Get(), scrolls && place > 0.01f);
    UIUtils::SafeSetActive(_rightArrow.Get(), scrolls && place < 0.99f);
}
// By one gift.
void Component_UGUI_ModalCampConnectionRewardsClaim::Page(int way) {
    if (!_scrollRect || !_scrollViewGrid) return;
    // The view can rest at one place more than there are steps: 5 gifts give 2 steps. Tick hides
    // the arrows at three gifts or fewer, where no step would be left to divide by.
    const float steps = float(_scrollViewGrid->Count() - k_giftsInView);
    // Rounding snaps a half-dragged view to the nearest gift first. With 2 steps, 0.45 becomes
    // step 1, and one to the right is 2 / 2 = 1, the end.
    const float next = std::round(_scrollRect->Position().x * steps) + float(way);
    _scrollRect->GlideTo({std::clamp(next / steps, 0.f, 1.f), 0}, 0.25f);
}

} // namespace game
