#pragma once

namespace game::ContextInitializer {

// Configures the services, before the first of them starts. A later change of the remote settings changes
// nothing here.
void Initialize();

} // namespace game::ContextInitializer
