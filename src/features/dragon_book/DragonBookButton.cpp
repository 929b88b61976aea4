// The way into the dragon book.
#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Monster.h"
#include "board/objects/DrawnObject.h"
#include "config/ExperimentData.h"
#include "engine/base/Time.h"
#include "engine/object/Register.h"
#include "features/dragon_book/DragonBookView.h"
#include "game/Game.h"
#include "presentation/BouncingArrow.h"
#include "presentation/TomeTipManager.h"
#include "presentation/VGCinematicController.h"
#include "ui/hud/HudButton.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

// Two looks of one book.
struct DragonBookExperimentData {
    bool s_UseNewDragonbook = false;
    FIELDS_NAMED(DragonBookExperimentData, (s_UseNewDragonbook, "use_new_dragonbook"))
};
static const ExperimentData<DragonBookExperimentData> s_dragonBookExperiment("hc_scalabledragons");

// Says what the new button is for, but not right after another explanation.
class HUD_Button_DragonBook : public engine::Component {
    COMPONENT(HUD_Button_DragonBook, engine::Component)

public:
    void Tick() override {
        constexpr float k_rest = 20;
        const bool isHeld = VGCinematicController::IsInCinematic() || PopupManager::CurrentDialog();
        m_secondsFree = isHeld ? 0 : m_secondsFree + engine::Time::Delta();
        if (m_secondsFree < k_rest) return;
        TomeTipManager::ShowGameTip(GameTipTypeID::Tip_DragonBook);
        SetEnabled(false);
    }

private:
    float m_secondsFree = 0; // since something else held the player
};
REGISTER_COMPONENT(HUD_Button_DragonBook)

static void OpenDragonBook() {
    VGAnalyticsHelper::SendUIEvent("InGame", "DragonBook");
    VGAnalyticsHelper::SendMemoryStatsEvent("dragon_book_opened", true);
    BouncingArrow::Disable(HelpArrowTypeID::DragonBook);
    TomeTipManager::SaveCompletedState(
        engine::EnumName(GameTipTypeID::Tip_DragonBook)); // he found it himself
    const char* look =
        s_dragonBookExperiment->s_UseNewDragonbook ? "ModalDragonBook_UGUI" : "ModalDragonBook_v2";
    PopupManager::Show(std::make_shared<DragonBookDefinition>(look), PopupAdditionMode::STACK);
}

// Three alike can be merged there.
static bool IsThereATrio() {
    return std::ranges::any_of(Monster::Monsters, [](const Monster* dragon) {
        return DrawnObject::GetObjectCountOfType(*dragon->Definition) >= 3;
    });
}
static bool IsThereEnoughToRead() {
    constexpr int k_leastDragonPower = 5;
    return Game::InHomeCampArea() &&
           (DrawnObject::TotalDragonPower() >= k_leastDragonPower || IsThereATrio());
}

static const HudButton
    s_dragonBookButton({.look = "hud/DragonBook",
                        .group = HudGroup::Main,
                        .order = 2,
                        .places = {HudButtonInfo::InHomeCampLevel},
                        .applies = IsThereEnoughToRead,
                        .badge = [] { return HudBadge{.count = DrawnObject::CountMergesForDragonBookPIP()}; },
                        .clicked = OpenDragonBook});

} // namespace game
