/*
 * Turns a purchase into changes to the profile. Claim goes through the claimables of a buyable,
 * and ClaimOne tests each against the known kinds in turn. The tests do not exclude each other, so
 * a claimable that fits several kinds gets the effect of each. Timed gear from a pack is the one
 * case that ends early. The helpers carry out the upgrades that need more than one step: research
 * on a tank, and the level or star of a commander.
 */
#include "core/analytics/events/progression.h"
#include "data/activity/activity.h"
#include "data/customs/timed_gear.h"
#include "data/packs/change_factories.h"
#include "data/packs/coupon_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_upgrades.h"
#include "data/tokens/commander_item.h"
#include "profile/local/state.h"

namespace User {
namespace {

// Level() is taken as the level reached: for 4, both the log and the event say from 3 to 4.
void ReportUpgrade(const BuyablePartUpgrade& upgrade) {
  const TankItem& tank = *upgrade.Tank();
  const int level = upgrade.Level();
  Log::Debug("<color=ff0000>{},{},{},{},{}</color>", tank.UniqueId(), tank.TitleCn(),
             upgrade.Part().TitleCn(), level - 1, level);
  Analytics::SendTankStrengthenThinkingLogEvent(tank.UniqueId().ToString(), tank.Title(),
                                                upgrade.PartUpgrade().UniqueId().ToString(),
                                                level - 1, level);
}

void Research(BuyableTechTreeUpgrade& upgrade) {
  // The upgrade has to come first, because the check below asks whether the node is already
  // upgraded. A skill node is then equipped only if the tank has none, so an earlier choice is not
  // replaced.
  upgrade.Upgrade();
  TankItem& tank = *upgrade.Tank();
  const TechTreeNode& node = upgrade.Node();
  if (node.Skill() && !tank.EquippedTechNode() && tank.TechTreeState().IsUpgraded(node))
    tank.SetEquippedTechNode(&node);
}

void Promote(const BuyableLevelUpgrade& upgrade) {
  // A role that is not found is not added here, but the notifications below still go out.
  if (auto* role = ProfileHost::Current().GetRoleResult(upgrade.UniqueId()))
    role->level = upgrade.LevelData().Level();
  ProfileHost::Current().RoleChanged();
  Log::Debug("<color=#ff0000>====>指挥官升级</color>");
  ProfileHost::Current().CommanderUpgraded();
}

void Promote(const BuyableStarUpgrade& upgrade) {
  const CommanderQualityData& star = upgrade.Star();
  if (auto* role = ProfileHost::Current().GetRoleResult(upgrade.UniqueId())) {
    role->star = star.Level();
    // A new star restarts the commander at the first level listed for it: a list that begins with
    // 11 gives 11. An empty list gives 0.
    role->level = star.LevelList().empty() ? 0 : star.LevelList()[0].Level();
    return ProfileHost::Current().RoleChanged();
  }
  // Without an end date: any date, even the unset one, would be taken for the end of a trial.
  const ProfileHost::CommanderRole role{.roleId = upgrade.UniqueId(), .star = star.Level()};
  // No role with this id was found, so the star upgrade brings in the commander as a new one and
  // shows its details.
  ProfileHost::Current().RolesAdd(role);
  if (const auto commander = Profile::Data().CommanderDatas().Get(role.roleId))
    ProfileHost::Current().ShowCommanderDetails(commander, role);
}

// Some packs hold their shreds only while the shop for shreds is open.
bool GrantsTankShreds(const IClaimable& claimable, const IBuyable& from) {
  const auto* pack = dynamic_cast<const PackItem*>(&from);
  // Only currency that comes out of a pack can be held back; everything else passes.
  if (!pack || !dynamic_cast<const CurrencyItem*>(&claimable)) return true;
  const Def<PackItemData> original = pack->Data()->OriginalPack();
  // The limit applies if either the pack itself or the pack it was made from sets it.
  const bool timed =
      pack->Data()->TankShredHasActiveTime() || (original && original->TankShredHasActiveTime());
  return !timed || Activity::Current().TankShredShopRunning();
}

}  // namespace

void LocalProfile::Claim(IBuyable& buyable) {
  for (const auto& claimable : FilterClaimables(buyable)) ClaimOne(claimable, buyable);
}

void LocalProfile::ClaimOne(const std::shared_ptr<IClaimable>& claimable, const IBuyable& from) {
  using std::dynamic_pointer_cast;
  const bool inPack = dynamic_cast<const BuyablePackItem*>(&from) != nullptr;
  // Timed gear from a pack stays in the server's consumable inventory until the player uses it.
  if (inPack && dynamic_pointer_cast<TimedGearItem>(claimable))
    return ProfileHost::Current().MarkInventoryStale();
  // A pack of items with an amount of zero or less adds nothing.
  if (const auto pack = dynamic_pointer_cast<ItemPack>(claimable); pack && pack->Amount() > 0)
    Inventory().Add(*pack);
  if (const auto item = dynamic_pointer_cast<InventoryItem>(claimable))
    Inventory().Add(item, 1, inPack);
  if (const auto tank = dynamic_pointer_cast<TankItem>(claimable)) {
    TankPurchased.Raise();
    TankUnlocked.Raise(tank->Data());
  }
  if (const auto part = dynamic_pointer_cast<BuyablePartUpgrade>(claimable)) {
    // Reported only if the upgrade went through, while the event and the notice to the host follow
    // in both cases.
    if (part->Upgrade()) ReportUpgrade(*part);
    PartsUpgrade.Raise();
    ProfileHost::Current().PartUpgraded();
  }
  if (const auto level = dynamic_pointer_cast<BuyableLevelUpgrade>(claimable)) Promote(*level);
  if (const auto star = dynamic_pointer_cast<BuyableStarUpgrade>(claimable)) Promote(*star);
  if (const auto node = dynamic_pointer_cast<BuyableTechTreeUpgrade>(claimable)) Research(*node);
  if (const auto change = dynamic_pointer_cast<IProfileChange>(claimable))
    ApplyChange(*change, {}, GrantsTankShreds(*claimable, from));
  // The two coupon kinds have separate queues; the static type picks the matching overload.
  if (const auto coupon = dynamic_pointer_cast<DiscountCouponItem>(claimable)) QueueCoupon(coupon);
  if (const auto coupon = dynamic_pointer_cast<HcRewardCouponItem>(claimable)) QueueCoupon(coupon);
}

}  // namespace User
