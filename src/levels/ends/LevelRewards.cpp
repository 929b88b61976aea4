// What the player earned elsewhere comes to the board in large, labelled bubbles.
#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/touch/MasterObjectMover.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "levels/data/LevelData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"
#include "sound/AudioManager.h"

#include <algorithm>
#include <cmath>
#include <fmt/format.h>
#include <fmt/ranges.h>

namespace game {

using Rewards = std::vector<SaveData_DrawnObject>;

DrawnObject* Level::CreateLevelLootOrb(const Rewards& rewards, const std::string& label,
                                       LootOrbSource source) {
    DrawnObject* orb = LootOrb::Create(rewards, source);
    if (!orb) return nullptr;
    orb->Get<LootOrb>()->Enlarge();
    orb->SetLabel(label);
    orb->CustomLootBundle().IsLevelReward = true;
    return orb;
}

SaveData_DrawnObject Level::CreateLevelLootOrbSaveData(Rewards rewards, const std::string& label,
                                                       LootOrbSource source) {
    SaveData_DrawnObject orb = LootOrb::Create_SaveData(std::move(rewards), source);
    orb.m_objectLabelComponent = SaveData_ObjectLabelComponent{label};
    return orb;
}

DrawnObject* Level::CreateLevelLootOrbNewItems(Rewards rewards, const std::string& label,
                                               LootOrbSource source) {
    for (SaveData_DrawnObject& reward : rewards) reward.m_newItemFromLootOrb = true;
    return CreateLevelLootOrb(rewards, label, source);
}

void Level::AttachRewardOrbParticles(DrawnObject& orb) {
    if (engine::Object* sparkles = engine::Template::Create("ParticleRoot_LevelLootOrb", orb.Owner()))
        sparkles->SetLocalPosition({0, 0.3f, 0.2f});
}

// Around what the player sees or is led to.
static bool IsInView(const CameraManager& camera, engine::Vec2 middle, engine::Vec2 place) {
    constexpr float k_free = 0.4f; // of the screen, to each side: buttons stand at its edges
    const engine::Vec2 way = place - middle, reach = camera.ScreenSizeInWorldCoords() * k_free;
    return std::abs(way.x) < reach.x && std::abs(way.y) < reach.y;
}

// How many steps aside it is worth not to lay a bubble's label over what stands behind that place.
static constexpr std::ptrdiff_t k_mostStepsToSpare = 3;
static float StepsToSpare(engine::Vec2 place, const std::vector<engine::Vec2>& things) {
    constexpr engine::Rect k_behindLabel{-1.3f, 0.1f, 2.6f, 1.2f}; // seen from the place
    const auto hidden = std::ranges::count_if(
        things, [&](engine::Vec2 thing) { return k_behindLabel.Contains(thing - place); });
    return float(std::min(hidden, k_mostStepsToSpare));
}

// Near the middle of the screen, where nothing hides it, and beside other bubbles and the bars of clouds and
// buildings, so that each can be read. Yet it stays on the screen where there is room.
static engine::Vec2 PlaceForBubble(const DrawnObject& bubble, const CameraManager& camera) {
    constexpr engine::Vec2 k_size{2.2f, 1.2f}; // with its label
    constexpr engine::Vec2 k_belowLabel{0, -0.9f};
    constexpr float k_farAway = 1000;
    const engine::Vec2 middle = camera.ComingScreenCenter();
    std::vector<engine::Vec2> others;
    for (const auto& bar : Board::InWorldUIRoot()->Children())
        others.push_back(bar->Position().XY() + k_belowLabel);
    for (const DrawnObject* other : DrawnObject::OffGridObjects())
        if (other != &bubble && other->Get<LootOrb>())
            if (const auto place = other->GetSaveDataObject().m_position) // to which it may still fly
                others.push_back(place->XY());
    std::vector<engine::Vec2> things;
    for (const DrawnObject* thing : DrawnObject::All())
        if (thing->m_metaCell) things.push_back(thing->Position2D());
    const auto distance = [&](const Cell* cell) {
        const engine::Vec2 place = cell->Center();
        const bool isTaken = std::ranges::any_of(others, [&](engine::Vec2 other) {
            const engine::Vec2 way = place - other;
            return std::abs(way.x) < k_size.x && std::abs(way.y) < k_size.y;
        });
        return engine::Distance(place, middle) + (isTaken ? k_farAway : 0) +
               (IsInView(camera, middle, place) ? StepsToSpare(place, things) : float(k_mostStepsToSpare));
    };
    const Board& board = *Board::Instance();
    const Board::Cells& cells =
        board.EmptyLivingCells().empty() ? board.AllCells() : board.EmptyLivingCells();
    const auto best = std::ranges::min_element(cells, {}, distance);
    return best == cells.end() ? middle : (*best)->Center();
}

// Whoever looks elsewhere, as at the clouds, is shown what he got.
void Level::DropLevelLootOrb(DrawnObject& orb) {
    AttachRewardOrbParticles(orb);
    CameraManager* camera = CameraManager::Instance();
    if (!camera || orb.RequiresCellPlacement()) return orb.SwoopToFreeMetaCell();
    const engine::Vec2 place = PlaceForBubble(orb, *camera);
    orb.SwoopOffGridTo(place.x, place.y, false, false);
    const bool isFree = camera->State() == CameraStateID::Idle && !MasterObjectMover::IsDraggingObject();
    if (isFree && !IsInView(*camera, camera->ScreenCenterWorldCoords(), place)) camera->SwoopTo(place);
}

void Level::DropFromAbove(DrawnObject& reward) {
    if (const CameraManager* camera = CameraManager::Instance())
        reward.SetRootPosition(camera->ScreenCenterWorldCoords() + engine::Vec2{0, camera->Zoom()});
    DropLevelLootOrb(reward);
}

// --- Won on this board ---

DrawnObject* Level::DropReward(const std::string& kind, const ItemSource& source,
                               const std::optional<engine::Vec2>& from) {
    if (from) return DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, *from, source);
    if (source.Type == SourceType::Crm || source.Type == SourceType::Redeem) { // bought or sent, not won
        const engine::Vec2 middle = CameraManager::Instance()->ScreenCenterWorldCoords();
        DrawnObject* gift = DrawnObject::CreateAtPointAndSwoopToFreeCell(kind, middle, source);
        if (gift) engine::Template::CreateAt("ParticleRoot_ShopBuyImpact", gift->DrawnCenter(), gift->Root());
        return gift;
    }
    const char* impact =
        source.Type == SourceType::Shop ? "ParticleRoot_ShopBuyImpact" : "ParticleRoot_EarthImpact";
    DrawnObject* reward =
        DrawnObject::CreateInFreeCell(kind, source, {.particles = impact, .shakeCamera = true});
    if (reward) AudioManager::PlayAt(SoundClipId::SFX_StarImpact, reward->Root(), reward->Root()->Position());
    return reward;
}

void Level::DropSoon(const std::string& kind, const ItemSource& source, float seconds) {
    const auto reward = m_comingRewards.insert(m_comingRewards.end(), {kind, source});
    Board::Instance()->StartRoutine(DropWhenDue(reward, seconds));
}
engine::Routine Level::DropWhenDue(std::list<ComingReward>::iterator reward, float seconds) {
    co_await engine::Seconds{seconds};
    const ComingReward due = std::move(*reward);
    m_comingRewards.erase(reward);
    DropReward(due.kind, due.source);
}

void Level::SaveComingRewards(std::vector<SaveData_DrawnObject>& objects) const {
    if (m_comingRewards.empty()) return;
    Rewards rewards;
    for (const auto& [kind, source] : m_comingRewards)
        rewards.push_back(DrawnObject::Create_SaveData(*MatchObjectDefinition::Find(kind), source));
    SaveData_DrawnObject bubble = CreateLevelLootOrbSaveData(
        std::move(rewards), "Script/Level_OrbRewardsLable", LootOrbSource::StarQuest);
    if (const MetaCell middle = Board::Instance()->GetClosestMetaCellToScreenCenter())
        bubble.m_position = engine::Vec3(middle.Center());
    objects.push_back(std::move(bubble));
}

// --- From elsewhere ---

static DrawnObject* RestoreOrNull(const SaveData_DrawnObject& saved) {
    try {
        return DrawnObject::LoadFromSave_Entity(saved, false);
    } catch (const engine::Error& error) {
        engine::Log::Error(saved.m_prefabName + " stays in its bubble: " + error.what());
        return nullptr;
    }
}

void Level::BringHomeItems_Drop(const Rewards& rewards) {
    Rewards together;
    for (const SaveData_DrawnObject& reward : rewards) {
        DrawnObject* own = nullptr;
        if (reward.m_objectLabelComponent) // a bubble of its own, which says what it is for
            own = RestoreOrNull(reward);
        if (own)
            DropFromAbove(*own);
        else
            together.push_back(reward);
    }
    if (together.empty()) return;
    if (DrawnObject* orb =
            CreateLevelLootOrb(together, "Script/Level_OrbRewardsLable", LootOrbSource::LevelReward))
        DropFromAbove(*orb);
}

// What the player will find, also inside bubbles.
static std::vector<std::string> KindsIn(const Rewards& rewards) {
    std::vector<std::string> kinds;
    for (const SaveData_DrawnObject& reward : rewards)
        if (reward.m_customLootData && !reward.m_customLootData->m_instanceLoot.empty())
            for (const SaveData_DrawnObject& inside : reward.m_customLootData->m_instanceLoot)
                kinds.push_back(inside.m_prefabName);
        else
            kinds.push_back(reward.m_prefabName);
    return kinds;
}

void Level::BringHomeItems_CheckForAndDrop() const {
    const auto waiting = VGSaveLoad::LoadBringHomeData(ID);
    if (!waiting) return;
    BringHomeItems_Drop(waiting->m_drawnObjectsData);
    // At once: what comes to wait from now on isn't on the board.
    VGSaveLoad::ClearBringHomeData(ID);
    if (Data->IsAHomeArea)
        VGAnalyticsHelper::SendRewardClaimEvent(
            fmt::format("{}", fmt::join(KindsIn(waiting->m_drawnObjectsData), ",")), "appear");
}

} // namespace game
