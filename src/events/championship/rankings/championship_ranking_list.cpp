/*
 * Lists the ranking of a championship or bounty war, with a dividing line after the qualified
 * places in the first round and a pinned copy of the player's row while his own is out of view.
 * The controller serves as the list's source, turning list indexes into places around that line.
 * Each row fills itself from the signed entry and opens the player's matches when tapped. In a
 * bounty war, the player's row also compares his place with a stored one and animates a climb.
 */
#include "events/championship/rankings/championship_ranking_list.h"

#include <numeric>

#include "app/session.h"
#include "core/analytics/events/competition.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/rect_transform.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "events/championship/rankings/championship_battle_ranking_window.h"
#include "events/championship/rankings/championship_player_view.h"
#include "profile/local_profile.h"
#include "ui/kit/animate.h"
#include "ui/kit/list_status.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ChampionshipPlayerRankingCell);
REGISTER_COMPONENT(ChampionshipUserPlayerRankingCell);
REGISTER_COMPONENT(ChampionshipRankingScrollerController);

namespace {

constexpr float kRankupDelay = 1.5f, kRankupSeconds = 0.4f;

// A player without a list of matches counts as 0.
int SumOf(const std::vector<int>* values) {
  return values ? std::accumulate(values->begin(), values->end(), 0) : 0;
}

UniqueId OwnId() { return App::UserProfile().PublicId(); }

// The key of the setting that stores the player's place in the bounty war when he last looked at
// the ranking.
std::string LastPlaceKey() {
  // Each war has its own key, so a place from an earlier war is never compared. With no war the
  // key is empty, and callers then leave the settings alone.
  const auto war = App::ChampionshipManager().PlayerBountyWarChampionship();
  return war ? war->id.ToString() : "";
}

}  // namespace

void ChampionshipPlayerRankingCell::Wire(Wiring& w) {
  w.OwnClick([this] { _isBountyWar ? ShowBountyWarBattleDetails() : ShowBattleDetails(); });
  w.StartsHidden(_firstPlaceBg);
}

void ChampionshipPlayerRankingCell::Setup(UniqueId publicId, int playerPosition, bool isBountyWar) {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const Kind kind = isBountyWar ? Kind::BountyWar : Kind::Championship;
  // Drops timers left from an earlier Setup, which would otherwise write an old place over the new
  // one when the row is reused.
  SetAnimatorActive(false);
  _publicId = publicId;
  _isBountyWar = isBountyWar;
  const auto entry = championships.SignedEntry(kind);
  if (!entry) return;
  const std::vector<int>* kills = entry->GetPlayerMatchesKills(publicId);
  const std::vector<int>* values = isBountyWar ? kills : entry->GetPlayerMatches(publicId);
  _player->Setup(championships.RankingInfo(kind, publicId), playerPosition);
  _playerBattlesText->SetText(
      fmt::format("{}/{}", values ? values->size() : 0, entry->round.numberOfMatches));
  _playerScoreText->SetText(std::to_string(SumOf(values)));
  _scoreIcon->SetSprite(ui::Theme::Icon(isBountyWar ? "target" : "trophy"));
  // What decides between equal players: in a bounty war the fewer losses.
  if (_killsText)
    _killsText->SetText(
        std::to_string(SumOf(isBountyWar ? entry->GetPlayerMatchesDeaths(publicId) : kills)));
  // Despite the field's name, this shades every second row: places 2, 4, 6 and so on.
  if (_firstPlaceBg) _firstPlaceBg->SetActive(playerPosition % 2 == 0);
  // NoteClimb may write to the settings, so it has to come last, after the checks for the player's
  // own row in a bounty war.
  if (isBountyWar && publicId == OwnId() && NoteClimb(playerPosition)) {
    // Puts the old place back over the new one until the animation swaps them.
    _player->ShowPlace(oldRankPosition);
    SetAnimatorActive(true);
  }
}

// Whether the player has climbed since he last looked at the ranking. The old place stays stored
// until the animation has been played, because the list may be scrolled or filled again before.
bool ChampionshipPlayerRankingCell::NoteClimb(int position) {
  const std::string key = LastPlaceKey();
  if (key.empty()) return false;
  oldRankPosition = Service<Settings>().GetInt(key, -1);
  newRankPosition = position;
  // With 8 stored and a position of 5 he has climbed, and 8 stays stored. With 5 stored and a
  // position of 8 there is no climb, and 8 is stored at once. A first look reads -1, which also
  // just stores the position.
  const bool climbed = oldRankPosition > 0 && position < oldRankPosition;
  if (!climbed) Service<Settings>().SetInt(key, position);
  return climbed;
}

// Cancels both steps first, so a restart never leaves two animations running; passing false only
// cancels.
void ChampionshipPlayerRankingCell::SetAnimatorActive(bool active) {
  CancelInvoke("PlayBountyRankupAnimator");
  CancelInvoke("NewRankShow");
  if (active)
    Invoke("PlayBountyRankupAnimator", kRankupDelay, [this] { PlayBountyRankupAnimator(); });
}

void ChampionshipPlayerRankingCell::PlayBountyRankupAnimator() {
  // A row hidden during the delay leaves the old place stored, so the climb can still be played at
  // a later Setup.
  if (!ActiveInHierarchy()) return;
  // From here on the climb counts as seen, and the next Setup at the same place shows no
  // animation.
  if (const std::string key = LastPlaceKey(); !key.empty())
    Service<Settings>().SetInt(key, newRankPosition);
  OldRankShow();
  ui::Animate(_player->Object(), "bump");
  Invoke("NewRankShow", kRankupSeconds, [this] { NewRankShow(); });
}

void ChampionshipPlayerRankingCell::OldRankShow() { _player->ShowPlace(oldRankPosition); }
void ChampionshipPlayerRankingCell::NewRankShow() { _player->ShowPlace(newRankPosition); }

void ChampionshipPlayerRankingCell::Test() { Start(Preview()); }

Routine ChampionshipPlayerRankingCell::Preview() {
  oldRankPosition = oldPos;
  newRankPosition = newPos;
  // The animation starts after 1.5 seconds and shows the new place at 1.9. If start is set, the
  // old place returns at 2 seconds and the new one at 4.
  SetAnimatorActive(true);
  co_await Seconds{2};
  if (!start) co_return;
  OldRankShow();
  co_await Seconds{2};
  NewRankShow();
}

// Passes false for the retry, so a window opened from the ranking doesn't offer one.
void ChampionshipPlayerRankingCell::ShowBattleDetails() {
  ChampionshipBattleRankingWindow::Open(_publicId, false, false);
}

void ChampionshipPlayerRankingCell::ShowBountyWarBattleDetails() {
  ChampionshipBattleRankingWindow::Open(_publicId, false, _isBountyWar);
}

void ChampionshipUserPlayerRankingCell::FollowPlace() {
  if (_finalRectTransform && _posRectTransform)
    _finalRectTransform->Object().SetLocalScale(_posRectTransform->Object().LocalScale());
}

// Leaves the row in its end state if it is switched off during an effect: the scale is matched and
// the final effect is off.
void ChampionshipUserPlayerRankingCell::OnDisabled() {
  ChampionshipPlayerRankingCell::OnDisabled();
  FollowPlace();
  if (_finalEffect) _finalEffect->SetActive(false);
}

void ChampionshipRankingScrollerController::Wire(Wiring& w) {
  w.StartsHidden(_playerCell);
  w.On(_scroller->Scrolled, [this] { HandleScrollerScrolledDelegate(); });
}

void ChampionshipRankingScrollerController::OnStart() {
  // The source has to be set before RefreshData, whose reload asks it for the rows.
  _scroller->SetSource(this);
  App::ChampionshipManager().ChampionshipRankingRefreshed.Bind(
      this, &ChampionshipRankingScrollerController::RefreshData);
  RefreshData();
}

void ChampionshipRankingScrollerController::RefreshData() {
  const ChampionshipManager& championships = App::ChampionshipManager();
  const auto entry = championships.SignedEntry(ListKind());
  if (!entry) return;
  // Keeps the previous place so that analytics below report only a change.
  const int before =
      std::exchange(_playerPosition, championships.PlayerRankingPosition(ListKind()));
  _ranking = entry->ranking;
  _numberOfQualified = entry->round.type == ChampionshipRoundType::Round1
                           ? championships.CurrentNumberOfQualified(ListKind())
                           : entry->championship->round2.numberOfPlayers;
  _scroller->ReloadKeepingPosition();
  // While the ranking isn't cached, GetNumberOfCells returns 0, and the status takes the place of
  // the rows.
  championships.IsRankingCached(ListKind()) ? _status->Hide() : _status->ShowWaiting();
  ScrollToPlayerPosition();
  _playerCell->SetActive(false);  // The player's own row may have moved.
  if (ActiveInHierarchy()) Start("PinOwnRow", PinOwnRow());
  if (!IsBountyWar() && before != _playerPosition)
    Analytics::ChampionshipRankingPosition(_playerPosition);
}

int ChampionshipRankingScrollerController::LineIndex() const {
  const bool isFirst =
      App::ChampionshipManager().PlayerRound(ListKind()) == ChampionshipRoundType::Round1;
  // The line's list index equals the number of rows above it: 50 qualified of 200 players put it
  // at 50, while 30 players put it at 30, at the end. Other rounds have no line, hence -1.
  return isFirst ? std::min(_numberOfQualified, static_cast<int>(_ranking.size())) : -1;
}

int ChampionshipRankingScrollerController::GetNumberOfCells(ListView&) {
  const ChampionshipManager& championships = App::ChampionshipManager();
  if (!championships.SignedEntry(ListKind()) || !championships.IsRankingCached(ListKind()))
    return 0;
  return static_cast<int>(_ranking.size()) + (LineIndex() >= 0);
}

ListCell* ChampionshipRankingScrollerController::GetCellView(ListView& list, int dataIndex, int) {
  const int line = LineIndex();
  if (dataIndex == line) return list.GetCell(_qualificationZoneCell);
  // Rows below the line are shifted by one: with the line at 50, list index 51 is ranking index
  // 50, place 51.
  const int index = line >= 0 && dataIndex > line ? dataIndex - 1 : dataIndex;
  if (index >= std::ssize(_ranking)) return nullptr;  // A reload is still due.
  const UniqueId player = _ranking[index].first;
  // Without a line, the top three get the qualified look instead.
  const bool isGood = line >= 0 ? index < line : index <= 2;
  ChampionshipPlayerRankingCell* cell =
      player == OwnId() ? list.GetCell(_ownCell)
                        : list.GetCell(isGood ? _qualifiedCell : _notQualifiedCell);
  cell->Setup(player, index + 1, IsBountyWar());
  return cell;
}

void ChampionshipRankingScrollerController::ScrollToPlayerPosition() {
  if (_scrolledToPlayerPosition || !_scroller || _scroller->NumberOfCells() == 0) return;
  const auto own = std::ranges::find(_ranking, OwnId(), &std::pair<UniqueId, int>::first);
  const int index = own == _ranking.end() ? 0 : static_cast<int>(own - _ranking.begin());
  // The top three need no jump. The flag stays unset, so a later refresh can still scroll once he
  // has dropped to place 4 or lower.
  if (index < 3) return;
  _scroller->JumpTo(
      index - 1, {.scrollerOffset = 0.5f, .cellOffset = 0.5f, .ease = Ease::Linear, .time = 0.5f});
  _scrolledToPlayerPosition = true;
}

// Waits one frame, until the list has placed its rows.
Routine ChampionshipRankingScrollerController::PinOwnRow() {
  co_await NextFrame{};
  HandleScrollerScrolledDelegate();
}

// The pinned row shows while the player's own one is out of view.
void ChampionshipRankingScrollerController::HandleScrollerScrolledDelegate() {
  if (_scroller->NumberOfCells() == 0) return;
  const auto own = std::ranges::find(_ranking, OwnId(), &std::pair<UniqueId, int>::first);
  // A player missing from the ranking gets place 0 and index -1, which never counts as in view.
  int place = own == _ranking.end() ? 0 : static_cast<int>(own - _ranking.begin()) + 1;
  int index = place - 1;
  // The reverse of the shift in GetCellView: ranking index 50 with the line at 50 is list index
  // 51.
  if (LineIndex() >= 0 && index >= LineIndex()) ++index;
  // Replaces only the place to display, after the index was worked out from the ranking. The
  // pinned row can thus show a place for a player who isn't in the list.
  if (IsBountyWar()) place = App::ChampionshipManager().BountyWarLocalPlayerRanking();
  const bool isInView = index >= _scroller->FirstVisible() && index <= _scroller->LastVisible();
  const bool shown = place > 0 && place != ChampionshipManager::kUnranked && !isInView;
  // Fills the row only as it appears, not on each scroll event. RefreshData hides it beforehand so
  // that new data gets through this test.
  if (shown && !_playerCell->ActiveSelf()) _playerCell->Setup(OwnId(), place, IsBountyWar());
  _playerCell->SetActive(shown);
}
