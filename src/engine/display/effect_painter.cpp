/*
 * Runs a camera's enabled effects over the area it has just drawn: bloom, motion blur, radial blur
 * and blur, each starting from what the one before left there. The effects copy the area into
 * surfaces kept for that camera and blend from those back into it. The half and quarter surfaces
 * are shared between the effects, so each effect refills the ones it reads.
 */
#include "engine/display/effect_painter.h"

namespace engine {
namespace {

constexpr float kMostPasses = 10;
// At a share of 1 the old picture would cover the new one wholly and then be kept again, so the
// view would freeze.
constexpr float kMostLingering = 0.92f;

template <class Effect>
const Effect* Running(const Camera& camera) {
  const Effect* effect = camera.GetComponent<Effect>();
  return effect && effect->Enabled() ? effect : nullptr;
}

const gl::Surface& Smaller(std::optional<gl::Surface>& surface, PixelRect area, int divisor) {
  gl::Fit(surface, area.width / divisor, area.height / divisor, gl::Surface::Depth::Without);
  return *surface;
}

// With the program in use.
void Pass(const gl::Surface& from, const gl::Surface& to) {
  to.Bind(to.Area());
  glBindTexture(GL_TEXTURE_2D, from.Picture());
  gl::SetBlend(gl::Blend::Off);
  gl::DrawOverViewport();
}

}  // namespace

void EffectPainter::Paint(const Camera& camera, const gl::Surface& surface, PixelRect area) {
  const Picture picture{surface, area, _scratch.Of(camera)};
  if (const auto* bloom = Running<BloomEffect>(camera); bloom && bloom->intensity > 0)
    Bloom(picture, *bloom);
  // Without motion blur the kept picture is dropped, so that switching it on again does not mix in
  // a view from long ago.
  const auto* motion = Running<MotionBlur>(camera);
  if (motion && motion->blurAmount > 0)
    Linger(picture, *motion);
  else
    picture.scratch.previous.reset();
  if (const auto* radial = Running<RadialBlur>(camera); radial && radial->strength > 0)
    Smear(picture, *radial);
  if (const auto* blur = Running<BlurEffect>(camera); blur && blur->iterations > 0)
    Blur(picture, *blur);
}

void EffectPainter::Bloom(const Picture& picture, const BloomEffect& effect) {
  constexpr float kPasses = 3, kSpread = 1;
  const gl::Surface& half = Smaller(picture.scratch.half, picture.area, 2);
  const gl::Surface& quarter = Smaller(picture.scratch.quarter, picture.area, 4);
  picture.surface.CopyTo(picture.area, half, half.Area());
  _brightParts.Use().Set("uThreshold", Clamp01(effect.threshold));
  Pass(half, quarter);
  const gl::Surface& glow = Spread(picture, kPasses, kSpread);

  picture.surface.Bind(picture.area);
  _copy.Use();
  glBindTexture(GL_TEXTURE_2D, glow.Picture());
  glEnable(GL_BLEND);
  // Adds the glow times the intensity and takes nothing from the picture: at 0.5, a glow of 0.4
  // adds 0.2.
  glBlendColor(0, 0, 0, Clamp01(effect.intensity));
  glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE);
  gl::DrawOverViewport();
}

void EffectPainter::Blur(const Picture& picture, const BlurEffect& effect) {
  const gl::Surface& half = Smaller(picture.scratch.half, picture.area, 2);
  const gl::Surface& quarter = Smaller(picture.scratch.quarter, picture.area, 4);
  picture.surface.CopyTo(picture.area, half, half.Area());
  half.CopyTo(half.Area(), quarter, quarter.Area());
  const float passes = std::min(effect.iterations, kMostPasses);
  // The passes serve as the share too: 0.4 mixes in 40 percent, and from 1 on the blur replaces
  // the picture.
  MixIn(picture, Spread(picture, passes, effect.blurSpread), passes);
}

// Expects `quarter` to be filled. The passes alternate between two surfaces, since one cannot be
// read while it is drawn on, and the swap leaves `from` at the newest result. A fraction weakens
// the last pass: 2.5 passes with a spread of 1 reach 0.5, 1.5 and, halved, 1.25 pixels of the
// small copy.
const gl::Surface& EffectPainter::Spread(const Picture& picture, float passes, float blurSpread) {
  const gl::Surface* from = &*picture.scratch.quarter;
  const gl::Surface* to = &Smaller(picture.scratch.quarterSpare, picture.area, 4);
  const Vector2 size(from->Area().width, from->Area().height);
  for (int pass = 0; pass < passes; ++pass) {
    _blur.Use().Set("uReach", (0.5f + pass * blurSpread) * Clamp01(passes - pass) / size);
    Pass(*from, *to);
    std::swap(from, to);
  }
  return *from;
}

void EffectPainter::Smear(const Picture& picture, const RadialBlur& effect) {
  const gl::Surface& half = Smaller(picture.scratch.half, picture.area, 2);
  const gl::Surface& smeared = Smaller(picture.scratch.halfSpare, picture.area, 2);
  picture.surface.CopyTo(picture.area, half, half.Area());
  _radialBlur.Use().Set("uShare", Clamp01(effect.strength / 10));
  Pass(half, smeared);
  // From a strength of 0.25 up the smeared copy replaces the picture; below that it fades in.
  MixIn(picture, smeared, 4 * effect.strength);
}

void EffectPainter::Linger(const Picture& picture, const MotionBlur& effect) {
  auto& previous = picture.scratch.previous;
  const bool first =
      gl::Fit(previous, picture.area.width, picture.area.height, gl::Surface::Depth::Without);
  // A new or resized surface holds no earlier frame yet. The copy comes after the mix, so older
  // frames linger on, ever fainter.
  if (!first) MixIn(picture, *previous, std::min(effect.blurAmount, kMostLingering));
  picture.surface.CopyTo(picture.area, *previous, previous->Area());
}

void EffectPainter::MixIn(const Picture& picture, const gl::Surface& source, float share) {
  picture.surface.Bind(picture.area);
  _copy.Use();
  glBindTexture(GL_TEXTURE_2D, source.Picture());
  (share < 1 ? glEnable : glDisable)(GL_BLEND);
  glBlendColor(0, 0, 0, share);
  glBlendFunc(GL_CONSTANT_ALPHA, GL_ONE_MINUS_CONSTANT_ALPHA);
  gl::DrawOverViewport();
}

}  // namespace engine
