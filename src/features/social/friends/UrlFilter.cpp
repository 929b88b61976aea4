/*
 * Finds words with a dot followed by the beginning of a known top domain, and masks them in a
 * text. FilterUrls splits at spaces and asks IsUrlID about each word, so "see me.com now" becomes
 * "see *** now".
 */
#include "features/social/friends/UrlFilter.h"

#include "engine/base/Text.h"

#include <algorithm>

namespace game {

// The domains at the top of the web. One that begins like a shorter one needs no place here: "com" is "co".
static const std::vector<std::string>& TopDomains() {
    // The pieces join into one text before the split, so each but the last must end with a space.
    // An empty entry would match whatever follows a dot.
    static const std::vector<std::string> all = engine::Split(
        "ac ad ae af ag ai al am an ao aq ar as at au aw ax az ba bb bd be bf bg bh bi bj bm bn bo br bs "
        "bt bv bw by bz ca cc cd cf cg ch ci ck cl cm cn co cr cu cv cx cy cz de dj dk dm do dz ec ee eg "
        "er es et eu fi fj fk fm fo fr ga gb gd ge gf gg gh gi gl gm gn gp gq gr gs gt gu gw gy hk hm hn "
        "hr ht hu id ie il im in io iq ir is it je jm jo jp ke kg kh ki km kn kp kr kw ky kz la lb lc li "
        "lk lr ls lt lu lv ly ma mc md me mg mh mk ml mm mn mo mp mq mr ms mt mu mv mw mx my mz na nc ne "
        "nf ng ni nl no np nr nu nz om pa pe pf pg ph pk pl pm pn pr ps pt pw py qa re ro rs ru rw sa sb "
        "sc sd se sg sh si sj sk sl sm sn so sr st su sv sy sz tc td tf tg th tj tk tl tm tn to tp tr tt "
        "tv tw tz ua ug uk um us uy uz va vc ve vg vi vn vu wf ws ye yt yu za zm zw edu gov mil org tel "
        "xn--0zwm56d xn--11b5bs3a9aj6g xn--80akhbyknj4f xn--9t4b11yi5a xn--deba0ad xn--g6w251d "
        "xn--hgbk6aj7f53bba xn--hlcj6aya9esc7a xn--jxalpdlp xn--kgbechtv xn--zckzah",
        ' ');
    return all;
}

bool UrlFilter::IsUrlID(const std::string& id) {
    // The dots are tried in turn: in "a.b.com" no domain begins "b.com", but "co" begins "com".
    for (std::size_t dot = id.find('.'); dot != std::string::npos; dot = id.find('.', dot + 1)) {
        const std::string_view after = std::string_view(id).substr(dot + 1);
        const auto begins = [after](const std::string& domain) { return after.starts_with(domain); };
        if (std::any_of(TopDomains().begin(), TopDomains().end(), begins)) return true;
    }
    return false;
}

std::string UrlFilter::FilterUrls(const std::string& text) {
    std::string filtered;
    for (const std::string& word : engine::Split(text, ' ')) filtered += (IsUrlID(word) ? "***" : word) + " ";
    // Takes off the space added after the last word, and any that the text ended with. The cast
    // matters since isspace is undefined for most negative values, which bytes beyond ASCII can
    // have.
    while (!filtered.empty() && std::isspace(static_cast<unsigned char>(filtered.back())))
        filtered.pop_back();
    return filtered;
}

} // namespace game
