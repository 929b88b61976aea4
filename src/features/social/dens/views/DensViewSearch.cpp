/*
 * Searches for dens by name, language and kind, and lists those that the player may see and join.
 * Filter taps only mark the results as outdated; the search runs when the options close, the panel
 * opens or the player confirms. DoSearch fetches the dens, ShowResults filters them into rows, and
 * FetchMembers then fills in the members row by row and takes away dens that are full. The counter
 * m_searches ends a member fetch that a newer search has overtaken.
 */
#include "features/social/dens/views/DensViewSearch.h"

#include "engine/base/Text.h"
#include "engine/object/Register.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "features/social/dens/VGDenUtils.h"
#include "features/social/dens/views/DenTexts.h"
#include "texts/LanguageManager.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/widgets/EmptyNote.h"

namespace game {

using engine::Task;
using Dens = VGNakamaGroupService;

REGISTER_COMPONENT(DensViewSearch)
REGISTER_COMPONENT(DensSearchItem)

static const DensPage s_searchPage({.type = DensPanelType::Search,
                                    .look = "Dens-Panel-Search",
                                    .text = "Dens/Tab_Search",
                                    .icon = "icon_search",
                                    .order = 1,
                                    .hasTab = DensPage::IsInNone});

// --- Filters ---

void DensViewSearch::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    Results->Initialize("Dens-SearchItem");
    DenName->validator = &VGDenUtils::ValidateDenNameInput;
    DenName->characterLimit = VGDenUtils::NameLimit;
    // Leaving the field in another way than by return starts no search.
    DenName->ended += [this](const std::string&) {
        if (DenName->EndedByReturn()) OnSearch();
    };
    const auto& names = DenTexts::Languages();
    const auto found = std::ranges::find(names, LanguageManager::GetCurrentLanguageName());
    // A language that isn't in the list leaves m_language at 0, the first entry. ShowFilter uses
    // it as an index, so it has to stay within the list.
    if (found != names.end()) m_language = int(found - names.begin());
    ShowFilter();
    ShowOptions(false);
}

void DensViewSearch::ShowFilter() {
    UIUtils::SafeSetText(Kind, DenTexts::Kind(m_kind));
    UIUtils::SafeSetText(KindDescription, DenTexts::KindDescription(m_kind));
    UIUtils::SafeSetText(Language, DenTexts::Languages()[std::size_t(m_language)]);
    UIUtils::SafeSetText(OnlyOpen,
                         Localization::Translate(m_onlyOpen ? "Script/Notifications_AskPermission_ButtonYes"
                                                            : "Script/Notifications_AskPermission_ButtonNo"));
}
bool DensViewSearch::IsFirstLook() const {
    return m_isRecommended && engine::Trim(DenName->Text()).empty();
}
void DensViewSearch::ShowOptions(bool show) {
    UIUtils::SafeSetActive(Options, show);
}

void DensViewSearch::ChangeFilter(const char* click) {
    VGDenAnalyticsHelper::TrackDenUIClick(std::string("Search:") + click);
    m_isRecommended = false;
    m_isOutdated = true;
    ShowFilter();
}
void DensViewSearch::OnKind() {
    // Goes round through -1, 0, 1, 2 and back to -1, where -1 stands for any kind.
    m_kind = m_kind == 2 ? -1 : m_kind + 1;
    ChangeFilter("FilterPlayType");
}
void DensViewSearch::OnLanguage() {
    // Wraps at the end of the list: with 5 languages, index 4 is followed by 0.
    m_language = (m_language + 1) % int(DenTexts::Languages().size());
    ChangeFilter("FilterLanguage");
}
void DensViewSearch::OnOnlyOpen() {
    m_onlyOpen = !m_onlyOpen;
    ChangeFilter("FilterJoinable");
}

void DensViewSearch::OnToggleOptions() {
    VGDenAnalyticsHelper::TrackDenUIClick("Search:ToggleOptions");
    const bool wasOpen = Options->IsActive();
    ShowOptions(!wasOpen);
    // Closing the options is what applies the changed filters. If a search is still running,
    // DoSearch returns at once and m_isOutdated stays set, so the next look searches again.
    if (wasOpen && m_isOutdated) DoSearch().Forget();
}

// --- Searching ---

void DensViewSearch::Open() {
    // The options open by themselves only when a finished search by the player's own choice has
    // left an empty list. If a search is about to start or still running, they stay shut.
    ShowOptions(!m_isOutdated && !m_isBusy && Results->Data().empty() && !IsFirstLook());
    if (m_isOutdated) DoSearch().Forget();
}

void DensViewSearch::LeaveGroup() {
    m_isOutdated = true;
    // Makes a FetchMembers that is still waiting stop at its next answer, before it touches the
    // cleared list.
    ++m_searches;
    Results->Clear();
}

void DensViewSearch::OnSearch() {
    VGDenAnalyticsHelper::TrackDenUIClick("Search:Confirm");
    ShowOptions(false);
    DoSearch().Forget();
}

// One search runs at a time. Name and language are copied before the first wait, so that both
// requests and the analytics use the same values even if the player goes on typing.
Task<> DensViewSearch::DoSearch() {
    if (m_isBusy) co_return;
    constexpr int k_mostResults = 30;
    const engine::Ref<DensViewSearch> self = this;
    const std::string name(engine::Trim(DenName->Text()));
    const std::string language = DenTexts::CodeOfLanguage(m_language);
    m_isBusy = true;
    // Cleared before the wait and not after it: a filter changed in the meantime sets it again,
    // and that change still leads to a new search.
    m_isOutdated = false;
    Nothing->Hide();
    UIUtils::SafeSetActive(ForOne, false);
    UIUtils::SafeSetActive(Busy, true);
    UIUtils::SafeSetInteractable(Search, false);
    VGDenAnalyticsHelper::SetSearchParams(name, language, 0, m_kind);
    auto found = co_await Dens::SearchForGroupsAsync(name, language, 0, m_kind, k_mostResults);
    if (!self) co_return;
    const bool hasNone = found.ResponseCode == RpcResponseCode::Success && found.Data.SearchResults.empty();
    if (hasNone && IsFirstLook()) { // none in his language: better any than none at all
        VGDenAnalyticsHelper::SetSearchParams(name, "", 0, m_kind);
        found = co_await Dens::SearchForGroupsAsync(name, "", 0, m_kind, k_mostResults);
    }
    if (!self) co_return;
    m_isBusy = false;
    UIUtils::SafeSetActive(Busy, false);
    UIUtils::SafeSetInteractable(Search, true);
    if (found.ResponseCode == RpcResponseCode::Success) {
        ShowResults(found.Data.SearchResults);
    } else {
        // A failed search counts as outdated, so opening the panel again retries it. The error
        // popup appears only while the player is looking at this panel.
        m_isOutdated = true;
        ShowOptions(true);
        if (Owner()->IsActiveInScene() && DensUI::IsPanelOpen()) DensUI::ShowGenericError();
    }
}

// Their members tell how strong a den is, and whether there is room. One den after the other is asked.
Task<> DensViewSearch::FetchMembers(int search) {
    const engine::Ref<DensViewSearch> self = this;
    // A copy of the rows, because TakeAway clears and refills the list during the loop. The copy
    // also keeps the data alive that the reference below points to.
    const auto rows = Results->Data();
    bool areAllKnown = true;
    for (const VGScrollViewElementDataPtr& row : rows) {
        auto& data = static_cast<DensSearchData&>(*row);
        const auto found = co_await Dens::RetrieveMembersAsync(data.den.Id, false);
        // Checked after each answer: the view may be gone, or a newer search may own the list now.
        if (!self || search != m_searches) co_return;
        areAllKnown &= found.ResponseCode == RpcResponseCode::Success;
        data.members = found.Data;
        // A den without any known members goes as well as a full one. With a limit of 30, a den of
        // 30 is taken away and one of 29 stays.
        if (found.Data.empty() || int(found.Data.size()) >= VGDenUtils::MEMBER_LIMIT)
            TakeAway(data);
        else
            Results->Refresh();
    }
    m_isOutdated |= !areAllKnown; // the next look asks again
    if (!rows.empty() && Results->Data().empty())
        ShowNothing(areAllKnown ? "Dens/Search_First" : "Script/Friend_Generic_Error");
}

void DensViewSearch::TakeAway(const DensSearchData& full) {
    const auto rows = Results->Data();
    // The place is saved before clearing, so that the list doesn't jump under the player's finger
    // when a row goes.
    const auto place = Results->SaveScrollPosition();
    Results->Clear();
    for (const auto& row : rows)
        if (row.get() != &full) Results->AddElement(row);
    Results->LoadScrollPosition(place, true);
}

void DensViewSearch::ShowResults(const std::vector<Dens::Group>& found) {
    const std::string name(engine::Trim(DenName->Text()));
    Results->Clear();
    for (const Dens::Group& den : found) {
        // A hidden den shows up only for somebody who typed its exact name, with upper and lower
        // case as the den has it.
        const bool isHidden = den.GetMetadata().IsHidden && den.Name != name;
        if (isHidden || (m_onlyOpen && !VGDenUtils::HasMinDpRequirementForGroup(den))) continue;
        const auto row = std::make_shared<DensSearchData>();
        row->den = den;
        Results->AddElement(row);
    }
    const bool isFirstLook = IsFirstLook();
    UIUtils::SafeSetText(Heading,
                         Localization::Translate(isFirstLook ? "Dens/Search_ForYou" : "Dens/Search_Results"));
    if (Results->Data().empty()) {
        ShowNothing(isFirstLook    ? "Dens/Search_First"
                    : name.empty() ? "Script/Den_Search_NoResults"
                                   : "Dens/Search_Nothing");
        UIUtils::SafeSetActive(ForOne, isFirstLook);
        ShowOptions(!isFirstLook);
    }
    // The number is raised first and then passed on, so this fetch holds the current one and any
    // earlier fetch sees a different one.
    FetchMembers(++m_searches).Forget();
}

void DensViewSearch::ShowNothing(const char* why) {
    Nothing->Show(why, {"Dens/Tab_Create", [] { DensUI::ShowMainPanel(DensPanelType::Create); }});
}

// --- One den ---

bool DensSearchData::Equals(const VGScrollViewElementData& other) const {
    const auto* row = dynamic_cast<const DensSearchData*>(&other);
    // Rows are the same when the den is the same, whether or not their members are known yet.
    return row && row->den.Id == den.Id;
}

void DensSearchItem::Render() {
    const auto* row = DataAs<DensSearchData>();
    if (!row) return;
    Emblem->SetEmblem(row->den.GetMetadata().Emblem);
    UIUtils::SafeSetText(DenName, row->den.Name);
    // Rendered first without members, then again after FetchMembers has refreshed the list; until
    // then strength and room stay hidden.
    UIUtils::SafeSetActive(Facts, row->members.has_value());
    if (!row->members) return;
    UIUtils::SafeSetText(Power, DenTexts::TotalPower(*row->members));
    UIUtils::SafeSetText(Members, DenTexts::Count(*row->members));
}

void DensSearchItem::OnTap() {
    const auto* row = DataAs<DensSearchData>();
    if (!row || !row->members) return; // it may be full
    VGDenAnalyticsHelper::TrackDenUIClick("SearchItem:DenInfo");
    VGDenAnalyticsHelper::TrackDenDetails(row->den.Id);
    std::vector<Dens::Group> all;
    int index = 0;
    for (const auto& data : Owner()->GetInParents<VGScrollView>()->Data()) {
        // The index is taken before the den is added: for the second row one den is already in the
        // list, so it is 1. The popup gets the whole list along with it.
        if (data == Data()) index = int(all.size());
        all.push_back(static_cast<const DensSearchData&>(*data).den);
    }
    DensUI::ShowDenInfoPopup(std::move(all), index);
}

} // namespace game
