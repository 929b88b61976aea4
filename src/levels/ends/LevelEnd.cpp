// How a level ends: a feast when it is won, night when it is lost.
#include "analytics/Track.h"
#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "beings/enemies/EnemyDirector.h"
#include "beings/land/Component_FilledWithDeath.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/PlayEvents.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "data/loot/LootTable.h"
#include "framework/events/SystemEventManager.h"
#include "game/Game.h"
#include "levels/Goods.h"
#include "levels/InLevel_UIEventHandler.h"
#include "levels/Level.h"
#include "levels/LevelEvents.h"
#include "levels/challenge/Component_NGUI_ChallengeVictory.h"
#include "levels/challenge/VGChallengeLevelController.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "levels/ends/AndroidBackPathItem.h"
#include "levels/ends/BringHomeMenuDefinition.h"
#include "levels/ends/LastStars.h"
#include "levels/ends/VictoryGift.h"
#include "save/engine/VGSaveLoad.h"
#include "sound/AudioManager.h"
#include "sound/MusicManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

using engine::NextFrame;
using engine::Ref;
using engine::Routine;
using engine::Seconds;
using engine::Until;

// The land comes back piece by piece; where there is much of it, several at once.
static constexpr float k_timeForEachPiece = 0.2f;

static Routine HealDeadLand() {
    constexpr std::size_t k_steps = 15;
    std::vector<Ref<Cell>> dead;
    for (Cell* cell : Globals::RandomizedListCopy(Board::Instance()->DeadCells())) dead.emplace_back(cell);
    const std::size_t atOnce = dead.size() / k_steps + 1;
    for (std::size_t i = 0; i < dead.size(); ++i) {
        if (i % atOnce == 0) co_await Seconds{k_timeForEachPiece};
        if (dead[i] && dead[i]->DeathComponent())
            dead[i]->DeathComponent()->InstantHeal(Level::s_winDeadTileRestorePointsMult);
    }
}

static std::vector<Ref<DrawnObject>> DecayedObjects() {
    std::vector<Ref<DrawnObject>> decayed;
    for (DrawnObject* object : DrawnObject::All())
        if (object->IsInAKillableState() && object->Definition && object->Definition->IsDecayObject())
            decayed.emplace_back(object);
    return decayed;
}
static Routine BringDecayedObjectsBack() {
    for (const Ref<DrawnObject>& object : DecayedObjects()) {
        co_await Seconds{k_timeForEachPiece};
        if (!object || !object->IsInAKillableState() || object->Selected()) continue;
        const std::string name = object->Definition->TransformOnLevelWinLootTable()->DropPrefab();
        if (MatchObjectDefinition* kind = MatchObjectDefinition::Find(name))
            object->DestroyAndReplaceWith(*kind, false, ItemSource::Untracked, true);
    }
}

static Routine LetLifeSproutOnEmptyTiles() {
    constexpr int k_emptyTilesLeft = 5, k_steps = 20;
    const Board& board = *Board::Instance();
    const auto emptyTiles = [&] { return int(board.EmptyCells().size()); };
    if (emptyTiles() <= k_emptyTilesLeft) co_return;
    const int floor = Globals::RandomInt(k_emptyTilesLeft, emptyTiles());
    const std::string table = Globals::RandomElement(
        std::vector<std::string>{"Loot_DeathToLife_Flowers1_1x1", "Loot_DeathToLife_Trees1_1x1",
                                 "Loot_DeathToLife_Stones1_1x1", "Loot_DeathToLife_Misc1_1x1"});
    LootTable* seeds = LootTable::GetLoot_CreateIfNecessary(table);
    const int atOnce = (emptyTiles() - floor) / k_steps + 1;
    for (int sprouts = 0; seeds && emptyTiles() > floor; ++sprouts) {
        if (sprouts % atOnce == 0) co_await Seconds{k_timeForEachPiece};
        const DrawnObject* sprout =
            DrawnObject::CreateInFreeCell(seeds->DropPrefab(), ItemSource::Untracked,
                                          {.particles = "ParticleRoot_SpawnLife", .allowLootOrb = false});
        if (!sprout) co_return;
        sprout->PlayMatchCreatedSound();
    }
}

// The wallet takes what lies about, as if the player had tapped it.
static void CollectCoins() {
    const auto isMoney = [](const DrawnObject* object) {
        return object->HasCategory(CategoryID::Coins) || object->HasCategory(CategoryID::StoneBricks) ||
               object->HasCategory(CategoryID::Riches);
    };
    for (DrawnObject* object : DrawnObject::All())
        if (isMoney(object) && object->InTappableState()) object->TriggerTapBehavior();
}

static bool IsFromGoal(const DrawnObject& object) {
    return object.Source().Type == SourceType::Goal && !object.Source().Merged;
}

// They can't be taken home, and mostly hold coins. What a goal gave comes as it is.
static void OpenChests() {
    for (DrawnObject* object : DrawnObject::All())
        if (object->HasCategory(CategoryID::TreasureChests) && !object->CanBringHome() &&
            !IsFromGoal(*object) && !object->Dead() && object->InTappableState() &&
            object->Definition->OnTapGemCost() == 0)
            object->TriggerTapBehavior();
}

// --- Dragons that came from the camp to help ---

static std::vector<Ref<Monster>> GuestsFromCamp() {
    std::vector<Ref<Monster>> guests;
    for (Monster* dragon : Monster::Monsters)
        if (dragon->AwayFromHome()) guests.emplace_back(dragon);
    return guests;
}

static Routine LeaveIn(float seconds) {
    co_await Seconds{seconds};
    Game::Request_LoadWorldMap();
}

// --- What the player keeps ---

// Labelled bubbles came from elsewhere, say from the shop: nobody loses what he paid for. Those that he
// earned by merging are for this land. Only a victory counts what the goals gave, and chalices for which
// there was no room.
static std::vector<SaveData_DrawnObject> UnopenedThings(bool isWon) {
    constexpr const char* k_chalice = "Energy_1_Root";
    std::vector<SaveData_DrawnObject> things;
    for (const DrawnObject* object : DrawnObject::All()) {
        const bool isChalice = !object->Dead() && object->GetOriginalPrefabName() == k_chalice;
        if (object->ShouldSave() && !object->CanBringHome() && // that is asked for
            ((isWon && (IsFromGoal(*object) || isChalice)) ||
             (object->ObjectLabel() && object->Get<LootOrb>() &&
              object->m_lootOrbSource != LootOrbSource::Player)))
            things.push_back(object->GetSaveDataObject());
    }
    return things;
}

// What the full purse left on the land. It comes to the camp. What goals gave comes as it is.
static std::vector<Goods::Amount> MoneyLeft() {
    std::vector<Goods::Amount> left;
    for (const auto& [category, currency] : {std::pair(CategoryID::Coins, CurrencyID::Emblems),
                                             std::pair(CategoryID::StoneBricks, CurrencyID::Stone)}) {
        int amount = 0;
        for (const DrawnObject* pile : DrawnObject::ObjectsOfCategory(category))
            if (pile->ShouldSave() && !pile->Dead() && !IsFromGoal(*pile)) amount += int(pile->Strength());
        if (amount > 0) left.push_back({currency, amount});
    }
    return left;
}

static void EndWithoutVictory(const Level& level) {
    Goods unopened;
    if (!level.Data->IsAHomeArea) unopened.instances = UnopenedThings(false); // there all stays
    unopened.Give([&] {
        VGSaveLoad::SaveEndOfLevel(level);
        return true;
    });
}

// Nobody aims at anything any more, and who goes on dragging would push the feast out of sight.
static void HoldView() {
    if (CameraManager* camera = CameraManager::Instance()) camera->isLocked = true;
}

void Level::SetState(LevelStateID state) {
    if (!IsPlaying()) return;                           // what was won or lost can't be reset any more
    if (VictoryWaits()) state = LevelStateID::Complete; // he stayed for its stars
    m_state = state;
    for (const Ref<Monster>& guest : GuestsFromCamp()) OwnedMonsterManager::EndVisit(*guest);
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    VGAnalyticsHelper::TrySendCurrentUseEventCollection();
    const bool isLost = state == LevelStateID::Defeat ||
                        (Data->IsChallenge && VGChallengeLevelController::Instance()->IsTimeUp());
    if (state != LevelStateID::Complete) // a victory still earns points
        VGAnalyticsHelper::SendEndLevelEvent(*this,
                                             isLost ? EnumLevelEndStatus::LOSE : EnumLevelEndStatus::RESTART);
    if (state == LevelStateID::Complete) {
        LevelComplete = true;
        if (Data->TimesWon == 0) Track::LevelWin_FirstTime(ID);
        SystemEventManager::Instance().RaiseEvent(SystemEventType::LevelWin);
        DrawnObject::WakeWinObjects();
        Board::Instance()->StartRoutine(Win());
    } else if (state == LevelStateID::Defeat) {
        ++Data->TimesLost;
        Data->TimesExitedWithoutEnd = 0;
        EndWithoutVictory(*this);
        MusicManager::FadeOut();
        Board::Instance()->StartRoutine(Lose());
    } else if (state == LevelStateID::Resetting) {
        constexpr float k_timeToSeeGuestsGo = 2;
        const float wait = GuestsFromCamp().empty() ? 0 : k_timeToSeeGuestsGo;
        OwnedMonsterManager::UnSummonAll();
        Data->TimesExitedWithoutEnd = 0;
        Game::m_levelJustReset = ID;
        EndWithoutVictory(*this);
        Board::Instance()->StartRoutine(LeaveIn(wait));
    }
}

// --- Won ---

static Routine LetLifeReturn() {
    co_await BringDecayedObjectsBack();
    co_await LetLifeSproutOnEmptyTiles();
}

Routine Level::Win() {
    co_await NextFrame{}; // goals that were reached at the same moment hear of it
    Save();               // the victory counts, whatever happens to the program now
    co_await UntilPlayRests(3);
    HoldView();
    MusicManager::FadeOut(5);
    const bool somethingIsDead = Board::Instance()->HasDeadCells() || !DecayedObjects().empty();
    m_goalsAreOver = true;
    const auto deadLand = VGAnalyticsHelper::DeadLand::OfBoard();
    CollectCoins();
    if (somethingIsDead) {
        co_await HealDeadLand();
        Board::Instance()->StartRoutine(LetLifeReturn()); // behind the tally
    }
    OwnedMonsterManager::UnSummonAll();
    OpenChests();
    co_await UntilPlayRests(0.5f); // the last piece turns green
    CollectCoins();                // that the healed land and the chests gave
    Save();                        // with them and the points: who reads the tally takes his time
    VGAnalyticsHelper::SendEndLevelEvent(*this, EnumLevelEndStatus::SUCCESS, deadLand);
    SystemEventManager::Instance().RaiseEvent(SystemEventType::LevelComplete);
    Board::InWorldUIRoot()->SetActive(false); // the bars of dragons at work would show beside the tally
    if (InLevel_UIEventHandler* display = InLevel_UIEventHandler::Instance())
        co_await display->ShowVictory(*Data, Points);
    co_await TakeHomeAndLeave();
}

static void KeepVictoryGift(const std::vector<BringHomeOffer>& offers) {
    for (const BringHomeOffer& offer : offers)
        if (offer.isKept) VictoryGift::Get()->keep(*offer.kind);
}

// The victory counts with the first thing that is taken. Until then the menu comes again after a kill.
Routine Level::TakeHomeAndLeave() {
    CollectCoins();
    if (Data->IsChallenge && Data->GetChallengeData() && Data->GetChallengeData()->Reward) {
        co_await TakePrizeHome();
        co_return Leave();
    }
    const auto menu = std::make_shared<BringHomeMenuDefinition>(*Data);
    menu->LockIn = [this, &offers = menu->Offers] {
        if (VictoryIsLockedIn()) return;
        VGSaveLoad::InOneStep([&] {
            KeepVictoryGift(offers);
            return LockInVictory();
        });
    };
    if (!menu->Offers.empty()) {
        VGSaveLoad::InOneStep([&] { // after the first the victory counts, and no menu comes again
            bool isAnyTaken = false;
            for (BringHomeOffer& offer : menu->Offers) // who wants less unticks it
                if (!offer.IsSelected() && offer.Price() == 0) isAnyTaken |= menu->TryTake(offer);
            return isAnyTaken;
        });
        PopupManager::Show(menu);
        co_await Until{[] { return !PopupManager::IsInQueue<BringHomeMenuDefinition>(); }};
        VGAnalyticsHelper::SendUIEvent("BringHomeMenu", "DoneWithBringHomeMenu");
    }
    menu->LockIn();
    for (const BringHomeOffer& offer : menu->Offers) {
        if (offer.isGift && offer.IsSelected() && offer.Price() > 0)
            VictoryGift::Get()->tellOfPurchase(*offer.kind);
        VGAnalyticsHelper::SendLevelRewardEvent(ID, *offer.kind, offer.IsSelected(), offer.Price());
    }
    Leave();
}

Routine Level::TakePrizeHome() {
    const ChallengeLevelData stage = *Data->GetChallengeData();
    const VGChallengeLevelController& race = *VGChallengeLevelController::Instance();
    race.TellFunnel("victory");
    const auto victory = std::make_shared<ChallengeVictoryDefinition>(stage, race.TotalTimeTaken());
    victory->Take = [this, stage](int count) {
        return LockInVictory({std::size_t(count), stage.Reward->PrefabName},
                             count > 1 ? stage.RewardDupeCostGems : 0);
    };
    PopupManager::Show(victory, PopupAdditionMode::REPLACE);
    co_await Until{[] { return !PopupManager::IsInQueue<ChallengeVictoryDefinition>(); }};
    if (!victory->IsTaken) victory->Take(1); // the back key
}

// Every few wins earn something that waits in the camp.
static std::string RewardOfNextWin(const LevelData& level) {
    return level.GetWinsNeededForNextReward() > 1 ? "" : level.GetProgressRewardPrefabName();
}
static void CountTowardsProgressReward(LevelData& level) {
    level.RewardPrefabNameEarned = RewardOfNextWin(level);
    if (!level.HasProgressRewards()) return;
    if (level.GetWinsNeededForNextReward() > 1) {
        ++level.TimesWonSinceLastReward;
        return;
    }
    level.TimesWonSinceLastReward = 0;
    ++level.NumProgressRewardsCollected;
}

bool Level::LockInVictory(const std::vector<std::string>& prizes, int price) {
    Goods reward{.objects = prizes, .source = ItemSource::FromLevel(ID)};
    if (!prizes.empty()) reward.bubbleLabel = "Script/Challenge_OrbLootLabel";
    if (const std::string earned = RewardOfNextWin(*Data); !earned.empty()) reward.AddEarned(earned, 1);
    const int starsBefore = LevelDataManager::TotalStarsEarned();
    const bool isLockedIn = reward.Give([&] {
        if (!Price{CurrencyID::Premium, price, EnumEconSpendType::DOUBLE_REWARD}.TryPay()) return false;
        CountTowardsProgressReward(*Data);
        Goods unopened{.instances = UnopenedThings(true),
                       .currencies = MoneyLeft(),
                       .earned = EnumEconEarnType::COLLECT};
        SaveComingRewards(unopened.instances);
        unopened.Give([] { return true; });
        LevelComplete = false;
        Data->MaxStarsAchieved = std::max(Data->MaxStarsAchieved, Data->GetNumStarGoalsComplete());
        Data->HighScore = std::max(Data->HighScore, Points);
        if (Data->BestTime <= 0 || PlayerTime < Data->BestTime) Data->BestTime = PlayerTime;
        Game::m_levelJustWon = ID;
        if (!Data->EverCompleted()) Game::m_levelIDJustCompletedForFirstTime = ID;
        ++Data->TimesWon;
        Data->TimesExitedWithoutEnd = 0;
        VGSaveLoad::SaveEndOfLevel(*this);
        return true;
    });
    if (LevelDataManager::TotalStarsEarned() != starsBefore)
        SystemEventManager::Instance().RaiseEvent(SystemEventType::TotalStarsChanged);
    return isLockedIn;
}

// --- Lost ---

// Who loses with land left sees it overrun.
static void SummonOnslaught() {
    if (!EnemyDirector::Exists()) return;
    EnemyDirector::Instance()->SwarmTheBoard();
    AudioManager::Play(SoundClipId::SFX_Defeated_CameraRumble);
}

Routine Level::Lose() {
    if (CameraManager* camera = CameraManager::Instance()) camera->Shake({0.12f, 0.12f}, 5);
    if (!Board::Instance()->LivingCells().empty()) SummonOnslaught();
    co_await Seconds{6};
    OwnedMonsterManager::UnSummonAll();
    if (InLevel_UIEventHandler* display = InLevel_UIEventHandler::Instance()) co_await display->ShowDefeat();
    Leave();
}

// Nothing of it is saved any more: it begins afresh.
void Level::Leave() {
    m_worldStandsStill = true;
    AndroidBackPathItem::LevelJustWonOrLost(ID);
    Game::Request_LoadWorldMap();
}

} // namespace game
