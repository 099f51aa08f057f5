#include "metagame/records/chat/message.h"

#include "core/text/plain_texts.h"
#include "engine/canvas/text/unicode.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"

namespace {

constexpr JsonLimits kLimits{.bytes = 32 << 10, .depth = 12};
constexpr int kLongestMessage = 500, kLongestName = 40;

// Control characters, and the marks that turn the direction of the text after them.
bool IsUnsafe(char32_t c) {
  return (c < 0x20 && c != '\n') || (c >= 0x7F && c < 0xA0) || (c >= 0x200E && c <= 0x200F) ||
         (c >= 0x2028 && c <= 0x202E) || (c >= 0x2066 && c <= 0x2069) || c == 0xFEFF;
}

void MakeSafe(std::string& text, int longest) {
  std::u32string safe;
  for (char32_t c : DecodeUtf8(text)) {
    if (IsUnsafe(c)) continue;
    safe += c == '<' ? U'‹' : c == '>' ? U'›' : c;
  }
  text = Utils::Truncate(EncodeUtf8(safe), longest);
}

void MakeSafe(std::optional<ChatUserInfo>& user) {
  if (user) MakeSafe(user->name, kLongestName);
}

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
  if (message->clan) MakeSafe(message->clan->name, kLongestName);
  for (auto* user : {&message->player, &message->newOwner, &message->requestor}) MakeSafe(*user);
  MakeSafe(message->message, kLongestMessage);
  return message;
}
