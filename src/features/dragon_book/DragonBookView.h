#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/dragon_book/DragonBook.h"
#include "ui/lists/VGScrollView.h"
#include "ui/popups/NGUI_ModalDialog.h"

namespace game {

// Of two templates that look nearly the same.
struct DragonBookDefinition : ModalDialogDefinition {
    explicit DragonBookDefinition(std::string prefabName) : ModalDialogDefinition(std::move(prefabName)) {
        Persist = true;
        CloseWithExternalTap = false;
    }
    mutable bool WasShown = false; // it comes back after another popup covered it
};

// Shows the breeds as tabs, and those of the chosen one who live here as cards.
class DragonBookView : public ModalView<DragonBookDefinition, NGUI_ModalDialog> {
    COMPONENT(DragonBookView, NGUI_ModalDialog)
public:
    engine::Ref<engine::Picture> stripSprite;
    engine::Ref<engine::Label> dragonPowerLabel, nextGoalLabel, discoveriesLabel;
    engine::Ref<VGScrollView> tabVGScrollView, itemVGScrollView;
    engine::Ref<engine::Object> nobodyHere;
    std::string tabPrefab, itemPrefab;
    FIELDS(DragonBookView, stripSprite, dragonPowerLabel, nextGoalLabel, discoveriesLabel, tabVGScrollView,
           itemVGScrollView, nobodyHere, tabPrefab, itemPrefab)

    void OnClose() { Hide(); }
    METHODS(DragonBookView, OnClose)

    void Choose(const std::string& breedId);
    void ShowInfo(const DragonBookItem& item);
    void Rename(const DragonBookItem& item);
    void AskToMerge(const DragonBookItem& item);

    void SetUpOnCreate() override;
    void Tick() override;

protected:
    void Fill(const DragonBookDefinition& definition) override;
    void OnClosed() override;

private:
    void HearOf(DrawnObject* object);
    void ShowBook(bool cardsComeIn = false);
    void ShowTabs(const DragonBookTab& chosen);
    void ShowCards(const DragonBookTab& chosen, bool comeIn);
    void ShowStrip(const DragonBookTab& chosen);

    DragonBook m_book;
    std::string m_chosen;      // a breed
    bool m_isOutdated = false; // the board has changed
};

} // namespace game
