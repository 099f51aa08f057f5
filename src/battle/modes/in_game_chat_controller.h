#pragma once

#include <deque>
#include <map>

#include "battle/modes/chat_phrases.h"
#include "battle/records/messages.h"
#include "engine/netplay/network_object.h"
#include "platform/localization/localization_key.h"

// The quick chat: it limits how often a player speaks, carries his phrase over the server to
// everybody, and lets the bots answer. Offline a phrase is shown at once, and nobody answers.
class InGameChatController final : public NetworkObject {
 public:
  using InGameChatMessage = TankNetwork::ChatMessage;

  struct InGameChatMessageInfo {
    InGameChatMessageType messageType{};
    LocalizationKey message;
    FIELDS(messageType, message)
  };

  // A message over the limit is dropped silently.
  void PostMessage(const InGameChatMessage& message);
  // In seconds; 0 or less when the player may speak.
  float TimeToNextMessage(int16_t playerId) const;
  float MessageTimeStepInSec() const { return static_cast<float>(_messageTimeStep) / 1000; }
  // Empty for a phrase that does not exist.
  std::string GetMessageFromType(InGameChatMessageType type) const;

  std::string_view SceneName() const override { return "InGameChat"; }
  void OnStartServer() override;

 private:
  void OnCreated() override;

  void OnServerReceive(NetworkMessage& received);
  // Counts a message, and returns true, unless `limit` messages were already sent within the time
  // window.
  bool Admit(int16_t playerId, int limit);

  std::vector<InGameChatMessageInfo> _messageInfos;
  int _messageTimeStep = 60'000;  // The length of the time window, in milliseconds.
  int _messagesPerTimeStep = 5;
  std::map<int16_t, std::deque<RealTime>> _sentMessages;  // The oldest first.
  FIELDS(_messageInfos, _messageTimeStep, _messagesPerTimeStep)
};
