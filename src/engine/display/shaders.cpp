/*
 * Holds the GLSL sources as pairs of a vertex and a fragment shader, with variants switched by
 * `#define`. `SURFACE_INPUTS` gives the surface shaders their attributes and `LightAt`;
 * `BAKED_LIGHT` multiplies in the two baked pictures, placed by the coordinates from `PlaceBaked`.
 * Fog is a dot product with `uFogPlane` at the vertices, clamped only per pixel, because a value
 * clamped earlier would interpolate wrongly across large triangles. `kSurface` multiplies its
 * fogged colour by alpha at the very end, so that blending expects premultiplied colours, and
 * `uOpaque` lifts that alpha to at least 1 for solid things.
 */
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

// What the vertex shaders of all surfaces begin with.
#define SURFACE_INPUTS \
  R"(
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

// A surface shows its colour times `light`, plus `shine`. `edge` is 1 where it turns away.
struct Lighting { vec3 light, shine; float edge; };
Lighting LightAt(vec3 world) {
  vec3 n = normalize(uTurnNormals * normal), toEye = normalize(uEye - world);
  float sun = max(dot(n, uToSun), 0.0);
  float foot = 1.0 - uGround.y * (1.0 - max(n.y, 0.0)) * (1.0 - min(abs(world.y - uGround.x), 1.0));
  vec3 light = mix(uAmbientGround.rgb, uAmbientSky.rgb, n.y * 0.5 + 0.5) + uSunColor.rgb * sun;
  float glint = uGloss * sun * pow(max(dot(n, normalize(uToSun + toEye)), 1e-4), 20.0);
  float edge = 1.0 - abs(dot(n, toEye));
  return Lighting(light * foot * uBrightness,
                  uSunColor.rgb * glint + uEmission.rgb + uRim.rgb * edge * edge, edge);
}

#ifdef BAKED
uniform mat4 uShadowView, uPlanarView;
out vec4 vBakedUv;
void PlaceBaked(vec4 world) {
  vBakedUv = vec4((uShadowView * world).xy, (uPlanarView * world).xy) * 0.5 + 0.5;
}
#endif
)"

// What the fragment shaders begin with that know BAKED.
#define BAKED_LIGHT \
  R"(
#ifdef BAKED
uniform sampler2D uShadowMap, uPlanarMap;
uniform vec4 uPlanarTint;
in vec4 vBakedUv;
vec3 BakedLight() {
  return texture(uShadowMap, vBakedUv.xy).rgb * texture(uPlanarMap, vBakedUv.zw).rgb * uPlanarTint.rgb;
}
#endif
)"

const gl::ShaderSource kSurface{SURFACE_INPUTS R"(
out vec4 vColor;
out vec2 vUv;
out float vFog;
void main() {
  vec4 world = uPlacement * vec4(position, 1.0);
  gl_Position = uWorldToClip * world;
  vColor = color * uColor;
  vUv = uv * uUvScaleOffset.xy + uUvScaleOffset.zw;
  vFog = dot(uFogPlane, world);
#ifdef LIT
  Lighting lit = LightAt(world.xyz);
  vColor.rgb = vColor.rgb * lit.light + lit.shine;
#endif
#ifdef BAKED
  PlaceBaked(world);
#endif
})",
                                BAKED_LIGHT R"(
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
#ifdef BAKED
  color.rgb *= BakedLight();
#endif
  result = vec4(mix(color.rgb, uFogColor.rgb, clamp(vFog, 0.0, 1.0)), 1.0) * max(color.a, uOpaque);
})"};

// The vertex colour's alpha sorts the faces: below 0.02 they belong to the decal, from there to
// 0.98 they take the pattern, scaled by that alpha, and above they are plain. Without DECAL, the
// decal's faces move to (2, 2, 2, 1), outside the clip volume. The pattern is projected along the
// local axis that the face mostly looks along, so it needs no uv. A hit size of -1 switches the
// flash off; as the size grows from there to 1.5, the heat falls from 1 to 0 and the reach grows
// from 2.5 to 5 units.
const gl::ShaderSource kPaint{SURFACE_INPUTS R"(
uniform vec2 uRimShape;  // Intensity and hardness.
out vec4 vColor;
out vec3 vLight, vShine, vLocal, vFacing, vWorld;
out vec2 vUv;
out float vFog, vEdge;
void main() {
  vec4 world = uPlacement * vec4(position, 1.0);
  gl_Position = uWorldToClip * world;
#ifndef DECAL
  if (color.a < 0.02) gl_Position = vec4(2.0, 2.0, 2.0, 1.0);  // The faces for it leave the view.
#endif
  Lighting lit = LightAt(world.xyz);
  vColor = vec4(color.rgb * uColor.rgb, color.a);
  vLight = lit.light * max(1.0 + 1.25 * uRimShape.x * pow(max(lit.edge, 0.3), uRimShape.y), 0.0);
  vShine = lit.shine;
  vEdge = lit.edge;
  vLocal = position;
  vFacing = abs(normal);
  vWorld = world.xyz;
  vUv = uv * uUvScaleOffset.xy + uUvScaleOffset.zw;
  vFog = dot(uFogPlane, world);
#ifdef BAKED
  PlaceBaked(world);
#endif
})",
                              BAKED_LIGHT R"(
uniform sampler2D uPicture, uPattern, uDecal, uEffect;
uniform vec4 uFogColor, uPatternPlace, uEffectPlace, uEmissionA, uEmissionB, uEmissionC, uHit;
uniform vec4 uCloakColor;
uniform vec3 uCloak;  // Charge, base and speed.
uniform float uPatternShare, uEffectMode, uTime;
in vec4 vColor;
in vec3 vLight, vShine, vLocal, vFacing, vWorld;
in vec2 vUv;
in float vFog, vEdge;
out vec4 result;

vec3 Glow(vec3 pattern, vec2 at) {
  vec3 glow = mix(uEmissionA.rgb, uEmissionB.rgb, 0.5 + 0.5 * sin(uTime * 2.5 + at.x + at.y));
  glow *= smoothstep(0.6, 0.9, max(pattern.r, max(pattern.g, pattern.b)));
  if (uEffectMode < 1.5) return glow;
  bool flows = uEffectMode < 2.5;
  vec4 mask = texture(uEffect, at * uEffectPlace.xy + uEffectPlace.zw + (flows ? uTime * 0.2 : 0.0));
  return glow + uEmissionC.rgb * mask.r * mask.a * (flows ? 1.0 : 0.5 + 0.5 * sin(uTime * 4.0));
}

void main() {
  vec3 paint = vColor.rgb, glow = vShine;
#ifdef PICTURE
  paint *= texture(uPicture, vUv).rgb;
#endif
#ifdef PATTERN
  if (vColor.a >= 0.02 && vColor.a < 0.98) {
    vec2 at = vFacing.y > 0.6 ? vLocal.xz : vFacing.x > vFacing.z ? vLocal.zy : vLocal.xy;
    vec3 pattern = texture(uPattern, at * uPatternPlace.xy + uPatternPlace.zw).rgb;
    paint = mix(vColor.rgb, pattern * vColor.a, uPatternShare);
#ifdef GLOW
    glow += Glow(pattern, at) * uPatternShare * min(vLight.g * 1.5, 1.0);
#endif
  }
#endif
#ifdef DECAL
  if (vColor.a < 0.02) {
    vec4 decal = texture(uDecal, vUv);
    if (decal.a < 0.5) discard;
    paint = decal.rgb;
  }
#endif
#ifdef BAKED
  paint *= BakedLight();
#endif
  if (uHit.w > -1.0) {
    float near = max(1.0 - distance(vWorld, uHit.xyz) / (3.5 + uHit.w), 0.0);
    float heat = (1.5 - uHit.w) / 2.5;
    glow += vec3(1.6, 1.1, 0.6) * heat * heat * (0.25 + near);
  }
  result = vec4(mix(paint * vLight + glow, uFogColor.rgb, clamp(vFog, 0.0, 1.0)), 1.0);
#ifdef CLOAK
  float band = 0.5 + 0.5 * sin(vWorld.y * 9.0 - uTime * uCloak.z);
  float shimmer = (vEdge * vEdge + 0.5 * band * band) * mix(uCloak.y, 0.35, uCloak.x);
  result = mix(result * uCloak.x * uCloak.x, vec4(uCloakColor.rgb, 1.0), min(shimmer, 1.0));
#endif
})"};

// Two grids half a cell apart hold the centres of the hexagons. The nearer centre counts, and the
// larger of two projections reaches 0.5 at the cell's border, where `comb` becomes 1. `risen` cuts
// the cover off: with a charge of 0.4 it ends at v = 0.6, and a bright front lies on that line,
// fading out within 1 / 14 to each side. A wave of radius 3 lights a point at distance 3.25 by
// 0.75, before squaring; radius 0 means no wave. Both lights are added after the cut, so they also
// show beyond it.
const gl::ShaderSource kBubble{SURFACE_INPUTS R"(
out vec3 vWorld;
out vec2 vUv;
out float vEdge;
void main() {
  vec4 world = uPlacement * vec4(position, 1.0);
  gl_Position = uWorldToClip * world;
  vWorld = world.xyz;
  vUv = uv;
  vEdge = LightAt(world.xyz).edge;
})",
                               R"(
uniform vec4 uTint, uWave;  // The wave's centre and radius.
uniform float uBase, uCharge, uTime;
in vec3 vWorld;
in vec2 vUv;
in float vEdge;
out vec4 result;
void main() {
  vec2 at = vUv * vec2(26.0, 14.0) + vec2(uTime * 0.4, 0.0), cell = vec2(1.0, 1.732);
  vec2 a = abs(mod(at, cell) - cell / 2.0), b = abs(mod(at - cell / 2.0, cell) - cell / 2.0);
  vec2 inner = dot(a, a) < dot(b, b) ? a : b;
  float comb = smoothstep(0.42, 0.5, max(inner.x, dot(inner, cell / 2.0)));
  float wave = uWave.w > 0.0 ? max(1.0 - abs(distance(vWorld, uWave.xyz) - uWave.w), 0.0) : 0.0;
  float risen = 1.0 - uCharge - vUv.y, front = max(1.0 - abs(risen) * 14.0, 0.0) * min(uCharge * 20.0, 1.0);
  float light = wave * wave * 0.7 + front;
  float cover = (vEdge * vEdge * 0.8 + uBase * (1.0 + 2.5 * comb)) * step(-0.001, risen) + light;
  result = vec4(uTint.rgb + light * 0.6, 0.75) * min(cover, 1.0) * uTint.a;
})"};

// Moving a point along the ray from the eye changes its depth but not its place on the screen; a
// negative z brings it nearer. The sideways shift is multiplied by w because the division by w
// follows, so it stays equally wide on the screen at any distance.
const gl::ShaderSource kSilhouette{SURFACE_INPUTS R"(
uniform vec3 uShift;  // Its z is in the world's units.
void main() {
  vec3 world = (uPlacement * vec4(position, 1.0)).xyz;
  gl_Position = uWorldToClip * vec4(world + normalize(world - uEye) * uShift.z, 1.0);
  gl_Position.xy += uShift.xy * gl_Position.w;
})",
                                   R"(
uniform vec4 uTint;
out vec4 result;
void main() { result = vec4(uTint.rgb, 1.0); })"};

// `vHeight` is measured before flattening, so that the parts of a caster below the ground are
// discarded and cast nothing. Fog is taken where the shadow lies, not where the caster is, and
// thins it: a strength of 0.5 under half fog leaves an alpha of 0.25. The dark blue is scaled
// along with alpha, as premultiplied blending needs.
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

// Two points of different depth on one line of sight give its direction, which is normalised per
// pixel. Depth 1 is the farthest, so the sky passes the depth test only where nothing was drawn.
// `low` ends up to the fourth power: a direction with y = 0.5 takes 0.0625 of the horizon's
// colour, and all below the horizon takes the whole of it. The sun's glow starts where the dot
// product exceeds 5 / 6 and is full at 1.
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

// Positions count from the lower left corner in the units of `uScreenSize`: x = 320 on a width of
// 1280 becomes -0.5. Vertex colours are premultiplied here. A texel is multiplied by its own alpha
// unless `uPremultiplied` is 1, which keeps it as it is. Turning grey works on premultiplied
// colours because the weights are linear and alpha stays untouched.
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

// Vertices 0, 1 and 2 get the uv (0, 0), (0, 2) and (2, 0), hence corners at -1 and 3. The part
// inside the viewport runs exactly from 0 to 1, with no seam across it as two triangles would
// have.
const gl::ShaderSource kCopy{kCoverViewport, R"(
uniform sampler2D uPicture;
in vec2 vUv;
out vec4 result;
void main() { result = texture(uPicture, vUv); })"};

// Averages the four diagonal neighbours at `uReach`, given as a share of the picture's width and
// height. The pixel itself is not among them, and a reach of 0 makes a plain copy.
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

// Six samples go from the pixel towards the centre, the last one `uShare` of the way. With a share
// of 0.1, u = 0.9 steps by -0.008 and ends at 0.86. The steps shrink to nothing at the centre,
// which therefore stays sharp.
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

// Ramps up from the threshold instead of cutting hard: at 0.6, a brightness of 0.8 keeps 0.2 /
// 0.401, about half of the colour. The 1.001 keeps the divisor above zero for a threshold of 1.
// Alpha is 0, so the result is light without cover.
const gl::ShaderSource kBrightParts{kCoverViewport, R"(
uniform sampler2D uPicture;
uniform float uThreshold;
in vec2 vUv;
out vec4 result;
void main() {
  vec3 color = texture(uPicture, vUv).rgb;
  float brightness = dot(color, vec3(0.299, 0.587, 0.114));
  result = vec4(color * clamp((brightness - uThreshold) / (1.001 - uThreshold), 0.0, 1.0), 0.0);
})"};

}  // namespace engine::shaders
