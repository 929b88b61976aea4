#pragma once

#include "save/engine/VGSyncObject.h"

#include <string>
#include <variant>
#include <vector>

namespace game {

struct SyncAction_ReplaceFile {
    std::string file;
    VGSyncObject document;
    bool mayBecomeEmpty = false; // also a file that is protected from that
};
struct SyncAction_ClearFile {
    std::string file;
};
using SyncAction = std::variant<SyncAction_ReplaceFile, SyncAction_ClearFile>;

// Changes of save files that belong together: all of them are stored, or none.
class VGSyncAction {
public:
    // Moves the documents, which an initializer list would copy.
    template <class... Steps>
        requires(std::constructible_from<SyncAction, Steps> && ...)
    VGSyncAction(Steps&&... steps) {
        (Add(std::forward<Steps>(steps)), ...);
    }
    void Add(SyncAction step) { m_payload.push_back(std::move(step)); }
    const std::vector<SyncAction>& Payload() const { return m_payload; }

private:
    std::vector<SyncAction> m_payload;
};

} // namespace game
