#pragma once

#include <vector>

#include "battle/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class HandleLeaveGameMessage;

// The settings that can be changed in a battle: sound, music and the way of steering.
class SettingInterface final : public ui::Widget {
 public:
  Event<> ClosePressed, GiveUpPressed, ModeChosen;

  // Gives the tank the player's way of steering.
  void Setup(TankController& tank);
  void SetMode(int index);
  void SetTankControllerMode(int index);
  void SetMusicToggle(bool value);
  void SetAudioToggle(bool value);
  void CopyID();

 private:
  void Defaults() override { _tankControllerModeToggles.resize(2); }
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void ShowMode(int index);

  Ref<TankController> _tank;
  Ref<Toggle> _musicToggle, _audioToggle;
  std::vector<Ref<Toggle>> _tankControllerModeToggles;
  Ref<Text> _idText, _versionText;
  Ref<Button> _copyButton;
  Ref<HandleLeaveGameMessage> _leaveMessage;
  LocalizationKey _copySuccessKey = "battleSettings.copied";
  FIELDS(_musicToggle, _audioToggle, _tankControllerModeToggles, _idText, _versionText, _copyButton,
         _leaveMessage, _copySuccessKey)
};
