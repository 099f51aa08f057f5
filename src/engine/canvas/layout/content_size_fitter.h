#pragma once

#include "engine/canvas/layout/layout.h"

namespace engine {

// Gives its rectangle the size that the object asks for; it grows around the pivot.
class ContentSizeFitter final : public LayoutController {
 public:
  enum class Fit { Unconstrained, MinSize, PreferredSize };

  Fit HorizontalFit() const { return _horizontalFit; }
  void SetHorizontalFit(Fit fit) { Change(_horizontalFit, fit); }
  Fit VerticalFit() const { return _verticalFit; }
  void SetVerticalFit(Fit fit) { Change(_verticalFit, fit); }

  // None along an axis that it leaves alone.
  std::optional<float> FittedSize(Axis::Index axis) const;
  void FitSelf(Axis::Index axis) override;

 private:
  Fit _horizontalFit = Fit::Unconstrained, _verticalFit = Fit::Unconstrained;
  FIELDS(_horizontalFit, _verticalFit)
};

}  // namespace engine
