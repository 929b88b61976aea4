#pragma once

#include "engine/base/Fields.h"
#include "engine/object/Task.h"

#include <string>
#include <vector>

namespace game {

// Tells the makers' issue tracker what is wrong, and writes pages of the wiki beside it. Nothing is thrown:
// each answer says how it went, with a text.
namespace IssueReporter {

// They are kept in memory only, and go to the tracker's own address only, over HTTPS or to this machine.
void SetAccountCredentials(const std::string& user, const std::string& password);

struct Outcome {
    bool isGood = false;
    std::string text; // what came back, or what went wrong
};
using Answer = engine::Task<Outcome>;

struct IssueFields {
    std::string projectKey, issueType;
    std::string fixVersion, assignee, parentIssueId; // may be empty
};
struct File {
    std::string name, type, bytes;
};

Answer GetMetadata(std::string address); // of the tracker
Answer GetPermissions();
Answer CreateIssue(IssueFields fields, std::string summary, std::string description); // gives its key
Answer AttachFiles(std::string issueKey, std::vector<File> files);
Answer CreateIssueWithAttachments(IssueFields fields, std::string summary, std::string description,
                                  std::vector<File> files);

struct WikiContent {
    struct Version {
        int number = -1;
        FIELDS(Version, number)
    };
    struct Storage {
        std::string value, representation;
        FIELDS(Storage, value, representation)
    };
    struct Body {
        Storage storage;
        FIELDS(Body, storage)
    };
    std::string id, type, title; // without an id: there is no such page
    Version version;
    Body body;
    FIELDS(WikiContent, id, type, title, version, body)
};
engine::Task<WikiContent> GetWikiContent(std::string id);
Answer UpdateWikiContent(std::string id, std::string text);

} // namespace IssueReporter
} // namespace game
