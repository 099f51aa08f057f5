// Room for the cut-out of a screen. Nothing here moves by itself on this platform.
#pragma once

#include "engine/graphics/screen.h"
#include "engine/world/world.h"
#include "ui/widget.h"

class IphoneXspacing final : public ui::Widget {
 public:
  void OffsetOrientation(Screen::Orientation orientation);
  void RollBackOffsetOrientation(Screen::Orientation orientation);
  // For a clone of another part, which is to stand where that one did at first.
  void Copy(const IphoneXspacing& spacing);

  float InitialX = 0;

 private:
  void OnCreated() override;

  Screen::Orientation _affectedOrientation = Screen::Orientation::Landscape;
  float _offset = 0;
  FIELDS(_affectedOrientation, _offset)
};

class IphoneXscaling final : public ui::Widget {
 public:
  void CheckScale() { _orientation = Service<Screen>().GetOrientation(); }

 private:
  void OnEnabled() override { CheckScale(); }
  void OnFrame() override { CheckScale(); }

  Vector3 _offset{0};
  Screen::Orientation _orientation = Screen::Orientation::Landscape;
  FIELDS(_offset)
};
