/*
 * Steps through a sprite sheet by narrowing the image's texture coordinates to one cell. `Run`
 * counts the time at the end of each frame, `Draw` turns the share into a cell, and `ModifyMesh`
 * applies that cell to the quads. The seed stays fixed through a pass, so a random row doesn't
 * change between frames.
 */
#include "ui/widgets/tweens/flip_book.h"

#include "engine/canvas/graphics/canvas_mesh.h"
#include "engine/canvas/graphics/image.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UITween_FlipBook)
    .Operation("Play", &UITween_FlipBook::Play)
    .Operation("Stop", &UITween_FlipBook::Stop);

void UITween_FlipBook::Wire(ui::Wiring& w) { w.Needs<Image>(); }

void UITween_FlipBook::OnStart() {
  if (PlayOnFirstFrame) Play();
}

void UITween_FlipBook::Play() {
  OnStart_.Raise();
  StopAll();
  Start(Run());
  // In time for the first picture, since `Run` waits for the end of the frame before it draws.
  SetSeed();
}

void UITween_FlipBook::Stop() {
  StopAll();
  IsPlaying = false;
  OnStop.Raise();
}

void UITween_FlipBook::SetSeed() {
  seed = TruncateToInt(glm::length(Object().Position()) * Time::FrameCount());
}

Routine UITween_FlipBook::Run() {
  IsPlaying = true;
  for (float time = 0; time <= Duration;) {
    co_await EndOfFrame{};
    time += Time::DeltaTime();
    // The time beyond the end is dropped, and a new seed can pick another row. Without `Loop` the
    // last share may lie slightly above 1.
    if (time > Duration && Loop) {
      SetSeed();
      OnLoop.Raise();
      time = 0;
    }
    Draw(Duration > 0 ? time / Duration : 1);
  }
  IsPlaying = false;
  OnFinish.Raise();
}

// The sheet repeats: behind its last cell comes the first.
void UITween_FlipBook::Draw(float share) {
  const glm::ivec2 grid = Grid();
  const float progress = FrameOverTime.Evaluate(share);
  int64_t frame = StartFrame;
  if (Mode == SheetMode::WholeSheet) {
    // On a sheet of 4 by 2 a progress of 0.5 gives frame 4, which is column 0 of row 1.
    frame += TruncateToInt(progress * grid.x * grid.y);
  } else {
    Random::Shared().Reseed(seed);
    const float chance = Random::Shared().Value();
    frame +=
        TruncateToInt(progress * grid.x) +
        int64_t{grid.x} * TruncateToInt(RandomRow ? chance * grid.y : StartRow.Evaluate(0, chance));
  }
  // A negative `StartFrame` would make the remainders below negative.
  frame = std::max<int64_t>(frame, 0);
  Change(_cell, glm::ivec2(frame % grid.x, frame / grid.x % grid.y));
}

void UITween_FlipBook::ModifyMesh(CanvasMesh& mesh) {
  // Texture coordinates count from the bottom, rows from the top. On a 4 by 2 sheet, cell (1, 0)
  // has the corner (1, 1), so the middle of the image maps to (0.375, 0.75).
  const Vector2 corner(_cell.x, Grid().y - 1 - _cell.y);
  for (Quad& quad : mesh.quads) {
    for (Vertex2D& vertex : quad) vertex.uv = (corner + vertex.uv) / Vector2(Grid());
  }
}
