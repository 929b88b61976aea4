#pragma once

#include "engine/base/News.h"
#include "engine/base/OrderedMap.h"
#include "engine/object/Component.h"

#include <string>

namespace game {

// The languages by the names that the player reads.
class LanguageManager {
public:
    static constexpr const char* k_defaultLanguageShownInDropdown = "..."; // means nothing

    static constexpr const char* k_preference = "Language"; // under which the player's choice is kept

    static const engine::OrderedMap<std::string, std::string>& LocalizedLanguageNameToCode();
    static std::string GetLanguageNameFromLanguageCode(const std::string& code); // empty when unknown
    static std::string GetCurrentLanguageName();
    static void PlayerSelectedNewLanguage(std::string name); // an unknown one changes nothing

    static engine::News<>& Changed(); // for texts that don't translate themselves
};

// Shows its object only in some languages.
class Localization_ObjectHiderShower : public engine::Component {
    COMPONENT(Localization_ObjectHiderShower, engine::Component)
public:
    bool m_showInEnglish = false, m_showInNonEnglish = true;
    FIELDS(Localization_ObjectHiderShower, m_showInEnglish, m_showInNonEnglish)

    void SetUpOnCreate() override;

private:
    void UpdateForNewLanguage();
};

} // namespace game
