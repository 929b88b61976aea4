#pragma once

#include "engine/base/Enum.h"

#include <string>

namespace game {

// What friends give each other: one object.
struct VGGiftVO {
    std::string rewardId; // its kind
    float chance;         // a weight
};

struct VGGiftModel {
    std::string PlayerId;       // to whom, or the name of whom it is from
    std::string GiftId;         // the object's kind
    std::string GiftRequestKey; // the notification that brought it; "" for one to send
};

// How sending one ended.
ENUM(GiftErrorCode, int, Success = 0, ServerError = -1, RecipientInboxFull = -2, RecipientLimitReached = -3,
     RecipientAlreadySent = -4)

namespace VGGiftManager {

const VGGiftVO& GetRandomGift();

} // namespace VGGiftManager
} // namespace game
