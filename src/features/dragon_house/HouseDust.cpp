// Dragon dust comes from bunnies and in piles.
#include "board/behaviours/CustomCalls.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/currencies/Currencies.h"
#include "data/views/Component_CurrencyBar.h"
#include "data/views/CurrencyHit.h"
#include "features/beacons/FeatureBeacon.h"
#include "features/dragon_house/DragonHouseConfig.h"
#include "features/dragon_house/DragonHouseManager.h"
#include "game/Game.h"
#include "presentation/FloatingText.h"
#include "presentation/effects/FXPool.h"

namespace game {

// It becomes a trail of dust: into the pouch, or out of the camp back to the house.
static void FlyAsDust(const DrawnObject& bunny) {
    const bool isHouse = Game::InADragonHouseArea();
    const FeatureBeacon* house = FeatureBeacon::Of(FeatureBeaconType::DragonHouse);
    engine::Object* target = isHouse ? Component_CurrencyBar::IconOf(CurrencyID::Dust)
                             : house ? house->Owner()
                                     : nullptr;
    FXPoolObject* trail =
        target ? FXPool::Request("House_Dust_Trail_VFX", bunny.DrawnObjectPosition()) : nullptr;
    if (!trail) return;
    trail->Init(nullptr, {target, isHouse},
                [isHouse, pouch = engine::Ref<engine::Object>(target)](std::int64_t, FXPoolObject&) {
                    if (isHouse && pouch) PlayCurrencyHit(pouch, CurrencyID::Dust);
                });
}

// What it leaves counts when it goes, and doesn't depend on what is seen.
static void OnObjectGone(DrawnObject* object) {
    if (!object->HasCategory(CategoryID::House_DustBunnies)) return;
    const int dust = int(object->Strength());
    FlyAsDust(*object);
    if (!Game::InADragonHouseArea()) return; // in the camp they are hunted for stamps
    Currencies::Credit(CurrencyID::Dust, dust, EnumEconEarnType::COLLECT, object);
    FloatingText::CreateCurrencyFloatingText("+" + std::to_string(dust), CurrencyID::Dust,
                                             object->DrawnObjectPosition(), object->Definition->ItemLevel);
}
static const bool s_bunnyLeavesDust = (DrawnObject::OnObjectDestroy += OnObjectGone, true);

// How long one that was found can be caught depends on how cosy the house is.
static void SetTimeToCatch(DrawnObject* object) {
    if (!object->m_autoTapTimer || !object->HasCategory(CategoryID::House_DustBunnies)) return;
    const DragonHouseConfig* house = DragonHouseManager::Config();
    const int seconds =
        house ? house->GetDustConfig(DragonHouseManager::ActiveMoodPoints()).TimeOutSeconds : 0;
    if (seconds > 0) object->m_autoTapTimer->Set(float(seconds));
}
static const bool s_bunnyWaits = (DrawnObject::OnObjectSpawn += SetTimeToCatch, true);

static const bool s_pileOfDust = CustomCalls::OnObject("CustomCall_DustTapped", [](DrawnObject* pile) {
    if (pile->IsFlyingToUI() || pile->IsDying()) return;
    engine::Object* pouch = Component_CurrencyBar::IconOf(CurrencyID::Dust);
    const int dust = int(pile->Strength());
    if (pouch)
        pile->TryFlyToUIAtScreenLocation(pouch, [] {
            PlayCurrencyHit(Component_CurrencyBar::IconOf(CurrencyID::Dust), CurrencyID::Dust);
        });
    else
        pile->TrySetToSetToDying(DeathReasonID::ReachedTarget);
    if (!pile->IsFlyingToUI() && !pile->IsDying()) return; // others hold it
    pile->Deselect();
    pile->VacateMetaCell();
    Currencies::Credit(CurrencyID::Dust, dust, EnumEconEarnType::COLLECT, pile);
});

} // namespace game
