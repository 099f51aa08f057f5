// Widgets that follow other objects on the canvas.
#pragma once

#include "ui/widget.h"

namespace ui {

// The line from the right edge of one node of a tree to the left edge of the next, with two
// corners. It follows both, so they may be laid out later. Put it before the nodes, to lie below.
class TreeConnector final : public Widget {
 public:
  // The corners stand halfway, or this far from the first node. Branches of one node that use the
  // same distance share their trunk, whatever their sizes.
  void Connect(RectTransform& from, RectTransform& to, float cornersAt = 0);
  // A lit line is gold: the way that the player has opened. Any other is lighter while it is
  // pointed out.
  void SetLit(bool lit, bool pointedOut = false);

 private:
  void OnLateFrame() override;

  Ref<RectTransform> _from, _to;
  float _cornersAt = 0;
  Ref<Image> _start, _middle, _end;
  FIELDS(_start, _middle, _end)
};

// A hand that taps on a control, with a speech bubble beside it. It lets all touches through, and
// shows only while its target does.
class HandTip final : public Widget {
 public:
  // Without a text there is no bubble.
  void PointAt(RectTransform& target, std::string text = {});
  void Hide();
  // Grows for a moment, so that the player looks at it.
  void Stir() const;

 private:
  void OnLateFrame() override;

  Ref<RectTransform> _target;
  Ref<RectTransform> _pointer, _arm, _bubble;
  Ref<Text> _text;
  FIELDS(_pointer, _arm, _bubble, _text)
};

}  // namespace ui
