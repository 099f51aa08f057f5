/*
 * Adds up what a player's commanders contribute to tanks, drones, shells and cards. SumOf does the
 * adding for a list of commander ids, and its results go to three places: the per-tank changes,
 * the sum in `_tank` that the getters read, and the fourth-slot flag. New commanders from
 * GenerateAttributes refresh the per-tank changes at once. The other two keep their values until
 * SetUpAttributesChange and CheckUnlock4thSlot are called again.
 */
#include "profile/commander_attributes.h"

#include "core/server_clock.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/skill_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_item.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"

namespace User {

// The fresh id also marks the object as filled: CheckUnlock4thSlot gives up while the id is empty.
void CommanderAttributes::GenerateAttributes(Commanders commanders) {
  _commanders = std::move(commanders);
  _id = UniqueId::GenerateSequential();
  SumPosts();
}

void CommanderAttributes::RoleFilter(Commanders& commanders) const {
  const DateTime now = ServerClock::Now();
  IdMap<std::optional<Commanders::value_type>> bestById;
  for (const auto& entry : commanders) {
    auto& best = bestById[entry.roleId];
    if (entry.expiresAt && now >= *entry.expiresAt) continue;
    // Stars outrank levels: 3 stars at level 1 beat 2 stars at level 9. On a full tie the earlier
    // entry stays.
    if (!best || std::pair(entry.star, entry.level) > std::pair(best->star, best->level))
      best = entry;
  }
  commanders.clear();
  // A commander whose entries have all expired still has a slot here, but an empty one, and drops
  // out.
  for (const auto& [id, best] : bestById) {
    if (best) commanders.push_back(*best);
  }
}

CommanderAttributes::Sum CommanderAttributes::SumOf(const std::vector<UniqueId>& ids) const {
  Commanders roles = _commanders;
  // The filter works on a copy, so `_commanders` keeps its expired and lesser entries.
  RoleFilter(roles);
  Sum sum;
  for (const auto& role : roles) {
    const Def<CommanderData> data = Profile::Data().CommanderDatas().Get(role.roleId);
    // The loop runs over the filtered roles and not over `ids`, so an id that is listed twice
    // still counts once.
    if (!data || std::ranges::count(ids, role.roleId) == 0) continue;
    const auto commander = data->CreateCommanderItem();
    std::ranges::copy(commander->GetUnlockedSkills(role.star), std::back_inserter(sum.skills));
    // The first commander with a defense rule supplies it; later ones still add to the change
    // below.
    if (!sum.defenseRule && data->SpecailCardCd().type == ReduceCdType::DefenseCard)
      sum.defenseRule = data->SpecailCardCd();
    // Changes are summed without the base value One, which the users of the sum add once, however
    // many commanders there are.
    if (const auto level = commander->GetBuyableLevelUpgrade(role.star, role.level))
      sum.change = sum.change + level->LevelData().AttributesChange();
  }
  return sum;
}

bool CommanderAttributes::Sum::Opens4thSlot() const {
  return std::ranges::any_of(
      skills, [](const auto& skill) { return skill->AdditionPowerUpSlot().Unlock4thSlot(); });
}

void CommanderAttributes::SetPosts(IdMap<std::vector<UniqueId>> commandersByTank) {
  _posts = std::move(commandersByTank);
  SumPosts();
}

void CommanderAttributes::SumPosts() {
  _changes.clear();
  // Until SetPosts has been called there is nothing to sum per tank, and ChangeOfTank uses the
  // `_tank` sum instead.
  if (!_posts) return;
  for (const auto& [tank, commanders] : *_posts)
    _changes[tank] = TankAttributesChange::One + SumOf(commanders).change;
}

TankAttributesChange CommanderAttributes::ChangeOfTank(UniqueId tankId) const {
  // Once the posts are known, a tank without an entry gets the neutral One, not the `_tank` sum.
  return _posts ? _changes.ValueOr(tankId, TankAttributesChange::One) : GetAttributesChange();
}

void CommanderAttributes::SetUpAttributesChange(const std::vector<UniqueId>& equipCommanderIds) {
  _tank = SumOf(equipCommanderIds);
}

TankAttributesChange CommanderAttributes::GetAttributesChange() const {
  return TankAttributesChange::One + _tank.change;
}

DroneAttributesChange CommanderAttributes::GetDroneAttributesChange() const {
  return DroneAttributesChange::One + _tank.change;
}

TankAttributesChange CommanderAttributes::ShellChange(const AmmoData& ammo) const {
  TankAttributesChange change;
  // The weapon is tested before the acronym, so a rocket takes the rocket bonus even if its
  // acronym is "AP". Other shells get an unmodified change.
  if (ammo.WeaponType() == AccessoryWeapon::RocketLauncher)
    change._baseDamage = _tank.change.RocketDamage();
  else if (ammo.Acronym() == "AP")
    change._baseDamage = _tank.change.ApDamage();
  else if (ammo.Acronym() == "HE")
    change._baseDamage = _tank.change.HeDamage();
  return change;
}

std::optional<ReduceCdClass> CommanderAttributes::SpecialCardCd() const {
  if (DefenseCardCd() == ScaleBias::One) return std::nullopt;
  std::optional<ReduceCdClass> rule = _tank.defenseRule;
  // The rule comes from one commander, but its value is replaced with the total over all of them.
  if (rule) rule->value = DefenseCardCd();
  return rule;
}

void CommanderAttributes::CheckUnlock4thSlot() {
  // Closing the slot first means that the early return below leaves it closed.
  _unlock4thSlot = false;
  const auto& player = LocalProfile::Current();
  if (_id.IsEmpty() || !player) return;

  std::vector<UniqueId> equipped;
  int highestTier = 0;
  for (const auto& tank : player->EquippedTanks()) {
    if (!tank) continue;
    // The commanders of all equipped tanks go into one list, so a single one with the right skill
    // opens the slot for the whole troop.
    std::ranges::copy(ProfileHost::Current().GetCurTankEquipCommanderIds(tank->UniqueId()),
                      std::back_inserter(equipped));
    highestTier = std::max(highestTier, tank->Tier());
  }
  _unlock4thSlot = SumOf(equipped).Opens4thSlot();

  Profile::Deck& deck = player->BattleDeck();
  // With a highest tank tier of 5, a fourth card of tier 6 is removed and one of tier 5 stays.
  if (!_unlock4thSlot && deck.size() == 4 && deck[3] && deck[3]->Tier() > highestTier)
    deck[3] = nullptr;
}

}  // namespace User
