#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"

#include <any>
#include <string>
#include <vector>

namespace game {

// A component of a list's element that shows its value.
class IListData {
public:
    virtual ~IListData() = default;
    virtual void SetData(const std::any& value) = 0;
};

// A row of equal elements, one for each value.
class UI_HorisontalList : public engine::Component {
    COMPONENT(UI_HorisontalList, engine::Component)
public:
    std::string Element; // template
    FIELDS(UI_HorisontalList, Element)

    void SetData(const std::vector<std::any>& values);
    const std::vector<engine::Ref<engine::Object>>& Elements() const { return m_elements; }

private:
    std::vector<engine::Ref<engine::Object>> m_elements;
};

} // namespace game
