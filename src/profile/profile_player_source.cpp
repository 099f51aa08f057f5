/*
 * Gathers the facts about the signed-in player that analytics reports. `Current` fills in the
 * plain values first, then hands the same `Player` to `AddStanding` and `AddTanks`. These add the
 * parts that may be missing, such as a rank, a league or a current tank; a missing one leaves its
 * field at the default. Kinds of tokens are answered from the catalogue, without a profile.
 */
#include "profile/profile_player_source.h"

#include "data/customs/tank_customs_data.h"
#include "data/definition_host.h"
#include "data/gear/drone_data.h"
#include "data/gear/skill_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/ui_attributes.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"

namespace {

using Analytics::Player;
using User::LocalProfile;

// Takes anything that can be tested for null and has a `Name`, so one helper serves patterns,
// decals and skills.
std::string NameOrNone(const auto& thing) { return thing ? thing->Name() : "none"; }

Analytics::EquippedTank FactsOf(const TankItem& tank) {
  const auto& parts = tank.PartsUpgrades();
  // The reported armor, attack, fire speed and movement are these converted figures, so a change
  // to the conversion changes the reports too.
  const auto shown = UIAttributes::FromTankAttributes(tank.Mass(), tank.CurrentAttributes());
  // Designated initializers must follow the order in which `Analytics::EquippedTank` declares its
  // fields, so a new one has to go in the matching place.
  return {.name = tank.Name(),
          .pattern = NameOrNone(tank.EquippedPattern()),
          .decal = NameOrNone(tank.EquippedDecal()),
          .skill = NameOrNone(tank.EquippedTechSkill()),
          .tier = tank.Tier(),
          .muzzle = parts.Muzzle(),
          .turret = parts.Turret(),
          .track = parts.Track(),
          .chassis = parts.Chassis(),
          .engine = parts.Engine(),
          .armor = shown.Armor,
          .attack = shown.Attack,
          .fireSpeed = shown.FireSpeed,
          .movement = shown.Movement,
          .techPoints = tank.TechPoints()};
}

void AddStanding(Player& facts, const LocalProfile& profile) {
  facts.level = profile.Level();
  facts.score = profile.Stats().Score;
  facts.battles = profile.Stats().Battles;
  facts.medals = static_cast<int>(profile.Medals().size());
  if (const auto& rank = profile.Rank()) {
    facts.rankGrade = rank->GradeInt();
    facts.rankBigLevel = rank->BigLevelRankNumber();
  }
  if (const auto& league = profile.League()) {
    facts.leagueId = league->UniqueId();
    facts.leagueLevel = league->Level();
    // Filled by position: two swapped values could still compile and would be reported under each
    // other's meaning.
    facts.drops = {league->RewardDropSoft(), league->RewardDropHard(), league->RewardDropGas(),
                   league->RewardDropScore()};
  }
  // This is the definition from `LocalProfile`, which may be empty, not the number that the base
  // class keeps.
  if (const auto vip = profile.VipLevel()) facts.vipLevel = vip->VipLevel();
  facts.vipBattleRewardMultiplier = LocalProfile::Data().BattleRewardMultiplier();
}

void AddTanks(Player& facts, const LocalProfile& profile) {
  if (profile.EquippedTank()) facts.tank = FactsOf(*profile.EquippedTank());
  for (const auto& tank : profile.EquippedTanks()) {
    if (tank) facts.equippedTankTitles.push_back(tank->TitleCn());
  }
  // An empty slot adds an empty id, so that position i is always slot i. The titles above leave
  // empty slots out: tanks in slots 0 and 2 give two titles, at positions 0 and 1.
  for (const auto& drone : profile.EquippedDrones())
    facts.droneSlots.push_back(drone ? drone->UniqueId() : UniqueId());
  // Walks the catalogue, not the inventory, so the ids come in catalogue order and an owned tank
  // that the catalogue lacks is not counted. Two owned tanks with 4 and 6 upgrades make
  // `partUpgrades` 10.
  for (const auto& data : Catalogue::Current().tanks) {
    const auto tank = profile.Inventory().Find<TankItem>(IdOf(data));
    if (!tank) continue;
    facts.ownedTanks.push_back(IdOf(data));
    facts.partUpgrades += tank->PartsUpgrades().TotalUpgrades();
  }
  facts.maxTankTier = profile.MaxTankTier();
}

Analytics::CommanderTokens CommanderTokensIn(const User::Inventory& inventory) {
  Analytics::CommanderTokens tokens;
  for (const auto& token : inventory.Items<TokenItem>()) {
    // The sums count amounts, not entries: one entry with an amount of 5 adds 5.
    const int amount = inventory.GetAmount(*token);
    if (token->Data().As<CommanderMedalData>()) tokens.medals += amount;
    const auto fragment = token->Data().As<CommanderFragmentData>();
    // `Null` stands for a token that is no fragment. It matches none of the four comparisons below
    // and avoids reading through an empty `fragment`.
    const FragmentType type = fragment ? fragment->RoleFragmentType() : FragmentType::Null;
    if (type == FragmentType::CommanderCommonFragment) tokens.commonFragments += amount;
    if (type == FragmentType::CommanderSoyalaFragment) tokens.soyalaFragments += amount;
    if (type == FragmentType::CommanderAaronFragment) tokens.aaronFragments += amount;
    if (type == FragmentType::CommanderAleahFragment) tokens.aleahFragments += amount;
  }
  return tokens;
}

}  // namespace

std::optional<Player> ProfilePlayerSource::Current() const {
  // Has to come before the next line, which dereferences the pointer.
  if (!LocalProfile::Current()) return std::nullopt;
  const LocalProfile& profile = *LocalProfile::Current();
  Player facts{.publicId = profile.PublicId(),
               .nickname = profile.Nickname(),
               .createdAt = profile.CreatedAtDate(),
               .clanId = profile.ClanId(),
               .clanName = profile.ClanName(),
               .hasVip = profile.HasVip(),
               .vipPoints = profile.VipPoints(),
               .vipEnd = profile.VipEndingDate(),
               .paying = profile.Paying(),
               .firstOrderTime = profile.FirstOrderTime(),
               .totalRechargeDollars = profile.TotalRechargeDollars(),
               .softCurrency = profile.SoftCurrency(),
               .hardCurrency = profile.HardCurrency(),
               .techPoints = profile.TechPoints(),
               .energy = profile.Energy(),
               .tankShredCurrency = profile.TankShredCurrency(),
               .tankTokenCurrency = profile.TankTokenCurrency(),
               .pointCurrency = profile.PointCurrency(),
               .commanderTokens = CommanderTokensIn(profile.Inventory())};
  AddStanding(facts, profile);
  // Appends to lists and adds to a total, so it must run once on a fresh `Player`; a second run
  // would count the tanks twice.
  AddTanks(facts, profile);
  return facts;
}

std::string ProfilePlayerSource::AccountGuid() const {
  // Comes from the definition host, so it needs no test for a signed-in player.
  return DefinitionHost::Current().PublicGUID();
}

Analytics::TokenKind ProfilePlayerSource::KindOfToken(UniqueId id) const {
  using enum Analytics::TokenKind;
  // The id alone decides, so the player need not own the token. What is neither a fragment nor a
  // medal ends up as `Other`.
  const Def<TokenData> token = Catalogue::Current().tankTokenDatas.Get(id);
  if (token.As<CommanderFragmentData>()) return CommanderFragment;
  return token.As<CommanderMedalData>() ? CommanderMedal : Other;
}
