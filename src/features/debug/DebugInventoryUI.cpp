// Every chain of things, and what has none; each thing for a tap, free of charge.

#include "board/grid/Board.h"
#include "board/objects/DrawnObjectCreation.h"
#include "board/objects/discovery/DiscoveryChain.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "engine/ui/widgets/InputField.h"
#include "features/debug/DebugPanelBase.h"
#include "game/Game.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupFactory.h"

#include <algorithm>
#include <map>
#include <optional>

namespace game {
namespace {

class DebugInventoryUI : public DebugPanelBase {
    void Fill() override {
        if (!Game::InLevelOrHome()) return Line("Things need a board: open a level or the camp.");
        m_open ? ListThings(*m_open) : ListChains();
    }

    struct Group {
        std::string title;
        std::vector<const MatchObjectDefinition*> things; // with gaps
    };

    static std::string NameOf(const std::string& chainTerm) {
        return engine::ReplaceAll(chainTerm, "Obj/Chain/", "");
    }
    static Group Of(const DiscoveryChain& chain) {
        return {Localization::Translate(chain.ChainId) + " [" + chain.ChainId + "]",
                {chain.Chain.begin(), chain.Chain.end()}};
    }
    Group WithoutChain() const {
        Group rest{"Without a chain", {}};
        for (const auto& [name, kind] : MatchObjectDefinition::Definitions())
            if (!kind->ChainObj && IsNamedAsSought(name)) rest.things.push_back(kind.get());
        std::ranges::sort(rest.things, {}, &MatchObjectDefinition::PrefabName);
        return rest;
    }

    void ListChains() {
        Field("Search", m_search).changed += [this](const std::string&) { Filter(); };
        Switch("Dragons", m_showsDragons, [this] { Filter(); });
        std::map<std::string, const DiscoveryChain*> sorted;
        for (const auto& [id, chain] : DiscoveryChain::DiscoveryChains()) sorted[id] = chain.get();
        m_chains.clear();
        for (const auto& [id, chain] : sorted)
            m_chains.emplace_back(&Button(NameOf(id), [this, chain] { Open(Of(*chain)); }), chain);
        Button("Without a chain", [this] { Open(WithoutChain()); });
        Filter();
    }

    bool IsWanted(const DiscoveryChain& chain) const {
        if (chain.ChainSize > 1) {
            const MatchObjectDefinition* last = chain.Chain[std::size_t(chain.ChainSize - 1)];
            if (!last) {
                engine::Log::Error("Last item in chain is null!  id=" + chain.ChainId);
                return false;
            }
            if ((last->Type == MatchObjectDefinitionTypeID::Monster) != m_showsDragons) return false;
        }
        return IsNamedAsSought(NameOf(chain.ChainId));
    }
    bool IsNamedAsSought(const std::string& name) const {
        return engine::ToLower(name).find(engine::ToLower(m_search)) != std::string::npos;
    }
    void Filter() {
        for (const auto& [row, chain] : m_chains)
            if (row) row->SetActive(IsWanted(*chain));
    }

    void Open(std::optional<Group> group) {
        m_open = std::move(group);
        FillAgain();
    }

    void ListThings(const Group& group) {
        Button("Back", [this] { Open({}); }, group.title);
        for (const MatchObjectDefinition* kind : group.things)
            if (kind) Thing(kind->Name(), kind->PrefabName, [kind] { Make(*kind); });
    }

    static void Make(const MatchObjectDefinition& kind) {
        if (!Board::Exists()) return;
        if (Board::Instance()->BoardTooFullFor(kind))
            return PopupFactory::ShowMessage("Script/Info_NotEnoughSpace", "Dialogs/DH_Room_Nospace_Body");
        DrawnObjectCreation::CreateInFreeCell(
            kind.PrefabName, ItemSource::Untracked,
            {.particles = "ParticleRoot_ShopBuyImpact",
             .shakeCamera = true,
             .allowLootOrb = false,
             .searchCenter = GuiManager::GetScreenCenterInWorldSpace().XY()});
    }

    std::optional<Group> m_open; // none: all chains are listed
    std::vector<std::pair<engine::Ref<engine::Object>, const DiscoveryChain*>> m_chains;
    std::string m_search;
    bool m_showsDragons = false;
};
const DebugPanelBase::Entry<DebugInventoryUI> s_thingsEntry(0, "Things");

} // namespace
} // namespace game
