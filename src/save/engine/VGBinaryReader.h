#pragma once

#include "engine/base/Math.h"
#include "save/engine/VGSyncObject.h"

#include <cstdint>
#include <cstring>
#include <string>
#include <string_view>

namespace game {

// Reads the values of an old save file, which may be damaged or come from another player: whatever doesn't
// fit throws SaveError. The bytes must outlive it.
class VGBinaryReader {
public:
    static constexpr bool k_isReading = true;

    explicit VGBinaryReader(std::string_view bytes) : m_bytes(bytes) {}

    void Transfer(bool& value);
    void Transfer(std::int32_t& value) { Copy(value); }
    void Transfer(std::int64_t& value) { Copy(value); }
    void Transfer(std::uint64_t& value) { Copy(value); }
    void Transfer(float& value) { Copy(value); }
    void Transfer(std::string& value); // its length in groups of seven bits, then UTF-8
    void Transfer(engine::Vec3& value);

    // Before so many entries of a list are read, each of that size in memory.
    void ExpectEntries(std::int32_t count, std::size_t size);
    bool IsAtEnd() const { return m_bytes.empty(); }

private:
    std::string_view Take(std::size_t size);
    template <class T> void Copy(T& value) { std::memcpy(&value, Take(sizeof value).data(), sizeof value); }

    std::string_view m_bytes;
    std::size_t m_memory = 0; // that the lists so far take
};

// Writes the same. The game has stopped writing such files; this shows what they are like.
class VGBinaryWriter {
public:
    static constexpr bool k_isReading = false;

    void Transfer(bool value) { m_bytes += static_cast<char>(value); }
    void Transfer(std::int32_t value) { Copy(value); }
    void Transfer(std::int64_t value) { Copy(value); }
    void Transfer(std::uint64_t value) { Copy(value); }
    void Transfer(float value) { Copy(value); }
    void Transfer(const std::string& value);
    void Transfer(const engine::Vec3& value);

    const std::string& Bytes() const { return m_bytes; }

private:
    template <class T> void Copy(T value) {
        m_bytes.append(reinterpret_cast<const char*>(&value), sizeof value);
    }

    std::string m_bytes;
};

} // namespace game
