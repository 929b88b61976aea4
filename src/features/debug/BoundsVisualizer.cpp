/*
 * Helps developers to see and drive board objects. BoundsVisualizer lays labelled frames over them
 * from a pool that grows as needed and is reused in each frame; DebugAutoTapper taps the object it
 * sits on, and EditorComponentDisabler removes named components and then itself. The last two
 * report a wrong setup through GuiManager.
 */
#include "features/debug/BoundsVisualizer.h"

#include "board/objects/DrawnObject.h"
#include "engine/draw/Camera.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Label.h"
#include "game/Game.h"
#include "ui/GuiManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Note)
REGISTER_COMPONENT(BoundsVisualizer)
REGISTER_COMPONENT(DebugAutoTapper)
REGISTER_COMPONENT(EditorComponentDisabler)

using engine::Object, engine::Vec2;

void BoundsVisualizer::AfterTick() {
    const engine::Camera* camera = engine::Camera::Main();
    // Turns screen pixels into canvas units: at 2 pixels per unit, 300 pixels become 150. The
    // owner must sit below a canvas.
    const float unit = Owner()->GetInParents<engine::Canvas>()->PixelsPerUnit();
    std::size_t used = 0;
    if (IsOn && camera && Game::InLevelOrHome())
        for (DrawnObject* object : DrawnObject::All()) {
            const engine::Bounds bounds = object->DrawnBounds();
            const Vec2 from = camera->WorldToScreen(bounds.min) / unit,
                       to = camera->WorldToScreen(bounds.max) / unit;
            if (used == m_frames.size())
                m_frames.emplace_back(engine::Template::Create("DebugBounds", Owner()));
            Object& frame = *m_frames[used++];
            frame.SetActive(true);
            engine::RectTransform::Of(&frame)->SetOffsets(from, to);
            const auto* note = object->Get<Note>();
            // A frame may have served another object before, so its text is emptied where there is
            // no note.
            frame.GetInChildren<engine::Label>()->SetText(note ? note->text : "");
        }
    // Hides the frames left over. With the overlays off, used is still 0 and they all go.
    for (; used < m_frames.size(); ++used) m_frames[used]->SetActive(false);
}

void EditorComponentDisabler::BeginOnFirstFrame() {
    if (ComponentsToDisable.empty())
        GuiManager::ErrorMessage("EditorComponentDisabler had no component to disable.");
    // The names must match the type names exactly; one that matches nothing is passed over without
    // a message.
    for (const auto& component : Owner()->Components())
        if (std::ranges::count(ComponentsToDisable, component->GetType().name)) Destroy(component.Get());
    Destroy(this);
}

void DebugAutoTapper::Tick() {
    if (auto* object = Get<DrawnObject>()) {
        if (On) object->Tapped();
        return;
    }
    GuiManager::ErrorMessage("DebugAutoTapper must sit on a board object: " + Name());
    // Without this the message would come again in each frame.
    Destroy(this);
}

} // namespace game
