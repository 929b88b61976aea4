#pragma once

#include "engine/object/Task.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Label.h"
#include "features/social/dens/DensEmblem.h"
#include "features/social/dens/DensViewPanel.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "ui/lists/VGScrollView.h"

namespace game {

class EmptyNote;

struct DensSearchData : VGScrollViewElementData {
    VGNakamaGroupApi::Group den;
    std::optional<VGNakamaGroupService::Members> members; // none: they are still being fetched
    bool Equals(const VGScrollViewElementData& other) const override;
};

// Dens that the player could join. At first those that fit him, before he has typed anything.
class DensViewSearch : public DensViewPanel {
    COMPONENT(DensViewSearch, DensViewPanel)
public:
    engine::Ref<engine::InputField> DenName;
    engine::Ref<engine::Button> Search;
    engine::Ref<engine::Object> Options, Busy;
    engine::Ref<engine::Object> ForOne; // what a den has for its first member, while there is none
    engine::Ref<engine::Label> Heading, Kind, KindDescription, Language, OnlyOpen;
    engine::Ref<VGScrollView> Results;
    engine::Ref<EmptyNote> Nothing;
    FIELDS(DensViewSearch, DenName, Search, Options, Busy, Heading, Kind, KindDescription, Language, OnlyOpen,
           Results, Nothing, ForOne)

    void OnToggleOptions();
    void OnSearch();
    void OnKind();
    void OnLanguage();
    void OnOnlyOpen();
    METHODS(DensViewSearch, OnToggleOptions, OnSearch, OnKind, OnLanguage, OnOnlyOpen)

    void SetUpOnCreate() override;
    void Open() override;
    void LeaveGroup() override;

private:
    void ChangeFilter(const char* click);
    void ShowFilter();
    bool IsFirstLook() const; // nothing was chosen or typed yet
    void ShowOptions(bool show);
    engine::Task<> DoSearch();
    void ShowResults(const std::vector<VGNakamaGroupApi::Group>& found);
    void ShowNothing(const char* why);
    engine::Task<> FetchMembers(int search);
    void TakeAway(const DensSearchData& full);

    int m_kind = -1, m_language = 0; // any; of DenTexts::Languages
    bool m_onlyOpen = true;          // those that the player has enough dragon power for
    int m_searches = 0;
    bool m_isBusy = false, m_isOutdated = true, m_isRecommended = true;
};

class DensSearchItem : public VGScrollViewElement {
    COMPONENT(DensSearchItem, VGScrollViewElement)
public:
    engine::Ref<DensEmblemContainer> Emblem;
    engine::Ref<engine::Label> DenName, Power, Members;
    engine::Ref<engine::Object> Facts;
    FIELDS(DensSearchItem, Emblem, DenName, Power, Members, Facts)

    void OnTap();
    METHODS(DensSearchItem, OnTap)

    void Render() override;
};

} // namespace game
