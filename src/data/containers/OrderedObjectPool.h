#pragma once

#include "engine/base/Delegate.h"
#include "engine/object/Object.h"
#include "engine/object/Template.h"

#include <deque>
#include <string>
#include <vector>

namespace game {

// Copies of a template with a T on them, for lists: those in use stand below the parent in the order in which
// they were handed out.
template <class T> class OrderedObjectPool {
public:
    using Reaction = engine::Delegate<void(T*)>;

    // onCreate is called for each new copy, onReset for each that is taken back.
    OrderedObjectPool(std::string templateName, engine::Object* parent, Reaction onReset = {},
                      Reaction onCreate = {})
        : m_template(std::move(templateName)),
          m_parent(parent),
          m_onReset(std::move(onReset)),
          m_onCreate(std::move(onCreate)) {}

    const std::vector<engine::Ref<T>>& ActiveObjects() const { return m_active; }

    T* GetPooledObject() {
        T* copy = m_inactive.empty() ? Create() : Reuse();
        m_active.emplace_back(copy);
        return copy;
    }
    // A further copy, placed last, when there aren't so many.
    T* GetActiveObjectAtIndex(int index) {
        return index < int(m_active.size()) ? &*m_active[index] : GetPooledObject();
    }

    void ReturnPooledObject(T* object) {
        const auto found = std::find(m_active.rbegin(), m_active.rend(), engine::Ref<T>(object));
        if (found == m_active.rend()) return; // it waits already: queued twice, it would be handed out twice
        m_active.erase(std::next(found).base());
        if (m_onReset) m_onReset(object);
        object->Owner()->SetActive(false);
        m_inactive.emplace_back(object);
    }
    void ReturnMoreObjectsThan(int objectCount) {
        while (int(m_active.size()) > objectCount) ReturnPooledObject(&*m_active[objectCount]);
    }
    void ReturnAll() {
        while (!m_active.empty()) ReturnPooledObject(&*m_active.back());
    }

private:
    T* Create() {
        engine::Object* object = engine::Template::Create(m_template, &*m_parent);
        T* copy = object ? object->Get<T>() : nullptr;
        if (!copy)
            throw engine::NullReference("There is no template named " + m_template +
                                        " with such a component");
        if (m_onCreate) m_onCreate(copy);
        return copy;
    }
    T* Reuse() {
        T* copy = &*m_inactive.front();
        m_inactive.pop_front();
        copy->Owner()->SetActive(true);
        copy->Owner()->SetSiblingIndex(int(m_parent->Children().size()) - 1);
        return copy;
    }

    std::string m_template;
    engine::Ref<engine::Object> m_parent;
    Reaction m_onReset, m_onCreate;
    std::vector<engine::Ref<T>> m_active;
    std::deque<engine::Ref<T>> m_inactive;
};

} // namespace game
