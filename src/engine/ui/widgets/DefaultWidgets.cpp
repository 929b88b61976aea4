/*
 * Gives a component the widgets that its template leaves out. At start-up Complete is handed to
 * Template as the completer; for one component it walks the reflected fields and methods and
 * leaves the work to a short-lived Completion. That looks below the component's owner for a child
 * whose name has the same stem, and otherwise makes a widget from a template and puts it in the
 * frame. Order matters: button fields come first, then methods, then the other fields, since each
 * step looks for what the earlier ones made.
 */
#include "engine/ui/widgets/DefaultWidgets.h"

#include "engine/base/Text.h"
#include "engine/object/ComponentType.h"
#include "engine/object/Template.h"
#include "engine/ui/RectTransform.h"
#include "engine/ui/widgets/Button.h"
#include "engine/ui/widgets/Label.h"

namespace engine {
namespace {

// A column with eight children counts as full: the ninth widget begins the next one.
constexpr std::size_t k_rowsInColumn = 8;

// A field's or method's name without what only says that it is one: "m_confirmButton" and
// "BT_ConfirmButtonPressed" are both "Confirm".
std::string Stem(std::string_view name) {
    // The first match is cut, so "OnClick" must stand before "On": otherwise "OnClickClose" would
    // lose just "On" and stay "ClickClose".
    constexpr std::string_view prefixes[]{"m_", "_", "BT_", "OnClick_", "OnClick", "Event_", "On"};
    constexpr std::string_view suffixes[]{"Pressed", "Clicked", "Click", "Tapped",
                                          "Tap",     "Button",  "Text",  "Label"};
    const auto cut = [&](std::string_view part, bool atFront) {
        // A part that is the whole name stays, so "Button" remains "Button" and a name that had
        // letters never becomes empty.
        if (name.size() <= part.size() || !(atFront ? name.starts_with(part) : name.ends_with(part)))
            return false;
        atFront ? name.remove_prefix(part.size()) : name.remove_suffix(part.size());
        return true;
    };
    // Goes on until nothing more comes off, since parts can be stacked: "ConfirmButtonPressed"
    // loses "Pressed" in one round and "Button" in the next.
    while (std::ranges::any_of(prefixes, [&](std::string_view part) { return cut(part, true); })) {
    }
    while (std::ranges::any_of(suffixes, [&](std::string_view part) { return cut(part, false); })) {
    }
    std::string stem(name);
    // Fields tend to begin small and methods large; with a capital both give the same stem, which
    // ButtonTemplate compares exactly.
    if (stem[0] >= 'a' && stem[0] <= 'z') stem[0] = char(stem[0] - 'a' + 'A');
    return stem;
}

// "AddDragon" becomes "Add dragon".
std::string Words(const std::string& stem) {
    std::string words;
    for (const char letter : stem) {
        const bool begins = letter >= 'A' && letter <= 'Z';
        // The very first letter keeps its capital, as there is no word before it. Every later
        // capital begins a word, so "HPBar" becomes "H p bar".
        if (begins && !words.empty())
            words += {' ', char(letter - 'A' + 'a')};
        else
            words += letter == '_' ? ' ' : letter;
    }
    return words;
}

// Looks at the full name, before Stem takes away the very parts that are asked for here.
bool NamesButton(std::string_view method) {
    return method.starts_with("BT_") || method.starts_with("OnClick") || method.ends_with("Pressed") ||
           method.ends_with("Clicked") || method.ends_with("Tapped");
}

// Green does the main thing, blue is the other choice, red warns.
std::string ButtonTemplate(const std::string& stem) {
    // The whole stem has to match: "BT_Cancel" gives "Cancel" and a blue button, while
    // "BT_CancelTrade" gets the usual one.
    constexpr std::string_view otherChoices[]{"Cancel", "Later", "Decline", "No", "Skip", "Info", "Back"};
    if (stem == "Red") return "widgets/ButtonRed";
    return std::ranges::find(otherChoices, stem) != std::end(otherChoices) ? "widgets/ButtonBlue"
                                                                           : "widgets/Button";
}

// Works for one component and is gone when Complete returns, so nothing that outlives the call may
// refer to it.
class Completion {
public:
    explicit Completion(Component& component) : m_component(component), m_top(*component.Owner()) {}

    // A child that is already there wins over a new widget. Without a template for the type the
    // field simply stays empty.
    void FillField(const std::string& name, const ComponentType::Field& field) {
        const ComponentType& type = field.refersTo();
        const std::string widget = "widgets/" + type.name;
        Object* found = FindNamed(m_top, Stem(name), type);
        if (!found && Template::Exists(widget)) found = Make(widget, name, type);
        if (found) field.pointTo(m_component, found);
    }

    // Finds the button of a field with the same stem, so "m_confirmButton" and
    // "BT_ConfirmButtonPressed" share one.
    void BindMethod(const std::string& name, const ComponentType::Method& method) {
        Object* object = FindNamed(m_top, Stem(name), Button::StaticType());
        if (!object) object = Make(ButtonTemplate(Stem(name)), name, Button::StaticType());
        auto* button = object ? object->Get<Button>() : nullptr;
        // A button that somebody listens to already is left alone; of two methods with one stem,
        // the first gets it. The handler keeps the addresses of the component and of the method's
        // entry in its type, not of this object.
        if (button && button->clicked.IsEmpty())
            button->clicked += [component = &m_component, call = &method] { (*call)(*component, Value()); };
    }

private:
    // A button's text goes by the button's name.
    static Object* FindNamed(Object& from, const std::string& stem, const ComponentType& type) {
        const auto has = [](const Object& object, const ComponentType& wanted) {
            return std::ranges::any_of(object.Components(),
                                       [&](const auto& c) { return c->GetType().IsA(wanted); });
        };
        // Depth first, a child before what is below it. A child with the right name but the wrong
        // type doesn't end the search: it goes on inside that child.
        for (const auto& child : from.Children()) {
            if (EqualsIgnoringCase(Stem(child->Name()), stem)) {
                if (has(*child, type)) return child.Get();
                // "m_confirmText" has the stem "Confirm" like its button, so a Label that is
                // wanted there is the one inside the button.
                auto* text = &type == &Label::StaticType() && has(*child, Button::StaticType())
                                 ? child->GetInChildren<Label>(true)
                                 : nullptr;
                if (text) return text->Owner();
            }
            if (Object* found = FindNamed(*child, stem, type)) return found;
        }
        return nullptr;
    }

    // Never gives null: without the template a bare object serves. Its name lets the next call
    // find it, so that one component's widgets share a frame.
    Object& Frame() {
        if (Object* frame = m_top.Find("Frame")) return *frame;
        const auto* framed = dynamic_cast<FramedView*>(&m_component);
        Object* frame = Template::Create(framed ? framed->FrameTemplate() : "widgets/Column", &m_top);
        if (!frame) frame = Object::Create("Frame", &m_top);
        frame->SetName("Frame");
        return *frame;
    }

    Object* Make(const std::string& widget, const std::string& name, const ComponentType& type) {
        const std::string stem = ToLower(Stem(name));
        const bool isButton = type.IsA(Button::StaticType());
        Object& frame = Frame();
        // The frame brings these two itself; they only show when somebody wants them.
        const bool isHeader = !isButton && (stem.ends_with("header") || stem.ends_with("title"));
        const bool isClose = isButton && stem.starts_with("close");
        // Renaming a place marks it as taken: a second header no longer finds "HeaderPlace" and
        // becomes a widget of its own in the body.
        if (Object* own = isHeader  ? frame.Find("HeaderPlace")
                          : isClose ? frame.Find("ClosePlace")
                                    : nullptr) {
            own->SetActive(true);
            own->SetName(isClose ? name : "Header");
            // Returns before the text is written below, so the closing button keeps what its
            // template shows.
            if (isClose) return own;
            if (auto* label = own->GetInChildren<Label>(true)) return label->Owner();
        }
        // A frame without these places, such as a plain column, takes the widget directly.
        Object* place = frame.Find(isButton ? "Buttons" : "Body");
        Object* made = Template::Create(widget, place ? &Column(*place, isButton) : &frame);
        if (!made) return nullptr;
        // Shown after the widget is made, so a failed template doesn't bring up an empty place.
        if (place) place->SetActive(true);
        // The full name is enough for later searches, as FindNamed compares stems.
        made->SetName(name);
        if (auto* button = made->Get<Button>()) {
            const auto* framed = dynamic_cast<FramedView*>(&m_component);
            const std::string words = Words(Stem(name));
            button->text = framed ? framed->TextOfButton(words) : words;
        }
        return made;
    }

    // Long lists go on in a further column, so that they fit the screen.
    static Object& Column(Object& body, bool isButton) {
        if (isButton) return body;
        Object* row = body.Find("Row");
        if (!row) row = Template::Create("widgets/Row", &body);
        if (!row) return body;
        const auto& columns = row->Children();
        // Looks at the last column alone; earlier ones were full when it was begun. If a template
        // for the row or column is missing, the widget goes straight into the body.
        if (!columns.empty() && columns.back()->Children().size() < k_rowsInColumn) return *columns.back();
        Object* column = Template::Create("widgets/Column", row);
        return column ? *column : body;
    }

    Component& m_component;
    Object& m_top;
};

void Complete(Component& component, const std::function<bool(const std::string&)>& isUsed) {
    const ComponentType& type = component.GetType();
    if (type.IsA(CanvasPart::StaticType())) return; // widgets know how to do without
    Completion completion(component);
    // A component without a frame gets nothing but its references to canvas parts; a framed view
    // also gets other kinds of references filled, and buttons for its methods.
    const bool isFramed = dynamic_cast<FramedView*>(&component);
    const auto fillFields = [&](bool buttons) {
        for (const auto& [name, field] : type.fields) {
            if (!field.refersTo) continue;
            const ComponentType& wanted = field.refersTo();
            // What the template has set or mentions by name is not touched.
            if ((isFramed || wanted.IsA(CanvasPart::StaticType())) &&
                wanted.IsA(Button::StaticType()) == buttons && field.isEmpty(component) && !isUsed(name))
                completion.FillField(name, field);
        }
    };
    fillFields(true); // so that handlers and texts find their buttons
    if (isFramed)
        for (const auto& [name, method] : type.methods)
            if (NamesButton(name) && !isUsed(name)) completion.BindMethod(name, method);
    fillFields(false);
}

// The comma lets a static initialiser make the call; the bool itself carries nothing.
[[maybe_unused]] const bool s_completesTemplates = (Template::SetCompleter(Complete), true);

} // namespace
} // namespace engine
