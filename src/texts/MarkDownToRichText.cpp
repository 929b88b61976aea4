/*
 * Turns Markdown into rich text by parsing it with cmark and walking the tree. For each node the
 * loop appends the text of Begin on entering and that of End on leaving, so the children's text
 * lands between the two. A leaf, such as text or code, is only entered, so Begin writes all of it.
 */
#include "texts/MarkDownToRichText.h"

#include "engine/base/Text.h"

#include <cmark.h>

#include <memory>

namespace game {

static constexpr char k_paper[] = "\n<indent=60><mark=#cecece><color=#000000>",
                      k_paperEnd[] = "</color></mark></indent>\n\n";

// The items of a tight list follow each other without gaps.
static bool IsInTightList(cmark_node* paragraph) {
    // The path is paragraph, item, list. A paragraph at the top has no grandparent and gives null.
    cmark_node* list = cmark_node_parent(cmark_node_parent(paragraph));
    return list && cmark_node_get_type(list) == CMARK_NODE_LIST && cmark_node_get_list_tight(list);
}

static std::string HeadingSize(cmark_node* heading) {
    // Level 1 gives 150%, level 6 gives 100%.
    return std::to_string(160 - 10 * cmark_node_get_heading_level(heading)) + "%";
}

static std::string Begin(cmark_node* node) {
    const char* literal = cmark_node_get_literal(node);
    // Nodes that carry no text of their own return null, which std::string can't take.
    const std::string text = literal ? literal : "";
    switch (cmark_node_get_type(node)) {
    case CMARK_NODE_BLOCK_QUOTE:
        return k_paper;
    case CMARK_NODE_CODE_BLOCK:
    case CMARK_NODE_CODE:
        return k_paper + std::string(engine::Trim(text)) + k_paperEnd;
    case CMARK_NODE_PARAGRAPH:
        return IsInTightList(node) ? "" : "\n";
    case CMARK_NODE_ITEM:
        return "<indent=30>";
    case CMARK_NODE_HEADING:
        return "\n<size=" + HeadingSize(node) + ">";
    case CMARK_NODE_LIST:
    case CMARK_NODE_SOFTBREAK:
    case CMARK_NODE_LINEBREAK:
        return "\n";
    case CMARK_NODE_STRONG:
        return "<b>";
    case CMARK_NODE_LINK:
        return "<color=#1078FC><b><link=\"" + std::string(cmark_node_get_url(node)) + "\">";
    default:
        // Text passes through as it is; for emphasis and other nodes without a case here the
        // literal is empty, so only their children show.
        return text;
    }
}

static std::string End(cmark_node* node) {
    switch (cmark_node_get_type(node)) {
    case CMARK_NODE_BLOCK_QUOTE:
        return k_paperEnd;
    case CMARK_NODE_PARAGRAPH:
        return IsInTightList(node) ? "" : "\n";
    case CMARK_NODE_ITEM:
        return "</indent>\n";
    case CMARK_NODE_HEADING:
        return "</size>\n";
    case CMARK_NODE_LIST:
        return "\n";
    case CMARK_NODE_STRONG:
        return "</b>";
    case CMARK_NODE_LINK:
        return "</link></b></color>";
    default:
        return "";
    }
}

std::string MarkDownToRichText(const std::string& markdown) {
    // Owns the whole tree. It is declared before the iterator, so it is freed after it.
    const std::unique_ptr<cmark_node, void (*)(cmark_node*)> document(
        cmark_parse_document(markdown.data(), markdown.size(), CMARK_OPT_DEFAULT), cmark_node_free);
    const std::unique_ptr<cmark_iter, void (*)(cmark_iter*)> place(cmark_iter_new(document.get()),
                                                                   cmark_iter_free);
    std::string text;
    for (cmark_event_type event; (event = cmark_iter_next(place.get())) != CMARK_EVENT_DONE;) {
        cmark_node* node = cmark_iter_get_node(place.get());
        text += event == CMARK_EVENT_ENTER ? Begin(node) : End(node);
    }
    return std::string(engine::Trim(text));
}

} // namespace game
