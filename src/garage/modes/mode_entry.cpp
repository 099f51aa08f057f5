#include "garage/modes/mode_entry.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/modes/mode_data.h"
#include "data/modes/playing_modes.h"
#include "engine/storage/settings.h"
#include "events/championship/championship_data.h"
#include "events/integral_war/integral_war_manager.h"
#include "events/pve/commander_replica_manager.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "social/teams/team_hours.h"

namespace {

struct EntryRow {
  ModeCardType type;
  ModeTab tab;
  const char *mode, *key, *kind, *emblem, *scenery, *tank;
  int rules;  // How many rule lines the entry has of its own.
};

constexpr EntryRow kEntryRows[] = {
    // clang-format off
    {ModeCardType::FreeForAll, ModeTab::Random, "FreeForAll", "freeForAll", "solo", "freeForAll", "saltpan", "cinder", 3},
    {ModeCardType::TeamDeathmacth_Individual, ModeTab::Random, "TeamBattle", "teamBattle", "teams", "teamBattle", "millbrook", "anvil", 3},
    {ModeCardType::Conquest_Individual, ModeTab::Random, "Conquest", "conquest", "teams", "conquest", "frostdock", "rampart", 3},
    {ModeCardType::Conquest_Individual, ModeTab::Random, "Flags", "flags", "teams", "flags", "dusk", "quickstep", 4},
    {ModeCardType::TeamDeathmacth_Squad, ModeTab::Random, "TeamBattle", "squad", "friends", "squads", "millbrook", "mudlark", 2},
    {ModeCardType::IntegralWar, ModeTab::Legion, "PointsWar", "pointsWar", "event", "pointsWar", "saltpan", "stiletto", 3},
    {ModeCardType::PVEBattle, ModeTab::Legion, "Drill", "drill", "event", "drill", "millbrook", "thistle", 4},
    {ModeCardType::TeamMacth, ModeTab::Legion, "TeamMatch", "teamMatch", "friends", "teamMatch", "frostdock", "longbill", 2},
    {ModeCardType::BountyWar, ModeTab::Legion, "BountyWar", "bountyWar", "event", "bountyWar", "dusk", "galewind", 5},
    {ModeCardType::Challenge, ModeTab::Challenge, "Challenge", "challenge", "teams", "challenge", "saltpan", "monolith", 4},
    {ModeCardType::Championship, ModeTab::Championship, "ChampionshipFreeForAll", "crossfireCup", "solo", "freeForAll", "dusk", "crownbreaker", 4},
    {ModeCardType::ChampionshipBattleRoyale, ModeTab::Championship, "ChampionshipLastTank", "survivorsCup", "solo", "lastTank", "frostdock", "rampart", 5},
    // clang-format on
};

bool IsBelowClanLevel() { return App::UserProfile().Level() < App::Clan().MinLevelToJoinClan(); }

const HandlerResponses::Pve::PveEvent* RunningPveEvent() {
  const auto* event = App::CommanderReplicaManager().GetActivePveEvent();
  return event && event->isActive() ? event : nullptr;
}

bool BountyWarRuns() {
  const auto war = App::ChampionshipManager().BountyWarChampionship();
  return war && App::ChampionshipManager().ChampionshipRunningById(war->id);
}

// Whether the player has unlocked the mode by reaching a level. Modes that are open from the start
// never count as new.
bool WasUnlockedLater(const ModeEntry& entry) {
  return entry.UnlockLevel() > 1 && App::UserProfile().IsPlayerLevelUnlocked(entry.ModeData.get());
}

std::string SeenKey(const ModeEntry& entry) {
  return fmt::format("{}_{}_NEW", App::Env().PublicGUID(), entry.markName);
}

std::string EventSeenKey(const ModeEntry& entry, const HandlerResponses::Pve::PveEvent& event) {
  return fmt::format("{}_{}_{}_NEWACTIVE", App::Env().PublicGUID(), event.endDate.ToString(),
                     entry.markName);
}

bool HasItsFeature(const ModeEntry& entry) {
  if (entry.IsChampionship()) return ChampionshipManager::IsAvailable();
  if (entry.IsBountyWarChampionship()) return ChampionshipManager::IsBountyWarAvailable();
  if (entry.IsIntegralWar()) return IntegralWarManager::IsAvailable();
  if (entry.IsCommanderMode()) return CommanderReplicaManager::IsAvailable();
  return true;
}

// Puts the entries of these types into this order. They only exchange places with each other; all
// other entries stay where they are.
void Arrange(std::vector<ModeEntryPtr>& entries, const std::vector<ModeCardType>& order) {
  std::vector<ModeEntryPtr> arranged;
  for (const ModeCardType type : order) {
    std::ranges::copy_if(entries, std::back_inserter(arranged),
                         [type](const ModeEntryPtr& entry) { return entry->ModeType == type; });
  }
  auto next = arranged.begin();
  for (ModeEntryPtr& entry : entries) {
    if (std::ranges::count(order, entry->ModeType) > 0) entry = *next++;
  }
}

}  // namespace

std::vector<ModeEntryPtr> CreateModeEntries() {
  std::vector<ModeEntryPtr> entries;
  for (const EntryRow& row : kEntryRows) {
    const bool typeIsTaken = std::ranges::count(entries, row.type, &ModeEntry::ModeType) > 0;
    ModeEntry& entry = *entries.emplace_back(std::make_shared<ModeEntry>());
    entry.ModeType = row.type;
    entry.WindowSelectType = row.tab;
    entry.ModeData = Catalogue::Current().Find<ModeData>(row.mode);
    entry.Thumbnail = fmt::format("sprites/modes/{}", row.emblem);
    entry.Scenery = fmt::format("sprites/scenery/{}", row.scenery);
    entry.Figure = fmt::format("sprites/tanks/{}", row.tank);
    entry.ModeNameKey = fmt::format("modes.{}", row.key);
    entry.ModeTypeKey = fmt::format("modes.kind.{}", row.kind);
    for (int line = 1; line <= row.rules; ++line)
      entry.RuleDescriptionKey.emplace_back(fmt::format("modes.{}.rule{}", row.key, line));
    entry.RuleDescriptionTitleKey = entry.ModeNameKey;
    entry.isAvailable = HasItsFeature(entry);
    entry.markName = typeIsTaken ? row.mode : EnumName(row.type);
  }
  return entries;
}

void SortModeEntries(std::vector<ModeEntryPtr>& entries) {
  using enum ModeCardType;
  const ChampionshipManager& championships = App::ChampionshipManager();
  std::vector finals{Championship, ChampionshipBattleRoyale};
  if (championships.ChampionshipRunningByEventId(ChampionshipManager::BattleRoyaleEventId) &&
      !championships.ChampionshipRunningByEventId(ChampionshipManager::FFAEventId))
    std::ranges::reverse(finals);
  Arrange(entries, finals);

  std::vector events{IntegralWar, PVEBattle, TeamMacth};
  if (RunningPveEvent()) std::ranges::reverse(events);
  const bool warLeads = BountyWarRuns() && !App::TeamOpen();
  events.insert(warLeads ? std::ranges::find(events, TeamMacth) : events.end(), BountyWar);
  Arrange(entries, events);
}

std::shared_ptr<PlayingMode> ModeEntry::PlayingMode() const {
  for (const auto& playing : App::PlayingModes().PlayingModes()) {
    if (ModeData && IdOf(playing->ModeData) == IdOf(ModeData)) return playing;
  }
  return nullptr;
}

std::vector<LocalizationKey> ModeEntry::Rules(bool squad) const {
  if (squad && ModeData && !ModeData->RuleDescriptions(true).empty())
    return ModeData->RuleDescriptions(true);
  return !ModeData || !RuleDescriptionKey.empty() ? RuleDescriptionKey
                                                  : ModeData->RuleDescriptions(squad);
}

bool ModeEntry::IsLegionMode() const {
  return ModeType == ModeCardType::TeamDeathmacth_Squad || ModeType == ModeCardType::Conquest_Squad;
}

bool ModeEntry::IsChampionship() const {
  return ModeType == ModeCardType::Championship ||
         ModeType == ModeCardType::ChampionshipBattleRoyale;
}

bool ModeEntry::IsTeamBattle() const {
  return ModeType == ModeCardType::TeamMacth && !App::TeamOpen();
}

bool ModeEntry::UnlockMode() const {
  if (!ModeData || (IsLegionMode() && IsBelowClanLevel())) return false;
  if (IsCommanderMode() && !App::CommanderReplicaManager().GetActivePveEvent()) return false;
  return App::UserProfile().IsPlayerLevelUnlocked(ModeData.get());
}

int ModeEntry::UnlockLevel() const {
  return ModeData && ModeData->UnlockedLevel() ? ModeData->UnlockedLevel()->Level() : -1;
}

// If the player's level is too low, the card shows the required level, even while the competition
// isn't running.
bool ModeEntry::IsOutOfSeason() const {
  using enum ModeCardType;
  const ChampionshipManager& championships = App::ChampionshipManager();
  switch (ModeType) {
    case Championship:
      return UnlockMode() &&
             !championships.ChampionshipRunningByEventId(ChampionshipManager::FFAEventId);
    case ChampionshipBattleRoyale:
      return UnlockMode() &&
             !championships.ChampionshipRunningByEventId(ChampionshipManager::BattleRoyaleEventId);
    case BountyWar:
      return UnlockMode() && !BountyWarRuns();
    case IntegralWar:
      return !App::IntegralWarManager().IntegralWarActive();
    case PVEBattle:
      return App::UserProfile().IsPlayerLevelUnlocked(ModeData.get()) && !RunningPveEvent();
    case TeamMacth:
      return !App::TeamEnabled() || (UnlockMode() && IsTeamBattle());
    case Challenge:
      return !ModeData;
    default:
      return !PlayingMode();
  }
}

bool ModeEntry::HasNewTips() const {
  if (IsChampionship() || IsBountyWarChampionship() || IsIntegralWar() || IsTeamBattle())
    return false;
  if (IsLegionMode() && IsBelowClanLevel()) return false;
  return WasUnlockedLater(*this) && !Service<Settings>().HasKey(SeenKey(*this));
}

bool ModeEntry::HasNewActiveTips() const {
  const auto* event = IsCommanderMode() ? RunningPveEvent() : nullptr;
  return event && !IsBelowClanLevel() && WasUnlockedLater(*this) &&
         !Service<Settings>().HasKey(EventSeenKey(*this, *event));
}

void ModeEntry::MarkSeen() const {
  if (HasNewTips()) Service<Settings>().SetInt(SeenKey(*this), 0);
}

void ModeEntry::MarkEventSeen() const {
  if (HasNewActiveTips()) Service<Settings>().SetInt(EventSeenKey(*this, *RunningPveEvent()), 0);
}
