#pragma once

#include "beings/actions/BeingAction.h"

#include <string>

namespace game {

class Cell;
class Enemy;

// Goes to a living tile and drains it until it is dead. What it has drained stays so for the next one.
class KillTileAction : public BeingAction {
public:
    KillTileAction(Enemy& zomblin, Cell& tile) : m_zomblin(zomblin), m_tile(&tile) {}

    bool Step() override;
    void Stop() override;
    bool TryInterrupt(bool) override { return false; }
    const char* Clip() const override { return m_arrived ? "Zomblin_Drain" : nullptr; }

private:
    void Begin();
    std::string EffectKey() const;

    Enemy& m_zomblin;
    engine::Ref<Cell> m_tile;
    bool m_arrived = false;
    int m_hum = -1; // while it drains
};

} // namespace game
