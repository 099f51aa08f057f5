/*
 * Fills a fixed set of rows from a list of scores whose order gives the places; scores beyond the
 * last row are ignored.
 */
#include "events/bounty_war/bounty_war_winning_display.h"

#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"
#include "engine/base/strings.h"
#include "engine/world/component_class.h"
#include "match/scores/battle_player_info.h"
#include "match/scores/score_player_data.h"
#include "ui/texts/player_text.h"

REGISTER_COMPONENT(BountyWarWinningDisplay);

// The rows are compact, so that names are not wrapped.
void BountyWarWinningDisplay::UpdateScores(std::span<ScorePlayerData* const> scores) {
  for (size_t place = 0; place < _playerInfos.size(); ++place) {
    BattlePlayerInfo& row = *_playerInfos[place];
    if (place >= scores.size() || !scores[place]->profile) {
      row.SetEmpty();
      row.ShowCompact();
      continue;
    }
    const ScorePlayerData& player = *scores[place];
    // A player is out only in last man standing, once his tank is dead and may not respawn.
    // Without a tank he is not marked as out.
    const bool isOut = player.tank && player.tank->DontRespawn() && player.tank->IsDead() &&
                       Session().IsMode(GameMode::LastManStanding);
    // Tags in the nickname are escaped before the grey colour tag is added, or that tag would be
    // escaped too.
    std::string name = Replace(Utils::EscapeTags(player.profile->Nickname()), " ", "\u00A0");
    if (isOut) name = fmt::format("<color=#a4a4a4>{}</color>", name);
    row.SetPlayerInformation(player, std::move(name), "",
                             {.rank = static_cast<int>(place) + 1, .notRevenge = isOut});
    row.ShowCompact();
  }
}
