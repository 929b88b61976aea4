// Every chain of things, and each thing of it for a tap, free of charge.

#include "board/grid/Board.h"
#include "board/objects/DrawnObject.h"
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
#include "ui/popups/ModalGeneric1ButtonDefinition.h"
#include "ui/popups/PopupManager.h"

#include <map>

namespace game {
namespace {

class DebugInventoryUI : public DebugPanelBase {
    void Fill() override {
        if (!Game::InLevelOrHome()) return Line("Things need a board: open a level or the camp.");
        m_openChain ? ListThings(*m_openChain) : ListChains();
    }

    static std::string NameOf(const std::string& chainTerm) {
        return engine::ReplaceAll(chainTerm, "Obj/Chain/", "");
    }

    void ListChains() {
        Field("Search", m_search).changed += [this](const std::string&) { Filter(); };
        Switch("Dragons", m_showsDragons, [this] { Filter(); });
        std::map<std::string, const DiscoveryChain*> sorted;
        for (const auto& [id, chain] : DiscoveryChain::DiscoveryChains()) sorted[id] = chain.get();
        m_chains.clear();
        for (const auto& [id, chain] : sorted)
            m_chains.emplace_back(&Button(NameOf(id), [this, chain] { Open(chain); }), chain);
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
        return engine::ToLower(NameOf(chain.ChainId)).find(engine::ToLower(m_search)) != std::string::npos;
    }
    void Filter() {
        for (const auto& [row, chain] : m_chains)
            if (row) row->SetActive(IsWanted(*chain));
    }

    void Open(const DiscoveryChain* chain) {
        m_openChain = chain;
        FillAgain();
    }

    void ListThings(const DiscoveryChain& chain) {
        Button(
            "Back", [this] { Open(nullptr); },
            Localization::Translate(chain.ChainId) + " [" + chain.ChainId + "]");
        for (const MatchObjectDefinition* kind : chain.Chain)
            if (kind) Thing(kind->Name(), kind->PrefabName, [kind] { Make(*kind); });
    }

    static void Make(const MatchObjectDefinition& kind) {
        if (!Board::Exists()) return;
        if (Board::Instance()->BoardTooFullFor(kind))
            return PopupManager::Show(ModalGeneric1ButtonDefinition::Presets::Simple1Button(
                                          "Script/Info_NotEnoughSpace", "Dialogs/DH_Room_Nospace_Body"),
                                      PopupAdditionMode::STACK);
        DrawnObject::CreateInFreeCell(kind.PrefabName, ItemSource::Untracked,
                                      {.particles = "ParticleRoot_ShopBuyImpact",
                                       .shakeCamera = true,
                                       .allowLootOrb = false,
                                       .searchCenter = GuiManager::GetScreenCenterInWorldSpace().XY()});
    }

    const DiscoveryChain* m_openChain = nullptr; // none: all are listed
    std::vector<std::pair<engine::Ref<engine::Object>, const DiscoveryChain*>> m_chains;
    std::string m_search;
    bool m_showsDragons = false;
};
const DebugPanelBase::Entry<DebugInventoryUI> s_thingsEntry(0, "Things");

} // namespace
} // namespace game
