#pragma once

#include "board/behaviours/LootOrbSource.h"
#include "board/objects/ObjectPart.h"
#include "board/objects/kinds/ItemSource.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace engine {
class Routine;
class SpriteRenderer;
} // namespace engine

namespace game {

class DrawnObject;
struct SaveData_DrawnObject;

// A bubble that holds other objects, in its loot bundle, until it is tapped.
class LootOrb : public engine::Component, public ObjectPart {
    COMPONENT(LootOrb, engine::Component)

public:
    static DrawnObject* Create(const std::vector<std::string>& kindsInside, const ItemSource& source,
                               LootOrbSource orbSource = LootOrbSource::Player);
    static DrawnObject* Create(const std::vector<SaveData_DrawnObject>& objectsInside,
                               LootOrbSource orbSource);
    // One that exists only as saved data, for a board that isn't open.
    static SaveData_DrawnObject Create_SaveData(std::vector<SaveData_DrawnObject> objectsInside,
                                                LootOrbSource orbSource);
    // At the object's place, with a copy of it inside. The caller removes the object.
    static DrawnObject* CreateFromInstance(const DrawnObject& object, bool playSound);

    void AddTreasure(const std::string& kind);
    std::vector<std::string> Inside() const;
    void ShowTreasure(const std::string& kind);
    std::optional<int> SellValue() const override; // of what is still inside
    void Enlarge();                                // a bubble with a label is larger than others
    void RestoreFrom(const SaveData_DrawnObject& saved) override;

    engine::Ref<engine::SpriteRenderer> treasureRenderer; // shows what lies inside, one after the other
    FIELDS(LootOrb, treasureRenderer)

    void SetUpOnCreate() override;
    void BeginOnFirstFrame() override;
    void OnDestroyed() override;

private:
    void SetDefaultLootIfNeeded();
    engine::Routine CycleTreasures();
    void ShowWorth(); // bigger for higher objects

    engine::Vec3 m_center;
    bool m_isCycling = false;
};

} // namespace game
