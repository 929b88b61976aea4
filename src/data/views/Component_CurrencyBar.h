#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <vector>

namespace engine {
class Label;
class Slider;
} // namespace engine

namespace game {

// One currency on the screen of a level or map: its amount, counted up and down, and how full the wallet is.
class Component_CurrencyBar final : public engine::Component {
    COMPONENT(Component_CurrencyBar, engine::Component)

public:
    CurrencyID m_currencyType = CurrencyID::Emblems;
    engine::Ref<engine::Label> m_valueLabel;
    engine::Ref<engine::Object> m_iconSprite;
    engine::Ref<engine::Slider> m_progressBar;
    std::vector<engine::Ref<engine::Object>> m_goldPassObjects; // shown while the gold pass is active
    engine::Ref<engine::Label> m_buffLabel;                     // how much it adds; may be missing
    engine::Vec2 _tooltipOffset;
    FIELDS(Component_CurrencyBar, m_currencyType, m_valueLabel, m_iconSprite, m_progressBar,
           m_goldPassObjects, m_buffLabel, _tooltipOffset)

    // The icon of its bar on the screen, or of another; null when there is none.
    static engine::Object* IconOf(CurrencyID currency);
    // Where the icon of the currency's bar stands in the board's world; its origin when no bar shows.
    static engine::Vec2 WorldPositionOf(CurrencyID currency);

    void GoldPassTagClick();
    void BT_ShowInfo();
    METHODS(Component_CurrencyBar, GoldPassTagClick, BT_ShowInfo)

    void BeginOnFirstFrame() override;
    void Tick() override;

private:
    void RefreshGoldPassStatus();
    bool Update_NumberLabel(); // true when the number has changed
    void Update_Fill();

    int m_previousMax = 0;
    int m_currentDisplayAmount = 0;
    double m_lastHit = 0, m_nextRefresh = 0;
};

} // namespace game
