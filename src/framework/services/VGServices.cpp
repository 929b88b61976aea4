#include "framework/services/VGServices.h"

#include "assets/IAssetBundleService.h"
#include "data/time/ITimerService.h"
#include "framework/services/GameStatsService.h"
#include "framework/services/ServiceLocator.h"
#include "persistence/keyvalue/IPersistencyService.h"

namespace game {

IAssetBundleService* VGServices::GetAssetBundleService() {
    return ServiceLocator::Instance().FindService<IAssetBundleService>();
}
IPersistencyService* VGServices::GetDB() {
    return ServiceLocator::Instance().FindService<IPersistencyService>();
}
IGameStatsService* VGServices::GetGameStatsService() {
    return ServiceLocator::Instance().FindService<IGameStatsService>();
}
ITimerService* VGServices::GetTimerService() {
    return ServiceLocator::Instance().FindService<ITimerService>();
}

} // namespace game
