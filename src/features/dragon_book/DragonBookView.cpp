#include "features/dragon_book/DragonBookView.h"

#include "analytics/VGAnalyticsHelper.h"
#include "beings/dragons/Modal_SetDragonName.h"
#include "beings/dragons/Monster.h"
#include "beings/dragons/MonsterDefinition.h"
#include "board/objects/PlayEvents.h"
#include "data/DragonPowerGoal.h"
#include "engine/base/Text.h"
#include "engine/base/TextFormat.h"
#include "engine/draw/SpriteLibrary.h"
#include "engine/object/Register.h"
#include "features/dragon_book/DragonBookCards.h"
#include "features/dragon_book/DragonBookMetal.h"
#include "texts/Localization.h"
#include "ui/UIUtils.h"
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/ModalGeneric2ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <fmt/format.h>

namespace game {

REGISTER_COMPONENT(DragonBookView)

static std::string BookText(const std::string& term) {
    return Localization::Translate(term);
}

// --- The book and the board ---

void DragonBookView::SetUpOnCreate() {
    NGUI_ModalDialog::SetUpOnCreate();
    tabVGScrollView->Initialize(tabPrefab);
    itemVGScrollView->Initialize(itemPrefab);
    for (auto* news : {&DrawnObject::OnObjectSpawn, &DrawnObject::OnBecomeAlive, &DrawnObject::OnMergeStart,
                       &DrawnObject::OnObjectDestroy})
        *news += {this, &DragonBookView::HearOf};
}

void DragonBookView::HearOf(DrawnObject* object) {
    m_isOutdated |= DragonBook::BreedOf(*object) != nullptr;
}

void DragonBookView::Tick() {
    if (IsShowing() && m_isOutdated) ShowBook();
}

// --- What it shows ---

static void TellAnalyticsOfBook(const DragonBook& book) {
    VGAnalyticsHelper::EventFields fields;
    for (const DragonBookTab& tab : book.Tabs()) {
        std::string counts;
        const std::vector<int> perLevel = tab.CountPerLevel();
        for (std::size_t level = 0; level < perLevel.size(); ++level)
            if (perLevel[level] > 0)
                counts += fmt::format("{}{}:{}", counts.empty() ? "" : ",", level, perLevel[level]);
        if (!counts.empty()) fields.Set(tab.breed.id.substr(tab.breed.id.rfind('/') + 1), counts);
    }
    VGAnalyticsHelper::TrySendCurrentMergeEventCollection();
    VGAnalyticsHelper::TrySendCurrentUseEventCollection();
    VGAnalyticsHelper::SendEvent("dragon_book", fields);
}

void DragonBookView::Fill(const DragonBookDefinition& definition) {
    m_book.Load();
    ShowBook(!std::exchange(definition.WasShown, true));
    TellAnalyticsOfBook(m_book);
}

void DragonBookView::OnClosed() {
    VGAnalyticsHelper::SendMemoryStatsEvent("dragon_book_opened", false);
}

// What is there already stays where the player sees it.
template <class Data> static void ShowIn(VGScrollView& list, const std::vector<std::shared_ptr<Data>>& all) {
    const auto& shown = list.Data();
    if (std::ranges::equal(shown, all, [](const auto& a, const auto& b) { return a->Equals(*b); })) {
        for (std::size_t i = 0; i < all.size(); ++i) static_cast<Data&>(*shown[i]) = *all[i];
        return list.Refresh();
    }
    const auto place = list.SaveScrollPosition();
    list.Clear();
    for (const auto& data : all) list.AddElement(data);
    list.LoadScrollPosition(place, true);
}

void DragonBookView::ShowBook(bool cardsComeIn) {
    m_isOutdated = false;
    if (cardsComeIn) itemVGScrollView->Clear(); // a page that is opened begins at its start
    m_book.Refresh();
    if (m_book.Tabs().empty()) return;
    if (!m_book.Find(m_chosen)) m_chosen = m_book.Tabs().front().breed.id;
    const DragonBookTab& chosen = *m_book.Find(m_chosen);
    if (chosen.isDiscovered) m_book.SetSeen(m_chosen);
    ShowTabs(chosen);
    ShowCards(chosen, cardsComeIn);
    ShowStrip(chosen);
}

void DragonBookView::ShowTabs(const DragonBookTab& chosen) {
    std::vector<std::shared_ptr<DragonBookTabData>> tabs;
    for (const DragonBookTab& tab : m_book.Tabs()) {
        auto& data = tabs.emplace_back(std::make_shared<DragonBookTabData>());
        data->tab = tab;
        data->isChosen = &tab == &chosen && tab.isDiscovered;
    }
    ShowIn(*tabVGScrollView, tabs);
}

void DragonBookView::ShowCards(const DragonBookTab& chosen, bool comeIn) {
    constexpr float k_secondsBetweenCards = 0.04f;
    std::vector<std::shared_ptr<DragonBookItemData>> items;
    for (const DragonBookItem& item : chosen.items) {
        auto& data = items.emplace_back(std::make_shared<DragonBookItemData>());
        data->item = item;
        data->breed = chosen.breed;
        if (comeIn) data->comesAfter = float(items.size() - 1) * k_secondsBetweenCards;
    }
    ShowIn(*itemVGScrollView, items);
    UIUtils::SafeSetActive(nobodyHere, items.empty());
}

void DragonBookView::ShowStrip(const DragonBookTab& chosen) {
    const DragonBookMetal& metal = DragonBookMetal::Of(chosen.breed.rarity);
    UIUtils::SafeSetSprite(stripSprite, engine::SpriteLibrary::Get(metal.Sprite() + "Edge"));
    const auto show = [&](engine::Label* label, const char* term, int number) {
        UIUtils::SafeSetText(label,
                             engine::FormatText("{0}: {1}", BookText(term), Localization::Number(number)));
        metal.Write(label);
    };
    show(dragonPowerLabel, "Script/TotalDragonPower", DrawnObject::TotalDragonPower());
    const std::string next = DragonPowerGoal::Next(DrawnObject::TotalDragonPower());
    UIUtils::SafeSetText(nextGoalLabel, next);
    UIUtils::SafeSetActive(nextGoalLabel, !next.empty());
    metal.Write(nextGoalLabel);
    show(discoveriesLabel, "Script/DragonBook_Discoveries", Monster::GetTotalDragonsDiscovered());
}

void DragonBookView::Choose(const std::string& breedId) {
    if (breedId == m_chosen) return;
    m_chosen = breedId;
    ShowBook(true);
}

// --- What the player does with a card ---

static DrawnObject* Find(const DragonBookItem& item) {
    return DrawnObject::GuidExists(item.guid) ? DrawnObject::TryGetFromGuidMap(item.guid) : nullptr;
}

void DragonBookView::ShowInfo(const DragonBookItem& item) {
    if (!Find(item)) return;
    std::string text = item.kind->DescriptionShort_Base();
    if (const auto* dragon = dynamic_cast<const MonsterDefinition*>(item.kind))
        text = fmt::format(
            "<color=#5959b5>{}</color> ({})\n{}: <color=#008040>{}</color>\n{}: <color=#b02e36>{}</color>",
            engine::FormatText(BookText("Script/ObjectLevelLabel_WithNumber"), dragon->VisibleLevel),
            dragon->ChainName(), BookText("Script/DragonPower"), dragon->DragonPower,
            BookText("Script/CampActionsLabel"), dragon->WorkCapacity);
    PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                           item.name.empty() ? item.kind->Name() : item.name, text, "Script/Button_Okay",
                           true, item.kind, false),
                       PopupAdditionMode::STACK);
}

void DragonBookView::Rename(const DragonBookItem& item) {
    if (auto* dragon = dynamic_cast<Monster*>(Find(item)))
        PopupManager::Show(std::make_shared<SetDragonNamePopupDefinition>(
                               false, *dragon, SetDragonNamePopupDefinition::Named()),
                           PopupAdditionMode::STACK);
}

void DragonBookView::AskToMerge(const DragonBookItem& item) {
    VGAnalyticsHelper::SendUIEvent("InGame", "Merge");
    const std::string count = std::to_string(item.merge);
    const std::string body = engine::ReplaceAll(BookText("Script/Dialog_ConfirmMerge_Body"), "{N}", count);
    const auto merge = [guid = item.guid, count = item.merge] {
        PopupManager::RemoveFromQueue<DragonBookDefinition>();
        DragonBook::TryMerge(guid, count);
    };
    PopupManager::Show(ModalGeneric2ButtonDefinition::Presets::Simple2Button(
                           engine::FormatText(BookText("Script/MergeN"), count),
                           engine::ReplaceAll(body, "{PLURAL}", item.kind->NamePlural()),
                           "Script/Button_Merge", "Script/Button_Cancel", merge, {}, {}, true, true,
                           item.kind),
                       PopupAdditionMode::STACK);
}

} // namespace game
