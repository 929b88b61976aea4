#pragma once

#include "framework/services/IService.h"

namespace game {

// Public address, location and server time.
class IInstrumentsService : public IService {};

} // namespace game
