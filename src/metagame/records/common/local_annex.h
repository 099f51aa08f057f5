// Rewards with definitions in place of ids. The client makes them, and definitions hold them.
#pragma once

#include "core/definitions/def.h"
#include "metagame/records/common/annex.h"

// The records below name these classes just as template arguments, so forward declarations keep
// their headers out.
class AmmoData;
class ChestData;
class DronePowerUpData;
class PackCouponData;
class PowerUpCardData;
class TankCustomsData;
class TankData;
class TankTrailData;
class TokenData;
class UnlimitedEnergyData;

// `TeamRewardData::ItemReward`.
struct TokenItemReward {
  // Takes the place of TokenReward::id; minToken and maxToken have no counterpart here.
  Def<TokenData> tankTokenData;
  int amount = 0;
  FIELDS(tankTokenData, amount)
};

namespace HandlerResponses::Email {

// An ItemAmount with a definition for its id. The field is called data, so the two do not share
// one mapped form.
template <class Data>
struct AmountOf {
  Def<Data> data;
  int amount = 0;
  FIELDS(data, amount)
};
using EmailPowerUp = AmountOf<PowerUpCardData>;
using EmailAmmo = AmountOf<AmmoData>;

struct LocalAnnex : AnnexAmounts {
  std::vector<EmailPowerUp> powerUpCards;
  // Annex has a second list, ammo, which has no field of its own here.
  std::vector<EmailAmmo> ammos;
  std::vector<Def<TankCustomsData>> patterns, decals;
  std::vector<Def<UnlimitedEnergyData>> unlimitedEnergies;
  std::vector<Def<ChestData>> chests;
  std::vector<Def<TankData>> tanks;
  std::vector<TokenItemReward> tokens;
  std::vector<Def<DronePowerUpData>> drones;
  std::vector<Def<PackCouponData>> coupons, cashCoupons;
  std::vector<Def<TankTrailData>> trails;
  FIELDS_AND(AnnexAmounts, powerUpCards, ammos, patterns, decals, unlimitedEnergies, chests, tanks,
             tokens, drones, coupons, cashCoupons, trails)
};

// NewMissionReward with chest definitions for ids; the field names match, so a change to one
// belongs in the other.
struct LocalNewMissionReward {
  int softCurrency = 0, score = 0, hardCurrency = 0, passScore = 0;
  std::vector<Def<ChestData>> chests;
  FIELDS(softCurrency, score, hardCurrency, passScore, chests)
};

}  // namespace HandlerResponses::Email

using HandlerResponses::Email::LocalAnnex;
