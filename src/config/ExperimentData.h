#pragma once

#include "engine/json/JsonMapping.h"

#include <memory>
#include <vector>

namespace game {

class AnyExperimentData {
public:
    explicit AnyExperimentData(const char* experimentId);
    AnyExperimentData(const AnyExperimentData&) = delete;
    static const std::vector<AnyExperimentData*>& All();

    bool IsAssigned() const { return m_data != nullptr; } // the player takes part

    const char* const id;

    // For VGExperimentState. Read may run beside the game; it throws for what doesn't fit.
    virtual std::shared_ptr<const void> Read(const engine::Json& variables) const = 0;
    void Set(std::shared_ptr<const void> data) { m_data = std::move(data); }

protected:
    ~AnyExperimentData() = default;
    std::shared_ptr<const void> m_data;
};

// What an experiment sets in a feature. The feature declares it beside its record:
//
//   inline ExperimentData<BoutiqueExperimentData> k_boutiqueExperiment("hc_boutique");
//   ... if (k_boutiqueExperiment->active) ...
//
// Without the experiment it is the record as it is made. A first start brings the answers after the features
// have loaded, and they may change while the game runs: read it where it counts, or listen to
// VGExperimentState::DataRegenerated.
template <class T> class ExperimentData final : public AnyExperimentData {
public:
    using AnyExperimentData::AnyExperimentData;

    const T& operator*() const {
        static const T s_default{};
        return m_data ? *static_cast<const T*>(m_data.get()) : s_default;
    }
    const T* operator->() const { return &**this; }
    void Set(T data) { m_data = std::make_shared<T>(std::move(data)); }

    std::shared_ptr<const void> Read(const engine::Json& variables) const override {
        return std::make_shared<T>(engine::FromJson<T>(variables));
    }
    using AnyExperimentData::Set;
};

} // namespace game
