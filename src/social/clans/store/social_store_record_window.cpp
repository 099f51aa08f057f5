/*
 * Shows the clan's gift boxes and its recent card purchases on two tabs, and claims boxes. Show
 * draws what the profile already holds and then starts Refresh, which loads the boxes and cards
 * and draws again through ClanUpdated. Claim and OnClaimFinished work together through _claimed: a
 * kind is in it from the click until its claim ends or a server sync clears it.
 */
#include "social/clans/store/social_store_record_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/push_events.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/world/component_class.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/records/common/chest_rewards.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/page/clan_pages.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialStoreRecordWindow);

namespace {

const ClanPage kRecordPage({.tab = SocialTab::StoreRecord,
                            .window = [] { return ui::Get<SocialStoreRecordWindow>(); },
                            .hasAlert = &SocialStoreRecordWindow::HasAlert});

constexpr double kDaysListed = 15;

}  // namespace

void SocialStoreRecordWindow::Wire(Wiring& w) {
  w.Click(_packsButton, &SocialStoreRecordWindow::ShowPacks);
  w.Click(_cardsButton, &SocialStoreRecordWindow::ShowCards);
}

void SocialStoreRecordWindow::OnCreated() {
  Window::OnCreated();
  _boxes.Bind(_packList, _packCell,
              [this](SocialStoreRecordItemCell& cell, const ClanPackBox& box) {
                cell.ReceiveItemAction.Bind(this, &SocialStoreRecordWindow::Claim);
                cell.Setup(box);
                // The state is set on every binding, because a cell may come back with another
                // box. It is read from _claimed, so a redraw during a claim does not free the
                // button.
                cell.SetProcessing(std::ranges::count(_claimed, box.packBoxId) > 0);
              });
  _notices.Bind(_cardList, _cardCell, &SocialStoreRecordCardItemCell::Setup);
  App::ClanStoreManager().ClaimPackBoxFinished.Bind(this,
                                                    &SocialStoreRecordWindow::OnClaimFinished);
  // After a sync no claim counts as pending, so a box whose answer never came can be claimed
  // again.
  App::ServerSyncDone().Bind(this, [this] { _claimed.clear(); });
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.ClanUpdated.Bind(this, &SocialStoreRecordWindow::ClanUpdated);
  });
}

void SocialStoreRecordWindow::Show() {
  Window::Show();
  _tab = StoreRecordTab::Packs;
  ClanUpdated();
  Start(Refresh());
}

Routine SocialStoreRecordWindow::Refresh() {
  if (_boxes.Rows().empty()) _status->ShowWaiting();
  // The loads run one after the other. ClanUpdated follows even if both fail, and its ShowTab
  // replaces the waiting sign with the list or the empty notice.
  co_await App::ClanStoreManager().RefreshPackBoxsTask();
  co_await App::ClanStoreManager().RefreshUserCardsTask();
  ClanUpdated();
}

void SocialStoreRecordWindow::ClanUpdated() {
  // The loads and the profile's event can arrive after the window has closed, and then nothing is
  // drawn.
  if (!App::UserProfile().HasClan() || !ActiveInHierarchy()) return;
  const PlayerClan& clan = *App::UserProfile().PlayerClan()->Clan;
  _boxes.SetRows(Sort(clan.packBoxs));
  std::vector<ClanLogNotice> cards;
  for (const ClanLogNotice& notice : clan.notices) {
    // Keeps the first purchases in the order of the notices, up to MaxLogs, that are younger than
    // kDaysListed: 14.9 days is listed, exactly 15 is not.
    if (notice.type == "buyClanCard" &&
        (App::ServerTime() - notice.createTime).TotalDays() < kDaysListed &&
        std::ssize(cards) < App::Clan().MaxLogs())
      cards.push_back(notice);
  }
  _notices.SetRows(std::move(cards));
  ShowTab();
}

void SocialStoreRecordWindow::Select(StoreRecordTab tab) {
  _tab = tab;
  ui::Sounds().PlayBottomBarButtons();
  ShowTab();
}

void SocialStoreRecordWindow::ShowTab() {
  const bool packs = _tab == StoreRecordTab::Packs;
  _packsOn->SetActive(packs);
  _cardsOn->SetActive(!packs);
  _packList->SetActive(packs);
  _cardList->SetActive(!packs);
  (packs ? _boxes.Rows().empty() : _notices.Rows().empty())
      ? _status->ShowEmpty("clanStore.noRecord", "cart")
      : _status->Hide();
}

void SocialStoreRecordWindow::Claim(SocialStoreRecordItemCell& cell) {
  // A copy, since ClanUpdated below replaces the rows while the box may still be needed.
  const ClanPackBox box = cell.Pack();
  if (std::ranges::count(_claimed, box.packBoxId) > 0) return;
  if (box.expire < App::ServerTime()) {
    App::GameEventsController().PlainTextPrompt(PackBoxes::TextOf(PackBoxes::Status::Expired));
    return ClanUpdated();
  }
  // Noted before the claim starts, because OnClaimFinished recognises the claims of this window by
  // it.
  _claimed.push_back(box.packBoxId);
  cell.SetProcessing(true);
  App::ClanStoreManager().ClaimPackBox(box);
}

void SocialStoreRecordWindow::OnClaimFinished(
    UniqueId kind, const std::vector<HandlerResponses::ChestRewards>* rewards, bool succeeded,
    int state) {
  // The event comes for claims made elsewhere too, and only those begun here show their result.
  // The kind is removed before the redraw, so that its cell is no longer drawn as being claimed.
  const bool isOwn = std::erase(_claimed, kind) > 0;
  ClanUpdated();
  if (isOwn) PackBoxes::ShowClaimed(rewards, succeeded, state);
}
