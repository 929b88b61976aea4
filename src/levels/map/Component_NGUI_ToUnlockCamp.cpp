// On the world map: how many levels are left until the camp opens.
#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/object/Register.h"
#include "engine/ui/widgets/Label.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/hud/HudButton.h"

#include <algorithm>

namespace game {

static int LevelsLeftUntilCamp() {
    constexpr int k_numLevelsToUnlockCamp = 6;
    constexpr int k_numLevelsBeforeWhichDoNotShow = 2; // then there is enough to learn
    const LevelData* unlocking = LevelDataManager::Find("Level_Grasslands_2");
    const int won = LevelDataManager::GetNumLevelsWon();
    if (!unlocking || unlocking->EverCompleted() || won <= k_numLevelsBeforeWhichDoNotShow) return 0;
    return std::max(k_numLevelsToUnlockCamp - won, 1);
}

class Component_NGUI_ToUnlockCamp : public engine::Component {
    COMPONENT(Component_NGUI_ToUnlockCamp, engine::Component)
public:
    engine::Ref<engine::Label> m_label;
    FIELDS(Component_NGUI_ToUnlockCamp, m_label)

    void OnEnabled() override {
        UIUtils::SafeSetText(m_label, Localization::Translate("Script/ToUnlockCamp", LevelsLeftUntilCamp()));
    }
};
REGISTER_COMPONENT(Component_NGUI_ToUnlockCamp)

static const HudButton s_toUnlockCamp({.look = "hud/ToUnlockCamp",
                                       .group = HudGroup::People,
                                       .order = 3,
                                       .places = {HudButtonInfo::InWorldMap},
                                       .applies = [] { return LevelsLeftUntilCamp() > 0; }});

} // namespace game
