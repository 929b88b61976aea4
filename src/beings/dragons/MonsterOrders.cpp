// What the player tells dragons to do: by dropping one on an object, by taps, and by sending them all.

#include "beings/WorkableOn.h"
#include "beings/actions/AttackAction.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "beings/homes/MonsterHomeManager.h"
#include "board/GameActionHandler.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/LevelUtils.h"
#include "presentation/FloatingText.h"
#include "presentation/Shouts.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"

#include <algorithm>

namespace game {

using enum AutonomyLevelID;

static void TellInRed(const char* term, const DrawnObject& over) {
    FloatingText::CreateInfoText(Localization::Translate(term), InfoTextColorID::Red, over);
}

// --- Dropping it on an object ---

bool Monster::UpdateDragTargetFeedback(DrawnObject* target) {
    if (!target || MonsterState() != MonsterStateID::Idle) return false;
    const char* term = target->Definition->DragonBreakable && target->AvailableForGeneralUse()
                           ? "Script/ActionText_Destroy"
                       : target->Build_IsAvailable()               ? "Script/ActionText_Build"
                       : target->Harvest_IsAvailable(UserDirected) ? "Script/ActionText_Harvest"
                                                                   : nullptr;
    if (!term) return false;
    SetLabel("");
    ShowDropTargetHighlight(*target, Localization::Translate(term));
    return true;
}

void Monster::TryWorkFor(DrawnObject& target, bool sayIfTooTired) {
    if (MonsterState() != MonsterStateID::Idle) return;
    if (target.Dead() && (target.Definition->DragonBreakable || target.Definition->HarvestLoot())) {
        TellInRed("Script/Info_DeadLand", target);
    } else if (target.Definition->DragonBreakable && target.AvailableForGeneralUse()) {
        GameActionHandler::RegisterAction(GameActionTypeID::DropDragonOn, &target, 1);
        InitiatePlayerDirectedAttackOn(target);
    } else if (!HasWorkCapacityAvailable()) {
        if (sayIfTooTired) TellInRed("Script/Info_TooTired", *this);
    } else if (TryObeyFor(target)) {
        GameActionHandler::RegisterAction(GameActionTypeID::DropDragonOn, &target, 1);
        PlayUserDirectedFeedback();
    }
}

bool Monster::TryObeyFor(DrawnObject& target) {
    if (target.TryReserveForBuild(*this))
        InitiateBuildOnReservedObject(target, UserDirected);
    else if (target.TryReserveForHarvest(*this, UserDirected))
        InitiateHarvestOnReservedObject(target, UserDirected);
    else if (target.Get<WorkableOn>() && target.AvailableForGeneralUse())
        InitiateWorkOnObject(target, UserDirected);
    else
        return false;
    return true;
}

// Orders to many at once sound like one.
void Monster::PlayUserDirectedFeedback() {
    constexpr float k_chanceOfShout = 0.05f;
    static float latest = -1;
    if (std::exchange(latest, engine::Time::Now()) != engine::Time::Now()) {
        AudioManager::PlayAt(SoundClipId::SFX_MonsterUserDirectedActionDrop, nullptr, DrawnObjectPosition());
        engine::Template::CreateAt("ParticleRoot_UserDirectedAction", ActionTarget()->DrawnObjectPosition());
    }
    if (Globals::Chance(k_chanceOfShout))
        Shouts::Shout(ShoutCategoryID::UserDirect, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, *this);
}

// --- Fighting ---

void Monster::InitiatePlayerDirectedAttackOn(DrawnObject& target) {
    constexpr float k_chanceOfBattleCry = 0.15f;
    InitiateAttackOn(target);
    m_userCampIntent.Set(target, MonsterStateID::Attack);
    if (Globals::Chance(k_chanceOfBattleCry))
        Shouts::Shout(ShoutCategoryID::BattleCry, ShoutPrefabID::FloatingTextPro_ShoutYelloPurple, *this);
    const engine::Vec3 center = target.DrawnCenter();
    engine::Template::CreateAt("RedTarget", {center.x, center.y, target.Z() - 1}, target.Root()->Parent());
    AudioManager::PlayAt(SoundClipId::SFX_TargetEnemy, nullptr, center);
}

// One that breaks something leaves it for a zomblin.
static bool CanGoAndFight(const Monster& dragon, const DrawnObject& target) {
    const DrawnObject* fights = dragon.Doing<AttackAction>() ? dragon.ActionTarget() : nullptr;
    return !fights || (target.IsAnEnemy() && !fights->IsAnEnemy());
}
void Monster::TrySendAttackerToTarget(DrawnObject& target) {
    for (Monster* dragon : std::vector(Monsters))
        if (CanGoAndFight(*dragon, target) && dragon->SetToIdleIfInterruptible(true))
            return dragon->InitiatePlayerDirectedAttackOn(target);
}
void Monster::TrySendAllAttackersToTarget(DrawnObject& target) {
    for (Monster* dragon : std::vector(Monsters))
        if (CanGoAndFight(*dragon, target) && dragon->SetToIdleIfInterruptible(true))
            dragon->InitiatePlayerDirectedAttackOn(target);
}

// --- Sending dragons to an object ---

static bool IsFreeOrWanders(const Monster& dragon) {
    return dragon.MonsterState() == MonsterStateID::Idle || dragon.MonsterState() == MonsterStateID::Wander;
}

// Rather one that does nothing. One that does what the player said is left to it.
Monster* Monster::FindAvailableDragon() {
    const auto find = [](auto suits) -> Monster* {
        for (Monster* dragon : std::vector(Monsters))
            if (suits(*dragon) && dragon->AutonomyLevel == Autonomous && dragon->HasWorkCapacityAvailable() &&
                dragon->SetToIdleIfInterruptible(true))
                return dragon;
        return nullptr;
    };
    if (Monster* dragon = find(IsFreeOrWanders)) return dragon;
    if (Monster* dragon =
            find([](const Monster& dragon) { return dragon.MonsterState() != MonsterStateID::Attack; }))
        return dragon;
    return MonsterHomeManager::TryCallOneOut();
}

static bool IsAttacked(const DrawnObject& target) {
    return std::ranges::any_of(Monster::Monsters, [&](const Monster* dragon) {
        return dragon->Doing<AttackAction>() && dragon->ActionTarget() == &target;
    });
}
// Where there are no dragons and no eggs, the player learns what the thing is.
static void TellThatNobodyIsFree(const DrawnObject& target) {
    if (target.HasUsers() || IsAttacked(target)) return;
    if (Monster::Monsters.empty() && DrawnObject::ObjectsOfCategory(CategoryID::Eggs).empty())
        FloatingText::CreateInfoText(target.Definition->Name(), InfoTextColorID::Blue, target);
    else
        TellInRed("Script/Info_NoDragonsAvailable", target);
}

void Monster::TrySendDragonToInteractWithTarget_FromDoubleTap(DrawnObject& target) {
    if (const auto& growing = target.m_harvestTimeoutTimer; growing && growing->Going() && !target.Dead())
        return FloatingText::CreateInfoText(growing->GetDisplayString(2), InfoTextColorID::Blue, target);
    if (!target.HasActionsAvailable(UserDirected)) return;
    Monster* dragon = FindAvailableDragon();
    if (!dragon) return TellThatNobodyIsFree(target);
    dragon->TryWorkFor(target, true);
    target.Deselect();
    ++LevelUtils::levelStats.orderCount;
}

void Monster::SendAllAvailableToWorkOn(DrawnObject& target) {
    if (!target.Get<WorkableOn>() || !target.AvailableForGeneralUse()) return;
    int sent = 0;
    for (Monster* dragon : std::vector(Monsters)) {
        const MonsterStateID state = dragon->MonsterState();
        const bool mayGo =
            IsFreeOrWanders(*dragon) || state == MonsterStateID::Harvest || state == MonsterStateID::DropItem;
        if (!mayGo || dragon->AutonomyLevel != Autonomous || !dragon->HasWorkCapacityAvailable() ||
            !dragon->SetToIdleIfInterruptible(true))
            continue;
        dragon->TryWorkFor(target, true);
        ++sent;
    }
    target.Deselect();
    LevelUtils::levelStats.orderCount += sent;
    if (sent == 0) TellThatNobodyIsFree(target);
}

} // namespace game
