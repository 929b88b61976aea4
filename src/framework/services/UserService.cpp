#include "framework/services/UserService.h"

#include "engine/crypto/RandomBytes.h"
#include "framework/infra/CryptoExtensions.h"

namespace game {
namespace {

constexpr char k_userIdKey[] = "userService_UserId";
constexpr char k_knownDuplicate[] = "521214d453fe36d20ac094dec9916bbd"; // many devices got this one

} // namespace

std::string UserService::GenerateOmbreviaUserId() const {
    const std::string id = CryptoExtensions::ToMD5(engine::NewGuid());
    Log().Info("Generated Id for user: {0}", id);
    return id;
}

void UserService::Start() {
    m_isFirstInstall = !m_persistency->HasKey(k_userIdKey);
    if (!m_isFirstInstall) {
        m_userId = m_persistency->GetString(k_userIdKey);
        Log().Info("User found in data storage. Reading userId from database: {0}", m_userId);
    }
    if (m_userId.empty()) {
        m_userId = GenerateOmbreviaUserId();
        Log().Info("User cannot be found in data storage (firstInstall:{0}). Generated userId: {1}",
                   m_isFirstInstall, m_userId);
    } else if (m_userId == k_knownDuplicate) {
        m_userId = GenerateOmbreviaUserId();
        Log().Info("User id is in known duplicate user id's map, so regenerating [oldUserId:{0}], "
                   "[newUserId: {1}]",
                   k_knownDuplicate, m_userId);
    }
    m_persistency->SetString(k_userIdKey, m_userId, true);
}

std::string UserService::GetUserId() {
    if (m_userId.empty()) m_userId = GenerateOmbreviaUserId();
    return m_userId;
}

} // namespace game
