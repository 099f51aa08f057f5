/*
 * Tells whether the content that a field names can be found. FindMissingContent compares the
 * field's type with a fixed list of kinds, casts the value to the one that matches and lets the
 * About for that kind build the complaint. An unset key or asset passes, and so does a field whose
 * type is not on the list.
 */
#include "data/missing_content.h"

#include "core/assets/asset_id.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/graphics/texture.h"
#include "engine/loading/scenes.h"
#include "engine/storage/asset.h"
#include "engine/storage/object_template.h"
#include "platform/localization/localization_key.h"

namespace {

using Complaint = std::optional<std::string>;

Complaint Unless(bool exists, std::string_view kind, std::string_view name) {
  return exists ? Complaint() : fmt::format("there is no {} \"{}\"", kind, name);
}

Complaint About(const LocalizationKey& key) {
  return Unless(!key || !key.Translations().empty(), "text", key.Name());
}

template <class T>
Complaint About(const Asset<T>& asset) {
  return Unless(!asset || asset.Get(), "picture", asset.Path());
}

// It is not loaded: its components may belong to rows that this program does not link.
Complaint About(const Asset<ObjectTemplate>& asset) {
  return Unless(!asset || Service<Resources>().Has(asset.Path()), "template", asset.Path());
}

Complaint About(const AssetSystem::ObjectTemplateId& id) {
  // Needs the overload for object templates to stand above it; otherwise the general one would be
  // chosen and would treat the template as a picture.
  return About(Asset<ObjectTemplate>(id.Guid().value_or("")));
}

Complaint About(const AssetSystem::SceneAssetId& id) {
  const std::string name = id.Guid().value_or("");
  return Unless(name.empty() || Service<Scenes>().Has(name), "scene", name);
}

template <class... Kinds>
Complaint AboutAnyOf(const Type& type, const void* value) {
  // Stays empty if no kind matches. The cast below is made only once Is has confirmed the type,
  // since the bare pointer carries none.
  Complaint complaint;
  ((complaint = type.Is<Kinds>() ? About(*static_cast<const Kinds*>(value)) : complaint), ...);
  return complaint;
}

}  // namespace

std::optional<std::string> FindMissingContent(const Type& type, const void* value) {
  return AboutAnyOf<LocalizationKey, Asset<Sprite>, Asset<Texture>, Asset<ObjectTemplate>,
                    AssetSystem::ObjectTemplateId, AssetSystem::SceneAssetId>(type, value);
}
