// Tells the tracker what is wrong, with a picture of the screen and the last lines of the log. Pages of the
// wiki beside it can be read and written.

#include "engine/base/Log.h"
#include "engine/draw/Screen.h"
#include "engine/draw/gpu/Surface.h"
#include "engine/object/Object.h"
#include "engine/ui/widgets/InputField.h"
#include "features/debug/DebugMainPanel.h"
#include "features/debug/DebugPanelBase.h"
#include "features/debug/IssueReporter.h"
#include "framework/infra/ApplicationInfo.h"

#include <deque>
#include <mutex>

namespace game {
namespace {

// Others than the main thread log, too.
class LastLines {
public:
    LastLines() { engine::Log::AddListener({this, &LastLines::Add}); }
    ~LastLines() { engine::Log::RemoveListener({this, &LastLines::Add}); }

    std::string Text() const {
        const std::lock_guard lock(m_mutex);
        std::string text;
        for (const std::string& line : m_lines) text += line + "\n";
        return text;
    }

private:
    void Add(const engine::Log::Entry& entry) {
        constexpr std::size_t k_most = 500;
        const std::lock_guard lock(m_mutex);
        m_lines.push_back(entry.message);
        if (m_lines.size() > k_most) m_lines.pop_front();
    }

    mutable std::mutex m_mutex;
    std::deque<std::string> m_lines;
};

class UIDebugReport : public DebugPanelBase {
    void Fill() override {
        Field("What", m_summary);
        Field("More", m_description);
        Field("Project", m_issue.projectKey);
        Field("Type", m_issue.issueType);
        Field("Version", m_issue.fixVersion);
        Field("Assignee", m_issue.assignee);
        Field("User", m_user);
        Field("Password", m_password).secret = true;
        Button([this] { return m_isSending ? "Sending ..." : "Send, with a picture and the log"; },
               [this] { Send().Forget(); });
        Line([this] { return m_outcome; });
        Field("Wiki page", m_pageId);
        Field("Its text", m_pageText);
        Button("Read the page", [this] { ReadPage().Forget(); });
        Button("Write the page", [this] { WritePage().Forget(); });
    }

    engine::Task<> ReadPage() {
        IssueReporter::SetAccountCredentials(m_user, m_password);
        const IssueReporter::WikiContent page = co_await IssueReporter::GetWikiContent(m_pageId);
        m_outcome = page.id.empty() ? "The page can't be read" : page.title;
        if (!page.id.empty()) m_pageText = page.body.storage.value;
        FillAgain();
    }
    engine::Task<> WritePage() {
        IssueReporter::SetAccountCredentials(m_user, m_password);
        const IssueReporter::Outcome outcome =
            co_await IssueReporter::UpdateWikiContent(m_pageId, m_pageText);
        m_outcome = outcome.isGood ? "The page is written" : "It wasn't written: " + outcome.text;
    }

    engine::Task<> Send() {
        if (m_isSending || m_summary.empty()) co_return;
        m_isSending = true;
        IssueReporter::SetAccountCredentials(m_user, m_password);
        DebugMainPanel::SetSeen(false);
        const auto surface = engine::Surface::Offscreen(engine::Screen::Width(), engine::Screen::Height());
        surface->DrawScene();
        DebugMainPanel::SetSeen(true);
        std::vector<IssueReporter::File> files{{"screenshot.png", "image/png", surface->Read().EncodePng()},
                                               {"log.txt", "text/plain", m_log.Text()}};
        const IssueReporter::Outcome outcome = co_await IssueReporter::CreateIssueWithAttachments(
            m_issue, m_summary, m_description + "\n\nVersion " + ApplicationInfo::Version(),
            std::move(files));
        m_outcome = outcome.isGood ? "Reported as " + outcome.text : "It wasn't reported: " + outcome.text;
        m_isSending = false;
    }

    LastLines m_log;
    IssueReporter::IssueFields m_issue{.projectKey = "HALCYRA", .issueType = "Bug"};
    std::string m_summary, m_description, m_user, m_password, m_outcome, m_pageId, m_pageText;
    bool m_isSending = false;
};
const DebugPanelBase::Entry<UIDebugReport> s_reportEntry(9, "Report");

} // namespace
} // namespace game
