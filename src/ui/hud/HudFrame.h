#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"
#include "engine/ui/LayoutGroup.h"
#include "ui/hud/HudButton.h"

#include <limits>
#include <span>
#include <vector>

namespace engine {
class Object;
}

namespace game {

// The frame of the screen: seven groups at fixed places, filled with what features registered for the place
// that the player is in.
class HudFrame : public engine::Component {
    COMPONENT(HudFrame, engine::Component)
public:
    // Fills the frames of all scenes. Who has just arrived sees the board first and most buttons a moment
    // later.
    static void ShowFor(UIPanelManager::State place);
    static void Arrive();
    // Tells buttons that were made anew in a level that goes on what others hear when one is loaded.
    static void FollowLevel();
    static void Slide(HudGroup group, bool out); // for what needs its room, and back
    static void Fade(bool out);                  // all of it, for what takes the screen
    // Asks the buttons' conditions, badges and captions now. Else it happens once a second.
    static void Refresh();

    // What the groups leave to the board, in pixels from the edges of the screen.
    static engine::Padding FreeField();
    // How far a small sign on the board shows there: it fades where a group or the edge would cut it.
    static float SignVisibility(engine::Vec2 pixel);
    // The view moves until the groups leave all of that free.
    static void BringIntoView(const engine::Rect& partOfBoard);
    // The view makes way when what covers so many pixels at the bottom hides that place of the board, by
    // `most` at the farthest.
    static void KeepAbove(engine::Vec2 place, float pixels, float most = std::numeric_limits<float>::max());

    engine::Object* Group(HudGroup group) const;

    void SetUpOnCreate() override;
    void OnDestroyed() override;
    void Tick() override;

private:
    struct Item {
        const HudButtonInfo* info;
        engine::Ref<engine::Object> object;
        bool wasTooEarly = false; // when the player came
    };
    using Spot = std::span<Item>;

    void Fill(UIPanelManager::State place);
    void Add(const HudButtonInfo& info);
    void Update();
    void UpdateSpot(Spot spot);
    void Appear(const Item& item, bool inTakenSpot);
    void MakeWayForDragging();
    void FoldMain();
    void LetOneCall();

    std::vector<Item> m_items;            // by group, order and rank
    engine::Ref<engine::Object> m_folded; // holds the lesser main buttons where they have no room
    // The picture that hops now and then: there is something to be taken.
    engine::Ref<engine::Object> m_caller;
    double m_nextUpdate = 0, m_nextAppearance = 0;

    bool m_isDragging = false, m_isFaded = false;
    double m_dragChanged = 0;
};

} // namespace game
