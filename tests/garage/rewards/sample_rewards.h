/*
 * Builds one full reward bundle from the current catalogue for tests that convert, show or compare
 * rewards. The picks go by fixed index, so the catalogue must be loaded and hold, for instance, at
 * least 21 power-up cards and 6 tanks.
 */
#pragma once

#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_kinds.h"
#include "metagame/records/common/local_annex.h"

// One reward of each kind, and every shipped token.
inline LocalAnnex EveryReward() {
  const Catalogue& all = Catalogue::Current();
  LocalAnnex annex;
  // Large enough to be shortened: tests expect it as 300K.
  annex.softCurrency = 300'000;
  annex.hardCurrency = 50;
  annex.tankShredCurrency = 12;
  annex.pointCurrency = 70;
  annex.energy = 3;
  annex.techTreePoints = 40;
  annex.localTechTreePoints = 25;
  annex.score = 900;
  annex.vipPoints = 15;
  annex.commonCards = annex.rareCards = annex.legendaryCard = 2;
  annex.powerUpCards = {{all.powerUpCards[20], 4}};
  annex.ammos = {{all.ammo[1], 20}};
  annex.patterns = {all.tankPatterns[0]};
  annex.decals = {all.tankDecals[0]};
  annex.unlimitedEnergies = {all.unlimitedEnergyPacks[0]};
  annex.chests = {all.chests[2]};
  annex.tanks = {all.tanks[5]};
  annex.drones = {all.dronePowerUps[0]};
  annex.trails = {all.tankTrailDatas[0]};
  annex.coupons = {all.iapDiscountCoupons[0]};
  annex.cashCoupons = {all.iapDiscountCashCoupons[0]};
  // The tokens come from the catalogue's own list, so a new one is covered without a change here.
  for (const Def<TokenData>& token : all.tankTokenDatas) annex.tokens.push_back({token, 2});
  return annex;
}
