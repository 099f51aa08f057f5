/*
 * Carries the quick chat between the player and the battle. A chosen phrase goes from the panel to
 * the chat controller under the local player's id, and messages that the session receives become
 * coloured lines in a feed. SetupChat has to come first: without the controller it stores, nothing
 * is sent or shown.
 */
#include "battle/audio/battle_audio.h"
#include "battle/modes/in_game_chat_controller.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "battle/teams_color.h"
#include "match/chat/chat_panel_window.h"
#include "match/feeds/text_feed.h"
#include "match/hud/game_hud.h"
#include "match/hud/status/game_time_panel.h"
#include "ui/texts/player_text.h"

void GameHud::SetupChat(InGameChatController& chat) {
  _inGameChat = &chat;
  Session().ReceivedMessageEvent.Bind(this, &GameHud::NewInGameMessage);
  _chatPanelWindow->Setup(chat);
  _chatPanelWindow->PhraseChosen.Bind(this, &GameHud::SendMessage);
}

void GameHud::FindChat() {
  if (auto* chat = World::Current().FindFirst<InGameChatController>()) SetupChat(*chat);
}

bool GameHud::IsChatOpen() const { return _chatPanelWindow->IsOpen(); }

void GameHud::ChatButtonPressed() {
  // The panel counts as open until its exit animation ends, so a press during the exit asks it to
  // close again and doesn't reopen it.
  if (IsChatOpen()) {
    _chatPanelWindow->Close();
    Audio().PlayPopUpClose();
  } else {
    _chatPanelWindow->Open();
    Audio().PlayPopUpOpen();
  }
}

void GameHud::SendMessage(InGameChatMessageType type) {
  if (!_inGameChat) return;
  _inGameChat->PostMessage({.senderId = _localPlayerId, .type = std::to_underlying(type)});
  // Asked after posting, so that the wait can take the new message into account.
  _timeToNextMsg = _inGameChat->TimeToNextMessage(_localPlayerId);
}

void GameHud::StepChatCoolDown() {
  // The step that reaches zero still shows an empty cooldown once; after that there is nothing to
  // update.
  if (_timeToNextMsg == 0) return;
  _timeToNextMsg = _inGameChat ? std::max(_timeToNextMsg - Time::DeltaTime(), 0.f) : 0;
  // Time above zero implies a controller, as the line above sets zero without one. With 3 of 5
  // seconds left, the panel gets 0.6.
  _gameTimePanel->ShowChatCoolDown(
      _timeToNextMsg > 0 ? _timeToNextMsg / _inGameChat->MessageTimeStepInSec() : 0);
}

void GameHud::ShowBountyWarChatFeed() { _bountyWarChatFeed->SetActive(true); }

void GameHud::NewInGameMessage(const TankNetwork::ChatMessage& message) {
  const TankController* sender = Session().TankControllerFromId(message.senderId);
  // Drops the message if its sender has no tank or profile here, since team and nickname come from
  // them.
  if (!sender || !sender->UserProfile() || !_inGameChat) return;
  const bool atWar = IsMode(GameMode::BountyWarMatch) || IsMode(GameMode::IntegralWar);
  if (atWar) ShowBountyWarChatFeed();
  (atWar ? _bountyWarChatFeed : _chatFeed)
      ->AddLine(
          Format(R"(<color="#{0}">{1}</color>: <color="#ffffff">{2}</color>)",
                 sender->Team() == _localPlayerTeam ? TeamsColor::AlliesHex : TeamsColor::EnemysHex,
                 Utils::EscapeTags(sender->UserProfile()->Profile().Nickname()),
                 _inGameChat->GetMessageFromType(InGameChatMessageType{message.type})));
}
