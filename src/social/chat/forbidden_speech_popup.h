#pragma once

#include "core/types/unique_id.h"
#include "engine/canvas/controls/button.h"
#include "ui/window.h"

// Asks for how long the player wants to hear nothing from somebody in the chat.
class ForbiddenSpeechPopup final : public GameScreen::Window {
 public:
  enum class TimeType { None, EightHours, OneDay, Aweek };

  void Setup(UniqueId player) { _player = player; }
  void Show() override;
  TimeType GetTimeType() const { return _timeType; }
  // The index of the duration's button, from 0.
  void TimeConfirm(int index);
  void ConfirmatoryEstoppel();

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void RefreshConfirm();

  TimeType _timeType = TimeType::None;
  UniqueId _player;

  std::vector<Ref<Button>> _times;
  std::vector<Ref<SceneObject>> _marks;
  Ref<Button> _confirmButton;
  FIELDS_AND(GameScreen::Window, _times, _marks, _confirmButton)
};
