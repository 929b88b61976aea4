/*
 * Shows the victory chests in three places: a button on the screen, the room with an item for each
 * slot, and the question before a purchase with a single item. An item remembers its slot and asks
 * VictoryChestManager for the rest whenever it draws. Presses go to the manager, whose
 * UpdatedChests makes an enabled room set its items again and the screen's frame refresh. Between
 * the news, Tick looks twice a second for what changes with time alone.
 */
#include "features/chests/VictoryChestRoom.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/TimeFormatUtils.h"
#include "data/time/Timer.h"
#include "engine/anim/StateSwitch.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/ListView.h"
#include "engine/ui/widgets/Slider.h"
#include "features/ads/W2EManager.h"
#include "game/Game.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/LevelLootWorldButton.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"
#include "ui/hud/HudFrame.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/Component_UGUI_LootInfoButton.h"

namespace game {

REGISTER_COMPONENT(Component_UGUI_VictoryChestRoom_ChestItem)
REGISTER_COMPONENT(Component_UGUI_ModalVictoryChestRoom)
REGISTER_COMPONENT(Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem)

using VictoryChests = VictoryChestManager;

// --- The button on the screen ---

static HudBadge BadgeOfChestRoom() {
    // A ready chest goes before one that could be started, so both marks are never shown together.
    if (VictoryChests::CountOf(VictoryChestState::Ready) > 0) return {.isReady = true};
    const bool canStart =
        VictoryChests::CanStartUnlocking() && VictoryChests::CountOf(VictoryChestState::Locked) > 0;
    return {.isNew = canStart};
}
static HudCaption CaptionOfChestRoom() {
    if (VictoryChests::CountOf(VictoryChestState::Ready) > 0)
        return {Localization::Translate("Script/Victory_Chest_Misc_5"), true};
    const int slot = VictoryChests::GetChestCurrentlyUnlocking();
    // The running time takes the place of the count; "2 / 3" is seen only when no chest is ready
    // or unlocking.
    if (slot >= 0) return {TimeFormatUtils::AsTimeRemaining(VictoryChests::GetTimeLeft(slot))};
    return {std::to_string(VictoryChests::NumberOfOccupiedSlots()) + " / " +
            std::to_string(VictoryChests::SlotCount)};
}
static HudButton ChestRoomButton(int order, UIPanelManager::State place) {
    return HudButton({.look = "hud/VictoryChests",
                      .group = HudGroup::Main,
                      .order = order,
                      .places = {place},
                      .applies = LevelDataManager::UnlockedRewardsYet,
                      .badge = BadgeOfChestRoom,
                      .caption = CaptionOfChestRoom,
                      .clicked = Component_UGUI_ModalVictoryChestRoom::Open});
}
static const HudButton s_chestRoomButtons[]{ChestRoomButton(4, HudButtonInfo::InHomeCampLevel),
                                            ChestRoomButton(2, HudButtonInfo::InWorldMap)};
// Subscribes at start-up; the comma yields true only so that there is a value to initialise the
// variable with.
static const bool s_chestRoomNews = (VictoryChests::UpdatedChests += HudFrame::Refresh, true);

// --- One chest ---

static const char* LookOf(int slot) {
    // A locked chest has two looks, depending on the other slots: once one chest starts, the rest
    // turn to "CannotUnlock". So a change in one slot means drawing all of them.
    switch (VictoryChests::GetState(slot)) {
    case VictoryChestState::Locked:
        return VictoryChests::CanStartUnlocking() ? "StartUnlock" : "CannotUnlock";
    case VictoryChestState::Unlocking:
        return "OpenNow";
    case VictoryChestState::Ready:
        return "Ready";
    default:
        return "Empty";
    }
}

void Component_UGUI_VictoryChestRoom_ChestItem::SetChest(int slot) {
    m_slot = slot;
    // BuyPressed ignores presses while this guard is on, and it begins again each time the item is
    // set.
    m_guard.Begin();
    UIUtils::SafeSetState(Look, LookOf(slot));
    const MatchObjectDefinition* kind = VictoryChests::GetKind(slot);
    // An empty slot ends here, as everything below needs a kind.
    if (!kind) return ShowFinds();
    if (Icon) Icon->CreateLayeredObject(kind->PrefabName);
    UIUtils::SafeSetText(NameLabel, kind->Name());
    if (Odds) Odds->Explain(LootInfo::Of(*kind));
    if (BuyButton) BuyButton->SetText(Localization::Translate("Chests/Open"));
    UIUtils::SafeSetText(PriceLabel, std::to_string(kind->OnTapGemCost()));
    const engine::TimeSpan saved = VictoryChests::GetTimeSavedByVideo(slot);
    // Has to be asked before the button is switched below: it tells of the video only when the
    // button goes from hidden to shown, not each time the item is set again.
    const bool isVideoNew = VideoButton && !VideoButton->IsActive() && saved > engine::TimeSpan();
    if (isVideoNew) W2EManager::Instance().OnFeatureVisible(W2EFeature::ChestRoom);
    UIUtils::SafeSetActive(VideoButton.Get(), saved > engine::TimeSpan());
    UIUtils::SafeSetText(VideoLabel, "−" + Timer::GetDisplayString(saved, saved.TotalHours() < 1 ? 1 : 2));
    ShowTime();
}

// An empty slot shows what the chest named here can hold. The shorter of the two lists sets the
// limit; pictures beyond the loot stay as they are.
void Component_UGUI_VictoryChestRoom_ChestItem::ShowFinds() {
    const MatchObjectDefinition* first = MatchObjectDefinition::Find("VictoryChest_T1");
    if (!first) return;
    const LootInfo loot = LootInfo::Of(*first);
    for (std::size_t i = 0; i < std::min(Finds.size(), loot.Items.size()); ++i)
        if (Finds[i]) Finds[i]->CreateLayeredObject(loot.Items[i].Reward->PrefabName);
}

void Component_UGUI_VictoryChestRoom_ChestItem::ShowTime() {
    const bool isReady = VictoryChests::GetState(m_slot) == VictoryChestState::Ready;
    const bool hasBegun = VictoryChests::GetState(m_slot) != VictoryChestState::Locked;
    const engine::TimeSpan left = VictoryChests::GetTimeLeft(m_slot);
    const std::string time = hasBegun ? VictoryChests::FormatTimeSpanWithUnits(left)
                                      : Timer::GetDisplayString(float(left.TotalSeconds()), false, 2, true);
    UIUtils::SafeSetText(TimeLabel, isReady ? Localization::Translate("Script/Victory_Chest_Misc_5") : time);
    // A locked chest shows an empty bar by this check, not by the fraction, which would be 1 for a
    // kind that needs no time.
    UIUtils::SafeSetSlider(TimeBar, hasBegun ? VictoryChests::GetFractionOfTimePassed(m_slot) : 0);
}
void Component_UGUI_VictoryChestRoom_ChestItem::Tick() {
    if (engine::Time::RealNow() < m_nextUpdate) return;
    m_nextUpdate = engine::Time::RealNow() + 0.5;
    const bool hasVideo = VictoryChests::GetTimeSavedByVideo(m_slot) > engine::TimeSpan();
    // A new look or a change in the video's offer sets the whole item again, which writes the time
    // too. Otherwise only a running chest needs its time renewed.
    if ((Look && Look->State() != LookOf(m_slot)) || (VideoButton && VideoButton->IsActive() != hasVideo))
        return SetChest(m_slot);
    if (VictoryChests::GetState(m_slot) == VictoryChestState::Unlocking) ShowTime();
}

void Component_UGUI_VictoryChestRoom_ChestItem::StartPressed() {
    if (VictoryChests::StartUnlocking(m_slot)) AudioManager::Play(SoundClipId::SFX_VictoryChest_TapUnlock);
}
void Component_UGUI_VictoryChestRoom_ChestItem::ShowWhereItGoes(const MatchObjectDefinition* chest) const {
    // Only in a level is the way to the camp shown; it starts from the chest's picture.
    if (chest && Icon && Game::InWorld()) ShowWayToCamp(chest->PrefabName, Icon->Owner()->Position());
}
void Component_UGUI_VictoryChestRoom_ChestItem::CollectPressed() {
    // Read before collecting, because the slot has no kind afterwards.
    const MatchObjectDefinition* chest = VictoryChests::GetKind(m_slot);
    if (VictoryChests::CollectChest(m_slot)) {
        AudioManager::Play(SoundClipId::SFX_VictoryChest_TapCollect);
        ShowWhereItGoes(chest);
    }
    if (auto* popup = Owner()->GetInParents<IModalDialog>())
        popup->Hide(); // the chest is on its way to the board
}
void Component_UGUI_VictoryChestRoom_ChestItem::VideoPressed() {
    VictoryChests::WatchVideo(m_slot);
}
void Component_UGUI_VictoryChestRoom_ChestItem::BuyPressed() {
    if (m_guard.IsOn()) return;
    // The time may have run out while the item still offered the purchase; the chest is then
    // collected without paying.
    if (VictoryChests::GetState(m_slot) == VictoryChestState::Ready) return CollectPressed();
    // An item that asks only opens the question and buys nothing; the purchase is made by one that
    // has this switched off.
    if (asksBeforeItBuys)
        return PopupManager::Show(std::make_shared<PurchaseConfirmationDefinition>(m_slot),
                                  PopupAdditionMode::STACK);
    if (auto* popup = Owner()->GetInParents<IModalDialog>()) popup->Hide();
    // As in CollectPressed, the kind must be read while the slot still holds it.
    const MatchObjectDefinition* chest = VictoryChests::GetKind(m_slot);
    if (!VictoryChests::BuyChest(m_slot)) return Currencies::ShowNotEnoughPremiumCurrency();
    AudioManager::Play(SoundClipId::SFX_VictoryChest_UnlockNow);
    ShowWhereItGoes(chest);
}

// --- The room ---

void Component_UGUI_ModalVictoryChestRoom::Open() {
    VGAnalyticsHelper::SendUIEvent_Revised("VictoryChest");
    PopupManager::Show("ModalDialog_VictoryChestRoom_UGUI", PopupAdditionMode::STACK);
}
void Component_UGUI_ModalVictoryChestRoom::InitFromDefinition(const ModalDialogDefinitionPtr& definition) {
    UGUI_UpgradedModalDialog::InitFromDefinition(definition);
    RefreshChests();
}
// Runs when the room is set up and again with each news, so it must work on items that are already
// filled.
void Component_UGUI_ModalVictoryChestRoom::RefreshChests() {
    if (!chestItems) return;
    chestItems->SetCount(VictoryChests::SlotCount);
    for (int slot = 0; slot < VictoryChests::SlotCount; ++slot)
        chestItems->RowAs<Component_UGUI_VictoryChestRoom_ChestItem>(slot)->SetChest(slot);
}
// Must be matched by the removal in OnDisabled, or the news would still call a room that is no
// longer shown.
void Component_UGUI_ModalVictoryChestRoom::OnEnabled() {
    VictoryChests::UpdatedChests += {this, &Component_UGUI_ModalVictoryChestRoom::RefreshChests};
}
void Component_UGUI_ModalVictoryChestRoom::OnDisabled() {
    VictoryChests::UpdatedChests -= {this, &Component_UGUI_ModalVictoryChestRoom::RefreshChests};
}

void Component_NGUI_ModalVictoryChest_PurchaseConfirmationItem::Fill(
    const PurchaseConfirmationDefinition& definition) {
    // The question makes no sense for a slot without a chest, so the popup refuses before the item
    // is set.
    if (VictoryChests::GetState(definition.ChestId) == VictoryChestState::Empty) return Refuse();
    if (Chest) Chest->SetChest(definition.ChestId);
}

} // namespace game
