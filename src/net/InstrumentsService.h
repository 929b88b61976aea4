#pragma once

#include "framework/services/AbstractService.h"
#include "net/IInstrumentsService.h"

namespace game {

class InstrumentsService : public AbstractService, public IInstrumentsService {};

} // namespace game
