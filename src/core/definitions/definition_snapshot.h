#pragma once

#include "core/definitions/definition_asset.h"

// The fields of some definitions as they were at one moment, overrides included. The definitions
// must outlive it.
class DefinitionSnapshot {
 public:
  void Add(DefinitionAsset& definition);
  // Writes in place: the definitions stay the same objects, and so do the records in a list whose
  // length has not changed.
  void Restore() const;

 private:
  struct Kept {
    DefinitionAsset* definition;
    std::unique_ptr<DefinitionAsset> copy;
  };

  std::vector<Kept> _kept;
};
