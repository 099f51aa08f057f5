/*
 * Fills one row of the compact scoreboard from a player's profile, score and standing, and empties
 * it again. SetPlayerInformation first keeps a copy of the values for the results, then sets
 * backgrounds, icons, texts and colours. The look of an eliminated player is laid over the normal
 * one, so it has to come after the side bar and place colours. ShowCompact also works on a filled
 * row, because filling sets the revenge icon again.
 */
#include "match/scores/battle_player_info.h"

#include "battle/records/battle_profile.h"
#include "battle/session/tank_network_manager.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/scores/place_text.h"
#include "match/scores/score_player_data.h"
#include "ui/texts/user_name.h"
#include "ui/theme.h"

REGISTER_COMPONENT(BattlePlayerInfo);

void BattlePlayerInfo::SetPlayerInformation(const ScorePlayerData& data, std::string name,
                                            std::string clanName, const Standing& standing) {
  constexpr int kHighRank = 17;
  const TankNetwork::BattleProfile& profile = *data.profile;
  const TankNetwork::PlayerScore& score = data.score;
  const bool isLocal = data.localPlayer, isBountyWar = Session().IsBountyWarMode();
  // Both names are copied here, before they are moved into the labels further down.
  _thisPlayerInfo = {
      data.ShowsVip(),       isLocal,        profile.VipLevel(), name,        clanName,
      profile.CountryFlag(), profile.Rank(), score.score,        score.kills, score.deaths};

  SetVipinfor(data.ShowsVip(), profile.VipLevel());
  ShowSideBar(isLocal || standing.localTeam ? _selfTeamColor : _enemyTeamColor);
  HightlightOn(isLocal, standing.isRevenge);
  const bool onTop3 = ShowTop3(isBountyWar ? standing.rank : 0, isLocal, standing.isRevenge);
  // In a solo battle the plain background marks just the own row and the killer's; in team battles
  // and bounty wars other rows get it too. A row with the top three look goes without.
  _backgroundImage->SetActive(!onTop3 &&
                              (isLocal || standing.isRevenge || standing.isTeam || isBountyWar));
  _revenge->SetActive(standing.isRevenge);
  _integralIcon->SetActive(standing.isIntegral);
  SetBountyDoubleKillsIcon(isBountyWar && data.IsDouble());

  _rank->SetText(isBountyWar ? std::to_string(standing.rank) : PlaceText(standing.rank));
  _userName->Setup(std::move(name), data.ShowsVip());
  ShowClan(std::move(clanName));
  ShowInsignia(profile.CountryFlag(), profile.Rank());
  ShowNumbers(score.score, score.kills, score.deaths);
  _integral->SetText(std::to_string(score.integral));
  ShowPlaceColors(standing.isTeam ? 0 : standing.rank);
  // Comes after ShowSideBar and ShowPlaceColors, whose colours it replaces for an eliminated
  // player.
  ShowEliminated(standing.notRevenge);
  ShowHighRank(kHighRank);
}

// Passing false brings back white texts and normal materials, but not the side bar or place
// colours, which the caller must set.
void BattlePlayerInfo::ShowEliminated(bool eliminated) {
  _notRevengeObj->SetActive(eliminated);
  for (const Ref<Text>& text : {_rank, _score, _integral, _kills, _deaths})
    text->SetColor(eliminated ? _eliminateColor : Color::White());
  for (const Ref<Image>& image : {_flag, _rankImage, _revenge})
    image->SetMaterial(eliminated ? ui::Theme::Grey() : nullptr);
  if (!eliminated) return;
  _teamSideBar->SetColor(_eliminateColor);
  ShowPlaceColors(0);
}

void BattlePlayerInfo::ShowColumns(bool score, bool integral) {
  _score->SetActive(score);
  _integral->SetActive(integral);
}

void BattlePlayerInfo::ShowCompact() {
  ShowColumns(false, false);
  for (const Ref<Image>& image : {_flag, _rankImage, _revenge}) image->SetActive(false);
  _rankEffect->SetActive(false);
}

void BattlePlayerInfo::SetEmpty() {
  ShowEliminated(false);
  PlayerRow::SetEmpty();
  _integral->SetText(std::string(kEmptySign));
  _thisPlayerInfo.reset();
  HightlightOff();
}

void BattlePlayerInfo::HightlightOn(bool isAlly, bool isRevenge) {
  // The own row wins over the killer's colour when both flags are set.
  _backgroundImage->SetColor(isAlly ? _selfColor : isRevenge ? _killerColor : _panelColor);
}

void BattlePlayerInfo::HightlightOff() { _backgroundImage->SetColor(Color::Clear()); }
