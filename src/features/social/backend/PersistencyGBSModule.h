#pragma once

#include "features/social/backend/GameBackendModule.h"

#include <optional>

namespace game {

// Texts that the game backend keeps for the player, each under a key.
class PersistencyGBSModule : public AbstractGameBackendServiceModule {
public:
    PersistencyGBSModule() : AbstractGameBackendServiceModule("Persistency") {}

    // Before the key, in the operations that take one: "levels" makes "levels_key". Without one of their own
    // they take the module's. The others use the key as it is.
    using OptionalNamespace = std::optional<std::string>;
    OptionalNamespace Namespace;

    void SetData(const std::string& dataKey, const std::string& dataValue, OnDone onSuccess, OnError onError);
    void SetData(const std::string& dataKey, const std::string& dataValue,
                 const OptionalNamespace& dataNamespace, OnDone onSuccess, OnError onError) {
        SetData(NamespacedKey(dataKey, dataNamespace), dataValue, std::move(onSuccess), std::move(onError));
    }
    // Both values are JSON objects: the new one's members join the stored one's, or take their places.
    void SetDataPartially(const std::string& dataKey, const std::string& dataValue, OnDone onSuccess,
                          OnError onError);
    void SetDataPartially(const std::string& dataKey, const std::string& dataValue,
                          const OptionalNamespace& dataNamespace, OnDone onSuccess, OnError onError) {
        SetDataPartially(NamespacedKey(dataKey, dataNamespace), dataValue, std::move(onSuccess),
                         std::move(onError));
    }
    void ClearData(const std::string& dataKey, OnDone onSuccess, OnError onError) {
        SetData(dataKey, "", std::move(onSuccess), std::move(onError));
    }
    void ClearData(const std::string& dataKey, const OptionalNamespace& dataNamespace, OnDone onSuccess,
                   OnError onError) {
        ClearData(NamespacedKey(dataKey, dataNamespace), std::move(onSuccess), std::move(onError));
    }

    using OnData = std::function<void(const std::string& dataKey, const std::optional<std::string>& value)>;
    using OnNamespacedData =
        std::function<void(const OptionalNamespace& dataNamespace, const std::string& dataKey,
                           const std::optional<std::string>& value)>;
    void GetData(const std::string& dataKey, OnData onSuccess, OnError onError); // none: nothing is stored
    void GetData(const std::string& dataKey, const OptionalNamespace& dataNamespace,
                 OnNamespacedData onSuccess, OnError onError);

    // Links the account to the player and hands over what is stored for it: "save_data" and "save_metadata",
    // or nothing when it has no save yet. A reply that can't be read is an error, never "no save".
    using AccountData = engine::OrderedMap<std::string, std::string>;
    using OnAccountData = std::function<void(const AccountData&)>;
    void SyncDataWithFacebookAuth(const std::string& accessToken, OnAccountData onSuccess, OnError onError);
    void SyncDataWithAppleAuth(const std::string& userId, OnAccountData onSuccess, OnError onError);

private:
    std::string NamespacedKey(const std::string& dataKey, const OptionalNamespace& dataNamespace) const;
    void Set(const char* event, const std::string& dataKey, const std::string& dataValue, OnDone onSuccess,
             OnError onError);
    void Sync(const char* event, const Attributes& proof, const std::string& failure, OnAccountData onSuccess,
              OnError onError);
};

} // namespace game
