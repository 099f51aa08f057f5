/*
 * Works out what a rank shows and gives from its own fields, its asset's name and the lists of the
 * current catalogue. GradeNumber parses the grade from the name, and the titles, Grade and the
 * content check all rest on it. Positions are indexes in the catalogue's list of ranks, so they
 * follow its order and not a stored number.
 */
#include "data/progress/rank_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"
#include "data/content_check.h"
#include "data/definition_host.h"
#include "data/tanks/tank_data.h"
#include "engine/base/strings.h"

REGISTER_DEFINITION(RankData);

std::string RankData::WithGrade(const LocalizationKey& key) const {
  return fmt::format("{} <color=grey>({})</color>", key.GetLocalized(), GradeNumber());
}

void RankUpRewards::AddChestReward(Def<ChestData> chest) {
  // ChestRewards gives a const reference, so the list is copied, extended and set again as a
  // whole.
  std::vector<Def<ChestData>> chests = ChestRewards();
  chests.push_back(std::move(chest));
  SetChestRewards(std::move(chests));
}

int RankData::GradeNumber() const {
  if (_majorRank) return 1;
  // Cuts the name after its last character that is not a digit: "Major_12" leaves "12". A name of
  // digits alone is kept whole, as npos + 1 wraps to 0.
  return ParseNumber<int16_t>(AssetName().substr(AssetName().find_last_not_of("0123456789") + 1))
      .value_or(0);
}

std::string RankData::Grade() const {
  return GradeNumber() == 0 ? "" : std::to_string(GradeNumber());
}

int RankData::LevelNumber() const { return Catalogue::Current().ranks.IndexOf(UniqueId()); }

int RankData::BigLevelRankNumber() const {
  const RankDataCollection& ranks = Catalogue::Current().ranks;
  // A player's rank that is not in the list counts as position 0. The walk back ends at 0 even if
  // no major rank was met; with major ranks at 0 and 4, a player at 6 gets 4.
  int position = std::max(ranks.IndexOf(DefinitionHost::Current().Rank()), 0);
  while (position > 0 && !ranks[position]->IsMajorRank()) --position;
  return position;
}

std::vector<Def<TankData>> RankData::UnlockedTanks() const {
  std::vector<Def<TankData>> tanks = Catalogue::Current().tanks.Items();
  std::erase_if(tanks,
                [this](const Def<TankData>& tank) { return tank->UnlockedRank().get() != this; });
  return tanks;
}

ProfileChanges RankData::Rewards() const {
  return {std::make_shared<CurrencyChange>(_rankUpRewards.softCurrency.Authored(),
                                           _rankUpRewards.hardCurrency.Authored()),
          std::make_shared<EnergyChange>(_rankUpRewards.fullEnergy.Authored())};
}

void RankData::Check(ContentCheck& check) const {
  IdentifiedDefinition::Check(check);
  check.Required("_title", _title);
  check.AtLeast("_scoreNeeded", ScoreNeeded(), 0);
  check.Expect(GradeNumber() > 0, "name", "of a minor rank must end in its grade");
}
