/*
 * Moves the player through ranks and levels, and remembers the medals and the last played mode.
 * New battle stats drive the first two: a changed score picks the rank and a changed battle count
 * picks the level, each through its own setter. Those setters store the value through the base
 * class, then grant, raise events and report only if this profile is the current one. The last
 * played mode lives in the settings as an id and is resolved against the modes now on offer.
 */
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/progression.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "data/modes/playing_modes.h"
#include "data/progress/medal_data.h"
#include "engine/storage/settings.h"
#include "engine/world/world.h"
#include "profile/local/state.h"

namespace User {
namespace {

constexpr UniqueId kSergeant = "5a949c11-90c2-94b3-7aa1-b4c7dceac75e"_id;

void ReportRankUp(const RankData& before, const RankData& reached) {
  const int position = reached.LevelNumber();
  // A minor rank ends here, so the current rank and the Sergeant milestone are reported for major
  // ranks only.
  if (!reached.IsMajorRank()) {
    Analytics::SendPlayerRankUpGradeThinkingLogEvent(position);
    Log::Debug("<color=#ff0000>RankUpGrade:{}</color>", position);
    return;
  }
  Analytics::SendPlayerRankUpIsMajorThinkingLogEvent(position);
  Log::Debug("<color=#ff0000>RankUpIsMajor:{}</color>", position);
  Analytics::SendCurrentRank(before.LevelNumber());
  if (reached.UniqueId() == kSergeant) Analytics::ReachSergeantKochava();
}

// Returns the first mode in service order that the predicate accepts, or null when there is none.
std::shared_ptr<PlayingMode> FirstPlayingMode(auto accepts) {
  for (const auto& mode : Service<CurrentPlayingModes>().PlayingModes()) {
    if (accepts(*mode)) return mode;
  }
  return nullptr;
}

}  // namespace

void LocalProfile::SetStats(const BattleStats& stats) {
  if (stats == Stats()) return;
  // Rank and level are set before the base class stores the stats, because these comparisons need
  // the old ones. Handlers of the rank and level events therefore still see the old `Stats()`.
  if (stats.Score != Stats().Score) SetRank(IData::Ranks().GetByScore(stats.Score));
  if (stats.Battles != Stats().Battles)
    SetPlayerLevel(IData::PlayerLevels().GetByBattles(stats.Battles));
  Profile::SetStats(stats);
  BattleStatsChanged.Raise();
}

void LocalProfile::SetRank(Def<RankData> rank) {
  const Def<RankData> before = Rank();
  Profile::SetRank(std::move(rank));
  const Def<RankData> reached = Rank();
  // A profile is not the current one while it is built from the server's record, so the rank that
  // the server reports grants nothing.
  if (reached == before || Current().get() != this) return;

  const auto& ranks = IData::Ranks();
  // Pays for each rank passed, not just the last: going from index 2 to 5 grants the rewards of 3,
  // 4 and 5. When the rank falls the loop doesn't run, but the event and the report below still
  // follow.
  for (int i = ranks.IndexOf(before) + 1; i <= ranks.IndexOf(reached); ++i)
    ApplyChanges(ranks[i]->Rewards(), "RankUpReward");
  (reached->IsMajorRank() ? RankChanged : GradeChanged).Raise();
  ReportRankUp(*before, *reached);
}

void LocalProfile::SetPlayerLevel(Def<PlayerLevelData> level) {
  if (!level) return;
  const Def<PlayerLevelData> before = PlayerLevel();
  Profile::SetPlayerLevel(level);
  // The level is read back after the base setter, so a call that leaves it unchanged raises and
  // reports nothing.
  if (PlayerLevel() == before || Current().get() != this) return;
  PlayerLevelChanged.Raise();
  Analytics::PlayerUpgradeToLevel(level->Level());
  if (level->Level() == 7) Analytics::PlayerUpgradeToLevelSevenKochava();
  Analytics::SendPlayerLevelUpThinkingLogEvent(level->Level());
}

bool LocalProfile::AddMedal(UniqueId medalId) {
  const Def<MedalData> medal = IData::Medals().Get(medalId);
  // An unknown id and a medal already held both give false, which keeps the list free of
  // duplicates.
  if (!medal || HasMedal(medalId)) return false;
  Medals().push_back(medal);
  MedalsChanged.Raise();
  return true;
}

bool LocalProfile::HasMedal(UniqueId medalId) const {
  return std::ranges::any_of(Medals(), [&](const auto& medal) { return IdOf(medal) == medalId; });
}

std::shared_ptr<PlayingMode> LocalProfile::LastPlay() const {
  const std::string stored = Service<Settings>().GetString(LastLevelKey);
  // With nothing stored, the first free-for-all mode is the default.
  if (stored.empty()) {
    return FirstPlayingMode([](const PlayingMode& mode) {
      return mode.ModeData && mode.ModeData->GameMode() == TankNetwork::GameMode::FreeForAll;
    });
  }
  const UniqueId id = UniqueId::ParseOrEmpty(stored);
  // The stored id may belong to play data or to mode data, so play data is tried first and mode
  // data second. Null is returned if the mode is no longer on offer.
  if (auto found = FirstPlayingMode(
          [&](const PlayingMode& mode) { return mode.PlayData && IdOf(mode.PlayData) == id; }))
    return found;
  return FirstPlayingMode(
      [&](const PlayingMode& mode) { return mode.ModeData && IdOf(mode.ModeData) == id; });
}

void LocalProfile::SetLastPlay(const PlayingMode* mode) {
  Settings& settings = Service<Settings>();
  // Null forgets the last play. Play data is preferred over mode data, in the order `LastPlay`
  // searches, and if the catalogue has neither, the stored id stays as it was.
  if (!mode)
    settings.DeleteKey(LastLevelKey);
  else if (Catalogue::Current().playDatas.Contains(mode->PlayData))
    settings.SetString(LastLevelKey, IdOf(mode->PlayData).ToString());
  else if (Catalogue::Current().modes.Contains(mode->ModeData))
    settings.SetString(LastLevelKey, IdOf(mode->ModeData).ToString());
  settings.Save();
}

}  // namespace User
