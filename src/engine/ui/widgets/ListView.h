#pragma once

#include "engine/object/Object.h"
#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"

#include <string>
#include <vector>

namespace engine {

// Rows made from one template, below its object. For lists of a few dozen rows.
class ListView final : public CanvasPart {
    COMPONENT(ListView, CanvasPart)
public:
    std::string row = "ListRow"; // template
    Ref<Object> content;         // where the rows go; none: its own object
    FIELDS(ListView, row, content)

    void SetCount(int count); // keeps the rows that it has
    int Count() const { return int(m_rows.size()); }
    Object* Row(int index) const { return m_rows.at(std::size_t(index)); }
    template <class T> T* RowAs(int index) const { return Row(index)->GetInChildren<T>(true); }

private:
    std::vector<Ref<Object>> m_rows;
};

} // namespace engine
