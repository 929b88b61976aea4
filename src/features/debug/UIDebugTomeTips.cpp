// Which tips the player has seen. A tap lets one come again.

#include "engine/base/Text.h"
#include "engine/object/Object.h"
#include "engine/ui/widgets/InputField.h"
#include "features/debug/DebugPanelBase.h"
#include "presentation/TomeTip.h"
#include "presentation/TomeTipManager.h"
#include "save/engine/VGSaveLoad.h"

namespace game {
namespace {

class UIDebugTomeTips : public DebugPanelBase {
    void Fill() override {
        Field("Search", m_search).changed += [this](const std::string&) { Filter(); };
        Switch("Only shown", m_onlyShown, [this] { Filter(); });
        Button("Reset all", [this] {
            TomeTipManager::ResetAllProgress();
            VGSaveLoad::SavePlayerData();
            Filter();
        });
        Button("Show placeholder", &TomeTipManager::ShowPlaceholderTip);
        m_tips.clear();
        for (const auto& [id, tip] : TomeTipManager::Tips)
            m_tips.emplace_back(&Button(
                                    [id] {
                                        return TomeTipManager::EverShown(id) ? Words(id + ": Shown", Green)
                                                                             : Words(id + ": Not Shown", Red);
                                    },
                                    [id] {
                                        TomeTipManager::ResetTip(id);
                                        VGSaveLoad::SavePlayerData();
                                    }),
                                id);
        Filter();
    }

    void Filter() {
        constexpr std::size_t k_leastLetters = 2;
        const std::string search = m_search.size() < k_leastLetters ? "" : engine::ToLower(m_search);
        for (const auto& [row, id] : m_tips)
            if (row)
                row->SetActive(engine::ToLower(id).find(search) != std::string::npos &&
                               (!m_onlyShown || TomeTipManager::EverShown(id)));
    }

    std::string m_search;
    bool m_onlyShown = false;
    std::vector<std::pair<engine::Ref<engine::Object>, std::string>> m_tips;
};
const DebugPanelBase::Entry<UIDebugTomeTips> s_tipsEntry(4, "Tips");

} // namespace
} // namespace game
