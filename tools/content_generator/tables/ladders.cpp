#include "content_generator/tables/tables.h"

namespace ContentGenerator {
namespace {

using Array = Json::Array;
using Object = Json::Object;

struct Metal {
  std::string name, light, dark;
};
const std::array<Metal, 5> kMetals{{{"Iron", "#B4BCC4", "#5C646E"},
                                    {"Bronze", "#E8A66B", "#8F5328"},
                                    {"Silver", "#F4F8FC", "#8D9BAB"},
                                    {"Gold", "#FFE27A", "#C98A16"},
                                    {"Diamond", "#C4F4FF", "#3D9BE0"}}};

struct RankGroup {
  std::string name;
  int grades, metal, chevrons, stars;
  std::string id;  // Only where code names the rank.
};
const std::array<RankGroup, 11> kRankGroups{
    {{"Recruit", 2, 0, 1, 0},
     {"Private", 3, 1, 1, 0},
     {"Corporal", 3, 1, 2, 0, "a61dace5-c635-544f-3999-0a700d9a8db6"},
     {"Sergeant", 3, 1, 3, 0, "5a949c11-90c2-94b3-7aa1-b4c7dceac75e"},
     {"Ensign", 3, 2, 0, 1},
     {"Lieutenant", 3, 2, 0, 2},
     {"Captain", 3, 2, 0, 3},
     {"Major", 3, 3, 1, 1},
     {"Colonel", 3, 3, 1, 2},
     {"General", 3, 3, 1, 3},
     {"Marshal", 1, 4, 2, 3, "db3f3261-ead5-a425-9b81-ef24fb850a77"}}};

Json Point(double x, double y) { return Array{x, y}; }
Json Picture(Array shapes) {
  return Object{{"size", Point(96, 96)}, {"shapes", std::move(shapes)}};
}

Json Shield(const std::string& top, const std::string& bottom, const std::string& edge) {
  return Object{
      {"polygon", Array{Point(16, 10), Point(80, 10), Point(80, 66), Point(48, 88), Point(16, 66)}},
      {"radius", 3},
      {"fill", top},
      {"fillTo", bottom},
      {"stroke", edge},
      {"width", 3}};
}

void AddStars(Array& shapes, int count, double y, const std::string& color) {
  const double radius = count == 1 ? 17 : 30.0 / count;
  for (int star = 0; star < count; ++star) {
    const double x = 48 + (2 * star + 1 - count) * radius * 0.95;
    shapes.push_back(Object{{"star", Array{x, y, radius, radius * 0.45, 5}}, {"fill", color}});
  }
}

Json RankBadge(const RankGroup& group, int grade) {
  const Metal& metal = kMetals[group.metal];
  Array shapes{Shield("#39475A", "#1B2430", metal.dark)};
  AddStars(shapes, group.stars, group.chevrons ? 38 : 46, metal.light);
  for (int chevron = 0; chevron < group.chevrons; ++chevron) {
    const double y = (group.stars ? 62 : 46 + 5 * group.chevrons) - 11 * chevron;
    shapes.push_back(Object{{"line", Array{Point(28, y - 2), Point(48, y + 11), Point(68, y - 2)}},
                            {"stroke", metal.light},
                            {"width", 6}});
  }
  for (int pip = 0; pip < grade; ++pip) {
    shapes.push_back(
        Object{{"circle", Array{48 + (2 * pip + 1 - grade) * 5, 18, 3}}, {"fill", metal.light}});
  }
  return Picture(shapes);
}

// The first ranks come after a few battles in a light tank, where a kill is worth little. Heavier
// tanks bring more, so later ranks ask for more.
int ScoreOfRank(int position) {
  return RoundFigure(30 * std::pow(position, 2.1) * std::max(1.0, position / 6.0));
}

Json RankRewards(int position, bool major) {
  Json rewards = Object{{"hardCurrency", major ? 10 + position : 2},
                        {"softCurrency", RoundFigure(200 * std::pow(position, 1.3))},
                        {"globalTech", 10 * position}};
  if (major) rewards.Set("chestRewards", Array{position < 12 ? "Silver" : "Gold"});
  return rewards;
}

void AddRanks(Output& output) {
  Json ranks;
  for (int position = 0; const RankGroup& group : kRankGroups) {
    for (int grade = 1; grade <= group.grades; ++grade, ++position) {
      const bool major = grade == 1;
      const std::string name = major ? group.name : group.name + std::to_string(grade);
      const std::string sprite = "sprites/ranks/" + name;
      output.Add(sprite, RankBadge(group, grade));
      ranks.Add(
          Object{{"name", name},
                 {"_uniqueId", major && !group.id.empty() ? group.id : StableId("rank/" + name)},
                 {"_title", "rank." + group.name},
                 {"_abbreviation", "rank." + group.name + ".short"},
                 {"_sprite", sprite},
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
  for (const auto& [from, to, wins] : {std::tuple{1, 1, 20}, {2, 3, 12}, {4, 10, 6}, {11, 50, 2}}) {
    steps.push_back(Object{{"fromPosition", from},
                           {"toPosition", to},
                           {"softCurrency", win * wins},
                           {"techTreePoints", win * wins / 20}});
  }
  return Object{{"name", league}, {"_title", league}, {"_leagueData", league}, {"_datas", steps}};
}

Json League(const Metal& metal, int division, int position) {
  const std::string name = metal.name + std::to_string(division);
  const int win = RoundFigure(240 * std::pow(1.2, position));
  return Object{{"name", name},
                {"_uniqueId", StableId("league/" + name)},
                {"_title", "league." + metal.name},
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
  for (int position = 0; const Metal& metal : kMetals) {
    for (int division = 1; division <= 3; ++division, ++position) {
      const Json league = League(metal, division, position);
      Array badge{Shield(metal.light, metal.dark, "#1B2430")};
      AddStars(badge, division, 44, "#1B2430");
      output.Add(league["_spritePath"].AsString(), Picture(badge));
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
