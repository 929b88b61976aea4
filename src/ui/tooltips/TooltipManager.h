#pragma once

#include "ui/tooltips/UGUITooltip.h"

#include <string>

namespace game {

enum class SeasonQuestRewardType : int;

// Shows tooltips. One view for each template is kept.
class TooltipManager {
public:
    static UGUITooltip* ShowTooltip(const std::string& prefabName, engine::Vec2 position,
                                    engine::Vec2 offset = {},
                                    RectTransformPresets alignment = RectTransformPresets::MiddleCenter) {
        return ShowView<UGUITooltip>(prefabName, position.x, position.y, offset.x, offset.y, alignment);
    }

    // At a point of the UI's world. Written by the season.
    static void ShowSeasonBoostInfoTooltip(SeasonQuestRewardType boost, float x, float y,
                                           RectTransformPresets alignment);

    // Calls the view's own Show with the arguments. Null, with a report, when there is no such view.
    template <class View, class... Arguments>
    static View* ShowView(const std::string& prefabName, const Arguments&... arguments) {
        engine::Object* object = Find(prefabName);
        View* view = object ? object->Get<View>() : nullptr;
        if (!view) {
            ReportMissing(prefabName);
            return nullptr;
        }
        PlaySound();
        view->Show(arguments...);
        return view;
    }

private:
    static engine::Object* Find(const std::string& prefabName);
    static void ReportMissing(const std::string& prefabName);
    static void PlaySound();
};

} // namespace game
