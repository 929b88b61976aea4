/*
 * Shows a row of event popups in the languages and screen shapes that ForEveryLanguageAndShape
 * runs through, and checks that their texts fit. The test enters an event and collects five coin
 * roots there before it builds the popups, because two of the definitions take the id of the
 * running event.
 */
#include "features/events/VGEventManager.h"
#include "features/events/offers/EventEndPopups.h"
#include "tests/features/EventFixture.h"
#include "tests/features/shop/FittingTexts.h"
#include "ui/popups/Modal_EventRewardDialog.h"
#include "ui/popups/Modal_UnlockDPFeature.h"

namespace game {
namespace {

TEST_F(EventFixture, TextsOfLiveEventsFitInEveryLanguage) {
    OpenCamp();
    VGEventManager::EnterEvent();
    Run(4);
    Collect("Event_Coin_3_Root", 5);
    PopupManager::CloseAll();
    const std::string id = VGEventManager::GetCurrentEvent()->EventId();

    const struct {
        const char* name;
        ModalDialogDefinitionPtr popup;
    } popups[]{{"portal", ModalDialogDefinition::Create("ModalEventPortal_UGUI")},
               {"prize", std::make_shared<Modal_EventRewardDefinition>("Chest_1", 2)},
               {"chests", ModalDialogDefinition::Create("ModalGachaShop")},
               {"offers", ModalDialogDefinition::Create("ModalEventDoubleOffer")},
               {"missions", ModalDialogDefinition::Create("ModalFinalEventMissionReward")},
               {"next", std::make_shared<PastEventDefinition>("ModalDialog_LiveEvent_Upsell", id)},
               {"double", std::make_shared<PastEventDefinition>("ModalDialog_LiveEvent_DoubleItems", id)},
               {"power", std::make_shared<UnlockDPFeatureDefinition>("Canvas-Grinding_Event_Unlock", 70)},
               {"camp", std::make_shared<UnlockDPFeatureDefinition>("Canvas-Camp_Event_Unlock", 250)}};
    ForEveryLanguageAndShape([&](const std::string& where) {
        for (const auto& [name, popup] : popups) {
            PopupManager::CloseAll();
            Frames(2);
            // The definitions are built once and shown again for each language, so the previous
            // dialog is closed two frames earlier and its texts can't be measured in place of the
            // new ones.
            PopupManager::Show(popup, PopupAdditionMode::REPLACE);
            Frames(3);
            ExpectTextsFit(where + name + " ");
            // Pictures are kept for two combinations. The name takes the first two letters of
            // where, so "de upright" with the portal gives event_de_portal.png.
            if (!where.starts_with("de upright") && !where.starts_with("ru wide")) continue;
            Run(1);
            Picture(std::string("event_") + where.substr(0, 2) + "_" + name + ".png");
        }
    });
}

} // namespace
} // namespace game
