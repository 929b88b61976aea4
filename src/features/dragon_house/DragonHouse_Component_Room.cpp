/*
 * Shows the mood of one room on a label and lets its badge hop when the number changes. The first
 * frame finds the zone from the square above it and makes the label; Tick does nothing until that
 * has happened.
 */
#include "features/dragon_house/DragonHouse_Component_Room.h"

#include "board/behaviours/Component_ProgressMeter.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "engine/anim/Tween.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "features/dragon_house/DragonHouseManager.h"

namespace game {

REGISTER_COMPONENT(DragonHouse_Component_Room)

void DragonHouse_Component_Room::BeginOnFirstFrame() {
    const Cell* square = Owner()->GetInParents<Cell>();
    if (!square) return;
    m_zone = Board::Instance()->GetZoneIdFromCellCoordinates(square->XIndex(), square->YIndex());
    m_label = Owner()->Add<Component_ProgressMeter>();
    m_label->Init(Owner(), "DH_MoodPoints_Room", 0, true);
}

void DragonHouse_Component_Room::Tick() {
    const int mood = DragonHouseManager::GetRoomMoodPoints(m_zone);
    // The label is tested first, so m_shown keeps its -1 until there is one, and even a mood of 0
    // gets written.
    if (!m_label || std::exchange(m_shown, mood) == mood) return;
    m_label->SetText(std::to_string(mood));
    engine::Object* badge = m_label->ProgressBar()->Find("Badge");
    if (engine::Tween::CountNamed(badge, "Hop") == 0)
        engine::Tween::PunchScale(badge, {0.3f, 0.3f}, 0.4f).Named("Hop");
}

} // namespace game
