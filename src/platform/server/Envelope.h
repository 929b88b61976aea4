#pragma once

#include "platform/server/ServerRequest.h"

#include <vector>

// The form in which the maker's services answer: /ip, /ab, /crm, /moderation, /legal.
namespace platform::Envelope {

// The text that proves what is said in this call: of these texts, in this order, with the secret that game
// and service share.
std::string Sign(const ServerCall& call, const std::vector<std::string>& texts);

// A good answer. It is signed with what `signedTexts` names, "responseTimestamp" or members of the answer:
// "code/amount".
ServerReply Answer(const ServerCall& call, const engine::Json& members,
                   const std::vector<const char*>& signedTexts = {});
ServerReply AnswerSigned(const ServerCall& call, const engine::Json& members,
                         const std::vector<std::string>& texts);

enum ErrorCode { BadRequest = 10006, Unknown = 10007, Used = 10008 };
ServerReply Refuse(ErrorCode code, const std::string& message, const std::string& payload = {});

} // namespace platform::Envelope
