/*
 * Ties a crate definition to one object template, which serves both as its model and as its only
 * listed download.
 */
#pragma once

#include "core/assets/asset_id.h"
#include "data/identified_definition.h"

// The model that shows a chest.
class CrateData final : public IdentifiedDefinition {
 public:
  const AssetSystem::ObjectTemplateId& Template() const { return _template; }
  std::vector<AssetSystem::AssetId> AssetsToDownload() const { return {_template}; }

 private:
  AssetSystem::ObjectTemplateId _template;
  FIELDS_AND(IdentifiedDefinition, _template)
};
