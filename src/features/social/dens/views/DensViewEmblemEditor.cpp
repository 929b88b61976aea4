/*
 * Lets the player build an emblem on a working copy, which reaches the caller through a callback
 * on saving. SetUpOnCreate fills a table of tabs for each group, every tab pointing at the emblem
 * member it sets, and has to run before Show, which walks those tables. OpenTab makes the rows of
 * a tab and ShowChoices draws an emblem into each. Choose writes the row's index into the working
 * copy and has everything redrawn. Cancelling just closes the panel, so the callback isn't called.
 */
#include "features/social/dens/views/DensViewEmblemEditor.h"

#include "engine/anim/Tween.h"
#include "engine/object/Register.h"
#include "engine/object/Template.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Picture.h"
#include "engine/ui/widgets/ScrollView.h"
#include "engine/ui/widgets/Toggle.h"
#include "features/social/dens/DensUI.h"
#include "features/social/dens/VGDenAnalyticsHelper.h"
#include "ui/UIUtils.h"

namespace game {

using Config = DensEmblemConfig;

REGISTER_COMPONENT(DensViewEmblemEditor)

void DensViewEmblemEditor::SetUpOnCreate() {
    DensViewPanel::SetUpOnCreate();
    const DensEmblemDefinition& all = DensEmblemDefinition::Get();
    const auto count = [](const auto& list) { return int(list.size()); };
    // A tab holds its name under "Tabs/", the member it sets, the members its choices take over
    // from the emblem, and how many choices there are. "PatternColour", for one, sets patternColor
    // and takes over pattern, so each colour is seen on the chosen pattern.
    m_groups[0] = {Patterns,
                   {{"Pattern",
                     &Config::pattern,
                     {&Config::baseColor, &Config::patternColor},
                     count(all.PatternSprites)},
                    {"PatternColour", &Config::patternColor, {&Config::pattern}, count(all.PatternColors)},
                    {"Ground", &Config::baseColor, {}, count(all.BaseColors)}}};
    m_groups[1] = {Frames,
                   {{"Frame", &Config::frame, {&Config::frameColor}, count(all.FrameSprites)},
                    {"FrameColour", &Config::frameColor, {&Config::frame}, count(all.FrameColors)}}};
    m_groups[2] = {Symbols,
                   {{"Symbol", &Config::symbol, {&Config::symbolColor}, count(all.SymbolSprites)},
                    {"SymbolColour", &Config::symbolColor, {&Config::symbol}, count(all.SymbolColors)}}};
    // Connected once, here. The handlers keep a reference to the group, which holds because
    // m_groups is an array inside the view and its elements don't move. The bool is ignored, as
    // OpenTab sets all the toggles of the group itself.
    for (Group& group : m_groups)
        for (int i = 0; i < int(group.tabs.size()); ++i)
            group.place->Find("Tabs/" + group.tabs[std::size_t(i)].name)->Get<engine::Toggle>()->changed +=
                [this, &group, i](bool) { OpenTab(group, i); };
}

void DensViewEmblemEditor::Show(const Config& emblem, std::function<void(const Config&)> onSave) {
    m_emblem = emblem;
    m_onSave = std::move(onSave);
    // Each group opens again on the tab it was left on, at first tab 0.
    for (Group& group : m_groups) OpenTab(group, group.open);
    Preview->SetEmblem(m_emblem);
    Preview->PlaySheen();
}

// --- Tabs and choices ---

void DensViewEmblemEditor::OpenTab(Group& group, int tab) {
    for (int i = 0; i < int(group.tabs.size()); ++i)
        group.place->Find("Tabs/" + group.tabs[std::size_t(i)].name)->Get<engine::Toggle>()->ShowOn(i == tab);
    // The exchange stands first so that it runs in any case, storing the new tab and giving back
    // the old one. On the first Show both are 0 and look the same, so the empty choices are what
    // gets the rows made.
    const bool isOther = std::exchange(group.open, tab) != tab || group.choices.empty();
    if (isOther) {
        auto* list = group.place->GetInChildren<engine::ListView>(true);
        // Emptied before it is filled, because the handlers below are added with +=. A row kept
        // from the tab before would call Choose twice for one click.
        list->SetCount(0);
        list->SetCount(group.tabs[std::size_t(tab)].count);
        group.choices.clear();
        for (int i = 0; i < list->Count(); ++i) {
            group.choices.push_back(list->RowAs<DensEmblemContainer>(i));
            list->Row(i)->GetInChildren<engine::Button>(true)->clicked +=
                [this, &group, i] { Choose(group, i); };
        }
        // Just a newly opened tab starts at the top; opening the same one again keeps its place.
        group.place->GetInChildren<engine::ScrollView>(true)->SetPosition({0, 0});
    }
    // Needed for an unchanged tab too, since Show may have brought another emblem.
    ShowChoices(group);
}

void DensViewEmblemEditor::ShowChoices(Group& group) {
    // Choices are counted from 0, so -1 picks none of them. Members not named here keep their
    // defaults.
    constexpr Config k_bare{.baseColor = -1, .pattern = -1, .frame = -1, .symbol = -1};
    const Tab& tab = group.tabs[std::size_t(group.open)];
    for (int i = 0; i < int(group.choices.size()); ++i) {
        Config shown = m_isPreviewOn ? m_emblem : k_bare;
        // The order counts: first the base, then the members that go along, and last the row's own
        // value. In the "Symbol" tab without preview, row 3 gets symbol 3 and the emblem's
        // symbolColor, with the base colour, pattern and frame at -1; with preview it is the whole
        // emblem with symbol 3.
        for (const auto member : tab.together) shown.*member = m_emblem.*member;
        shown.*(tab.member) = i;
        DensEmblemContainer& choice = *group.choices[std::size_t(i)];
        choice.SetEmblem(shown);
        // Compared by address, so the group has to come in by reference; a copy would never match.
        const bool isSmall = &group == &m_groups[2] && !m_isPreviewOn; // a symbol without its shield
        // Set back to 1 as well, because the same rows are drawn again when the preview is
        // switched.
        choice.layers.back()->Owner()->SetLocalScale(isSmall ? 1.65f : 1);
        // Asks the emblem and not shown, whose member equals i in every row.
        group.choices[std::size_t(i)]->SetSelected(i == m_emblem.*(tab.member));
    }
}

void DensViewEmblemEditor::ShowAll() {
    // With the preview on, the choices of one group also show what was chosen in the others, so
    // all are redrawn.
    for (Group& group : m_groups) ShowChoices(group);
    Preview->SetEmblem(m_emblem);
}

void DensViewEmblemEditor::Choose(Group& group, int choice) {
    // The row number is the value itself, and it belongs to the open tab because OpenTab remakes
    // the rows for each tab.
    m_emblem.*(group.tabs[std::size_t(group.open)].member) = choice;
    ShowAll();
    Preview->Owner()->SetLocalScale(1.15f); // the layer drops onto it
    engine::Tween::ScaleTo(Preview->Owner(), engine::Vec2{1, 1}, 0.15f);
}

// --- Buttons ---

void DensViewEmblemEditor::OnRandomize() {
    VGDenAnalyticsHelper::TrackDenUIClick("Emblem:Randomize");
    m_emblem = DensEmblemDefinition::Randomize();
    ShowAll();
    // Ends a spin still running from an earlier press, so that two don't turn the preview at once.
    engine::Tween::StopNamed(Preview->Owner(), "Spin");
    engine::Tween::Value(Preview->Owner(), 0, 360, 0.35f,
                         [turned = engine::Ref<engine::Object>(Preview->Owner())](float degrees) {
                             // The final 360 is written as 0, so the preview comes to rest
                             // unturned.
                             turned->SetLocalRotation({0, 0, degrees >= 360 ? 0 : degrees});
                         })
        .Named("Spin");
}
void DensViewEmblemEditor::OnTogglePreview() {
    VGDenAnalyticsHelper::TrackDenUIClick("Emblem:Preview");
    m_isPreviewOn = !m_isPreviewOn;
    // The large preview shows the whole emblem either way and needs no redraw.
    for (Group& group : m_groups) ShowChoices(group);
}
void DensViewEmblemEditor::OnSave() {
    VGDenAnalyticsHelper::TrackDenUIClick("Emblem:Save");
    // An empty std::function throws when called, hence the test.
    if (m_onSave) m_onSave(m_emblem);
    DensUI::CloseSubPanel();
}
void DensViewEmblemEditor::OnCancel() {
    VGDenAnalyticsHelper::TrackDenUIClick("Emblem:Cancel");
    DensUI::CloseSubPanel();
}

} // namespace game
