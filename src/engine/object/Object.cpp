#include "engine/object/Object.h"

#include "engine/base/Log.h"
#include "engine/object/ComponentType.h"
#include "engine/object/SceneRoots.h"

#include <algorithm>

namespace engine {
namespace {

// Destroyed things wait here for the end of the frame.
struct Graveyard {
    std::vector<Hold<Object>> objects;
    std::vector<Hold<Component>> components;
};
Graveyard& TheGraveyard() {
    static Graveyard graveyard;
    return graveyard;
}

template <class T> auto PlaceOf(std::vector<Hold<T>>& list, const T* thing) {
    return std::find_if(list.begin(), list.end(), [&](const Hold<T>& held) { return held.Get() == thing; });
}

std::vector<Hold<Object>>& SiblingsOf(Object* parent, std::vector<Hold<Object>> Object::* children) {
    return parent ? parent->*children : SceneRoots::Instance().scene;
}

} // namespace

Object* Object::Create(std::string name, Object* parent) {
    Object* object = CreateAsleep(std::move(name), parent);
    object->WakeUp();
    return object;
}

Object* Object::CreateAsleep(std::string name, Object* parent) {
    auto* object = new Object(std::move(name));
    object->m_asleep = true;
    object->m_parent = parent;
    if (parent) object->m_layer = parent->m_layer;
    SiblingsOf(parent, &Object::m_children).push_back(object);
    return object;
}

void Object::WakeUp() {
    m_asleep = false;
    UpdateActivity();
}

void Object::SetLayer(int layer, bool withChildren) {
    m_layer = layer;
    if (withChildren)
        for (const auto& child : m_children) child->SetLayer(layer, true);
}

void Object::SetActive(bool active) {
    if (m_active == active) return;
    m_active = active;
    UpdateActivity();
}

void Object::UpdateActivity() {
    const bool active = IsAlive() && m_active && !m_asleep && (!m_parent || m_parent->m_activeInScene);
    if (active == m_activeInScene) return;
    m_activeInScene = active;
    // By index, and held: the hooks below may add and destroy anything.
    for (std::size_t i = 0; i < m_components.size() && m_activeInScene == active; ++i) {
        const Hold<Component> component = m_components[i];
        component->UpdateActivity();
        if (!active) component->StopAllRoutines();
    }
    for (std::size_t i = 0; i < m_children.size() && m_activeInScene == active; ++i) {
        const Hold<Object> child = m_children[i];
        child->UpdateActivity();
    }
}

Component* Object::Add(const ComponentType& type) {
    if (!type.create) throw InvalidOperation("A " + type.name + " can't be made: it is abstract");
    return Attach(type.create());
}

Component* Object::Attach(Component* component) {
    component->m_owner = this;
    m_components.push_back(component);
    if (m_activeInScene) component->UpdateActivity();
    return component;
}

Object* Object::Root() {
    Object* object = this;
    while (object->m_parent) object = object->m_parent;
    return object;
}

void Object::Detach() {
    auto& siblings = SiblingsOf(m_parent, &Object::m_children);
    if (const auto place = PlaceOf(siblings, this); place != siblings.end()) {
        siblings.erase(place);
    } else if (auto& kept = SceneRoots::Instance().kept; !m_parent) {
        if (const auto keptPlace = PlaceOf(kept, this); keptPlace != kept.end()) kept.erase(keptPlace);
    }
}

void Object::SetParent(Object* parent, bool keepWorld) {
    if (parent == m_parent) return;
    for (const Object* above = parent; above; above = above->m_parent)
        if (above == this) throw InvalidOperation(m_name + " can't become a child of its own descendant");

    const Vec3 position = Position(), rotation = Rotation(), scale = Scale();
    const Hold<Object> self(this);
    Detach();
    m_parent = parent;
    SiblingsOf(parent, &Object::m_children).push_back(self);
    MarkMoved();
    if (keepWorld) {
        const Vec3 above = parent ? parent->Scale() : Vec3{1, 1, 1};
        const auto share = [](float world, float parentScale) {
            return parentScale != 0 ? world / parentScale : 0;
        };
        m_scale = {share(scale.x, above.x), share(scale.y, above.y), share(scale.z, above.z)};
        SetRotation(rotation);
        SetPosition(position);
    }
    UpdateActivity();
}

int Object::SiblingIndex() const {
    auto& siblings = SiblingsOf(m_parent, &Object::m_children);
    return int(PlaceOf(siblings, this) - siblings.begin());
}

void Object::SetSiblingIndex(int index) {
    auto& siblings = SiblingsOf(m_parent, &Object::m_children);
    const auto place = PlaceOf(siblings, this);
    if (place == siblings.end()) return;
    const Hold<Object> self = *place;
    siblings.erase(place);
    siblings.insert(siblings.begin() + std::clamp(index, 0, int(siblings.size())), self);
}

Object* Object::Find(std::string_view path) {
    if (path.empty()) return this;
    const std::size_t slash = path.find('/');
    const std::string_view first = path.substr(0, slash);
    for (const auto& child : m_children) {
        if (child->m_name != first) continue;
        if (slash == std::string_view::npos) return child.Get();
        if (Object* found = child->Find(path.substr(slash + 1))) return found;
    }
    return nullptr;
}

void Object::DestroyChildren() {
    while (!m_children.empty()) Destroy(m_children.back().Get());
}

void Object::MarkMoved() {
    if (m_moved) return; // then everything below is marked too
    m_moved = true;
    for (const auto& child : m_children) child->MarkMoved();
}

void Object::SetLocalPosition(Vec3 position) {
    m_position = position;
    MarkMoved();
}
void Object::SetLocalScale(Vec3 scale) {
    m_scale = scale;
    MarkMoved();
}
void Object::SetLocalRotation(Vec3 degrees) {
    m_rotation = degrees;
    MarkMoved();
}
void Object::SetPosition(Vec3 position) {
    SetLocalPosition(m_parent ? m_parent->ToLocal(position) : position);
}

Vec3 Object::Rotation() const {
    return m_parent ? m_parent->Rotation() + m_rotation : m_rotation;
}
void Object::SetRotation(Vec3 degrees) {
    SetLocalRotation(m_parent ? degrees - m_parent->Rotation() : degrees);
}
Vec3 Object::Scale() const {
    return m_parent ? m_parent->Scale() * m_scale : m_scale;
}

const Affine& Object::World() const {
    if (m_moved) {
        const Affine local = Affine::From(m_position, m_rotation, m_scale);
        m_world = m_parent ? m_parent->World() * local : local;
        m_moved = false;
    }
    return m_world;
}

bool Object::SendMessage(std::string_view method, const Value& argument) {
    bool delivered = false;
    for (std::size_t i = 0; i < m_components.size(); ++i) {
        const Hold<Component> component = m_components[i];
        delivered |= component->CallByName(method, argument);
    }
    return delivered;
}

void Object::Doom() {
    for (const auto& component : m_components) component->SetLifeState(State::Doomed);
    for (const auto& child : m_children) child->Doom();
    SetLifeState(State::Doomed);
}

void Object::Bury() {
    for (const auto& component : m_components) component->Bury();
    for (const auto& child : m_children) child->Bury();
    SetLifeState(State::Gone);
    // What is still held from outside keeps only itself.
    m_components.clear();
    m_children.clear();
    m_formerParent = {};
    m_parent = nullptr;
}

void Destroy(Object* object) {
    if (!object || !object->IsAlive()) return;
    const Hold<Object> held(object);
    object->SetActive(false);
    if (!object->IsAlive()) return; // a hook destroyed it
    object->Doom();
    object->m_formerParent = object->m_parent;
    object->Detach();
    TheGraveyard().objects.push_back(held);
}

void Destroy(Component* component) {
    if (!component || !component->IsAlive()) return;
    const Hold<Component> held(component);
    component->SetEnabled(false);
    if (!component->IsAlive()) return; // its hook destroyed it
    component->Stop();
    TheGraveyard().components.push_back(held);
}

void DestroyNow(Object* object) {
    if (!object || !object->IsAlive()) return;
    const Hold<Object> held(object);
    Destroy(object);
    auto& objects = TheGraveyard().objects;
    if (const auto place = PlaceOf(objects, object); place != objects.end()) objects.erase(place);
    object->Bury();
}

void RemoveDestroyed() {
    // Hooks may destroy more; that goes in the same frame.
    while (!TheGraveyard().objects.empty() || !TheGraveyard().components.empty()) {
        const Graveyard dead = std::exchange(TheGraveyard(), {});
        for (const auto& component : dead.components) {
            component->Bury();
            auto& list = component->Owner()->m_components;
            if (const auto place = PlaceOf(list, component.Get()); place != list.end()) list.erase(place);
        }
        for (const auto& object : dead.objects) object->Bury();
    }
}

} // namespace engine
