/*
 * Counts what the player does towards the one active quest, keeps the list of completed quests and
 * gives each reward once. A game action goes through CountForQuest to Complete, which changes the
 * record, and then to Celebrate, which tells the others and starts the next quest. All of it rests
 * on Saved, which holds quest ids, while the quests themselves come from the loaded season and may
 * be missing. For that reason the save also lists unclaimed rewards in full, so that they can be
 * paid when their season's data is gone.
 */
#include "features/season_pass/RoyalPassProgressManager.h"

#include "analytics/AppsFlyerEvents.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/time/ITimerService.h"
#include "data/time/VGDate.h"
#include "engine/base/Log.h"
#include "features/season_pass/RoyalPassConfigManager.h"
#include "features/season_pass/RoyalPassManager.h"
#include "features/season_pass/SeasonBeaconManager.h"
#include "features/season_pass/SeasonEvents.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "levels/Goods.h"
#include "levels/goals/GoalManager.h"
#include "save/engine/PlayerFile.h"
#include "save/engine/VGCloudSaveLogging.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

using Progress = RoyalPassProgressManager;
using Config = RoyalPassConfigManager;
using enum SeasonQuestRewardType;

static constexpr int k_noQuest = -1, k_noTarget = 9999; // as older versions know them

static bool IsIn(const std::vector<int>& quests, int questId) {
    return std::ranges::find(quests, questId) != quests.end();
}
static const std::vector<int>& Claimed(bool isGold) {
    return isGold ? Progress::Saved.m_claimedGoldRewards : Progress::Saved.m_claimedFreeRewards;
}

// --- What is saved ---

static SaveData_RoyalPassProgress WithUnclaimedRewards() {
    // Works on a copy, so saving doesn't change the progress in memory.
    SaveData_RoyalPassProgress record = Progress::Saved;
    const RoyalPassExperimentData* season = Config::Data();
    // Without the data of this very season the list can't be worked out anew, so it is saved as it
    // was loaded.
    if (!season || season->Config.Id != record.m_seasonId || Progress::IsOver()) return record;
    // Drops the entries that the loop below builds again, or they would be listed twice. If the
    // list has rewards of quests 3 and 7 and the season knows only 3, then 7 stays, and 3 returns
    // if it can still be claimed.
    std::erase_if(record.m_unclaimedRewards, [](const SaveData_SeasonReward& reward) {
        return reward.QuestId == 0 || Config::FindQuest(reward.QuestId); // else it stays as it was earned
    });
    for (const int questId : record.m_completedQuests)
        for (const bool isGold : {false, true}) {
            const SeasonQuestData* quest = Config::FindQuest(questId);
            // CanClaim leaves out gold rewards for players without the gold pass, so those are
            // never listed as owed.
            if (!quest || !Progress::CanClaim(questId, isGold)) continue;
            const SeasonQuestRewardData& reward = quest->GetReward(isGold);
            record.m_unclaimedRewards.push_back({reward.Id, int(reward.Type), reward.Amount, questId});
        }
    return record;
}
static void Restore(const SaveData_RoyalPassProgress& record) {
    // Replaces the whole record, perhaps with that of another season. RoyalPassManager's next
    // check brings it in line with the current one.
    Progress::Saved = record;
    ErrorReporting::RecordKey("rp_save_id", record.m_seasonId.empty() ? "none" : record.m_seasonId);
}
// Saving asks WithUnclaimedRewards for the record, and loading hands it to Restore.
static const PlayerFile s_seasonFile(WithUnclaimedRewards, Restore);

// --- Where the player is ---

const SeasonQuestData* Progress::GetActiveQuest() {
    // Null without an active quest, and also when the saved id isn't in the loaded season.
    return Config::FindQuest(Saved.m_activeQuestId);
}
float Progress::GetActiveQuestProgressPercentage() {
    if (!HasAnyProgress() || Saved.m_activeQuestTarget <= 0) return 0;
    // A fraction, not percent: 3 of 12 gives 0.25. The check above keeps a target of 0 out of the
    // division.
    return float(Saved.m_activeQuestProgress) / float(Saved.m_activeQuestTarget);
}
int Progress::GetLastCompletedQuestId() {
    // The highest id, not the latest in time: after 1, 3, 2 it is 3. With nothing completed it is
    // 0.
    return Saved.m_completedQuests.empty() ? 0 : std::ranges::max(Saved.m_completedQuests);
}
bool Progress::IsQuestCompleted(int questId) {
    return IsIn(Saved.m_completedQuests, questId);
}
bool Progress::IsRewardClaimed(int questId, bool isGold) {
    return IsIn(Claimed(isGold), questId);
}
bool Progress::CanClaim(int questId, bool isGold) {
    // Claims depend on completion and not on when the pass was bought, so a later gold pass opens
    // the gold rewards of quests done before.
    return !IsOver() && IsQuestCompleted(questId) && !IsRewardClaimed(questId, isGold) &&
           (!isGold || HasGoldPass());
}
int Progress::GetFirstClaimableQuestId() {
    // Goes in the order of completion and skips quests that the season can't show. 0 means that
    // there is none.
    for (const int questId : Saved.m_completedQuests)
        if (Config::FindQuest(questId) && (CanClaim(questId, false) || CanClaim(questId, true)))
            return questId;
    return 0;
}
// The first that isn't done: a season may have got more of them, or fewer.
static const SeasonQuestData* NextQuest() {
    const RoyalPassExperimentData* season = Config::Data();
    if (!season) return nullptr;
    // Follows the order of the season's list, not the ids that come after the last one done: with
    // 1 and 3 completed, the next is 2. Unreadable quests, with id 0, are skipped.
    const auto next = std::ranges::find_if(season->Quests, [](const SeasonQuestData& quest) {
        return quest.Id > 0 && !Progress::IsQuestCompleted(quest.Id);
    });
    return next == season->Quests.end() ? nullptr : &*next;
}
engine::DateTime Progress::GetNextQuestUnlockDate() {
    const SeasonQuestData* next = NextQuest();
    // A date far ahead stands for "no more quests", so callers needn't handle a missing one.
    return next ? next->GetUnlockDate(HasGoldPass()) : engine::DateTime(9999, 12, 31);
}
bool Progress::IsOfflineProgressAllowed() {
    // The first step of a quest needs a confirmed clock. Once there is progress, the quest goes on
    // without it.
    return Saved.m_activeQuestProgress > 0 || !VGServices::GetTimerService()->IsRemoteTimeDirty();
}

engine::News<int>& Progress::OnQuestCompleted() {
    // Created at the first call, so subscribers may register during program start in whatever
    // order the files are set up.
    static engine::News<int> s_questCompleted("a quest of the season is done");
    return s_questCompleted;
}
engine::News<>& Progress::OnQuestUpdated() {
    static engine::News<> s_questUpdated("a quest of the season goes on");
    return s_questUpdated;
}

// --- Quests ---

static void SetActiveQuest(int questId, int target) {
    Progress::Saved.m_activeQuestId = questId;
    Progress::Saved.m_activeQuestProgress = 0;
    Progress::Saved.m_activeQuestTarget = target;
}

// Changes the record and tells nobody, so that it can be part of a saving step; Celebrate follows
// afterwards. False means that the quest was done already, which keeps it from being celebrated
// twice. The reference stays valid when the active quest is reset, as it points into the season's
// data.
static bool Complete(const SeasonQuestData& quest) {
    SetActiveQuest(k_noQuest, k_noTarget);
    if (Progress::IsQuestCompleted(quest.Id)) return false;
    Progress::Saved.m_completedQuests.push_back(quest.Id);
    // Asked after the quest is added, or the last quest would still find itself as the next one.
    Progress::Saved.m_didCompleteAllQuests = !NextQuest();
    return true;
}
static void Celebrate(const SeasonQuestData& quest) {
    if (Progress::Saved.m_didCompleteAllQuests) AppsFlyerEvents::OnCompleteSeason();
    SeasonEvents::SendQuestProgress(quest.Id, 1);
    Progress::OnQuestCompleted()(quest.Id);
    // Comes last, so that listeners hear of the completed quest before its successor is set.
    Progress::TryStartNextQuest();
}

void Progress::TryStartNextQuest() {
    if (!RoyalPassManager::IsSeasonRunning() || !RoyalPassManager::IsFeatureUnlocked() || GetActiveQuest())
        return;
    const SeasonQuestData* next = NextQuest();
    // The saved quest is left as it is when nothing comes next.
    if (!next) return;
    // The one before can't be read now. Once it can, it goes on where it was.
    if (Saved.m_activeQuestId > 0) Saved.m_leftQuests.Set(Saved.m_activeQuestId, Saved.m_activeQuestProgress);
    // Too early for the next quest. RoyalPassManager's regular check calls again until the date
    // has come.
    if (VGDate::ServerUtcNow() < next->GetUnlockDate(HasGoldPass()))
        return SetActiveQuest(k_noQuest, k_noTarget);
    SetActiveQuest(next->Id, next->Target);
    // A quest that was left at 7 of 20 goes on at 7, one that is new starts at 0.
    Saved.m_activeQuestProgress = Saved.m_leftQuests.GetOr(next->Id, 0);
    SeasonEvents::SendQuestProgress(next->Id, 0);
}

static bool Counts(const SeasonQuestData& quest, GameActionTypeID action, const DrawnObject* object) {
    // A quest with type None accepts every action.
    if (quest.Type != GameActionTypeID::None && quest.Type != action) return false;
    // These need no object. For the rest, ANY still asks that there is one, whatever its category.
    if (quest.Type == GameActionTypeID::HealLandCell || quest.Category == CategoryID::NONE) return true;
    return object && (quest.Category == CategoryID::ANY || object->HasCategory(quest.Category));
}

// Hears of every game action, and the quest must be known before Counts may look at it.
static void CountForQuest(GameActionTypeID action, DrawnObject* object, int count) {
    const bool goesOn = action == GameActionTypeID::MatchCombo && count > 1; // a chain reaction counts once
    const SeasonQuestData* quest = Progress::GetActiveQuest();
    if (goesOn || !quest || !Counts(*quest, action, object) || !GoalManager::ProgressAllowed() ||
        !RoyalPassManager::IsSeasonRunning() || !Progress::IsOfflineProgressAllowed())
        return;
    Progress::Saved.m_activeQuestProgress += count;
    // Sent before Complete, which sets the progress back to 0: listeners still see the full count
    // of the last step.
    Progress::OnQuestUpdated()();
    // What goes beyond the target isn't carried over: at 9 of 10, a count of 3 completes the
    // quest, and the next doesn't get the other 2.
    if (Progress::Saved.m_activeQuestProgress >= Progress::Saved.m_activeQuestTarget && Complete(*quest))
        Celebrate(*quest);
}
static const bool s_questsCount = (GameActionHandler::OnAction() += CountForQuest, true);

bool Progress::FinishActiveQuestFor(int gems) {
    const SeasonQuestData* quest = GetActiveQuest();
    if (!quest) return false;
    const Price price{.currency = CurrencyID::Premium,
                      .amount = gems,
                      .type = EnumEconSpendType::SKIP_SEASON_QUEST,
                      .name = std::to_string(quest->Id),
                      .id = engine::EnumName(quest->Type)};
    // Payment and completion belong to one step, so that gems aren't spent without the quest being
    // done. Complete is reached only if the payment succeeds, and the celebration waits until the
    // step is over.
    const bool isDone = VGSaveLoad::InOneStep([&] { return price.TryPay() && Complete(*quest); });
    if (isDone) Celebrate(*quest);
    return isDone;
}

// --- From season to season ---

// A gold pass whose season was cut short holds for the next one.
static bool IsGoldPassLeft() {
    return Progress::HasGoldPass() &&
           VGDate::ServerUtcNow() < engine::DateTime::FromUnixSeconds(Progress::Saved.m_seasonEnd);
}

void Progress::FollowSeason(const RoyalPassExperimentData& season) {
    if (Saved.m_seasonId != season.Config.Id) {
        if (!HasAnyProgress()) ErrorReporting::RecordKey("rp_migrate2", "FIRST_TIME_SEASON");
        // Must come before Saved is replaced, since it pays from the old record. The loaded season
        // is already the new one, so the rewards come from the list that was saved with the old
        // one.
        GiveWhatIsLeft();
        // The right side is worked out before the assignment, so IsGoldPassLeft still sees the old
        // season's end. Everything not named here starts empty.
        Saved = {.m_seasonId = season.Config.Id, .m_hasGoldPass = IsGoldPassLeft()};
    }
    if (!VGServices::GetTimerService()->IsRemoteTimeDirty())
        Saved.m_didSendSeasonOverAnalytics = false; // it was over, and has got more time
    Saved.m_seasonEnd = season.Config.End;
    // Asked anew each time, because a season that was finished may have got more quests.
    Saved.m_didCompleteAllQuests = !NextQuest();
    SeasonBeaconManager::SyncSeason(Saved);
    const SeasonQuestData* quest = GetActiveQuest();
    if (!quest || quest->Target == Saved.m_activeQuestTarget) return;
    engine::Log::Error(
        "[Season] Saved quest target does not match current config! questId=" + std::to_string(quest->Id) +
        ", oldTarget=" + std::to_string(Saved.m_activeQuestTarget) +
        ", newTarget=" + std::to_string(quest->Target));
    ErrorReporting::RecordException("SeasonConfigChanged",
                                    "Season config data does not match this player's saved data.");
    // The progress is kept under the new target: 8 of 10 becomes 8 of 20, but with a new target of
    // 5 the quest is completed at once.
    Saved.m_activeQuestTarget = quest->Target;
    if (Saved.m_activeQuestProgress >= quest->Target && Complete(*quest)) Celebrate(*quest);
}

// --- Rewards ---

static std::optional<CurrencyID> CurrencyOf(SeasonQuestRewardType type) {
    if (type == Coin) return CurrencyID::Emblems;
    if (type == Stone) return CurrencyID::Stone;
    if (type == Gem) return CurrencyID::Premium;
    return std::nullopt;
}

// Puts currencies and camp objects into the goods. Boosts add nothing here: they work through the
// lists of claimed quests, which RoyalPassManager::GetBoostMultiplier reads. Negative amounts
// count as 0.
static void AddReward(Goods& goods, SeasonQuestRewardType type, const std::string& id, int amount) {
    if (const auto currency = CurrencyOf(type))
        goods.currencies.push_back({*currency, std::max(amount, 0)});
    else if (type == CampObject)
        goods.AddEarned(id, amount);
}
// Doesn't check for duplicates, so ask CanClaim first: an id that is listed twice would count its
// boost twice.
static void NoteClaim(int questId, bool isGold) {
    (isGold ? Progress::Saved.m_claimedGoldRewards : Progress::Saved.m_claimedFreeRewards).push_back(questId);
    SeasonBeaconManager::NoteClaim(isGold, questId);
}
static Goods GoodsOfSeason() {
    // Takes the season's id from Saved, so it has to be called before the record moves on to
    // another season.
    return {.source = ItemSource::FromRoyalPass(Progress::Saved.m_seasonId),
            .isUnlocked = true,
            .earned = EnumEconEarnType::SEASON_QUEST_REWARD,
            .bubbleLabel = "Script/Season_RewardsLabel",
            .bubbleSource = LootOrbSource::RoyalPass};
}

// "": nothing speaks against it.
static std::string WhyNotToClaim(int questId, bool isGold) {
    // Checked first, and ClaimReward relies on it when it uses the quest without asking again.
    if (!Config::FindQuest(questId)) return "reward for unknown quest";
    if (!Progress::HasAnyProgress()) return "reward but we have no progress";
    if (!Progress::IsQuestCompleted(questId)) return "reward for uncompleted quest";
    if (Progress::IsRewardClaimed(questId, isGold)) return "reward that was already claimed";
    return isGold && !Progress::HasGoldPass() ? "reward without a gold pass" : "";
}

bool Progress::ClaimReward(int questId, bool isGold) {
    if (const std::string fault = WhyNotToClaim(questId, isGold); !fault.empty()) {
        engine::Log::Error(std::string("[Season] Tried to claim ") + (isGold ? "gold " : "free ") + fault +
                           ": " + std::to_string(questId));
        return false;
    }
    if (IsOver()) return false;
    const SeasonQuestRewardData reward = Config::FindQuest(questId)->GetReward(isGold);
    const auto currency = CurrencyOf(reward.Type);
    // A currency that the wallet has no room for is refused before the claim is noted, so the
    // reward can be claimed later.
    if (reward.Type == Portrait || (currency && !Currencies::CanStore(*currency, reward.Amount)))
        return false;
    Goods goods = GoodsOfSeason();
    AddReward(goods, reward.Type, reward.Id, reward.Amount);
    // The claim is noted while the goods are given. CanClaim is asked again right before that, so
    // the same reward can't be noted twice.
    const bool isGiven = goods.Give([&] {
        if (!CanClaim(questId, isGold)) return false;
        NoteClaim(questId, isGold);
        VGCloudSaveLogging::AddBreadcrumb("ClaimReward");
        return true;
    });
    if (!isGiven) return false;
    SeasonEvents::SendReward(questId, reward, isGold);
    return true;
}

// Takes it out of the wallet. What doesn't fit comes to the camp as things.
static void TakeBeyondCap(Goods& goods, CurrencyID currency) {
    // Measured before the wallet is cut, or nothing would be left over. With 1200 and a cap of
    // 1000, the wallet keeps 1000 and 200 go into the goods. The cap is the one without boost,
    // since the season's boosts end with it.
    const int beyond =
        Currencies::GetCurrencyAmount(currency) - Currencies::GetCurrencyCapWithoutBoost(currency);
    if (beyond <= 0) return;
    Currencies::ForceCurrencyAmountToCapWithoutBoost(currency);
    goods.currencies.push_back({currency, beyond});
}

// Closes the season in the record and pays every reward still open. It does nothing without
// progress or when the season was closed before, so it can be called again. The result tells
// whether there was anything to give.
bool Progress::GiveWhatIsLeft() {
    if (!HasAnyProgress() || IsOver()) return false;
    if (RoyalPassManager::IsFeatureUnlocked()) SeasonEvents::SendSeasonEnd();
    // Collected before the claims are noted below, because claimed rewards no longer appear in
    // this list.
    const SaveData_RoyalPassProgress record = WithUnclaimedRewards();
    Goods goods = GoodsOfSeason();
    for (const SaveData_SeasonReward& reward : record.m_unclaimedRewards)
        AddReward(goods, SeasonQuestRewardType(reward.Type), reward.Id, reward.Amount);
    VGSaveLoad::InOneStep([&] {
        // Claims are noted before the season is marked as ended, as CanClaim refuses everything
        // once it is over. The season's data isn't needed here, so quests that it no longer has
        // are marked too.
        for (const int questId : Saved.m_completedQuests)
            for (const bool isGold : {false, true})
                if (CanClaim(questId, isGold)) NoteClaim(questId, isGold);
        Saved.m_didSendSeasonOverAnalytics = true;
        Saved.m_unclaimedRewards.clear();
        // Part of the same step, so that what is taken from the wallet and what is given back
        // belong together. Gems aren't cut.
        for (const CurrencyID currency : {CurrencyID::Emblems, CurrencyID::Stone})
            TakeBeyondCap(goods, currency);
        return goods.Give([] { return true; });
    });
    return !goods.objects.empty() || !goods.instances.empty() || !goods.currencies.empty();
}

} // namespace game
