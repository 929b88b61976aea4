#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "ui/popups/ModalDialogDefinition.h"

namespace engine {
class Animator;
class Label;
} // namespace engine

namespace game {

// A banner that celebrates: it goes by itself, or with a text below on the next tap. A scene holds one by a
// holder, whose `victoryPopup` it is.
class Component_VictoryPopup : public engine::Component {
    COMPONENT(Component_VictoryPopup, engine::Component)
public:
    engine::Ref<Component_VictoryPopup> victoryPopup;
    engine::Ref<engine::Label> title, description;
    engine::Ref<engine::Object> bulletPanel;
    engine::Ref<engine::Animator> animator;
    FIELDS(Component_VictoryPopup, victoryPopup, title, description, bulletPanel, animator)

    static Component_VictoryPopup* Instance(); // the holder; null when the scene has none
    static bool IsAnyShowing();

    void Show(const std::string& titleText, const std::string& descriptionText, Action whenHidden);
    void Hide();
    void OnHeaderAnimOver();
    void OnBulletsAnimOver();
    METHODS(Component_VictoryPopup, OnHeaderAnimOver, OnBulletsAnimOver)

    void SetUpOnCreate() override;
    void Tick() override;

private:
    bool inputEnabled = false, showBulletPoints = false;
    Action _onPopupHidden;
};

} // namespace game
