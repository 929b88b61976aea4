#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"

#include <string>

namespace engine {

class Label;

// A small number on the corner of a button, or another mark; gone at 0.
class Badge final : public CanvasPart {
    COMPONENT(Badge, CanvasPart)
public:
    Ref<Label> label; // none: the first one below
    FIELDS(Badge, label)

    int Count() const { return m_count; }
    void SetCount(int count);      // 99 is the most
    void SetRoughCount(int count); // from ten on "9+"
    void SetText(const std::string& text);

    void SetUpOnCreate() override;

private:
    int m_count = 0;
};

} // namespace engine
