#include "ui/lists/UI_HorisontalList.h"

#include "engine/object/Register.h"
#include "engine/object/Template.h"

namespace game {

using namespace engine;

REGISTER_COMPONENT(UI_HorisontalList)

void UI_HorisontalList::SetData(const std::vector<std::any>& values) {
    while (m_elements.size() > values.size()) {
        Destroy(m_elements.back().Get());
        m_elements.pop_back();
    }
    while (m_elements.size() < values.size()) {
        Object* element = Template::Create(Element, Owner());
        if (!element) return;
        m_elements.push_back(element);
    }
    for (std::size_t i = 0; i < values.size(); ++i)
        for (IListData* view : m_elements[i]->GetAllInChildren<IListData>(true)) view->SetData(values[i]);
}

} // namespace game
