#pragma once

#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/dragon_book/DragonBook.h"
#include "ui/lists/VGScrollViewElement.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

struct DragonBookTabData : VGScrollViewElementData {
    DragonBookTab tab;
    bool isChosen = false;
    bool Equals(const VGScrollViewElementData& other) const override;
};

class DragonBookTabView : public VGScrollViewElement {
    COMPONENT(DragonBookTabView, VGScrollViewElement)
public:
    engine::Ref<engine::RectTransform> look; // rises when it is chosen
    engine::Ref<engine::Picture> border;
    engine::Ref<engine::Object> discovered, undiscovered, newBadge, eventBadge, mergeIndicator, dpContainer,
        dpActive;
    engine::Ref<Component_UGUI_DrawnObjectIcon> icon;
    engine::Ref<engine::Label> breedName, dpAmount, dpAmountActive, itemCount;
    FIELDS(DragonBookTabView, look, border, discovered, undiscovered, newBadge, eventBadge, mergeIndicator,
           dpContainer, dpActive, icon, breedName, dpAmount, dpAmountActive, itemCount)

    void OnTap();
    METHODS(DragonBookTabView, OnTap)

    void Render() override;

private:
    void Rise(const DragonBookTabData& data);
    void SetRisen(float share);

    std::string m_shown; // a breed
    float m_risen = 0;   // 1 for the chosen one
};

struct DragonBookItemData : VGScrollViewElementData {
    DragonBookItem item;
    DragonBreed breed;
    float comesAfter = -1; // seconds; negative: it is there already
    bool Equals(const VGScrollViewElementData& other) const override;
};

class DragonBookItemView : public VGScrollViewElement {
    COMPONENT(DragonBookItemView, VGScrollViewElement)
public:
    engine::Ref<engine::Object> card, frameSilver, frameGold;
    engine::Ref<engine::RectTransform> circle;
    engine::Ref<engine::Picture> light;
    engine::Ref<Component_UGUI_DrawnObjectIcon> icon;
    engine::Ref<engine::Object> pencil, levelContainer, dragonPowerContainer, onDragonMissionBadge;
    engine::Ref<engine::Label> nameLabel, levelLabel, dragonPowerLabel, mergeButtonLabel;
    engine::Ref<engine::Button> renameButton, mergeButton;
    std::vector<float> sizes; // of a dragon's picture, by its level
    FIELDS(DragonBookItemView, card, frameSilver, frameGold, circle, light, icon, pencil, levelContainer,
           dragonPowerContainer, onDragonMissionBadge, nameLabel, levelLabel, dragonPowerLabel,
           mergeButtonLabel, renameButton, mergeButton, sizes)

    void OnInfo();
    void OnRename();
    void OnMerge();
    METHODS(DragonBookItemView, OnInfo, OnRename, OnMerge)

    void Render() override;
    void OnActivate() override;

private:
    void ShowPicture(const DragonBookItemData& data);
    void ShowTexts(const DragonBookItem& item);
};

} // namespace game
