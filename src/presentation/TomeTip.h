#pragma once

#include "presentation/BouncingArrow.h"
#include "ui/popups/ModalDialogDefinition.h"

#include <functional>
#include <memory>
#include <string>
#include <vector>

namespace game {

class Component_TomeTipObj;

// One page of a tip.
struct TomeTipStep {
    // Board objects; "" is none. "Zazo:Laughs": the speaker laughs.
    std::string SpeakerPrefab, FocalObjectPrefab;
    HelpArrowTypeID ArrowID = HelpArrowTypeID::NONE;
    std::string m_locKey_header, m_locKey_body; // terms; "" is none

    std::string Speaker() const { return SpeakerPrefab.substr(0, SpeakerPrefab.find(':')); }
    std::string SpeakerMovement() const {
        return SpeakerPrefab.substr(std::min(Speaker().size() + 1, SpeakerPrefab.size()));
    }
};

// A dialog of the tutorial, of one page or more. The player turns them; after the last one it is completed.
class TomeTip : public std::enable_shared_from_this<TomeTip> {
public:
    explicit TomeTip(std::string id) : ID(std::move(id)) {}

    const std::string ID;
    std::string ShowInWorldMapAfterLevel; // a level's id
    std::string LayoutPrefab, CinematicsID;
    bool AutoWin = false;      // completing it wins the level
    bool OnlyOnce = false;     // not shown again once it was completed
    bool LockInput = false;    // its object on the board takes all touches until it is completed
    bool DeleteOnDone = false; // its object then goes
    bool ForceEvenIfTutorialIsOff = false;
    std::vector<TomeTipStep> Steps;
    std::function<double()> SecondsLeft; // until what it announces: stands at {0} in its texts, and ticks

    // From the first page on. False when it may not be shown now, and nobody keeps it for later. A player who
    // asks for it by its object sees it although tutorials are off.
    bool Show(Component_TomeTipObj* initiator = nullptr);
    void OpenFirstPage();

    const TomeTipStep& CurrentStep() const { return Steps[m_page]; }
    int PageNumber() const { return m_page + 1; }
    int NumPages() const { return int(Steps.size()); }
    bool OnLastPage() const { return PageNumber() == NumPages(); }
    std::string Header() const; // a page without one leaves that of the page shown before
    std::string Text() const;

    void Advance(); // from the last page: the tip is completed
    void GoBackOnePage();
    bool DialogComplete() const { return m_isComplete; } // in this showing
    void TomeTipFinishedShowing();                       // its dialog is gone after the last page
    void ClosedEarly();                                  // before it; that counts, too

    bool IsFresh() const; // not completed yet, and the player wants to see it

private:
    void TurnTo(int page);
    void Complete();
    void SendEvent() const;

    int m_page = 0;
    std::string m_locKeyHeader;
    bool m_isComplete = false;
    engine::Ref<Component_TomeTipObj> m_initiator;
};

class TomeTipDefinition : public ModalDialogDefinition {
public:
    explicit TomeTipDefinition(std::shared_ptr<TomeTip> tip);

    const std::shared_ptr<TomeTip> Data;
};

} // namespace game
