/*
 * Carries a quick-chat phrase from a client to the server and on to the clients. A posted phrase
 * passes a sliding window of send times kept for its player id. The server then checks it,
 * replaces the sender id, shows it to the bots and relays it if its own window admits it. Without
 * a ready connection the phrase is raised locally and no window is asked.
 */
#include "battle/modes/in_game_chat_controller.h"

#include "battle/hud.h"
#include "battle/input/controller.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(InGameChatController);

namespace {

void SendMessageToClients(const TankNetwork::ChatMessage& message) {
  Session().SendToAll(TankNetworkEvents::ServerMessageSent, message);
}

double SecondsSince(RealTime time) { return Time::Real().seconds - time.seconds; }

}  // namespace

void InGameChatController::OnCreated() { Hud().SetupChat(*this); }

void InGameChatController::OnStartServer() {
  // The session can hold this handler longer than the object lives, hence the `Ref` that is tested
  // before each use.
  Session().RegisterHandler(TankNetworkEvents::ClientMessageSent,
                            [self = Ref(this)](NetworkMessage& message) {
                              if (self) self->OnServerReceive(message);
                            });
}

void InGameChatController::PostMessage(const InGameChatMessage& message) {
  const ConnectionPtr& server = Session().ClientConnection();
  if (!server || !server->IsReady())
    Session().ReceivedMessageEvent.Raise(message);
  else if (Admit(message.senderId, _messagesPerTimeStep))
    server->Send(TankNetworkEvents::ClientMessageSent, message, Channel::kEvents);
}

void InGameChatController::OnServerReceive(NetworkMessage& received) {
  auto message = received.Read<InGameChatMessage>();
  const BattleParticipant* sender = Session().GetClient(*received.connection);
  if (!message || !sender || !sender->IsValid() || message->type < 0 ||
      message->type > std::to_underlying(InGameChatMessageType::Sorry))
    return;
  // The id in the message is whatever the client wrote. Taking it from the connection makes the
  // limit below count against the real sender.
  message->senderId = sender->PlayerId();

  for (const Ref<TankController>& bot : Session().ValidBotControllers()) {
    if (auto* driver = bot->GetComponent<Controller>())
      driver->OnChatMessageReceived(*message, SendMessageToClients);
  }
  // The server allows one message more than the client does, since messages may arrive closer
  // together than they were sent.
  if (Admit(message->senderId, _messagesPerTimeStep + 1)) SendMessageToClients(*message);
}

bool InGameChatController::Admit(int16_t playerId, int limit) {
  std::deque<RealTime>& times = _sentMessages[playerId];
  // With a limit of 5 in 60 seconds, messages at 0, 10, 20, 30 and 40 fill the queue. A sixth at
  // 50 is refused and leaves no entry, so trying again does not lengthen the wait. At 61 the
  // oldest entry makes room for the new one.
  if (!times.empty() && std::ssize(times) >= limit) {
    if (SecondsSince(times.front()) <= MessageTimeStepInSec()) return false;
    times.pop_front();
  }
  times.push_back(Time::Real());
  return true;
}

float InGameChatController::TimeToNextMessage(int16_t playerId) const {
  const auto found = _sentMessages.find(playerId);
  if (found == _sentMessages.end() || std::ssize(found->second) < _messagesPerTimeStep) return 0;
  // With a full queue whose oldest entry is 50 seconds old, a window of 60 gives 10. It turns
  // negative once that entry has expired, since entries are removed only in `Admit`.
  return MessageTimeStepInSec() - static_cast<float>(SecondsSince(found->second.front()));
}

std::string InGameChatController::GetMessageFromType(InGameChatMessageType type) const {
  const auto info = std::ranges::find(_messageInfos, type, &InGameChatMessageInfo::messageType);
  return info == _messageInfos.end() ? std::string() : info->message.GetLocalized();
}
