/*
 * Turns the recorded battles into summary cells and a scoreboard. BattlesIn joins each record with
 * its play data and sorts by date. The summary's Setup takes the local player's line and derives
 * place and outcome from it, while the scoreboard's Setup lets OrderPlayers arrange and fill up
 * the lines before handing them to the rows. Both find the player by public id through LineOf and
 * read team results through HasTeamScores and TeamScore.
 */
#include "social/profiles/battle_history.h"

#include "app/services.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/catalogue.h"
#include "data/competitions/tournament_data.h"
#include "data/modes/play_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/layout/linear_layout.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "match/scores/place_text.h"
#include "platform/localization/time_localization.h"
#include "profile/local_profile.h"
#include "social/profiles/profile_entries.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(UserBattleHistorySummary);
REGISTER_COMPONENT(UserBattleHistoryScoreboard);

namespace {

using ResultInfo = BattleStatusPlayerHistory::ResultInfo;
using TankNetwork::GameMode;

// kNoTeam marks the filler lines of battles without teams. kPlayersOfATeam is also the index of
// the scoreboard row at which the second team starts.
constexpr int kNoTeam = 4, kPlayersOfATeam = 4;

// The pointer leads into result.playersResults, so it is valid only as long as that vector is
// alive and unchanged. Bots are not searched, and an unknown player gives null.
const HandlerResponses::PastPlayerResult* LineOf(const HandlerResponses::PastMatchResult& result,
                                                 UniqueId player) {
  const auto line = std::ranges::find(result.playersResults, player,
                                      &HandlerResponses::PastPlayerResult::publicId);
  return line == result.playersResults.end() ? nullptr : &*line;
}

// The scores are keyed by the team number as text, so team 1 is looked up as "1". A team without
// an entry counts as 0.
int TeamScore(const HandlerResponses::PastMatchResult& result, int team) {
  const int* score = result.teamsScores.Find(std::to_string(team));
  return score ? *score : 0;
}

// Whether the battle has scores for teams. A team battle without them is shown like any other
// battle.
bool HasTeamScores(const UserBattleInfo& info) {
  return info.PlayData->Mode()->IsTeam() && !info.MatchResult.teamsScores.empty();
}

// In a tournament its title takes the place of the mode's.
std::string ModeTitle(const UserBattleInfo& info) {
  const ModeData& mode = *info.PlayData->Mode();
  return mode.Tournament() ? mode.Tournament()->Title() : mode.Title();
}

}  // namespace

std::vector<UserBattleInfo> BattlesIn(const HandlerResponses::UserBattleHistory& history) {
  std::vector<UserBattleInfo> battles;
  for (const HandlerResponses::PastBattle& battle : history.battleHistories) {
    if (const Def<PlayData> play = Catalogue::Current().playDatas.Get(battle.mapId))
      battles.push_back({battle.matchResults, play, battle.matchEndDate});
  }
  // Being stable, the sort keeps battles with equal dates in the order in which they came.
  std::ranges::stable_sort(battles, std::greater(), &UserBattleInfo::MatchEndDate);
  return battles;
}

// Copies players and bots into lines, pads them if there are fewer than maxPlayers, then sorts.
// Say the owner is in team 1 with two others, team 0 has four players, and maxPlayers is 8: the
// seven lines get one filler for team 1, and the sort puts team 1 in rows 0 to 3 and team 0 in
// rows 4 to 7.
std::vector<ResultInfo> OrderPlayers(const UserBattleInfo& info, UniqueId playerId,
                                     int maxPlayers) {
  const HandlerResponses::PastPlayerResult* owner = LineOf(info.MatchResult, playerId);
  if (!owner) return {};
  const bool isTeam = info.PlayData->Mode()->IsTeam();
  const int ownTeam = owner->result.team;
  std::vector<ResultInfo> lines;
  const auto add = [&](const HandlerResponses::PastPlayerResult& player, bool isOwner) {
    ResultInfo line;
    // The cast assigns only the inherited part of the line; the fields that ResultInfo adds are
    // set separately.
    static_cast<HandlerResponses::PastPlayerResult&>(line) = player;
    line.isHistoryOwner = isOwner;
    line.isAlly = isOwner || (isTeam && player.result.team == ownTeam);
    lines.push_back(std::move(line));
  };
  // The owner is recognised by address, because owner points into this same vector. Iterating by
  // value would compare the address of a copy and never match.
  for (const auto& player : info.MatchResult.playersResults) add(player, &player == owner);
  for (const auto& bot : info.MatchResult.botsResults) add(bot, false);

  // Tops up one team to the given size; a team that is already that large gets nothing.
  const auto fill = [&](int team, int players) {
    auto count =
        std::ranges::count(lines, team, [](const ResultInfo& line) { return line.result.team; });
    for (; count < players; ++count) {
      ResultInfo line;
      line.isEmptyResult = true;
      line.result.team = team;
      // Rank 9, one past kPlayers, sorts a filler behind the places 1 to 8 of its team.
      line.result.battlefieldRank = UserBattleHistoryScoreboard::kPlayers + 1;
      lines.push_back(std::move(line));
    }
  };
  if (std::ssize(lines) < maxPlayers) {
    if (isTeam) {
      fill(0, kPlayersOfATeam);
      fill(1, kPlayersOfATeam);
    } else {
      fill(kNoTeam, UserBattleHistoryScoreboard::kPlayers);
    }
  }
  std::ranges::stable_sort(lines, {}, [&](const ResultInfo& line) {
    const int team = line.result.team;
    // The key is team first, then place. The owner's team becomes -1 and so comes before team 0 as
    // well; without teams the first part is the same for everyone and the place alone decides.
    return std::pair(isTeam ? (team == ownTeam ? -1 : team) : 0, line.result.battlefieldRank);
  });
  return lines;
}

void UserBattleHistorySummary::Wire(Wiring& w) {
  w.OwnClick(&UserBattleHistorySummary::ItemClicked);
}

void UserBattleHistorySummary::Setup(const UserBattleInfo& info) {
  // Stored before the player's line is looked up, because ItemClicked raises _info whether or not
  // that line exists.
  _info = info;
  const HandlerResponses::PastPlayerResult* own =
      LineOf(info.MatchResult, App::UserProfile().PublicId());
  if (!own)
    return Log::Warning("Player {} battle history should have his own entry!",
                        App::UserProfile().PublicId().ToString());
  const HandlerResponses::PlayerBattleHistoryInfo& line = own->result;
  _mapModeText->SetText(ModeTitle(info) + " · " + info.PlayData->Name());
  _mapSprite->SetSprite(info.PlayData->LargeThumbnail());
  _matchEndDateText->SetText(Utils::DayAndTimeText(info.MatchEndDate));
  _playerScoreText->SetText(Format("{0:N0}", line.battleHistoryScore));
  _playerSkillText->SetText(std::to_string(line.kills));
  _playerDeathText->SetText(std::to_string(line.deaths));

  static constexpr std::array kMedals{"gold", "silver", "bronze"};
  const int place = line.battlefieldRank;
  // The range check also guards the index below: place 2 takes kMedals[1], "silver", and shows a
  // plain "2", while place 5 gets no medal and is written by PlaceText.
  const bool isOnPodium = place >= 1 && place <= std::ssize(kMedals);
  _positionImage->SetActive(isOnPodium);
  if (isOnPodium) _positionImage->SetColor(*ui::Theme::ColorNamed(kMedals[place - 1]));
  _position->SetText(isOnPodium ? std::to_string(place) : PlaceText(place));
  _position->SetColor(isOnPodium ? ui::Theme::kInk : ui::Theme::kText);
  _mvpGo->SetActive(place == 1);

  // Without team scores a place from 1 to 3 counts as a win and any other as a loss, so a draw can
  // only come from equal team scores.
  if (!HasTeamScores(info)) return ShowOutcome(isOnPodium ? Outcome::Win : Outcome::Lose);
  // The opponent is 1 - team, which relies on teams being numbered 0 and 1. Scores of 3 for us and
  // 5 for them give Lose.
  const int ours = TeamScore(info.MatchResult, line.team),
            theirs = TeamScore(info.MatchResult, 1 - line.team);
  ShowOutcome(ours > theirs ? Outcome::Win : ours < theirs ? Outcome::Lose : Outcome::Draw);
}

void UserBattleHistorySummary::ShowOutcome(Outcome outcome) {
  const auto [key, color] =
      outcome == Outcome::Win    ? std::pair(_winLocalizationKey, ui::Theme::kGreen)
      : outcome == Outcome::Lose ? std::pair(_loseLocalizationKey, ui::Theme::kRed)
                                 : std::pair(_drawLocalizationKey, ui::Theme::kGold);
  _teamBattleFinalResult->SetText(key.GetLocalized());
  _teamBattleFinalResult->SetColor(color);
  _outcomeBar->SetColor(color);
}

void UserBattleHistoryScoreboard::Wire(Wiring& w) {
  for (const auto& row : _playersInfo) {
    if (row) w.On(row->_playerSelected, &UserBattleHistoryScoreboard::OpenProfileWindow);
  }
  w.StartsHidden(_loadingPanel);
}

void UserBattleHistoryScoreboard::Setup(const UserBattleInfo& info) {
  const ModeData& mode = *info.PlayData->Mode();
  const bool isTeams = mode.IsTeam(), isIntegralWar = mode.GameMode() == GameMode::IntegralWar;
  const bool isBountyWar = mode.GameMode() == GameMode::BountyWarMatch;
  // In these two the kills decide.
  const bool hasNoScore = isBountyWar || mode.GameMode() == GameMode::TeamMatch;
  const UniqueId player = App::UserProfile().PublicId();
  // Neither number may exceed the count of rows, which Defaults sets to kBountyWarPlayers.
  const int places = isBountyWar ? kBountyWarPlayers : kPlayers;
  const std::vector<ResultInfo> lines = OrderPlayers(info, player, places);
  for (int row = 0; row < std::ssize(_playersInfo); ++row) {
    // Rows past the places or past the lines are hidden. With 8 places, rows 8 to 11 stay off; if
    // OrderPlayers returns nothing because the player is missing, no row is shown.
    const bool isShown = row < std::min<int>(places, std::ssize(lines));
    _playersInfo[row]->SetActive(isShown);
    if (isShown) _playersInfo[row]->Setup(lines[row], isTeams, row, hasNoScore);
  }
  _modeNameText->SetText(ModeTitle(info));
  _columns->GetComponent<HorizontalLayout>()->SetSpacing(
      BattleStatusPlayerHistory::Spacing(hasNoScore));
  _scoreGo->SetActive(!isIntegralWar && !hasNoScore);
  _integralWarScore->SetActive(isIntegralWar);
  _teamModeDivision->SetActive(isTeams);
  // The divider has to share the rows' parent first, since a sibling index counts within one
  // parent. It then takes the position of row 4, where the second team begins.
  _teamModeDivision->SetParent(_playersInfo[0]->Object().Parent());
  _teamModeDivision->SetSiblingIndex(_playersInfo[kPlayersOfATeam]->Object().SiblingIndex());

  const HandlerResponses::PastPlayerResult* own = LineOf(info.MatchResult, player);
  _teamScores->SetActive(own && HasTeamScores(info));
  // The column for team A holds the player's own team, so without his line there is nothing to
  // assign the scores by.
  if (!own) return;
  _teamAScoreText->SetText(std::to_string(TeamScore(info.MatchResult, own->result.team)));
  _teamBScoreText->SetText(std::to_string(TeamScore(info.MatchResult, 1 - own->result.team)));
}

void UserBattleHistoryScoreboard::OpenProfileWindow(UniqueId publicId) {
  // Tapping oneself closes the scoreboard first; the profile is requested in either case.
  if (publicId == App::UserProfile().PublicId()) App::ScreenManager()->Close(this);
  App::ShowProfileOf(publicId, _loadingPanel);
}
