#include "engine/display/shaders.h"

namespace engine::shaders {
namespace {

// One triangle that covers the viewport, as far away as can be.
constexpr const char* kCoverViewport = R"(
out vec2 vUv;
void main() {
  vUv = vec2(gl_VertexID & 2, (gl_VertexID << 1) & 2);
  gl_Position = vec4(vUv * 2.0 - 1.0, 1.0, 1.0);
})";

}  // namespace

const gl::ShaderSource kSurface{R"(
layout(location = 0) in vec3 position;
layout(location = 1) in vec3 normal;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
uniform mat4 uPlacement, uWorldToClip;
uniform mat3 uTurnNormals;
uniform vec4 uColor, uUvScaleOffset, uFogPlane;
uniform vec4 uSunColor, uAmbientSky, uAmbientGround, uEmission, uRim;
uniform vec3 uToSun, uEye;
uniform vec2 uGround;  // Its height, and how much it darkens the foot of a wall.
uniform float uGloss, uBrightness;
out vec4 vColor;
out vec2 vUv;
out float vFog;

vec3 Light(vec3 paint, vec3 world) {
  vec3 n = normalize(uTurnNormals * normal), toEye = normalize(uEye - world);
  float sun = max(dot(n, uToSun), 0.0);
  float foot = 1.0 - uGround.y * (1.0 - max(n.y, 0.0)) * (1.0 - min(abs(world.y - uGround.x), 1.0));
  vec3 light = mix(uAmbientGround.rgb, uAmbientSky.rgb, n.y * 0.5 + 0.5) + uSunColor.rgb * sun;
  float glint = uGloss * sun * pow(max(dot(n, normalize(uToSun + toEye)), 1e-4), 20.0);
  float edge = 1.0 - abs(dot(n, toEye));
  return paint * light * foot * uBrightness + uSunColor.rgb * glint + uEmission.rgb + uRim.rgb * edge * edge;
}

void main() {
  vec4 world = uPlacement * vec4(position, 1.0);
  gl_Position = uWorldToClip * world;
  vColor = color * uColor;
  vUv = uv * uUvScaleOffset.xy + uUvScaleOffset.zw;
  vFog = dot(uFogPlane, world);
#ifdef LIT
  vColor.rgb = Light(vColor.rgb, world.xyz);
#endif
})",
                                R"(
uniform sampler2D uPicture;
uniform vec4 uFogColor;
uniform float uOpaque;
in vec4 vColor;
in vec2 vUv;
in float vFog;
out vec4 result;
void main() {
  vec4 color = vColor;
#ifdef TEXTURED
  color *= texture(uPicture, vUv);
#endif
  result = vec4(mix(color.rgb, uFogColor.rgb, clamp(vFog, 0.0, 1.0)), 1.0) * max(color.a, uOpaque);
})"};

const gl::ShaderSource kShadow{R"(
layout(location = 0) in vec3 position;
uniform mat4 uPlacement, uWorldToClip, uFlatten;
uniform vec4 uFogPlane;
uniform vec2 uGround;
out float vFog, vHeight;
void main() {
  vec4 world = uPlacement * vec4(position, 1.0), flattened = uFlatten * world;
  gl_Position = uWorldToClip * flattened;
  vFog = dot(uFogPlane, flattened);
  vHeight = world.y - uGround.x;
})",
                               R"(
uniform float uStrength;
in float vFog, vHeight;
out vec4 result;
void main() {
  if (vHeight < -0.01) discard;
  result = vec4(0.02, 0.05, 0.14, 1.0) * uStrength * (1.0 - clamp(vFog, 0.0, 1.0));
})"};

const gl::ShaderSource kSky{R"(
uniform mat4 uClipToWorld;
out vec3 vDirection;
vec3 ToWorld(vec2 at, float depth) {
  vec4 world = uClipToWorld * vec4(at, depth, 1.0);
  return world.xyz / world.w;
}
void main() {
  vec2 at = vec2(gl_VertexID & 2, (gl_VertexID << 1) & 2) * 2.0 - 1.0;
  vDirection = ToWorld(at, 0.9) - ToWorld(at, -1.0);
  gl_Position = vec4(at, 1.0, 1.0);
})",
                            R"(
uniform vec4 uTop, uHorizon, uSunColor;
uniform vec3 uToSun;
in vec3 vDirection;
out vec4 result;
void main() {
  vec3 direction = normalize(vDirection);
  float low = 1.0 - max(direction.y, 0.0), glow = max(dot(direction, uToSun) * 6.0 - 5.0, 0.0);
  low *= low;
  glow *= glow;
  result = vec4(mix(uTop.rgb, uHorizon.rgb, low * low) + uSunColor.rgb * glow * glow * 0.6, 1.0);
})"};

const gl::ShaderSource kFlat{R"(
layout(location = 0) in vec2 position;
layout(location = 2) in vec2 uv;
layout(location = 3) in vec4 color;
uniform vec2 uScreenSize;
uniform vec4 uColor;
out vec4 vColor;
out vec2 vUv;
void main() {
  gl_Position = vec4(position / uScreenSize * 2.0 - 1.0, 0.0, 1.0);
  vColor = color * uColor;
  vColor.rgb *= vColor.a;
  vUv = uv;
})",
                             R"(
uniform sampler2D uPicture;
uniform float uGrey, uPremultiplied;
in vec4 vColor;
in vec2 vUv;
out vec4 result;
void main() {
  result = vColor;
#ifdef TEXTURED
  vec4 texel = texture(uPicture, vUv);
  result *= vec4(texel.rgb * max(texel.a, uPremultiplied), texel.a);
#endif
  result.rgb = mix(result.rgb, vec3(dot(result.rgb, vec3(0.299, 0.587, 0.114))), uGrey);
})"};

const gl::ShaderSource kCopy{kCoverViewport, R"(
uniform sampler2D uPicture;
in vec2 vUv;
out vec4 result;
void main() { result = texture(uPicture, vUv); })"};

const gl::ShaderSource kBlur{kCoverViewport, R"(
uniform sampler2D uPicture;
uniform vec2 uReach;
in vec2 vUv;
out vec4 result;
void main() {
  vec2 across = vec2(uReach.x, -uReach.y);
  result = (texture(uPicture, vUv + uReach) + texture(uPicture, vUv - uReach) +
            texture(uPicture, vUv + across) + texture(uPicture, vUv - across)) / 4.0;
})"};

const gl::ShaderSource kRadialBlur{kCoverViewport, R"(
uniform sampler2D uPicture;
uniform float uShare;
in vec2 vUv;
out vec4 result;
void main() {
  vec2 stride = (0.5 - vUv) * uShare / 5.0;
  result = vec4(0.0);
  for (int i = 0; i < 6; ++i) result += texture(uPicture, vUv + stride * float(i)) / 6.0;
})"};

}  // namespace engine::shaders
