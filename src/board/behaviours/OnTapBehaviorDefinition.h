#pragma once

namespace game {

class DrawnObject;
class ExcelRowData;

// What tapping an object of a kind does.
class OnTapBehaviorDefinition {
public:
    explicit OnTapBehaviorDefinition(const ExcelRowData& row);

    int OnTapGemCost = 0;
    float OnTapRechargeEveryNSeconds = 0;
    float AutoTap_Seconds = 0;
    bool ShrinkOnTap = false;

    bool HasOnTapGemCost() const { return OnTapGemCost > 0; }
    bool RechargesTaps() const { return OnTapRechargeEveryNSeconds > 0; }
    bool Has_AutoTap() const { return AutoTap_Seconds > 0; }

    void ActivateTapBehavior(DrawnObject& object) const; // one tap; may use up the object
    void TryCollectTapPayment(DrawnObject& object) const;
};

} // namespace game
