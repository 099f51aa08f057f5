// The shaders must run fluently on a software driver, where every instruction for a pixel counts:
// all light is worked out at the vertices.
#pragma once

#include "engine/display/gl_objects.h"

namespace engine::shaders {

// Knows LIT, TEXTURED and BAKED.
extern const gl::ShaderSource kSurface;
// Both as docs/drawing.md tells. The first knows CLOAK and BAKED.
extern const gl::ShaderSource kPaint, kBubble;
// One colour, moved aside on the screen and away from the camera.
extern const gl::ShaderSource kSilhouette;
extern const gl::ShaderSource kShadow;
extern const gl::ShaderSource kSky;
// Knows TEXTURED.
extern const gl::ShaderSource kFlat;
// Each of these fills the viewport from a picture.
extern const gl::ShaderSource kCopy, kBlur, kRadialBlur, kBrightParts;

}  // namespace engine::shaders
