/*
 * Turns a text with marks into runs that share a look. A parser walks from front to back, taking
 * either a mark or a stretch of plain text off the head of what is left. Opening marks put the
 * look so far on a stack and change the current one; closing marks bring the saved look back. Text
 * and pictures get the look that is current when they are met. Strip reads the same runs, while
 * Escape alters the text so that names of marks no longer match.
 */
#include "engine/draw/text/RichText.h"

#include "engine/base/ColorText.h"

#include <algorithm>
#include <charconv>

namespace engine::RichText {
namespace {

// Reads the number at the front and ignores what follows, so "80%" gives 80. A text that doesn't
// start with a number gives nothing; a leading blank or plus sign is enough for that.
std::optional<float> ParseNumber(std::string_view text) {
    float value = 0;
    const auto [end, error] = std::from_chars(text.data(), text.data() + text.size(), value);
    return error == std::errc() ? std::optional(value) : std::nullopt;
}

std::string_view Unquoted(std::string_view text) {
    if (text.size() >= 2 && (text.front() == '"' || text.front() == '\'') && text.back() == text.front())
        return text.substr(1, text.size() - 2);
    return text;
}

class Parser {
public:
    explicit Parser(std::string_view text) : m_rest(text) {}

    Parsed Run() {
        while (!m_rest.empty()) {
            const bool mark = m_rest.front() == '<' ? ReadMark() : m_rest.front() == '[' && ReadOldMark();
            if (mark) continue;
            // A broken or unknown mark is text; go on with the next character.
            const std::size_t next = std::min(m_rest.find_first_of("<[", 1), m_rest.size());
            // The search for the next bracket started at 1, so at least one character is taken and
            // the loop comes to an end.
            AddText(m_rest.substr(0, next));
            m_rest.remove_prefix(next);
        }
        return std::move(m_result);
    }

private:
    struct Open {
        std::string name;
        Look before;
    };

    bool ReadMark() {
        const std::size_t end = m_rest.find('>');
        if (end == std::string_view::npos) return false;
        const std::string_view mark = m_rest.substr(1, end - 1);
        if (mark == "noparse") {
            m_rest.remove_prefix(end + 1);
            // Without an ending mark the rest of the text is taken as it stands; the bounds keep
            // both cuts inside it.
            const std::size_t close = std::min(m_rest.find("</noparse>"), m_rest.size());
            AddText(m_rest.substr(0, close));
            m_rest.remove_prefix(std::min(close + std::string_view("</noparse>").size(), m_rest.size()));
            return true;
        }
        if (!(mark.starts_with('/') ? Close(mark.substr(1)) : Begin(mark))) return false;
        m_rest.remove_prefix(end + 1);
        return true;
    }

    bool Begin(std::string_view mark) {
        // "color=#ff0000" splits into "color" and "#ff0000"; a mark such as "b" gets an empty
        // value.
        const std::size_t split = std::min(mark.find_first_of("= "), mark.size());
        const std::string name(mark.substr(0, split));
        const std::string_view value = Unquoted(mark.substr(std::min(split + 1, mark.size())));
        Look look = m_look;
        if (name == "br") {
            AddText("\n");
            return true;
        }
        if (name == "sprite") {
            const std::size_t at = mark.find("name=");
            const std::string_view sprite =
                at == std::string_view::npos ? value : Unquoted(mark.substr(at + 5));
            m_result.runs.push_back({.text = {}, .sprite = std::string(sprite), .look = m_look});
            return !sprite.empty();
        }
        if (mark.starts_with('#')) { // <#rrggbb>
            const auto color = ParseColor(mark);
            if (!color) return false;
            look.color = color;
            // Saved as "color", so that </color> and [-] end it too.
            Push("color", look);
            return true;
        }
        if (name == "b")
            look.bold = true;
        else if (name == "i")
            look.italic = true;
        else if (name == "u")
            look.underline = true;
        else if (name == "s")
            look.strike = true;
        else if (name == "color" || name == "mark") {
            const auto color = ParseColor(value);
            if (!color) return false;
            (name == "color" ? look.color : look.mark) = color;
        } else if (name == "size") {
            const auto size = ParseNumber(value);
            if (!size || *size <= 0) return false;
            // "80%" becomes 0.8. It replaces the factor around it rather than multiplying it: 50%
            // within 50% is still half.
            if (value.ends_with('%'))
                look.sizeFactor = *size / 100;
            else
                look.size = *size;
        } else if (name == "indent" || name == "margin") {
            const auto indent = ParseNumber(value);
            if (!indent) return false;
            look.indent = *indent;
        } else if (name == "link") {
            // Taken before the id is added, so the first link has index 0.
            look.link = int(m_result.links.size());
            m_result.links.emplace_back(value);
        } else
            return false;
        Push(name, look);
        return true;
    }

    // Ends the innermost open mark of that name and those opened inside it: in <b><i>x</b>y the y
    // is neither bold nor italic, and a later </i> finds nothing to end and stays text.
    bool Close(std::string_view name) {
        const auto open =
            std::find_if(m_open.rbegin(), m_open.rend(), [&](const Open& o) { return o.name == name; });
        if (open == m_open.rend()) return false;
        m_look = open->before;
        // The base of a reverse iterator lies one past its element; the step back includes the
        // mark itself in the erasure.
        m_open.erase(std::prev(open.base()), m_open.end());
        return true;
    }

    // Ending marks vanish here even when nothing is open, because the result of Close isn't looked
    // at. In ReadMark they would stay text.
    bool ReadOldMark() {
        const std::size_t end = m_rest.find(']');
        if (end == std::string_view::npos) return false;
        const std::string_view mark = m_rest.substr(1, end - 1);
        if (mark == "-")
            Close("color");
        else if (mark == "c" || mark == "/c") {
        } // "colours as written": they always are
        else if (mark == "b" || mark == "i" || mark == "u" || mark == "s")
            Begin(mark);
        else if (mark == "/b" || mark == "/i" || mark == "/u" || mark == "/s")
            Close(mark.substr(1));
        else if (const auto color = mark.size() == 6 || mark.size() == 8 ? ParseColor(mark) : std::nullopt) {
            Look look = m_look;
            look.color = color;
            Push("color", look);
        } else
            return false;
        m_rest.remove_prefix(end + 1);
        return true;
    }

    // The look from before the mark is saved, not the new one, so Close can simply put it back.
    void Push(std::string name, const Look& look) {
        m_open.push_back({std::move(name), m_look});
        m_look = look;
    }

    // Joins text to the run before it when the look is the same, so the pieces around a broken
    // mark don't split a run. A picture's run takes no text.
    void AddText(std::string_view text) {
        auto& runs = m_result.runs;
        if (!runs.empty() && runs.back().sprite.empty() && runs.back().look == m_look)
            runs.back().text += text;
        else if (!text.empty())
            runs.push_back({.text = std::string(text), .sprite = {}, .look = m_look});
    }

    std::string_view m_rest;
    Look m_look;
    std::vector<Open> m_open;
    Parsed m_result;
};

} // namespace

Parsed Parse(std::string_view text) {
    return Parser(text).Run();
}

// A picture leaves nothing behind, <br> a line break.
std::string Strip(std::string_view text) {
    std::string plain;
    for (const Run& run : Parse(text).runs) plain += run.text;
    return plain;
}

std::string Escape(std::string_view text) {
    std::string harmless;
    for (const char c : text) {
        harmless += c;
        if (c == '<' || c == '[') harmless += "\u2060"; // takes no room and ends the mark's name
    }
    return harmless;
}

} // namespace engine::RichText
