#include "features/dragon_book/DragonBookCards.h"

#include "beings/dragons/Modal_SetDragonName.h"
#include "board/behaviours/Component_NGUI_DrawnObjectIcon.h"
#include "board/behaviours/Component_UGUI_DrawnObjectIcon.h"
#include "board/objects/discovery/ShowsKind.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/anim/Tween.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "features/dragon_book/DragonBookMetal.h"
#include "features/dragon_book/DragonBookView.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"

namespace game {

REGISTER_COMPONENT(DragonBookTabView)
REGISTER_COMPONENT(DragonBookItemView)

using engine::Color;
using engine::Tween;

// --- Tabs ---

bool DragonBookTabData::Equals(const VGScrollViewElementData& other) const {
    const auto* tabOther = dynamic_cast<const DragonBookTabData*>(&other);
    return tabOther && tabOther->tab.breed.id == tab.breed.id;
}

void DragonBookTabView::Render() {
    const auto& data = *DataAs<DragonBookTabData>();
    const DragonBookTab& tab = data.tab;
    const DragonBookMetal& metal = DragonBookMetal::Of(tab.breed.rarity);
    constexpr Color k_dull{0.68f, 0.66f, 0.6f};
    UIUtils::SafeSetActive(discovered, tab.isDiscovered);
    UIUtils::SafeSetActive(undiscovered, !tab.isDiscovered);
    UIUtils::SafeSetSprite(
        border, engine::SpriteLibrary::Get(tab.isDiscovered ? metal.Sprite() : "DragonBookTabSilver"));
    UIUtils::SafeSetColor(border, tab.isDiscovered ? Color() : k_dull);
    UIUtils::SafeSetActive(newBadge, tab.isDiscovered && !tab.isSeen);
    UIUtils::SafeSetActive(eventBadge, tab.breed.rarity == RarityID::Event);
    UIUtils::SafeSetActive(mergeIndicator, tab.CanMerge());
    if (tab.isDiscovered) {
        if (icon && !tab.egg.empty()) icon->CreateLayeredObject(tab.egg);
        UIUtils::SafeSetText(breedName, Localization::Translate(tab.breed.shortNameKey));
        metal.Write(breedName);
        const std::string power = std::to_string(tab.DragonPower());
        UIUtils::SafeSetText(dpAmount, power);
        UIUtils::SafeSetText(dpAmountActive, power);
        UIUtils::SafeSetText(itemCount, "x" + std::to_string(tab.items.size()));
    }
    UIUtils::SafeSetActive(dpContainer, !data.isChosen);
    UIUtils::SafeSetActive(itemCount ? itemCount->Owner()->Parent() : nullptr, !data.isChosen);
    UIUtils::SafeSetActive(dpActive, data.isChosen);
    Rise(data);
}

void DragonBookTabView::Rise(const DragonBookTabData& data) {
    const float target = data.isChosen ? 1 : 0;
    const bool isOther = std::exchange(m_shown, data.tab.breed.id) != data.tab.breed.id;
    Tween::StopNamed(Owner(), "Rise");
    if (isOther || !Owner()->IsActiveInScene()) return SetRisen(target);
    if (m_risen == target) return;
    Tween::Value(Owner(), m_risen, target, data.isChosen ? 0.2f : 0.15f,
                 [this](float share) { SetRisen(share); })
        .Named("Rise")
        .With(data.isChosen ? engine::Ease::OutBack : engine::Ease::OutQuad);
}

// The chosen one covers the edge of the page below.
void DragonBookTabView::SetRisen(float share) {
    constexpr float k_height = 129, k_rise = 18, k_edge = 6, k_eggGrows = 0.12f;
    m_risen = share;
    look->SetHeight(k_height + share * (k_rise + k_edge));
    look->SetAnchoredPosition({look->AnchoredPosition().x, k_edge * (1 - share)});
    if (icon) icon->Owner()->SetLocalScale(1 + k_eggGrows * share);
}

void DragonBookTabView::OnTap() {
    const DragonBookTab tab = DataAs<DragonBookTabData>()->tab; // choosing replaces it
    if (tab.isDiscovered) Owner()->GetInParents<DragonBookView>()->Choose(tab.breed.id);
}

// --- Cards ---

bool DragonBookItemData::Equals(const VGScrollViewElementData& other) const {
    const auto* itemOther = dynamic_cast<const DragonBookItemData*>(&other);
    return itemOther && itemOther->item.guid == item.guid;
}

void DragonBookItemView::Render() {
    const auto& data = *DataAs<DragonBookItemData>();
    const DragonBookItem& item = data.item;
    const RarityID rarity = data.breed.rarity;
    UIUtils::SafeSetActive(frameSilver, rarity == RarityID::Rare);
    UIUtils::SafeSetActive(frameGold, rarity == RarityID::Premium || rarity == RarityID::Event);
    UIUtils::SafeSetActive(pencil, item.isDragon);
    UIUtils::SafeSetInteractable(renameButton, item.isDragon);
    UIUtils::SafeSetActive(levelContainer, item.isDragon);
    UIUtils::SafeSetActive(mergeButton, item.merge > 0);
    UIUtils::SafeSetActive(dragonPowerContainer, item.isDragon && item.merge == 0);
    UIUtils::SafeSetActive(onDragonMissionBadge, item.isOnMission);
    ShowTexts(item);
    ShowPicture(data);
    ShowsKind::ShowIn(*Owner(), item.kind);
}

// The player's own names stay on one line.
void DragonBookItemView::ShowTexts(const DragonBookItem& item) {
    constexpr Color k_named{0.35f, 0.2f, 0.09f}, k_nameless{0.64f, 0.5f, 0.82f};
    constexpr float k_dragonsLine = 40, k_eggsLines = 62;
    UIUtils::SafeSetText(nameLabel, item.name.empty() ? Modal_SetDragonName::k_NO_NAME_FLAG() : item.name);
    UIUtils::SafeSetColor(nameLabel, item.name.empty() ? k_nameless : k_named);
    if (nameLabel) {
        nameLabel->cuts = item.isDragon && !item.name.empty();
        nameLabel->wrap = !nameLabel->cuts;
    }
    if (renameButton) renameButton->GetRect().SetHeight(item.isDragon ? k_dragonsLine : k_eggsLines);
    UIUtils::SafeSetText(levelLabel,
                         Localization::Translate("Script/ObjectLevelLabel_WithNumber", item.kind->ItemLevel));
    UIUtils::SafeSetText(dragonPowerLabel, std::to_string(item.kind->DragonPower));
    UIUtils::SafeSetText(mergeButtonLabel, Localization::Translate("Script/MergeN", item.merge));
}

static Color LightOf(const DragonBreed& breed) {
    using enum DragonMissionDragonAttribute;
    switch (breed.attributes.empty() ? Any : breed.attributes.front()) {
    case Fire:
        return {1, 0.83f, 0.75f};
    case Plant:
        return {0.84f, 0.94f, 0.72f};
    case Water:
        return {0.74f, 0.91f, 0.98f};
    case Earth:
        return {0.87f, 0.85f, 0.8f};
    case Fairy:
    case Crystal:
        return {0.87f, 0.79f, 0.98f};
    case Toxic:
        return {0.99f, 0.8f, 0.86f};
    case Light:
        return {1, 0.9f, 0.6f};
    case Cosmic:
        return {0.79f, 0.82f, 0.99f};
    default:
        return {0.95f, 0.9f, 0.8f};
    }
}

void DragonBookItemView::ShowPicture(const DragonBookItemData& data) {
    constexpr float k_dragonsAt = -64, k_eggsAt = -110; // nothing follows below an egg
    constexpr Color k_away{0.82f, 0.82f, 0.82f};
    const DragonBookItem& item = data.item;
    if (circle) circle->SetAnchoredPosition({0, item.isDragon ? k_dragonsAt : k_eggsAt});
    UIUtils::SafeSetColor(light, item.isOnMission ? k_away : LightOf(data.breed));
    if (!icon) return;
    icon->CreateLayeredObject(item.kind->PrefabName);
    const int level = item.kind->VisibleLevel, stage = level > 6 ? level - 6 : level; // small again from 7 on
    const bool isGrown = stage >= 2 && stage <= int(sizes.size());
    if (auto* picture = icon->Get<Component_NGUI_DrawnObjectIcon>(); picture && !sizes.empty())
        picture->SetIconScale(sizes[isGrown ? std::size_t(stage - 1) : 0]);
}

void DragonBookItemView::OnActivate() {
    constexpr float k_way = 40, k_seconds = 0.25f;
    const float after = std::exchange(static_cast<DragonBookItemData&>(*Data()).comesAfter, -1.f);
    if (after < 0) return;
    const auto show = [this](float share) {
        card->Get<engine::RectTransform>()->SetAnchoredPosition({k_way * (1 - share), 0});
        card->GetOrAdd<engine::CanvasGroup>()->alpha = share;
    };
    Tween::StopAll(card);
    show(0);
    Tween::Value(card, 0, 1, k_seconds, show).After(after);
}

static DragonBookView& BookOf(const engine::Component& card) {
    return *card.Owner()->GetInParents<DragonBookView>();
}
void DragonBookItemView::OnInfo() {
    BookOf(*this).ShowInfo(DataAs<DragonBookItemData>()->item);
}
void DragonBookItemView::OnRename() {
    BookOf(*this).Rename(DataAs<DragonBookItemData>()->item);
}
void DragonBookItemView::OnMerge() {
    BookOf(*this).AskToMerge(DataAs<DragonBookItemData>()->item);
}

} // namespace game
