/*
 * Fills the dictionary of chain sets from one table, then links chains to these sets from another.
 * The sets come first because the second pass looks them up by id.
 */
#include "board/objects/discovery/ChainSetDefinition.h"

#include "board/objects/discovery/DiscoveryChain.h"
#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"

namespace game {

ENUM(Data_ChainSetInfo, int, Set_ID, Tags, Key___Set_Name, Key___Set_Desc)
ENUM(Data_ChainSets, int, Set_ID, Chain_ID)

void ChainSetDefinition::LoadAllChainSetDefinitions() {
    // Without this table no sets are made here, yet the mappings below are still read.
    if (const auto* table = ExcelTextDataObject::Find<Data_ChainSetInfo>())
        for (const ExcelRowData& row : table->Rows) {
            if (!row.HasValue(Data_ChainSetInfo::Set_ID)) continue;
            const auto set = std::make_shared<ChainSetDefinition>();
            set->SetId = row[Data_ChainSetInfo::Set_ID].String();
            set->Tags = row[Data_ChainSetInfo::Tags].StringArray();
            set->LocIdName = row[Data_ChainSetInfo::Key___Set_Name].String();
            set->LocIdDesc = row[Data_ChainSetInfo::Key___Set_Desc].String();
            DiscoveryChain::DiscoveryChainSets().Set(set->SetId, set);
        }

    const auto* table = ExcelTextDataObject::Find<Data_ChainSets>();
    if (!table) return;
    for (const ExcelRowData& row : table->Rows) {
        // A row without a set id maps nothing and is passed over without a report.
        if (!row.HasValue(Data_ChainSets::Set_ID)) continue;
        const std::string& setId = row[Data_ChainSets::Set_ID].String();
        const std::string& chainId = row[Data_ChainSets::Chain_ID].String();
        const auto* chain = DiscoveryChain::DiscoveryChains().Find(chainId);
        if (!chain) {
            engine::Log::Error("ChainSetID='" + setId + "' is mapped to a ChainID that does not exist: '" +
                               chainId + "'");
            continue;
        }
        // The chain gets a plain pointer, while the dictionary shares ownership of the set, so the
        // set must stay there as long as chains point to it. An unknown set leaves null, and of
        // several rows for one chain the last decides.
        const auto* set = DiscoveryChain::DiscoveryChainSets().Find(setId);
        (*chain)->ChainSet = set ? set->get() : nullptr;
        if (!set)
            engine::Log::Error("ChainID='" + chainId + "' is mapped to a ChainSetID that does not exist: '" +
                               setId + "'");
    }
}

} // namespace game
