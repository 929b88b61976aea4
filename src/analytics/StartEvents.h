#pragma once

namespace game::VGAnalyticsHelper {

void SendStartupLanguageEvent(); // why the game speaks the language that it does
// What the start found of the saves; the old files are those of versions without a database.
void SendInitEvent(bool hadDatabase, bool isStoreOpen, int oldFiles);
void TrySendDeviceInfoEvent(); // in the first start of an installation
void SendAndroidDeviceInfoEvent();
void SendAndroidPathEvent(); // where the game keeps its files

} // namespace game::VGAnalyticsHelper
