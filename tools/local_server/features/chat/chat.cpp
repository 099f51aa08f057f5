/*
 * Ties the server to its chat broker: starts it with the server, tells clients at the handshake
 * where it listens, serves a room's history over HTTP, and lets other features speak in a room. If
 * the chat is turned off or the broker fails to start, ChatBroker gives null; clients are then
 * told no chat address, messages are dropped and histories are empty.
 */
#include "local_server/features/chat/chat.h"

#include "local_server/features/chat/broker.h"
#include "local_server/options.h"
#include "local_server/players/standings.h"
#include "local_server/world/hooks.h"
#include "local_server/world/pages.h"

namespace LocalServer {

Broker* ChatBroker() { return Service<std::unique_ptr<Broker>>().get(); }

void TellRoom(Transaction& transaction, std::string topic, ChatMessageObject message) {
  Broker* broker = ChatBroker();
  if (!broker) return;
  if (message.id.IsEmpty()) message.id = UniqueId::Generate();
  message.timestamp = transaction.now;
  // The text is written out now and captured by value, because the callback runs only after the
  // transaction has been stored.
  transaction.WhenStored([broker, topic = std::move(topic), text = WriteJson(message).ToString()] {
    broker->Publish(topic, text);
  });
}

ChatUserInfo ChatUserOf(Transaction& transaction, UniqueId player) {
  const Json& record = transaction.Peek(player);
  const HandlerResponses::VipInfo vip = ShownVipOf(transaction, player);
  return {.publicID = IdIn(record["publicId"]),
          .name = record["name"].AsString(),
          .membershipCount = IdIn(record["clanId"]).IsEmpty() ? 0 : 1,
          .metadata =
              ChatUserMetadata{.countryFlagId = IdIn(record["countryFlagId"]),
                               .rankId = RankOf(transaction, player),
                               .totalScore = static_cast<int>(TotalScoreOf(transaction, player)),
                               .isPrime = record["isPrime"].AsBool(),
                               .isVip = vip.isVip,
                               .vipLevel = vip.vipLevel}};
}

namespace {

const OnServerStart kStartBroker([](Transaction& start) {
  if (!start.host.options.chat) return;
  const std::filesystem::path& players = start.host.options.playersFile;
  // Without a players file the path stays empty, and the broker then keeps its history in memory
  // only.
  Expected<std::unique_ptr<Broker>> broker =
      Broker::Start(players.empty() ? players : players.parent_path() / "chat.json");
  if (broker) Service<std::unique_ptr<Broker>>() = std::move(*broker);
  if (!broker) Log::Warning("There is no chat: {}. ./setup installs it.", broker.error());
});

const OnHandshake kTellBroker([](Transaction& handshake, Json& user) {
  if (!ChatBroker()) return;
  user.Set("chatUrl", fmt::format("127.0.0.1:{}", ChatBroker()->Port()));
  user.Set("chatHistoryUrl", handshake.host.httpUrl);
  user.Set("chatSSL", false);
});

const Page kHistory("/history/", [](Transaction& transaction, const HttpServer::Request& request) {
  const std::string topic = request.path.substr(std::string_view("/history/").size());
  // Filled in before the history is read, so that even the first reader of a room finds the
  // earlier talk.
  if (ChatBroker()) RememberEarlierTalk(transaction);
  const auto history =
      ChatBroker() ? ChatBroker()->History(topic) : std::vector<ChatHistoryMessage>();
  return HttpServer::Response{.body = WriteJson(history).ToString()};
});

}  // namespace
}  // namespace LocalServer
