#pragma once

#include <string>

namespace game {

// The older analytics events. They are sent only while the player allows them.
class Track {
public:
    static void Enable();
    static void Disable();

    static void LevelLoadSuccessful(const std::string& levelId);
    static void ErrorLoadingLevel(const std::string& levelId);
    static void LevelWin_FirstTime(const std::string& levelId);

    static void PurchaseGems(int purchaseNumber, int gems); // for money; counts the player's purchases
    static void PurchasedStoreOrBuildItem(const std::string& item, int gems);
    static void SpendGems_UnlockChest(int gems);
    static void SpendGems_RefillChalices(int gems);
    static void SpendGems_SpeedUpSleep(int gems);
    static void SpendGems_SpeedUpBuild(int gems);

    // Answers to the question for a rating.
    static void PreRatingPopup_LoveIt();
    static void PreRatingPopup_Meh();
    static void RatingPopUp_Okay();
    static void RatingPopUp_RemindMe();
    static void RatingPopUp_Never();
};

} // namespace game
