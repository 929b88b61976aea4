#pragma once

#include "engine/ui/widgets/Label.h"
#include "engine/ui/widgets/Picture.h"
#include "features/social/dens/VGNakamaGroupService.h"
#include "ui/lists/VGScrollView.h"

#include <map>
#include <optional>
#include <string>

namespace game {

class Portrait;

// What one member has won for the den.
struct DenScoreData : VGScrollViewElementData {
    std::optional<VGNakamaGroupApi::Member> member; // none: has left
    int rank = 0;                                   // from 1
    std::int64_t score = 0;
    bool Equals(const VGScrollViewElementData& other) const override;
};

// A row in the rankings of the chest and of events. A tap shows the member.
class DenScoreRow : public VGScrollViewElement {
    COMPONENT(DenScoreRow, VGScrollViewElement)
public:
    engine::Ref<engine::Picture> Medal;
    engine::Ref<engine::Label> Rank, MemberName, Score;
    engine::Ref<Portrait> Face;
    engine::Ref<engine::Object> You;
    FIELDS(DenScoreRow, Medal, Rank, MemberName, Score, Face, You)

    void OnTap();
    METHODS(DenScoreRow, OnTap)

    void Render() override;
};

// By who has won it. Members without points follow by their dragon power.
using DenScores = std::map<std::string, std::int64_t>;
void ShowDenScores(VGScrollView& list, const DenScores& scores);

} // namespace game
