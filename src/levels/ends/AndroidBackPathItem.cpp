#include "levels/ends/AndroidBackPathItem.h"

#include "config/switches/DebugSwitches.h"
#include "data/Globals.h"
#include "levels/data/LevelData.h"
#include "levels/data/LevelDataManager.h"

#include <fmt/format.h>

#include <vector>

namespace game {

using BackPathType = AndroidBackPathItemTypeID;

static std::vector<AndroidBackPathItem> s_backPath;

static void AddToBackPath(const AndroidBackPathItem& item) {
    if (s_backPath.empty() || s_backPath.back() != item) s_backPath.push_back(item);
    AndroidBackPathItem::TryPrintDebugBackButtonStack();
}
void AndroidBackPathItem::AddWorldMap() {
    AddToBackPath({BackPathType::LoadWorldMap, ""});
}
void AndroidBackPathItem::AddLevel(const std::string& levelID) {
    AddToBackPath({BackPathType::LoadLevel, levelID});
}

void AndroidBackPathItem::LevelJustWonOrLost(const std::string& levelID) {
    if (!s_backPath.empty() && s_backPath.back().Type == BackPathType::LoadWorldMap) s_backPath.pop_back();
    std::erase(s_backPath, AndroidBackPathItem{BackPathType::LoadLevel, levelID});
}
void AndroidBackPathItem::ResetAndInitStack() {
    s_backPath.clear();
}

void AndroidBackPathItem::TryPrintDebugBackButtonStack() {
    if (DebugSwitches::PrintBackButtonStack)
        Globals::LogEngineMessage("BACK BUTTON STACK:\n" + GetAsString());
}
std::string AndroidBackPathItem::GetAsString() {
    std::string text;
    for (std::size_t i = 0; i < s_backPath.size(); ++i) {
        text += fmt::format("[{}] - {}", i, engine::EnumName(s_backPath[i].Type));
        if (const LevelData* level = LevelDataManager::Find(s_backPath[i].TargetLevelID))
            text += " " + (level->IsAHomeArea ? "--> ---HOME---" : level->LevelBanner());
        text += "    ";
    }
    return text;
}

} // namespace game
