/*
 * Holds lines by owner and category, picks one at random and shows it over the object that says
 * it. The table fills the default owner, and AddShout can add lines for others. Shout looks up the
 * lines by the chain key of the object's definition and spaces them in time, with one clock for
 * all objects.
 */
#include "presentation/Shouts.h"

#include "board/objects/DrawnObject.h"
#include "board/objects/kinds/MatchObjectDefinition.h"
#include "data/ExcelTextDataObject.h"
#include "data/Globals.h"
#include "engine/anim/Tween.h"
#include "engine/base/Time.h"
#include "presentation/FloatingText.h"
#include "texts/Localization.h"
#include "ui/GuiManager.h"

#include <algorithm>
#include <map>

namespace game {

ENUM(Data_Shouts, int, Category, Loc_Key)

static std::map<std::string, std::map<ShoutCategoryID, std::vector<std::string>>> s_shoutsPerOwner;

// Adds to what is there, so a second call would enter each line twice. Rows without a category are
// passed over.
void Shouts::LoadShouts() {
    if (const auto* table = ExcelTextDataObject::Find<Data_Shouts>())
        for (const ExcelRowData& row : table->Rows)
            if (row.HasValue(Data_Shouts::Category))
                AddShout(row[Data_Shouts::Category].Enum<ShoutCategoryID>(),
                         row[Data_Shouts::Loc_Key].String(), k_DefaultOwner);
}

void Shouts::AddShout(ShoutCategoryID category, std::string term, const std::string& owner) {
    s_shoutsPerOwner[owner][category].push_back(std::move(term));
}

std::string Shouts::GetShout(ShoutCategoryID category, const std::string& owner) {
    // Asked with contains first, because the brackets would create an entry for an unknown owner,
    // who from then on would count as one with lines of its own.
    auto& shouts = s_shoutsPerOwner[s_shoutsPerOwner.contains(owner) ? owner : k_DefaultOwner];
    const std::string term = Globals::RandomElement(shouts[category]);
    if (!term.empty()) return '"' + Localization::Translate(term) + '"';
    GuiManager::ErrorMessage("No shout exists of category: " + engine::EnumName(category));
    return "";
}

static constexpr float k_lineSeconds = 3;

static void Say(const std::string& line, ShoutPrefabID look, const DrawnObject& object) {
    // Asked again here, as a delayed line may find its object inactive by now.
    if (object.Root()->IsActiveInScene()) // else it is at home
        FloatingText::Create(line, engine::EnumName(look), FloatingText::PlaceOver(object),
                             {.rise = 0.2f, .lifetime = k_lineSeconds, .follows = object.Root()});
}

// Lines move with who says them, so that two would run into each other: the second waits for the first. What
// a third has to say is old by then.
void Shouts::Shout(ShoutCategoryID category, ShoutPrefabID look, const DrawnObject& object) {
    static double s_quietFrom = 0;
    // With silence until 13, a call at 11 waits 2 seconds and moves the silence to 16; one at 12
    // would have to wait 4, more than a line lasts, and is dropped.
    const double now = engine::Time::Now(), wait = std::max(s_quietFrom - now, 0.);
    if (!object.Root()->IsActiveInScene() || wait > k_lineSeconds) return;
    const std::string line = GetShout(category, object.Definition->m_locKey_Chain);
    // Leaves before the clock is moved, so a missing line keeps nobody else waiting.
    if (line.empty()) return;
    s_quietFrom = now + wait + k_lineSeconds;
    if (wait == 0) return Say(line, look, object);
    engine::Tween::Delay(object.Owner(), float(wait), [line, look, &object] { Say(line, look, object); });
}

} // namespace game
