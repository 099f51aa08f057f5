#pragma once

#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/toggle.h"
#include "ui/window.h"

// Advertises the player's team in a room of the chat, with one of a few sentences.
class TeamRecruitPopup final : public GameScreen::Window {
 public:
  void Show() override;
  void Send();

 private:
  void Defaults() override { _channelGroup.resize(3); }
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  std::string TrySend();

  std::vector<Ref<Toggle>> _channelGroup;  // World, region, clan.
  Ref<Dropdown> _messageDropdown;
  FIELDS_AND(GameScreen::Window, _channelGroup, _messageDropdown)
};
