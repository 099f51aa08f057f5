#pragma once

#include <memory>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "metagame/records/fwd.h"

class TechTreeNode;
struct IExpirable;

namespace User {

// What the signed-in player's profile announces: at once, and unless it says otherwise, only on a
// real change. Every connect replaces the profile, so bind inside `App::FollowProfile`.
struct ProfileEvents {
  // Currencies and points. The gains are told before they are stored.
  Event<> SoftCurrencyChanged, HardCurrencyChanged, TankShredCurrencyChanged, CurrencyPointChanged;
  Event<int> TankShredCurrencyNewAdded, CurrencyPointNewAdded;
  Event<> TechPointsChanged;  // The global ones, or the equipped tank's.
  Event<const std::shared_ptr<TankItem>&> TankTechPointsChanged;

  // Energy, VIP and payment.
  Event<> EnergyChanged, EnergyBonusChanged, VipEndingDateChanged, VipLevelChanged;
  Event<> VipExpireChanged;  // The end was set to the past, or to less than 2 minutes ahead.
  Event<bool> VipStatusChanged, VipFreeTrialChanged;
  Event<int, int> VipPointsChanged;  // Old, new.
  Event<> FirstOrderTimeChanged, FirstPayTimeChanged;

  // The card and the equipment.
  Event<> NicknameChanged, AvaiableNicknameChanged, FlagChanged;
  Event<> EquippedTankChanged, EquippedPowerUpSlotChanged, EquippedTechNodeChanged;
  Event<> DecalChanged, PatternChanged, DroneChanged, TrailChanged;  // At every call of the setter.
  Event<const std::shared_ptr<TankItem>&, const TechTreeNode*> TankSkillNodeChanged;
  Event<UniqueId> AmmoChanged;
  Event<int> DisboardVipAmmoAction;  // The slot that lost its VIP ammunition.

  // Progress, items and coupons. Rank and level change before the stats do.
  Event<> RankChanged, GradeChanged;  // For a major rank, and for any other.
  Event<> PlayerLevelChanged, BattleStatsChanged, MedalsChanged, TankPurchased, PartsUpgrade;
  Event<const Def<TankData>&> TankUnlocked;
  Event<IExpirable&> ItemExpired;  // While it is still in the inventory.
  Event<> BountyWarItemExpired, DiscountCouponChanged, HcRewardCouponChanged;
  Event<> CommanderMedalChange, CommanderFragmentChange, UpdateRemindersAction;

  // The tutorial.
  Event<> TutorialDoneChanged, ChestsTutorialDoneChanged, LastLevelClanTutorialDoneChanged;
  Event<> ViewPurchaseRewardChanged;
#define TUTORIAL_FLAG(Name, ...) Event<> Name##DoneChanged;
#include "metagame/session/tutorial_flags.def"

  // Other players, chests and tournaments.
  Event<> ClanUpdated, ClanChanged;
  Event<> CurrentPartyChanged, CurrentTeamChanged;  // At every call of the setter.
  Event<> CurrentPartyModeChanged, TournamentsUpdated, ChestError;
  Event<int, const HandlerResponses::ChestRewards&> ChestOpened;
  Event<const Def<ChestData>&, const HandlerResponses::ChestRewards&> StoreChestOpened;
};

}  // namespace User
