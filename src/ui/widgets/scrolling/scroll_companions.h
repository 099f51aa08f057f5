#pragma once

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "ui/widget.h"

// Ticks each time the player has moved the scroll view or list beside it by one item. The builder
// adds it to every view.
class ScrollerSound final : public Component {
 public:
  // Whether it is heard in views that scroll sideways, or in those that scroll up and down.
  bool _horizontal = true;

 private:
  void OnLateFrame() override;
  bool IsMovedByPlayer(const ScrollView& view) const;
  // The way from one item to the next; 0 while the view has no items in a row.
  float Step(const RectTransform& content);

  std::optional<uint32_t> _seenRevision;
  Ref<RectTransform> _item;
  float _oldPosition = 0, _totalScrolled = 0;
  FIELDS(_horizontal)
};

// Gives the grid beside it as many columns, or rows, as its size holds.
class DynamicGridSize final : public ui::Widget {
  void OnStart() override;
  void Fit();
};

// Shows a ripple where a finger lands: the first image shrinks and the second grows, as both fade.
class ScreenClickController final : public ui::Widget {
 public:
  bool CanTrack() const { return _candetect && _canChange; }
  // At a point of the marker's parent.
  void GenerateObj(Vector2 vector);

  Event<Vector2> Positionoffset;

 private:
  void Wire(ui::Wiring& w) override;
  void OnLateFrame() override;
  void OnDisabled() override;
  Routine Ripple();

  Ref<SceneObject> _clickObj;
  Ref<Image> _imageOne, _imageTwo;
  bool _candetect = false, _canChange = true;
  FIELDS(_clickObj, _imageOne, _imageTwo)
};
