#include "social/chat/chat_message.h"

#include "app/clock.h"
#include "core/device/build_info.h"
#include "core/text/plain_texts.h"
#include "data/clans/clan_badge_data.h"
#include "engine/canvas/text/unicode.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "social/chat/chat_controller.h"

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

Json WriteUser(const ChatUserInfo& user, bool withVip) {
  Json metadata = Json::Object{{"countryFlagId", user.metadata->countryFlagId},
                               {"rankId", user.metadata->rankId},
                               {"totalScore", user.metadata->totalScore}};
  if (withVip) {
    metadata.Set("isPrime", user.metadata->isPrime);
    metadata.Set("isVip", user.metadata->isVip);
    metadata.Set("vipLevel", user.metadata->vipLevel);
    metadata.Set("isVipHide", user.metadata->isVipHide);
  }
  return Json::Object{{"publicID", user.publicID},
                      {"name", user.name},
                      {"membershipCount", user.membershipCount},
                      {"ownershipCount", user.ownershipCount},
                      {"metadata", std::move(metadata)}};
}

// Older clients show the icon, which is the same for every clan.
Json WriteClan(const ChatClanInfo& clan) {
  const Json icon = Json::Object{{"background", "d0947c3a-cc6c-f4f4-88d0-5cd51c65cbf2"},
                                 {"pattern", "a4d84b90-0306-f46f-d999-7e7b25a71685"}};
  return Json::Object{
      {"name", clan.name},
      {"publicID", clan.publicID},
      {"autoJoin", clan.autoJoin},
      {"allowApplication", clan.allowApplication},
      {"membershipCount", clan.membershipCount},
      {"metadata", Json::Object{{"minimumRank", clan.metadata->minimumRank},
                                {"icon", icon},
                                {"badgeInfo", WriteJson(*clan.metadata->badgeInfo)}}}};
}

}  // namespace

ChatMessage::ChatMessage(std::string topic, ChatMessageObject message)
    : Topic(std::move(topic)), Message(std::move(message)) {
  auto& clan = Message.clan;
  if (clan && clan->metadata && !clan->metadata->badgeInfo)
    clan->metadata->badgeInfo = DefaultClanBadge(clan->publicID);
  if (clan) MakeSafe(clan->name, kLongestName);
  for (auto* user : {&Message.player, &Message.newOwner, &Message.requestor}) MakeSafe(*user);
  MakeSafe(Message.message, kLongestMessage);
}

std::optional<Json> ChatController::CreateMessageJson(const ChatMessageObject& message) {
  const auto cannotWrite = [](const auto& user) { return user && !user->metadata; };
  if (cannotWrite(message.requestor) || cannotWrite(message.player) || cannotWrite(message.clan) ||
      (message.clan && !message.clan->metadata->badgeInfo))
    return std::nullopt;

  Json json = Json::Object{{"id", UniqueId::Generate()},
                           {"timestamp", App::ServerTime()},
                           {"gameID", "velkrand"},
                           {"type", static_cast<int>(message.type)}};
  if (message.type == ChatMessageType::Normal) {
    json.Set("message", message.message);
    if (message.mentions) json.Set("mentions", *message.mentions);
  }
  if (message.requestor) json.Set("requestor", WriteUser(*message.requestor, true));
  if (message.player) json.Set("player", WriteUser(*message.player, false));
  if (message.clan) json.Set("clan", WriteClan(*message.clan));
  if (const auto& team = message.teamRecruitInfo) {
    json.Set("teamRecruitInfo", Json::Object{{"teamId", team->teamId},
                                             {"version", ZRV::Core::BuildInfo::AppVersion()},
                                             {"tier", team->tier},
                                             {"memberCount", team->memberCount},
                                             {"messageIndex", team->messageIndex}});
  }
  return json;
}

std::optional<ChatMessageObject> ChatController::ParseMessageJson(std::string_view text) {
  const Expected<Json> json = Json::Parse(text, kLimits);
  Expected<ChatMessageObject> message =
      json ? FromJson<ChatMessageObject>(*json) : std::unexpected(json.error());
  if (message && !json->IsObject()) message = Failure("It is no JSON object");
  if (message) return std::move(*message);
  Log::Warning("[Chat] A message cannot be read: {}", message.error());
  return std::nullopt;
}
