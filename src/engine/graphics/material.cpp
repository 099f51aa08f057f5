/*
 * Decodes materials from JSON and keeps their named values in one map per kind. Reading a missing
 * name gives a fallback and adds nothing, while setting one creates its entry. The shader's name
 * selects the shading, which in turn decides the queue when none is set.
 */
#include "engine/graphics/material.h"

#include "engine/fields/own_file.h"

namespace engine {
namespace {

// May return `fallback` itself, so a temporary passed here must be used within the same
// expression, as the texture getters do by copying one member out.
template <class Map, class Value = Map::mapped_type>
const Value& ValueOr(const Map& values, std::string_view name, const Value& fallback) {
  const auto found = values.find(name);
  return found == values.end() ? fallback : found->second;
}

// Searches by view first, so a string is built only for a new name.
template <class Map>
auto& Entry(Map& values, std::string_view name) {
  const auto found = values.find(name);
  return found == values.end() ? values[std::string(name)] : found->second;
}

}  // namespace

// The file's form of a material. The initial values stand for keys left out, so an empty object
// gives a "Lit" material with its shader's queue.
struct Material::Stored {
  std::string shader = "Lit";
  int renderQueue = -1;
  std::map<std::string, float> floats;
  std::map<std::string, Color> colors;
  std::map<std::string, Vector4> vectors;
  std::map<std::string, TextureSlot> textures;
  FIELDS(shader, renderQueue, floats, colors, vectors, textures)
};

Expected<std::shared_ptr<Material>> Material::Decode(std::string_view bytes,
                                                     std::string_view file) {
  const auto stored = DecodeOwnFile<Stored>(bytes, file);
  if (!stored) return std::unexpected(stored.error());
  auto material = std::make_shared<Material>(stored->shader);
  material->_renderQueue = stored->renderQueue;
  // The maps differ in type, as the material's own comparator allows lookup by `string_view`, so
  // entries are copied as ranges.
  material->_floats = {stored->floats.begin(), stored->floats.end()};
  material->_colors = {stored->colors.begin(), stored->colors.end()};
  material->_vectors = {stored->vectors.begin(), stored->vectors.end()};
  material->_textures = {stored->textures.begin(), stored->textures.end()};
  return material;
}

void Material::SetShader(std::string shader) {
  _shader = std::move(shader);
  // These names match no enumerator and must be handled before `ParseEnum`. `_shader` keeps the
  // given name even where the shading falls back to `Lit`.
  if (_shader == "UI/Grey")
    _shading = Shading::Grey;
  else if (_shader == "Cloak" || _shader == "Bubble")
    _shading = Shading::Transparent;
  else
    _shading = ParseEnum<Shading>(_shader).value_or(Shading::Lit);
}

int Material::RenderQueue() const {
  // With -1, "Glass" gives 3000 and "Lit" 2000; a set queue of 0 counts as set.
  if (_renderQueue >= 0) return _renderQueue;
  return IsBlended() ? kTransparentQueue : kOpaqueQueue;
}

bool Material::HasProperty(std::string_view name) const {
  return _floats.contains(name) || _colors.contains(name) || _vectors.contains(name) ||
         _textures.contains(name);
}

float Material::GetFloat(std::string_view name, float fallback) const {
  return ValueOr(_floats, name, fallback);
}
void Material::SetFloat(std::string_view name, float value) { Entry(_floats, name) = value; }

Color Material::GetColor(std::string_view name, Color fallback) const {
  return ValueOr(_colors, name, fallback);
}
void Material::SetColor(std::string_view name, Color value) { Entry(_colors, name) = value; }

Vector4 Material::GetVector(std::string_view name) const {
  return ValueOr(_vectors, name, Vector4(0));
}
void Material::SetVector(std::string_view name, Vector4 value) { Entry(_vectors, name) = value; }

std::shared_ptr<Texture> Material::GetTexture(std::string_view name) const {
  const auto found = _textures.find(name);
  // Setting just an offset or scale creates a slot without a path, which counts as no texture.
  if (found == _textures.end() || !found->second.path) return nullptr;
  auto texture = found->second.path.Get();
  return texture ? texture : Texture::LoadOrStandIn(found->second.path.Path());
}
void Material::SetTexture(std::string_view name, Asset<Texture> texture) {
  // Replaces the path alone, so an offset or scale set earlier stays.
  Entry(_textures, name).path = std::move(texture);
}

Vector2 Material::GetTextureOffset(std::string_view name) const {
  return ValueOr(_textures, name, {}).offset;
}
void Material::SetTextureOffset(std::string_view name, Vector2 offset) {
  Entry(_textures, name).offset = offset;
}

Vector2 Material::GetTextureScale(std::string_view name) const {
  // A missing name yields a default slot, hence scale 1 and not 0.
  return ValueOr(_textures, name, {}).scale;
}
void Material::SetTextureScale(std::string_view name, Vector2 scale) {
  Entry(_textures, name).scale = scale;
}

}  // namespace engine
