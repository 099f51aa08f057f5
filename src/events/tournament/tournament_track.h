#pragma once

#include <vector>

#include "ui/widget.h"

// The picture of a tournament's run: strongholds along a road, with a flag on each that has been
// taken, a tank that drives from one to the next, and the lives that are left.
class TournamentTrack final : public ui::Widget {
 public:
  // The run as it stands.
  void Show(int wins, int loses, int winsNeeded, int maxLoses);
  // The same, and then what the last battle has changed: the tank destroys a stronghold and drives
  // on, or loses a life. `wins` and `loses` are those before it.
  void PlayResult(int wins, int loses, int winsNeeded, int maxLoses, bool victory);

  // Where the tank stands after so many wins.
  static int SlotFor(int wins, int winsNeeded) {
    return wins < 1 || wins >= winsNeeded ? 0 : wins + 1;
  }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void ShowLives(int left);
  void ShowStrongholds(int taken, int all);
  RectTransform& SlotAt(int slot) const;
  void PlaceTank(int slot);
  Routine LoseLife(int left);
  Routine TakeStronghold(int wins, int winsNeeded);
  Routine MoveTankRoutine(int slot);

  float _speed = 2;
  std::vector<Ref<SceneObject>> tankItem, _tankExplosion;
  std::vector<Ref<Image>> PointItem;
  std::vector<Ref<SceneObject>> flagItem, _strongHoldExplosion, _targetRectTransformArray;
  Ref<SceneObject> _tankRectTransform;
  FIELDS(_speed, tankItem, _tankExplosion, PointItem, flagItem, _strongHoldExplosion,
         _targetRectTransformArray, _tankRectTransform)
};
