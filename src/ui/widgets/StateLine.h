#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"

namespace game {

// Says what is going on, in the place of what can't be used meanwhile.
class StateLine : public engine::Component {
    COMPONENT(StateLine, engine::Component)
public:
    engine::Ref<engine::Picture> Icon;
    engine::Ref<engine::Label> Text;
    FIELDS(StateLine, Icon, Text)

    void ShowWaiting(const std::string& text = {}); // with a turning arrow; without a text "One moment"
    void Show(const char* icon, const std::string& text);

    void Tick() override;

private:
    bool m_isWaiting = false;
};

} // namespace game
