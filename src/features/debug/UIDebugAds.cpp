// Every kind of ad by hand: the slots as a tree, what can be done with the one that is open, and what the ad
// engine tells of it.

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Sprite.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "engine/object/Object.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "engine/ui/widgets/InputField.h"
#include "engine/ui/widgets/Picture.h"
#include "features/ads/service/AdvertisingService.h"
#include "features/debug/AdSettings.h"
#include "features/debug/DebugPanelBase.h"
#include "features/debug/TestDemo.h"
#include "framework/infra/ApplicationInfo.h"
#include "framework/services/ServiceLocator.h"
#include "net/ImageDownloader.h"
#include "ui/popups/PopupFactory.h"

#include <fmt/format.h>

#include <algorithm>
#include <array>
#include <functional>

namespace game {
namespace {

using engine::Json;

// By the codes of the list of slots. "RMD" is several rewarded slots, with commas between them.
struct SlotKind {
    // It is also the key of the preference in which AddSlot stores the developer's own slots of
    // this kind and from which OwnSlots reads them.
    const char* code;
    AdType type;
};
// "RWD" and "RMD" share one type, so a code can be turned into a type but a type not back into one
// code.
constexpr std::array k_slotKinds{
    SlotKind{"BAN", AdType::BannerAd},       SlotKind{"PRE", AdType::PrestitialAd},
    SlotKind{"I12", AdType::InterstitialAd}, SlotKind{"RWD", AdType::RewardedAd},
    SlotKind{"CC", AdType::CustomContent},   SlotKind{"RMD", AdType::RewardedAd}};

// The pointer leads into the constant table above and so stays valid. Null means that the code
// isn't in the table, which is how Open tells a branch from a slot.
const SlotKind* KindOf(const std::string& code) {
    const auto found =
        std::ranges::find_if(k_slotKinds, [&](const SlotKind& kind) { return kind.code == code; });
    return found == k_slotKinds.end() ? nullptr : &*found;
}

// Slots that a developer added: ":name" for each, in the setting of their kind.
std::vector<std::string> OwnSlots(const char* code) {
    std::vector<std::string> names = engine::Split(engine::Preferences::GetText(code), ':');
    // The stored text starts with a colon, so ":a:b" splits into "", "a" and "b", and the empty
    // first piece has to go.
    names.erase(names.begin());
    return names;
}

// What is on the panel follows from m_path and m_openSlots: Open and GoBack change them and call
// FillAgain, and Fill draws the branch or the slots they lead to. The engine's events come in
// between and write m_notice, which the first line reads through a lambda, so a handler that
// changes nothing but this text doesn't rebuild the rows.
class UIDebugAds : public DebugPanelBase {
public:
    UIDebugAds()
        : m_engine(ServiceLocator::Instance().GetService<AdvertisingService>().Engine),
          m_tree(engine::ReadJsonFile(engine::Files::ContentFolder() / "data/Debug/AdSlots.json")
                     .at("ad_slots")) {
        m_engine.OnAd += {this, &UIDebugAds::OnAd};
        m_engine.OnCreditValidationSuccess += {this, &UIDebugAds::OnCredit};
        m_engine.OnCreditValidationFailure += {this, &UIDebugAds::OnNoCredit};
        m_engine.OnDidTrackImpression += {this, &UIDebugAds::OnImpression};
        m_engine.OnMakeTrackCall += {this, &UIDebugAds::OnTrackCall};
        m_engine.OnSessionStart += {this, &UIDebugAds::OnSessionStart};
        // These four events carry the same arguments, so one handler serves them and goes by what
        // the arguments hold, not by which event it was.
        for (auto* told : {&m_engine.OnCustomContentLoaded, &m_engine.OnCustomContentFailedToLoad,
                           &m_engine.OnCustomContentHandledClick, &m_engine.OnCustomContentFailedHandleClick})
            *told += {this, &UIDebugAds::OnCustomContent};
        // This comes after the subscriptions, so that OnSessionStart hears of the session even if
        // the engine reports it during the call.
        TestDemo::Start(m_engine);
    }

private:
    void Fill() override {
        // The latest notice hides the reward. GoBack empties the notice, and then the last reward
        // can be read again.
        Line([this] { return m_notice.empty() ? m_reward : m_notice; });
        const Json& node = Node();
        if (!m_path.empty()) Button("Back", [this] { GoBack(); }, Title());
        for (const std::string& slot : m_openSlots) FillSlot(m_openType, slot);
        // An open slot is a leaf: it gets its own controls, but no buttons for what lies below and
        // no settings.
        if (!m_openSlots.empty()) return;
        // The name is copied into the button, because the loop's variable is gone by the time the
        // button is pressed.
        for (const auto& [name, below] : node.items()) Button(name, [this, name = name] { Open(name); });
        // The settings belong to the root alone. FillOwnSlots may therefore count on a path with
        // at least one name.
        m_path.empty() ? FillSettings() : FillOwnSlots();
    }

    // --- The tree ---

    const Json& Node() const {
        // Names that the tree doesn't know are passed over. An own slot "x" opened under "Custom"
        // has the path Custom, x, and the result is still the node of "Custom".
        const Json* node = &m_tree;
        for (const std::string& name : m_path)
            if (node->contains(name)) node = &node->at(name);
        return *node;
    }
    std::string Title() const {
        std::string title;
        for (const std::string& name : m_path) title += (title.empty() ? "" : "/") + name;
        return title;
    }
    // Buttons of the tree give the name alone, and kind and slots are read from the node. Buttons
    // of own slots add the code of their kind, since the tree has no node for them. If no kind is
    // found, m_openSlots stays empty and Fill shows the next branch.
    void Open(const std::string& name, const std::string& ownKind = {}) {
        // The name must be on the path before Node() is asked below, or the parent's members would
        // be read.
        m_path.push_back(name);
        const bool isOwn = !ownKind.empty();
        if (const SlotKind* kind = KindOf(isOwn ? ownKind : engine::TextMember(Node(), "type"))) {
            // A node with "a,b" opens two slots, and no ad is made yet; a node with "a" opens one,
            // and its ad is made at once.
            m_openSlots = engine::Split(isOwn ? name : engine::TextMember(Node(), "ad_slot_name"), ',');
            m_openType = kind->type;
            if (IsOneSlotOpen()) MakeAd();
        }
        FillAgain();
    }
    // It is false for an empty list too, so whoever asks it first may read m_openSlots[0].
    bool IsOneSlotOpen() const { return m_openSlots.size() == 1; } // of several, each ad is made by hand
    void MakeAd() {
        constexpr std::int64_t k_placeholderLoadId = 123456789;
        // An ad left under this name goes first, so that Create begins with a new one.
        m_engine.Destroy(m_openType, m_openSlots[0]);
        // The engine has to know the load id before the interstitial is created.
        if (m_openType == AdType::InterstitialAd) m_engine.SetArvoAppLoadId(k_placeholderLoadId);
        m_engine.Create(m_openType, m_openSlots[0]);
    }
    void GoBack() {
        // This undoes what Open did for a single slot, and it needs the name, so it comes before
        // the list is cleared. Ads made by hand among several slots stay until their "Dispose".
        if (IsOneSlotOpen()) m_engine.Destroy(m_openType, m_openSlots[0]);
        m_openSlots.clear();
        // The path can't be empty here, because Fill offers "Back" only below the root.
        m_path.pop_back();
        m_notice.clear();
        m_contents.clear();
        m_offer = nullptr;
        FillAgain();
    }

    void FillOwnSlots() {
        if (m_path.front() != "Custom") return;
        Field("Kind", m_newKind);
        Field("Slot", m_newSlot);
        Button("Add new custom Ad slot", [this] { AddSlot(); }, "Kinds: BAN, PRE, I12, RWD, CC");
        // "RMD" is walked through like the others, though AddSlot refuses to store anything under
        // it.
        for (const SlotKind& kind : k_slotKinds)
            for (const std::string& slot : OwnSlots(kind.code))
                Button(slot, [this, slot, code = kind.code] { Open(slot, code); }, kind.code);
    }
    void AddSlot() {
        const SlotKind* kind = KindOf(m_newKind);
        // The colon separates the stored names, so "a:b" would come back as two slots. "RMD" is in
        // the table but stands for a list of slots, so it has to be refused by name.
        if (!kind || m_newKind == "RMD" || m_newSlot.empty() || m_newSlot.find(':') != std::string::npos) {
            m_notice = "A slot needs one of these kinds, and a name without \":\"";
            return;
        }
        // With ":a" stored, adding "b" gives ":a:b", the form that OwnSlots takes apart.
        engine::Preferences::SetText(kind->code, engine::Preferences::GetText(kind->code) + ":" + m_newSlot);
        m_newSlot.clear();
        FillAgain();
    }

    // --- One slot ---

    void FillSlot(AdType type, const std::string& slot) {
        // A loaded ad is asked for before one that merely exists, or it would be shown as "made".
        // The lambdas here hold copies of type and slot, since the slot comes in as a reference
        // into m_openSlots, which GoBack clears.
        Line([this, type, slot] {
            return m_engine.IsAvailable(type, slot) ? Words(slot + ": loaded", Green)
                   : m_engine.Exists(type, slot)    ? Words(slot + ": made", Yellow)
                                                    : Words(slot);
        });
        // The kind decides on the buttons: custom content has Load and Dispose, a banner has Show,
        // Hide and Dispose, and the full screen kinds have Precache, Show and Dispose.
        const bool isContent = type == AdType::CustomContent, isBanner = type == AdType::BannerAd;
        const auto exists = [this, type, slot] { return m_engine.Exists(type, slot); };
        const auto isLoaded = [this, type, slot] { return m_engine.IsAvailable(type, slot); };
        // The condition is the reverse of the one for "Show": this button can be used until the ad
        // is loaded, and "Show" from then on.
        if (!isBanner)
            GreyUnless(Button(isContent ? "Load" : "Precache",
                              [this, type, slot] { m_engine.Precache(type, slot); }),
                       std::not_fn(isLoaded));
        if (!isContent) { // a banner loads by itself
            engine::Object& show = Button("Show", [this, type, slot] { Show(type, slot); });
            // A banner's button is never greyed, because Show creates the banner itself if it was
            // disposed of.
            if (!isBanner) GreyUnless(show, isLoaded);
        }
        if (isBanner) {
            GreyUnless(Button("Hide", [this, slot] { m_engine.HideBanner(slot); }), exists);
            // Screen and banner are measured when the text is asked for, so the line follows a
            // turn of the screen and a change of position.
            Line([this] {
                const BannerRectangle place = PlaceOfBanners();
                return fmt::format("Screen: {} x {}, banner: {} x {}", engine::Screen::Width(),
                                   engine::Screen::Height(), place.Width, place.Height);
            });
        }
        GreyUnless(Button("Dispose",
                          [this, type, slot] {
                              m_engine.Destroy(type, slot);
                              m_reward = "Reward: None";
                          }),
                   exists);
        if (isContent) FillContents();
        if (m_offer)
            Pictured("Its offer", "Dismiss", [this] {
                // The picture's row exists only while m_offer is set, so the rows have to be built
                // again.
                m_offer = nullptr;
                FillAgain();
            }).SetSprite(m_offer);
    }

    // It is worked out anew at each call, so the position and the safe area switch count from the
    // next Show or turn of the screen.
    BannerRectangle PlaceOfBanners() const {
        return BannerRectangle::At(m_bannerPosition, AdSettings::KeepsBannersSafe);
    }
    void Tick() override { // a banner keeps its place when the screen turns
        const bool isUpright = engine::Screen::Height() > engine::Screen::Width();
        // The exchange stores the new orientation and compares the old one, so banners move once
        // per turn: from 1080 x 1920 to 1920 x 1080 it goes from true to false, and the next tick
        // finds no change. A square screen counts as not upright. After GoBack the type may still
        // be a banner, but the loop below then has no slots.
        if (std::exchange(m_isUpright, isUpright) == isUpright || m_openType != AdType::BannerAd) return;
        for (const std::string& slot : m_openSlots) m_engine.PlaceBanner(slot, PlaceOfBanners());
    }

    static std::string SurfaceOf(const std::string& slot) {
        // With the setting on, slot "x" gives "x_SHOW_BUTTON"; with it off, the engine gets an
        // empty surface.
        return AdSettings::NamesSurface ? slot + "_SHOW_BUTTON" : "";
    }
    // For a banner the order is create, place, show, so that it appears where the panel wants it.
    void Show(AdType type, const std::string& slot) {
        const std::string surface = SurfaceOf(slot);
        if (type == AdType::BannerAd) {
            m_engine.Create(type, slot); // after "Dispose"
            m_engine.PlaceBanner(slot, PlaceOfBanners());
        }
        // The engine hears that the offer was accepted and clicked before the ad is shown. The
        // matching "didPrompt" and "didSurface" were sent by OnAd when the ad was loaded.
        if (type == AdType::RewardedAd)
            for (const char* what : {"didPromptAccept", "didSurfaceClick"})
                m_engine.Notify(slot, what, surface);
        m_engine.Show(type, slot, surface);
    }

    void FillContents() {
        Field("Address", m_url);
        for (const auto& content : m_contents) {
            Line("Line item: " + content->LineItemId + "\n" + content->PayloadJsonString);
            // The button holds its own share of the content, which therefore lives on when
            // OnCustomContent replaces the list. The address is read at the press, so it can be
            // typed after the content came.
            Button("Track a click", [this, content] { content->TrackClicked(m_url); });
            Button("Follow it", [this, content] { content->TrackAndHandleClicked(m_url); });
        }
    }

    // --- What the engine tells ---

    // While one slot is open, others keep silent.
    bool IsOfOther(const std::string& slot) const { return IsOneSlotOpen() && slot != m_openSlots[0]; }
    // The picture with which the game could offer the ad.
    void LoadOffer(AdType type, const std::string& slot) {
        // Other types get an empty address and leave at the next check, without asking the engine.
        const bool isOffered = type == AdType::RewardedAd || type == AdType::InterstitialAd;
        const std::string url = isOffered ? m_engine.GetOfferImageUrl(type, slot) : "";
        if (url.empty()) return;
        const auto show = [this, url, slot](const engine::TexturePtr& picture) {
            // The picture comes later, when the developer may have gone back or opened another
            // slot; then it is dropped.
            if (std::ranges::find(m_openSlots, slot) == m_openSlots.end()) return;
            // A failed download also takes away the picture that was there before.
            if (!picture) m_notice = "The offer's picture can't be had: " + url;
            m_offer = picture ? engine::Sprite::From(picture) : nullptr;
            FillAgain();
        };
        // Nobody waits for the download: what follows from it happens in show.
        ImageDownloader::Instance().GetImage(url).Then(show).Forget();
    }
    void OnAd(AdMoment moment, const AdEventArgs& ad) {
        // With one slot open, only its own events pass. With none or several open, those of every
        // slot do.
        if (IsOfOther(ad.SlotName)) return;
        // The parts follow in a fixed order, and those that are empty are left out, as in
        // "RewardedAd x: Dismissed with credit at surface x_SHOW_BUTTON".
        m_notice =
            fmt::format("{} {}: {}", engine::EnumName(ad.AdType), ad.SlotName, engine::EnumName(moment));
        if (moment == AdMoment::Dismissed)
            m_notice += ad.DidReceiveCredit ? " with credit" : " without credit";
        if (!ad.SurfaceName.empty()) m_notice += " at surface " + ad.SurfaceName;
        if (!ad.ErrorMessage.empty()) m_notice += ": " + ad.ErrorMessage;
        if (!ad.Stage.empty()) m_notice += " (" + ad.Stage + ")";
        if (moment == AdMoment::Loaded) LoadOffer(ad.AdType, ad.SlotName);
        // For a single rewarded slot, being loaded counts as being offered, since its "Show"
        // button can be used from now on. Show then reports the acceptance.
        if (moment == AdMoment::Loaded && ad.AdType == AdType::RewardedAd && IsOneSlotOpen())
            for (const char* what : {"didPrompt", "didSurface"})
                m_engine.Notify(ad.SlotName, what, SurfaceOf(ad.SlotName));
    }
    void OnCredit(const AdCreditEventArgs& credit) { // its signature is nobody's business
        TellReward(credit, "Reward: " + credit.RewardType + " = " + credit.RewardValue);
    }
    void OnNoCredit(const AdCreditEventArgs& credit) {
        TellReward(credit, credit.ErrorCode + " - " + credit.ErrorMessage);
    }
    void TellReward(const AdCreditEventArgs& credit, const std::string& text) {
        if (IsOfOther(credit.SlotName)) return;
        // Both are set: the notice shows the result now, and m_reward keeps it for when GoBack has
        // cleared the notice.
        m_notice = m_reward = text;
        if (AdSettings::ShowsDialogs) PopupFactory::ShowMessage("Ads", text);
    }
    // Impressions go to the log alone, for every slot, and leave the notice as it is.
    void OnImpression(const std::string& json, const std::string& source) {
        engine::Log::Info("Impression Data: " + json + " and Source: " + source);
    }
    void OnTrackCall(const TrackCallEventArgs& call) {
        engine::Log::Info(fmt::format("TrackContext: {}:{}:{}:{}:{}:{}:{}:{}", call.Counter, call.Kingdom,
                                      call.Phylum, call.Clazz, call.Family, call.Genus, call.Value,
                                      call.Milestone));
    }
    // The message is used only for a failure; a good start names just the SDK.
    void OnSessionStart(bool isGood, const std::string& sdk, const std::string& message) {
        m_notice = sdk + (isGood ? " started successfully!" : " failed to start. Error: " + message);
        isGood ? engine::Log::Info(m_notice) : engine::Log::Error(m_notice);
    }
    void OnCustomContent(const CustomContentEventArgs& told) {
        if (IsOfOther(told.SlotName)) return;
        // An error takes precedence over the address.
        m_notice = told.ErrorMessage.empty() ? told.UrlString : told.ErrorMessage;
        // An event that brings no contents changes the notice only, so the list loaded before
        // stays with its buttons.
        if (told.Contents.empty()) return;
        m_contents = told.Contents;
        FillAgain();
    }

    // --- Settings ---

    void FillSettings() {
        Line(std::string("ARVO ") + ARVOManager::ClientVersion + " Built with Halcyra " +
             ApplicationInfo::Version());
        // These three need no restart: SurfaceOf, TellReward and PlaceOfBanners read them at each
        // use. Keep stores them for later.
        Switch("Surface names", AdSettings::NamesSurface, [this] { Keep(); });
        Switch("Rewards in a dialog", AdSettings::ShowsDialogs, [this] { Keep(); });
        Switch("Banners in the safe area", AdSettings::KeepsBannersSafe, [this] { Keep(); });
        // The three positions go round: from 2 the next is (2 + 1) % 3 = 0. A banner that is
        // already shown moves at its next "Show" or when the screen turns.
        Button([this] { return "Banners: " + engine::EnumName(m_bannerPosition); },
               [this] { m_bannerPosition = BannerPosition((int(m_bannerPosition) + 1) % 3); });
        Button("Last full screen impression",
               [this] { m_notice = engine::JsonText(m_engine.GetLastFullScreenImpressionDetails()); });
        Button("Last banner impression",
               [this] { m_notice = engine::JsonText(m_engine.GetLastBannerImpressionDetails()); });
        // The label and the press ask the engine itself, so they stay right if something else
        // paused it.
        Button([this] { return m_engine.IsPaused() ? "Resume" : "Pause"; },
               [this] { m_engine.IsPaused() ? m_engine.Resume() : m_engine.Pause(); });
        Button("Load stand-in ads", [this] { m_engine.StartStandInAdLoad(); });
        Switch("Log", m_logs, [this] { m_engine.SetLogging(m_logs, m_logs); });
        Switch("Memory threshold", m_hasThreshold,
               [this] { m_engine.SetMemoryThreshold(m_hasThreshold, m_threshold); });
        // The new number is stored and passed on in one go, together with the switch, even while
        // that is off.
        Number("Threshold", m_threshold,
               [this](int value) { m_engine.SetMemoryThreshold(m_hasThreshold, m_threshold = value); });
        Button("Ids of the player", [this] {
            m_notice = "KVD: " + m_engine.GetAnonymousKvd() + ", player: " + m_engine.GetPlayerId();
        });
        // What follows is written into the engine's fields and kept; TestDemo::Start restores the
        // kept settings before it initialises the SDK.
        Line("From the next start on:");
        Either("Environment", m_engine.Environment, "production", "staging");
        Either("Mediator", m_engine.DefaultMediator, "gam", "mopub");
        // Each field that is visited gets a switch bound to the engine's own value, so the rows
        // follow the fields of Options.
        engine::VisitFields(m_engine.Options,
                            [this](const char* name, bool& isOn) { Switch(name, isOn, [this] { Keep(); }); });
    }
    void Keep() { AdSettings::Keep(m_engine); }
    // The value is held by reference and must outlive the row. Both callers pass a field of the
    // engine.
    void Either(const char* name, std::string& value, const char* one, const char* other) {
        Button([name, &value] { return std::string(name) + ": " + value; },
               [=, this, &value] {
                   // Anything but the first choice turns into the first: "staging" becomes
                   // "production", and so would an unknown value.
                   value = value == one ? other : one;
                   Keep();
               });
    }

    // It belongs to the AdvertisingService; the panel only refers to it.
    ARVOManager& m_engine;
    Json m_tree;
    std::vector<std::string> m_path;      // to what is open
    std::vector<std::string> m_openSlots; // none: a branch is
    // It has a meaning only while m_openSlots isn't empty, for GoBack leaves it as it was.
    AdType m_openType{};
    std::string m_newKind = "RWD", m_newSlot, m_url, m_notice, m_reward = "Reward: None";
    std::vector<std::shared_ptr<const CustomContent>> m_contents;
    engine::SpritePtr m_offer;
    // The first two hold what was switched in this panel. They aren't read from the engine, which
    // hears of them only when they change.
    bool m_logs = false, m_hasThreshold = false, m_isUpright = false;
    int m_threshold = 0;
    BannerPosition m_bannerPosition = BannerPosition::BottomCenter;
};
// The class is hidden in the unnamed namespace, so this object is what makes the panel known
// outside.
const DebugPanelBase::Entry<UIDebugAds> s_adsEntry(8, "Ads");

} // namespace
} // namespace game
