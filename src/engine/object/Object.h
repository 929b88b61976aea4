#pragma once

#include "engine/base/Math.h"
#include "engine/object/Component.h"

#include <string>
#include <string_view>
#include <vector>

namespace engine {

// A node of the scene: a name, a place, components and children. The scene owns it; keep a Ref.
class Object final : public Counted {
public:
    static Object* Create(std::string name, Object* parent = nullptr);

    const std::string& Name() const { return m_name; }
    void SetName(std::string name) { m_name = std::move(name); }
    const std::string& Tag() const { return m_tag; }
    void SetTag(std::string tag) { m_tag = std::move(tag); }
    int Layer() const { return m_layer; }
    void SetLayer(int layer, bool withChildren = false);

    // An inactive object is invisible and asleep, and so is all below it.
    void SetActive(bool active);
    bool IsActive() const { return m_active; }
    bool IsActiveInScene() const { return m_activeInScene; }

    // Components. T may also be a base class or an interface; of several, the earliest added is found.
    template <class T> T* Add() { return static_cast<T*>(Attach(new T)); }
    Component* Add(const ComponentType& type);
    template <class T> T* Get() const;
    template <class T> T* GetOrAdd() {
        T* found = Get<T>();
        return found ? found : Add<T>();
    }
    template <class T> std::vector<T*> GetAll() const;
    // Depth first, itself first.
    template <class T> T* GetInChildren(bool includeInactive = false) const;
    template <class T> std::vector<T*> GetAllInChildren(bool includeInactive = false) const;
    // Itself, then upwards.
    template <class T> T* GetInParents() const;
    const std::vector<Hold<Component>>& Components() const { return m_components; }

    // The tree.
    Object* Parent() const { return m_parent; }
    Object* Root();
    void SetParent(Object* parent, bool keepWorld = true);
    const std::vector<Hold<Object>>& Children() const { return m_children; }
    int SiblingIndex() const;
    void SetSiblingIndex(int index);
    Object* Find(std::string_view path); // "Panel/Title"; null when there is none; "" is itself
    void DestroyChildren();

    // The place. z is depth: smaller is nearer the camera. Rotations are in degrees.
    Vec3 LocalPosition() const { return m_position; }
    void SetLocalPosition(Vec3 position);
    Vec3 LocalScale() const { return m_scale; }
    void SetLocalScale(Vec3 scale);
    void SetLocalScale(float scale) { SetLocalScale({scale, scale, scale}); }
    Vec3 LocalRotation() const { return m_rotation; }
    void SetLocalRotation(Vec3 degrees);
    Vec3 Position() const { return World().origin; }
    void SetPosition(Vec3 position);
    // Sums and products up the tree: exact for turns about one axis, which is all that a flat game makes.
    Vec3 Rotation() const;
    void SetRotation(Vec3 degrees);
    Vec3 Scale() const;
    const Affine& World() const;
    Vec3 ToLocal(Vec3 worldPoint) const { return World().Inverse().Point(worldPoint); }

    // Calls the method on every component that has it; false when none has.
    bool SendMessage(std::string_view method, const Value& argument);

private:
    friend class Component;
    friend class TemplateBuilder;
    friend class SceneRoots;
    friend void Destroy(Object*);
    friend void Destroy(Component*);
    friend void DestroyNow(Object*);
    friend void RemoveDestroyed();

    explicit Object(std::string name) : m_name(std::move(name)) {}

    // For templates: everything is in place before the first hook runs, which WakeUp starts.
    static Object* CreateAsleep(std::string name, Object* parent);
    void WakeUp();

    Component* Attach(Component* component);
    void Detach();
    void UpdateActivity();
    void MarkMoved();
    void Doom();
    void Bury();

    std::string m_name, m_tag;
    int m_layer = 0;
    bool m_active = true;
    bool m_activeInScene = false;
    bool m_asleep = false;
    mutable bool m_moved = true; // the world transform is out of date, here and below
    Object* m_parent = nullptr;
    Hold<Object> m_formerParent; // a destroyed object still knows where it stood
    Vec3 m_position, m_rotation, m_scale{1, 1, 1};
    mutable Affine m_world;
    std::vector<Hold<Component>> m_components;
    std::vector<Hold<Object>> m_children;
};

void Destroy(Object* object);    // off at once, removed at the end of the frame; null is harmless
void DestroyNow(Object* object); // removed inside the call
void RemoveDestroyed();          // called by the frame loop

template <class T> T* Object::Get() const {
    for (const auto& component : m_components)
        if (T* found = component->template As<T>(); found && component->IsAlive()) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAll() const {
    std::vector<T*> found;
    for (const auto& component : m_components)
        if (T* match = component->template As<T>(); match && component->IsAlive()) found.push_back(match);
    return found;
}

template <class T> T* Object::GetInChildren(bool includeInactive) const {
    if (!includeInactive && !m_activeInScene) return nullptr;
    if (T* found = Get<T>()) return found;
    for (const auto& child : m_children)
        if (T* found = child->GetInChildren<T>(includeInactive)) return found;
    return nullptr;
}

template <class T> std::vector<T*> Object::GetAllInChildren(bool includeInactive) const {
    if (!includeInactive && !m_activeInScene) return {};
    std::vector<T*> found = GetAll<T>();
    for (const auto& child : m_children) {
        const std::vector<T*> below = child->GetAllInChildren<T>(includeInactive);
        found.insert(found.end(), below.begin(), below.end());
    }
    return found;
}

template <class T> T* Object::GetInParents() const {
    for (const Object* object = this; object; object = object->m_parent)
        if (T* found = object->Get<T>()) return found;
    return nullptr;
}

template <class T> T* Component::Get() const {
    return m_owner->Get<T>();
}

} // namespace engine
