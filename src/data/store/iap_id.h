#pragma once

#include <string>
#include <vector>

#include "core/definitions/def.h"
#include "engine/device/device.h"

// A product that is sold for real money.
class IapId final : public DefinitionAsset {
 public:
  enum class IapType { Consumable, NonConsumable, Subscription };

  struct PlatformId {
    engine::Platform Platform() const { return _platform; }
    const std::string& Id() const { return _id; }

    engine::Platform _platform{};
    std::string _id;
    FIELDS(_platform, _id)
  };

  static double TierToDollars(int tier);

  int ExpectedPriceTier() const { return _expectedPriceTier; }
  double ExpectedPriceDollars() const { return TierToDollars(_expectedPriceTier); }
  IapType Type() const { return _type; }
  // The product id on the running platform, as billing and analytics carry it.
  std::string ToString() const override;

  void Check(ContentCheck& check) const override;

 private:
  int _expectedPriceTier = 0;
  IapType _type = IapType::Consumable;
  std::string _defaultId;
  std::vector<PlatformId> _platformIds;
  FIELDS(_expectedPriceTier, _type, _defaultId, _platformIds)
};
