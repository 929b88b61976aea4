/*
 * Turns the game's requests for one type of ad into calls on the engine for the slot in use, and
 * passes the engine's news back to listeners. Requests get their slot from SlotInUse, where an
 * empty name means that nothing may be done. Changing the slot only schedules the old one in
 * m_replaced; DestroyReplaced clears that list at a later request. Hear takes each moment of an
 * ad, destroys a precached ad at its end, raises the matching event and answers the waiting
 * guards.
 */
#include "features/ads/service/AdTypeApi.h"

#include "features/ads/service/AdsContext.h"
#include "features/ads/service/AdvertisingService.h"
#include "framework/services/Context.h"
#include "net/ImageDownloader.h"

#include <algorithm>

namespace game {

static Logger& ApiLog() {
    static Logger& s_log = Logger::Factory::Create<AdTypeApi>();
    return s_log;
}

// --- Whether, and with which slot ---

bool AdTypeApi::MayAct() const {
    if (!m_service.IsContextValid()) {
        ApiLog().Debug("Cannot execute this API due to Context Validation failed.");
        return false;
    }
    if (!m_service.IsInitialized()) {
        ApiLog().Warn("{0} is not ready to use any API. Wait for initialization.",
                      Type == AdType::CustomContent ? "CustomContentApi"
                                                    : "AdTypeApi" + engine::EnumName(Type));
        return false;
    }
    // Custom content passes even while ads are disabled.
    if (m_service.IsDisabled() && Type != AdType::CustomContent) {
        ApiLog().Warn("Cannot make any API calls because Ads are currently DISABLED.");
        return false;
    }
    return true;
}

std::string AdTypeApi::SlotInUse() const {
    if (!MayAct()) return "";
    AdSlotRepository& slots = m_service.Slots.InUse();
    // The first request makes the first pick; later ones keep that slot until it is changed. When
    // the type has no slots the name stays empty, and callers stop there.
    if (slots.GetCurrent(Type).empty() && !slots.Next(Type, m_service.PickBehavior()))
        ApiLog().Error("'{0}' AdType has not slots declared in '{1}' context.", Type, AdsContext::Name);
    return slots.GetCurrent(Type);
}

bool AdTypeApi::NextAdSlot(std::optional<AdSlotPickBehavior> behavior, const std::string& group) {
    if (!MayAct()) return false;
    const AdSlotPickBehavior how = behavior.value_or(m_service.PickBehavior());
    // This behavior picks index 0 each time and so could not move on. It is refused whether it
    // came as the parameter or from the service.
    if (how == AdSlotPickBehavior::AlwaysFirst) {
        ApiLog().Warn(
            "Cannot execute NextAdSlot because Picking Behavior '{0}' is static. It should have been "
            "provide non-static picking behavior with a parameter or with a service configuration.",
            how);
        return false;
    }
    AdSlotRepository& slots = m_service.Slots.InUse();
    // A copy, because GetCurrent returns a reference to the string that Next overwrites.
    const std::string before = slots.GetCurrent(Type);
    if (!slots.Next(Type, how, group)) {
        ApiLog().Error("'{0}' AdType has not slots declared in '{1}' context.", Type, AdsContext::Name);
        return false;
    }
    // With a single slot the pick repeats it. Its ad is still wanted then, so nothing is
    // scheduled, though the answer is true.
    if (slots.GetCurrent(Type) != before) Replace(before);
    ApiLog().Debug("New AdSlot '{0}' activated for any Ad Process for AdType '{1}'", slots.GetCurrent(Type),
                   Type);
    return true;
}

bool AdTypeApi::SetActiveAdSlot(const std::string& slot) {
    if (!MayAct()) return false;
    if (slot.empty()) {
        ApiLog().Error("AdSlot Value cannot be an Empty String or Null.");
        return false;
    }
    AdSlotManager& all = m_service.Slots;
    // The regular list is asked first, so a name on both lists counts as regular. Test slots are
    // accepted only where IsAdhoc is set.
    const bool isTest = !all.Repository.Exists(Type, slot);
    if (isTest && !(AdvertisingService::IsAdhoc && all.TestRepository.Exists(Type, slot))) {
        ApiLog().Debug("AdSlot '{0}' definition is not exists in Context. Cannot switch to it.", slot);
        return false;
    }
    AdSlotRepository& slots = isTest ? all.TestRepository : all.Repository;
    const std::string before = slots.GetCurrent(Type);
    if (before == slot) return false;
    Replace(before);
    slots.SetCurrent(Type, slot);
    all.IsTestMode = isTest;
    ApiLog().Debug("Test Mode is now {0} for AdvertisingService.", isTest ? "ENABLED" : "DISABLED");
    return true;
}

void AdTypeApi::Replace(const std::string& slot) {
    if (slot.empty() || std::ranges::find(m_replaced, slot) != m_replaced.end()) return;
    ApiLog().Debug("Scheduling AdSlot to Destroy later: '{0}'", slot);
    m_replaced.push_back(slot);
}
void AdTypeApi::DestroyReplaced() {
    // The list is emptied before the first Destroy, so a slot that is scheduled meanwhile goes
    // into the new list and not into the one being walked.
    for (const std::string& slot : std::exchange(m_replaced, {})) {
        ApiLog().Debug("Executing scheduled destroy process for adSlot '{0}'", slot);
        m_service.Engine.Destroy(Type, slot);
    }
}

// --- The ads ---

void AdTypeApi::Precache() {
    // This has to come before the load: a slot that was replaced and then chosen again is still on
    // the list, and destroying it afterwards would take the new ad with it.
    DestroyReplaced();
    const std::string slot = SlotInUse();
    if (slot.empty()) return;
    ApiLog().Debug("[{0}] Precaching Ad '{1}' with Standard API.", Type, slot);
    m_precached.push_back(slot);
    m_service.Engine.Precache(Type, slot);
}
bool AdTypeApi::IsAvailable() const {
    const std::string slot = SlotInUse();
    return !slot.empty() && m_service.Engine.IsAvailable(Type, slot);
}
void AdTypeApi::Show(const std::string& surfaceName) {
    DestroyReplaced();
    const std::string slot = SlotInUse();
    if (slot.empty()) return;
    ApiLog().Debug("[{0}] Showing Ad '{1}' SurfaceName='{2}' with Standard API.", Type, slot, surfaceName);
    m_service.Engine.Show(Type, slot, surfaceName);
}
bool AdTypeApi::ShowIfAvailableOrPrecache(const std::string& surfaceName) {
    const bool isAvailable = IsAvailable();
    if (isAvailable)
        Show(surfaceName);
    else
        Precache();
    return isAvailable;
}
bool AdTypeApi::Exists() const {
    const std::string slot = SlotInUse();
    return !slot.empty() && m_service.Engine.Exists(Type, slot);
}
void AdTypeApi::Destroy() {
    const std::string slot = SlotInUse();
    if (slot.empty()) return;
    ApiLog().Debug("[{0}] Destroying Ad '{1}' with Standard API.", Type, slot);
    // Taken off the list, so that DestroyReplaced below doesn't destroy it a second time.
    if (std::erase(m_replaced, slot) > 0) ApiLog().Debug("Removing '{0}' adSlot from scheduling list", slot);
    m_service.Engine.Destroy(Type, slot);
    DestroyReplaced();
}

void AdTypeApi::ShowGuarded(const std::string& surfaceName, OnFinalize onFinalize) {
    if (!IsAvailable()) return onFinalize(false, nullptr);
    // Stored before Show, so that an end told during that call finds it. Guards aren't tied to one
    // ad: the next dismissal or failure to show answers all that wait.
    m_guards.push_back(std::move(onFinalize));
    Show(surfaceName);
}
// False says here only that no ad was shown. The load has just been asked for, and its outcome
// comes through the events.
void AdTypeApi::ShowGuardedOrPrecache(const std::string& surfaceName, OnFinalize onFinalize) {
    if (IsAvailable()) return ShowGuarded(surfaceName, std::move(onFinalize));
    Precache();
    onFinalize(false, nullptr);
}

engine::Event<const AdEventArgs&>& AdTypeApi::EventOf(AdMoment moment) {
    switch (moment) {
    case AdMoment::Loaded:
        return OnLoaded;
    case AdMoment::Displayed:
        return OnDisplayed;
    case AdMoment::Clicked:
        return OnClicked;
    case AdMoment::Dismissed:
        return OnDismissed;
    case AdMoment::Skipped:
        return OnSkipped;
    case AdMoment::FailedToDisplay:
        return OnFailedToDisplay;
    case AdMoment::FailedToLoad:
        return OnFailedToLoad;
    default:
        return OnFailedMemoryThreshold;
    }
}

void AdTypeApi::Hear(AdMoment moment, const AdEventArgs& ad) {
    using enum AdMoment;
    ApiLog().Debug("{0} {1} (SurfaceName={2}, DidReceiveCredit={3}, ImpressionId={4})", Type, moment,
                   ad.SurfaceName, ad.DidReceiveCredit, ad.ImpressionId);
    // Displayed sets m_isOn, a FailedToLoad after it leaves that set, and Dismissed then ends the
    // ad. With nothing on, FailedToLoad is an end itself. Skipped is not an end; the ad stays on
    // until one of the others comes.
    const bool isOver = moment == Dismissed || moment == FailedToDisplay || moment == FailedMemoryThreshold ||
                        (moment == FailedToLoad && !m_isOn); // else the next one did
    m_isOn = !isOver && (m_isOn || moment == Displayed);
    if (isOver && !m_precached.empty()) { // who listens may already load the next one
        const std::string slot = m_precached.back();
        m_precached.pop_back();
        ApiLog().Debug("Destroying the {0} of '{1}' because end of lifecycle.", Type, slot);
        m_service.Engine.Destroy(Type, slot);
    }
    EventOf(moment)(ad);
    // A failed load doesn't answer the guards. They are taken out of the list first, so a callback
    // may call ShowGuarded again and its new guard waits for the next end. The pointer leads to
    // the caller's arguments and is good only during the call.
    if (moment == Dismissed || moment == FailedToDisplay || moment == FailedMemoryThreshold)
        for (const OnFinalize& finalize : std::exchange(m_guards, {})) finalize(moment == Dismissed, &ad);
}

std::string AdTypeApi::GetOfferImageUrl() const {
    const std::string slot = SlotInUse();
    return slot.empty() ? "" : m_service.Engine.GetOfferImageUrl(Type, slot);
}
engine::Promise<engine::SpritePtr> AdTypeApi::GetOfferImageSprite() const {
    const std::string url = GetOfferImageUrl();
    // A missing URL and a null picture both give a null sprite, so callers have one case to check.
    if (url.empty()) return engine::Promise<engine::SpritePtr>::Resolved(nullptr);
    return ImageDownloader::Instance().GetImage(url).Then(
        [](const engine::TexturePtr& picture) { return picture ? engine::Sprite::From(picture) : nullptr; });
}

// --- What only one type can do ---

void AdTypeApiBannerAd::Show() {
    // The ad is made first, so that SetPosition has something to place before it is shown.
    if (const std::string slot = SlotInUse(); !slot.empty()) m_service.Engine.Create(Type, slot);
    const engine::Value usual =
        Context::GetInstance().GetData(AdsContext::Name, AdsContext::KeyConfigDefaultBannerPosition);
    // The position chosen earlier wins, then the context's, then TopCenter. SetPosition remembers
    // what it is given, so after the first placing a change in the context no longer moves the
    // banner.
    SetPosition(m_position.value_or(BannerPosition(usual.AsOr(std::int32_t(BannerPosition::TopCenter)))));
    AdTypeApi::Show();
}
void AdTypeApiBannerAd::SetPosition(BannerPosition position) {
    const std::string slot = SlotInUse();
    if (slot.empty()) return;
    m_position = position;
    m_service.Engine.PlaceBanner(slot, BannerRectangle::At(position, true));
}
void AdTypeApiBannerAd::Hide() {
    DestroyReplaced();
    const std::string slot = SlotInUse();
    if (!slot.empty()) m_service.Engine.HideBanner(slot);
}

void AdTypeApiRewardedAd::Notify(int flags, const std::string& surfaceName) {
    const std::string slot = SlotInUse();
    if (slot.empty()) return;
    constexpr std::pair<int, const char*> k_names[]{{DidPrompt, "didPrompt"},
                                                    {DidPromptAccept, "didPromptAccept"},
                                                    {DidSurface, "didSurface"},
                                                    {DidSurfaceClick, "didSurfaceClick"},
                                                    {DidNotOfferAd, "didNotOfferAd"}};
    // Flags may be combined: 5 is DidPrompt and DidSurface, sent as two notices in the table's
    // order.
    for (const auto& [flag, name] : k_names)
        if (flags & flag) {
            ApiLog().Debug("Notifying Rewarded Ad of '{0}' AdSlot with Flag={1}, SurfaceName={2}.", slot,
                           name, surfaceName);
            m_service.Engine.Notify(slot, name, surfaceName);
        }
}

void CustomContentApi::Load() {
    // Goes straight to the engine, so the slot isn't noted in m_precached as Precache would do.
    if (const std::string slot = SlotInUse(); !slot.empty()) m_service.Engine.Precache(Type, slot);
}
void CustomContentApi::Destroy() {
    if (const std::string slot = SlotInUse(); !slot.empty()) m_service.Engine.Destroy(Type, slot);
}

} // namespace game
