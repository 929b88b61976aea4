// Games to go on with: the developer keeps the one that he plays under a name, and takes up another.

#include "engine/base/NumberText.h"
#include "engine/base/TextFormat.h"
#include "engine/store/Files.h"
#include "features/cloud_save/VGCloudHandler.h"
#include "features/debug/DebugPanelBase.h"
#include "framework/infra/VGJson.h"
#include "save/engine/SaveEvents.h"
#include "save/engine/SaveLoad.h"
#include "save/engine/VGSyncManager.h"
#include "save/records/SaveData_Cloud.h"

#include <algorithm>

namespace game {
namespace {

// One kept game, stored as one JSON file. The list needs only name and metadata; the files hold
// the compressed saves under their file names.
struct Profile {
    std::string name;
    VGSaveMetaData metadata;
    CloudFiles files;
    FIELDS(Profile, name, metadata, files)
};

engine::Files::Path ProfileFolder() {
    return engine::Files::DataFolder() / "profiles";
}
std::vector<Profile> AllProfiles() { // the latest first
    std::vector<Profile> all;
    // Before the first game is kept there is no folder, and the list is simply empty.
    if (!engine::Files::Exists(ProfileFolder())) return all;
    // A file that can't be read as a profile is left out, and the others still appear.
    for (const auto& file : engine::Files::List(ProfileFolder(), {}, ".json"))
        if (auto profile = VGJson::Deserialize<Profile>(engine::Files::Read(file)))
            all.push_back(std::move(*profile));
    std::ranges::sort(all, std::ranges::greater(), [](const Profile& one) { return one.metadata.date; });
    return all;
}

class UIDebugChooseProfile : public DebugPanelBase {
    void Fill() override {
        Field("Profile", m_name);
        Button("Keep this game", [this] { Keep(); });
        Field("Least dragon power", m_leastPower);
        Button("Filter", [this] { FillAgain(); });
        Line([this] { return m_outcome; });
        // Text that is no number counts as 0. With 2000, a game of 1999 is hidden and one of 2000
        // is shown.
        const int leastPower = engine::ParseNumber<int>(m_leastPower).value_or(0);
        // The folder is read at every Fill, so a game just kept appears after FillAgain. Each
        // button holds a copy of its profile, as this list is gone after the loop.
        for (const Profile& profile : AllProfiles())
            if (const VGSaveMetaData& of = profile.metadata; of.dragonPower >= leastPower)
                Button(
                    profile.name, [this, profile] { GoOnWith(profile); },
                    engine::FormatText("{0:dd/MM HH:mm}, {1} stars, {2} dragon power", of.date, of.stars,
                                       of.dragonPower));
    }

    void Keep() {
        // The name becomes a file name, so a separator would lead to another folder. An empty name
        // fails here, before front() is called on it below.
        const bool isPlain = !m_name.empty() && m_name.find_first_of("/\\") == std::string::npos;
        if (!isPlain || m_name.front() == '.') return void(m_outcome = "It needs a name without \"/\"");
        const VGSyncManager& saves = *VGSyncManager::Instance();
        Profile profile{.name = m_name, .metadata = VGCloudHandler::CreateMetaData()};
        // The cloud's own record stays out, so taking up a profile brings none with it.
        for (const std::string& file : saves.GetFilenames())
            if (file != SaveData_Cloud::FileID) profile.files.Set(file, Compress(saves.GetGameState(file)));
        // A profile of the same name is replaced.
        engine::Files::WriteSafely(ProfileFolder() / (m_name + ".json"),
                                   engine::JsonText(engine::ToJson(profile)));
        FillAgain();
    }

    // As a copy from the cloud does.
    void GoOnWith(const Profile& profile) {
        // Reading comes first, so a profile that can't be read leaves the current game untouched.
        auto game = SplitMigratedData(profile.files);
        if (!game) return void(m_outcome = "It can't be read");
        std::vector<SyncAction_ReplaceFile> files;
        for (auto& [file, document] : game->dataSyncObject) files.push_back({file, std::move(document)});
        if (!VGSyncManager::Instance()->ReplaceAllData(files)) return void(m_outcome = "It can't be stored");
        // This comes only after the replacement succeeded, and before the others are told: a save
        // from memory would now write the old game over the new one.
        SaveLoad::SAVE_DISABLED = true; // what is on the screen is the game that was left
        SaveEvents::Replaced();
    }

    std::string m_name, m_leastPower, m_outcome;
};
const DebugPanelBase::Entry<UIDebugChooseProfile> s_profileEntry(11, "Profiles");

} // namespace
} // namespace game
