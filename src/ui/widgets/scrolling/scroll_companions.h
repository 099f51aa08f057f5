#pragma once

#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "ui/widget.h"

// Ticks each time the content of the scroll view beside it has moved by one item.
class ScrollerSound final : public ui::Widget {
 public:
  bool _horizontal = false;
  Link<RectTransform> _content, _item;

 private:
  void OnFrame() override;

  Vector2 _oldPosition{0};
  float _totalScrolled = 0;
  FIELDS(_horizontal, _content, _item)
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
