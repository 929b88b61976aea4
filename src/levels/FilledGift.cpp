#include "levels/FilledGift.h"

#include "board/behaviours/LootBundle.h"
#include "board/objects/DrawnObject.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"

namespace game {

DrawnObject* DropFilledGift(const std::string& box, LootBundle things) {
    DrawnObject* gift = DrawnObject::Create(box, ItemSource::Untracked);
    if (!gift) return nullptr;
    gift->CustomLootBundle() = std::move(things);
    if (const CameraManager* camera = CameraManager::Instance())
        gift->SetRootPosition(camera->ScreenCenterWorldCoords() + engine::Vec2{0, camera->Zoom()});
    return Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(*gift, true, ObjectPlacementMoveTypeID::Swoop);
}

} // namespace game
