#pragma once

#include "engine/object/Routine.h"
#include "features/crm/HCCRMOffer.h"

#include <optional>
#include <string>
#include <vector>

namespace game {

// What happened to an offer before.
struct HistoricOffer {
    int showCounter = 0; // how often it has ended
    int purchaseCounter = 0;
    engine::DateTime expireDate; // UTC
    FIELDS(HistoricOffer, showCounter, purchaseCounter, expireDate)
};

// The lives of the offers that the server makes to this player: shown once, then behind their button until
// they are bought or over. Kept in the key-value store.
class CRMOfferManagementService {
public:
    static CRMOfferManagementService& Instance();

    // Declined when it was made or bought before, or can't be given.
    void MakeNewOffer(HCCRMOffer offer);
    // The next one that this player hasn't seen, if the moment is good.
    bool ShowOffer();
    void ShowPopup(const HCCRMOffer& offer, bool isFirstTime);
    void OnArrived(); // the player is where the buttons of offers are

    std::vector<HCCRMOffer> GetOffers() const; // those that were shown and still run
    int GetOffersCount() const { return int(m_active.size()); }
    const HCCRMOffer* GetOfferWithID(const std::string& id) const; // or null
    int GetShowCount(const std::string& id) const;                 // counts the running time, too

    // Ends it, unless it can be bought once more.
    void ExpireOffer(const std::string& id);
    // One that comes only once comes again: the player wanted it, and the store sold him nothing.
    void OnOfferNotPurchased(const std::string& id);
    // Marks one purchase more, once; false when that was counted already. Call it with what is saved.
    bool ClaimPurchase(const HCCRMOffer& offer) const;
    void OnOfferPurchased(const std::string& id);

    // What is being bought in the store. It is kept, also when that failed: a payment may come days later.
    void SetPendingPurchaseOffer(const HCCRMOffer& offer);
    // The one that a payment is for; where it doesn't say, the last one that was tried with this pack.
    std::optional<HCCRMOffer> GetPendingPurchaseOffer(const std::string& bundleId,
                                                      const std::string& offerId = "") const;

private:
    using History = engine::OrderedMap<std::string, HistoricOffer>;

    void LoadOffers();
    bool IsWanted(const HCCRMOffer& offer) const;
    HCCRMOffer* Find(const std::string& id);
    void Keep(const HCCRMOffer& offer);
    void Show(HCCRMOffer& offer);
    void CountForgottenPurchases();
    void EndWhatIsOver();
    void EndWhatWasSeenOnce();
    void TellWhatIsSeen() const;
    engine::Routine Watch();
    void Save() const;

    std::vector<HCCRMOffer> m_active; // also those that wait to be shown
    History m_history;
    engine::OrderedMap<std::string, std::string> m_seenGroups; // experiment to Unix seconds
    std::vector<std::string> m_purchased;
    bool m_isLoaded = false;
};

} // namespace game
