// On the world map: how many levels are left until the camp opens.
#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "levels/data/LevelDataManager.h"
#include "levels/map/WorldMapManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

namespace game {

static bool ShowsLevelsLeft() {
    constexpr int k_numLevelsBeforeWhichDoNotShow = 2; // then there is enough to learn
    return WorldMapManager::LevelsLeftUntilCamp() > 0 &&
           LevelDataManager::GetNumLevelsWon() > k_numLevelsBeforeWhichDoNotShow;
}

class Component_NGUI_ToUnlockCamp : public engine::Component {
    COMPONENT(Component_NGUI_ToUnlockCamp, engine::Component)
public:
    engine::Ref<engine::Label> m_label;
    FIELDS(Component_NGUI_ToUnlockCamp, m_label)

    void OnEnabled() override {
        UIUtils::SafeSetText(
            m_label, Localization::Translate("Script/ToUnlockCamp", WorldMapManager::LevelsLeftUntilCamp()));
    }
};
REGISTER_COMPONENT(Component_NGUI_ToUnlockCamp)

static const HudButton s_toUnlockCamp({.look = "hud/ToUnlockCamp",
                                       .group = HudGroup::People,
                                       .order = 3,
                                       .places = {HudButtonInfo::InWorldMap},
                                       .applies = ShowsLevelsLeft});

} // namespace game
