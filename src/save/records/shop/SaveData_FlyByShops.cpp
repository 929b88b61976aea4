#include "save/records/shop/SaveData_FlyByShops.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "levels/Level.h"
#include "sound/AudioManager.h"

namespace game {

void SaveData_PurchaseBubble::AddItem(const MatchObjectDefinition& kind, bool isConstructionSite) {
    _items.push_back({kind.PrefabName, isConstructionSite});
    OnItemAdded(kind.PrefabName);
}

void SaveData_PurchaseBubble::RewardItemsToBubble(const std::string& orbLabel, engine::Vec2 from) {
    auto rewards = SaveData_BoughtItem::GetRewardsList(_items);
    if (rewards.empty()) return;
    DrawnObject* orb =
        Level::CreateLevelLootOrbNewItems(std::move(rewards), orbLabel, LootOrbSource::FlyByShops);
    if (!orb) return;
    _items.clear();
    orb->CustomLootBundle().IsLevelReward = false;
    Level::AttachRewardOrbParticles(*orb);
    orb->SetRootPosition(from);
    if (CameraManager* camera = CameraManager::Instance()) camera->SetFollowTarget(orb, true, false);
    Globals::WaitThenDo(
        1,
        [orb = engine::Ref<DrawnObject>(orb)] {
            if (orb) orb->SwoopToFreeMetaCell();
        },
        true);
    AudioManager::Play(SoundClipId::SFX_ShortCelebration_1);
}

} // namespace game
