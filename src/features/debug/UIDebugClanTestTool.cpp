// Any den with its members, and new ones that cost nothing.

#include "features/debug/DebugPanelBase.h"
#include "features/social/dens/views/DenTexts.h"

#include <fmt/format.h>

namespace game {
namespace {

using Dens = VGNakamaGroupService;

// Find, Look and Found run as tasks that nobody waits for. Each leaves the server's response code
// in m_outcome, and the first two also fill the lists that Fill draws.
class UIDebugClanTestTool : public DebugPanelBase {
    void Fill() override {
        Field("Search", m_filter);
        Button("Find dens", [this] { Find().Forget(); });
        Line([this] { return m_outcome; });
        // Each button keeps a copy of the id, since the next search replaces m_found.
        for (const Dens::Group& den : m_found)
            Button(
                den.Name, [this, id = den.Id] { Look(id).Forget(); },
                fmt::format("{}, {}", den.LangTag, DenTexts::LeastPower(den.GetMetadata().MinDP)));
        for (const Dens::Member& member : m_members)
            Line(fmt::format("{}: {}", member.User.display_name, engine::EnumName(member.Role)));

        Line("A new one");
        Button("Found it", [this] { Found().Forget(); });
        Field("Its name", m_new.Name);
        Field("Description", m_new.Desc);
        Field("Language", m_new.Language);
        Number("Least dragon power", m_new.Metadata.MinDP,
               [this](int power) { m_new.Metadata.MinDP = power; });
        // The kind goes round through 0, 1 and 2: from 2 the next is (2 + 1) % 3 = 0.
        Button([this] { return "Kind: " + DenTexts::Kind(m_new.Metadata.PlayType); },
               [this] { m_new.Metadata.PlayType = (m_new.Metadata.PlayType + 1) % 3; });
        Switch("Hidden", m_new.Metadata.IsHidden);
    }

    engine::Task<> Find() {
        const auto found = co_await Dens::SearchForGroupsAsync(m_filter, "", 0, -1, 30);
        m_found = found.Data.SearchResults;
        // The members belong to a den of the earlier search and would otherwise stand below the
        // new results.
        m_members.clear();
        m_outcome = engine::EnumName(found.ResponseCode);
        FillAgain();
    }
    // The id is taken by value, because the task outlasts the call: a reference into the button
    // could be dead after the wait.
    engine::Task<> Look(std::string den) {
        const auto members = co_await Dens::RetrieveMembersAsync(den, true);
        m_members = members.Data;
        m_outcome = engine::EnumName(members.ResponseCode);
        FillAgain();
    }
    // Only the outcome changes, and its line reads it through a lambda, so the rows needn't be
    // built again. The request keeps its values for another try.
    engine::Task<> Found() { m_outcome = engine::EnumName(co_await Dens::CreateGroupAsync(m_new)); }

    std::vector<Dens::Group> m_found;
    Dens::Members m_members; // of the den that was looked at
    // The fields of the form write straight into this request, so it is ready to be sent at any
    // press.
    VGNakamaGroupApi::CreateGroupRequest m_new{.Name = "TestDen", .Desc = "For tests", .Language = "en"};
    std::string m_filter, m_outcome;
};
const DebugPanelBase::Entry<UIDebugClanTestTool> s_densEntry(12, "All dens");

} // namespace
} // namespace game
