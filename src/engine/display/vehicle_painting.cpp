// The shaders of vehicles and their shields; docs/drawing.md tells their values.
#include "engine/display/scene_painter.h"

namespace engine {
namespace {

// Wrapped, so that a float keeps its precision.
float ShaderTime() { return static_cast<float>(std::fmod(Time::Now().seconds, 1000 * kPi)); }

// Scale in xy and offset in zw, the order in which the shaders apply them to a uv.
Vector4 PlaceOf(const Material& material, std::string_view picture) {
  return {material.GetTextureScale(picture), material.GetTextureOffset(picture)};
}

// Gives 1, 2 or 3 for the flag that is set, which the shader tells apart at 1.5 and 2.5. It relies
// on one flag at most: the first two together would add up to 3 and pass for the third.
float EffectMode(const Material& material) {
  return material.GetFloat("_EFFECTMODE_TYPEA") + 2 * material.GetFloat("_EFFECTMODE_TYPEB") +
         3 * material.GetFloat("_EFFECTMODE_TYPEC");
}

void SetGlow(gl::Program& program, const Material& material) {
  program.Set("uEffectMode", EffectMode(material));
  program.Set("uEffectPlace", PlaceOf(material, "_EffectMap"));
  program.Set("uEmissionA", material.GetColor("_EmissionA", Color::Black()));
  program.Set("uEmissionB", material.GetColor("_EmissionB", Color::Black()));
  program.Set("uEmissionC", material.GetColor("_EmissionC", Color::Black()));
  // A material without a hit gets the size -1, at which the shader skips the flash.
  program.Set("uHit", Vector4(Vector3(material.GetVector("_HitPosition")),
                              material.GetFloat("_HitSize", -1)));
}

}  // namespace

// A software driver runs every branch of a shader for every pixel, and one that may discard even
// for the hidden ones. So each program has only what its material uses.
gl::Program& ScenePainter::PaintProgramFor(const DrawItem& item, const Shot& shot) {
  const Material& material = *item.material;
  const bool pattern = material.GetTexture("_PatternMap") && material.GetFloat("_PatternLerp") > 0;
  const bool mayGlow = shot.maximumLod >= ShaderGlobals::kLodOfFineLight;
  // The order fixes each feature's bit in the key, and the names must match the `#ifdef`s of
  // `kPaint`. GLOW needs PATTERN, as its code stands inside that block.
  const std::pair<const char*, bool> features[] = {
      {"PICTURE", material.GetTexture("_MainTex") != nullptr},
      {"DECAL", material.GetTexture("_DecalMap") != nullptr},
      {"PATTERN", pattern},
      {"GLOW", pattern && mayGlow && EffectMode(material) > 0.5f},
      {"CLOAK", material.IsBlended()},
      {"BAKED", IsBaked(shot, item)}};
  // The first feature ends in the highest of six bits: PICTURE and PATTERN alone give 101000,
  // which is 40.
  unsigned key = 0;
  for (const auto& [name, used] : features) key = key << 1 | used;
  if (const auto known = _paints.find(key); known != _paints.end()) return known->second;

  std::string defines;
  for (const auto& [name, used] : features) {
    if (used) defines += fmt::format("#define {}\n", name);
  }
  // Programs are kept for as long as the painter. A map does not move its entries, so the pointer
  // in `Shot::inUse` stays good when others are added.
  return _paints.try_emplace(key, shaders::kPaint, std::move(defines)).first->second;
}

void ScenePainter::BindPicture(gl::Program& program, const Material& material, const char* name,
                               const char* sampler, int unit) {
  const auto picture = material.GetTexture(name);
  if (!picture) return;
  glActiveTexture(GL_TEXTURE0 + unit);
  _cache.Bind(*picture, Texture::Wrap::Repeat);
  // Other painters bind to the active unit and count on it being 0.
  glActiveTexture(GL_TEXTURE0);
  program.SetUnit(sampler, unit);
}

void ScenePainter::PaintVehicle(Shot& shot, const DrawItem& item) {
  const Material& material = *item.material;
  const bool cloaked = material.IsBlended();
  gl::Program& program = Use(PaintProgramFor(item, shot), shot);
  SetLitValues(program, item);
  SetGlow(program, material);
  // When cloaked, the material's colour goes to the shimmer instead, as `uCloakColor`.
  program.Set("uColor", cloaked ? Color() : material.GetColor());
  program.Set("uFogColor", shot.air.skyHorizon);
  program.Set("uTime", ShaderTime());
  program.Set("uRimShape",
              Vector2(material.GetFloat("_RimIntensity"), material.GetFloat("_RimHardness", 1)));
  program.Set("uUvScaleOffset", PlaceOf(material, "_MainTex"));
  program.Set("uPatternPlace", PlaceOf(material, "_PatternMap"));
  program.Set("uPatternShare", material.GetFloat("_PatternLerp"));
  BindPicture(program, material, "_MainTex", "uPicture", 0);
  BindPicture(program, material, "_DecalMap", "uDecal", 1);
  BindPicture(program, material, "_PatternMap", "uPattern", 2);
  BindPicture(program, material, "_EffectMap", "uEffect", 3);

  glEnable(GL_CULL_FACE);
  // Needed even when blended, since the cloak's first pass exists only to write depth.
  glDepthMask(true);
  gl::SetBlend(cloaked ? gl::Blend::Over : gl::Blend::Off);
  if (cloaked) {
    program.Set("uCloakColor", material.GetColor());
    // The shader scales the painted vehicle by the charge squared: at 0.5 a quarter of it remains
    // beneath the shimmer, at 0 nothing.
    program.Set("uCloak", Vector3(material.GetFloat("_Charge"), material.GetFloat("_Base"),
                                  material.GetFloat("_MoveSpeed")));
    // Its depth first, or its insides would show.
    glColorMask(false, false, false, false);
    DrawMesh(program, item);
    glColorMask(true, true, true, true);
  }
  // After a depth pass only the nearest faces still pass, at equal depth, so each pixel is blended
  // once.
  DrawMesh(program, item);
  if (material.Shader() == "Paint/Outline") PaintOutline(shot, item);
}

// Copies that peep out from behind it: faces pushed along their normals would part at hard edges.
void ScenePainter::PaintOutline(Shot& shot, const DrawItem& item) {
  constexpr float kBehind = 1.2f, kHeightsPerUnit = 0.085f, kFarAway = 100;
  const Material& material = *item.material;
  // Half the default field of view doubles the outline; the lower limit of 1 keeps the divisor
  // from reaching zero.
  const float zoom = material.GetFloat("_CameraDefaultFov", 60) /
                     std::max(material.GetFloat("_CameraCurrentFov", 60), 1.f);
  const float thinning =
      1 + item.distance / kFarAway / material.GetFloat("_OutlineDistStrength", 1);
  // With a thickness of 1, no zoom, a distance of 100 and a strength of 1, thinning is 2 and the
  // width 0.5 * 0.085 = 0.0425 in clip units.
  const float width =
      kHeightsPerUnit * std::min(material.GetFloat("_OutlineThick") * zoom / thinning,
                                 material.GetFloat("_OutlineMaxThick", 1));
  gl::Program& program = Use(_silhouette, shot);
  program.Set("uTint", material.GetColor("_OutlineColor"));
  // Each copy goes to one diagonal and lies 1.2 units behind, so the vehicle's own depth hides all
  // but the rim. Blending, culling and depth writing remain as `PaintVehicle` set them.
  for (const Vector2& side : {Vector2(1, 1), Vector2(1, -1), Vector2(-1, -1), Vector2(-1, 1)}) {
    program.Set("uShift", Vector3(side.x * width / shot.aspect, side.y * width, kBehind));
    DrawMesh(program, item);
  }
}

void ScenePainter::PaintHiddenParts(Shot& shot, const DrawItem& item) {
  gl::Program& program = Use(_silhouette, shot);
  program.Set("uTint", item.material->GetColor("_XRayColor", Color::Rgb(0xF2452F)));
  program.Set("uShift", Vector3(0, 0, -0.3f));  // What only touches the ground is not hidden.
  gl::SetBlend(gl::Blend::Off);
  glEnable(GL_CULL_FACE);
  glDepthMask(false);
  // Passes only behind something already drawn; over the empty background nothing is farther than
  // the cleared depth. Depth is not written, so the item itself can be painted normally
  // afterwards.
  glDepthFunc(GL_GREATER);
  DrawMesh(program, item);
  // Everything painted later counts on this function again.
  glDepthFunc(GL_LEQUAL);
}

void ScenePainter::PaintBubble(Shot& shot, const DrawItem& item) {
  const Material& material = *item.material;
  gl::Program& program = Use(_bubble, shot);
  // The bubble uses only `edge` from `LightAt`, so the normals are all it needs of the lit values.
  program.Set("uTurnNormals", NormalMatrix(item.placement));
  program.Set("uTint", material.GetColor());
  program.Set("uBase", material.GetFloat("_Base"));
  program.Set("uCharge", material.GetFloat("_Charge"));
  program.Set("uTime", ShaderTime());
  program.Set("uWave",
              Vector4(Vector3(material.GetVector("_HitCenter")), material.GetFloat("_shotWave")));
  gl::SetBlend(gl::Blend::Over);
  glEnable(GL_CULL_FACE);
  // Without depth of its own, the bubble does not hide what is painted behind it later.
  glDepthMask(false);
  DrawMesh(program, item);
}

}  // namespace engine
