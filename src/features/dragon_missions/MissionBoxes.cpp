/*
 * Works out what each box holds and whether it can be opened or bought, and carries out both.
 * Nothing is stored per box: RevealedSlots lists the touched boxes in the order of the taps, and
 * from that order and the two reward lists all else follows. The first taps, as many as there are
 * free rewards, take those in turn; later entries are purchases. So entries may only be added at
 * the end, since another order would change what the player has already seen.
 */
#include "features/dragon_missions/MissionBoxes.h"

#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/currencies/ToPrice.h"
#include "engine/base/Log.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsExperiment.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "levels/Goods.h"
#include "save/engine/VGSaveLoad.h"

#include <algorithm>

namespace game {

int MissionBoxes::Count() const {
    return int(m_mission.FreeRewards.size() + m_mission.PremiumRewards.size());
}
int MissionBoxes::FreeLeft() const {
    return std::max(int(m_mission.FreeRewards.size()) - int(Touched().size()), 0);
}
int MissionBoxes::Bought() const {
    return std::max(int(Touched().size()) - int(m_mission.FreeRewards.size()), 0);
}
int MissionBoxes::TurnOf(int box) const {
    // The turn is the place in the order of taps: with boxes 4, 0 and 7 touched, box 0 has turn 1
    // and box 5 has -1.
    const auto turn = std::ranges::find(Touched(), box);
    return turn == Touched().end() ? -1 : int(turn - Touched().begin());
}

// What dragons found long ago may not exist any more: nobody shall pay for it.
static bool CanBeGiven(const MissionBoxes::Reward& reward) {
    // Mastery points pass without a definition, since they aren't objects.
    return DragonMissionsManager::IsMasteryPoint(reward) || MatchObjectDefinition::Find(reward.PrefabName);
}

MissionBoxes::State MissionBoxes::StateOf(int box) const {
    const int turn = TurnOf(box);
    if (turn >= 0) return turn < int(m_mission.FreeRewards.size()) ? State::Revealed : State::Purchased;
    // This comes before the question of what is inside, because untouched boxes have no contents
    // until the last free reward is out.
    if (FreeLeft() > 0) return State::Hidden;
    // One thing at a time, while the first mission is explained.
    const bool isExplained =
        DragonMissionsManager::IsFTUEActive() &&
        DragonMissionsManager::Saved.FTUEState.FTUEState <= DragonMissionsManager::FTUE::CompleteMission;
    const Reward* reward = RewardIn(box);
    return isExplained || !reward || !CanBeGiven(*reward) ? State::Locked : State::Premium;
}

const MissionBoxes::Reward* MissionBoxes::RewardIn(int box) const {
    const int free = int(m_mission.FreeRewards.size());
    // A free reward belongs to the turn, not to the box: whichever box is tapped first holds the
    // first one.
    if (const int turn = TurnOf(box); turn >= 0 && turn < free)
        return &m_mission.FreeRewards[std::size_t(turn)];
    // Past this line at least as many boxes are touched as there are free rewards, which the range
    // counted below relies on.
    if (FreeLeft() > 0) return nullptr;
    // The others hold theirs from left to right.
    const auto opened = std::ranges::count_if(Touched().begin(), Touched().begin() + free,
                                              [&](int other) { return other < box; });
    // With 3 free rewards and boxes 4, 0 and 7 opened for them, two of these lie left of box 5, so
    // it holds premium reward 5 - 2 = 3. Purchases aren't counted, or buying one box would change
    // the contents of the others.
    const auto place = std::size_t(box - int(opened));
    return place < m_mission.PremiumRewards.size() ? &m_mission.PremiumRewards[place] : nullptr;
}

std::vector<MissionBoxes::Reward> MissionBoxes::Taken() const {
    // All free rewards are included, even those whose boxes haven't been opened yet.
    std::vector<Reward> taken = m_mission.FreeRewards;
    for (std::size_t turn = taken.size(); turn < Touched().size(); ++turn)
        if (const Reward* bought = RewardIn(Touched()[turn])) taken.push_back(*bought);
    return taken;
}

int MissionBoxes::GemCost() const {
    const std::int64_t step = k_dragonMissionsExperiment->BonusRewardsCostStep;
    // The price rises with each purchase: with a base of 10 and a step of 5, after two purchases
    // ToPrice gets 20.
    return ToPrice(k_dragonMissionsExperiment->BonusRewardsBaseCost + Bought() * step);
}

// --- Opening and buying ---

static void Touch(SaveData_DragonMissionInstance& mission, int box, bool isBought) {
    SaveData_DragonMissionRewardScreenProgress& progress = mission.InProgressRewardScreen;
    // The box has to be entered before RewardIn is asked below, since a free box has no reward
    // until it has its turn.
    progress.RevealedSlots.push_back(box);
    progress.NumRevealedPremiumRewards += isBought;
    const MissionBoxes::Reward* reward = MissionBoxes(mission).RewardIn(box);
    if (reward && DragonMissionsManager::IsMasteryPoint(*reward))
        progress.RevealedMasteryPoints += reward->Quantity;
}

static void TellOfBox(const SaveData_DragonMissionInstance& mission, int box, int gems) {
    const MissionBoxes boxes(mission);
    const MissionBoxes::Reward* reward = boxes.RewardIn(box);
    // This works only after Touch, for the same reason: before it the reward of a free box would
    // be null.
    if (!reward) return;
    DragonMissionEvents::SendMissionReward(mission, gems > 0 ? "bonus_reward" : "regular_reward", *reward);
    DragonMissionEvents::SendBonusChest(mission, *reward, gems, box);
}

bool MissionBoxes::Open(const std::string& missionId, int box) {
    SaveData_DragonMissionInstance* mission = DragonMissionsManager::GetActiveMission(missionId);
    // The range is checked before StateOf, which doesn't check it itself.
    if (!mission || box < 0 || box >= MissionBoxes(*mission).Count() ||
        MissionBoxes(*mission).StateOf(box) != State::Hidden)
        return false;
    Touch(*mission, box, false);
    VGSaveLoad::SavePlayerData();
    TellOfBox(*mission, box, 0);
    return true;
}

bool MissionBoxes::Buy(const std::string& missionId, int box) {
    SaveData_DragonMissionInstance* mission = DragonMissionsManager::GetActiveMission(missionId);
    if (!mission) return false;
    const MissionBoxes boxes(*mission);
    if (box < 0 || box >= boxes.Count() || boxes.StateOf(box) != State::Premium) return false;
    // The price is taken before Touch. The boxes look at the living mission, so afterwards GemCost
    // would already name the price of the next one.
    const int gems = boxes.GemCost();
    if (!Currencies::EnsureGems(gems)) return false;
    // Payment and box go into one step, so that neither is stored without the other. The report
    // follows only when it has succeeded.
    const bool isBought = VGSaveLoad::InOneStep([&] {
        DragonMissionsManager::Charge(CurrencyID::Premium, EnumEconSpendType::DM_ADDITIONAL_REWARD, gems);
        Touch(*mission, box, true);
        return true;
    });
    if (isBought) TellOfBox(*mission, box, gems);
    return isBought;
}

// --- What they give ---

bool GiveMissionRewards(const std::vector<SaveData_DragonMissionReward>& rewards) {
    Goods goods{.source = ItemSource::Custom(ItemSource::CustomSourceDragonMissionReward),
                .bubbleLabel = "Dialogs/DragonMissions_Loot_Orb_Label",
                .bubbleSource = LootOrbSource::DragonMission};
    for (const auto& [kind, quantity, chance] : rewards) goods.AddEarned(kind, quantity);
    // A list that yields neither objects nor instances returns false before anything is given.
    return !(goods.objects.empty() && goods.instances.empty()) && goods.Give([] { return true; });
}

} // namespace game
