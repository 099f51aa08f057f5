/*
 * Holds an object's own sizes and weights, and a flag that takes it out of its parent's group.
 * `Measure` applies the values after asking the object's group or graphic, and
 * `LayoutGroup::IsMember` reads the flag. Both look for an enabled element only, so switching it
 * off brings back the measured sizes and the place in the group.
 */
#pragma once

#include "engine/canvas/canvas_element.h"

namespace engine {

// Overrules what its object asks of a layout group or a fitter. A negative value says nothing.
class LayoutElement final : public CanvasElement {
 public:
  float MinWidth() const { return _minWidth; }
  float MinHeight() const { return _minHeight; }
  float PreferredWidth() const { return _preferredWidth; }
  float PreferredHeight() const { return _preferredHeight; }
  float FlexibleWidth() const { return _flexibleWidth; }
  float FlexibleHeight() const { return _flexibleHeight; }
  void SetMinWidth(float width) { Change(_minWidth, width); }
  void SetMinHeight(float height) { Change(_minHeight, height); }
  void SetPreferredWidth(float width) { Change(_preferredWidth, width); }
  void SetPreferredHeight(float height) { Change(_preferredHeight, height); }
  // Weights share out the spare room of a linear layout: 80 spare units split 20 to 60 between
  // weights of 1 and 3.
  void SetFlexibleWidth(float weight) { Change(_flexibleWidth, weight); }
  void SetFlexibleHeight(float weight) { Change(_flexibleHeight, weight); }
  Vector2 PreferredSize() const { return {_preferredWidth, _preferredHeight}; }
  void SetPreferredSize(Vector2 size);

  // The parent's group then leaves the object where it is.
  bool IgnoreLayout() const { return _ignoreLayout; }
  void SetIgnoreLayout(bool ignore) { Change(_ignoreLayout, ignore); }

  void Overrule(Axis::Index axis, LayoutSize& size) const;

 private:
  // With -1 everywhere, a new element changes nothing until a setter is called.
  float _minWidth = -1, _minHeight = -1, _preferredWidth = -1, _preferredHeight = -1;
  float _flexibleWidth = -1, _flexibleHeight = -1;
  bool _ignoreLayout = false;
  FIELDS(_minWidth, _minHeight, _preferredWidth, _preferredHeight, _flexibleWidth, _flexibleHeight,
         _ignoreLayout)
};

}  // namespace engine
