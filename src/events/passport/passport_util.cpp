#include "events/passport/passport_util.h"

#include "engine/base/pending.h"
#include "metagame/records/common/annex.h"

std::vector<PassportUtil::RewardId> PassportUtil::GetList(
    const HandlerResponses::Email::Annex& annex) {
  using enum PassportRewardItemType;
  std::vector<RewardId> list;
  const auto addEach = [&](PassportRewardItemType kind, const auto& ids) {
    for (const UniqueId& id : ids) list.push_back({kind, id, 1});
  };
  const auto addAmounts = [&](PassportRewardItemType kind, const auto& entries) {
    for (const auto& entry : entries) list.push_back({kind, entry.id, entry.amount});
  };
  const std::pair<PassportRewardItemType, int> counters[] = {
      {Energy, annex.energy},
      {HardCurrency, annex.hardCurrency},
      {SoftCurrency, annex.softCurrency},
      {PointCurrency, annex.pointCurrency},
      {TankShredCurrency, annex.tankShredCurrency},
      {TechTreePoints, annex.techTreePoints},
      {LocalTechTreePoints, annex.localTechTreePoints},
      {Score, annex.score},
      {VipPoints, annex.vipPoints}};

  addEach(Tanks, annex.tanks);
  for (const auto& [kind, amount] : counters) {
    if (amount > 0) list.push_back({kind, {}, amount});
  }
  for (const auto& [id, card] : annex.powerUpCards) list.push_back({PowerUpCards, id, card.amount});
  addAmounts(Ammos, annex.ammos);
  addEach(Patterns, annex.patterns);
  addEach(Decals, annex.decals);
  addEach(Trail, annex.trails);
  addEach(UnlimitedEnergies, annex.unlimitedEnergies);
  addEach(Chests, annex.chests);
  addEach(Drone, annex.drones);
  addAmounts(TankToken, annex.tokens);
  return list;
}

bool PassportUtil::IsAvailable() {
  Pending("the battle pass");
  return false;
}

void PassportUtil::GetRewardItems(const LocalAnnex& annex, RewardGroups& pairs) {
  Pending("the battle pass");
}

PassportUtil::RewardGroups PassportUtil::GetRewardItems(std::span<const LocalAnnex> annexs) {
  Pending("the battle pass");
  return {};
}

PassportUtil::RewardGroups PassportUtil::ConvertShowDatas(
    const std::map<int, std::pair<std::string, const User::MilitaryMeritContent*>>& showList) {
  Pending("the battle pass");
  return {};
}

bool PassportUtil::HasRewards(const HandlerResponses::MilitaryMerit* merit,
                              std::vector<int>& rewards, std::vector<int>& extraRewards) {
  Pending("the battle pass");
  return false;
}

bool PassportUtil::Notification(const HandlerResponses::MilitaryMerit* merit) {
  Pending("the battle pass");
  return false;
}

std::vector<const User::MilitaryMeritContent*> PassportUtil::GetAccumulationRewardPool(
    const HandlerResponses::MilitaryMerit* merit) {
  Pending("the battle pass");
  return {};
}

void PassportUtil::UpadteMilitaryMeritByTowerOfFortune() { Pending("the battle pass"); }

void PassportUtil::ShowScreen(int category, DateTime startTime) { Pending("the battle pass"); }

void PassportUtil::OpenPassport() { Pending("the battle pass"); }
