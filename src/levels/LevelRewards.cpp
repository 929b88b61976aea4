// What the player earned elsewhere comes to the board in large, labelled bubbles.
#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/LootBundle.h"
#include "board/behaviours/LootOrb.h"
#include "board/grid/Board.h"
#include "board/grid/CameraManager.h"
#include "board/objects/DrawnObject.h"
#include "data/Globals.h"
#include "engine/base/Errors.h"
#include "engine/base/Log.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "levels/Level.h"
#include "levels/LevelData.h"
#include "save/engine/VGSaveLoad.h"
#include "save/records/SaveData_BringHome.h"

#include <fmt/format.h>
#include <fmt/ranges.h>

namespace game {

using Rewards = std::vector<SaveData_DrawnObject>;

DrawnObject* Level::CreateLevelLootOrb(const Rewards& rewards, const std::string& label,
                                       LootOrbSource source) {
    DrawnObject* orb = LootOrb::Create(rewards, source);
    if (!orb) return nullptr;
    orb->ScaleRestingScale(1.5f);
    orb->Owner()->SetLocalScale(orb->RestingScale());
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

void Level::DropLevelLootOrb(DrawnObject& orb) {
    AttachRewardOrbParticles(orb);
    const MetaCell middle = Board::Instance()->GetClosestMetaCellToScreenCenter();
    if (middle && !orb.RequiresCellPlacement())
        Globals::SwoopDropToMetaCell(orb, middle, orb.Position2D());
    else
        orb.SwoopToFreeMetaCell();
}

static void DropFromAbove(DrawnObject& reward) {
    if (const CameraManager* camera = CameraManager::Instance())
        reward.SetRootPosition(camera->ScreenCenterWorldCoords() + engine::Vec2{0, camera->Zoom()});
    Level::DropLevelLootOrb(reward);
}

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
