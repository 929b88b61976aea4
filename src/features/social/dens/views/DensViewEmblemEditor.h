#pragma once

#include "engine/ui/widgets/ListView.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensViewPanel.h"

#include <array>

namespace game {

// Puts an emblem together: three groups of tabs, each with a row of choices. It changes nothing by itself.
class DensViewEmblemEditor : public DensViewPanel {
    COMPONENT(DensViewEmblemEditor, DensViewPanel)
public:
    engine::Ref<DensEmblemContainer> Preview;
    engine::Ref<engine::Object> Patterns, Frames, Symbols; // a group each: its tabs, and "Choices"
    FIELDS(DensViewEmblemEditor, Preview, Patterns, Frames, Symbols)

    void Show(const DensEmblemConfig& emblem, std::function<void(const DensEmblemConfig&)> onSave);

    void OnSave();
    void OnCancel();
    void OnRandomize();
    void OnTogglePreview();
    METHODS(DensViewEmblemEditor, OnSave, OnCancel, OnRandomize, OnTogglePreview)

    void SetUpOnCreate() override;

private:
    // What one tab chooses: a member of the emblem, with what its choices show besides.
    struct Tab {
        std::string name;
        int DensEmblemConfig::* member;
        std::vector<int DensEmblemConfig::*> together; // as in the emblem, also on their own
        int count;
    };
    struct Group {
        engine::Ref<engine::Object> place;
        std::vector<Tab> tabs;
        int open = 0;
        std::vector<engine::Ref<DensEmblemContainer>> choices = {};
    };
    void OpenTab(Group& group, int tab);
    void ShowChoices(Group& group);
    void Choose(Group& group, int choice);
    void ShowAll();

    std::array<Group, 3> m_groups;
    DensEmblemConfig m_emblem;
    std::function<void(const DensEmblemConfig&)> m_onSave;
    bool m_isPreviewOn = false; // each choice shows the whole emblem
};

} // namespace game
