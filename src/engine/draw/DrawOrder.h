#pragma once

#include "engine/draw/SortingLayer.h"

#include <cstdint>
#include <unordered_map>
#include <vector>

namespace engine {

class Camera;
class Object;
class Painter;
class Renderer;
class RendererHost;
class SortingGroup;
class SpriteMask;

// All that can be seen, and the order in which a camera paints it.
class DrawOrder {
public:
    static DrawOrder& Instance();

    void Add(Renderer& renderer);
    void Remove(Renderer& renderer);
    void Add(SortingGroup& group);
    void Remove(SortingGroup& group);
    void Add(RendererHost& host);
    void Remove(RendererHost& host);
    void Add(SpriteMask& mask);
    void Remove(SpriteMask& mask);

    void Paint(Painter& painter, const Camera& camera);
    void PaintHosted(Painter& painter, const Object& object); // for hosts, while they draw

private:
    struct Item {
        SortingLayer layer;
        int order, queue;
        float depth;
        std::uint64_t sequence;
        Renderer* renderer;  // or
        SortingGroup* group; // all that is in it
    };
    struct Bucket { // what sorts together
        std::vector<Item> items;
        std::vector<SpriteMask*> masks;
    };

    SortingGroup* GroupAbove(const Object* object) const; // itself included
    Bucket& BucketOf(SortingGroup* group);
    Bucket& HomeOf(const Object* object, const Object* above);
    void PaintBucket(Painter& painter, Bucket& bucket, const std::vector<SpriteMask*>& outerMasks,
                     bool hosted = false);
    void UseMasks(Painter& painter, const std::vector<SpriteMask*>& masks);

    std::vector<Renderer*> m_renderers;
    std::vector<SpriteMask*> m_masks;
    std::unordered_map<const Object*, SortingGroup*> m_groups; // null: a host
    std::uint64_t m_sequence = 0;

    // While painting.
    std::unordered_map<SortingGroup*, Bucket> m_buckets;
    std::unordered_map<const Object*, Bucket> m_hosted;
    std::vector<SpriteMask*> m_masksInUse;
};

} // namespace engine
