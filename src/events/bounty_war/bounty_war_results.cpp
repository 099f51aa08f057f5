/*
 * Fills the screens around the end of a bounty war: the ranking with the prize to claim, the full
 * results and the ranking history. The windows keep no copy of the war; they read it from
 * App::ChampionshipManager at each refresh and listen to its events. OnCreated binds the drawing
 * of the rows, and only then can Show and the events set rows. A claim goes from the button
 * through the manager and comes back as an event, which closes the window. ShowRanked joins a
 * player's card, kills and prize for the rows of both final screens.
 */
#include "events/bounty_war/bounty_war_results.h"

#include <numeric>

#include "app/services.h"
#include "app/session.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/bounty_war/bounty_war_registration_window.h"
#include "events/championship/claimed_rewards.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_player_view.h"
#include "garage/modes/mode_rule_popup.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(BountyWarFinalRankingCell);
REGISTER_COMPONENT(BountyWarHistoryRankingCell);
REGISTER_COMPONENT(BountyWarFinalResultComplexItem);
REGISTER_COMPONENT(BountyWarFinalRankingWindow);
REGISTER_COMPONENT(BountyWarFinalResultDisplayWindow);
REGISTER_COMPONENT(BountyWarHistoryRankingPopup);

namespace {

UniqueId LocalId() { return App::UserProfile().PublicId(); }

// Adds up the kills of the player's matches, so 3, 0 and 5 give 8. Without an entry or a list of
// matches the sum is 0.
int KillsOf(UniqueId player) {
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  const std::vector<int>* kills = entry ? entry->GetPlayerMatchesKills(player) : nullptr;
  return kills ? std::accumulate(kills->begin(), kills->end(), 0) : 0;
}

// The order is that of the ranking, so the player at index i has place i + 1. The callers rely on
// this.
std::vector<UniqueId> RankedPlayers() {
  std::vector<UniqueId> players;
  for (const auto& [player, score] : App::ChampionshipManager().BountyWarChampionshipRanking())
    players.push_back(player);
  return players;
}

// Setup has to come first, because it hides the marks that SetupWithoutPrize may have left on the
// same cell. The place counts from 1.
void ShowRanked(BountyWarFinalRankingCell& cell, UniqueId player, int place) {
  const ChampionshipManager& championships = App::ChampionshipManager();
  cell.Setup(championships.GetBountyWarPlayerRankingInfo(player), place, KillsOf(player));
  if (const auto war = championships.PlayerBountyWarChampionship())
    cell.SetRewards(war->GetPrizes(place));
  cell.ShowOwn(player == LocalId());
}

void Explain(std::vector<LocalizationKey> lines, const char* title) {
  ui::Sounds().PlayPopUpOpen();
  ModeRulePopup::Open(std::move(lines), LocalizationKey(title).GetLocalized());
}

// The war has been removed, so there is nothing more to see.
bool HasGone() {
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  return !entry || !entry->Displayable();
}

}  // namespace

void BountyWar::ExplainPool() {
  Explain({"bountyWar.pool.rule1", "bountyWar.pool.rule2", "bountyWar.pool.rule3"},
          "bountyWar.pool");
}
void BountyWar::ExplainDoubleBattle() {
  Explain({"bountyWar.double.rule1", "bountyWar.double.rule2", "bountyWar.double.rule3"},
          "championship.doubleBattle");
}
void BountyWar::ExplainStore() {
  Explain({"bountyWar.store.rule1", "bountyWar.store.rule2", "bountyWar.store.rule3"},
          "bountyWar.store");
}

void BountyWarFinalRankingCell::Wire(Wiring& w) {
  w.OwnClick(&BountyWarFinalRankingCell::ShowBountyWarBattleDetails);
  w.StartsHidden(_own, _notRewardObj, _notPromotedObj);
}

// Puts back everything that SetupWithoutPrize changes, so one cell can switch between both forms.
// Without a score the kills are hidden, while a score of 0 stays visible. A null info leaves an
// empty id for the click.
void BountyWarFinalRankingCell::Setup(const HandlerResponses::PlayerInfoInRank* info, int rank,
                                      std::optional<int> score) {
  _playerInfo = info ? info->publicId : UniqueId();
  _player->Setup(info, rank);
  _kills->SetActive(score.has_value());
  _scoreText->SetText(std::to_string(score.value_or(0)));
  _notRewardObj->SetActive(false);
  _notPromotedObj->SetActive(false);
  _reward->SetActive(true);
}

void BountyWarFinalRankingCell::SetupWithoutPrize(const HandlerResponses::PlayerInfoInRank* info,
                                                  int rank, int score, bool promoted) {
  // Must run before the marks are set, because Setup hides both and shows the reward. A player who
  // wasn't promoted gets rank 0 and a slash for the kills, and exactly one of the two marks is
  // shown.
  Setup(info, promoted ? rank : 0, score);
  if (!promoted) _scoreText->SetText("/");
  _notRewardObj->SetActive(promoted);
  _notPromotedObj->SetActive(!promoted);
  _reward->SetActive(false);
}

void BountyWarFinalRankingCell::SetRewards(const ChampionshipRewardData& prize) {
  _reward->Show(prize);
}

void BountyWarFinalRankingCell::ShowBountyWarBattleDetails() {
  const auto entry = App::ChampionshipManager().BountyWarChampionshipEntry();
  // A click on a row whose player has no matches does nothing.
  if (entry && entry->GetPlayerMatches(_playerInfo))
    ChampionshipBattleRankingWindow::Open(_playerInfo, false, true);
}

void BountyWarHistoryRankingCell::Setup(HandlerResponses::PlayerInfoInRank info, int rank,
                                        const ChampionshipRewardData& reward) {
  _own->SetActive(info.publicId == LocalId());
  // info is a copy, so clearing the clan and VIP data keeps them out of this row without touching
  // the manager's record.
  info.clanName.clear();
  info.vipInfo = {};
  _player->Setup(&info, rank);
  _bgImage->SetColor(BountyWar::RowColorOf(_topColor, rank));
  _reward->Show(reward);
}

void BountyWarFinalRankingWindow::Wire(Wiring& w) {
  w.Click(_buttonClaim, &BountyWarFinalRankingWindow::CollectReward);
  // Continue claims as well: even a war with an empty prize goes through the manager, and its
  // answer closes the window.
  w.Click(_buttonContinue, &BountyWarFinalRankingWindow::CollectReward);
}

void BountyWarFinalRankingWindow::OnCreated() {
  Window::OnCreated();
  _ranking.Bind(_scroller, _template,
                [](BountyWarFinalRankingCell& cell, UniqueId player, int index) {
                  ShowRanked(cell, player, index + 1);
                });
  ChampionshipManager& championships = App::ChampionshipManager();
  championships.ChampionshipRewardsClaimed.Bind(this, &BountyWarFinalRankingWindow::RewardClaimed);
  championships.FailedToClaimChampionshipRewards.Bind(this,
                                                      &BountyWarFinalRankingWindow::FailedToClaim);
  championships.ChampionshipRankingRefreshed.Bind(this, [this] {
    // The claim button also serves as the sign that no claim is under way. CollectReward turns it
    // off whichever button was pressed, so a refresh can't redraw the prize until the answer has
    // come.
    if (ActiveInHierarchy() && _buttonClaim->Interactable()) UpdateData();
  });
}

void BountyWarFinalRankingWindow::Show() {
  Window::Show();
  _buttonClaim->SetInteractable(true);
  UpdateData();
}

void BountyWarFinalRankingWindow::UpdateData() {
  constexpr size_t kShownPlayers = 10;
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto war = championships.PlayerBountyWarChampionship();
  if (!war) return;
  const int place = championships.BountyWarLocalPlayerRanking();
  // Places count from 1 and the medals from 0, so place 1 takes kMedals[0] and shows "1". Places
  // past the last medal get the plain text colour, and an unranked player sees a dash.
  const bool hasMedal = place >= 1 && place <= std::ssize(BountyWar::kMedals);
  _medal->SetColor(hasMedal ? BountyWar::kMedals[place - 1] : ui::Theme::kText);
  _playerPosText->SetText(hasMedal                                  ? std::to_string(place)
                          : place == ChampionshipManager::kUnranked ? "–"
                                                                    : BountyWar::PlaceText(place));
  const ChampionshipRewardData& prize = war->GetPrizes(place);
  _rewardItems->Show(prize);
  _buttonClaim->SetActive(!prize.IsEmpty());
  _buttonContinue->SetActive(prize.IsEmpty());
  std::vector<UniqueId> players = RankedPlayers();
  // The minimum matters, because resize alone would fill a short list with empty ids: 25 players
  // become 10, but 4 stay 4.
  players.resize(std::min(players.size(), kShownPlayers));
  _ranking.SetRows(std::move(players));
}

void BountyWarFinalRankingWindow::OnFrame() {
  // Waits until nothing lies over the window. The check runs again each frame, so the window still
  // closes once it is on top.
  if (HasGone() && App::ScreenManager()->IsOnTop(this)) App::ScreenManager()->Close(this);
}

void BountyWarFinalRankingWindow::CollectReward() {
  const auto war = App::ChampionshipManager().PlayerBountyWarChampionship();
  if (!war) return;
  _buttonClaim->SetInteractable(false);
  ui::Sounds().PlayBackWithoutAnimation();
  App::ChampionshipManager().ClaimChampionshipRewards(war);
}

// Shows the prizes, which the manager has already booked.
void BountyWarFinalRankingWindow::RewardClaimed(
    UniqueId championshipId, const HandlerResponses::ChampionshipClaimResult& result) {
  // The manager's event carries the id of the championship, and claims for other kinds must not
  // close this window.
  if (!App::ChampionshipManager().IsBountyWar(championshipId)) return;
  _buttonClaim->SetInteractable(true);
  App::ScreenManager()->Close(this);
  const Ref<ObtainItemPopupView> popup = ui::Get<ObtainItemPopupView>();
  ObtainItemPopupView::SetRewardDisplay(RewardsBesideChests(result), popup->ObtainData);
  for (const HandlerResponses::ChestRewards& chest : result.chestRewards)
    ObtainItemPopupView::SetRewardDisplay(chest, popup->ObtainData);
  popup->FinishAdd();
}

void BountyWarFinalRankingWindow::FailedToClaim(UniqueId championshipId) {
  // A failed claim closes the window too. The button is turned on again first, so the refreshes
  // aren't blocked any longer.
  if (!App::ChampionshipManager().IsBountyWar(championshipId)) return;
  _buttonClaim->SetInteractable(true);
  App::ScreenManager()->Close(this);
}

// If the war has fewer than three players, the other places show dashes.
void BountyWarFinalResultComplexItem::Setup() {
  const std::vector<UniqueId> players = RankedPlayers();
  for (int i = 0; i < std::ssize(_rankingCells); ++i) {
    if (i < std::ssize(players))
      ShowRanked(*_rankingCells[i], players[i], i + 1);
    else
      _rankingCells[i]->Setup(nullptr, i + 1, std::nullopt);
  }
}

void BountyWarFinalResultDisplayWindow::Wire(Wiring& w) {
  w.Control("Prizes",
            [] { App::ScreenManager()->AppendWindow(ui::Get<BountyWarRewardDisplayPopup>()); });
  w.Click(_nextWarButton, [this] { BountyWarRegistrationWindow::OpenNext(*this); });
  w.StartsHidden(_nextWarButton);
}

void BountyWarFinalResultDisplayWindow::OnCreated() {
  Window::OnCreated();
  // A row holds a place and not a player. The ranking is read anew when the row is drawn and may
  // have become shorter since the rows were set, hence the check.
  _ranking.Bind(_scroller, _cell, [](BountyWarFinalRankingCell& cell, int place) {
    const std::vector<UniqueId> players = RankedPlayers();
    if (place <= std::ssize(players)) ShowRanked(cell, players[place - 1], place);
  });
  // The row for place 1 is the shared cell for the top places, which reads the ranking by itself.
  _ranking.BindWhere([](int place) { return place == 1; }, _complexCell,
                     [](BountyWarFinalResultComplexItem& cell, int) { cell.Setup(); });
  App::ChampionshipManager().ChampionshipRankingRefreshed.Bind(this, [this] {
    if (ActiveInHierarchy()) RefreshData();
  });
}

void BountyWarFinalResultDisplayWindow::Show() {
  Window::Show();
  RefreshData();
  App::RefreshChampionship();  // The sign-up for the next war may have begun.
}

void BountyWarFinalResultDisplayWindow::RefreshData() {
  // Places 2 and 3 get no rows of their own, because the first row contains them. Six players give
  // 1, 4, 5, 6; two players, or none, give just 1.
  std::vector<int> places{1};
  for (int place = 4; place <= std::ssize(RankedPlayers()); ++place) places.push_back(place);
  _ranking.SetRows(std::move(places));
  UpdateLocalPlayerInfo();
}

void BountyWarFinalResultDisplayWindow::UpdateLocalPlayerInfo() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.BountyWarChampionshipEntry();
  if (!entry) return;
  const ChampionshipData& war = *entry->championship;
  const int place = championships.BountyWarLocalPlayerRanking();
  const auto* info = championships.GetBountyWarPlayerRankingInfo(LocalId());
  const bool isOut =
      entry->round.type == ChampionshipRoundType::Round1 && entry->PlayerDisqualified();
  // The test for an empty list must stay before back(). The last reward is taken as the lowest
  // place with a prize, so the rewards must be sorted by rank: if it is 50, place 50 has a prize
  // and 51 has none. A player disqualified in the first round gets none at any place.
  if (isOut || war.Rewards().empty() || place > war.Rewards().back().rank)
    return _localPlayerItem->SetupWithoutPrize(info, place, KillsOf(LocalId()), !isOut);
  ShowRanked(*_localPlayerItem, LocalId(), place);
}

void BountyWarFinalResultDisplayWindow::OnFrame() {
  if (HasGone() && App::ScreenManager()->IsOnTop(this)) App::ScreenManager()->Close(this);
  const bool hasNext = App::ChampionshipManager().NextBountyWar() != nullptr;
  // Compared first, so SetActive is called only when the state changes and not in every frame.
  if (_nextWarButton->ActiveSelf() != hasNext) _nextWarButton->SetActive(hasNext);
}

void BountyWarHistoryRankingPopup::OnCreated() {
  Window::OnCreated();
  _rows.Bind(_scroller, _template, [](BountyWarHistoryRankingCell& cell, const auto& row) {
    const ChampionshipManager& championships = App::ChampionshipManager();
    const auto& [player, place] = row;
    const auto* info = championships.GetBountyWarHistoryRankingInfo(player);
    const auto war = championships.BountyWarChampionship();
    // Both are checked again here, because the data may have changed between setting the rows and
    // drawing them.
    if (info && war) cell.Setup(*info, place, war->GetPrizes(place));
  });
  App::ChampionshipManager().BountyWarChampionshipHistoryRankRefreshed.Bind(this, [this] {
    if (ActiveInHierarchy()) Refresh();
  });
}

void BountyWarHistoryRankingPopup::Show() {
  Window::Show();
  Refresh();
}

// Players without a public card are left out, but the places of the others don't change.
void BountyWarHistoryRankingPopup::Refresh() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto war = championships.BountyWarChampionship();
  std::vector<std::pair<UniqueId, int>> rows;
  if (war && war->historyRank) {
    // The place goes up for skipped players too: if the second of three has no card, the rows show
    // places 1 and 3.
    for (int place = 1; const UniqueId player : war->historyRank->rank) {
      if (championships.GetBountyWarHistoryRankingInfo(player)) rows.emplace_back(player, place);
      ++place;
    }
  }
  _rows.SetRowsFromStart(std::move(rows));
}
