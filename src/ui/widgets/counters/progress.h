#pragma once

#include "engine/canvas/graphics/image.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

// A row of marks that are ticked one by one.
class ObjectiveCheckBox final : public ui::Widget {
 public:
  void Complete();

  // `_completed` follows the last step, and every call after it.
  Hook<> _completed, _step;

 private:
  void OnStart() override;

  std::vector<Ref<Image>> _checkBoxes;
  size_t _index = 0;
  FIELDS(_checkBoxes, _completed, _step)
};

// Gives its rectangle a share of its full size.
class ProgressBar final : public ui::Widget {
 public:
  float Progress() const { return progress; }
  // In percent; more than 100 shows as 100.
  void SetProgress(float percent);

  float fullWidth = 200, fullHeight = 16;
  bool horizontal = true;

 private:
  void Wire(ui::Wiring& w) override;
  void OnCreated() override { SetProgress(progress); }

  float progress = 0;
  FIELDS(fullWidth, fullHeight, horizontal, progress)
};
