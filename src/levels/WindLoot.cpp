#include "levels/WindLoot.h"

#include "beings/dragons/Monster.h"
#include "board/PlaceRules.h"
#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
#include "board/touch/InputManager.h"
#include "board/view/CameraManager.h"
#include "data/Globals.h"
#include "engine/base/Time.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/LevelUtils.h"
#include "levels/data/LevelData.h"
#include "presentation/FloatingText.h"
#include "presentation/TomeTipManager.h"
#include "ui/GuiManager.h"

#include <cmath>

namespace game {

using engine::Time::Delta;

REGISTER_COMPONENT(Component_WindCarried)

static constexpr RangeF k_pauseWhileAllSleep{6, 120}; // seconds, in the camp

WindLoot::WindLoot(const WindLootData& data)
    : m_loot(data.LootTableID),
      m_speed(data.SpeedRange),
      m_countPerWave(data.CountPerWaveRange),
      m_untilNextItem(data.SpawnDelayRange),
      m_untilNextWave(data.WaveDelayRange) {
    BeginWave();
}

void WindLoot::BeginWave() {
    m_spawnsLeftThisWave = std::max(m_countPerWave.Random(), 1);
}

void WindLoot::Update() {
    if (m_spawnsLeftThisWave == 0) {
        m_untilNextWave.Update(Delta());
        if (m_untilNextWave.Done()) BeginWave(); // its first gift is due at once
        return;
    }
    m_untilNextItem.Update(Delta());
    if (m_untilNextItem.Going()) return;
    if (--m_spawnsLeftThisWave > 0) {
        m_untilNextItem.Reset();
    } else {
        m_untilNextWave.Reset();
        if (PlaceRules::Here().dragonsLiveHere && Monster::AllMonstersAlseep())
            m_untilNextWave.Set(k_pauseWhileAllSleep);
    }
    SpawnAWindLootItem();
}

void WindLoot::SpawnAWindLootItem() {
    LootTable* loot = m_loot.LootTable();
    DrawnObject* item = loot ? loot->Drop(ItemSource::Custom(ItemSource::CustomSourceWindLoot)) : nullptr;
    if (!item) return GuiManager::ErrorMessage("Failed to spawn wind loot!  loot=" + m_loot.Name());
    item->Owner()->Add<Component_WindCarried>()->Init(m_speed.Random());
}

void WindLoot::AllCampMonstersAsleep() {
    if (m_spawnsLeftThisWave > 0) return;
    const float soon = k_pauseWhileAllSleep.Random();
    if (m_untilNextWave.TimeLeft() > soon) m_untilNextWave.AddTime(soon - m_untilNextWave.TimeLeft());
}

void Component_WindCarried::Init(float speed) {
    m_speed = speed;
    auto& item = *Get<DrawnObject>();
    const engine::Rect band = GuiManager::GetWorldSpaceRectOfScreenByRatio(-0.3f, 0.75f, -0.1f, 0.45f);
    const float height = item.DrawnBounds().max.y - item.Y();
    item.SetRootPosition(Globals::Random(band.x, band.x + band.width),
                         Globals::Random(band.y, band.y + band.height) - height);
    m_dandelion = engine::Template::CreateAt("WindDandelion", FloatingText::PlaceOver(item), Owner());
}
void Component_WindCarried::OnDestroyed() {
    Destroy(m_dandelion.Get());
}

void Component_WindCarried::Tick() {
    constexpr float k_killWhenThisFarPastBoardRatio = 0.35f;
    if (Game::IsSimulationPaused()) return;
    if (IsCaught()) return Destroy(this);
    auto& item = *Get<DrawnObject>();
    if (item.State() == MatchStateID::Idle && !item.Selected()) {
        const float rise = 0.2f * std::sin(1.6f * float(engine::Time::Now()));
        item.MoveRootPosition(engine::Vec2{m_speed, rise} * Delta());
    }
    ExplainOnceInSight();
    const engine::Bounds& board = Board::Instance()->WorldBounds();
    if (item.X() > board.max.x + k_killWhenThisFarPastBoardRatio * (board.max.x - board.min.x))
        item.DestroyDrawnObject(item.DeathReason());
}

// Or he thinks that the wind takes his own things. Who has just arrived hears of other things first, and a
// busy hand would close the tip unread. Nor while the view is on its way elsewhere.
void Component_WindCarried::ExplainOnceInSight() {
    constexpr float k_arriving = 30, k_rest = 2; // seconds of play
    const bool isBusy = InputManager::IsDown(KeyInputID::MainAction) ||
                        CameraManager::Instance()->State() != CameraStateID::Idle;
    m_rested = isBusy ? 0 : m_rested + Delta();
    if (m_wasInSight || m_rested < k_rest || LevelUtils::levelStats.seconds < k_arriving) return;
    const engine::Rect sight = GuiManager::GetWorldSpaceRectOfScreenByRatio(0.15f, 0.15f, 0.85f, 0.85f);
    if (!sight.Contains(Get<DrawnObject>()->Position2D())) return;
    m_wasInSight = true;
    TomeTipManager::ShowGameTip(GameTipTypeID::Tip_WindGifts);
}

// What was touched is the player's. Unless the finger put it somewhere, it flies to a free place.
bool Component_WindCarried::IsCaught() {
    auto& item = *Get<DrawnObject>();
    if (item.Selected() && !std::exchange(m_wasHeld, true)) Destroy(m_dandelion.Get());
    if (item.m_metaCell) return true;
    if (!m_wasHeld || InputManager::MainActionDown() || item.State() != MatchStateID::Idle) return false;
    if (item.RequiresCellPlacement() || !Board::Instance()->InBounds_WorldSpace(item.Position2D(), true))
        Globals::MoveDropToFreeMetaCell_OrShoveIntoOrb(item, false, ObjectPlacementMoveTypeID::Swoop);
    return true;
}

} // namespace game
