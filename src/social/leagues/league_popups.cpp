/*
 * Builds the popups that show what places and leagues pay, and the two-page report on a finished
 * week. A place goes through PlaceReward, whose goods and medal then fill the tiles, icon and
 * title. The report is driven by flags: SetupRank and Setup each fill one page and mark it ready,
 * Show starts with the first ready page, the next button moves on or closes, and disabling the
 * window clears the marks. So a page has to be filled anew before each showing.
 */
#include "social/leagues/league_popups.h"

#include "app/catalogue.h"
#include "app/menus/description_popups.h"
#include "app/services.h"
#include "app/session.h"
#include "core/text/amount_texts.h"
#include "core/text/format.h"
#include "data/competitions/position_rewards.h"
#include "data/progress/league_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "social/leagues/league_progress.h"
#include "social/leagues/place_reward.h"
#include "social/leagues/reward_tiles.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/kit/reward_tile.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/widgets/counters/counters.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(LeagueRewardViewController);
REGISTER_COMPONENT(LeagueResetPopUp);
REGISTER_COMPONENT(LeagueRankItem);
REGISTER_COMPONENT(LeagueDescrptionPopup);
REGISTER_COMPONENT(LeagueProgressionItem);
REGISTER_COMPONENT(LeagueProgressionPopUp);

namespace {

void ShowRules() { App::OpenDescriptionPopup(App::DescriptionType::LeagueMatchRulePop); }

// The tiles of coins and tech points stay, and read 0.
void ShowNoPrize(const std::vector<Ref<ui::RewardTile>>& tiles) {
  LocalAnnex goods;
  // The amounts only make LooksOf produce looks for these two goods. The 1s are never displayed,
  // since each text becomes "0" before its tile is shown.
  goods.softCurrency = goods.techTreePoints = 1;
  std::vector<ui::RewardLook> looks = Rewards::LooksOf(goods);
  for (size_t i = 0; i < tiles.size(); ++i) {
    tiles[i]->SetActive(i < looks.size());
    if (i >= looks.size()) continue;
    looks[i].text = "0";
    tiles[i]->Show(looks[i]);
  }
}

std::string PlaceText(int place) {
  return place > 0 ? LocalizationKey("leaderboards.place").GetLocalized(place)
                   : LocalizationKey("leaderboards.notRanked").GetLocalized();
}

}  // namespace

void LeagueRewardViewController::Setup(int place, bool weekly) {
  const PlaceReward reward = weekly ? PlaceReward::OfWeekly(place)
                                    : PlaceReward::OfLeague(App::UserProfile().League(), place);
  _place->SetText(PlaceText(place));
  ui::ShowOrHide(*_medal, reward.medal ? reward.medal->Sprite() : Asset<Sprite>());
  ui::ShowOrHide(*_medalTitle, reward.medal ? reward.medal->Title() : "");
  ShowGoods(_goods, reward.goods);
}

void LeagueResetPopUp::Defaults() {
  _leagueGoods.resize(3);
  _tournamentGoods.resize(4);
}

void LeagueResetPopUp::Wire(Wiring& w) {
  w.Click(_nextButton, &LeagueResetPopUp::ShowTournamentReport);
  w.Click(_ruleButton, [] { ShowRules(); });
}

void LeagueResetPopUp::SetupRank(int previousRankPos, int previousRankScore) {
  const User::LocalProfile& player = App::UserProfile();
  const Def<LeagueData>&before = player.PreviousLeague(), &now = player.League();
  // Leaving before showRankView is set makes Show go straight to the tournament page instead of
  // presenting an unfilled one.
  if (!before || !now) return;
  showRankView = true;
  _previousLeague->SetSprite(before->Sprite());
  _previousLeagueTitle->SetText(before->Title());
  _previousLeagueLevelScoreText->SetText(Format("{0:N0}", before->LevelScore()));
  _newLeague->SetSprite(now->Sprite());
  _newLeagueTitle->SetText(now->Title());
  _newLeagueLevelScoreText->SetText(Format("{0:N0}", now->LevelScore()));
  _rankSCReward->SetText(Utils::MinifyLong(now->RewardWin()));
  _rankLocalTechPointReward->SetText(Format("{0:N0}", now->TechPointsWin()));
  _rankTechPointReward->SetText(
      Format("{0:N0}", player.ConvertToGlobalTechPoints(now->TechPointsWin())));
  _previousLeagueScoreText->SetText(Format("{0:N0}", previousRankScore));
  _leaguePlace->SetText(PlaceText(previousRankPos));

  // Both numbers must be positive: place 12 with score 0 is unranked. An unranked player still
  // sees the prize panel, with zeros in it, while a ranked one whose place has no reward finds it
  // hidden.
  const bool isRanked = previousRankScore > 0 && previousRankPos > 0;
  const PlaceReward reward = PlaceReward::OfLeague(before, previousRankPos);
  _leaguePrize->SetActive(reward.exists || !isRanked);
  isRanked ? ShowGoods(_leagueGoods, reward.goods) : ShowNoPrize(_leagueGoods);

  // Only the sign matters. It selects the word that goes into both text keys, so a rise reads
  // "leagueReset.promoted" and "leagueReset.promoted.note".
  const int step = now->CompareTo(*before);
  const std::string outcome = step > 0 ? "promoted" : step < 0 ? "demoted" : "same";
  _outcome->SetText(LocalizationKey("leagueReset." + outcome).GetLocalized());
  _outcome->SetColor(step > 0 ? ui::Theme::kGold : step < 0 ? ui::Theme::kRed : ui::Theme::kText);
  _leagueMessage->SetText(
      LocalizationKey("leagueReset." + outcome + ".note").GetLocalized(now->Title()));
  _rise->SetActive(step > 0);
}

void LeagueResetPopUp::Setup(int previousLeaguePos, int previousLeagueScore) {
  _previousLeguePosition = previousLeaguePos;
  const PlaceReward reward =
      previousLeagueScore > 0 ? PlaceReward::OfWeekly(previousLeaguePos) : PlaceReward();
  showLeagueView = true;
  hasLeagueRankReward = reward.exists;
  _rewards->SetActive(reward.exists);
  _noRewards->SetActive(!reward.exists);
  ShowGoods(_tournamentGoods, reward.goods);
  ui::ShowOrHide(*_tournamentMedalIcon, reward.medal ? reward.medal->Sprite() : Asset<Sprite>());
  ui::ShowOrHide(*_tournamentMedalTitle, reward.medal ? reward.medal->Title() : "");
}

void LeagueResetPopUp::Show() {
  Window::Show();
  _leagueReport->SetActive(showRankView);
  _tournamentReport->SetActive(false);
  // With no league page, this goes on to the tournament page; with neither page filled, that call
  // closes the window at once.
  if (!showRankView) ShowTournamentReport();
}

void LeagueResetPopUp::ShowTournamentReport() {
  // One button serves both pages. Pressed on the league page, it opens the tournament page if that
  // has been filled; pressed again, it finds that page active and closes. Show therefore hides the
  // tournament page before it calls this.
  if (_tournamentReport->ActiveSelf() || !showLeagueView) return App::ScreenManager()->Close(this);
  ui::Sounds().PlayPopUpOpen();
  _leagueReport->SetActive(false);
  _tournamentReport->SetActive(true);
  // This follows the prize, not the place: a player whose place pays nothing gets the fixed text
  // rather than his number.
  if (hasLeagueRankReward)
    _lastWeekPosition->StartCounting(999'999'999, _previousLeguePosition);
  else
    _lastWeekPosition->Text().SetText(_notRanked.GetLocalized());
}

void LeagueResetPopUp::OnDisabled() {
  Window::OnDisabled();
  // hasLeagueRankReward may keep its old value, because it is read only after showLeagueView has
  // been set, and Setup sets both together.
  showRankView = showLeagueView = false;
}

void LeagueRankItem::Setup(const TournamentRewardData& reward) {
  const Def<MedalData>& medal = reward.Medal();
  ui::ShowOrHide(*_rankIcon, medal ? medal->Sprite() : Asset<Sprite>());
  _rankText->SetText(
      LocalizationKey("leagueRewards.place")
          .GetLocalized(WeeklyMedals::PlacesText(reward.FromPosition(), reward.ToPosition())));
  // The first place of the range stands for all of it: a row for places 4 to 10 shows the goods of
  // place 4.
  ShowGoods(_goods, PlaceReward::OfWeekly(reward.FromPosition()).goods);
}

// The rows are counted here from the catalogue. Show hides rows left over, and rewards beyond the
// last row are not shown.
void LeagueDescrptionPopup::Defaults() { _leagueRankItems.resize(App::TournamentRewards().size()); }

void LeagueDescrptionPopup::Wire(Wiring& w) {
  w.Click(_ruleButton, [] { ShowRules(); });
}

void LeagueDescrptionPopup::Show() {
  Window::Show();
  std::vector<Def<TournamentRewardData>> rewards = App::TournamentRewards();
  std::ranges::stable_sort(rewards, {}, &TournamentRewardData::FromPosition);
  for (size_t i = 0; i < _leagueRankItems.size(); ++i) {
    _leagueRankItems[i]->SetActive(i < rewards.size());
    if (i < rewards.size()) _leagueRankItems[i]->Setup(*rewards[i]);
  }
}

void LeagueProgressionItem::Setup(const Def<LeagueData>& league) {
  leagueIconImage->SetSprite(league->Sprite());
  Name->SetText(league->Title());
  Highlight->SetActive(league == App::UserProfile().League());
  Point->SetText(Format("{0:N0}", league->LevelScore()));
  leagueRewardCash->SetText(Utils::MinifyLong(league->RewardWin()));
  const int techPoints = league->TechPointsWin();
  leagueRewardTechLocal->SetText(std::to_string(techPoints));
  leagueRewardTechGlobal->SetText(
      std::to_string(App::UserProfile().ConvertToGlobalTechPoints(techPoints)));
}

void LeagueProgressionPopUp::Wire(Wiring& w) {
  w.Click(_ruleButton, [] { ShowRules(); });
}

void LeagueProgressionPopUp::OnAssembled() {
  Window::OnAssembled();
  _leagues.Bind(_list, _league, &LeagueProgressionItem::Setup);
}

void LeagueProgressionPopUp::Show() {
  Window::Show();
  _leagues.SetRowsFromStart(App::Leagues().Items());
  const int own = App::Leagues().IndexOf(App::UserProfile().League());
  // The rows already begin at index 0, so a jump is needed only further down. A negative index is
  // passed over as well.
  if (own > 0) _list->JumpTo(own);
}
