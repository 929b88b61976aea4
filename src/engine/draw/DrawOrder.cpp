/*
 * Keeps track of what can be seen and paints it for one camera at a time. Paint first sorts the
 * renderers in view into buckets: one for the top level, one for a group and one for an object
 * below a host. Then it paints the top bucket and goes down into a group's bucket when that
 * group's item comes up. Hosted buckets wait until PaintHosted asks for them. Buckets and masks in
 * use are shared by these steps, so one Paint must end before the next begins.
 */
#include "engine/draw/DrawOrder.h"

#include "engine/draw/Camera.h"
#include "engine/draw/Painter.h"
#include "engine/draw/RendererHost.h"
#include "engine/draw/SortingGroup.h"
#include "engine/draw/SpriteMask.h"
#include "engine/object/Object.h"

#include <tuple>

namespace engine {

DrawOrder& DrawOrder::Instance() {
    static DrawOrder order;
    return order;
}

void DrawOrder::Add(Renderer& renderer) {
    // The renderer remembers its place in the list, so Remove needn't search for it.
    renderer.m_place = int(m_renderers.size());
    renderer.m_sequence = ++m_sequence;
    m_renderers.push_back(&renderer);
}
void DrawOrder::Remove(Renderer& renderer) {
    // The last renderer fills the gap, which mixes up the list. That does no harm, as m_sequence
    // and not the place tells who was added first.
    m_renderers[std::size_t(renderer.m_place)] = m_renderers.back();
    m_renderers.back()->m_place = renderer.m_place;
    m_renderers.pop_back();
}
void DrawOrder::Add(SortingGroup& group) {
    m_groups[group.Owner()] = &group;
}
void DrawOrder::Remove(SortingGroup& group) {
    m_groups.erase(group.Owner());
}
void DrawOrder::Add(RendererHost& host) {
    m_groups[host.Owner()] = nullptr;
}
void DrawOrder::Remove(RendererHost& host) {
    m_groups.erase(host.Owner());
}
void DrawOrder::Add(SpriteMask& mask) {
    m_masks.push_back(&mask);
}
void DrawOrder::Remove(SpriteMask& mask) {
    std::erase(m_masks, &mask);
}

// Hosts are stored as null and passed over here, so the walk goes on to the nearest real group.
SortingGroup* DrawOrder::GroupAbove(const Object* object) const {
    if (m_groups.empty()) return nullptr;
    for (; object; object = object->Parent())
        if (const auto found = m_groups.find(object); found != m_groups.end() && found->second)
            return found->second;
    return nullptr;
}

// A group's own item joins the bucket above it as soon as anything in the group is seen.
DrawOrder::Bucket& DrawOrder::BucketOf(SortingGroup* group) {
    const auto [place, isNew] = m_buckets.try_emplace(group);
    Bucket& bucket = place->second; // stays in place when others are added
    if (isNew && group) {
        const Object* object = group->Owner();
        // Through HomeOf this also makes the buckets of the groups further up, so the first
        // renderer seen links a chain of nested groups up to the top level or to a host.
        HomeOf(object, object->Parent())
            .items.push_back({group->sortingLayer, group->sortingOrder, 3000, object->Position().z,
                              reinterpret_cast<std::uintptr_t>(group), nullptr, group});
    }
    return bucket;
}

// Below a host, what hangs on one object sorts by itself.
DrawOrder::Bucket& DrawOrder::HomeOf(const Object* object, const Object* above) {
    // The nearest group or host decides. Below a host the key is the object itself, not the host,
    // and PaintHosted must be called with that same object.
    for (; above && !m_groups.empty(); above = above->Parent())
        if (const auto found = m_groups.find(above); found != m_groups.end())
            return found->second ? BucketOf(found->second) : m_hosted[object];
    return BucketOf(nullptr);
}

void DrawOrder::Paint(Painter& painter, const Camera& camera) {
    m_buckets.clear();
    m_hosted.clear();
    const Rect view = camera.WorldRect();
    // A host would find its own null entry in HomeOf and end up among the hosted, never painted
    // from the top. So it is placed by the groups above its parent instead.
    for (Renderer* renderer : m_renderers) {
        const Object* object = renderer->Owner();
        if (!camera.cullingMask.Has(object->Layer())) continue;
        const Bounds bounds = renderer->WorldBounds();
        if (bounds.max.x < view.x || bounds.min.x > view.Right() || bounds.max.y < view.y ||
            bounds.min.y > view.Top())
            continue;
        (renderer->m_isHost ? BucketOf(GroupAbove(object->Parent())) : HomeOf(object, object))
            .items.push_back({renderer->sortingLayer, renderer->sortingOrder,
                              renderer->material ? renderer->material->renderQueue : 3000,
                              object->Position().z, renderer->m_sequence, renderer, nullptr});
    }
    // After the renderers, because a mask makes no bucket: masks of a group with nothing in view
    // are left out.
    for (SpriteMask* mask : m_masks)
        if (const auto bucket = m_buckets.find(GroupAbove(mask->Owner())); bucket != m_buckets.end())
            bucket->second.masks.push_back(mask);

    if (const auto top = m_buckets.find(nullptr); top != m_buckets.end())
        PaintBucket(painter, top->second, {});
    // Pops masks that are still open, so the next paint starts with none.
    UseMasks(painter, {});
}

void DrawOrder::PaintHosted(Painter& painter, const Object& object) {
    const auto found = m_hosted.find(&object);
    if (found == m_hosted.end()) return;
    PaintBucket(painter, found->second, {}, true);
    UseMasks(painter, {}); // the host's own may follow
}

void DrawOrder::PaintBucket(Painter& painter, Bucket& bucket, const std::vector<SpriteMask*>& outerMasks,
                            bool hosted) {
    // Depth is swapped between the two sides, so it sorts downwards: with layer, order and queue
    // equal, z 5 is painted before z 1 and gets covered by it. The sequence, for a group its
    // address, settles what is still equal, as std::sort keeps no order of its own.
    std::sort(bucket.items.begin(), bucket.items.end(), [](const Item& a, const Item& b) {
        return std::tie(a.layer, a.order, a.queue, b.depth, a.sequence) <
               std::tie(b.layer, b.order, b.queue, a.depth, b.sequence);
    });
    for (const Item& item : bucket.items) {
        const auto masks = [&] {
            std::vector<SpriteMask*> covering = outerMasks;
            for (SpriteMask* mask : bucket.masks)
                if (mask->Covers(item.layer, item.order)) covering.push_back(mask);
            return covering;
        };
        if (item.group) {
            // The bucket must be there, since BucketOf adds a group's item only when it makes the
            // group's bucket. Masks that cover the group's item carry on to what is inside.
            PaintBucket(painter, m_buckets.at(item.group), masks(), hosted);
            continue;
        }
        if (item.renderer->maskInteraction == MaskInteraction::VisibleInsideMask) {
            const std::vector<SpriteMask*> covering = masks();
            if (covering.empty() && !hosted) continue; // a host has masks of its own
            UseMasks(painter, covering);
        } else
            UseMasks(painter, {});
        // After UseMasks, which sets the plain material to draw its masks.
        painter.SetMaterial(item.renderer->material.get());
        item.renderer->Draw(painter);
    }
}

void DrawOrder::UseMasks(Painter& painter, const std::vector<SpriteMask*>& masks) {
    // Neighbours with the same masks share one stencil, so it is rebuilt only when the set
    // changes.
    if (masks == m_masksInUse) return;
    if (!m_masksInUse.empty()) painter.PopMask();
    m_masksInUse = masks;
    if (masks.empty()) return;
    painter.SetMaterial(nullptr);
    painter.BeginMask();
    for (const SpriteMask* mask : masks) mask->Draw(painter);
    painter.EndMask();
}

} // namespace engine
