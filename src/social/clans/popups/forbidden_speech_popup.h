#pragma once

#include "core/types/unique_id.h"
#include "engine/math/color.h"
#include "ui/window.h"

class PlayerBanList;

// Mutes a player of the chat on this device, for a while. Set it up before showing it.
class ForbiddenSpeechPopup final : public GameScreen::Window {
 public:
  enum class TimeType { None, EightHours, OneDay, Aweek };

  // `banList` must outlast the popup.
  void Setup(UniqueId player, PlayerBanList* banList, std::string_view playerName);
  void TimeConfirm(int index);
  void ConfirmatoryEstoppel();
  TimeType GetTimeType() const { return _timeType; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void RefreshConfirm();

  TimeType _timeType = TimeType::None;
  UniqueId _player;
  PlayerBanList* _banList = nullptr;

  std::vector<Ref<Button>> _durations;
  std::vector<Ref<SceneObject>> _selected;  // In the order of the durations.
  Ref<Text> _question;
  Ref<Button> _confirmBtn;
  Ref<Image> _confirmImage;
  Color _emptyColor = Color::White().WithAlpha(0.35f), _haveColor = Color::White();
  FIELDS_AND(GameScreen::Window, _durations, _selected, _question, _confirmBtn, _confirmImage,
             _emptyColor, _haveColor)
};
