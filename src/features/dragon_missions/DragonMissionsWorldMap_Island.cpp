/*
 * Draws one world's island on the map and passes a tap on it up to the map. Show reads the saved
 * missions and badges afresh each time, so it can be called again whenever something changes; the
 * remembered world id keeps it from rebuilding the picture each time. Reveal plays the opening of
 * a world by fading the same pictures that Tint colours, and ends in another Show, so the final
 * look comes from one place.
 */
#include "features/dragon_missions/DragonMissionsWorldMapManager.h"

#include "analytics/VGAnalyticsHelper.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Picture.h"
#include "features/dragon_missions/DragonMissionEvents.h"
#include "features/dragon_missions/DragonMissionsManager.h"
#include "features/dragon_missions/MissionCards.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

#include <algorithm>
#include <cmath>

namespace game {

REGISTER_COMPONENT(DragonMissionsWorldMap_Island)

using Manager = DragonMissionsManager;
using engine::Tween;
using engine::Vec2;

static constexpr engine::Color k_dark{0.36f, 0.36f, 0.44f};

// The islands stand along a wave, and each bobs at its own pace.
static void PlaceOnWave(engine::Object& content, int index) {
    constexpr float k_wave = 30, k_bob = 6;
    // The step of 1.6 radians is about a quarter of a wave: index 0 stands at 0, 1 at about 30, 2
    // near -2 and 3 near -30.
    const float height = k_wave * std::sin(float(index) * 1.6f);
    content.SetLocalPosition({content.LocalPosition().x, height, 0});
    // The time of a bob runs from 1.7 to 2.39 seconds over four neighbours, and index 4 starts
    // again at 1.7.
    Tween::MoveBy(&content, Vec2{0, k_bob}, 1.7f + 0.23f * float(index % 4))
        .With(engine::Ease::InOutSine)
        .Loops(engine::TweenLoop::PingPong);
}

// A world may be newer than the game, and its picture not there yet.
static std::string PictureOf(const DragonMissionWorld& world) {
    return engine::Template::Exists(world.Prefab) ? world.Prefab : "DragonMissions_Island_1";
}

void DragonMissionsWorldMap_Island::Tint(bool isOpen) {
    if (!Art) return;
    for (auto* picture : Art->GetAllInChildren<engine::Picture>(true))
        picture->SetColor(isOpen ? engine::Color{1, 1, 1} : k_dark);
}

void DragonMissionsWorldMap_Island::Show(const DragonMissionWorld& world, int index) {
    // The picture and the bobbing are made only when the island gets another world. A refresh for
    // the same world skips both, or each one would start a further tween on top of the one that
    // runs, and the index counts for nothing then.
    if (std::exchange(m_worldId, world.WorldId) != world.WorldId) {
        if (Art) Art->DestroyChildren();
        if (Art) engine::Template::Create(PictureOf(world), Art.Get());
        if (Content) PlaceOnWave(*Content, index);
    }
    // A world that is unlocked but still waits for its reveal counts as closed, so the player sees
    // it shut until Reveal has played.
    const bool isOpen = Manager::IsWorldUnlocked(world) && !Manager::ShouldRevealWorldUnlock(world);
    UIUtils::SafeSetState(StateSwitch, isOpen                                    ? "Open"
                                       : Manager::IsWorldNextToBeUnlocked(world) ? "Near"
                                                                                 : "Locked");
    UIUtils::SafeSetText(WorldNameLabel, Localization::Translate(world.NameLocKey));
    // The text names the badges still missing: with 12 needed and 9 owned it says 3.
    UIUtils::SafeSetText(UnlockText,
                         engine::ReplaceAll(Localization::Translate("Dialogs/DragonMissions_Map_UnlockText"),
                                            "{# Scrolls}",
                                            std::to_string(world.UnlockBadges - Manager::Saved.NumBadges)));
    Tint(isOpen);
    int running = 0;
    std::string dragon;
    // The counter rises only for missions of this world, since the right side of the && isn't
    // reached for others. The dragon comes from the first match alone: two missions here give the
    // label 2 and one dragon.
    for (const Manager::Instance& mission : Manager::Saved.ActiveMissions)
        if (std::ranges::count(world.Missions, mission.MissionId) > 0 && running++ == 0)
            dragon = FirstDragonOf(mission);
    UIUtils::SafeSetActive(ActiveMissionContainer.Get(), running > 0);
    UIUtils::SafeSetText(ActiveMissionsLabel, std::to_string(running));
    UIUtils::SafeSetActive(Dragon.Get(), !dragon.empty());
    if (Dragon && !dragon.empty()) Dragon->CreateLayeredObject(dragon, true);
    const bool isMastered = isOpen && Manager::HasMasteredWorld(world);
    UIUtils::SafeSetActive(MasteredContainer.Get(), isMastered);
    // The badge gives way to the mastered mark and to missions that run here.
    UIUtils::SafeSetActive(NewBadgeContainer.Get(),
                           isOpen && !isMastered && running == 0 && Manager::ShouldBadgeWorld(world));
    UIUtils::SafeSetActive(TapArrow.Get(), isOpen && Manager::IsFTUEStepActive(Manager::FTUE::SelectWorld));
}

// Colour flows in, and the padlock drops.
void DragonMissionsWorldMap_Island::Reveal() {
    constexpr float k_seconds = 0.8f;
    if (!Art) return;
    // It begins at the dark tint that Tint gives a closed island, so there is no jump in colour at
    // the start.
    Tween::Value(Owner(), 0, 1, k_seconds, [this](float share) {
        for (auto* picture : Art->GetAllInChildren<engine::Picture>(true))
            picture->SetColor(Lerp(k_dark, engine::Color{1, 1, 1}, share));
    }).OnComplete([this] {
        // Show asks the manager again whether the reveal is still due, so the island turns to
        // "Open" only if that has been settled by the time the fade ends.
        if (const DragonMissionWorld* world = DragonMissionTables::Get().worlds.Find(m_worldId))
            Show(*world, 0); // it stands already
        Tween::PunchScale(Art.Get(), Vec2{0.12f, 0.12f}, 0.5f);
    });
}

// Whether the world is open isn't asked here: a tap on a closed island is reported and handed to
// the map too.
void DragonMissionsWorldMap_Island::BT_OnTapIsland() {
    const DragonMissionWorld* world = DragonMissionTables::Get().worlds.Find(m_worldId);
    auto* map = Owner()->GetInParents<DragonMissionsWorldMapManager>();
    if (!world || !map) return;
    VGAnalyticsHelper::SendUIEvent_Revised("world_select", Manager::GetActiveDMScreen());
    DragonMissionEvents::SendWorldFunnel("click", *world);
    map->OnWorldIslandTapped(*world);
}

} // namespace game
