#pragma once

#include "core/definitions/definition_asset.h"
#include "data/fwd.h"

// Who gets the store's free items.
class FreeItemData final : public DefinitionAsset {
 public:
  // The highest rank that gets them; none means everybody.
  const Def<RankData>& MaxOpenRankData() const { return _maxOpenRankData; }

 private:
  Def<RankData> _maxOpenRankData;
  FIELDS(_maxOpenRankData)
};
