#pragma once

namespace game::VGAnalyticsHelper {

void SendStartupLanguageEvent(); // why the game speaks the language that it does
void TrySendDeviceInfoEvent();   // in the first start of an installation
void SendAndroidDeviceInfoEvent();
void SendAndroidPathEvent(); // where the game keeps its files

} // namespace game::VGAnalyticsHelper
