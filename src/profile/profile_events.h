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

// The events of the signed-in player's profile. They are raised at once and, unless a comment says
// otherwise, only if something has changed. Every connect replaces the profile, so bind to them
// inside `App::FollowProfile`.
struct ProfileEvents {
  // Currencies and points. The two `...NewAdded` events are raised with the gain, before the new
  // balance is stored.
  Event<> SoftCurrencyChanged, HardCurrencyChanged, TankShredCurrencyChanged, CurrencyPointChanged;
  Event<int> TankShredCurrencyNewAdded, CurrencyPointNewAdded;
  Event<> TechPointsChanged;  // Global, or the equipped tank's.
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
  Event<> DecalChanged, PatternChanged, DroneChanged, TrailChanged;  // At each setter call.
  Event<const std::shared_ptr<TankItem>&, const TechTreeNode*> TankSkillNodeChanged;
  Event<UniqueId> AmmoChanged;
  Event<int> DisboardVipAmmoAction;  // The slot that lost its VIP ammunition.

  // Progress, items and coupons. Rank and level change before the statistics do.
  Event<> RankChanged, GradeChanged;  // A new major rank; any other new rank.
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
  Event<> CurrentPartyChanged, CurrentTeamChanged;  // At each setter call.
  Event<> CurrentPartyModeChanged, TournamentsUpdated, ChestError;
  Event<int, const HandlerResponses::ChestRewards&> ChestOpened;
  Event<const Def<ChestData>&, const HandlerResponses::ChestRewards&> StoreChestOpened;
};

}  // namespace User
