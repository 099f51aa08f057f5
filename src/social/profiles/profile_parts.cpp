/*
 * Turns a player's profile into texts, pictures and bars. The parts keep no copy of the profile:
 * each `Show` reads what it needs and overwrites what was displayed before, so one part can serve
 * one player after another. `ProfileFigure::Show` leaves out the global rank, which its caller
 * asks for separately. `ProfileLeague` picks the league to display and then hands every group of
 * leagues its emblem and, for one group at most, the player's own league.
 */
#include "social/profiles/profile_parts.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "data/progress/flag_data.h"
#include "data/progress/league_data.h"
#include "data/progress/player_level_data.h"
#include "data/progress/rank_data.h"
#include "engine/base/strings.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "social/ranks/rank_ladder.h"
#include "ui/kit/labels.h"
#include "ui/kit/progress_track.h"
#include "ui/texts/player_text.h"
#include "ui/texts/user_name.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ProfileFigure);
REGISTER_COMPONENT(ProfileStatistics);
REGISTER_COMPONENT(LeaguesUI);
REGISTER_COMPONENT(ProfileLeague);

namespace {

constexpr int kLastGlobalRank = 1000, kPointsOfABattle = 30;

// Returns 0 for an empty whole, so a player without battles, deaths or shots gets zeros and no
// division by zero. The casts keep the fraction that an integer division would drop.
float Share(int part, int whole) {
  return whole < 1 ? 0 : static_cast<float>(part) / static_cast<float>(whole);
}

}  // namespace

void ProfileFigure::Wire(Wiring& w) { w.StartsHidden(_rankEffect, _vipShape, _globalRankRegion); }

void ProfileFigure::Show(const User::Profile& profile) {
  const Def<RankData>& rank = profile.Rank();
  // A player who hides his VIP status is shown as if he had none, both in the name and in the
  // shape beside it.
  ShowName(profile, profile.IsVip() && !profile.Extratag().isVipHide, profile.VipLevel());
  ui::ShowOrHide(*_rankBadge, rank ? rank->Sprite() : Asset<Sprite>());
  _rankName->SetText(rank ? rank->Title() : "");
  _rankEffect->SetActive(RankLadder::Glows(rank));
  _score->SetText(Format("{0:N0}", profile.Stats().Score));
  SetFlag(profile.CountryFlag());

  _userLevel->SetText(_levelKey.GetLocalized(profile.Level()));
  const Def<PlayerLevelData> next = profile.NextLevel();
  // Without a next level there is nothing to count towards, so the bar is full and carries the
  // text for the highest level.
  if (!next) return _levelSlider->ShowShare(1, _maxLevelKey.GetLocalized());
  const int from = profile.PlayerLevel()->BattlesNeeded(), to = next->BattlesNeeded();
  // Keeps the bar between its ends even if the battles don't fit the level. `std::max` keeps the
  // upper bound from falling below the lower one.
  const int battles = Clamp(profile.Stats().Battles, from, std::max(from, to));
  // The bar counts battles within the level, but the label counts points from zero. With levels at
  // 100 and 200 battles, a player with 150 has half a bar, and 4,500 of 6,000 points before
  // shortening. The products are 64 bits wide because a large number of battles times 30 could
  // overflow an int.
  _levelSlider->ShowShare(to > from ? Share(battles - from, to - from) : 1,
                          Utils::MinifyLong(int64_t{kPointsOfABattle} * battles) + "/" +
                              Utils::MinifyLong(int64_t{kPointsOfABattle} * to));
}

void ProfileFigure::ShowName(const User::Profile& profile, bool isVip, int vipLevel) {
  _userName->Setup(Utils::EscapeTags(profile.Nickname()), {.isVip = isVip, .vipLevel = vipLevel});
  _userName->SetNameColor(RankLadder::NameColor(profile.Rank()));
  _vipShape->SetActive(isVip);
}

void ProfileFigure::SetFlag(const Def<FlagData>& flagData) {
  ui::ShowOrHide(*_flag, flagData ? flagData->Sprite() : Asset<Sprite>());
  _continent->SetText(flagData ? flagData->Name() : "");
}

void ProfileFigure::ShowGlobalRank(const User::Profile& profile, bool plain) {
  const std::optional<int> rank = profile.GlobalRank();
  // A place of 1000 is still shown and 1001 is not. Without a place the region is hidden and its
  // old text stays unseen.
  _globalRankRegion->SetActive(rank && *rank <= kLastGlobalRank);
  if (!rank) return;
  _globalRankText->SetText(
      plain ? std::to_string(*rank)
            : _globalRankKey.GetLocalized(fmt::format("<color=#f5bf41>{}</color>", *rank)));
}

void ProfileStatistics::Show(const User::BattleStats& stats) {
  _totalBattles->SetText(Format("{0:N0}", stats.Battles));
  _totalWins->SetText(Format("{0:N0}", stats.Wins));
  _kills->SetText(Format("{0:N0}", stats.Kills));
  _deaths->SetText(Format("{0:N0}", stats.Deaths));
  _killsBattle->SetText(Format("{0:F2}", Share(stats.Kills, stats.Battles)));
  // Without deaths this shows 0.00, however many kills there are.
  _killDeath->SetText(Format("{0:F2}", Share(stats.Kills, stats.Deaths)));
  _accuracy->SetText(Format("{0:F2}%", Share(stats.ShotsHit, stats.ShotsFired) * 100));
  _distanceDriven->SetText(
      _kmString.GetLocalized(Format("{0:N1}", static_cast<float>(stats.DistanceDriven) / 1000)));
}

void LeaguesUI::Show(const Def<LeagueData>& emblem, const LeagueData* own) {
  _displayGroup->SetActive(own != nullptr);
  _overlay->SetActive(!own);
  // The player's group shows his own league; the others show the emblem they were given.
  _displayLevel->SetSprite(own ? own->Sprite() : emblem->Sprite());
}

void ProfileLeague::Defaults() {
  // Rounds up, so that a last, incomplete group gets its place too: 12 leagues make (12 + 4) / 5 =
  // 3 groups.
  _leaguesUI.resize((App::Leagues().Count() + kLeaguesOfAGroup - 1) / kLeaguesOfAGroup);
}

void ProfileLeague::Show(const User::Profile& profile) {
  const auto& leagues = App::Leagues();
  if (leagues.Count() == 0) return;
  // The viewer's week serves as the current one. A negative week never counts as played, even if
  // both profiles have it.
  const bool playedThisWeek = profile.CurrentLeagueWeek() >= 0 &&
                              profile.CurrentLeagueWeek() == App::UserProfile().CurrentLeagueWeek();
  const Def<LeagueData> league = playedThisWeek && profile.League() ? profile.League() : leagues[0];
  _currentLeagueSprite->SetSprite(league->Sprite());
  _currentLeagueNumberSprite->SetSprite(league->NumberSprite());
  _leagueTitle->SetText(ToUpper(league->Title()));
  _leagueScore->SetText(Format("{0:N0}", playedThisWeek ? profile.LeagueScore() : 0));

  // Levels count from 1, so levels 1 to 5 belong to group 0 and level 6 opens group 1.
  const int own = (league->Level() - 1) / kLeaguesOfAGroup;
  for (int group = 0; group < std::ssize(_leaguesUI); ++group) {
    // The emblem is the highest league of the group. Of 12 leagues, the third group ends at index
    // 11 and not at 14.
    const int highest = std::min((group + 1) * kLeaguesOfAGroup, leagues.Count()) - 1;
    _leaguesUI[group]->Show(leagues[highest], group == own ? league.get() : nullptr);
  }
}
