/*
 * Makes a bot's profile through the session, under a fake or an enhanced name, and fills in its
 * cards, ammo and commanders. One of the naming functions has to run first, since the others write
 * into the profile it creates. Commanders are drawn either by rank or by the weights of a PvE
 * stage, and both lists are meant for `SetCommanders`.
 */
#include "battle/bots/bot_profiles.h"

#include "battle/battle_random.h"
#include "battle/bots/bot_customs.h"
#include "battle/bots/bot_factory.h"
#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "core/random/random_picks.h"
#include "data/bots/name_database.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/tanks/tank_item.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/commander_modifier.h"
#include "data/tunables/user_local_profile_data.h"
#include "profile/local_profile.h"

namespace BotProfiles {
namespace {

constexpr int kRandomRanks = 4, kEquippedCommanders = 3;

// Handed to the name sources so that they can tell which names are taken; it compares the
// nicknames of those spawned on the server.
bool IsInMatch(std::string_view name) {
  return std::ranges::any_of(
      Session().SpawnedOnServer() | std::views::values,
      [name](const auto& each) { return each->UserProfile->Nickname() == name; });
}

std::string FakeName(const BotSetting& setting) {
  return Catalogue::Current().fakeNames->GetName(setting.config.botsNpcNameChance,
                                                 BattleRandom::Current(), IsInMatch);
}

Def<PowerUpCardData> DrawCard(PowerUpCardData::Type type, const BotSetting& setting,
                              bool listedOnly) {
  std::vector<Def<PowerUpCardData>> cards = Catalogue::Current().powerUpCards.Items();
  // Cards that need a position are left out. Tiers are compared with the rounded average: at 4.4 a
  // card of tier 5 is dropped.
  std::erase_if(cards, [&](const Def<PowerUpCardData>& card) {
    return card->CardType() != type || card->RequiresPosition() || card->RequiresSpawnPosition() ||
           card->Tier() > RoundToInt(setting.averageTier) ||
           (listedOnly && !ListsId(setting.config.botsPowerUpCardsList, IdOf(card)));
  });
  return RandomElementUsing(cards, BattleRandom::Current());
}

}  // namespace

Ranks GetRandomRankData(const Tanks& tanks) {
  // `tanks` must not be empty, as the result of `max_element` is dereferenced; the bot makers
  // check for that beforehand.
  Ranks ranks{(*std::ranges::max_element(tanks, {}, &TankItem::Tier))->UnlockedRank()};
  // Null entries count towards the size, so the loop also ends when the ranks run out.
  while (ranks.size() < kRandomRanks)
    ranks.push_back(Catalogue::Current().ranks.GetNextMajor(ranks.back()));
  // There may be fewer than three higher ranks.
  std::erase(ranks, nullptr);
  return ranks;
}

NewBot NameOffline(const BotSetting& setting, GameTeam team, Tanks tanks) {
  const auto& player = User::LocalProfile::Current();
  const std::string name = FakeName(setting);
  // Without a local profile the bot has no flag.
  const Def<FlagData> flag =
      player ? BotFlagAbTestHelper::GetBotFlag(player->CountryFlag()) : nullptr;
  return {Session().GenerateBotUserProfile(name, "", team, std::move(tanks), flag)};
}

NewBot NameOnline(const BotSetting& setting, GameTeam team, Tanks tanks, const Ranks& ranks) {
  const auto& names = Catalogue::Current().enhancedBotNamesDatabase;
  // An enhanced name needs a database and a draw no higher than the chance. The fallback gives no
  // clan or flag and keeps the silent chat handler of `NewBot`.
  if (BattleRandom::Current().Value() > setting.config.enhancedBotsChance || !names)
    return {Session().GenerateBotUserProfile(FakeName(setting), "", team, std::move(tanks), nullptr,
                                             ranks)};
  const auto& entry = names->GetEntry(BattleRandom::Current(), IsInMatch);
  return {Session().GenerateBotUserProfile(entry.Name, entry.ClanName, team, std::move(tanks),
                                           entry.Flag, ranks),
          std::make_shared<SimpleBotChatHandler>()};
}

void DealCards(TankNetwork::BattleProfile& bot, const BotSetting& setting, bool listedOnly) {
  auto& deck = bot.BattleDeck();
  // Only grows the deck; slots beyond the first two keep what they hold.
  if (deck.size() < 2) deck.resize(2);
  deck[0] = DrawCard(PowerUpCardData::Type::Defense, setting, listedOnly);
  deck[1] = DrawCard(PowerUpCardData::Type::Support, setting, listedOnly);
}

void DealAmmo(TankNetwork::BattleProfile& bot, const TankNetwork::MatchConfig& config) {
  BattleRandom& random = BattleRandom::Current();
  if (random.Value() > config.botsAmmoChance) return;
  const Def<AmmoData> standard = Catalogue::Current().StandardAmmo();
  // `left` is a budget shared by the kinds of ammo: out of 10, a first amount of 4 leaves at most
  // 6 for the next, so earlier kinds tend to get more.
  for (int left = std::max(config.botsAmmoMaxAmount, 0);
       const Def<AmmoData>& ammo : Catalogue::Current().ammo.Items()) {
    if (ammo == standard || ammo->WeaponType() != AccessoryWeapon::Null) continue;
    const int amount = random.Range(0, left);
    bot.AddAmmo(ammo, amount, true);
    left -= amount;
  }
}

Commanders CommandersOfRank(const Def<RankData>& rank) {
  const Def<BotTierData>& tiers = Catalogue::Current().botTierData;
  Commanders commanders;
  if (const auto items =
          tiers ? tiers->GetCommanderBatas(rank, BattleRandom::Current()) : std::nullopt) {
    for (const auto& item : *items)
      commanders.push_back(item.GetRoleResult(BattleRandom::Current()));
  }
  return commanders;
}

Commanders PveAddCommander(std::span<const TankNetwork::MatchBotConfig::BotWeight> weights) {
  // Called without activity ids, so an entry that stands for the activity yields no commander.
  const auto entry = BotCustoms::PveBotWeight(weights);
  const Def<CommanderData> commander =
      entry ? User::Profile::Data().CommanderDatas().Get(entry->id) : nullptr;
  if (!commander) return {};
  const BotTierData::RankAreaCommanderData::CommanderItem item{commander, entry->minlevel,
                                                               entry->maxlevel};
  return {item.GetRoleResult(BattleRandom::Current())};
}

void SetCommanders(TankNetwork::BattleProfile& bot, Commanders commanders) {
  if (commanders.empty()) return;
  // The ids are copied out here because the list itself is moved into the profile below.
  std::vector<UniqueId> equipped;
  for (const auto& commander : commanders | std::views::take(kEquippedCommanders))
    equipped.push_back(commander.roleId);
  OrderedMap<UniqueId, std::vector<UniqueId>> byTank;
  for (const auto& tank : bot.Profile().EquippedTanks()) {
    // The tanks share the same ids; empty slots are skipped, and two tanks with the same
    // definition share one entry.
    if (tank) byTank[IdOf(tank->Data())] = equipped;
  }
  bot.Profile().SetUserCommanders(std::move(commanders));
  bot.Profile().CommanderModifier()->SetUpAttributesChange(equipped);
  bot.SetEquipCommanders(byTank);
}

}  // namespace BotProfiles
