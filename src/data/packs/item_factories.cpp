/*
 * Turns factories that refer to another definition into the objects a pack grants. Trails and
 * coupons go through NewItemOf, tokens are wrapped together with their amount, and a tank supplies
 * its own claimables. An absent definition or tank leads to an empty list.
 */
#include "data/packs/item_factories.h"

#include "core/definitions/definition_class.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/packs/coupon_data.h"
#include "data/tokens/token_data.h"

REGISTER_DEFINITION(ChestFactoryData);
REGISTER_DEFINITION(HcRewardCouponFactoryData);
REGISTER_DEFINITION(PackCouponFactoryData);
REGISTER_DEFINITION(TankFactoryData);
REGISTER_DEFINITION(TokenFactoryData);
REGISTER_DEFINITION(TrailFactoryData);

namespace {

ClaimableList NewItemOf(const auto& definition) {
  return definition ? ClaimableList{definition->CreateItem()} : ClaimableList();
}

}  // namespace

ClaimableList TokenFactoryData::GetClaimables() const {
  if (!TokenData()) return {};
  // One entry whatever the amount: 5 tokens are a single TokenPack that carries the 5, not five
  // entries.
  return {std::make_shared<TokenPack>(TokenData()->GetItem(), Amount())};
}

ClaimableList TankFactoryData::GetClaimables() const {
  // The null check is on the created tank, not on a definition as in the other factories.
  const auto tank = Info().CreateItem();
  return tank ? tank->Claimables() : ClaimableList();
}

ClaimableList TrailFactoryData::GetClaimables() const { return NewItemOf(TrailData()); }

std::string ChestFactoryData::Title() const { return ChestData() ? ChestData()->Title() : ""; }

ClaimableList HcRewardCouponFactoryData::GetClaimables() const {
  return NewItemOf(HcRewardCouponData());
}

ClaimableList PackCouponFactoryData::GetClaimables() const { return NewItemOf(PackCouponData()); }
