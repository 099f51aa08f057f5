/*
 * Converts a profile to a compact card of ids and numbers, and back. `Of` flattens the profile;
 * `Create` looks the ids up in the current catalogue and builds a new profile with new tank items.
 * Tanks pass through `SlotOf` on the way out and through `TankOf` and `Dress` on the way back.
 * Positions in the deck and among the tanks carry meaning, so gaps are kept in both directions.
 */
#include "battle/records/profile_factory.h"

#include "core/text/player_texts.h"
#include "data/catalogue.h"
#include "data/customs/tank_customs_data.h"
#include "data/customs/tank_trail_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/drone_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_clone.h"
#include "profile/profile.h"

namespace TankNetwork {
namespace {

using Slot = ProfileFactory::Slot;

UniqueId IdOfPiece(const auto& piece) { return piece ? piece->UniqueId() : UniqueId::Empty; }

// An empty place gives a default slot instead of being skipped, so the tanks after it keep their
// index.
Slot SlotOf(const std::shared_ptr<TankItem>& tank) {
  if (!tank) return {};
  const auto level = [&](TankPartName part) {
    return static_cast<uint8_t>(tank->PartsUpgrades()[part]);
  };
  using enum TankPartName;
  // The levels are matched by position, so their order must be that of the members of `Levels`.
  return {tank->UniqueId(),
          {level(Muzzle), level(Turret), level(Chassis), level(Track), level(Engine),
           level(AccessoryWeapon)},
          IdOfPiece(tank->EquippedDecal()),
          IdOfPiece(tank->EquippedPattern()),
          IdOfPiece(tank->EquippedTechNode()),
          IdOfPiece(tank->EquippedDrone()),
          IdOfPiece(tank->EquippedTrail())};
}

// The copy has a tech tree with a single node: the skill that was chosen for the war.
std::shared_ptr<TankItem> BountyWarTank(const Def<TankData>& data, UniqueId nodeTypeId) {
  const auto type = Catalogue::Current().techTreeNodes.Get(nodeTypeId);
  // A node that the catalogue doesn't know leaves the tank as a plain copy, without a chosen
  // skill.
  if (!type) return Utils::CloneTankData(data);
  const auto tank = Utils::CloneTankData(data, std::span(&type, 1));
  // The skill is injected by the id of the copy's own root node, not by `nodeTypeId`, which names
  // the definition.
  tank->TechTreeState().InjectTechSkillNode(tank->TechTreeInfo().Roots().front()->UniqueId());
  return tank;
}

// Puts the saved levels and equipment on a freshly made tank. It changes the tank in place, so it
// must be given an item that nobody else shares, as `TankOf` does.
void Dress(TankItem& tank, const Slot& slot) {
  const Catalogue& catalogue = Catalogue::Current();
  const auto& levels = slot.Levels;
  tank.PartsUpgrades().SetFromInfo({levels.Muzzle, levels.Turret, levels.Chassis, levels.Track,
                                    levels.Engine, levels.AccessoryWeapon});
  tank.SetEquippedDecal(Utils::NewItem(catalogue.tankDecals, slot.Decal));
  tank.SetEquippedPattern(Utils::NewItem(catalogue.tankPatterns, slot.Pattern));
  tank.SetEquippedDrone(Utils::NewItem(catalogue.dronePowerUps, slot.Drone));
  tank.SetEquippedTrail(Utils::NewItem(catalogue.tankTrailDatas, slot.Trail));
  tank.TechTreeState().InjectTechSkillNode(slot.TechNode);
}

std::shared_ptr<TankItem> TankOf(const ProfileFactory& card, size_t index) {
  const Slot& slot = card.EquippedTanks[index];
  if (slot.Tank.IsEmpty()) return nullptr;
  const auto& tanks = Catalogue::Current().tanks;
  // An unknown tank id falls back to the first tank of the catalogue, so a filled slot still
  // yields a tank. This relies on the catalogue having at least one.
  const Def<TankData> data = tanks.Get(slot.Tank, tanks[0]);
  const auto& nodes = card.BountyWarEquippedTechNodes;
  const auto tank = card.EnableBountyWarTechNodes
                        ? BountyWarTank(data, index < nodes.size() ? nodes[index] : UniqueId::Empty)
                        : data->CreateItem();
  Dress(*tank, slot);
  return tank;
}

// Replaces ids by definitions and drops those that the catalogue lacks. If 5 of A and 3 of B come
// in and B is unknown, only the 5 of A remain.
template <class Data>
OrderedMap<Def<Data>, int> Known(const OrderedMap<UniqueId, int32_t>& amounts,
                                 const DefinitionList<Data>& list) {
  OrderedMap<Def<Data>, int> known;
  for (const auto& [id, amount] : amounts) {
    if (const Def<Data> data = list.Get(id)) known[data] = amount;
  }
  return known;
}

}  // namespace

ProfileFactory ProfileFactory::Of(const User::Profile& profile) {
  const User::BattleStats& stats = profile.Stats();
  // Designated initializers must follow the order in which the members are declared. `IsDouble` is
  // false if the profile has no battle info.
  ProfileFactory card{
      .PublicId = profile.PublicId(),
      .CountryFlagId = IdOf(profile.CountryFlag()),
      .RankId = IdOf(profile.Rank()),
      .IsPrime = profile.IsPrime(),
      .NickName = profile.Nickname(),
      .VipLevel = profile.VipLevel(),
      .IsVip = profile.IsVip(),
      .IsVipHide = profile.Extratag().isVipHide,
      .ClanName = profile.ClanName(),
      .Stats = {stats.Battles, stats.Wins, stats.Loses, stats.Kills, stats.Deaths, stats.ShotsFired,
                stats.ShotsHit, stats.DistanceDriven, stats.Score},
      .EquippedTankIndex = profile.EquippedTankIndex(),
      .BountyWarEquippedTechNodes = profile.BountyWarEquippedTechNodes(),
      .EnableBountyWarTechNodes = profile.EnableBountyWarTechNodes(),
      .IsDouble = profile.BattleInfo() && profile.BattleInfo()->isDouble};
  for (const auto& inDeck : profile.BattleDeck()) card.BattleDeck.push_back(IdOf(inDeck));
  for (const auto& tank : profile.EquippedTanks()) card.EquippedTanks.push_back(SlotOf(tank));
  for (const auto& [ammo, amount] : profile.Ammo()) card.Ammo[IdOf(ammo)] = amount;
  for (const auto& [held, amount] : profile.Cards()) card.Cards[IdOf(held)] = amount;
  for (const auto& role : profile.UserCommanders())
    card.UserCommanders.push_back({role.roleId, role.star, role.level});
  return card;
}

bool ProfileFactory::HasEquippedTank() const {
  // The range is checked first, since the last test indexes the list. `std::ssize` keeps the
  // comparison signed, so an index of -1 is rejected by plain arithmetic.
  return EquippedTankIndex >= 0 && EquippedTankIndex < std::ssize(EquippedTanks) &&
         !EquippedTanks[EquippedTankIndex].Tank.IsEmpty();
}

std::shared_ptr<User::Profile> ProfileFactory::Create() const {
  const Catalogue& catalogue = Catalogue::Current();
  const auto profile = std::make_shared<User::Profile>(PublicId);
  profile->SetCountryFlag(catalogue.flags.Get(CountryFlagId));
  profile->SetRank(catalogue.ranks.Get(RankId));
  profile->SetIsPrime(IsPrime);
  profile->SetNickname(NickName);
  profile->SetVipLevel(VipLevel);
  profile->SetIsVip(IsVip);
  profile->SetExtratag({.isVipHide = IsVipHide});
  profile->SetClanName(Utils::CleanName(ClanName));
  profile->SetStats({Stats.Battles, Stats.Wins, Stats.Loses, Stats.Kills, Stats.Deaths,
                     Stats.ShotsFired, Stats.ShotsHit, Stats.DistanceDriven, Stats.Score});

  User::Profile::Deck deck;
  // Unlike `Known`, this keeps an entry for an id that isn't found, because a card is addressed by
  // its slot in the deck.
  for (const UniqueId id : BattleDeck) deck.push_back(catalogue.powerUpCards.Get(id));
  profile->SetBattleDeck(std::move(deck));
  User::Profile::Slots<TankItem> tanks;
  for (size_t i = 0; i < EquippedTanks.size(); ++i) tanks.push_back(TankOf(*this, i));
  profile->SetEquippedTankIndex(EquippedTankIndex);
  profile->SetEquippedTanks(tanks);
  // The tank set here is the same object as the one in the list, not a second copy. The check also
  // rules out an empty slot, for which `TankOf` returned null.
  if (HasEquippedTank()) profile->SetCustomEquippedTank(tanks[EquippedTankIndex]);

  profile->SetAmmo(Known(Ammo, catalogue.ammo));
  profile->SetCards(Known(Cards, catalogue.powerUpCards));
  // The new profile gets battle info even if the one it was taken from had none.
  profile->BattleInfo().emplace().isDouble = IsDouble;
  User::Profile::Commanders commanders;
  for (const Commander& role : UserCommanders)
    commanders.push_back({role.roleId, role.star, role.level});
  profile->SetUserCommanders(std::move(commanders));
  return profile;
}

}  // namespace TankNetwork
