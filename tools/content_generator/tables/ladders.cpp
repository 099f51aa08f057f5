/*
 * Computes the ladders that a player climbs, and the rewards on them. AddLadders calls one
 * function for each ladder; that function walks the ladder upwards, builds a JSON object for each
 * step and hands the finished lists to the Output under paths of their own. The figures come from
 * formulas on the position or level, so one changed constant moves a whole ladder. Where an id
 * comes from StableId it is made from the entry's name, so renaming the entry changes its id.
 */
#include "content_generator/tables/tables.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

constexpr std::array kMetals{"Iron", "Bronze", "Silver", "Gold", "Diamond"};

struct RankGroup {
  std::string name;
  // The number of entries that the group makes. The grades of earlier groups fix the positions of
  // later ones, so a change here shifts their scores and rewards, and may part `kPrivate` from the
  // rank it stands for.
  int grades;
  std::string id;  // Set only if code names the rank.
};
const std::array<RankGroup, 11> kRankGroups{
    {{"Recruit", 2},
     {"Private", 3},
     {"Corporal", 3, "a61dace5-c635-544f-3999-0a700d9a8db6"},
     {"Sergeant", 3, "5a949c11-90c2-94b3-7aa1-b4c7dceac75e"},
     {"Ensign", 3},
     {"Lieutenant", 3},
     {"Captain", 3},
     {"Major", 3},
     {"Colonel", 3},
     {"General", 3},
     {"Marshal", 1, "db3f3261-ead5-a425-9b81-ef24fb850a77"}}};

// The first ranks come after a few battles in a light tank, where a kill is worth little. Heavier
// tanks bring more, so later ranks ask for more.
int ScoreOfRank(int position) {
  // This rank opens the place for the second tank, which even a player who destroys little should
  // soon get.
  constexpr int kPrivate = 2;
  // The formula below would ask for 130 here.
  if (position == kPrivate) return 60;
  // The last factor stays 1 up to position 6 and grows from there. Position 0 needs 0 and position
  // 1 needs 30; position 12 gives 30 * 184.6 * 2 = 11077, rounded to 11000.
  return RoundFigure(30 * std::pow(position, 2.1) * std::max(1.0, position / 6.0));
}

Json RankRewards(int position, bool major) {
  // At position 0 the soft currency and the tech are 0, so the lowest rank brings 10 hard currency
  // and a chest.
  Json rewards = Object{{"hardCurrency", major ? 10 + position : 2},
                        {"softCurrency", RoundFigure(200 * std::pow(position, 1.3))},
                        {"globalTech", 10 * position}};
  // Of the major ranks, Ensign at position 11 is the last with a Silver chest; Lieutenant at 14 is
  // the first with a Gold one.
  if (major) rewards.Set("chestRewards", Array{position < 12 ? "Silver" : "Gold"});
  return rewards;
}

void AddRanks(Output& output) {
  Json ranks;
  // `position` runs on through all groups while `grade` starts again in each: Recruit takes 0 and
  // 1, Private 2 to 4, and Marshal ends at 29.
  for (int position = 0; const RankGroup& group : kRankGroups) {
    for (int grade = 1; grade <= group.grades; ++grade, ++position) {
      const bool major = grade == 1;
      // The first grade bears the bare name, so Private is followed by Private2 and Private3. A
      // fixed id goes to the first grade alone.
      const std::string name = major ? group.name : group.name + std::to_string(grade);
      ranks.Add(
          Object{{"name", name},
                 {"_uniqueId", major && !group.id.empty() ? group.id : StableId("rank/" + name)},
                 {"_title", "rank." + group.name},
                 {"_abbreviation", "rank." + group.name + ".short"},
                 {"_sprite", "sprites/ranks/" + name},
                 {"_majorRank", major},
                 {"_freeEnergy", position < 2},
                 {"_scoreNeeded", ScoreOfRank(position)},
                 {"_rankUpRewards", RankRewards(position, major)}});
    }
  }
  output.Add("definitions/generated/RankData", ranks);
}

// Each level takes one battle more than the last.
void AddPlayerLevels(Output& output) {
  Json levels;
  // The battles needed are a running total: 0, 1, 3, 6 and so on, up to 435 at level 30. Every
  // fifth level brings 15 hard currency, the others 2.
  for (int level = 1; level <= 30; ++level) {
    const std::string name = fmt::format("Level{}", level);
    levels.Add(Object{
        {"name", name},
        {"_uniqueId", StableId("level/" + name)},
        {"_title", "level.title"},
        {"_level", level},
        {"_battlesNeeded", level * (level - 1) / 2},
        {"_reward", Object{{"softCurrency", 100 * level}, {"hardCurrency", level % 5 ? 2 : 15}}}});
  }
  output.Add("definitions/generated/PlayerLevelData", levels);
}

Json SeasonRewards(const std::string& league, int win) {
  Array steps;
  // Each band is a first place, a last place and the worth of its prize in won battles. With a win
  // of 240, first place gets 4800 soft currency and 240 tech points. Places after 50 have no band.
  for (const auto& [from, to, wins] : {std::tuple{1, 1, 20}, {2, 3, 12}, {4, 10, 6}, {11, 50, 2}}) {
    steps.push_back(Object{{"fromPosition", from},
                           {"toPosition", to},
                           {"softCurrency", win * wins},
                           {"techTreePoints", win * wins / 20}});
  }
  return Object{{"name", league}, {"_title", league}, {"_leagueData", league}, {"_datas", steps}};
}

Json League(const std::string& metal, int division, int position) {
  const std::string name = metal + std::to_string(division);
  // The other rewards are whole-number fractions of this rounded figure. Position 1 gives 288,
  // rounded to 290, so a defeat brings 145.
  const int win = RoundFigure(240 * std::pow(1.2, position));
  return Object{{"name", name},
                {"_uniqueId", StableId("league/" + name)},
                {"_title", "league." + metal},
                {"_displayLabel", std::string(division, 'I')},
                {"_spritePath", "sprites/leagues/" + name},
                {"_numberSpritePath", fmt::format("sprites/tiers/{}", division)},
                {"_level", position + 1},
                {"_levelScore", 500 * position * (position + 1)},
                {"_rewardWin", win},
                {"_rewardLose", win / 2},
                {"_techPointsWin", win / 12},
                {"_techPointsLose", win / 24},
                {"_rewardDropSoft", win / 16},
                {"_rewardDropHard", 1},
                {"_rewardDropScore", 10 + position},
                {"_rewardDropGas", 1},
                {"_clanHelpReward", win / 10},
                {"_maxClanHelpRewardPerDay", win}};
}

void AddLeagues(Output& output) {
  Json leagues, seasons;
  for (int position = 0; const char* metal : kMetals) {
    for (int division = 1; division <= 3; ++division, ++position) {
      const Json league = League(metal, division, position);
      // The season's prizes are read from the finished league, so they rest on the same rounded
      // win.
      seasons.Add(SeasonRewards(league["name"].AsString(), league["_rewardWin"].AsInt()));
      leagues.Add(league);
    }
  }
  output.Add("definitions/generated/LeagueData", leagues);
  output.Add("definitions/generated/LeagueStepRewardData", seasons);
}

void AddVipLevels(Output& output) {
  // The ids of the packs "VipRewardDiscount" and "VipRewardGems", which the levels take in turn.
  constexpr std::array kCouponPacks{"c1a7f0d2-5b3e-5c41-9a66-0e2d7b8f4a10",
                                    "7d4e92b6-1c08-5f7a-8b35-6a9c3e51d2f4"};
  // The ids of the chests "Vip", "Gold" and "Platinum", each for three levels.
  constexpr std::array kDailyChests{"8bd77980-01d8-55e5-8960-f9062fcf40ca",
                                    "7e858997-f68e-0425-6861-f65ecdc4e589",
                                    "6e11ba87-e1ff-e4b0-4a05-602e555a4226"};
  Json levels;
  for (int level = 1; level <= 8; ++level) {
    // Counts from 0, so the first level needs no points and the eighth 50 * 343 = 17150. It also
    // picks the chest: `step / 3` stays within the three chests up to level 9.
    const int step = level - 1;
    Json entry(Object{{"name", fmt::format("Vip{}", level)},
                      {"_title", "vip.level"},
                      {"_vipLevel", level},
                      {"_vipPointsNeeded", 50 * step * step * step},
                      {"_energyDiscountPerBattle", level / 4},
                      {"_battleRewardMultiplier", 1 + 0.1 * level},
                      {"_upgradeSpeedMultiplier", 1 + 0.1 * level},
                      {"_chestSpeedMultiplier", 1 + 0.1 * level},
                      {"_customBonusTime", 1 + 0.05 * level},
                      {"_passportRewardsMultiplier", 1 + 0.05 * level},
                      {"_purchaseVipDiscount", 1 - 0.02 * level},
                      {"_dailyReward", Object{{"techTreePoints", 10 * level},
                                              {"score", 20 * level},
                                              {"chests", Array{kDailyChests[step / 3]}}}}});
    // Level 1 has no pack. Level 2 takes the first one, level 3 the second.
    if (level > 1) entry.Set("_packReward", kCouponPacks[level % 2]);
    levels.Add(std::move(entry));
  }
  output.Add("definitions/generated/VipLevelData", levels);
}

}  // namespace

void AddLadders(Output& output) {
  AddRanks(output);
  AddPlayerLevels(output);
  AddLeagues(output);
  AddVipLevels(output);
}

}  // namespace ContentGenerator
