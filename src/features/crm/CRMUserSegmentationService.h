#pragma once

#include "engine/object/Task.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/rest/RestAdapter.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <optional>

namespace game {

// To which groups the maker counts this player. Features ask by name:
//
//   if (segments.IsIn("RURUV_USER")) ...
class ICRMUserSegmentationService : public IService {
public:
    virtual void FetchUserSegments(Action succeeded, Action failed) = 0;
    virtual std::vector<std::string> GetUserSegments() const = 0; // none before the first good answer
    bool IsIn(const std::string& segment) const;
};

class CRMUserSegmentationService : public AbstractService, public ICRMUserSegmentationService {
public:
    void Awake() override;

    void FetchUserSegments(Action succeeded, Action failed) override;
    std::vector<std::string> GetUserSegments() const override { return m_segments; }

private:
    engine::Task<> Ask(Action succeeded, Action failed);

    ServiceDependency<IUserService> m_user{this};
    std::optional<RestAdapter> m_rest;
    std::vector<std::string> m_segments;
};

} // namespace game
