#pragma once

#include <memory>

#include "data/fwd.h"
#include "ui/window.h"

// A number that the player types, or changes with a plus and a minus.
class AmountSelector final : public ui::Widget {
 public:
  int Step = 1, MaxValue = 100;
  Event<int> OnValueChanged;

  // What cannot be read counts as 0.
  int Amount() const;
  // Keeps the value between 0 and `MaxValue`.
  void SetAmount(int value);
  void Increase();
  void Decrease();
  static int Clamp(int value, int min, int max) { return engine::Clamp(value, min, max); }

 private:
  void Wire(Wiring& w) override;

  Ref<InputField> _inputField;
  Ref<Button> _plus, _minus;
  FIELDS(Step, MaxValue, _inputField, _plus, _minus)
};

// Turns points of one tank into points for all tanks, for gems.
class ConvertTechPointsWindow final : public GameScreen::Window {
 public:
  void SetUp(std::shared_ptr<TankItem> tank);
  void Refresh();
  void Convert();
  static int GetHcCost(int localPointsAmount);
  void SetInputTextConsize();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { Refresh(); }
  void LocalPointsSelectorChanged(int localPoints);
  void ConvertNow(int amount, int cost);

  std::shared_ptr<TankItem> _tank;

  Ref<Image> _tankPicture;
  Ref<Text> _tankPoints;
  Ref<AmountSelector> _localPointsSelector;
  Ref<Button> _convertButton;
  Ref<Text> _globalPointsLabel, _convertLabel;
  Optional<Text> _inputFieldText;
  FIELDS_AND(GameScreen::Window, _tankPicture, _tankPoints, _localPointsSelector, _convertButton,
             _globalPointsLabel, _convertLabel, _inputFieldText)
};
