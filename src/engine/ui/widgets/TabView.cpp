/*
 * Links tabs and pages by their index: when a toggle below tabs goes on, its handler shows the
 * page of the same index and plays its entrance. A direct call of ShowPage switches without that
 * clip.
 */
#include "engine/ui/widgets/TabView.h"

#include "engine/anim/ClipPlayer.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "engine/ui/CanvasGroup.h"
#include "engine/ui/widgets/Toggle.h"

namespace engine {

REGISTER_COMPONENT(TabView)

void TabView::SetUpOnCreate() {
    if (!tabs || !pages) return;
    const auto toggles = tabs->GetAllInChildren<Toggle>(true);
    for (int i = 0; i < int(toggles.size()); ++i)
        toggles[std::size_t(i)]->changed += [this, i](bool on) {
            if (!on) return;
            ShowPage(i);
            Object* page = pages->Children()[std::size_t(i)].Get();
            page->GetOrAdd<CanvasGroup>();
            page->GetOrAdd<ClipPlayer>()->Play("page_enters");
        };
    ShowPage(0);
}

void TabView::ShowPage(int page) {
    m_page = page;
    const auto toggles = tabs->GetAllInChildren<Toggle>(true);
    // ShowOn raises no event, so the handlers don't call ShowPage again.
    for (std::size_t i = 0; i < toggles.size(); ++i) toggles[i]->ShowOn(int(i) == page);
    const auto& all = pages->Children();
    for (std::size_t i = 0; i < all.size(); ++i) all[i]->SetActive(int(i) == page);
}

} // namespace engine
