/*
 * Flattens and sums up reward bundles, and works out what a player can claim by comparing his
 * record with the levels of its season. SeasonOf makes that match, and the claim checks build on
 * it, so a record without a known season simply has nothing to claim. Levels are identified by
 * their target score, which is also what the claimed lists contain. Apart from the setting in
 * which ShowScreen remembers its last showing, the functions keep no state of their own.
 */
#include "events/passport/passport_util.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/activity/activity.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/customs/tank_customs_data.h"
#include "data/gear/ammo_data.h"
#include "data/gear/power_up_card_data.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/tanks/tank_data.h"
#include "data/tokens/token_data.h"
#include "engine/storage/settings.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_window.h"
#include "metagame/records/common/annex.h"
#include "metagame/records/events/military_merit.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/amounts.h"
#include "ui/screen_manager.h"

// The order of the calls below is the order of the resulting list. Items without an amount of
// their own count as one.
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
    // Counters that the bundle doesn't use are zero and would otherwise give empty cells.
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

// Can be called again with the same groups to add up several bundles. Null items and counters of
// zero or less are skipped before their group is created, so they leave no empty group behind.
void PassportUtil::GetRewardItems(const LocalAnnex& annex, RewardGroups& pairs) {
  using enum PassportRewardItemType;
  const auto addCounter = [&](PassportRewardItemType kind, int amount) {
    if (amount <= 0) return;
    std::vector<RewardSum>& sums = pairs[kind];
    // A counter has no item, so its group holds a single sum with an empty id.
    if (sums.empty()) sums.emplace_back();
    sums.front().amount = User::SaturatingAdd(sums.front().amount, amount);
  };
  // Adds the amount to the item's sum, and moves the item to the end of the list.
  const auto add = [&](PassportRewardItemType kind, const auto& item, const Asset<Sprite>& icon,
                       int amount) {
    if (!item) return;
    std::vector<RewardSum>& sums = pairs[kind];
    RewardSum sum{0, icon, item->UniqueId()};
    // Summing A, B and then A again gives B, A, with both amounts of A in one entry. The entry
    // keeps the icon that it was first given.
    if (const auto old = std::ranges::find(sums, sum.id, &RewardSum::id); old != sums.end()) {
      // The copy has to come first, because erasing invalidates the iterator.
      sum = *old;
      sums.erase(old);
    }
    sum.amount = User::SaturatingAdd(sum.amount, amount);
    sums.push_back(std::move(sum));
  };
  const auto addEach = [&](PassportRewardItemType kind, const auto& items) {
    for (const auto& item : items)
      if (item) add(kind, item, item->Thumbnail(), 1);
  };

  addCounter(SoftCurrency, annex.softCurrency);
  addCounter(HardCurrency, annex.hardCurrency);
  addCounter(Energy, annex.energy);
  addCounter(TechTreePoints, annex.techTreePoints);
  addCounter(LocalTechTreePoints, annex.localTechTreePoints);
  addCounter(Score, annex.score);
  addCounter(VipPoints, annex.vipPoints);
  addCounter(TankShredCurrency, annex.tankShredCurrency);
  for (const auto& [card, amount] : annex.powerUpCards) {
    // The card is looked up again by its id, and one that the current catalogue lacks is left out.
    const auto known = card ? Catalogue::Current().powerUpCards.Get(card->UniqueId()) : nullptr;
    if (known) add(PowerUpCards, known, known->Thumbnail(), amount);
  }
  for (const auto& [ammo, amount] : annex.ammos)
    if (ammo) add(Ammos, ammo, ammo->Thumbnail3D(), amount);
  addEach(Patterns, annex.patterns);
  addEach(Decals, annex.decals);
  // These have no picture here, so whoever shows the sum has to cope with an empty icon.
  for (const auto& energy : annex.unlimitedEnergies) add(UnlimitedEnergies, energy, nullptr, 1);
  addEach(Chests, annex.chests);
  addEach(Tanks, annex.tanks);
  for (const auto& [token, amount] : annex.tokens)
    if (token) add(TankToken, token, token->Thumbnail(), amount);
}

PassportUtil::RewardGroups PassportUtil::GetRewardItems(std::span<const LocalAnnex> annexs) {
  RewardGroups groups;
  for (const LocalAnnex& annex : annexs) GetRewardItems(annex, groups);
  return groups;
}

// The map's key only sets the order in which levels are added. That order shows in the result,
// because a repeated item moves to the end of its group. For "all", the extra rewards of a level
// go in before its normal ones.
PassportUtil::RewardGroups PassportUtil::ConvertShowDatas(
    const std::map<int, std::pair<std::string, const User::MilitaryMeritContent*>>& showList) {
  RewardGroups groups;
  for (const auto& [_, entry] : showList) {
    const auto& [mode, level] = entry;
    if (!level) continue;
    if (mode == "all" || mode == "extra") GetRewardItems(level->extraRewards, groups);
    if (mode != "extra") GetRewardItems(level->rewards, groups);
  }
  return groups;
}

// A sum of 3 for a pattern that lasts 36.5 hours becomes three prizes of 36 hours each.
std::vector<HandlerResponses::ItemDuration> PassportUtil::GetPatternDecal(
    std::span<const RewardSum> sums, std::span<const Def<TankCustomsData>> customs) {
  std::vector<HandlerResponses::ItemDuration> prizes;
  for (const RewardSum& sum : sums) {
    const auto custom =
        std::ranges::find(customs, sum.id, [](const auto& each) { return IdOf(each); });
    // A negative amount is raised to zero, since insert would take it for a huge count.
    if (custom != customs.end())
      prizes.insert(prizes.end(), std::max(sum.amount, 0),
                    {sum.id, TruncateToInt((*custom)->Duration().TotalHours())});
  }
  return prizes;
}

// Both the round and the event must match, so a record left from an earlier round finds nothing.
// The pointer leads into the activity's own list, so copy the season if it has to outlive a change
// of that list.
const User::MilitaryMeritData* PassportUtil::SeasonOf(
    const HandlerResponses::MilitaryMerit* merit) {
  if (!merit) return nullptr;
  const auto& seasons = App::Activity()._militaryMerit;
  const auto season = std::ranges::find_if(seasons, [&](const User::MilitaryMeritData& each) {
    return each.round == merit->round && each.config.eventId == merit->eventId;
  });
  return season == seasons.end() ? nullptr : &*season;
}

// The result and the lists can differ. A reached level with no normal reward still enters the
// first list while unclaimed, but doesn't make the result true by itself. Both lists follow the
// order of the season's levels.
bool PassportUtil::HasRewards(const HandlerResponses::MilitaryMerit* merit,
                              std::vector<int>& rewards, std::vector<int>& extraRewards) {
  // Cleared before the first return, so that a caller who reuses its lists never sees old targets.
  rewards.clear();
  extraRewards.clear();
  const User::MilitaryMeritData* season = SeasonOf(merit);
  if (!season) return false;

  bool hasNormalReward = false;
  for (const User::MilitaryMeritContent& level : season->contents) {
    // The record may be read from here on, because a null one has no season.
    if (level.target > merit->totalScores) continue;
    if (std::ranges::count(merit->receivedRewards, level.target) == 0) {
      rewards.push_back(level.target);
      hasNormalReward |= !GetList(level.rewards, false).empty();
    }
    if (merit->hasExtraRewards &&
        std::ranges::count(merit->receivedExtraRewards, level.target) == 0)
      extraRewards.push_back(level.target);
  }
  return hasNormalReward || !extraRewards.empty();
}

bool PassportUtil::Notification(const HandlerResponses::MilitaryMerit* merit) {
  std::vector<int> rewards, extraRewards;
  return HasRewards(merit, rewards, extraRewards);
}

// Unlike HasRewards, this doesn't ask whether the extra track is bought, so it can also tell a
// player what he would get by buying it. The pointers lead into the activity's list, as with
// SeasonOf.
std::vector<const User::MilitaryMeritContent*> PassportUtil::GetAccumulationRewardPool(
    const HandlerResponses::MilitaryMerit* merit) {
  std::vector<const User::MilitaryMeritContent*> pool;
  const User::MilitaryMeritData* season = SeasonOf(merit);
  if (!season) return pool;
  for (const User::MilitaryMeritContent& level : season->contents) {
    if (level.target <= merit->totalScores &&
        std::ranges::count(merit->receivedExtraRewards, level.target) == 0)
      pool.push_back(&level);
  }
  return pool;
}

void PassportUtil::UpadteMilitaryMeritByTowerOfFortune() {
  App::Get<PassportManager>().Refresh(User::Activity::MilitaryMeritCategory_0);
}

// The setting holds the category and the start of the season, joined by an underscore. Text
// without an underscore, or with a date that can't be parsed, counts as not shown yet.
void PassportUtil::ShowScreen(int category, DateTime startTime) {
  const std::string key = "Passport_ShowScreen_" + App::Env().PublicGUID();
  const std::string shown = Service<Settings>().GetString(key);
  const size_t gap = shown.find('_');
  if (gap != std::string::npos && shown.substr(0, gap) == std::to_string(category)) {
    const auto start = DateTime::Parse(shown.substr(gap + 1));
    // Starts less than an hour apart, in either direction, count as the same season. A gap of 59
    // minutes truncates to 0 hours, one of 61 minutes to 1.
    if (start && TruncateToInt((startTime - *start).TotalHours()) == 0) return;
  }
  // The setting is written by the callback, so a request alone doesn't mark the screen as shown.
  // The callback copies what it needs, because this function may have returned by then.
  App::ScreenManager()->EnqueueScreen(
      Screens::Passport, GameScreen::WindowPriority::Passport, [=](GameScreen::UIScreen&) {
        Service<Settings>().SetString(key, fmt::format("{}_{}", category, startTime.ToString()));
      });
}
