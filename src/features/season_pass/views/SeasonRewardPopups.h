/*
 * Declares the popups for a claimed reward, the activated gold pass and a season's intro. Only the
 * first has its own definition, which holds the reward and the number the counting starts from.
 * The other two take the plain definition and read the season data themselves. Times are kept in
 * seconds of real time.
 */
#pragma once

#include "engine/ui/widgets/Label.h"
#include "features/season_pass/SeasonData.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

class Component_UGUI_DrawnObjectIcon;

// Made before the reward is given, so that the player sees his purse fill.
struct SeasonRewardClaimedDefinition : ModalDialogDefinition {
    // Reads the current balance or boost, so the moment of construction matters: before the claim,
    // and after any earlier boosts have been claimed.
    explicit SeasonRewardClaimedDefinition(SeasonQuestRewardData reward);

    SeasonQuestRewardData Reward;
    // In units of the currency, or in percent for a boost. It stays 0 for rewards that have
    // neither.
    int AnimateResourceAmountFrom = 0;
};

// The reward on rays. A tap goes on.
class ModalRoyalPassRewardClaimed : public ModalView<SeasonRewardClaimedDefinition, UGUI_ModalDialog> {
    COMPONENT(ModalRoyalPassRewardClaimed, UGUI_ModalDialog)
public:
    engine::Ref<Component_UGUI_DrawnObjectIcon> IconReward;
    // LabelRarity is shown only for camp objects that have a rarity, and LabelAmount for
    // everything but camp objects.
    engine::Ref<engine::Label> LabelTitle, LabelRarity, LabelDescription, LabelAmount;
    FIELDS(ModalRoyalPassRewardClaimed, IconReward, LabelTitle, LabelRarity, LabelDescription, LabelAmount)

    void OnTappedAnywhere();
    METHODS(ModalRoyalPassRewardClaimed, OnTappedAnywhere)

    void Tick() override;

protected:
    void Fill(const SeasonRewardClaimedDefinition& definition) override;

private:
    // Set by Fill; Tick and OnTappedAnywhere work out from it how far the popup has come.
    double m_shownAt = 0;
};

// The gold pass is the player's.
class Component_UGUI_ModalGoldPassActivated : public UGUI_ModalDialog {
    COMPONENT(Component_UGUI_ModalGoldPassActivated, UGUI_ModalDialog)
public:
    // The season's dragon replaces the children of the first; the second is the hint that Tick
    // turns on once a tap is accepted.
    engine::Ref<engine::Object> DragonImageContainer, TapToGoOn;
    FIELDS(Component_UGUI_ModalGoldPassActivated, DragonImageContainer, TapToGoOn)

    void OnTappedAnywhere();
    METHODS(Component_UGUI_ModalGoldPassActivated, OnTappedAnywhere)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
    void Tick() override;

private:
    bool CanGoOn() const;
    double m_shownAt = 0;
};

// A season has begun, or the player finds it while it runs.
class Component_UGUI_ModalSeasonIntro : public UGUI_UpgradedModalDialog {
    COMPONENT(Component_UGUI_ModalSeasonIntro, UGUI_UpgradedModalDialog)
public:
    engine::Ref<engine::Label> Title;
    // Required, unlike the dragon's container above: if no art can be placed here, the intro
    // refuses to open.
    engine::Ref<engine::Object> ContainerTeaserImage;
    FIELDS(Component_UGUI_ModalSeasonIntro, Title, ContainerTeaserImage)

    void OnCloseClicked();
    void OnGoClicked();
    METHODS(Component_UGUI_ModalSeasonIntro, OnCloseClicked, OnGoClicked)

    void InitFromDefinition(const ModalDialogDefinitionPtr& definition) override;
};

} // namespace game
