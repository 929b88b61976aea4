/*
 * Gets pictures by address and keeps them twice: as promises in memory and as files in the data
 * folder. GetImage looks in m_pictures first; on a miss, Fetch tries the file and then the web.
 * Reading, decoding and writing run in the background. A picture that was had is noted in
 * m_lastUsages, which is stored as one JSON text, and the constructor uses that list to delete old
 * files. The result of NameOf is the key in the map, in the list and for the file's name, so all
 * three must be given the same form.
 */
#include "net/ImageDownloader.h"

#include "engine/base/Clock.h"
#include "engine/base/IsRecent.h"
#include "engine/base/Text.h"
#include "engine/crypto/Digest.h"
#include "engine/crypto/Encoding.h"
#include "engine/draw/gpu/ImageHead.h"
#include "engine/json/JsonMapping.h"
#include "engine/net/WebRequest.h"
#include "engine/object/Background.h"
#include "engine/store/Files.h"
#include "framework/infra/VGJson.h"
#include "framework/services/VGServices.h"
#include "persistence/keyvalue/IPersistencyService.h"
#include "platform/server/LocalServer.h"

using namespace engine;

namespace game {

constexpr char k_lastImageUsages[] = "crm_images_last_usages";

// The game's own server has another port at each start, and answers that were kept name the last one: only
// the path says which of its pictures it is.
static std::string NameOf(const std::string& url) {
    constexpr std::string_view k_thisMachine = "http://127.0.0.1:";
    const std::size_t path = url.starts_with(k_thisMachine) ? url.find('/', k_thisMachine.size()) : url.npos;
    return path != url.npos && url.compare(path, 10, "/pictures/") == 0 ? url.substr(path) : url;
}
static std::string UrlOf(const std::string& name) {
    // Undoes NameOf with the port of this start.
    return name.starts_with('/') ? platform::LocalServer::Address() + name : name;
}

// Empty for what is no PNG or JPEG by its name: that isn't kept.
static Files::Path FileOfImage(const std::string& url) {
    // The query is cut off only to find the ending: "a.PNG?v=2" gives ".png". The hash below
    // covers the whole name, so "?v=2" and "?v=3" get files of their own.
    const std::string ending = ToLower(Files::Path(url.substr(0, url.find('?'))).extension().string());
    if (ending != ".png" && ending != ".jpg" && ending != ".jpeg") return {};
    return Files::DataFolder() / "CRMImages" / (ToHex(Sha1(url)) + ending);
}

ImageDownloader& ImageDownloader::Instance() {
    // Made at the first call, which reads the stored usages: the database service must be there by
    // then.
    static ImageDownloader s_downloader;
    return s_downloader;
}

ImageDownloader::ImageDownloader() {
    constexpr int k_daysToKeep = 4;
    const std::string text = VGServices::GetDB()->GetString(k_lastImageUsages, "{}");
    // A text that can't be read counts as an empty list.
    const auto usages = VGJson::Deserialize<decltype(m_lastUsages)>(text).value_or(decltype(m_lastUsages)());
    for (const auto& [url, moment] : usages) {
        // An entry used yesterday is taken over; one from ten days ago loses its file and is left
        // out. The shortened list is only stored with the next NoteUse.
        if (IsRecent(moment, TimeSpan::FromDays(k_daysToKeep), Clock::UtcNow()))
            m_lastUsages.Set(url, moment);
        else if (const Files::Path file = FileOfImage(url); !file.empty())
            Files::Delete(file);
    }
}

void ImageDownloader::NoteUse(const std::string& url) {
    m_lastUsages.Set(url, Clock::UtcNow());
    VGServices::GetDB()->SetString(k_lastImageUsages, JsonText(ToJson(m_lastUsages)));
}

Promise<TexturePtr> ImageDownloader::GetImage(const std::string& url) {
    const std::string name = NameOf(url);
    // Also finds a promise that is still open, so two callers who want the same picture share one
    // fetch.
    if (const auto* known = m_pictures.Find(name)) return *known;
    const Promise<TexturePtr> picture = Fetch(name);
    // Stored before the handler is attached, so that the Erase for a failed fetch can't come
    // before this Set and leave the failure in the map.
    m_pictures.Set(name, picture);
    picture.OnSettled([this, name, picture] {
        if (picture.Value())
            NoteUse(name);
        else
            m_pictures.Erase(name);
    });
    return picture;
}

void ImageDownloader::RemoveFromCache(const std::string& url) {
    const std::string name = NameOf(url);
    const auto* known = m_pictures.Find(name);
    // A fetch on its way stays. Without its entry, the next GetImage would start a second one, and
    // a failure of the first would then erase the entry of the second.
    if (!known || !known->IsSettled()) return;
    m_pictures.Erase(name);
    // GetImage notes a use only when the picture was loaded, not when it is found in memory.
    // Noting the end of its use here makes the days count from the later moment.
    NoteUse(name);
}

// --- Beside the game; null when it is no picture ---

static TexturePtr ReadImage(const std::string& bytes) {
    constexpr int k_longestSide = 4096;
    const auto head = ImageHead::Read(bytes);
    // The size is taken from the head, before the costly decoding. 4096 by 4096 still passes; a
    // side of 4097 gives null.
    if (!head || head->width > k_longestSide || head->height > k_longestSide) return nullptr;
    try {
        return std::make_shared<Texture>(Image::Decode(bytes));
    } catch (const Error&) {
        return nullptr;
    }
}

static TexturePtr ReadImageFile(const Files::Path& file) {
    try {
        // An empty path, for a name without a picture's ending, counts as a missing file and leads
        // on to the web.
        const auto bytes = file.empty() ? std::nullopt : Files::ReadIfThere(file);
        return bytes ? ReadImage(*bytes) : nullptr;
    } catch (const FileError&) { // it is fetched again
        return nullptr;
    }
}

static TexturePtr ReadAndKeepImage(const std::string& bytes, const Files::Path& file) {
    TexturePtr picture = ReadImage(bytes);
    try {
        // Only bytes that could be decoded are written, and a failed write costs just the file:
        // the picture is returned all the same.
        if (picture && !file.empty()) Files::WriteSafely(file, bytes);
    } catch (const FileError& error) {
        Log::Warning(error.what());
    }
    return picture;
}

// --- Fetching ---

Task<TexturePtr> ImageDownloader::Fetch(std::string name) {
    // The name is taken by value because the coroutine goes on after the caller's string may be
    // gone.
    constexpr int k_mostRepeats = 3;
    const Files::Path file = FileOfImage(name);
    const Promise<TexturePtr> kept = InBackground([file] { return ReadImageFile(file); });
    if (const TexturePtr picture = co_await kept) co_return picture;
    for (int repeats = 0;; ++repeats) {
        const WebRequest request{.url = UrlOf(name), .timeout = 15, .mostBytes = 8 << 20};
        const WebResponse response = co_await FetchWeb(request);
        // An answer that succeeds but holds no picture ends the fetch with null; only failed
        // requests are repeated.
        if (response.IsSuccess()) {
            const Promise<TexturePtr> fetched =
                InBackground([body = response.body, file] { return ReadAndKeepImage(body, file); });
            const TexturePtr picture = co_await fetched;
            co_return picture;
        }
        Log::Warning("Cannot download offer image! Reason: " + response.error);
        if (repeats == k_mostRepeats) co_return TexturePtr();
        // The waits are 4, 9 and 16 seconds, for repeats 0, 1 and 2. The fourth failure returns
        // null without a wait.
        const int wait = repeats + 2;
        co_await Delay(float(wait * wait));
    }
}

} // namespace game
