#pragma once

#include "engine/object/Task.h"
#include "features/compliance/ComplianceDialog.h"
#include "features/compliance/IComplianceService.h"
#include "features/compliance/VellGamesComplianceAdapter.h"
#include "framework/services/AbstractService.h"
#include "framework/services/IUserService.h"
#include "net/IInstrumentsService.h"
#include "persistence/keyvalue/IPersistencyService.h"

#include <functional>
#include <optional>

namespace game {

// Asks the player what must be asked, before anything else of the game, and tells the legal service. What it
// didn't hear is told at the next start.
class ComplianceService : public AbstractService, public IComplianceService {
public:
    // Tests, and who opens a place directly, aren't asked. That counts as no answer: the next start asks.
    static inline bool AsksAtStart = true;

    using DeleteDataFromDevice = std::function<void()>;
    explicit ComplianceService(DeleteDataFromDevice onDelete)
        : m_onDeleteDataFromDevice(std::move(onDelete)) {}
    void Awake() override { m_legal.emplace(); }
    void Start() override;

    void ShowPrivacyPolicySettings() override;
    ConsentStatus GetGDPRConsentStatus() const override;
    ConsentStatus GetCCPAConsentStatus() const override;
    engine::Promise<bool> SetKvdAndSyncConsentIfNecessary(const std::string& kvd) override;

private:
    using Answer = ComplianceDialog::Answer;

    // "GDPR", "CCPA": whether this game doesn't ask for that consent.
    static bool SkipsConsent(const std::string& law);

    // The start: ComplianceService.cpp
    engine::Task<> AskAtStart();
    engine::Task<std::string> FetchNewLegalVersion();
    engine::Task<> LearnLegalTexts(); // before the player reads one
    engine::Task<> AskForTerms(std::string newVersion, bool isKnownPlayer);
    engine::Task<> AskForConsent();

    // What was answered, and who knows of it: ConsentSync.cpp
    void SetGDPRConsent(ConsentStatus status);
    void SetCCPAConsent(ConsentStatus status);
    void AcceptLegalVersion(const std::string& version);
    std::vector<std::string> AcceptedLegalVersions() const;
    engine::Task<> TellAllAnswers();
    engine::Task<bool> TellOnce(std::string flag, std::string path, engine::Json members);
    engine::Task<bool> TellGDPRConsent();
    engine::Task<bool> TellCCPAConsent();
    engine::Task<> TellAttributionPartner();
    engine::Task<> LearnLegalVersion();
    engine::Task<bool> TellWithKvd();
    engine::Promise<std::optional<bool>> IsCalifornian(); // nothing: nobody knows

    // What the player asks for later: PrivacySettings.cpp
    engine::Task<> OpenPrivacySettings();
    engine::Task<> ChangeGDPRConsent();
    engine::Task<> ChangeCCPAConsent();
    engine::Task<> CopyMyData();
    struct EmailAddress {
        std::string text; // "": he gave up, or the legal service didn't answer
        bool isProved = false;
    };
    engine::Task<EmailAddress> AskForEmail();
    engine::Task<bool> AskForCode(std::string email); // whether he has proved that it is his
    // Nothing: it couldn't be asked, which the player then knows.
    engine::Task<std::optional<bool>> CheckCode(std::string email, std::string code);
    engine::Task<> DeleteMyData();
    engine::Task<std::optional<engine::Json>> AskLegalService(std::string path, engine::Json members);

    ServiceDependency<IPersistencyService> m_persistency{this};
    ServiceDependency<IUserService> m_userService{this};
    ServiceDependency<IInstrumentsService> m_instruments{this};
    std::optional<VellGamesComplianceAdapter> m_legal;
    std::string m_languageOfTexts; // in which the legal service has told its texts
    DeleteDataFromDevice m_onDeleteDataFromDevice;
};

// Where the answers are stored.
namespace ComplianceKeys {
inline constexpr char k_terms[] = "data_policy_terms_of_services_status";
inline constexpr char k_termsTold[] = "terms_of_services_status_synced";
inline constexpr char k_gdpr[] = "data_policy_consent_status", k_gdprTold[] = "consent_status_synced";
inline constexpr char k_ccpa[] = "ccpa_status", k_ccpaTold[] = "ccpa_status_synced";
inline constexpr char k_attributionTold[] = "ccpa_status_adjust_synced";
inline constexpr char k_consentShownOnce[] = "data_policy_consent_showed_once";
inline constexpr char k_originalLocale[] = "data_policy_original_locale";
inline constexpr char k_lastLocale[] = "data_policy_last_locale";
inline constexpr char k_legalVersions[] = "accepted_legal_versions";
inline constexpr char k_knowsLegalVersion[] = "legal_version_synced_with_server_once";
inline constexpr char k_kvd[] = "compliance_kvd_value";
inline constexpr char k_adNetworks[] = "consent_last_read_ad_network_list";
} // namespace ComplianceKeys

// The analytics of all this: what was shown and answered.
void SendComplianceEvent(const std::string& type, const std::string& step,
                         const std::string& legalVersion = {});

} // namespace game
