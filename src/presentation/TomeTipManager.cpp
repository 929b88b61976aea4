/*
 * Builds the tutorial tips from a table, opens them by id and keeps the list of those that count
 * as completed. Both the tips and that list are static, so the whole game shares them. LoadTips
 * has to run before ShowDialog can find a tip from the table; the tip itself then decides whether
 * it may appear, and reports back through SaveCompletedState when it ends.
 */
#include "presentation/TomeTipManager.h"

#include "data/ExcelTextDataObject.h"
#include "engine/base/Log.h"
#include "presentation/TomeTip.h"
#include "save/records/SaveData_Tutorial.h"
#include "ui/GuiManager.h"
#include "ui/popups/PopupManager.h"

#include <algorithm>

namespace game {

ENUM(Data_Dialogs, int, Show_In_World_Map_After_Level, Dialog_ID, Once_Only_, Code_Triggered, Speaker_Prefab,
     Auto_Win_, Lock_Input_, Force_, Delete_on_Done_, Focal_Object_Prefab, Arrow_ID, Key___Header, Key___Body,
     Cinematics_ID, Layout_Prefab)

static std::shared_ptr<TomeTip> ReadTip(const ExcelRowData& row) {
    using Column = Data_Dialogs;
    auto tip = std::make_shared<TomeTip>(row[Column::Dialog_ID].String());
    tip->ShowInWorldMapAfterLevel = row[Column::Show_In_World_Map_After_Level].String();
    tip->LayoutPrefab = row[Column::Layout_Prefab].String();
    tip->CinematicsID = row[Column::Cinematics_ID].String();
    tip->AutoWin = row[Column::Auto_Win_].Bool();
    tip->OnlyOnce = row[Column::Once_Only_].Bool();
    tip->LockInput = row[Column::Lock_Input_].Bool();
    tip->DeleteOnDone = row[Column::Delete_on_Done_].Bool();
    tip->ForceEvenIfTutorialIsOff = row[Column::Force_].Bool();
    return tip;
}

static TomeTipStep ReadStep(const ExcelRowData& row) {
    using Column = Data_Dialogs;
    std::string body = row[Column::Key___Body].String();
    // LoadTips skips rows without a body, so a page with no text needs this word to get through;
    // from here on it has none.
    if (body == "CINEMATIC_ONLY") body.clear();
    // In the order in which TomeTipStep declares its members. Speaker and focal object are both
    // strings, so swapping them would still compile.
    return {row[Column::Speaker_Prefab].String(), row[Column::Focal_Object_Prefab].String(),
            row[Column::Arrow_ID].Enum<HelpArrowTypeID>(), row[Column::Key___Header].String(),
            std::move(body)};
}

void TomeTipManager::LoadTips() {
    const ExcelTextDataObject* table = ExcelTextDataObject::Find<Data_Dialogs>();
    if (!table) return GuiManager::ErrorMessage("Failed to load Tome Tips: resource not found=_Data_Dialogs");
    Tips.Clear();                 // a start that failed is tried again
    std::shared_ptr<TomeTip> tip; // a row without an id is its next page
    for (const ExcelRowData& row : table->Rows) {
        if (!row.HasValue(Data_Dialogs::Key___Body)) continue;
        if (row.HasValue(Data_Dialogs::Dialog_ID)) {
            tip = ReadTip(row);
            // The variable stays on the rejected tip, so its further pages go there and vanish
            // with it rather than being added to the tip that came first.
            if (Tips.ContainsKey(tip->ID))
                row[Data_Dialogs::Dialog_ID].Report("is there already, so this tip is left out");
            else
                Tips.Add(tip->ID, tip);
        }
        if (tip)
            tip->Steps.push_back(ReadStep(row));
        else
            row[Data_Dialogs::Dialog_ID].Report(
                "is empty, and there is no tip above whose page this could be");
    }
}

bool TomeTipManager::ShowDialog(const std::string& tipId) {
    if (const std::shared_ptr<TomeTip>* tip = Tips.Find(tipId)) return (*tip)->Show();
    // IsCompleted is then true for the unknown id, while EverShown stays false because it also
    // asks for the tip itself.
    if (Tips.Count() > 0) SaveCompletedState(tipId); // without their table nobody has seen any
    return false;
}

bool TomeTipManager::ShowPlaceholderTip() {
    const std::string id = engine::EnumName(GameTipTypeID::Custom_Tome_Tip_Placeholder);
    if (!Tips.ContainsKey(id)) {
        auto tip = std::make_shared<TomeTip>(id);
        tip->LayoutPrefab = "CustomTomeTipContainer_UGUI";
        tip->LockInput = tip->ForceEvenIfTutorialIsOff = true;
        tip->Steps = {{.SpeakerPrefab = "Dragon_DARE_Dialog", .m_locKey_body = "Shout/Hi53"}};
        Tips.Add(id, tip);
    }
    return ShowDialog(id);
}

void TomeTipManager::ShowDragonMissionsTomeTip(GameTipTypeID tip) {
    // Opens the dialog without TomeTip::Show, and so without its checks, its wait for a move, its
    // sound and its event. That is why the first page has to be opened here.
    const std::shared_ptr<TomeTip>* found = Tips.Find(engine::EnumName(tip));
    if (!found)
        return engine::Log::Error("Tried to show undefined Dragon Missions tome tip: " +
                                  engine::EnumName(tip));
    (*found)->OpenFirstPage();
    const auto definition = std::make_shared<TomeTipDefinition>(*found);
    definition->IsFullScreen = false;
    PopupManager::Show(definition, PopupAdditionMode::STACK);
}

bool TomeTipManager::AnyTutorialShowing() {
    // A tip that still waits for a move isn't in the queue and doesn't count.
    return PopupManager::IsInQueue<TomeTipDefinition>();
}

bool TomeTipManager::IsCompleted(const std::string& tipId) {
    return std::ranges::find(TipsShownBefore, tipId) != TipsShownBefore.end();
}
void TomeTipManager::SaveCompletedState(const std::string& tipId) {
    if (!IsCompleted(tipId)) TipsShownBefore.push_back(tipId);
}

void TomeTipManager::InitFromSaveData(const SaveData_Tutorial& saved) {
    // Replaces the whole list, so what was recorded before loading is lost.
    TipsShownBefore = saved.m_tipsShownBefore;
}
SaveData_Tutorial TomeTipManager::GetSaveDataObject() {
    return {TipsShownBefore};
}

} // namespace game
