/*
 * Answers the queries for public address, location and server time through two REST adapters,
 * which Awake creates before the first query.
 */
#pragma once

#include "framework/services/AbstractService.h"
#include "net/IInstrumentsService.h"
#include "net/rest/RestAdapter.h"

#include <optional>

namespace game {

class InstrumentsService : public AbstractService, public IInstrumentsService {
public:
    void Awake() override;

    void GetPublicIp(std::function<void(const std::string&)> succeeded, OnError failed) override;
    void GetPublicIpAndLocation(
        std::function<void(const std::string&, const std::string&, const std::string&)> succeeded,
        OnError failed) override;
    void GetServerTimestamp(std::function<void(std::int64_t)> succeeded, OnError failed) override;

private:
    // Empty until Awake has run. The queries dereference them directly, so none may come earlier.
    std::optional<RestAdapter> m_location, m_time;
};

} // namespace game
