#pragma once

#include "data/interfaces.h"

// A definition with the id by which the catalogue, the configuration and the server's records know
// it. In the classes below, the getter hides the type: write `::UniqueId` there.
class IdentifiedDefinition : public DefinitionAsset, public IUniquelyIdentified, public INamed {
 public:
  ::UniqueId UniqueId() const override { return _uniqueId; }
  // For a definition made at run time; no list may hold it yet.
  void SetUniqueId(::UniqueId id) { _uniqueId = id; }
  std::string Name() const override { return AssetName(); }

  void Check(ContentCheck& check) const override;

 private:
  ::UniqueId _uniqueId;
  FIELDS(_uniqueId)
};
