#pragma once

#include "engine/object/Ref.h"
#include "ui/popups/NGUI_ModalDialog.h"

#include <functional>
#include <optional>
#include <string>

namespace engine {
class InputField;
class Label;
} // namespace engine

namespace game {

class Component_UGUI_DrawnObjectIcon;
class Monster;

// Asks for a dragon's name.
class SetDragonNamePopupDefinition : public ModalDialogDefinition {
public:
    using Named = std::function<void(const std::optional<std::string>&)>; // none: the player changed his mind

    SetDragonNamePopupDefinition(bool isFirstDragon, Monster& dragon, Named callback);

    const bool IsFirstDragon;
    const engine::Ref<Monster> Dragon;
    const Named Callback;
    mutable std::optional<std::string> Typed; // while another popup covers this one
};

class Modal_SetDragonName : public ModalView<SetDragonNamePopupDefinition, NGUI_ModalDialog> {
    COMPONENT(Modal_SetDragonName, NGUI_ModalDialog)

public:
    static std::string k_NO_NAME_FLAG(); // what stands where a dragon has no name
    // Whoever watches over names registers here. It says true, and why to the player, for one that can't
    // stay.
    static bool RefuseNames(bool (*refuses)(const std::string& name));

    engine::Ref<engine::Label> Header, FirstDragonLabel;
    engine::Ref<Component_UGUI_DrawnObjectIcon> DragonIconObj;
    engine::Ref<engine::InputField> Input;
    FIELDS(Modal_SetDragonName, Header, FirstDragonLabel, DragonIconObj, Input)

    void Event_OkayPressed();
    void Event_ClosePressed() { Hide(); }
    METHODS(Modal_SetDragonName, Event_OkayPressed, Event_ClosePressed)

protected:
    void Fill(const SetDragonNamePopupDefinition& definition) override;
    void OnClosed() override;

private:
    void OnNameTyped(const std::string& name);

    static inline bool (*s_refuses)(const std::string& name) = nullptr;

    std::shared_ptr<const SetDragonNamePopupDefinition> m_asked;
    std::optional<std::string> m_chosen;
    bool m_wasRefused = false;
};

} // namespace game
