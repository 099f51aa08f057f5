#pragma once

#include "engine/animation/curve.h"
#include "engine/canvas/graphics/mesh_effects.h"
#include "engine/world/hook.h"
#include "ui/widget.h"

// Shows the cells of the image's sprite sheet one after another. Row 0 is the top one.
class UITween_FlipBook final : public ui::Wired<MeshEffect> {
 public:
  enum class SheetMode { WholeSheet, SingleRow };

  void Play();
  void Stop();
  void SetSeed();
  // Column and row.
  glm::ivec2 Cell() const { return _cell; }

  void ModifyMesh(CanvasMesh& mesh) override;

  bool PlayOnFirstFrame = false, RandomRow = true, Loop = false, IsPlaying = false;
  Vector2 Tiles{1};
  SheetMode Mode = SheetMode::WholeSheet;
  MinMaxCurve StartRow, FrameOverTime = Curve::Linear(0, 0, 1, 1);
  float Duration = 1;
  int StartFrame = 0;
  // `OnStart` is the name of a hook of every component.
  Hook<> OnStart_, OnStop, OnFinish, OnLoop;

 private:
  void Wire(ui::Wiring& w) override;
  void OnStart() override;
  Routine Run();
  void Draw(float share);
  glm::ivec2 Grid() const {
    return {std::max(1, TruncateToInt(Tiles.x)), std::max(1, TruncateToInt(Tiles.y))};
  }

  glm::ivec2 _cell{0};
  int seed = 0;
  FIELDS(PlayOnFirstFrame, Tiles, Mode, RandomRow, StartRow, Duration, FrameOverTime, StartFrame,
         Loop, OnStart_, OnStop, OnFinish, OnLoop)
};
