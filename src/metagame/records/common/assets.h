// How the server names downloadable art.
#pragma once

#include "metagame/records/record.h"

namespace HandlerResponses {

// The id of a bundle catalogue.
struct AssetsDataId {
  std::string hash;
  uint32_t crc = 0;
  FIELDS(hash, crc)
};

struct AssetId {
  std::string guid;
  int fileId = 0;

  std::string ToString() const;

  FIELDS(guid, fileId)
};

// A catalogue with its assets by name.
struct AssetsData {
  AssetsDataId bundleData;
  TextMap<AssetId> prefabsData;

  std::string ToString() const;

  FIELDS(bundleData, prefabsData)
};

}  // namespace HandlerResponses
