#pragma once

#include <memory>
#include <string>

#include "core/fwd.h"
#include "engine/fields/fields.h"
#include "engine/storage/resources.h"

class ContentCheck;

// The one shared description of a thing of the game: a tank, a rank, a pack. Its class is
// registered with `REGISTER_DEFINITION`, and everybody holds it by a `Def`.
class DefinitionAsset : public Resource, public std::enable_shared_from_this<DefinitionAsset> {
 public:
  DefinitionAsset() = default;
  DefinitionAsset(const DefinitionAsset&) = delete;
  DefinitionAsset& operator=(const DefinitionAsset&) = delete;

  // For files, logs and store item names; never shown to the player.
  const std::string& AssetName() const { return name; }
  virtual std::string ToString() const;

  // Runs once the fields of all definitions have been read.
  virtual void OnLoaded() {}
  // States the bounds of the authored values.
  virtual void Check(ContentCheck& check) const {}

  // The name is not a field: nothing that is laid over a definition may change it.
  template <class Visit>
  void Fields(Visit&&) {}
};
