#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "ui/widget.h"

class NumberCounter;

// How much of one kind of reward the run has brought.
class TowerOfFortuneBottomBarElement final : public ui::Widget {
 public:
  // Adds to the total.
  void SetQuantity(int quantity);
  // Starts a new run with this total.
  void Reset(int quantity);
  SceneObject& Icon() const;

 private:
  int _prizeQuantity = 0;

  Ref<Image> _icon;
  Ref<NumberCounter> _counter;
  FIELDS(_icon, _counter)
};

// All that the run has brought so far, and the button that leaves the tower with it.
class TowerOfFortuneBottomBar final : public ui::Widget {
 public:
  enum ElementIndexes {
    HARD,
    SOFT,
    GLOBAL,
    COMMONPOWERUP,
    RAREPOWERUP,
    LEGENDARYPOWERUP,
    UNLIMITEDENERGY,
    PATTERN,
    DECAL = PATTERN,  // They share a counter.
    AMMO,
    ERROR
  };

  static ElementIndexes ConvertTypeToIndex(TowerOfFortuneCardType type);
  static int GetCurrentQuantity(const TowerOfFortuneRewardsData& rewards, ElementIndexes index);

  Event<> ExitTapped;

  // Shows what the open run has collected.
  void Setup();
  // A kind without a counter is ignored.
  void SetElementQuantity(TowerOfFortuneCardType type, int quantity);
  // Where the prizes of this kind fly to; null for one without a counter.
  SceneObject* IconOf(TowerOfFortuneCardType type) const;

  void ActivateExitButton() { SetExit(true); }
  void DeactivateExitButton() { SetExit(false); }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void SetExit(bool active);

  std::vector<Ref<TowerOfFortuneBottomBarElement>> _elements;  // In the order of `ElementIndexes`.
  Ref<Button> _exitButton;
  FIELDS(_elements, _exitButton)
};
