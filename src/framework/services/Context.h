#pragma once

#include "engine/base/Value.h"

#include <string>
#include <string_view>

namespace game {

// Named sets of configuration values, one store for the process. The game fills them before start-up;
// services read theirs. Reading what isn't there gives none.
class Context {
public:
    static Context& GetInstance();
    static void Destroy(); // the next use finds an empty store

    // With forceOverride an existing set is emptied. An empty name throws.
    void CreateContext(const std::string& contextKey, bool forceOverride = false);
    bool HasContext(const std::string& contextKey) const { return m_sets.Contains(contextKey); }

    engine::Value GetData(const std::string& contextKey, const std::string& dataKey) const;
    // False when there is no such set. An existing value is only replaced with updateIfExists.
    bool PutData(const std::string& contextKey, const std::string& dataKey, engine::Value value,
                 bool updateIfExists);
    void RemoveData(const std::string& contextKey, const std::string& dataKey);
    // Also true for a key that holds none.
    bool ContainsData(const std::string& contextKey, const std::string& dataKey) const;

private:
    engine::OrderedMap<std::string, engine::ValueMap> m_sets;
};

class ContextDataBuilder;

// Fills sets in one chain:
//
//   ContextBuilder::Create()
//       .BeginContext("ctx/common").PutData("appid", id).EndContext()
//       .BeginContext("ctx/abservice");
class ContextBuilder {
public:
    static ContextBuilder Create() { return {}; }
    // Keeps what an existing set holds.
    ContextDataBuilder BeginContext(const std::string& contextName) const;
};

class ContextDataBuilder {
public:
    explicit ContextDataBuilder(std::string contextName) : m_contextName(std::move(contextName)) {}

    // The first writer of a key wins, unless updateIfExists.
    ContextDataBuilder& PutData(const std::string& dataKey, engine::Value data, bool updateIfExists = false);
    ContextDataBuilder& RemoveData(const std::string& dataKey);
    ContextBuilder EndContext() const { return {}; }

private:
    std::string m_contextName;
};

// The sets and keys of the framework itself.
namespace CoreConsts::Context {
inline constexpr char Name[] = "ctx/common";
inline constexpr char KeyAppId[] = "appid";
inline constexpr char KeyVGApiSharedSecret[] = "shared_s";
inline constexpr char KeyForceDisable[] = "forcedisable"; // a bool in a service's own set: turns it off
} // namespace CoreConsts::Context

namespace CoreAppConsts::Context {
inline constexpr char Name[] = "ctx/coreapp";
inline constexpr char KeyVGAppId[] = "vgappid";
inline constexpr char KeyAppRunMode[] = "apprunmode";
} // namespace CoreAppConsts::Context

} // namespace game
