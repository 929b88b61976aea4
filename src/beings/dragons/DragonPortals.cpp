// A portal that was merged calls a dragon from the player's camp into the level.

#include "beings/dragons/Monster.h"
#include "beings/dragons/OwnedMonsterManager.h"
#include "board/behaviours/CustomCalls.h"
#include "board/objects/anim/ObjectAnim.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/FloatingText.h"
#include "save/records/board/SaveData_DrawnObject.h"
#include "texts/Localization.h"

namespace game {

// Finds one dragon of the type among the saved ones of the camp and loads it onto the board at the
// portal. If the camp has none of that type, a dragon of any type comes instead.
static void SummonDragonFromPortal(DrawnObject& portal, MonsterTypeID type) {
    if (!portal.CreatedByMatch || Game::CurrentLevel()->State() != LevelStateID::Playing) return;
    auto found = OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(type, false, 1);
    // Noted before the second search, which overwrites the result of the first.
    const bool isOfType = !found.empty();
    if (!isOfType && type != MonsterTypeID::RANDOM)
        found = OwnedMonsterManager::GetRandomMonstersOfTypeFromHomeArea(MonsterTypeID::RANDOM, false, 1);
    const auto say = [](const char* term, InfoTextColorID color, const DrawnObject& over) {
        FloatingText::CreateInfoText(Localization::Translate(term), color, over);
    };
    if (found.empty()) return say("Script/NoDragonsToSummon", InfoTextColorID::Red, portal);
    // Has to be set on the record before the dragon is loaded from it.
    found.front().m_newItemFromLootOrb = true; // the level's goals count it
    DrawnObject* dragon = DrawnObject::LoadFromSave_Entity(found.front(), false);
    if (!dragon) return;
    dragon->SetRootPosition(portal.Position2D());
    ObjectAnim::PlayNewObjectAppear(*dragon);
    dragon->CreateMatchParticlesFor();
    // A Harvester portal that had to take another type stays silent. A RANDOM portal has no second
    // search, so whatever it brings is announced.
    if (isOfType) say("Script/SummonedFromCamp", InfoTextColorID::Green, *dragon);
}

static bool RegisterPortal(const char* call, MonsterTypeID type) {
    // The type is captured by value, because the callback outlives this call.
    return CustomCalls::OnObject(call,
                                 [type](DrawnObject* portal) { SummonDragonFromPortal(*portal, type); });
}
// The array is there for its initializers, which register the calls when the program starts.
static const bool s_portals[] = {RegisterPortal("Created_DragonPortal_Random", MonsterTypeID::RANDOM),
                                 RegisterPortal("Created_DragonPortal_Harvester", MonsterTypeID::Harvester),
                                 RegisterPortal("Created_DragonPortal_Trophy", MonsterTypeID::Trophy),
                                 RegisterPortal("Created_DragonPortal_Defender", MonsterTypeID::Defender),
                                 RegisterPortal("Created_DragonPortal_Zoomer", MonsterTypeID::Zoomer)};

} // namespace game
