// The chat as the server takes part in it.
#pragma once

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

// How the chat names a player.
ChatUserInfo ChatUserOf(Transaction& transaction, UniqueId player);

}  // namespace LocalServer
