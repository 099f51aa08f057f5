// The clan's front page: its log, and the gift boxes that its members share.
#include "app/catalogue.h"
#include "app/clock.h"
#include "app/push_events.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "engine/canvas/text/text.h"
#include "engine/world/instantiate.h"
#include "profile/local_profile.h"
#include "social/clans/clan_state.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/facts/clan_log.h"
#include "social/clans/facts/pack_boxes.h"
#include "social/clans/social_window.h"

namespace {

// Applied after sorting by creation time, so the oldest boxes are the ones cut off.
constexpr size_t kMostBoxes = 20;

// A box is listed for as long as it can be claimed, and for three days at the least.
bool IsPackLifespan(const SocialWindow::ClanPackBox& box) {
  constexpr double kHoursListed = 72;
  const DateTime now = App::ServerTime();
  // A box made 80 hours ago stays while its expiry lies ahead. One made 10 hours ago stays even
  // when expired, since 10 < 72. At 80 hours and expired, it goes.
  return box.expire > now || (now - box.createdAt).TotalHours() < kHoursListed;
}

}  // namespace

void SocialWindow::OnFrontPageCreated() {
  InitLogsCells();
  App::ClanNoticesUpdated().Bind(this, [this] { ReloadLogs(); });
  App::ClanStoreManager().ClaimPackBoxFinished.Bind(this, &SocialWindow::OnClaimPackBoxFinished);
  _packs.Bind(_packList, _packCell, [this](SocialPackItemCell& cell, const ClanPackBox& box) {
    cell.HideAction.Bind(this, &SocialWindow::ReloadPacks);
    cell.ReceiveItemAction.Bind(this, &SocialWindow::ReceiveItem);
    cell.Setup(box);
    // Rows are set up again on each reload, so the waiting state comes from _processingItems and
    // not from the cell.
    cell.SetProcessing(_processingItems.contains(box.packBoxId));
  });
}

void SocialWindow::InitLogsCells() {
  // The lines are made once and then reused by ReloadLogs, so a second call must not add another
  // set.
  if (!_logs.empty()) return;
  for (int i = 0; i < App::Clan().MaxLogs(); ++i) {
    _logs.push_back(&Instantiate(_logLine, _logParent.Get()));
    _logs.back()->SetActive(false);
  }
}

void SocialWindow::ReloadLogs() {
  size_t line = 0;
  if (_clan) {
    for (const auto& notice : _clan->notices) {
      // Notices beyond the prepared lines are left out.
      if (line == _logs.size()) break;
      _logs[line]->SetText(ClanLogLine(notice));
      _logs[line++]->SetActive(true);
    }
  }
  // Hides what is left over from a longer log, or the whole log when there is no clan.
  for (; line < _logs.size(); ++line) _logs[line]->SetActive(false);
}

void SocialWindow::ReloadPacks() {
  std::vector<ClanPackBox> boxes;
  // This is a copy, so the filtering and sorting below leave the clan's own record as it was.
  if (App::UserProfile().HasClan()) boxes = App::UserProfile().PlayerClan()->Clan->packBoxs;
  std::erase_if(boxes, [](const ClanPackBox& box) { return !IsPackLifespan(box); });
  std::ranges::stable_sort(boxes, std::greater(), &ClanPackBox::createdAt);
  if (boxes.size() > kMostBoxes) boxes.resize(kMostBoxes);
  // If the player has just joined the clan, the boxes arrive first, and his contribution slightly
  // later.
  const bool areLoading = _clanRefreshing && _clan && !_clan->userContribution;
  // Has to come before the next line, which moves the boxes away.
  _noPacks->SetActive(boxes.empty() && !areLoading);
  _packs.SetRows(PackBoxes::Sort(std::move(boxes)));
}

void SocialWindow::ReceiveItem(SocialPackItemCell& cell) {
  if (_processingItems.contains(cell.PackId())) return;
  // A box younger than three days can be listed although it has expired. Tapping it only reloads
  // the list and sends no claim.
  if (cell.Pack().expire < App::ServerTime()) return ReloadPacks();
  // Recorded before the request goes out, so that further taps on the same box return early.
  _processingItems[cell.PackId()] = &cell;
  cell.SetProcessing(true);
  App::ClanStoreManager().ClaimPackBox(cell.Pack());
}

void SocialWindow::OnClaimPackBoxFinished(UniqueId kind, const ChestRewardList* rewards,
                                          bool succeeded, int state) {
  // The entry has to go before ReloadPacks, or the box would be drawn as still waiting. A result
  // for a box that was not claimed through this window refreshes the list but shows no reward.
  const bool isOwn = _processingItems.erase(kind) > 0;
  ReloadPacks();
  RefreshAlert();
  if (isOwn) PackBoxes::ShowClaimed(rewards, succeeded, state);
}
