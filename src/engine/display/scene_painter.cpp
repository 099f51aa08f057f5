/*
 * Turns a camera and its lists of draw items into GL calls. `Paint` gathers what holds for the
 * whole camera in a `Shot` and passes it along; `Use` sends those values to a program when it
 * becomes the current one. `PaintItem` picks a program by material or hands over to the vehicle
 * and bubble painters, and meshes end up in `DrawMesh`. Painters set blending, depth writing and
 * culling as they need, but whoever changes the depth function, the active texture unit or the
 * culled side puts it back.
 */
#include "engine/display/scene_painter.h"

#include "engine/world/world.h"

namespace engine {
namespace {

using Shading = Material::Shading;

// The materials' own pictures take the units below these.
constexpr int kShadowMapUnit = 4, kPlanarMapUnit = 5;

// `T` is deduced from the map, so a caller may pass `{}` as the fallback.
template <class T>
T ValueOr(const std::map<std::string, T>& values, const std::string& name, T fallback) {
  const auto found = values.find(name);
  return found == values.end() ? fallback : found->second;
}

// The view matrix's third row gives a point's z, which is negative ahead of the camera; negated,
// it is the distance. With fog from 10 to 50, a point 30 ahead gets (30 - 10) / 40 = 0.5. The
// result may leave 0 to 1, so the shaders clamp it. An empty range gives a zero plane, which means
// no fog.
Vector4 FogPlane(const Atmosphere& air, const Matrix4& view) {
  if (air.fogEnd <= air.fogStart) return Vector4(0);
  const Vector4 distance = -glm::transpose(view)[2];
  return (distance - Vector4(0, 0, 0, air.fogStart)) / (air.fogEnd - air.fogStart);
}

void ClearFor(const Camera& camera) {
  const Color back = camera.backgroundColor;
  // Premultiplied, as the shaders' results are: red 0.8 at alpha 0.5 is cleared to 0.4.
  glClearColor(back.r * back.a, back.g * back.a, back.b * back.a, back.a);
  // The depth mask also governs `glClear`, and earlier painting may have left it off.
  glDepthMask(true);
  glClear(GL_DEPTH_BUFFER_BIT | GL_STENCIL_BUFFER_BIT |
          (camera.clear == Camera::Clear::Color ? GL_COLOR_BUFFER_BIT : 0));
}

}  // namespace

void ScenePainter::Paint(const Camera& camera, const CameraView& view) {
  const Matrix4 worldToView = camera.ViewMatrix();
  const ShaderGlobals& globals = camera.Object().GetWorld().Service<ShaderGlobals>();
  Shot shot{view.atmosphere,
            camera.ProjectionMatrix() * worldToView,
            glm::inverse(worldToView)[3],
            FogPlane(view.atmosphere, worldToView),
            camera.Aspect(),
            BakedLightOf(globals),
            globals.maximumLod};
  if (shot.baked) BindBakedLight(*shot.baked);
  ClearFor(camera);
  glEnable(GL_DEPTH_TEST);
  // Equal depth has to pass: the sky lies exactly at the cleared depth, and a cloaked vehicle is
  // drawn again over its own depth.
  glDepthFunc(GL_LEQUAL);

  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_ALWAYS, 1, 1);
  glStencilOp(GL_KEEP, GL_KEEP, GL_REPLACE);
  // Relies on the solid items coming before the blended ones in `view.opaque`. Those from the
  // first blended one on wait until the sky is there to blend with, and do not mark the stencil.
  const auto firstBlended =
      std::ranges::find_if(view.opaque, &Material::IsBlended, &DrawItem::material);
  PaintOpaque(shot, {view.opaque.begin(), firstBlended});
  glDisable(GL_STENCIL_TEST);

  if (camera.clear == Camera::Clear::Sky) PaintSky(shot);
  for (const DrawItem& item : std::span(firstBlended, view.opaque.end())) PaintItem(shot, item);
  if (!view.shadowCasters.empty() && shot.maximumLod >= ShaderGlobals::kLodOfShadows)
    PaintShadows(shot, view.shadowCasters);
  for (const DrawItem& item : view.transparent) PaintItem(shot, item);

  glDisable(GL_DEPTH_TEST);
  glDisable(GL_CULL_FACE);
}

std::optional<ScenePainter::BakedLight> ScenePainter::BakedLightOf(const ShaderGlobals& globals) {
  if (globals.textures.empty() || globals.maximumLod < ShaderGlobals::kLodOfFineLight)
    return std::nullopt;
  // A missing matrix becomes the identity and a missing tint white; only when both pictures are
  // missing is there no baked light at all.
  BakedLight baked{ValueOr(globals.textures, "_directionalShadowMap", {}).Get(),
                   ValueOr(globals.textures, "_planarGIMap", {}).Get(),
                   ValueOr(globals.matrices, "_shadowCamera", Matrix4(1)),
                   ValueOr(globals.matrices, "_planarCamera", Matrix4(1)),
                   ValueOr(globals.colors, "_planarModulation", Color::White())};
  return baked.shadowMap || baked.planarMap ? std::optional(baked) : std::nullopt;
}

// Done once per camera, so nothing else may bind to these two units while it is painted. Ends on
// unit 0, because `PaintItem` binds its picture without choosing a unit.
void ScenePainter::BindBakedLight(const BakedLight& baked) {
  glActiveTexture(GL_TEXTURE0 + kShadowMapUnit);
  _cache.Bind(baked.shadowMap ? *baked.shadowMap : _white, Texture::Wrap::Clamp);
  glActiveTexture(GL_TEXTURE0 + kPlanarMapUnit);
  _cache.Bind(baked.planarMap ? *baked.planarMap : _white, Texture::Wrap::Clamp);
  glActiveTexture(GL_TEXTURE0);
}

bool ScenePainter::IsBaked(const Shot& shot, const DrawItem& item) {
  if (!shot.baked) return false;
  // In a baked camera's view, its picture spans -1 to 1 in x and y. Bounds with x from 0.5 to 2
  // and y from 1.5 to 3 miss it, as the larger minimum, 1.5, is not below 1. Depth plays no part.
  const Bounds bounds = item.mesh->LocalBounds().Transformed(item.placement);
  const auto touches = [&](const std::shared_ptr<Texture>& picture, const Matrix4& view) {
    const Bounds seen = bounds.Transformed(view);
    return picture && std::max(seen.min.x, seen.min.y) < 1 && std::min(seen.max.x, seen.max.y) > -1;
  };
  return touches(shot.baked->shadowMap, shot.baked->shadowView) ||
         touches(shot.baked->planarMap, shot.baked->planarView);
}

// What is x-rayed comes last, so that it shows through other things but not through itself.
void ScenePainter::PaintOpaque(Shot& shot, std::span<const DrawItem> items) {
  const auto xRayed = [](const DrawItem& item) { return item.material->Shader() == "Paint/XRay"; };
  for (const DrawItem& item : items) {
    if (!xRayed(item)) PaintItem(shot, item);
  }
  // All hidden parts come before any x-rayed item itself, so at that point the depth buffer holds
  // just the other things and x-rayed items do not show through each other.
  for (const auto paint : {&ScenePainter::PaintHiddenParts, &ScenePainter::PaintItem}) {
    for (const DrawItem& item : items) {
      if (xRayed(item)) (this->*paint)(shot, item);
    }
  }
}

void ScenePainter::PaintItem(Shot& shot, const DrawItem& item) {
  const Material& material = *item.material;
  const bool cloak = material.Shader() == "Cloak";
  if (material.Shader().starts_with("Paint") || (cloak && material.HasProperty("_PatternLerp")))
    return PaintVehicle(shot, item);
  if (material.Shader() == "Bubble") return PaintBubble(shot, item);

  const Shading shading = material.GetShading();
  const bool lit = shading == Shading::Lit || shading == Shading::Glass,
             adds = shading == Shading::Additive;
  const auto texture = material.GetTexture();
  gl::Program& program = Use(!lit                  ? (texture ? _unlitTextured : _unlit)
                             : IsBaked(shot, item) ? (texture ? _bakedTextured : _baked)
                                                   : (texture ? _litTextured : _lit),
                             shot);

  Color color = material.GetColor();
  if (!lit) color.a *= material.GetFloat(cloak ? "_Charge" : "_Brightness", 1);
  program.Set("uColor", color);
  // Fog over an additive surface must fade it to adding nothing, which is black, not to the
  // horizon's colour.
  program.Set("uFogColor", adds ? Color::Black() : shot.air.skyHorizon);
  program.Set("uOpaque", material.IsBlended() ? 0.f : 1.f);
  if (lit) SetLitValues(program, item);
  if (texture) {
    const Vector4 scaleOffset(material.GetTextureScale(), material.GetTextureOffset());
    // A scaled or shifted picture may be read outside 0 to 1, so it repeats whatever its own wrap
    // says. `uPicture` gets no unit here: samplers start at 0, the active unit.
    _cache.Bind(*texture,
                scaleOffset == Vector4(1, 1, 0, 0) ? texture->wrap : Texture::Wrap::Repeat);
    program.Set("uUvScaleOffset", scaleOffset);
  }

  gl::SetBlend(adds ? gl::Blend::Add : material.IsBlended() ? gl::Blend::Over : gl::Blend::Off);
  glDepthMask(!material.IsBlended());
  (lit || !material.IsBlended() ? glEnable : glDisable)(GL_CULL_FACE);
  DrawMesh(program, item);
}

void ScenePainter::SetLitValues(gl::Program& program, const DrawItem& item) {
  const Material& material = *item.material;
  program.Set("uTurnNormals", NormalMatrix(item.placement));
  program.Set("uBrightness", material.GetFloat("_Brightness", 1));
  program.Set("uGloss", material.GetFloat("_Gloss", 0.15f));
  program.Set("uEmission", material.GetColor("_EmissionColor", Color::Black()));
  program.Set("uRim", material.GetColor("_RimColor", Color::Black()));
}

void ScenePainter::PaintSky(Shot& shot) {
  gl::Program& program = Use(_sky, shot);
  // The sky's shader uses this to turn points on the screen back into directions in the world.
  program.Set("uClipToWorld", glm::inverse(shot.worldToClip));
  program.Set("uTop", shot.air.skyTop);
  program.Set("uHorizon", shot.air.skyHorizon);
  gl::SetBlend(gl::Blend::Off);
  glDepthMask(false);
  glDisable(GL_CULL_FACE);
  gl::DrawOverViewport();
}

void ScenePainter::PaintShadows(Shot& shot, const std::vector<DrawItem>& casters) {
  gl::Program& program = Use(_shadow, shot);
  program.Set("uFlatten", ShadowProjection(shot.air));
  program.Set("uStrength", shot.air.shadowStrength);
  gl::SetBlend(gl::Blend::Over);
  glDepthMask(false);
  glEnable(GL_STENCIL_TEST);
  glStencilFunc(GL_EQUAL, 1, 1);
  // The first shadow to reach a marked pixel clears its mark, so overlapping shadows do not darken
  // it again.
  glStencilOp(GL_KEEP, GL_KEEP, GL_ZERO);
  glEnable(GL_POLYGON_OFFSET_FILL);
  // Pulls the shadows slightly towards the camera; flattened onto the ground, they would otherwise
  // flicker against it.
  glPolygonOffset(0, -4);
  // The faces turned away from the sun cover a solid's whole shadow, and the ground has none of
  // them.
  glEnable(GL_CULL_FACE);
  glCullFace(GL_FRONT);
  for (const DrawItem& item : casters) DrawMesh(program, item);
  glCullFace(GL_BACK);
  glDisable(GL_POLYGON_OFFSET_FILL);
  glDisable(GL_STENCIL_TEST);
}

void ScenePainter::DrawMesh(gl::Program& program, const DrawItem& item) {
  program.Set("uPlacement", item.placement);
  // A mirrored placement reverses the winding, so the front side is swapped to keep culling right.
  glFrontFace(IsMirrored(item.placement) ? GL_CCW : GL_CW);
  _cache.TrianglesOf(*item.mesh).Draw();
}

gl::Program& ScenePainter::Use(gl::Program& program, Shot& shot) {
  // A program that is still in use has these values already. This holds only if programs are
  // switched nowhere else while a `Shot` is painted.
  if (std::exchange(shot.inUse, &program) == &program) return program;
  program.Use();
  // Not every shader declares all of these, so `Set` has to accept names that a program lacks.
  program.Set("uWorldToClip", shot.worldToClip);
  program.Set("uEye", shot.eye);
  program.Set("uFogPlane", shot.fogPlane);
  program.Set("uToSun", -shot.air.SunDirection());
  program.Set("uSunColor", shot.air.sunColor);
  program.Set("uAmbientSky", shot.air.ambientSky);
  program.Set("uAmbientGround", shot.air.ambientGround);
  // At a shadow strength of 0.5 the second value is 0.35: the foot of an upright wall keeps 0.65
  // of its light, and the loss fades out one unit away from the ground's height.
  program.Set("uGround", Vector2(shot.air.groundHeight, shot.air.shadowStrength * 0.7f));
  if (shot.baked) {
    program.SetUnit("uShadowMap", kShadowMapUnit);
    program.SetUnit("uPlanarMap", kPlanarMapUnit);
    program.Set("uShadowView", shot.baked->shadowView);
    program.Set("uPlanarView", shot.baked->planarView);
    program.Set("uPlanarTint", shot.baked->planarTint);
  }
  return program;
}

}  // namespace engine
