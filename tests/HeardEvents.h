/*
 * Takes the place of the analytics service while one object of it lives: the constructor registers
 * a service that stores what it is sent, With() turns the stored events into one text to compare,
 * and the destructor destroys the whole service locator.
 */
#pragma once

#include "analytics/IAnalyticsService.h"
#include "framework/services/ServiceLocator.h"

#include <memory>
#include <string>
#include <vector>

// The analytics events that a test's game sends.
class HeardEvents {
public:
    HeardEvents() {
        game::ServiceLocator::Instance().LoadServices(
            game::ServiceMap().Add<game::IAnalyticsService>(m_service));
    }
    ~HeardEvents() { game::ServiceLocator::Instance().Destroy(); }

    // Their names in order, each with the field if it has one: "chest:sell merge ".
    std::string With(const std::string& field) const {
        std::string text;
        for (const auto& [name, parameters] : m_service->events) {
            const auto* value = parameters.Find(field);
            // A field that is there but has no value still leaves its colon, "merge: ", which
            // tells it from a missing field, "merge ".
            text += name + (value ? ":" + value->value_or("") : "") + " ";
        }
        return text;
    }

private:
    struct Service : game::AbstractService, game::IAnalyticsService {
        std::vector<std::pair<std::string, game::AnalyticsParameters>> events;
        void TrackEvent(const std::string& name, const game::AnalyticsParameters& parameters) override {
            events.emplace_back(name, parameters);
        }
    };
    std::shared_ptr<Service> m_service = std::make_shared<Service>();
};
