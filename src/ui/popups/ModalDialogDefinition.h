#pragma once

#include "data/currencies/CurrencyID.h"
#include "engine/base/Delegate.h"

#include <memory>
#include <string>

namespace game {

class MatchObjectDefinition;

using Action = engine::Delegate<void()>;
// Nothing happens for none. The action may destroy whatever holds it.
inline void Run(const Action& action) {
    if (const Action held = action) held();
}

// Describes one popup: which template, how it behaves, and what its view needs to know. Features derive their
// own. PopupManager shows it; the view runs the callbacks.
class ModalDialogDefinition : public std::enable_shared_from_this<ModalDialogDefinition> {
public:
    using Ptr = std::shared_ptr<ModalDialogDefinition>;

    explicit ModalDialogDefinition(std::string prefabName) : PrefabName(std::move(prefabName)) {}
    virtual ~ModalDialogDefinition() = default;
    static Ptr Create(std::string prefabName);

    std::string PrefabName;    // template
    bool ObscureScreen = true; // darken what lies behind
    bool CloseWithBackButton = true;
    bool CloseWithExternalTap = true;
    bool IsFullScreen = true;        // parts of the heads-up display hide meanwhile
    bool EnableGameRendering = true; // false: the world freezes behind it
    bool Persist = false;            // the view is kept for the next time
    Action ConfirmCallback, CloseCallback;

    Ptr SetCallbacks(Action confirm, Action close);
    Ptr SetExternalTapClose(bool on);
    Ptr SetObscureScreen(bool on);
    Ptr SetIsFullScreen(bool on);
    Ptr SetPersist(bool on);

    struct Presets;
};
using ModalDialogDefinitionPtr = ModalDialogDefinition::Ptr;

// Questions before something is bought. While purchases are switched off, those for money say so instead.
struct ModalDialogDefinition::Presets {
    static Ptr PurchaseConfirmation(const std::string& header, const std::string& body, CurrencyID currency,
                                    int cost, bool obscureScreen, const MatchObjectDefinition* focalObject,
                                    bool spinningRays, Action confirmed, Action cancelled = {},
                                    Action cannotAfford = {});
    static Ptr StarterPackPurchaseConfirmation(const std::string& header, const std::string& body,
                                               const std::string& localizedCost, bool obscureScreen,
                                               const MatchObjectDefinition* focalObject, bool spinningRays,
                                               Action confirmed, Action cancelled = {});
};

} // namespace game
