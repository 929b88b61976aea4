#pragma once

#include "config/experiments/OvrinAXOAdapter.h"
#include "engine/base/Enum.h"
#include "engine/object/Task.h"

#include <string>
#include <vector>

namespace game {

// Whether this player sees offers: some don't, to compare with.
ENUM(OfferAssignmentState, int, Init = 0, Assigning, AssignmentFailed, CanSeeOffers, CannotSeeOffers)

struct OfferRequest {
    std::string experimentID;
    bool isGameWideAssignment = false; // asks for all offers whose experiment's name contains this one
    bool useOfferState = false;        // not before it is known that the player sees offers
    engine::Json attributes = engine::Json::object(); // beside what is told of every player
    FIELDS(OfferRequest, experimentID, isGameWideAssignment, useOfferState, attributes)
};

// Asks the server for offers to this player, one question at a time. What has no answer yet is kept, also for
// the next start.
class CRMRequestController {
public:
    static void OnArrivedInCamp();
    static void OnArrivedOnWorldMap(); // a level that was won for the first time may bring one
    static bool IsAsking();            // an answer is on its way

private:
    static void Add(OfferRequest request);
    static void RequestNext();
    static engine::Task<> AskWhetherToSeeOffers();
    static engine::Task<> Send(OfferRequest request);
    static void TryAgainLater(const std::string& experiment);
};

} // namespace game
