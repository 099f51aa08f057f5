/*
 * Paints the cameras in order, then the draw list on top, into one kept frame surface that it
 * returns. A camera with a target texture paints into that texture's surface instead. Effects run
 * on a camera's area before the next camera starts, so they also touch what earlier cameras left
 * there.
 */
#include "engine/display/frame_painter.h"

#include "engine/graphics/screen.h"
#include "engine/graphics/still_picture.h"

namespace engine {

const gl::Surface& FramePainter::Paint(World& world) {
  _cache.DropOrphans();
  _effects.DropOrphans();
  _multisampled.DropOrphans();

  const Screen& screen = world.Service<Screen>();
  gl::Fit(_frame, screen.Width(), screen.Height(), gl::Surface::Depth::With);
  _frame->Bind(_frame->Area());
  glClearColor(0, 0, 0, 1);
  glClear(GL_COLOR_BUFFER_BIT);

  const Stage& stage = world.Service<Stage>();
  for (const Camera* camera : stage.CamerasInOrder()) {
    if (!camera->PixelArea().IsEmpty()) PaintCamera(*camera, stage);
  }
  _flat.Paint(world.Service<DrawList>(), *_frame);
  return *_frame;
}

void FramePainter::PaintCamera(const Camera& camera, const Stage& stage) {
  const auto target = camera.targetTexture.Get();
  // A still camera is left alone while the cache holds a surface for its target.
  if (target && camera.GetComponent<StillPicture>() && _cache.HasSurface(*target)) return;
  const CameraView view = stage.ViewOf(camera);
  const gl::Surface& surface = target ? _cache.SurfaceOf(*target) : *_frame;
  const PixelRect area = gl::ToPixels(camera.PixelArea());

  // What earlier cameras have left is not among the samples.
  if (_samples > 1 && camera.clear != Camera::Clear::Keep) {
    auto& fine = _multisampled.Of(camera);
    // As large as the whole surface, not just the area: samples can be resolved only between equal
    // rectangles.
    gl::Fit(fine, surface.Area().width, surface.Area().height, gl::Surface::Depth::With, _samples);
    fine->Bind(area);
    _scene.Paint(camera, view);
    fine->CopyTo(area, surface, area);
  } else {
    surface.Bind(area);
    _scene.Paint(camera, view);
  }
  _effects.Paint(camera, surface, area);
}

}  // namespace engine
