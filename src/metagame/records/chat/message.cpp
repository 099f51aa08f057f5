/*
 * Builds the room names and turns received text into a message that can be shown. The text is
 * parsed under limits of size and depth, then mapped to fields, then its names and message are
 * cleaned; text that cannot be parsed or mapped gives an error and no message.
 */
#include "metagame/records/chat/message.h"

#include "core/text/plain_texts.h"
#include "core/text/player_texts.h"
#include "engine/base/strings.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"

namespace {

constexpr JsonLimits kLimits{.bytes = 32 << 10, .depth = 12};
constexpr int kLongestMessage = 500, kLongestName = 40;

std::string WithoutTags(std::string_view text, int longest) {
  // The brackets become look-alikes before the cut, so the limit applies to what is shown.
  return Utils::Truncate(Replace(Replace(text, "<", "‹"), ">", "›"), longest);
}

void MakeSafe(std::string& name) { name = WithoutTags(Utils::CleanName(name), kLongestName); }

}  // namespace

std::string ChatRoom::RegionalTopic(std::string_view language) {
  return fmt::format("{}/{}", kWorldTopic, language);
}
std::string ChatRoom::ClanTopic(UniqueId clan) {
  return fmt::format("chat/velkrand/room/{}", clan);
}
std::string ChatRoom::ClanWarTopic(std::string_view chatId) {
  return fmt::format("chat/velkrand/room/clanwar/{}", chatId);
}

Expected<ChatMessageObject> ReadChatMessage(std::string_view text) {
  const Expected<Json> json = Json::Parse(text, kLimits);
  if (!json) return std::unexpected(json.error());
  if (!json->IsObject()) return Failure("It is no JSON object");
  Expected<ChatMessageObject> message = FromJson<ChatMessageObject>(*json);
  if (!message) return message;
  if (message->clan) MakeSafe(message->clan->name);
  for (auto* user : {&message->player, &message->newOwner, &message->requestor})
    if (*user) MakeSafe((*user)->name);
  message->message = WithoutTags(Utils::CleanText(message->message), kLongestMessage);
  // Checked after cleaning, so a text that cleaning empties is refused too. Messages of the other
  // types may come without text.
  if (message->type == ChatMessageType::Normal && Trim(message->message).empty())
    return Failure("It says nothing");
  return message;
}
