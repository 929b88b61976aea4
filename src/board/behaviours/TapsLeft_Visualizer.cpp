/*
 * Keeps as many little pictures visible as a count asks for, up to the number of places. Each tick
 * compares the count with the last one and does the rest only on a change: it finds the places
 * once, then shows or hides randomly chosen ones until the number fits. Derived classes supply the
 * count and the kind to draw, here the taps left and the usual loot.
 */
#include "board/behaviours/TapsLeft_Visualizer.h"

#include "board/behaviours/OnTapBehaviorDefinition.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/anim/ObjectAnim.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/Globals.h"
#include "engine/base/Log.h"
#include "engine/base/Random.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/pick/Collider.h"
#include "sound/AudioManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(CountOfPictures)
REGISTER_COMPONENT(TapsLeft_Visualizer)

DrawnObject* CountOfPictures::Thing() const {
    return Owner()->GetInParents<DrawnObject>();
}

// The width is read before the collider is switched off. A child without one still becomes a
// place, 0.5 wide.
void CountOfPictures::FindPlaces() {
    for (const auto& child : Owner()->Children()) {
        auto* size = child->Get<engine::Collider>();
        if (!size) engine::Log::Error("DH item has a Locator without a BoxCollider2D: " + Owner()->Name());
        m_places.push_back({child.Get(), size ? size->size.x : 0.5f, {}});
        if (size) size->SetEnabled(false); // taps belong to the thing
    }
}

void CountOfPictures::Match() {
    const DrawnObject* thing = Thing();
    const int count = thing && !thing->IsIcon ? std::max(Count(), 0) : 0;
    // The count is never below 0, so the initial -1 always lets the first pass through.
    if (std::exchange(m_shown, count) == count) return;
    if (m_places.empty()) FindPlaces();
    const auto shown = [this] { return int(std::ranges::count(m_places, true, &Place::isShown)); };
    std::vector<Place*> places; // any of them may be the next
    for (Place& place : m_places) places.push_back(&place);
    engine::Random::Shared().Shuffle(places);
    const int wanted = std::min(count, int(places.size()));
    // The number shown is counted anew at each step, so the loop stops changing things once it
    // fits. Going from 4 to 2 hides the first two visible places in the shuffled order and leaves
    // the others alone.
    for (Place* place : places) {
        if (shown() < wanted && !place->isShown) Show(*place);
        if (shown() > wanted && place->isShown) {
            place->isShown = false;
            if (place->picture) place->picture->Root()->SetActive(false);
        }
    }
}

void CountOfPictures::Show(Place& place) {
    // Set before the picture is made, so a place whose picture can't be made still counts as shown
    // and Match doesn't try another in its stead.
    place.isShown = true;
    // A hidden picture is kept and only activated again, so PictureOf isn't asked anew for it.
    if (!place.picture) {
        place.picture = DrawnObject::CreateIcon_ForInWorld(PictureOf(), {});
        if (!place.picture) return;
        engine::Object* root = place.picture->Root();
        root->SetParent(place.locator);
        root->SetLocalPosition(engine::Vec3{0, 0, -0.1f});
        root->SetLocalRotation({});
        Globals::SetLocalScaleToXOnLargestSide(*root, place.width);
    }
    place.picture->Root()->SetActive(true);
    ObjectAnim::PlayNewObjectAppear(*place.picture);
    AudioManager::PlayAt(SoundClipId::SFX_ObjectGrowsOrMiscAppears, nullptr, Thing()->DrawnObjectPosition());
}

// Match calls this only after it has found the object, so Thing() needs no check here.
int TapsLeft_Visualizer::Count() const {
    return Thing()->m_tapsLeft;
}
std::string TapsLeft_Visualizer::PictureOf() const {
    const auto& taps = Thing()->Definition->TapBehavior;
    return taps ? taps->DefaultLoot() : "";
}

} // namespace game
