/*
 * Fills the season's main window from its config and the saved progress, and keeps it up to date
 * while it is open. Fill refuses when no season runs; otherwise it draws the header, track, beacon
 * side and running quest in turn, and ShowTrack has to make the rows before CelebrateNewQuest and
 * the scrolling can use them. Tick then notes the scroll place in the definition, and once a
 * second it closes the window after the season or redraws the quest panel when another quest has
 * become active. The click handlers report to analytics and then open another popup, hide this
 * one, or both.
 */
#include "features/season_pass/views/ModalRoyalPass.h"

#include "analytics/VGAnalyticsHelper.h"
#include "data/time/VGDate.h"
#include "engine/base/Time.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Layout.h"
#include "engine/ui/RectTransform.h"
#include "features/beacons/BeaconDialogs.h"
#include "features/beacons/Modal_BeaconUpgrade.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/RoyalPassProgressManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "features/season_pass/SeasonUIHelper.h"
#include "features/season_pass/views/RoyalPassQuest.h"
#include "features/season_pass/views/SeasonQuestPopup.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/PopupManager.h"
#include "ui/tooltips/TooltipManager.h"
#include "ui/widgets/TimeLeft.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(ModalRoyalPass)

using Config = RoyalPassConfigManager;
using Progress = RoyalPassProgressManager;

// Gives a function and not a number, so that the countdown can read the server's clock anew at
// each call. The date is captured by value, because the function outlives this call.
static std::function<double()> SecondsUntil(engine::DateTime date) {
    return [date] { return (date - VGDate::ServerUtcNow()).TotalSeconds(); };
}
static void ReplaceArt(engine::Object* place, const std::string& art) {
    if (!place) return;
    // The old art goes even if the new template doesn't exist; the place is empty then.
    place->DestroyChildren();
    if (engine::Template::Exists(art)) engine::Template::Create(art, place);
}

void ModalRoyalPass::Fill(const ModalRoyalPassDefinition& definition) {
    const RoyalPassExperimentData* season = Config::Data();
    // Checked first, so a refused window neither plays its sound nor touches its widgets.
    if (!season || !RoyalPassManager::IsSeasonRunning()) return Refuse();
    AudioManager::Play(SoundClipId::SFX_OpenTomeTip);
    ShowHeader(season->Config);
    ShowTrack(season->Quests);
    ShowBeacon(season->Config);
    ShowQuest();
    CelebrateNewQuest();
    if (!QuestView || !QuestView->content || !Quests) return;
    // Tick has written this place if the same definition was shown before. A new definition has
    // none, and the view is centered on a quest instead.
    if (definition.TrackPlace) return QuestView->content->SetAnchoredPosition(*definition.TrackPlace);
    const int waiting = Progress::GetFirstClaimableQuestId();
    // Ids count from 1 and rows from 0. If quest 4 waits to be claimed, row 3 is its own; if
    // nothing waits and quest 4 was the last completed, row 4 is quest 5, the next one.
    const int row = waiting > 0 ? waiting - 1 : Progress::GetLastCompletedQuestId();
    engine::Layout::Update(*QuestView->Owner()); // until then all rows stand at the start
    // After the last of 30 quests the row would be 30, so it is held at 29.
    QuestView->CenterOn(*engine::RectTransform::Of(Quests->Row(std::clamp(row, 0, Quests->Count() - 1))));
}

void ModalRoyalPass::ShowHeader(const RoyalPassConfig& season) {
    ReplaceArt(Art, season.MainBackgroundImage);
    UIUtils::SafeSetText(SeasonName, season.LocalizedName());
    if (SeasonEnd) SeasonEnd->Show(SecondsUntil(engine::DateTime::FromUnixSeconds(season.End)), true);
    const bool hasGoldPass = Progress::HasGoldPass();
    UIUtils::SafeSetState(GoldPass, hasGoldPass ? "Owned" : "Buy");
    const auto show = [](engine::Label* label, SeasonQuestRewardType boost) {
        constexpr engine::Color k_gold{1, 0.84f, 0.37f, 1}, k_pale{1, 1, 1, 1};
        // A multiplier of 0 counts as inactive: the label gets a word in place of a figure, and
        // the pale color.
        const bool isOn = RoyalPassManager::GetBoostMultiplier(boost) > 0;
        UIUtils::SafeSetText(label, isOn ? SeasonUIHelper::FormatBoost(boost)
                                         : Localization::Translate("Script/Season_UI_Boostinactive"));
        UIUtils::SafeSetColor(label, isOn ? k_gold : k_pale);
    };
    show(SpeedBoost, SeasonQuestRewardType::SpeedBoost);
    show(EnergyBoost, SeasonQuestRewardType::EnergyBoost);
    show(StorageBoost, SeasonQuestRewardType::StorageBoost);
}

// A row begins at the marker before its quest; its own marker stands in the middle of its rewards.
void ModalRoyalPass::ShowTrack(const SeasonQuests& season) {
    // k_left is where marker 0 stands, k_spacing the way from one marker to the next, k_right the
    // room behind the last. Ten quests give a length of 90 + 1320 = 1410 and a content of 1490.
    constexpr float k_left = 90, k_spacing = 132, k_right = 80;
    if (!Quests || !QuestView || !QuestView->content) return;
    const int quests = int(season.size());
    const float length = k_left + k_spacing * float(quests);
    QuestView->content->SetWidth(length + k_right);
    Quests->SetCount(quests);
    for (int i = 0; i < quests; ++i) {
        Quests->Row(i)->SetName("Quest" + std::to_string(i + 1));
        Quests->RowAs<RoyalPassQuest>(i)->SetQuestData(season[std::size_t(i)]);
    }
    // The rows above are filled even if the layout has no track or markers.
    if (!Track || !Markers) return;
    UIUtils::SafeSetActive(Track, true);
    engine::RectTransform::Of(Track->Owner())->SetWidth(length);
    constexpr float k_justBeyond = 2; // so that the last one counts as reached
    // With 2 of 10 quests completed this is (90 + 264 + 2) / 1410, about 0.25, just past marker 2
    // at 354.
    Track->SetValue((k_left + k_spacing * float(Progress::GetLastCompletedQuestId()) + k_justBeyond) /
                    length);
    // The markers are made anew each time, so those of an earlier filling have to go first.
    Markers->DestroyChildren();
    // One more than there are quests: marker 0 is the start, and marker 3 stands at 90 + 396 =
    // 486.
    for (int i = 0; i <= quests; ++i) {
        engine::Object* marker = engine::Template::Create("widgets/TrackMarker", Markers);
        engine::RectTransform::Of(marker)->SetAnchoredPosition({k_left + k_spacing * float(i), 0});
        UIUtils::SafeSetText(marker->GetInChildren<engine::Label>(true), std::to_string(i));
    }
}

void ModalRoyalPass::ShowBeacon(const RoyalPassConfig& season) {
    const bool hasBeacon = SeasonBeaconManager::IsPlayerInTest();
    UIUtils::SafeSetState(Side, hasBeacon ? "Beacon" : "Teaser");
    // Without the beacon the side shows the season's small picture, and the beacon's widgets are
    // left as they are.
    if (!hasBeacon) return ReplaceArt(Teaser, season.SmallImage);
    UIUtils::SafeSetSprite(BeaconPicture,
                           engine::SpriteLibrary::Get(
                               BeaconSprite(FeatureBeaconType::Season, SeasonBeaconManager::BeaconLevel())));
    UIUtils::SafeSetText(BeaconWords, Localization::Translate(SeasonBeaconManager::IsMaxLevelReached()
                                                                  ? "Dialogs/SB_Mission_Subtitle_Max"
                                                                  : "Dialogs/SB_Mission_Subtitle"));
    if (BeaconBadge)
        BeaconBadge->SetText(
            SeasonBeaconManager::IsReadyToUpgrade() || SeasonBeaconManager::IsMissionRewardClaimable() ? "!"
                                                                                                       : "");
}

void ModalRoyalPass::ShowQuest() {
    const SeasonQuestData* quest = Progress::GetActiveQuest();
    // 0 means that no quest runs. Tick compares this with the active quest to see whether the
    // panel is out of date.
    m_shownQuest = quest ? quest->Id : 0;
    UIUtils::SafeSetState(QuestState, quest                                    ? "Runs"
                                      : Progress::Saved.m_didCompleteAllQuests ? "Finished"
                                                                               : "Waits");
    if (!quest) {
        if (NextQuest) NextQuest->Show(SecondsUntil(Progress::GetNextQuestUnlockDate()), false);
        // The widgets of a running quest keep what they had; QuestState has been switched away
        // from "Runs".
        return;
    }
    // The saved progress may go beyond the target: 12 of 10 is shown as "10 / 10".
    const int done = std::min(Progress::Saved.m_activeQuestProgress, quest->Target);
    UIUtils::SafeSetSprite(QuestIcon, engine::SpriteLibrary::Get(SeasonUIHelper::IconOf(*quest)));
    UIUtils::SafeSetText(QuestWords, quest->Words());
    UIUtils::SafeSetText(QuestProgress, std::to_string(done) + " / " + std::to_string(quest->Target));
    UIUtils::SafeSetSlider(QuestBar, Progress::GetActiveQuestProgressPercentage());
    // Finishing at once is offered to owners of the gold pass.
    UIUtils::SafeSetActive(FinishNow.Get(), Progress::HasGoldPass());
    UIUtils::SafeSetText(FinishPrice, std::to_string(RoyalPassManager::GetActiveQuestFastFinishCost()));
}

// Once for each quest that was finished since the window was last open.
void ModalRoyalPass::CelebrateNewQuest() {
    // Shared by all windows and kept until the program ends. After a restart it is 0 again, so the
    // last quest can be celebrated once more if its reward is still unclaimed.
    static int s_celebrated = 0;
    const int done = Progress::GetLastCompletedQuestId();
    const bool isShown = Quests && done > 0 && done <= Quests->Count(); // a season may have got fewer
    // The order matters: a quest without a row is not noted down, while one with a row is, even if
    // CanClaim then says no. If two quests were finished in the meantime, the later one gets the
    // effect.
    if (!isShown || std::exchange(s_celebrated, done) == done || !Progress::CanClaim(done, false)) return;
    engine::Template::Create("ClaimableStateChange_VFX", Quests->Row(done - 1));
}

void ModalRoyalPass::Tick() {
    if (!IsShowing()) return;
    // Done on each Tick and not once a second, so that the place is current whenever the window
    // goes. The cast relies on the window having been opened with its own definition type.
    if (QuestView && QuestView->content)
        static_cast<ModalRoyalPassDefinition&>(*m_definition).TrackPlace =
            QuestView->content->AnchoredPosition();
    if (engine::Time::RealNow() < m_nextCheck) return;
    m_nextCheck = engine::Time::RealNow() + 1;
    if (!RoyalPassManager::IsSeasonRunning()) return Hide();
    const SeasonQuestData* quest = Progress::GetActiveQuest();
    // Compares ids, so the panel is redrawn when a quest begins, ends or gives way to another, and
    // not when the progress of the same quest grows.
    if (m_shownQuest != (quest ? quest->Id : 0)) ShowQuest();
}

void ModalRoyalPass::OnActivateClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonPass", "Activate");
    AudioManager::Play(SoundClipId::SFX_TapPurpleStar1);
    // Stacked, so this window comes back afterwards, at the place that Tick has noted.
    PopupManager::Show("ModalSeasonPurchase", PopupAdditionMode::STACK);
}
void ModalRoyalPass::OnBeaconClicked() {
    VGAnalyticsHelper::SendUIEvent_Revised("go_to_beacon", "season_tracker");
    // Hidden first, as the player leaves the season for the beacon's window.
    Hide();
    Modal_BeaconUpgrade::Show(FeatureBeaconType::Season);
}
void ModalRoyalPass::OnQuestInfoClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonPass", "QuestInfo");
    PopupManager::Show(std::make_shared<SeasonQuestDefinition>(false), PopupAdditionMode::STACK);
}
void ModalRoyalPass::OnFinishNowClicked() {
    VGAnalyticsHelper::SendUIEvent("SeasonPass", "FinishNow");
    // The same popup as for the quest's info, but with its flag set.
    PopupManager::Show(std::make_shared<SeasonQuestDefinition>(true), PopupAdditionMode::STACK);
}
void ModalRoyalPass::OnCloseClicked() {
    // Belongs to the close button: when Tick hides the window at the season's end, this step is
    // not sent.
    SeasonEvents::SendFunnel("confirm_cancel");
    VGAnalyticsHelper::SendUIEvent("SeasonPass", "Close");
    Hide();
}

void ModalRoyalPass::ShowToolTip(SeasonQuestRewardType boost, engine::Label* label) {
    // Energy goes by the name of "Compass" in these events, and what is neither speed nor energy
    // counts as storage.
    VGAnalyticsHelper::SendUIEvent(
        "SeasonPass", boost == SeasonQuestRewardType::SpeedBoost    ? "ShowToolTipForSpeedBuff"
                      : boost == SeasonQuestRewardType::EnergyBoost ? "ShowToolTipForCompassBuff"
                                                                    : "ShowToolTipForStorageBuff");
    // Without a label the tooltip falls back to a default position.
    const engine::Vec3 place = label ? label->Owner()->Position() : engine::Vec3();
    TooltipManager::ShowSeasonBoostInfoTooltip(boost, place.x, place.y, RectTransformPresets::TopCenter);
}

} // namespace game
