#pragma once

#include "data/packs/piggy_bank.h"
#include "ui/widget.h"

// Gems that burst out of a centre, rest, and fly to their target. It plays whenever it is switched
// on.
class DiamondSpreadManager final : public ui::Widget {
 public:
  void Play();

 private:
  // One section of a gem's flight.
  struct PathNode {
    Vector2 Target;
    float FlightTime = 0;
  };

  void Defaults() override;
  void OnEnabled() override { Play(); }
  Routine Fly(Ref<Image> gem, std::vector<PathNode> nodes);

  float _radius = 130, _timeToGetToCircle = 0.35f, _delayAtCircle = 0.5f,
        _timeToFinalPosition = 0.6f;
  Ref<RectTransform> _circleCenter, _finalTarget;
  std::vector<Ref<Image>> _diamonds;
  FIELDS(_radius, _timeToGetToCircle, _delayAtCircle, _timeToFinalPosition, _circleCenter,
         _finalTarget, _diamonds)
};

// The results' panel about what the battle has brought into the piggy bank. A tap ends it early.
class PiggyBankBattleReward final : public ui::Widget {
 public:
  // Raised when the panel has closed; at once without a bank.
  Event<> Finished;

  void Show();
  void Finish();

 private:
  void Wire(Wiring& w) override;
  void OnPiggyBankSynced(PiggyBank::PiggyEvent type);
  Routine Play();

  bool _filledBank = false;
  Ref<Text> _title, _wonBattleDepositText;
  Ref<DiamondSpreadManager> _spread;
  FIELDS(_title, _wonBattleDepositText, _spread)
};
