/*
 * Brings the document's battle settings into the catalogue: modes, maps, skills, ammo, team tiers
 * and bot tiers. Whole lists go through Frame::Apply with a writer for one entry, while the two
 * kinds of tiers are matched here and reported to the frame by hand. Where an entry refers to
 * another definition, such as a tournament or a rank, the writer looks it up in the catalogue and
 * stores the result.
 */
#include "app/injection/sections.h"
#include "core/types/convert_all.h"
#include "data/bots/bot_tier_data.h"
#include "data/competitions/position_rewards.h"
#include "data/gear/ammo_data.h"
#include "data/gear/skill_data.h"
#include "data/modes/map_scene_data.h"
#include "data/modes/mode_data.h"
#include "engine/base/strings.h"

namespace Injection {
namespace {

bool WriteMode(ModeData& mode, const Server::Mode& entry) {
  // This test comes before the first setter, so a refused entry leaves the mode as it was.
  if (!entry.possibleMaps) return Unsound(mode.UniqueId(), "it has no possibleMaps");
  const Catalogue& catalogue = Catalogue::Current();
  mode.SetHardCurrency(entry.hardCurrency);
  mode.SetEnergyCost(entry.energyCost);
  mode.SetUnlockedLevel(catalogue.GetUnlockedLevelData(entry.levelUnlocked));
  mode.SetTournament(catalogue.tournaments.Get(entry.tournament));
  mode.SetBattleTimeSeconds(entry.battleTimeSeconds);
  mode.SetWaitTimeSeconds(entry.waitTimeSeconds);
  mode.SetPossibleMaps(FindAll(catalogue.maps, *entry.possibleMaps));
  return true;
}

void WriteMap(MapSceneData& map, const Server::Map& entry) {
  map.SetUnlockedLevel(Catalogue::Current().GetUnlockedLevelData(entry.levelUnlocked));
}

void InjectTeamTiers(Frame& frame, const Server::Battle& battle) {
  const auto& tiers = frame.catalogue.teamTierDatas;
  for (const auto& [key, rewards] : battle.teamTiers) {
    // A key that is no number gives an empty optional, which equals no tier. Key "3" finds the
    // tier whose Tier() is 3.
    const std::optional<int> number = ParseNumber<int>(key);
    const auto tier =
        std::ranges::find_if(tiers, [&](const auto& data) { return data->Tier() == number; });
    if (tier == tiers.end()) continue;
    (*tier)->SetRewards(Local(rewards));
    frame.Report(**tier);
  }
}

void InjectBotRankAreas(Frame& frame, const Server::Battle& battle) {
  const Def<BotTierData>& table = frame.catalogue.botTierData;
  if (!table) return;
  // Without the list the areas are cleared, not kept from before.
  if (!battle.botTierRankArea) return table->SetRankAreaDatas(std::nullopt);

  const auto& ranks = frame.catalogue.ranks;
  table->SetRankAreaDatas(ConvertAll(*battle.botTierRankArea, [&](const auto& area) {
    return BotTierData::RankAreaData{{ranks.Get(area.minRank), ranks.Get(area.maxRank)},
                                     area.botTiers};
  }));
  frame.Report(*table);
}

}  // namespace

void InjectModesAndMaps(Frame& frame, const Document& document) {
  frame.Apply(document.battle.gameModes, frame.catalogue.modes, "ModeData", WriteMode);
  frame.Apply(document.battle.gameMaps, frame.catalogue.maps, "MapData", WriteMap);
}

// Runs before InjectAmmoAndChests, so for ammo that both sections write, the limit and rarity from
// the store list are set last.
void InjectRawOverwrites(Frame& frame, const Document& document) {
  const auto overwrite = [](auto& definition, const JsonOverride& fields) {
    definition.Overwrite(fields);
  };
  frame.Apply(document.battle.skills, frame.catalogue.skills, "Skill", overwrite);
  frame.Apply(document.battle.ammo, frame.catalogue.ammo, "Ammo", overwrite);
}

void InjectTeamAndBotTiers(Frame& frame, const Document& document) {
  InjectTeamTiers(frame, document.battle);
  InjectBotRankAreas(frame, document.battle);
}

}  // namespace Injection
