/*
 * Adds and removes rows at the end only, so the rows that stay keep their objects and indices; a
 * negative count empties the list.
 */
#include "engine/ui/widgets/ListView.h"

#include "engine/object/Register.h"
#include "engine/object/Template.h"

namespace engine {

REGISTER_COMPONENT(ListView)

void ListView::SetCount(int count) {
    while (Count() > std::max(count, 0)) {
        Destroy(m_rows.back().Get());
        m_rows.pop_back();
    }
    while (Count() < count) {
        Object* made = Template::Create(row, content ? content.Get() : Owner());
        if (!made) return;
        m_rows.push_back(made);
    }
}

} // namespace engine
