#pragma once

#include <functional>
#include <vector>

#include "ui/window.h"

class ModeItem;

// Presents a mode that has just been unlocked: a copy of its card flies from the middle of the
// screen into the row, which opens a gap for it. The tutorial appends this window and calls `Init`,
// then `PlayUnlockMode`, whose `startMove` calls `PlayCrads`.
class ModeUnlockController final : public GameScreen::Window {
 public:
  using Action = std::function<void()>;

  // Hides the row's card and closes its gap. `row` are the cards in view.
  void Init(ModeItem& unlocked, const std::vector<ModeItem*>& row);
  // Opens the gap.
  void PlayCrads(float duration, Action complete = {});
  // Flies the copy into the gap, and closes the window.
  void PlayUnlockMode(float delay, float duration, Action startMove = {}, Action complete = {});

 private:
  void OnDisabled() override;
  void SetGap(float share);
  void ResetCradsState();

  Ref<ModeItem> _unlocked;
  std::vector<Ref<ModeItem>> _following;

  Ref<SceneObject> _startPoint;
  Ref<ModeItem> _modeData;
  FIELDS_AND(GameScreen::Window, _startPoint, _modeData)
};
