// How a surface looks: a shader and named values. Stored as JSON; every key may be left out:
//
//   {"shader": "Lit", "renderQueue": 2000,
//    "floats": {"_Gloss": 0.4}, "colors": {"_Color": "#88AA44"}, "vectors": {},
//    "textures": {"_MainTex": {"path": "textures/sand", "offset": [0, 0], "scale": [8, 8]}}}
//
// Every shader multiplies the vertex colour, "_Color" and "_MainTex", which repeats once it is
// scaled or shifted. The shaders:
//   "Lit"           opaque, in the world's light; a shader of an unknown name draws like it
//   "Glass"         the same, blended by alpha
//   "Unlit"         opaque
//   "Transparent"   unlit, blended by alpha, with both sides
//   "Additive"      adds its light, with both sides
//   "UI/Grey"       in the draw list: takes the colour away
// The first two also show "_Brightness" (1), "_Gloss" (0.15) and the colours "_EmissionColor" and
// "_RimColor" (black). Any other value can be set and read.
#pragma once

#include <map>

#include "engine/graphics/texture.h"
#include "engine/storage/asset.h"

namespace engine {

// A copy is a private material: `std::make_shared<Material>(*shared)`.
class Material : public Resource {
 public:
  enum class Shading { Lit, Glass, Unlit, Transparent, Additive, Grey };

  // Lower queues draw first. From `kTransparentQueue` on, far things come before near ones.
  static constexpr int kOpaqueQueue = 2000, kTransparentQueue = 3000;

  static constexpr std::array kExtensions{".json"};
  static Expected<std::shared_ptr<Material>> Decode(std::string_view bytes, std::string_view file);

  explicit Material(std::string shader = "Lit") { SetShader(std::move(shader)); }

  const std::string& Shader() const { return _shader; }
  // Keeps all values.
  void SetShader(std::string shader);
  Shading GetShading() const { return _shading; }
  bool IsBlended() const { return _shading != Shading::Lit && _shading != Shading::Unlit; }
  // That of the shader until one is set, and again after -1.
  int RenderQueue() const;
  void SetRenderQueue(int queue) { _renderQueue = queue; }

  // Whether a value of this name was stored or set.
  bool HasProperty(std::string_view name) const;
  float GetFloat(std::string_view name, float fallback = 0) const;
  void SetFloat(std::string_view name, float value);
  Color GetColor(std::string_view name = "_Color", Color fallback = {}) const;
  void SetColor(std::string_view name, Color value);
  void SetColor(Color value) { SetColor("_Color", value); }
  Vector4 GetVector(std::string_view name) const;
  void SetVector(std::string_view name, Vector4 value);

  // Null when none is set; the stand-in for a path that leads nowhere.
  std::shared_ptr<Texture> GetTexture(std::string_view name = "_MainTex") const;
  void SetTexture(std::string_view name, Asset<Texture> texture);
  Vector2 GetTextureOffset(std::string_view name = "_MainTex") const;
  void SetTextureOffset(std::string_view name, Vector2 offset);
  Vector2 GetTextureScale(std::string_view name = "_MainTex") const;
  void SetTextureScale(std::string_view name, Vector2 scale);

 private:
  struct Stored;
  struct TextureSlot {
    Asset<Texture> path;
    Vector2 offset{0}, scale{1};
    FIELDS(path, offset, scale)
  };
  template <class T>
  using Values = std::map<std::string, T, std::less<>>;

  std::string _shader;
  Shading _shading = Shading::Lit;
  int _renderQueue = -1;
  Values<float> _floats;
  Values<Color> _colors;
  Values<Vector4> _vectors;
  Values<TextureSlot> _textures;
};

}  // namespace engine
