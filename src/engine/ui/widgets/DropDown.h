#pragma once

#include "engine/base/Event.h"
#include "engine/object/Ref.h"
#include "engine/ui/CanvasPart.h"

#include <string>
#include <vector>

namespace engine {

class Button;

// A button that opens a list to choose from.
class DropDown final : public CanvasPart {
    COMPONENT(DropDown, CanvasPart)
public:
    std::vector<std::string> options;
    Ref<Button> button; // none: its own or the first one below
    Event<int> changed; // the player chose another
    FIELDS(DropDown, options, button, changed)

    int Value() const { return m_value; }
    void SetValue(int index); // tells nobody
    std::string Text() const; // of the chosen option; empty without any

    void Open();
    void Close();
    bool IsOpen() const { return bool(m_list); }

    void SetUpOnCreate() override;
    void Tick() override;
    void OnDisabled() override { Close(); }

private:
    void Choose(int index);

    int m_value = 0;
    Ref<Object> m_list;
};

} // namespace engine
