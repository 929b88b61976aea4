/*
 * Keeps a list of popup definitions and builds a dialog for the one at its front. Show only
 * changes that list and hides or sets aside the dialog on screen; Step, which runs in the late
 * phase of the frame, notices that the dialog has gone, takes it away and builds the next. A popup
 * that was set aside keeps its place in the list and is filled again from its definition, while a
 * closed one is dropped. So no popup appears within the call to Show itself.
 */
#include "ui/popups/PopupManager.h"

#include "engine/base/Clock.h"
#include "engine/object/Frame.h"
#include "engine/object/Template.h"
#include "framework/events/SystemEventManager.h"
#include "framework/logging/ErrorReporting.h"
#include "ui/UIPanelManager.h"
#include "ui/popups/IModalDialog.h"

#include <deque>
#include <unordered_map>

namespace game {

using namespace engine;

namespace {

class Queue {
public:
    static Queue& Instance() {
        static Queue queue;
        return queue;
    }

    // The first is on screen while `current` is set, unless others were stacked on it in this frame.
    std::deque<ModalDialogDefinitionPtr> definitions;
    ModalDialogDefinitionPtr current;
    Ref<IModalDialog> dialog;

    void Step() {
        // Renewed as long as the dialog is showing, so that IsOffScreen can measure the time since
        // it was last seen.
        if (dialog && dialog->IsShowing()) m_shownUntil = Clock::UtcNow();
        // A dialog that is still on its way out keeps `current` set, and so holds back the next
        // one.
        if (current && (!dialog || (!dialog->IsShowing() && IsOffScreen()))) {
            // Not showing and not closed means set aside: the definition stays in the list. This
            // must be read before TakeAwayDialog, which may destroy the dialog.
            const bool comesBack = dialog && !dialog->IsClosed();
            TakeAwayDialog();
            if (!comesBack) Drop(current);
            dialog = nullptr;
            current = nullptr;
            // Told after the state is cleared and before the loop below, so a popup that a handler
            // queues at once can still be built in this step.
            if (definitions.empty()) TellAllClosed();
        }
        while (!current && !definitions.empty()) Build(definitions.front());
    }

    // One that is closed and gone from the screen only waits for the end of the frame.
    bool Has(const auto& matches) const {
        return std::ranges::any_of(definitions, [&](const ModalDialogDefinitionPtr& definition) {
            const bool isGone = definition == current && dialog && dialog->IsClosed() && IsOffScreen();
            return !isGone && matches(*definition);
        });
    }

    // A slow machine draws few frames, but a player who taps on doesn't wait for them.
    bool IsOffScreen() const {
        constexpr double k_mostSeconds = 0.4;
        // A transition that is still running 0.5 seconds after the dialog was last seen showing
        // counts as over.
        return dialog->IsTransitionOver() || (Clock::UtcNow() - m_shownUntil).TotalSeconds() > k_mostSeconds;
    }

    // Searches the whole list, as a stacked popup may stand before this one. It may also have been
    // removed already, which is fine.
    void Drop(const ModalDialogDefinitionPtr& definition) {
        const auto found = std::ranges::find(definitions, definition);
        if (found != definitions.end()) definitions.erase(found);
    }

    // A view may show or remove others, and itself, while it is being filled.
    bool HasDialog() const { return dialog && (dialog->IsShowing() || m_isBuilding); }

    template <class Matches> void Remove(Matches matches) {
        if (current && matches(*current) && HasDialog()) dialog->Hide();
        // Goes from the back, so that erasing an entry doesn't shift those still to be checked.
        for (std::size_t i = definitions.size(); i-- > 0;)
            if (i < definitions.size() && matches(*definitions[i]))
                definitions.erase(definitions.begin() + int(i));
    }

    void CloseAll() {
        // Emptied before Hide: whatever the closing popup queues lands in the empty list and isn't
        // cleared with the rest.
        definitions.clear();
        if (current) {
            if (dialog) dialog->Hide();
            TakeAwayDialog();
            dialog = nullptr;
            current = nullptr;
        }
        // Raised even if no popup was open.
        TellAllClosed();
    }

private:
    Queue() { Frame::On(FramePhase::Late, {this, &Queue::Step}); }

    static void TellAllClosed() {
        SystemEventManager::Instance().RaiseEvent(SystemEventType::AllPopupsClosed);
    }

    // Needs `current` to be still set when there is a dialog, since the definition says whether to
    // keep it and under which name. Callers therefore clear both only afterwards.
    void TakeAwayDialog() {
        UIPanelManager::ShowFreezeFrame(false);
        UIPanelManager::Darken(nullptr);
        if (!dialog) return;
        if (current->Persist) {
            dialog->Owner()->SetActive(false);
            m_kept[current->PrefabName] = dialog;
        } else
            dialog->Destroy();
    }

    // A broken popup must never block the queue.
    void Build(const ModalDialogDefinitionPtr definition) {
        try {
            Ref<IModalDialog> made = TakeKept(definition->PrefabName);
            if (!made) made = Make(definition->PrefabName);
            current = definition;
            dialog = made;
            made->Owner()->SetActive(true);
            if (definition->ObscureScreen) UIPanelManager::Darken(made->Owner());
            // Makes HasDialog() true before the dialog is showing, so that Show and Remove, when
            // called during the filling, act on this dialog too.
            m_isBuilding = true;
            made->InitFromDefinition(definition);
            m_isBuilding = false;
            // A view that can't use its definition has closed itself already; one that stacked another popup
            // comes after it.
            if (made->IsClosed() || definitions.empty() || definitions.front() != definition)
                made->Owner()->SetActive(false);
            else
                made->Show();
            UIPanelManager::ShowFreezeFrame(!definition->EnableGameRendering);
        } catch (const std::exception& error) {
            // A failure in Make arrives here with no dialog; one during the filling leaves a
            // half-filled dialog, which is destroyed even if its definition asks to persist, so it
            // can't be used again.
            m_isBuilding = false;
            ErrorReporting::RecordException("Popup " + definition->PrefabName, error.what());
            if (dialog) dialog->Destroy();
            UIPanelManager::Darken(nullptr);
            dialog = nullptr;
            current = nullptr;
            Drop(definition);
        }
    }

    // Takes the entry out of the map, so a dialog in use isn't also listed as kept; TakeAwayDialog
    // puts it back. Null makes Build create a new one.
    IModalDialog* TakeKept(const std::string& prefabName) {
        const auto kept = m_kept.extract(prefabName);
        return kept ? kept.mapped().Get() : nullptr;
    }

    static IModalDialog* Make(const std::string& prefabName) {
        // Its panel is known once it is made.
        Object* object =
            Template::Create(prefabName, UIPanelManager::GetRootTransform(UIPanelType::UGUI_Modal));
        if (!object) throw KeyNotFound("there is no template of this name");
        auto* dialog = object->Get<IModalDialog>();
        if (!dialog) {
            // The object was already created under the root and would stay there if only the
            // exception were thrown.
            engine::Destroy(object);
            throw KeyNotFound("the template has no popup view");
        }
        if (Object* root = UIPanelManager::GetRootTransform(dialog->PanelType()))
            object->SetParent(root, false);
        return dialog;
    }

    std::unordered_map<std::string, Ref<IModalDialog>> m_kept; // persistent ones, by template
    DateTime m_shownUntil;                                     // by the wall clock
    bool m_isBuilding = false;
};

} // namespace

// With A on screen and B waiting, stacking C gives C, A, B. Replacing gives C, B, once Step has
// dropped the closed A. Enqueuing gives A, B, C and leaves the screen alone.
void PopupManager::Show(ModalDialogDefinitionPtr definition, PopupAdditionMode mode) {
    Queue& queue = Queue::Instance();
    if (mode == PopupAdditionMode::ENQUEUE) {
        queue.definitions.push_back(std::move(definition));
        return;
    }
    if (queue.HasDialog()) {
        if (mode == PopupAdditionMode::STACK)
            queue.dialog->SetAside();
        else
            queue.dialog->Hide();
    }
    queue.definitions.push_front(std::move(definition));
}

void PopupManager::Show(const std::string& prefabName, PopupAdditionMode mode) {
    Show(ModalDialogDefinition::Create(prefabName), mode);
}

bool PopupManager::IsInQueue(const std::string& prefabName) {
    return Queue::Instance().Has([&](const auto& definition) { return definition.PrefabName == prefabName; });
}
bool PopupManager::IsInQueue(std::type_index type) {
    return Queue::Instance().Has(
        [&](const auto& definition) { return std::type_index(typeid(definition)) == type; });
}

void PopupManager::RemoveFromQueue(const std::string& prefabName) {
    Queue::Instance().Remove([&](const auto& definition) { return definition.PrefabName == prefabName; });
}
void PopupManager::RemoveFromQueue(std::type_index type) {
    Queue::Instance().Remove(
        [&](const auto& definition) { return std::type_index(typeid(definition)) == type; });
}

void PopupManager::CloseAll() {
    Queue::Instance().CloseAll();
}

IModalDialog* PopupManager::CurrentDialog() {
    return Queue::Instance().dialog;
}
ModalDialogDefinitionPtr PopupManager::CurrentDefinition() {
    return Queue::Instance().current;
}

} // namespace game
