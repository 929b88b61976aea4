#pragma once

#include "engine/object/Object.h"
#include "engine/object/Template.h"

#include <deque>
#include <string>

namespace game {

// Copies of a template that wait, inactive, below a container to be used again. The copies end with the scene
// of their container, and so must the pool.
class ObjectPool {
public:
    ObjectPool(engine::Object* container, std::string templateName, int countInit)
        : m_container(container), m_template(std::move(templateName)) {
        for (int i = 0; i < countInit; ++i) Return(Copy());
    }

    // Active, and still below the container.
    engine::Object* Request() {
        if (m_free.empty()) Return(Copy());
        engine::Object* object = &*m_free.front();
        m_free.pop_front();
        object->SetActive(true);
        return object;
    }
    template <class T> T* Request() { return Request()->Get<T>(); }

    void Return(engine::Object* object) {
        m_free.emplace_back(object);
        object->SetParent(&*m_container);
        object->SetActive(false);
    }

private:
    engine::Object* Copy() {
        if (engine::Object* copy = engine::Template::Create(m_template, &*m_container)) return copy;
        throw engine::NullReference("There is no template named " + m_template);
    }

    engine::Ref<engine::Object> m_container;
    std::string m_template;
    std::deque<engine::Ref<engine::Object>> m_free;
};

} // namespace game
