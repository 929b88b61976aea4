#pragma once

#include "features/ads/service/AdSlots.h"

// What the ads need to know, in a configuration set of its own. It is filled before the service starts; what
// was written first holds.
namespace game::AdsContext {

inline constexpr char Name[] = "AdsContext";

// Texts without which there are no ads.
inline constexpr char KeyARVOAppId[] = "ARVOAppId";
inline constexpr char KeyAdmobAppIdentifier[] = "admobappidentifier";
inline constexpr char KeyApplovinSdkKey[] = "applovinsdkkey";

inline constexpr char KeyAdSlots[] = "adSlots", KeyTestAdSlots[] = "testAdSlots";
inline constexpr char KeyAdSlotPickBehavior[] = "adSlotsSelectBehaviors"; // std::int32_t
// The engine's switches, bool.
inline constexpr char KeyConfigBannerHiddenLoad[] = "configBannerHiddenLoad";
inline constexpr char KeyConfigAdapterBannerRotate[] = "configBannerAdaptiveRotate";
inline constexpr char KeyConfigContinueLoadingInterstitial[] = "configContinueLoadingInterstitial";
inline constexpr char KeyConfigDefaultMediator[] = "configDefaultMediator";             // "mopub" or "gam"
inline constexpr char KeyConfigDefaultBannerPosition[] = "configDefaultBannerPosition"; // std::int32_t

// The game's one slot, and the keys of this deployment.
void Fill();
// Adds to the list under the key. A name that stands there already is left out, whatever its type.
void AppendAdSlots(const char* key, const AdSlots& slots);
// Null when the list was never written.
const AdSlots* GetAdSlots(const char* key);
// For each network one slot with ads of its own, to look at them.
void AppendTestSlots();

} // namespace game::AdsContext
