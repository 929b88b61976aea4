/*
 * Remembers the last value per key and compares reads with it. SetValue records a write; GetValue
 * logs a read whose kind or content differs, then takes the result as the new remembered value.
 */
#include "persistence/keyvalue/DataStatsCollector.h"

namespace game {

void DataStatsCollector::SetValue(const std::string& key, const engine::Value& value) {
    m_logger.Debug(
        m_storage.Find(key) ? "Setting value for Key: {0}" : "Setting value for Key (FIRST TIME): {0}", key);
    // Replaces the whole entry, so a write may also change the kind.
    m_storage[key] = {value, DataTypeOf(value), true};
}

void DataStatsCollector::GetValue(const std::string& key, std::optional<DataType> requested,
                                  const engine::Value& result) {
    DataCollection* written = m_storage.Find(key);
    if (!written) return;
    // Another kind is reported alone, without comparing the values.
    if (requested && *requested != written->dataType)
        m_logger.Error(
            "Value Data Type is not matching with the database value for Key: {0} Requested DataType: {1}",
            key, *requested);
    else if (written->isWritten && written->value != result)
        m_logger.Error(
            "Value is not matching with the database value for Key: {0} ({1} characters, expected {2})", key,
            ValueLength(result), ValueLength(written->value));
    written->value = result;
    // A differing value is thus reported once per write, whereas the kind is checked at each read
    // and stays that of the last write.
    written->isWritten = false;
}

} // namespace game
