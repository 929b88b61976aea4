#pragma once

#include "engine/object/Promise.h"
#include "engine/store/Files.h"

#include <cstdint>
#include <functional>
#include <memory>
#include <string>
#include <string_view>

namespace engine {

class AssetBundle;
using AssetBundlePtr = std::shared_ptr<AssetBundle>;

// Content that is delivered apart from the game: a folder like the content folder, packed into one file.
// While a bundle is loaded, its templates, sprites, sounds, tables and maps are found like the shipped ones.
class AssetBundle {
public:
    // The bytes of a bundle with everything below the folder.
    static std::string Pack(const Files::Path& folder);

    // Throws FormatError for anything that isn't a whole bundle.
    AssetBundle(std::string name, std::string_view bytes);
    ~AssetBundle(); // unloads it; what others still hold of it stays usable

    const std::string& Name() const { return m_name; }
    bool Has(const Files::Path& file) const {
        return Files::Exists(m_folder / file);
    } // "templates/Tree.json"

private:
    std::string m_name;
    Files::Path m_folder;
};

struct BundleSource {
    std::string name;
    std::string version; // a new one makes cached copies useless
    std::string url;
    std::uint32_t crc = 0; // of the file
};

// From this device if it has that version, else from the address, where it goes on after what had arrived
// before a cut. A file with another CRC isn't taken: the promise is rejected with what is wrong, as for every
// failure.
Promise<AssetBundlePtr> FetchBundle(const BundleSource& source,
                                    std::function<void(float done, std::int64_t bytes)> onProgress = {});
bool IsBundleCached(const std::string& name, const std::string& version);
void ClearBundleCache();

} // namespace engine
