// The chat as the server takes part in it.
#pragma once

#include "local_server/players/made_up_players.h"
#include "local_server/world/transaction.h"
#include "metagame/records/chat/message.h"

namespace LocalServer {

class Broker;

// Null without a chat.
Broker* ChatBroker();

// Says this in a room (see `ChatRoom`), once the transaction has been stored. The time is
// filled in, and so is the id unless it has one.
//   TellRoom(call, ChatRoom::ClanTopic(clan.id), {.type = ChatMessageType::MemberLeft,
//                                                 .player = ChatUserOf(call, player),
//                                                 .requestor = ChatUserOf(call, officer)});
void TellRoom(Transaction& transaction, std::string topic, ChatMessageObject message);

// Puts what the made-up players said earlier into the rooms that don't have it yet.
void RememberEarlierTalk(Transaction& transaction);

// What made-up players say to these readers, out of texts by language. They speak as the first real
// player does whose language they know, or else the first one of `texts`.
template <class T>
const T& SaidTo(Transaction& transaction, const std::vector<UniqueId>& readers,
                const TextMap<T>& texts) {
  for (const UniqueId reader : readers) {
    if (IsMadeUp(reader)) continue;
    if (const T* known = texts.Find(transaction.Peek(reader)["locale"].AsString())) return *known;
  }
  return texts.begin()->second;
}

// How the chat names a player.
ChatUserInfo ChatUserOf(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
