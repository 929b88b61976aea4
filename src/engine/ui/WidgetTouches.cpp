/*
 * Follows each finger from touch to lift and tells the widgets under it about presses, drags, taps
 * and the wheel. A single Dispatcher, made on first use, runs in the input phase of the frame: it
 * drops fingers that are gone, then passes each touch to Begin or Continue, and the wheel last.
 * Handlers are looked for from the touched object upwards, and those chosen stay with the finger
 * in m_fingers. Reactions run through Tell on copies of that record, since they may change it.
 */
#include "engine/ui/WidgetTouches.h"

#include "engine/base/Log.h"
#include "engine/base/Time.h"
#include "engine/draw/Screen.h"
#include "engine/input/Input.h"
#include "engine/object/Frame.h"
#include "engine/object/Register.h"
#include "engine/ui/Canvas.h"
#include "engine/ui/TouchHandler.h"

namespace engine {

REGISTER_COMPONENT(TouchHandler)

Vec2 TouchHandler::ToLocal(Vec2 pixel) const {
    const auto* canvas = Owner()->GetInParents<Canvas>();
    const Camera* camera = canvas ? canvas->GetCamera() : nullptr;
    // Without a canvas or a camera the result is zero, which can't be told from a real point
    // there.
    return camera ? Owner()->ToLocal(camera->ScreenToWorld(pixel)).XY() : Vec2{};
}

namespace {

// How far a finger may shake before a press becomes a drag.
float DragThreshold() {
    // 12 pixels where the shorter side is 720, 18 where it is 1080.
    return 12 * std::min(Screen::Size().x, Screen::Size().y) / 720;
}

class Dispatcher {
public:
    static Dispatcher& Instance() {
        static Dispatcher dispatcher;
        return dispatcher;
    }

    bool Owns(int id) const {
        const auto found = m_fingers.find(id);
        return found != m_fingers.end() && found->second.onWidget;
    }
    void Cancel(int id) {
        const auto found = m_fingers.find(id);
        if (found == m_fingers.end()) return;
        // Emptied before the call, so the handler hears neither a second cancel nor a later
        // release. A drag goes on, and the finger still counts as being on a widget.
        const auto cancelled = std::exchange(found->second.pressed, nullptr);
        Tell(cancelled, [](TouchHandler& h) { h.OnCancel(); });
    }
    void IgnoreSecondTap() {
        constexpr double k_seconds = 0.25; // who taps on through a row of popups takes longer
        // Notes only fingers that are lifting, so this has to be called in the frame of the lift,
        // for instance from OnRelease.
        for (const Touch& touch : Input::Touches())
            if (!touch.IsDown()) m_closed = {touch.position, Time::RealNow() + k_seconds};
    }
    Event<const WidgetTouches::Tap&> tapped;

private:
    struct Finger {
        WidgetTouch touch;
        Ref<Object> widget; // where it went down
        Ref<TouchHandler> pressed, dragged;
        bool onWidget = false, moved = false;
        double since = Time::RealNow();
    };

    Dispatcher() {
        Input::Touches(); // reads the frame's input before this
        Frame::On(FramePhase::Input, {this, &Dispatcher::Update});
    }

    void Update() {
        // A lifting finger is still among the touches, so Owns answers for it until the next
        // update.
        std::erase_if(m_fingers, [](const auto& finger) {
            return std::ranges::none_of(Input::Touches(),
                                        [&](const Touch& t) { return t.id == finger.first; });
        });
        // A copy, since reactions may change the list during the loop.
        for (const Touch& touch : std::vector(Input::Touches())) {
            if (touch.phase == TouchPhase::Began)
                Begin(touch);
            else if (const auto found = m_fingers.find(touch.id); found != m_fingers.end())
                Continue(found->second, touch);
        }
        if (Input::Wheel() != Vec2{}) Turn(Input::Wheel());
    }

    // A fault in one widget's reaction must not swallow the other touches of the frame.
    template <class React> static void Tell(const Ref<TouchHandler>& handler, React react) {
        // A handler that was disabled in the middle of a press hears no release or cancel and has
        // to reset itself in OnDisabled.
        if (!handler || !handler->IsActiveAndEnabled()) return;
        try {
            react(*handler);
        } catch (const std::exception& error) {
            Log::Exception(error, "touching " + handler->Name());
        }
    }

    template <class Accepts> static TouchHandler* FindHandler(const Object* from, Accepts accepts) {
        // The nearest handler that accepts wins. The question itself may act, as with
        // StopsForTouch and OnWheel, so nobody further up is asked after a yes.
        for (; from; from = from->Parent())
            for (TouchHandler* handler : from->GetAll<TouchHandler>())
                if (handler->IsActiveAndEnabled() && accepts(*handler)) return handler;
        return nullptr;
    }

    bool IsSecondTap(const Touch& touch) const {
        return Time::RealNow() < m_closed.until &&
               Distance(touch.position, m_closed.place) < 3 * DragThreshold();
    }

    void Begin(const Touch& touch) {
        // Clears what an earlier finger with the same id left and takes the time anew.
        Finger& finger = m_fingers[touch.id] = {};
        finger.touch = {touch.id, touch.position, touch.position, {}, 0};
        if (IsSecondTap(touch)) {
            // moved also keeps Continue from looking for a drag and from reporting a tap.
            finger.onWidget = finger.moved = true; // neither the world nor any widget follows it
            return;
        }
        finger.widget = WidgetTouches::At(touch.position);
        finger.onWidget = bool(finger.widget);
        // Asked along the whole chain before any press, so a moving widget around a button can
        // take the touch and the button isn't pressed.
        finger.pressed = FindHandler(finger.widget, [](TouchHandler& h) { return h.StopsForTouch(); });
        if (!finger.pressed)
            finger.pressed = FindHandler(finger.widget, [](TouchHandler& h) { return h.TakesPresses(); });
        const Finger now = finger;
        Tell(now.pressed, [&](TouchHandler& h) { h.OnPress(now.touch); });
    }

    void Continue(Finger& finger, const Touch& touch) {
        // Taken before the position is overwritten, as it needs last frame's place.
        finger.touch.step = touch.position - finger.touch.position;
        finger.touch.position = touch.position;
        finger.touch.seconds += Time::UnscaledDelta();

        const Vec2 way = touch.position - finger.touch.start;
        // Measured from the start, not per frame, and decided once: a finger that comes back stays
        // moved and is no tap.
        if (!finger.moved && way.Length() > DragThreshold()) {
            finger.moved = true;
            finger.dragged = FindHandler(finger.widget, [&](TouchHandler& h) { return h.TakesDrags(way); });
            // A widget that takes both keeps its press during the drag. If nobody takes the drag,
            // the press goes on too.
            if (finger.dragged && finger.dragged != finger.pressed) {
                const auto cancelled = std::exchange(finger.pressed, nullptr);
                Tell(cancelled, [](TouchHandler& h) { h.OnCancel(); });
            }
            const Finger now = finger;
            Tell(now.dragged, [&](TouchHandler& h) { h.OnDragBegin(now.touch); });
        }

        const Finger now = finger; // a reaction may change anything, this list too
        const auto inside = [&] {
            // Anything below the pressed object counts as inside, such as the label on a button.
            for (const Object* at = WidgetTouches::At(touch.position); at; at = at->Parent())
                if (at == now.pressed->Owner()) return true;
            return false;
        };
        if (touch.IsDown()) {
            if (touch.phase == TouchPhase::Moved)
                Tell(now.dragged, [&](TouchHandler& h) { h.OnDrag(now.touch); });
            Tell(now.pressed, [&](TouchHandler& h) { h.OnHold(now.touch, inside()); });
            return;
        }
        Tell(now.dragged, [](TouchHandler& h) { h.OnDragEnd(); });
        if (touch.phase == TouchPhase::Cancelled) {
            Tell(now.pressed, [](TouchHandler& h) { h.OnCancel(); });
            return;
        }
        // Listeners hear the tap before the widget reacts to the release, and also when nothing
        // was pressed.
        if (!now.moved) tapped({touch.position, now.widget, now.since});
        Tell(now.pressed, [&](TouchHandler& h) { h.OnRelease(now.touch, inside()); });
    }

    static void Turn(Vec2 notches) {
        const Object* from = WidgetTouches::At(Input::PointerPosition());
        // The search delivers the notches: each handler upwards gets them until one returns true.
        FindHandler(from, [&](TouchHandler& h) { return h.OnWheel(notches); });
    }

    std::unordered_map<int, Finger> m_fingers;
    struct {
        Vec2 place;
        double until = 0;
    } m_closed; // under a finger
};

} // namespace

namespace WidgetTouches {

std::vector<Object*> AllAt(Vec2 pixel) {
    std::vector<Object*> found;
    for (const Canvas* canvas : Canvas::AllFrontFirst()) canvas->Pick(pixel, found);
    return found;
}

Object* At(Vec2 pixel) {
    std::vector<Object*> found;
    for (const Canvas* canvas : Canvas::AllFrontFirst()) {
        canvas->Pick(pixel, found);
        // Canvases further back aren't asked once one has a hit.
        if (!found.empty()) return found.front();
    }
    return nullptr;
}

bool Owns(int touchId) {
    return Dispatcher::Instance().Owns(touchId);
}
void Cancel(int touchId) {
    Dispatcher::Instance().Cancel(touchId);
}
void IgnoreSecondTap() {
    Dispatcher::Instance().IgnoreSecondTap();
}
Event<const Tap&>& Tapped() {
    return Dispatcher::Instance().tapped;
}
void Listen() {
    Dispatcher::Instance();
}

} // namespace WidgetTouches
} // namespace engine
