#include "features/debug/IssueReporter.h"

#include "engine/base/Log.h"
#include "engine/base/Text.h"
#include "engine/crypto/Encoding.h"
#include "engine/crypto/RandomBytes.h"
#include "engine/json/JsonMapping.h"
#include "engine/json/PlainText.h"
#include "engine/net/WebRequest.h"
#include "platform/server/LocalServer.h"

namespace game {

using engine::Json;
using IssueReporter::Outcome, IssueReporter::Answer;

static std::string s_trackerToken;

void IssueReporter::SetAccountCredentials(const std::string& user, const std::string& password) {
    s_trackerToken = engine::ToBase64(user + ":" + password);
}

static std::string TrackerAddress() {
    return platform::LocalServer::AddressOf("TRACKER", "");
}

// Whoever else listens would learn the password.
static bool MayHearToken(const std::string& address) {
    const std::string tracker = TrackerAddress();
    const bool isSafe = tracker.starts_with("https://") || tracker.starts_with("http://127.0.0.1:") ||
                        tracker.starts_with("http://localhost:");
    return isSafe && address.starts_with(tracker + "/");
}

static Answer Ask(const char* what, engine::WebRequest request) {
    Outcome outcome{false, "the tracker can't be reached safely"};
    if (MayHearToken(request.url)) {
        request.headers.Set("Authorization", "Basic " + s_trackerToken);
        request.followRedirects = false;
        const engine::WebResponse answer = co_await engine::FetchWeb(std::move(request));
        outcome.isGood = answer.IsSuccess() && !answer.body.empty();
        outcome.text = outcome.isGood ? answer.body
                       : answer.error.empty()
                           ? "no response"
                           : answer.error + (answer.body.empty() ? "" : ", response=" + answer.body);
    }
    if (!outcome.isGood)
        engine::Log::Error(std::string("[Jira] Failed to ") + what + ", reason=" + outcome.text);
    co_return outcome;
}

// --- Issues ---

Answer IssueReporter::GetMetadata(std::string address) {
    return Ask("get metadata", {.url = std::move(address)});
}
Answer IssueReporter::GetPermissions() {
    return GetMetadata(TrackerAddress() + "/rest/api/2/issue/createmeta");
}

static engine::WebRequest Sending(const char* method, const std::string& path, const Json& json) {
    engine::WebRequest request{
        .url = TrackerAddress() + path, .method = method, .body = engine::JsonText(json)};
    request.headers.Set("Content-Type", "application/json");
    return request;
}

static Json JsonOf(const IssueReporter::IssueFields& issue, const std::string& summary,
                   const std::string& description) {
    Json fields{{"project", {{"key", issue.projectKey}}}, {"issuetype", {{"name", issue.issueType}}}};
    if (!issue.parentIssueId.empty()) fields["parent"]["key"] = issue.parentIssueId;
    if (!issue.fixVersion.empty()) fields["fixVersions"] = Json::array({Json{{"name", issue.fixVersion}}});
    if (!issue.assignee.empty()) fields["assignee"]["name"] = issue.assignee;
    fields["summary"] = summary;
    fields["description"] = description;
    return {{"fields", fields}};
}

Answer IssueReporter::CreateIssue(IssueFields fields, std::string summary, std::string description) {
    const Json issue = JsonOf(fields, summary, description);
    const Outcome made = co_await Ask("create issue", Sending("POST", "/rest/api/2/issue", issue));
    if (!made.isGood) co_return made;
    const Json created = engine::ReadableJson(made.text);
    const std::string key = engine::TextMember(created, "key");
    if (!key.empty()) co_return Outcome{true, key};
    engine::Log::Error(std::string("[Jira] Failed to create issue: ") +
                       (created.is_object() ? "key not found in response" : "invalid response"));
    co_return Outcome{false, made.text};
}

// A name may hold anything, but mustn't end its header.
static std::string InHeader(std::string name) {
    for (const auto& [from, to] : {std::pair("\"", "%22"), {"\r", "%0D"}, {"\n", "%0A"}})
        name = engine::ReplaceAll(std::move(name), from, to);
    return name;
}

Answer IssueReporter::AttachFiles(std::string issueKey, std::vector<File> files) {
    if (files.empty()) {
        engine::Log::Error("[Jira] Failed to attach files, reason: no files given");
        co_return Outcome{false, "no files given"};
    }
    const std::string boundary = engine::ToHex(engine::RandomBytes(16));
    engine::WebRequest request{.url = TrackerAddress() + "/rest/api/2/issue/" + engine::EscapeUrl(issueKey) +
                                      "/attachments",
                               .method = "POST",
                               .timeout = 60};
    for (const File& file : files)
        request.body += "--" + boundary + "\r\nContent-Disposition: form-data; name=\"file\"; filename=\"" +
                        InHeader(file.name) + "\"\r\nContent-Type: " + InHeader(file.type) + "\r\n\r\n" +
                        file.bytes + "\r\n";
    request.body += "--" + boundary + "--\r\n";
    request.headers.Set("X-Atlassian-Token", "no-check");
    request.headers.Set("Content-Type", "multipart/form-data; boundary=" + boundary);
    co_return co_await Ask("attach files", std::move(request));
}

Answer IssueReporter::CreateIssueWithAttachments(IssueFields fields, std::string summary,
                                                 std::string description, std::vector<File> files) {
    const Outcome made = co_await CreateIssue(std::move(fields), std::move(summary), std::move(description));
    if (!made.isGood) co_return made;
    co_await engine::Delay(1); // until the tracker knows its new issue
    const Outcome attached = co_await AttachFiles(made.text, std::move(files));
    co_return attached.isGood ? made : attached;
}

// --- The wiki ---

static std::string PathOfPage(const std::string& id) {
    return "/wiki/rest/api/content/" + engine::EscapeUrl(id);
}

engine::Task<IssueReporter::WikiContent> IssueReporter::GetWikiContent(std::string id) {
    const Outcome read =
        co_await GetMetadata(TrackerAddress() + PathOfPage(id) + "?expand=version,body.storage");
    WikiContent page;
    if (!read.isGood) co_return page;
    try {
        engine::FillFromJson(engine::ParseJson(read.text), page);
    } catch (const engine::JsonError& error) {
        engine::Log::Exception(error, "reading a page of the wiki");
        page = {};
    }
    co_return page;
}

Answer IssueReporter::UpdateWikiContent(std::string id, std::string text) {
    WikiContent page = co_await GetWikiContent(id);
    if (page.id.empty() || page.version.number < 0) {
        engine::Log::Error("[Jira] Failed to get current Wiki content version.");
        co_return Outcome{false, "the page can't be read"};
    }
    page.body.storage.value = text;
    ++page.version.number;
    co_return co_await Ask("update wiki", Sending("PUT", PathOfPage(id), engine::ToJson(page)));
}

} // namespace game
