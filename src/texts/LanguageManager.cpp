/*
 * Links the language names that the player reads to the codes that Localization works with, and
 * tells listeners about a change. PlayerSelectedNewLanguage turns a name into its code and passes
 * it to Localization, which selects it and then calls Changed. Localization_ObjectHiderShower
 * listens there and switches its object on or off.
 */
#include "texts/LanguageManager.h"

#include "data/Globals.h"
#include "engine/object/Object.h"
#include "engine/object/Register.h"
#include "texts/Localization.h"

namespace game {

REGISTER_COMPONENT(Localization_ObjectHiderShower)

engine::News<>& LanguageManager::Changed() {
    static engine::News<> changed("the language has changed");
    return changed;
}

void Localization_ObjectHiderShower::SetUpOnCreate() {
    LanguageManager::Changed() += {this, &Localization_ObjectHiderShower::UpdateForNewLanguage};
    // Changed reports only later changes, so the present language is applied here.
    UpdateForNewLanguage();
}
void Localization_ObjectHiderShower::UpdateForNewLanguage() {
    const bool isEnglish = Localization::CurrentLanguageCode() == "en";
    Owner()->SetActive(isEnglish ? m_showInEnglish : m_showInNonEnglish);
}

const engine::OrderedMap<std::string, std::string>& LanguageManager::LocalizedLanguageNameToCode() {
    static const engine::OrderedMap<std::string, std::string> languages{
        {"English", "en"},  {"Español", "es"},  {"Deutsch", "de"},      {"Dutch", "nl"},
        {"Français", "fr"}, {"Italiano", "it"}, {"Português", "pt-BR"}, {"Русский", "ru"},
        {"Türkçe", "tr"},   {"中文", "zh-CN"},  {"繁體中文", "zh-TW"},  {"日本語", "ja"},
        {"한국어", "ko"}};
    return languages;
}

std::string LanguageManager::GetLanguageNameFromLanguageCode(const std::string& code) {
    for (const auto& [name, known] : LocalizedLanguageNameToCode())
        if (known == code) return name;
    return "";
}

std::string LanguageManager::GetCurrentLanguageName() {
    const std::string& code = Localization::CurrentLanguageCode();
    const std::string name = GetLanguageNameFromLanguageCode(code);
    // A language that has texts but no name in the table shows its code.
    return name.empty() ? code : name;
}

void LanguageManager::PlayerSelectedNewLanguage(std::string name) {
    // A name with a carriage return left in it would not be found in the map.
    std::erase(name, '\r');
    const std::string* code = LocalizedLanguageNameToCode().Find(name);
    // Choosing the current language again saves and retranslates nothing.
    if (!code || *code == Localization::CurrentLanguageCode()) return;
    Localization::SetCurrentLanguageCode(*code);
    Globals::LogEngineMessage("Language changed to: " + name + " (" + *code + ")");
}

} // namespace game
