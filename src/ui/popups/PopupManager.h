#pragma once

#include "engine/base/Enum.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <string>
#include <typeindex>

namespace game {

class IModalDialog;

ENUM(PopupAdditionMode, int,
     ENQUEUE = 0, // waits for those before it
     STACK = 1,   // shows next; the one on screen comes back afterwards, from its definition
     REPLACE = 2) // shows next; the one on screen is gone for good

// Shows one popup at a time. The others wait, in order; a broken one is reported and left out.
class PopupManager {
public:
    static void Show(ModalDialogDefinitionPtr definition,
                     PopupAdditionMode mode = PopupAdditionMode::ENQUEUE);
    static void Show(const std::string& prefabName, PopupAdditionMode mode = PopupAdditionMode::ENQUEUE);

    // Waiting or showing; by template name, or by the definition's exact type.
    static bool IsInQueue(const std::string& prefabName);
    template <class Definition> static bool IsInQueue() {
        return IsInQueue(std::type_index(typeid(Definition)));
    }
    static void RemoveFromQueue(const std::string& prefabName);
    template <class Definition> static void RemoveFromQueue() {
        RemoveFromQueue(std::type_index(typeid(Definition)));
    }
    // What a popup queues while it is closed here stays.
    static void CloseAll();

    static IModalDialog* CurrentDialog(); // null: none
    static ModalDialogDefinitionPtr CurrentDefinition();

private:
    static bool IsInQueue(std::type_index type);
    static void RemoveFromQueue(std::type_index type);
};

} // namespace game
