#include "game/VGServices.h"

#include "assets/IAssetBundleService.h"
#include "data/time/ITimerService.h"
#include "framework/services/ServiceLocator.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

template <class Interface> static Interface* Find() {
    ServiceLocator& services = ServiceLocator::Instance();
    return services.HasService<Interface>() ? &services.GetService<Interface>() : nullptr;
}

IAssetBundleService* VGServices::GetAssetBundleService() {
    return Find<IAssetBundleService>();
}
IPersistencyService* VGServices::GetDB() {
    return Find<IPersistencyService>();
}
ITimerService* VGServices::GetTimerService() {
    return Find<ITimerService>();
}

} // namespace game
