#pragma once

#include <string>

namespace engine {

// Templates needn't describe what a component declares. A reference to a widget that a template doesn't
// mention finds the child of its name, or else a default widget is made: from the template "widgets/" plus
// its type, in a plain column, named as the field.
//
// For views in a frame the same holds for buttons: a method named like one ("BT_Close", "ConfirmPressed")
// that nothing calls gets a button of its name. Headers, the closing button and the others go to their places
// in the frame: its children "Header", "Close", "Buttons" and "Body".
class FramedView {
public:
    virtual ~FramedView() = default;
    virtual std::string FrameTemplate() const { return "widgets/DialogFrame"; }
    virtual std::string TextOfButton(const std::string& words) const { return words; } // "Add dragon"
};

} // namespace engine
