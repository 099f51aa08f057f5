/*
 * Shows the result of a finished championship with the ranking, the player's place and his prizes,
 * and claims those prizes. Show fills everything through UpdateData, which passes the prize to
 * SetupRewards and the ranking to the scroller, and then starts the reveal of the prize tiles.
 * CollectReward only sends the claim; the answer comes back through the manager's events bound in
 * OnCreated, and both success and failure close the popup. While the answer is awaited, the claim
 * button is not interactable, and that state also holds back refreshes of the ranking.
 */
#include "events/championship/popups/championship_final_ranking_popup.h"

#include <numeric>

#include "app/overlays.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "data/catalogue.h"
#include "data/chests/chest_data.h"
#include "data/progress/medal_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/championship/prizes/championship_prize_items.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_player_view.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/rewards/items/reward_looks.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipFinalRankCellView);
REGISTER_COMPONENT(ChampionshipFinalRankingScrollerController);
REGISTER_COMPONENT(ChampionshipFinalRankingPopup);

namespace {

constexpr float kRevealStep = 0.15f, kRevealDelay = 1, kScrollSeconds = 1.5f;
// The chests of the places 1 to 3, and of all others.
constexpr std::string_view kChests[] = {"Diamond", "Gold", "Silver", "Bronze"};

}  // namespace

void ChampionshipFinalRankCellView::Wire(Wiring& w) {
  w.OwnClick(&ChampionshipFinalRankCellView::ShowBattleDetails);
  w.StartsHidden(_border, _championshipMedal);
}

void ChampionshipFinalRankCellView::Setup(UniqueId publicId, int place) {
  _playerInfo = publicId;
  const ChampionshipManager& championships = App::ChampionshipManager();
  _player->Setup(championships.GetPlayerRankingInfo(publicId), place);
  // The border marks the player's own line among the others.
  _border->SetActive(publicId == App::UserProfile().PublicId());
  // The medal depends on the place, so it is looked up in the championship's prizes. Without a
  // championship or a known medal an empty sprite is passed on, which hides the image.
  const auto championship = championships.PlayerChampionship();
  const auto medal =
      championship
          ? Catalogue::Current().championshipMedals.Get(championship->GetPrizes(place).medal)
          : nullptr;
  ui::ShowOrHide(*_championshipMedal, medal ? medal->Sprite() : Asset<Sprite>());
  const std::vector<int> scores = championships.GetPlayerScoresById(publicId);
  // The scores are added up into one number: 3, 5 and 2 show as 10, and an empty list shows as 0.
  _kills->SetText(std::to_string(std::accumulate(scores.begin(), scores.end(), 0)));
}

void ChampionshipFinalRankCellView::ShowBattleDetails() {
  ChampionshipBattleRankingWindow::Open(_playerInfo, false, false);
}

void ChampionshipFinalRankingScrollerController::OnAssembled() {
  ui::Widget::OnAssembled();
  _ranking.Bind(_scroller, _championshipFinalRankCellViewTemplate,
                [](ChampionshipFinalRankCellView& cell, UniqueId player, int index) {
                  // The list counts its rows from 0 and places count from 1, so row 0 is set up as
                  // place 1.
                  cell.Setup(player, index + 1);
                });
}

void ChampionshipFinalRankingScrollerController::SetUp(
    int playerRank, const ChampionshipManager::Ranking& ranking) {
  // Only stored here. OnEnabled decides by this rank whether to scroll.
  _playerRank = playerRank;
  std::vector<UniqueId> players;
  for (const auto& [player, score] : ranking) players.push_back(player);
  // A refresh must not scroll away from whom the player is looking at.
  players == _ranking.Rows() ? _ranking.SetRows(std::move(players))
                             : _ranking.SetRowsFromStart(std::move(players));
}

void ChampionshipFinalRankingScrollerController::OnEnabled() {
  // The first two places need no scrolling. An unranked player comes in as 0 and has no line of
  // his own to go to, so he stays at the top as well.
  if (_playerRank > 2) Start(ShowOwnLine());
}

// Waits for the end of the frame before it moves the list, so the jump comes after the rest of
// that frame's work.
Routine ChampionshipFinalRankingScrollerController::ShowOwnLine() {
  co_await EndOfFrame{};
  // The scroller wants a row index, so place 7 jumps to row 6. The two offsets of 0.5 put the
  // middle of the row at the middle of the view.
  _scroller->JumpTo(
      _playerRank - 1,
      {.scrollerOffset = 0.5f, .cellOffset = 0.5f, .ease = Ease::Linear, .time = kScrollSeconds});
}

bool ChampionshipFinalRankingPopup::HasFreeReward() {
  return App::ChampionshipManager().PlayerHasPrizesToClaim();
}

// Both buttons run the same handler, so a place without a prize is claimed too when the player
// continues.
void ChampionshipFinalRankingPopup::Wire(Wiring& w) {
  w.Click(_buttonClaim, &ChampionshipFinalRankingPopup::CollectReward);
  w.Click(_buttonContinue, &ChampionshipFinalRankingPopup::CollectReward);
}

void ChampionshipFinalRankingPopup::OnCreated() {
  Window::OnCreated();
  ChampionshipManager& championships = App::ChampionshipManager();
  // A refresh is dropped while the popup is hidden, and also while a claim is under way, because
  // CollectReward has then turned the button off. The prizes on screen therefore don't change
  // between the click and the answer.
  championships.ChampionshipRankingRefreshed.Bind(this, [this] {
    if (ActiveInHierarchy() && _buttonClaim->Interactable()) UpdateData();
  });
  // These two events are raised for bounty wars as well, so both handlers check the championship
  // id first.
  championships.ChampionshipRewardsClaimed.Bind(this,
                                                &ChampionshipFinalRankingPopup::RewardClaimed);
  championships.FailedToClaimChampionshipRewards.Bind(
      this, &ChampionshipFinalRankingPopup::FailedToClaim);
}

// The button is turned on again in case an earlier claim left it off. UpdateData has to run before
// StartRewardAnim, because it sets the number of tiles to reveal.
void ChampionshipFinalRankingPopup::Show() {
  Window::Show();
  Entered();
  _buttonClaim->SetInteractable(true);
  UpdateData();
  StartRewardAnim();
}

void ChampionshipFinalRankingPopup::UpdateData() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.ChampionshipEntry();
  // Without an entry the popup keeps what it showed before.
  if (!entry) return;
  const ChampionshipData& championship = *entry->championship;
  const int place = championships.PlayerRankingPosition();
  const std::vector<int> scores = entry->playerMatches.ValueOr(App::UserProfile().PublicId());
  const int total = std::accumulate(scores.begin(), scores.end(), 0);
  const bool byPlace = championship.IsLastManStanding();
  // Only one of the two totals is visible. The same sum is shown as a score when the place counts
  // and as kills otherwise, and the other text is hidden by an empty string.
  ui::ShowOrHide(*_totalKillsText,
                 byPlace ? "" : LocalizationKey("championship.totalKills").GetLocalized(total));
  ui::ShowOrHide(*_totalScoreText,
                 byPlace ? LocalizationKey("championship.totalScore").GetLocalized(total) : "");
  _tierText->SetText(
      fmt::format("{} · {}", championship.Name(),
                  LocalizationKey("championship.tier").GetLocalized(championship.tier)));
  _playerPosText->SetText(place == ChampionshipManager::kUnranked ? "–" : std::to_string(place));
  // An unranked player has no real place, so 0 stands in for the prize lookup here and for the
  // scroller below, while the text above shows a dash.
  const ChampionshipRewardData& prize =
      championship.GetPrizes(place == ChampionshipManager::kUnranked ? 0 : place);
  _rewardText->SetActive(!prize.IsEmpty());
  _noRewardText->SetActive(prize.IsEmpty());
  // Exactly one of the two buttons is shown, depending on whether the prize is empty.
  _buttonClaim->SetActive(!prize.IsEmpty());
  _buttonContinue->SetActive(prize.IsEmpty());
  SetupRewards(prize);
  _scroller->SetUp(place == ChampionshipManager::kUnranked ? 0 : place, entry->ranking);
}

// Besides filling the tiles, this writes the prize's medal to the player's profile. That happens
// on each UpdateData, so also when the ranking is refreshed with the popup open.
void ChampionshipFinalRankingPopup::SetupRewards(const ChampionshipRewardData& rewardData) {
  if (const auto medal = Catalogue::Current().championshipMedals.Get(rewardData.medal))
    App::UserProfile().SetChampionshipMedal({rewardData.medal, medal->Tier()});
  const std::vector<RewardItemData> items = PrizeItems(rewardData);
  // The number of tiles is the limit: with 13 tiles, 4 items show 4 and hide 9, while 15 items
  // show the first 13 and drop the rest.
  _rewardCount = static_cast<int>(std::min(items.size(), _rewardAnims.size()));
  for (int i = 0; i < std::ssize(_rewardAnims); ++i) {
    _rewardAnims[i]->SetActive(i < _rewardCount);
    if (i < _rewardCount) _rewardAnims[i]->Show(Rewards::LookOf(items[i]));
  }
}

// Each tile starts a step after the one before it: the first at 1, the second at 1.15, the third
// at 1.3. Hidden tiles are left out by the count from SetupRewards.
void ChampionshipFinalRankingPopup::StartRewardAnim() {
  for (int i = 0; i < _rewardCount; ++i)
    _rewardAnims[i]->Reveal(kRevealDelay + kRevealStep * static_cast<float>(i));
}

// Closes the popup at the end of the claim period, because the prizes can't be claimed any more.
void ChampionshipFinalRankingPopup::OnFrame() {
  const auto entry = App::ChampionshipManager().ChampionshipEntry();
  // The check for the top window keeps the popup in place while another one lies over it. It
  // closes in a later frame, once it is on top again.
  if (entry && !entry->Displayable() && App::ScreenManager()->IsOnTop(this))
    App::ScreenManager()->Close(this);
}

Def<ChestData> ChampionshipFinalRankingPopup::SelectChestDataByPlayerRanking() const {
  const int place = App::ChampionshipManager().PlayerRankingPosition();
  // Place 1 gives index 0 and place 3 gives index 2. Whatever lies outside 1 to 3, an unranked
  // player included, gets the last chest.
  const size_t chest = place >= 1 && place <= 3 ? place - 1 : 3;
  return Catalogue::Current().Find<ChestData>(std::string(kChests[chest]));
}

void ChampionshipFinalRankingPopup::CollectReward() {
  const auto championship = App::ChampionshipManager().PlayerChampionship();
  if (!championship) return;
  // Stays off until RewardClaimed or FailedToClaim turns it on again, so a second click on it
  // can't send another claim.
  _buttonClaim->SetInteractable(false);
  ui::Sounds().PlayBackWithoutAnimation();
  App::ChampionshipManager().ClaimChampionshipRewards(championship);
}

void ChampionshipFinalRankingPopup::RewardClaimed(
    UniqueId championshipId, const HandlerResponses::ChampionshipClaimResult& result) {
  // A bounty war's claim raises the same event, but its rewards are not shown from here.
  if (App::ChampionshipManager().IsBountyWar(championshipId)) return;
  _buttonClaim->SetInteractable(true);
  const Def<ChestData> chest = SelectChestDataByPlayerRanking();
  App::ScreenManager()->Close(this);
  const std::vector<HandlerResponses::ChestRewards>& rewards = result.chestRewards;
  const Ref<ChestOpeningView> view = ui::Get<ChestOpeningView>();
  // Several chests go to the view for many, which takes no chest definition. A single one is shown
  // as the chest that belongs to the player's place. With no chest nothing opens, but the claim is
  // still reported below.
  if (rewards.size() > 1)
    view->ShowMultipleChestsView(rewards);
  else if (!rewards.empty())
    view->ShowChestOpeningWithChestData(rewards.front(), chest);
  Analytics::ChampionshipRoundResult();
  Analytics::ClaimedChampionshipPrize(true);
}

void ChampionshipFinalRankingPopup::FailedToClaim(UniqueId championshipId) {
  if (App::ChampionshipManager().IsBountyWar(championshipId)) return;
  _buttonClaim->SetInteractable(true);
  // The popup closes before the error is shown, so the message doesn't appear beneath it.
  App::ScreenManager()->Close(this);
  Analytics::ClaimedChampionshipPrize(false);
  App::ShowErrorMessage(_failedToClaimRewardsKey.GetLocalized());
}
