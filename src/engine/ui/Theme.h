#pragma once

#include "engine/base/OrderedMap.h"
#include "engine/draw/text/TextLayout.h"
#include "engine/object/Component.h"

namespace engine {

// The look that all widgets share. The template "Theme" fills it; widgets get their plates from their own
// templates.
class Theme final : public Component {
    COMPONENT(Theme, Component)
public:
    OrderedMap<std::string, TextStyle> texts; // styles of labels, by name
    OrderedMap<std::string, Color> colors;
    FIELDS(Theme, texts, colors)

    static const Theme& Current();
    TextStyle Text(const std::string& style) const; // a plain one, and a line in the log, when unknown
    Color GetColor(const std::string& name) const;
};

} // namespace engine
