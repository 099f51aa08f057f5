/*
 * Converts chat messages to the JSON that other clients read, and back, and fills in a missing
 * clan badge when a message arrives. CreateMessageJson first checks that the metadata and the
 * badge are there, because WriteUser and WriteClan dereference them without a check. Reading is
 * left to ReadChatMessage, whose error ends up in the log.
 */
#include "social/chat/chat_message.h"

#include "app/clock.h"
#include "core/device/build_info.h"
#include "data/clans/clan_badge_data.h"
#include "engine/fields/mapping.h"
#include "engine/json/json.h"
#include "social/chat/chat_controller.h"

namespace {

// The VIP fields are written for the requestor only; the player that a message is about goes out
// without them.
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
  // This has to be the member, since the parameter `message` has already been moved from.
  auto& clan = Message.clan;
  // A clan without metadata is left as it is, so it still has no badge afterwards.
  if (clan && clan->metadata && !clan->metadata->badgeInfo)
    clan->metadata->badgeInfo = DefaultClanBadge(clan->publicID);
}

std::optional<Json> ChatController::CreateMessageJson(const ChatMessageObject& message) {
  // Somebody who is absent passes this test; only one who is present but has no metadata stops the
  // message. The lambda is generic because it also takes the clan.
  const auto cannotWrite = [](const auto& user) { return user && !user->metadata; };
  if (cannotWrite(message.requestor) || cannotWrite(message.player) || cannotWrite(message.clan) ||
      (message.clan && !message.clan->metadata->badgeInfo))
    return std::nullopt;

  // The id and the time are made here and not stored in `message`, so two calls for the same
  // message give two different ids.
  Json json = Json::Object{{"id", UniqueId::Generate()},
                           {"timestamp", App::ServerTime()},
                           {"gameID", "velkrand"},
                           {"type", static_cast<int>(message.type)}};
  // For the other types the text and the mentions are dropped, even if they are set.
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
  Expected<ChatMessageObject> message = ReadChatMessage(text);
  if (message) return std::move(*message);
  Log::Warning("[Chat] A message cannot be read: {}", message.error());
  return std::nullopt;
}
