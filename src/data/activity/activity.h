#pragma once

#include "core/definitions/definition_asset.h"
#include "data/activity/feature_records.h"
#include "data/interfaces.h"

namespace User {

// The running events that several screens ask about. There is one; the content gives it its first
// values, and the game data and the special offers overwrite them. It answers for the server's
// present time, and for the player of the `DefinitionHost`.
class Activity final : public DefinitionAsset, public IOverridable {
 public:
  using DoubleActivity = HandlerResponses::Metagame::DoubleActivity;
  using DoubleDisocuntType = HandlerResponses::Metagame::DoubleDisocuntType;

  // The tracks of the battle pass.
  static constexpr int MilitaryMeritCategory_0 = 0, MilitaryMeritCategory_1 = 1,
                       MilitaryMeritCategory_2 = 2;

  // The catalogue's; a blank one when the content has none.
  static Activity& Current();

  // Double rewards on packs. Without such an event, dates are unset and numbers 0.
  DateTime SoftPromotionStartDate() const { return Double().softStartDate; }
  DateTime SoftPromotionEndDate() const { return Double().softEndDate; }
  DateTime HardPromotionStartDate() const { return Double().hardStartDate; }
  DateTime HardPromotionEndDate() const { return Double().hardEndDate; }
  DateTime ChestPromotionStartDate() const { return Double().chestStartDate; }
  DateTime ChestPromotionEndDate() const { return Double().chestEndDate; }
  DateTime AmmoPromotionStartDate() const { return Double().ammoStartDate; }
  DateTime AmmoPromotionEndDate() const { return Double().ammoEndDate; }
  int16_t SoftOpenCondition() const { return Double().softOpenCondition; }
  int16_t HardOpenCondition() const { return Double().hardOpenCondition; }
  int16_t ChestOpenCondition() const { return Double().chestOpenCondition; }
  int16_t AmmoOpenCondition() const { return Double().ammoOpenCondition; }
  int DoubleDiscount() const { return Double().discount; }
  int DoubleDiscountHard() const { return Double().hardDiscount; }
  int DoubleDiscountSoft() const { return Double().softDiscount; }
  int GetDoubleDiscount(DoubleDisocuntType type) const;
  // Whether this pack is part of the promotion. With an empty id: whether the promotion is running.
  bool IsActiviteSoftPromotion(UniqueId packId = {}) const;
  bool IsActiviteHardPromotion(UniqueId packId = {}) const;
  bool IsActiviteChestPromotionFunc(UniqueId packId) const;
  bool IsActiviteAmmoPromotionFunc(UniqueId packId) const;
  // The same for any chest or ammunition pack that is not sold for real money.
  bool IsActiviteChestPromotion() const;
  bool IsActiviteAmmoPromotion() const;

  // The victory gift: the kill task while there is one, else the new player's steps.
  std::vector<uint16_t> NoviceIds() const;
  bool NoviceActivityRunning() const;
  // The step that needs the most wins; null while no event is running.
  const NoviceActivityData::Reward* LastNoviceReward() const;
  bool NoviceRewardCollected(uint16_t id) const;
  bool HasVictoryGiftAlert() const;
  // Searches the steps of the event for new players; -1 if none is ready.
  int16_t TryGetVictoryGiftFristCanClaimId() const;

  bool TankShredShopRunning() const;
  bool ConjoinedOfferLocked() const;

  std::vector<MilitaryMeritData> _militaryMerit;
  std::optional<DoubleActivity> _doubleActivity;
  NoviceActivityData _noviceActivity;
  std::vector<LocalAnnex> FirstRechargeBonus;
  NewFirstPay newFirstRechargeBonus;
  std::optional<User::BuildFactoryData> BuildFactoryData;
  std::optional<LocalAnnex> PraiseReview, ConcernFbReward, RenewSubscriptionBonus;
  std::vector<FunctionUnlockLocalData> FunctionUnlockData;
  std::optional<User::ConjoinedOfferLocalData> ConjoinedOfferLocalData;
  std::vector<OfferPackLocalData> OfferPackLocalDatas;
  std::vector<Def<PackItemData>> OtherFullLefelTank;
  User::TankShredHasActiveTime TankShredHasActiveTime{DateTime().ToString(), DateTime().ToString()};

 private:
  DoubleActivity Double() const { return _doubleActivity.value_or(DoubleActivity()); }

  FIELDS(_noviceActivity, FirstRechargeBonus, newFirstRechargeBonus, BuildFactoryData, PraiseReview,
         ConcernFbReward, RenewSubscriptionBonus, FunctionUnlockData, OtherFullLefelTank)
};

}  // namespace User
