/*
 * Reports duplicate and missing keys of a registry; with the DEBUG switch off, a duplicate throws
 * and a missing key passes silently.
 */
#include "data/containers/UberDictionary.h"

#include "config/switches/DEBUG.h"
#include "ui/GuiManager.h"

namespace game {

void RegistryName::ReportDuplicate(const std::string& key) const {
    if (!DEBUG::CheckForMissingOrDupedKeys)
        throw engine::ArgumentError("An item with the same key has already been added. Key: " + key);
    // After this report Add goes on: it keeps the old entry and drops the new value.
    GuiManager::ErrorMessage("*** Trying to add Duplicate Key: " + key + "\n--> In dictionary: " + m_name +
                             "[" + m_location + "]");
}

void RegistryName::ReportMissing(const std::string& key) const {
    if (DEBUG::CheckForMissingOrDupedKeys)
        GuiManager::ErrorMessage("*** Key Not Found: " + key + "\n--> In dictionary: " + m_location +
                                 "::" + m_name + "[" + key + "]");
}

} // namespace game
