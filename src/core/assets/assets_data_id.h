#pragma once

#include <filesystem>
#include <optional>

#include "core/fwd.h"
#include "engine/base/expected.h"
#include "engine/bundles/hash128.h"
#include "engine/fields/fields.h"

namespace AssetSystem {

// Names one catalogue by the hash and CRC of its bundle.
class AssetsDataId {
 public:
  static constexpr std::string_view DefaultName = "AssetsDataId";
  static constexpr std::string_view AssetBundleName = "assetsdata";

  AssetsDataId() = default;
  AssetsDataId(std::string hash, uint32_t crc) : _hash(std::move(hash)), _crc(crc) {}

  static AssetsDataId Invalid() { return {}; }
  // The catalogue that this build was made with; `Invalid` if it has none.
  static AssetsDataId LoadFromResources();
  // A text that cannot be read is logged, and gives `Invalid`.
  static AssetsDataId LoadFromJson(std::string_view json);
  Expected<> SaveToJson(const std::filesystem::path& path) const;

  const std::optional<std::string>& Hash() const { return _hash; }
  uint32_t Crc() const { return _crc; }
  engine::Hash128 Hash128() const { return engine::Hash128::Parse(_hash.value_or("")); }
  std::string AssetBundleFileName() const;
  std::string ToString() const;

  // The CRC takes no part.
  bool operator==(const AssetsDataId& other) const { return _hash == other._hash; }

 private:
  std::optional<std::string> _hash;
  uint32_t _crc = 0;
  FIELDS(_hash, _crc)
};

}  // namespace AssetSystem
