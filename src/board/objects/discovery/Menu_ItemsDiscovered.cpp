/*
 * Notices the first object of a kind that appears in play, and shows the menu with all kinds of a
 * chain. A discovery raises the kind's state, joins or starts an announcement, enters the list of
 * new kinds and refreshes the HUD buttons. The menu chooses its header, makes a row for each level
 * and scrolls to the kind it was opened for.
 */
#include "board/objects/discovery/Menu_ItemsDiscovered.h"

#include "beings/dragons/MonsterAnim.h"
#include "board/grid/Board.h"
#include "board/grid/Cell.h"
#include "board/objects/DrawnObject.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/discovery/HUD_Button_Discovery.h"
#include "board/objects/discovery/ScrollItem_ItemDiscovered.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "engine/base/TextFormat.h"
#include "engine/object/Register.h"
#include "engine/object/Routine.h"
#include "engine/object/Template.h"
#include "game/Game.h"
#include "levels/Level.h"
#include "presentation/FloatingText.h"
#include "sound/AudioManager.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/UIUtils.h"
#include "ui/hud/HUDButtonSpotManager.h"

#include <algorithm>

namespace game {

REGISTER_COMPONENT(Menu_ItemsDiscovered)

// What comes together, say out of a chest, is told in one line over the last of it.
struct DiscoveryNews {
    std::vector<const MatchObjectDefinition*> kinds;
    engine::Ref<const DrawnObject> over;
};
// The routine keeps the news alive. Once the routine is gone the pointer expires, and the next
// discovery starts fresh news.
static std::weak_ptr<DiscoveryNews> s_comingNews; // until it is told, or its place is left

// The news is taken by value so that the suspended routine owns a share of it. A reference would
// dangle once AnnounceDiscovery has returned.
static engine::Routine TellOfDiscovery(std::shared_ptr<DiscoveryNews> news, bool hatches) {
    constexpr float k_untilAllAreOut = 0.2f;
    // During this wait further discoveries can still join the news.
    co_await engine::Seconds{hatches ? MonsterAnim::k_shellBursts : k_untilAllAreOut};
    AudioManager::PlayAtGui(SoundClipId::SFX_JustDiscoveredItem, HUD_Button_Discovery::DiscoveryButtonObj());
    // The object can vanish during any wait, so it is checked again after each one.
    if (news->over) engine::Template::CreateAt("ParticleRoot_Discovered", news->over->DrawnObjectPosition());
    // Together the two waits come to k_stands, so the text appears when the hatchling is up.
    if (hatches) co_await engine::Seconds{MonsterAnim::k_stands - MonsterAnim::k_shellBursts};
    // Closes the news before its text is made. A later discovery then starts its own instead of
    // joining one that has already been counted.
    s_comingNews.reset();
    if (!news->over) co_return; // it has merged on
    const auto fill = [](const char* term, const auto& what) { return Localization::Translate(term, what); };
    // Three kinds give the line with the number 3, a single one the line with its name. The list
    // isn't empty, since AnnounceDiscovery adds a kind right after the start.
    FloatingText::Create(news->kinds.size() > 1
                             ? fill("Discovery/ManyNew", int(news->kinds.size()))
                             : fill("Script/Info_ObjectDiscovered", news->kinds.front()->Name()),
                         "FloatingTextPro_InfoNormal_Green", FloatingText::PlaceOver(*news->over),
                         {.rise = 0.2f, .about = news->over});
}

static void AnnounceDiscovery(const DrawnObject& object) {
    std::shared_ptr<DiscoveryNews> news = s_comingNews.lock();
    if (!news) {
        s_comingNews = news = std::make_shared<DiscoveryNews>();
        // The first object alone sets the timing for all that join it.
        const bool hatches = object.IsAMonster() && object.Definition->ItemLevel == 1;
        Board::Instance()->StartRoutine(TellOfDiscovery(news, hatches));
    }
    news->kinds.push_back(object.Definition);
    news->over = &object;
}

void Menu_ItemsDiscovered::TryItemDiscovered(const DrawnObject& object) {
    const Level* level = Game::CurrentLevel();
    if (!level || level->State() != LevelStateID::Playing) return;
    MatchObjectDefinition& kind = *object.Definition;
    if (!kind.HasChain || kind.DiscoveryState() >= DiscoveryItemStateID::JustDiscoveredAndUnlockable) return;

    // Raised first, so a second object of the same kind stops at the check above: two equal
    // flowers from one chest make one discovery.
    kind.SetDiscoveryState(DiscoveryItemStateID::JustDiscoveredAndUnlockable);
    AnnounceDiscovery(object);
    AddToNewDiscoveryList(kind);
    // Comes after the list has grown, because the discovery button's condition reads that list.
    HUDButtonSpotManager::UpdateButtonVisibility();
}

void Menu_ItemsDiscovered::AddToNewDiscoveryList(MatchObjectDefinition& definition) {
    if (!definition.HasChain)
        return engine::Log::Error("Tried to add item to discovery list without a chain: prefab=" +
                                  definition.PrefabName);
    // Each kind is listed once, and adding at the end keeps the oldest in front.
    if (std::ranges::find(NewDiscoveryList, &definition) == NewDiscoveryList.end())
        NewDiscoveryList.push_back(&definition);
}

void Menu_ItemsDiscovered::Fill(const DiscoveryMenuDefinition& definition) {
    UIUtils::SafeSetActive(m_headerDiscovery, definition.Type == DiscoveryMenuTypeID::Discovery);
    UIUtils::SafeSetActive(m_headerChainInfo, definition.Type == DiscoveryMenuTypeID::ChainInfo);
    UIUtils::SafeSetText(m_labelChain, definition.Definition->ChainName());
    // The order matters: the rows must exist before the layout can place them, and must be placed
    // before the view can centre on one.
    AddAllItems(*definition.Definition);
    engine::Layout::Update(*Owner());
    FocusScrollViewOnItem(*definition.Definition);
}

// What stands in his camp the player has seen, though he never made it.
static bool StandsInCamp(const MatchObjectDefinition& kind) {
    return Game::InHomeCampArea() &&
           std::ranges::any_of(DrawnObject::ObjectsOfKind(kind), [](const DrawnObject* object) {
               // An object without a meta cell isn't looked up on the board, and one under fog
               // doesn't count as seen.
               const Cell* cell =
                   object->m_metaCell ? Board::Instance()->GetCell(object->Position2D()) : nullptr;
               return cell && !cell->Fogged();
           });
}

void Menu_ItemsDiscovered::AddAllItems(const MatchObjectDefinition& definition) {
    const DiscoveryChain* chain = definition.ChainObj;
    if (!chain) return;
    // ChainSize counts filled slots, so a gap shows up within the loop. With levels 1, 2 and 4 it
    // is 3: two rows are made, then slot 2 is null and level 3 is reported missing.
    for (int i = 0; i < chain->ChainSize; ++i) {
        MatchObjectDefinition* kind = chain->Chain[std::size_t(i)];
        if (!kind)
            return GuiManager::ErrorMessage("Level " + std::to_string(i + 1) + " is missing in chain " +
                                            chain->ChainId);
        // Done before the row reads the kind. Only undiscovered kinds change, so no higher state
        // is lowered, and this way they don't enter the list of new discoveries.
        if (kind->DiscoveryState() == DiscoveryItemStateID::Undiscovered && StandsInCamp(*kind))
            kind->SetDiscoveryState(DiscoveryItemStateID::Discovered);
        engine::Object* row =
            engine::Template::Create("NGUI_ItemDiscovered_Scroll_Item", m_scrollView->content->Owner());
        auto* item = row ? row->Get<ScrollItem_ItemDiscovered>() : nullptr;
        if (!item) return;
        item->SetInfo(*kind, i == chain->ChainSize - 1);
        GridChildren.push_back(item);
    }
}

void Menu_ItemsDiscovered::FocusScrollViewOnItem(const MatchObjectDefinition& definition) {
    // Position 0 gives -1, which becomes a huge unsigned number, so the one comparison below
    // rejects positions under 1 as well as rows that were not made.
    const auto row = std::size_t(definition.ChainPosition - 1);
    if (row < GridChildren.size())
        m_scrollView->CenterOn(*engine::RectTransform::Of(GridChildren[row]->Owner()));
}

} // namespace game
