#pragma once

#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"

namespace engine {

class Label;

// A small number on the corner of a button; gone at 0.
class Badge final : public CanvasPart {
    COMPONENT(Badge, CanvasPart)
public:
    Ref<Label> label; // none: the first one below
    FIELDS(Badge, label)

    int Count() const { return m_count; }
    void SetCount(int count);

    void SetUpOnCreate() override;

private:
    int m_count = 0;
};

} // namespace engine
