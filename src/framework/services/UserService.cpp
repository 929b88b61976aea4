#include "framework/services/UserService.h"

#include "engine/crypto/RandomBytes.h"
#include "framework/infra/CryptoExtensions.h"

namespace game {
namespace {

constexpr char kUserIdKey[] = "userService_UserId";
constexpr char kKnownDuplicate[] = "521214d453fe36d20ac094dec9916bbd"; // many devices got this one

std::string NewUserId() {
    return CryptoExtensions::ToMD5(engine::NewGuid());
}

} // namespace

void UserService::Start() {
    m_isFirstInstall = !m_persistency->HasKey(kUserIdKey);
    if (!m_isFirstInstall) m_userId = m_persistency->GetString(kUserIdKey);
    if (m_userId.empty() || m_userId == kKnownDuplicate) m_userId = NewUserId();
    m_persistency->SetString(kUserIdKey, m_userId, true);
}

std::string UserService::GetUserId() {
    if (m_userId.empty()) m_userId = NewUserId();
    return m_userId;
}

} // namespace game
