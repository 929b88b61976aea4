#include "levels/Offering.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/Tween.h"
#include "engine/draw/SortingGroup.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "sound/AudioManager.h"

namespace game {

std::vector<DrawnObject*> Offering::AvailableInCamp(const std::string& kind) {
    return Game::InHomeCampArea() ? Available(kind) : std::vector<DrawnObject*>();
}
std::vector<DrawnObject*> Offering::Available(const std::string& kind) {
    const MatchObjectDefinition* definition = MatchObjectDefinition::Find(kind);
    if (!definition) return {};
    std::vector<DrawnObject*> available = DrawnObject::ObjectsOfKind(*definition);
    std::erase_if(available,
                  [](const DrawnObject* object) { return object->Dead() || !object->IsInAKillableState(); });
    return available;
}

int Offering::TakeOf(const std::vector<DrawnObject*>& things, int most) {
    int taken = 0;
    for (DrawnObject* object : things) {
        if (taken >= most) break;
        const engine::Vec3 place = object->DrawnObjectPosition();
        if (!object->TrySetToSetToDying(DeathReasonID::PurposeFulfilled, false, 0.05f)) continue;
        m_places.push_back(place);
        ++taken;
    }
    return taken;
}

void Offering::Hit(const DrawnObject& taker) const {
    const engine::Vec3 center = taker.DrawnCenter();
    engine::Template::CreateAt(hit, center);
    AudioManager::PlayAt(SoundClipId::SFX_Zazo_ItemHitsShip, taker.Root(), center);
}

int Offering::FlyTo(DrawnObject& taker, const std::function<void()>& onArrive) const {
    int flying = 0;
    for (const engine::Vec3& place : m_places) {
        DrawnObject* picture = DrawnObject::CreateIcon_ForInWorld(m_kind, {});
        if (!picture) continue;
        engine::Object* root = picture->Root();
        root->SetPosition(place);
        root->Add<engine::SortingGroup>()->sortingLayer = "Flying Objects";
        engine::Template::CreateAt(trail, place, root);
        const auto arrive = [offering = *this, taker = engine::Ref<DrawnObject>(&taker),
                             picture = engine::Ref<DrawnObject>(picture), onArrive] {
            if (picture) picture->DestroyDrawnObject_UI_Icon();
            if (!taker) return;
            offering.Hit(*taker);
            if (onArrive) onArrive();
        };
        constexpr float k_secondsBetween = 0.12f;
        engine::Tween::MoveTo(root, taker.DrawnCenter().XY(), 1, engine::Space::World)
            .After(float(flying++) * k_secondsBetween)
            .With(engine::Ease::InOutCubic)
            .OnComplete(arrive);
    }
    return flying;
}

} // namespace game
