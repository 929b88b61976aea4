/*
 * Fills the three kinds of tiles on which a mission is prepared: the altar a dragon stands on, the
 * card of a dragon to choose, and the flask. Each Show takes the whole state from its caller and
 * sets the widgets from it; only the altar remembers something, namely whom it showed last, to
 * know when to play the drop. Taps leave through the tapped callback, which the owner has to set
 * before the first tap.
 */
#include "features/dragon_missions/MissionAltar.h"

#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/StateSwitch.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/RectTransform.h"
#include "features/dragon_missions/DragonAttributeViewSet.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(DragonMissionsDragonSlotView)
REGISTER_COMPONENT(DragonMissionsDragonCard)
REGISTER_COMPONENT(DragonMissionsBoosterCard)

using engine::Tween;
using engine::Vec2;

// --- The altar ---

void DragonMissionsDragonSlotView::Show(State state, const MissionPreparation::Choice& dragon,
                                        DragonMissionDragonAttribute element) {
    constexpr float k_chosenOnly = 0.6f, k_above = 40, k_seconds = 0.28f;
    // The name of the enum value is the name of the state in the switch, so renaming one means
    // renaming the other.
    UIUtils::SafeSetState(SlotStateSwitch, engine::EnumName(state));
    if (AttributeView) AttributeView->Render(element);
    const MatchObjectDefinition* kind = dragon.Kind();
    // A dragon can be shown without being assigned yet. It is then drawn at 0.6 alpha, and its
    // power and price stay hidden.
    const bool isStanding = kind && state == State::Assigned;
    UIUtils::SafeSetActive(Dragon.Get(), kind != nullptr);
    if (Dragon && kind) {
        Dragon->CreateLayeredObject(kind->PrefabName, false);
        Dragon->SetAlpha(isStanding ? 1 : k_chosenOnly);
    }
    // The number is part of the key, so that changing between two dragons of the same kind still
    // counts as a change.
    const std::string shown = kind ? kind->PrefabName + std::to_string(dragon.own) : "";
    // The exchange comes first in the condition, so an emptied altar is remembered as well, and
    // the same dragon drops again when it returns. Another Show with the same dragon leaves the
    // icon alone.
    if (std::exchange(m_shown, shown) != shown && kind && Dragon) { // it drops down
        engine::Object* icon = Dragon->Owner();
        // A drop or punch may still be running from the dragon before. It is stopped and the scale
        // put back to 1, or the new icon could keep a squashed size.
        Tween::StopAll(icon);
        icon->SetLocalScale(1);
        // InQuad speeds up like a fall: after half the time the icon has come down only from 40 to
        // 30. The punch follows when it lands.
        Tween::Value(icon, k_above, 0, k_seconds,
                     [rect = engine::RectTransform::Of(icon)](float height) {
                         rect->SetAnchoredPosition({0, height});
                     })
            .With(engine::Ease::InQuad)
            .OnComplete([icon] { Tween::PunchScale(icon, Vec2{0.12f, -0.12f}, 0.35f); });
    }
    UIUtils::SafeSetActive(Power.Get(), isStanding);
    UIUtils::SafeSetText(DragonPowerLabel, kind ? std::to_string(kind->DragonPower) : "");
    UIUtils::SafeSetActive(Gems.Get(), isStanding && dragon.hired);
    UIUtils::SafeSetText(GemCostLabel, std::to_string(dragon.GemCost()));
}

// --- A card ---

void DragonMissionsDragonCard::Show(const MissionPreparation::Choice& dragon, const std::string& name,
                                    bool isSelected, const std::string& reasonTerm) {
    const MatchObjectDefinition* kind = dragon.Kind();
    // Without a definition the card keeps whatever it showed before.
    if (!kind) return;
    UIUtils::SafeSetState(SelectedStateSwitch, isSelected ? "Selected" : "Unselected");
    UIUtils::SafeSetActive(UnavailabilityScrim.Get(), !reasonTerm.empty());
    // The reason wins over the name, and a dragon without a name of its own gets the short name of
    // its kind. The reason is a term to translate, not finished text.
    UIUtils::SafeSetText(DragonNameLabel, !reasonTerm.empty() ? Localization::Translate(reasonTerm)
                                          : name.empty()      ? kind->NameShort()
                                                              : name);
    UIUtils::SafeSetText(DragonLevelLabel, Localization::Translate("Script/ObjectLevelLabel_WithNumber",
                                                                   std::to_string(kind->VisibleLevel)));
    UIUtils::SafeSetText(DragonPowerLabel, std::to_string(kind->DragonPower));
    UIUtils::SafeSetActive(DragonLevelLabel, !dragon.hired); // there stands its price
    UIUtils::SafeSetActive(Gems.Get(), dragon.hired.has_value());
    UIUtils::SafeSetText(GemCostLabel, std::to_string(dragon.GemCost()));
    if (Dragon) {
        Dragon->CreateLayeredObject(kind->PrefabName, {.removeParticleSystems = true, .killTweens = true});
        Dragon->SetColor(reasonTerm.empty() ? engine::Color{1, 1, 1} : engine::Color{0.6f, 0.6f, 0.6f});
    }
    if (AttributeViews) AttributeViews->TryRenderMatchObjectDragonAttributes(kind);
}

// --- A flask ---

void DragonMissionsBoosterCard::Show(const std::string& boosterId, bool isSelected, int left) {
    const DragonMissionBooster* booster = DragonMissionTables::Get().boosters.Find(boosterId);
    // The selection is asked first, so a selected place shows "Selected" even when no booster is
    // found for the id.
    UIUtils::SafeSetState(StatusStateSwitch, isSelected ? "Selected" : booster ? "Filled" : "Empty");
    UIUtils::SafeSetText(BoosterSizeText, booster ? Localization::Translate(booster->SizeLocKey) : "");
    // Three of them left give "x3" and no price, none left gives the price alone, and the default
    // of -1 gives neither.
    UIUtils::SafeSetText(InventoryCountLabel, booster && left > 0 ? "x" + std::to_string(left) : "");
    UIUtils::SafeSetActive(Gems.Get(), booster && left == 0);
    UIUtils::SafeSetText(GemCostLabel, booster ? std::to_string(booster->GemCost) : "");
}

} // namespace game
