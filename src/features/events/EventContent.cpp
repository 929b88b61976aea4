/*
 * Brings in what an event needs besides its own document: a small companion event read from a
 * shipped JSON file, lines for the shouts, pictures and asset bundles. Fetch starts the downloads
 * and doesn't wait for them; pictures are put into the event as they arrive, and bundle failures
 * are only reported. So a caller must cope with textures that aren't there yet. Shouts are added
 * once per event id while the program runs.
 */
#include "features/events/EventContent.h"

#include "assets/IAssetBundleService.h"
#include "engine/base/Log.h"
#include "engine/store/Files.h"
#include "framework/logging/ErrorReporting.h"
#include "framework/services/VGServices.h"
#include "net/ImageDownloader.h"
#include "presentation/Shouts.h"

#include <set>

namespace game::EventContent {

EventPtr LoadQuickEvent(const VGEventDefinition& main) {
    const std::string& name = main.Custom().quickEventName;
    if (main.GetEventType() != VGEventType::Grinding || name.empty()) return nullptr;
    const auto folder = engine::Files::ContentFolder() / "server" / "QuickEventData";
    for (const auto& file : engine::Files::List(folder, "", ".json")) { // never a path from outside
        if (file.stem().string() != name) continue;
        try {
            auto document = engine::FromJson<VGLiveEventResponse>(engine::ReadJsonFile(file));
            document.StartDateTimestamp = main.Document().StartDateTimestamp;
            document.EndDateTimestamp = main.Document().EndDateTimestamp;
            return std::make_shared<VGEventDefinition>(std::move(document));
        } catch (const std::exception& error) {
            // A file that can't be read is logged and passed over; the loop goes on, and with no
            // other match the caller gets null.
            engine::Log::Error(file.string() + " can't be played: " + error.what());
        }
    }
    return nullptr;
}

void AddShouts(const VGEventDefinition& event) {
    static std::set<std::string> s_known; // a changed document brings them again
    // insert both asks and remembers: its second is false for an id that was there already.
    if (!s_known.insert(event.EventId()).second) return;
    for (const CategoryShoutOverrides& owner : event.Custom().shoutsOverride)
        for (const CategoryShout& category : owner.CategoryShouts)
            for (const std::string& shout : category.Shouts)
                Shouts::AddShout(category.Category, shout, owner.Owner);
}

static void FetchPictures(const EventPtr& event) {
    // Pairs a use with the member that takes its picture, so that one loop serves all four.
    const std::pair<const char*, engine::TexturePtr VGEventDefinition::*> pictures[] = {
        {"teaser", &VGEventDefinition::teaserTexture},
        {"wideTeaser", &VGEventDefinition::wideTeaserTexture},
        {"icon", &VGEventDefinition::iconTexture},
        {"countdown_icon", &VGEventDefinition::countdownIconTexture}};
    for (const auto& [use, texture] : pictures) {
        const std::string path = event->GetExternalResourcePath(use);
        if (path.empty()) continue;
        // The lambda holds the event itself, which keeps it alive until the picture comes.
        // EventPtr gives a const event, so the cast is needed to fill in the texture.
        ImageDownloader::Instance().GetImage(path).Then([event, texture](const auto& picture) {
            const_cast<VGEventDefinition&>(*event).*texture = picture;
        });
    }
}

static void ReportBundles(const LoadedBundles& loaded, const std::string& error) {
    if (error.empty()) return;
    std::string names;
    // Lists what did load, despite the error, as "a=True,b=True".
    for (const auto& [name, bundle] : loaded) names += (names.empty() ? "" : ",") + name + "=True";
    ErrorReporting::RecordException("EventBundlesFail", "Failed to load event data",
                                    {{"bundle_event", names}, {"bundle_reason", error}});
}

// What fails now is asked for again when its level opens.
static void FetchBundles(const VGEventCustomData& custom) {
    IAssetBundleService* bundles = VGServices::GetAssetBundleService();
    if (!bundles) return;
    if (!custom.assetBundles.empty())
        bundles->LoadAssetBundlesAsync(custom.assetBundles, {}, ReportBundles, BundlePriority::Medium);
    const std::string& atlas = custom.eventAtlasName;
    // An atlas is known by its name, and its bundle has to be looked up. With no atlas, no bundle
    // for it, or one that is loaded already, there is nothing to do.
    const auto bundle = atlas.empty() ? std::nullopt : bundles->GetBundleForAsset(atlas);
    if (!bundle || bundles->IsAssetBundleLoaded(*bundle)) return;
    bundles->LoadAssetBundleAsync(*bundle, [atlas, bundle](const std::optional<std::string>& error) {
        if (error)
            ErrorReporting::RecordException(
                "FailedToLoadEventAtlasException", "Event atlas asset bundle couldn't be loaded",
                {{"atlas_name", atlas}, {"bundle_name", *bundle}, {"error", *error}});
    });
}

void Fetch(const EventPtr& event) {
    FetchPictures(event);
    FetchBundles(event->Custom());
}

} // namespace game::EventContent
