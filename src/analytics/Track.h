#pragma once

#include <string>

namespace game {

// Whether the player allows notes on how he plays, and the older events of these.
class Track {
public:
    static bool IsAllowed(); // also known before his game is read
    static void Enable();
    static void Disable(); // what waits to be sent goes, too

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
    static void UnirateError(const std::string& errorType); // he would have rated
};

} // namespace game
