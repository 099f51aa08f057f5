// Abuse, the captcha, and battles that are over.
#include "app/requests/operations/required_answer.h"
#include "metagame/records/competition/battle_history.h"
#include "metagame/records/user/account.h"
#include "metagame/session/metagame_handler_client.h"

using HandlerResponses::BotDetectorCaptchaAnswer;
using HandlerResponses::UserBattleHistory;

namespace {

std::string WireName(AbuseReason reason) {
  std::string name(EnumName(reason));
  // Lowers the first letter only: 'A' is 65 and 'a' is 97, so 32 is added, and "AbcDef" becomes
  // "abcDef". The name must start with an ASCII capital, and at(0) throws if it is empty.
  name.at(0) += 'a' - 'A';
  return name;
}

}  // namespace

TaskPtr<bool> MetagameHandlerClient::ReportAbuse(UniqueId offenderPublicId,
                                                 std::optional<AbuseReason> reason, Json metadata) {
  Json::Object keys{{"offenderPublicId", offenderPublicId}};
  // Reason and metadata are left out altogether when absent, so the shortest report names only the
  // offender.
  if (reason) keys.push_back({"reason", WireName(*reason)});
  if (!metadata.IsNull()) keys.push_back({"metadata", std::move(metadata)});
  return CallOk({.route = "metagame.metagameHandler.reportAbuse", .keys = std::move(keys)});
}

TaskPtr<BotDetectorCaptchaAnswer> MetagameHandlerClient::ClearBotFlag(std::string_view answer) {
  const auto conclude = [](const Response& response) {
    // Must come before the test of success; otherwise a request without an answer would look the
    // same as a refusal.
    RequireAnswer(response);
    // A refusal gives a default-constructed answer and not an exception, so callers have to look
    // at its contents to learn the outcome.
    return response.succeeded ? response.Read<BotDetectorCaptchaAnswer>()
                              : BotDetectorCaptchaAnswer();
  };
  return CallWith<BotDetectorCaptchaAnswer>({.route = "metagame.metagameHandler.clearBotFlag",
                                             .keys = {{"answer", answer}},
                                             .user = UserKey::PublicId,
                                             .turn = Turn::Queued},
                                            conclude);
}

Reply<UserBattleHistory> MetagameHandlerClient::GetBattleHistory(UniqueId publicId) {
  // The id sent as userPublicId is that of the player whose history is wanted. With UserKey::None,
  // the asker's own id is not added.
  return Call<UserBattleHistory>({.route = "metagame.metagameHandler.getBattleHistory",
                                  .keys = {{"userPublicId", publicId}},
                                  .user = UserKey::None});
}

TaskPtr<bool> MetagameHandlerClient::OfflineMatchEnd(Json result) {
  // The result is moved into the request unchanged and no user key is added, so anything needed to
  // identify the player must already be in it.
  return CallOk({.route = "metagame.metagameHandler.offlineMatchEnded",
                 .keys = {{"result", std::move(result)}},
                 .user = UserKey::None,
                 .turn = Turn::Queued,
                 .raises = true});
}
