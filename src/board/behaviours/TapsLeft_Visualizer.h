#pragma once

#include "engine/object/Component.h"
#include "engine/object/Ref.h"

#include <string>
#include <vector>

namespace game {

class DrawnObject;

// Shows a number on a board object as little pictures. Its children are their places, each with a Collider
// that says how large one may be; more than there are places don't show. It hangs on an object of its own
// below the board object.
class CountOfPictures : public engine::Component {
    COMPONENT(CountOfPictures, engine::Component)
public:
    void BeginOnFirstFrame() override { Match(); }
    void Tick() override { Match(); }

protected:
    virtual int Count() const { return 0; }
    virtual std::string PictureOf() const { return ""; } // the name of an object's kind

    DrawnObject* Thing() const; // on which it hangs

private:
    struct Place {
        engine::Ref<engine::Object> locator;
        float width;
        engine::Ref<DrawnObject> picture; // made when it first shows
        bool isShown = false;
    };
    void FindPlaces();
    void Match();
    void Show(Place& place);

    std::vector<Place> m_places;
    int m_shown = -1;
};

// What a thing still gives when it is tapped.
class TapsLeft_Visualizer final : public CountOfPictures {
    COMPONENT(TapsLeft_Visualizer, CountOfPictures)
protected:
    int Count() const override;
    std::string PictureOf() const override;
};

} // namespace game
