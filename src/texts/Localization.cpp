/*
 * Loads the translation tables and looks up terms in the current language. The first call to
 * AllTexts builds the one Texts object, which reads the CSV files and then picks the saved
 * language, the device's or English. Lookups go through Texts::Find with a language index, where 0
 * means English. SetCurrentLanguageCode switches the index and saves the choice before it has
 * labels and listeners refresh, since they read the current language.
 */
#include "texts/Localization.h"

#include "data/ExcelTextDataObject.h"
#include "engine/base/DateTime.h"
#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/draw/text/Font.h"
#include "engine/store/Files.h"
#include "engine/store/Preferences.h"
#include "engine/ui/widgets/Label.h"
#include "platform/device/Device.h"
#include "texts/LanguageManager.h"
#include "texts/ReplacedTexts.h"

#include <algorithm>
#include <unordered_map>

using namespace engine;

namespace game {
namespace {

constexpr const char* k_english = "en";

// Position i in m_codes and in each term's list of texts stands for the same language. A list may
// be shorter than m_codes, as it grows only as far as its own file's columns need.
class Texts {
public:
    Texts() {
        for (const Files::Path& file : Files::List(Files::ContentFolder() / "texts", "", ".csv")) Read(file);
        const std::string chosen = Preferences::GetText(LanguageManager::k_preference);
        // Comes after reading, since Select knows only English and the codes found in the headers.
        if (!Select(chosen)) SelectSystemLanguage();
    }

    // The English text where the language has none; null for an unknown term.
    const std::string* Find(const std::string& term, std::size_t language) const {
        const auto found = m_texts.find(term);
        if (found == m_texts.end()) return nullptr;
        const std::vector<std::string>& texts = found->second;
        // With {"Yes", "", "Ja"}, language 1 is empty and language 5 lies past the end, so both
        // give "Yes".
        return language < texts.size() && !texts[language].empty() ? &texts[language] : &texts[0];
    }

    bool Replace(const std::string& term, const std::string& text) {
        const auto found = m_texts.find(term);
        if (found == m_texts.end()) return false;
        // A list from a table without this language can be too short; max keeps a longer one from
        // being cut.
        found->second.resize(std::max(found->second.size(), m_current + 1));
        found->second[m_current] = text;
        return true;
    }

    bool Select(const std::string& code) {
        const auto found = std::find(m_codes.begin(), m_codes.end(), code);
        if (found == m_codes.end()) return false;
        m_current = found - m_codes.begin();
        Font::PreferLanguage(code);
        return true;
    }

    const std::vector<std::string>& Codes() const { return m_codes; }
    std::size_t Current() const { return m_current; }

private:
    void Read(const Files::Path& path) {
        const std::string name = "texts/" + path.filename().string();
        ExcelTextDataObject table(path.stem().string(), name);
        table.ReadCsv(Files::Read(path));
        std::vector<std::size_t> languages;
        // Maps each column to its language's index, so files may have different languages or a
        // different order.
        for (int column = 1; column < table.NumColumns; ++column)
            languages.push_back(IndexOf(table.Headers[column]));
        for (const ExcelRowData& row : table.Rows) {
            const auto [entry, isNew] = m_texts.try_emplace(row[0].String());
            // The first text of a term stays; a duplicate row is reported and dropped.
            if (!isNew)
                row[0].Report("stands in an earlier row or file already");
            else
                for (std::size_t i = 0; i < languages.size(); ++i) {
                    if (entry->second.size() <= languages[i]) entry->second.resize(languages[i] + 1);
                    entry->second[languages[i]] = row[int(i) + 1].String();
                }
        }
    }

    std::size_t IndexOf(const std::string& code) {
        const auto found = std::find(m_codes.begin(), m_codes.end(), code);
        if (found != m_codes.end()) return found - m_codes.begin();
        m_codes.push_back(code);
        return m_codes.size() - 1;
    }

    void SelectSystemLanguage() {
        std::string system = platform::Device::Locale(); // "pt_BR"
        std::replace(system.begin(), system.end(), '_', '-');
        // With "de" but no "de-AT" in the tables, "de_AT" first fails as "de-AT" and then matches
        // "de". If both fail, m_current stays 0, which is English.
        if (!Select(system)) Select(system.substr(0, system.find('-')));
    }

    // English is entered before any file is read and so has index 0 whatever the column order.
    std::vector<std::string> m_codes{k_english};
    std::unordered_map<std::string, std::vector<std::string>> m_texts;
    std::size_t m_current = 0;
};

Texts& AllTexts() {
    static Texts texts;
    return texts;
}

} // namespace

std::string Localization::Translate(const std::string& term) {
    const std::string* text = AllTexts().Find(term, AllTexts().Current());
    return text ? *text : term;
}

bool Localization::Exists(const std::string& term) {
    return AllTexts().Find(term, 0) != nullptr;
}
bool ReplaceText(const std::string& term, const std::string& text) {
    return AllTexts().Replace(term, text);
}
std::string Localization::Number(std::int64_t number) {
    // The number 1234567 becomes "1,234,567" first; where the language's separator is ".", the
    // result is "1.234.567".
    return engine::ReplaceAll(engine::FormatNumber(number, "n0"), ",", Translate("Format/Thousands"));
}
std::string Localization::Date(const engine::DateTime& date) {
    return date.Format(Translate("Format/Date"));
}

std::string Localization::GetEnglish(const std::string& term) {
    if (term.empty()) {
        Log::Error("Localization: an empty key has no English text");
        return "";
    }
    if (const std::string* text = AllTexts().Find(term, 0)) return *text;
    Log::Error("Localization KEY NOT FOUND: " + term);
    return "KEY NOT FOUND";
}

const std::vector<std::string>& Localization::LanguageCodes() {
    return AllTexts().Codes();
}
const std::string& Localization::CurrentLanguageCode() {
    return AllTexts().Codes()[AllTexts().Current()];
}

void Localization::SetCurrentLanguageCode(const std::string& code) {
    if (!AllTexts().Select(code)) return;
    Preferences::SetText(LanguageManager::k_preference, code);
    Preferences::Save();
    engine::Label::TranslateAll();
    LanguageManager::Changed()();
}

// The comma expression installs the translator during static initialization and yields true for
// the variable.
[[maybe_unused]] static const bool s_translatesLabels =
    (engine::Label::SetTranslator([](const std::string& term) { return Localization::Translate(term); }),
     true);

} // namespace game
