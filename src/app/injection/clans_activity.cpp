/*
 * Writes the server's clan, palace event, recruiting, war, power-up and battle pack data over the
 * client's definitions, and its offers into the current activity. The three functions outside the
 * unnamed namespace are the ways in, and they pass over an optional part that the document leaves
 * out. Records with an id go through `Frame::Apply`, which finds the definition, calls a writer
 * from here and reports the definition unless the writer answers false. Recruiting, war and shop
 * have one definition each, so they are written and reported directly. Writers that can refuse an
 * entry check it before their first setter, so a refused entry changes nothing.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/activity/activity.h"
#include "data/chests/battle_pack_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/clan_recruit_data.h"
#include "data/clans/clan_war_data.h"
#include "data/clans/palace_data.h"
#include "data/clans/palace_mission_data.h"
#include "data/clans/palace_reward_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/power_up_shop_data.h"
#include "engine/base/strings.h"

namespace Injection {
namespace {

void WriteClanRules(ClanData& rules, const Server::Clan& entry) {
  rules.SetMaxMembers(entry.maxMembers);
  rules.SetMinLevelOffsetToDemoteMember(entry.minLevelOffsetToDemoteMember);
  rules.SetMinLevelOffsetToPromoteMember(entry.minLevelOffsetToPromoteMember);
  rules.SetMinLevelOffsetToRemoveMember(entry.minLevelOffsetToRemoveMember);
  rules.SetMinLevelToAcceptApplication(entry.minLevelToAcceptApplication);
  rules.SetMinLevelToCreateClan(entry.minLevelToCreateClan);
  rules.SetMinLevelToCreateInvitation(entry.minLevelToCreateInvitation);
  rules.SetMinLevelToJoinClan(entry.minLevelToJoinClan);
  rules.SetMinLevelToRemoveMember(entry.minLevelToRemoveMember);
  rules.SetCooldownAfterDelete(entry.cooldownAfterDelete);
  rules.SetCooldownAfterDeny(entry.cooldownAfterDeny);
  rules.SetClanLevels(entry.clanLevels);
  rules.SetClanChestLevels(entry.chestLevels);

  // A type's key is its position, whatever the document calls it.
  int key = 0;
  // Only `type.second` is read, and the counter runs across the calls, so the order of
  // `entry.types` decides the keys: the first type gets 0, the second 1. Reordering the types
  // changes their keys.
  rules.SetTypes(ConvertAll(entry.types, [&](const auto& type) {
    return ClanData::Type{key++, type.second.allowApplication, type.second.autoJoin};
  }));
}

// One value is a number or a text; several are numbers or ids.
void WriteTrigger(Clan9PalaceMissionData& mission, const std::vector<Json>& trigger) {
  // Stays a null value unless there is exactly one trigger value, so with none or several the int
  // parameter is cleared instead of keeping what an earlier injection wrote.
  const Json only = trigger.size() == 1 ? trigger.front() : Json();
  mission.SetIntParam(only.IsInteger() ? std::optional(static_cast<int>(only.AsInt64()))
                                       : std::nullopt);
  mission.SetSParam(only.AsString());

  std::vector<int> numbers;
  std::vector<std::string> ids;
  // A single value has been handled above, so the loop then runs over an empty span and both lists
  // are set empty.
  for (const Json& value : trigger.size() > 1 ? std::span(trigger) : std::span<const Json>()) {
    const std::string text = value.IsString() ? value.AsString() : value.ToString();
    // The number is tried first, so a text made of digits counts as a number. For example, 3 and
    // "7" give the numbers 3 and 7, while a text that parses as an id goes to the other list. A
    // value that is neither is dropped.
    if (const auto number = ParseNumber<int>(text))
      numbers.push_back(*number);
    else if (const UniqueId id = UniqueId::ParseOrEmpty(text); !id.IsEmpty())
      ids.push_back(id.ToString());
  }
  mission.SetListParam(std::move(numbers));
  mission.SetListParamStr(std::move(ids));
}

void WritePoolMission(Clan9PalaceMissionData& mission, const Server::PalaceMissionPool& entry) {
  mission.SetTarget(entry.target);
  mission.SetMissionType(entry.type);
  WriteTrigger(mission, entry.trigger);
}

void WriteGroupReward(Clan9PalaceRewardData& group, const Server::PalaceMissionReward& entry) {
  group.SetReward(Local(entry.reward));
  group.SetTargetMissions(entry.missIds);
}

// Takes the ranks by value because it sorts them, and the document must stay as it is. The result
// holds rewards without their rank numbers, so the position alone tells the rank: ranks 3, 1, 2
// come out as the rewards of 1, 2, 3. Entries with equal ranks keep the document's order.
std::vector<LocalAnnex> BestRankFirst(std::vector<Server::PalaceScoreRank> ranks) {
  std::ranges::stable_sort(ranks, {}, &Server::PalaceScoreRank::rank);
  return ConvertAll(ranks, [](const auto& rank) { return Local(rank.reward); });
}

bool InjectClanEvent(Frame& frame, Clan9PalaceData& event,
                     const Server::Clan9PalaceMission& entry) {
  // This comes before the nested `Apply` calls, since those write and report missions and group
  // rewards at once. Checked later, a refused event would already have changed its parts. It also
  // guards the dereference of `shardReward` below.
  if (!entry.shardReward) return Unsound(entry.id, "it has no shardReward");
  // Both lists belong to this event, so ids are looked up among its own missions and rewards and
  // not in the whole catalogue. Unknown ids are passed over without a warning.
  frame.Apply(entry.missPool, event.Clan9PalaceMissions(), kSilent, WritePoolMission);
  frame.Apply(entry.missGroup, event.Clan9PalaceReward(), kSilent, WriteGroupReward);

  event.SetStarTime(entry.startDate);
  event.SetDurationHours(entry.durationHours);
  event.SetShardReward({entry.shardReward->score, Local(entry.shardReward->reward)});
  // Each group of limits is optional as a whole. Without it, the event keeps the limits that it
  // has.
  if (const auto& limit = entry.rankLimit) {
    event.SetLimitMemberNum(limit->memberLimt);
    event.SetLimitScore(limit->scoreLimit);
    event.SetClaimRankRewardHours(limit->claimExpireHours);
  }
  if (const auto& limit = entry.contributionLimit) {
    event.SetShareLimit(limit->shareLimit);
    event.SetMissionLimit(limit->missionLimit);
  }
  // An empty list means that nothing was sent, so the rewards already in the event stay.
  if (!entry.scoreRank.empty()) event.SetScoreRank(BestRankFirst(entry.scoreRank));
  return true;
}

void InjectRecruit(Frame& frame, const Server::ClanRecruit& entry) {
  ClanRecruitData& recruit = *frame.catalogue.clanRecruitData;
  recruit.SetMinLevelUnlocked(entry.minlevelUnlocked);
  recruit.SetMaxLevelUnlocked(entry.maxlevelUnlocked);
  recruit.SetDaysSinceInstall(entry.daysSinceInstall);
  recruit.SetRewards(Local(entry.rewards));
  frame.Report(recruit);
}

void InjectWar(Frame& frame, const Server::ClanWar& entry) {
  ClanWarData& war = *frame.catalogue.clanWarData;
  // The only value taken from the `medals` part; the others lie directly in the entry.
  war.SetLeavePenalty(entry.medals.optOutPenalty);
  war.SetSyncBattleMaxBattles(entry.syncBattleMaxBattles);
  war.SetSyncBattleMinPlayersPerTeam(entry.syncBattleMinPlayersPerTeam);
  war.SetSyncBattleWinBonusPercentage(entry.syncBattleWinBonusPercentage);
  war.SetChestRewards(entry.chestRewards);
  frame.Report(war);
}

void InjectShop(Frame& frame, const HandlerResponses::PowerupShopStats& entry) {
  PowerUpShopData& shop = *frame.catalogue.powerUpShopData;
  shop.SetPriceMultiplier(entry.priceMultiplier);
  shop.SetTankTierPriceMultiplier(entry.tankTierPriceMultiplier);
  // Replaces the whole item list, so an item that the document doesn't name is no longer in the
  // shop. The map's key becomes the first member of the item.
  shop.SetItems(ConvertAll(entry.info, [](const auto& item) {
    return PowerUpShopData::Item{item.first, item.second.basePrice, item.second.buyLimitation};
  }));
  frame.Report(shop);
}

bool WriteCard(PowerUpCardData& card, const HandlerResponses::PowerUpCard& entry) {
  // Accepts the exact name or the number of a rarity. It is resolved before the tier is written,
  // so a card with an unknown rarity keeps both of its old values.
  const auto rarity = EnumOf<PowerUpCardData::Rarity>(entry.rarity);
  if (!rarity) return Unsound(card.UniqueId(), fmt::format("\"{}\" is no rarity", entry.rarity));
  card.SetTier(entry.tier);
  card.SetCardRarity(*rarity);
  return true;
}

bool WriteBattlePack(BattlePackData& pack, const Server::BattlePack& entry) {
  const Server::BattlePackPrizes& p = entry.prizes;
  // Tests whether the counts are present, not their size: a count of 0 passes. All seven are
  // dereferenced below without another check, so a new required prize has to be added here too.
  if (!p.hardCurrency || !p.bronzeCrate || !p.silverCrate || !p.goldCrate || !p.platinumCrate ||
      !p.diamondCrate || !p.techTreePoints)
    return Unsound(entry.id, "it lacks the count of a prize");
  pack.SetLevel(entry.level);
  pack.SetCost(entry.cost);
  pack.SetExpirationTime(entry.expirationTime);
  pack.SetPoints(entry.points);
  // The values go in by position, so their order must match the members of the prizes. Only
  // `unlimitedEnergy` may be missing, and an empty id then stands for it.
  pack.SetPrizes({*p.hardCurrency, *p.bronzeCrate, *p.silverCrate, *p.goldCrate, *p.platinumCrate,
                  *p.diamondCrate, *p.techTreePoints, p.unlimitedEnergy.value_or(UniqueId())});
  return true;
}

}  // namespace

void InjectClanRules(Frame& frame, const Document& document) {
  if (!document.clan) return;
  ClanData& rules = *frame.catalogue.clan;
  WriteClanRules(rules, *document.clan);
  if (!document.clan->mission) return;
  // `std::ref` makes the bound function use this very frame, where `std::bind_front` would
  // otherwise store a copy. `Apply` then calls it with the event and its entry.
  frame.Apply(*document.clan->mission, rules.ClanMissionData(), "Clan9PalaceData",
              std::bind_front(InjectClanEvent, std::ref(frame)));
  frame.Report(rules);
}

void InjectClanWarAndPowerUps(Frame& frame, const Document& document) {
  if (document.clanRecruit) InjectRecruit(frame, *document.clanRecruit);
  if (document.clanWars) InjectWar(frame, *document.clanWars);
  if (document.powerupShop) InjectShop(frame, *document.powerupShop);
  if (document.powerUpCards)
    frame.Apply(document.powerUpCards->cards, frame.catalogue.powerUpCards, kSilent, WriteCard);
}

void InjectBattlePacksAndActivity(Frame& frame, const Document& document) {
  frame.Apply(document.battlePacks, frame.catalogue.battlePacks, "BattlePackData", WriteBattlePack);

  User::Activity& activity = User::Activity::Current();
  if (const auto& offers = document.activity) {
    // A missing conjoined offer is replaced by a default one, so an offer from an earlier document
    // doesn't linger. The offer packs are replaced as a whole for the same reason.
    activity.ConjoinedOfferLocalData = User::ConjoinedOfferLocalData::Of(
        offers->conjoinedOffer.value_or(Server::ConjoinedOffer()));
    activity.OfferPackLocalDatas = ConvertAll(offers->offerPacks, User::OfferPackLocalData::Of);
    // The special offers tell this too. But with a slow connection the player may buy something
    // before they have arrived.
    if (offers->doubleActivity) activity._doubleActivity = offers->doubleActivity;
    // Written only if sent; otherwise the activity keeps its current value.
    if (offers->tankShred) activity.TankShredHasActiveTime = *offers->tankShred;
    frame.Report(activity);
  }
  // A factory without tanks to equip counts as none and leaves the present factory data alone.
  if (const auto& factory = document.game.buildFactory; factory && !factory->equipTanks.empty())
    activity.BuildFactoryData = User::BuildFactoryData::Of(*factory);
}

}  // namespace Injection
