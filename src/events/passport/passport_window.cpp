/*
 * Runs the main screen of a battle pass: its levels, progress bar, selected reward, price and
 * claims. Show paints what is already known and then asks PassportManager for news; the manager's
 * Changed event leads back to Refresh. The player's record is fetched anew through RemoteMilitary
 * wherever it is needed and may be null, while the season's levels are a copy that Refresh makes.
 * The level arithmetic depends on that copy, so Refresh has to succeed first. The rows, the
 * milestone cell and the reward area share one selection, which the reward area holds.
 */
#include "events/passport/passport_window.h"

#include "app/catalogue.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/orders/purchase.h"
#include "commerce/popups/buy_mode_ui_controller.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "commerce/vip/vip_level_info_window.h"
#include "core/analytics/events/commerce/rewards.h"
#include "data/packs/pack_item_data.h"
#include "data/themes/pass_port_ui_data.h"
#include "engine/storage/settings.h"
#include "events/passport/passport_access_to_points_popup.h"
#include "events/passport/passport_description_popup.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_obtain_item_popup.h"
#include "events/passport/passport_purchase_popup.h"
#include "events/passport/passport_rewards_area.h"
#include "events/passport/passport_util.h"
#include "events/passport/unlock_extra_tips.h"
#include "garage/toasts/game_events_controller.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/environment/app_environment.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "ui/garage_audio.h"
#include "ui/kit/list_status.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"

REGISTER_COMPONENT(PassportWindow);

namespace {

// The time of one run of the bar. A level-up takes two runs, so about 1.34 seconds.
constexpr float kBarSeconds = 0.67f;
// Level numbers as the player sees them, counted from one.
constexpr int kReportedLevels[] = {50, 100};

// The setting that holds the score shown last, from which the bar starts to grow next time.
std::string LastScoreKey(int category) {
  return fmt::format("Pass_{}_{}", category, App::Env().PublicGUID());
}

}  // namespace

// Several controls share a handler. Both arrows jump to the current level, since Updatestatus
// shows the one that points towards it, and a tap on the premium side drops the selection.
void PassportWindow::Wire(Wiring& w) {
  w.Click(_collectAllButton, &PassportWindow::CollectAllReward);
  w.Click(_purchaseLevelButton, &PassportWindow::OpenPurchaseLevelPopup);
  w.Click(_accessToPointsButton, &PassportWindow::OpenAccessToPointsPopup);
  w.Click(_cantBuyLevelButton, &PassportWindow::CantBuyLevelTip);
  for (const Ref<Button>& arrow : {_leftArrow, _rightArrow})
    w.Click(arrow, &PassportWindow::JumpCurrentLevel);
  w.Click(_premiumSide, &PassportWindow::SetLeftPassportInfo);
  w.Click(_vipButton, &PassportWindow::PurchaseVIP);
  w.Click(_rewardArea->UnlockExtraButton(), &PassportWindow::PurchaseExtra);
  w.On(_tips->Selected, &PassportWindow::OnSelectRewards);
  w.On(_scroller->Scrolled, &PassportWindow::Updatestatus);
  // A switch between the ways to pay changes the price on the unlock button.
  w.On(_buyModeUiController->IsPointModeAciton, &PassportWindow::ShowPrice);
  w.On(_loadingPanel->RetryTapped, &PassportWindow::Load);
}

TopButton PassportWindow::TopBarCurrency() {
  return _buyModeUiController->IsPointMode() ? TopButton::Point : TopButton::Null;
}

void PassportWindow::OnAssembled() {
  Window::OnAssembled();
  _titleText->SetText("");  // The season's theme sets the title.
  // Rows are filled on demand by FillRow, which therefore has to cope with a call before any
  // season is known.
  _levels.Bind(_scroller, _rowTemplate,
               [this](PassportListItem& cell, int level) { FillRow(cell, level); });
}

void PassportWindow::OnCreated() {
  Window::OnCreated();
  auto* manager = App::Find<PassportManager>();
  if (!manager) return;
  // A hidden or closing window ignores the news. It loses nothing by that, because Show refreshes
  // anyway.
  manager->Changed.Bind(this, [this](int category) {
    if (category == _militaryMeritCategory && ActiveInHierarchy() && !Dismissing()) Refresh();
  });
  manager->ExtraTrackBought.Bind(this, &PassportWindow::OnExtraTrackBought);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    profile.VipStatusChanged.Bind(this, &PassportWindow::UpdateVIPContent);
  });
}

// Ask again after each wait instead of keeping the pointer: the pass may have ended or been
// replaced meanwhile.
const HandlerResponses::MilitaryMerit* PassportWindow::RemoteMilitary() const {
  return PassportManager::RunningPass(_militaryMeritCategory);
}

void PassportWindow::Show() {
  Window::Show();
  if (_militaryMeritCategory == User::Activity::MilitaryMeritCategory_1) Entered();
  // Dropped before the refresh, so that a selection from the last visit isn't painted again.
  _rewardArea->ShowIntroduction();
  Refresh();
  Load();
}

void PassportWindow::Dismiss() {
  Window::Dismiss();
  ProfileHost::Current().GetInventory();  // The server has put the rewards into the inventory.
}

// The waiting panel appears only if there is no pass to show yet; otherwise the old state stays
// visible during the request.
void PassportWindow::Load() {
  if (!RemoteMilitary()) _loadingPanel->ShowWaiting();
  const auto request = App::Get<PassportManager>().Refresh(_militaryMeritCategory);
  request->OnFinished(this, [this](const Framework::Task<bool>& ended) {
    // With a pass at hand nothing is left to do here, as repainting belongs to the Changed
    // handler. The rest deals with a pass that isn't running.
    if (RemoteMilitary() || !ActiveInHierarchy()) return;
    if (_militaryMeritCategory != User::Activity::MilitaryMeritCategory_2) {
      App::GameEventsController().PlainTextPrompt(LocalizationKey("pass.notOpen").GetLocalized());
      return App::ScreenManager()->Close(this);
    }
    // The shop of the points war stays open. Shortly after midnight, the answer may still contain
    // the old season. The tab then waits for the next one.
    ended.ResultOr(false) ? _loadingPanel->ShowWaiting() : _loadingPanel->ShowFailed();
  });
}

// Safe to repeat whenever the record changes. Without a matching season it returns early and
// leaves the window as it was.
void PassportWindow::Refresh() {
  const Pass* pass = RemoteMilitary();
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  if (!season || season->contents.empty()) return;  // The loading panel shows why.
  // Copied before the steps below, which read the levels from here. The copy also keeps them valid
  // for the bar's animation, which runs over many frames.
  _militaryMerit = *season;
  _loadingPanel->Hide();
  ShowSeason(*pass);
  ShowTrack(*pass);
  ShowTheme(*pass);
  ShowPrice();
}

void PassportWindow::ShowSeason(const Pass& pass) {
  _timeText->CountTo(pass.endDate, {.ended = [this] { OnSeasonEnded(); }});
  const auto& levels = _militaryMerit->contents;
  // At the last target there is no level left to buy, so the button gives way to one that explains
  // this.
  const bool complete = levels.empty() || pass.totalScores >= levels.back().target;
  _purchaseLevelButton->SetActive(!complete);
  _cantBuyLevelButton->SetActive(complete);
  const bool hasRewards = PassportUtil::Notification(&pass);
  // This id must be the same as the one in CollectAllReward. Otherwise a refresh during a claim
  // would enable the button again.
  const bool claiming = App::IsClaiming(fmt::format("battle pass {}", _militaryMeritCategory));
  _collectAllButton->SetInteractable(hasRewards && !claiming);
  _cllectAllAlert->Show(hasRewards);
  _lockExtraObj->SetActive(!pass.hasExtraRewards);
  UpdateVIPContent(App::UserProfile().HasVip());
  if (!levels.empty())
    _rewardArea->ShowMultiple(
        static_cast<int>(PassportUtil::GetList(levels.back().extraRewards, false).size()));
  _rewardArea->Refresh(pass);
}

void PassportWindow::OnSeasonEnded() { App::ScreenManager()->Close(this); }

void PassportWindow::UpdateVIPContent(bool state) {
  _vipText->SetText(LocalizationKey(state ? "pass.vipOn" : "pass.vip").GetLocalized());
  _vipText->SetColor(*ui::Theme::ColorNamed(state ? "gold" : "text"));
}

// The index of the lowest level in the two lists, or -1 if nothing can be claimed. Their first
// entries are the lowest because the levels ascend by target.
int PassportWindow::GetFirstActivateIndex() const {
  std::vector<int> rewards, extraRewards;
  const Pass* pass = RemoteMilitary();
  if (!_militaryMerit || !PassportUtil::HasRewards(pass, rewards, extraRewards)) return -1;
  // Loses against any real target. At least one list has an entry here, so it can't be the result.
  constexpr int kNone = std::numeric_limits<int>::max();
  const int target = std::min(rewards.empty() ? kNone : rewards.front(),
                              extraRewards.empty() ? kNone : extraRewards.front());
  return LevelAt(target);
}

// The index of the last level whose target is reached, or -1 before the first. The search needs
// ascending targets. With targets 100, 250 and 400, a score of 250 gives 1 and a score of 99 gives
// -1.
int PassportWindow::LevelAt(int totalScores) const {
  const auto& levels = _militaryMerit->contents;
  return static_cast<int>(std::ranges::upper_bound(levels, totalScores, {},
                                                   &User::MilitaryMeritContent::target) -
                          levels.begin()) -
         1;
}

// Targets count from the start of the season, so a level's own share is the difference from the
// one before. With targets 100 and 250, the first level needs 100 and the second 150. The index
// must be valid.
int PassportWindow::GetNeedScores(int level) const {
  const auto& levels = _militaryMerit->contents;
  return levels[level].target - (level > 0 ? levels[level - 1].target : 0);
}

// The bar goes from the reached level to the next one, and is full at the last.
void PassportWindow::ShowLevel(int totalScores) {
  // Remembered for FillRow, so that rows which scroll into view during the animation agree with
  // the bar.
  _shownScores = totalScores;
  if (const Pass* pass = RemoteMilitary())
    for (ListCell* row : _scroller->ActiveCells())
      static_cast<PassportListItem*>(row)->ShowScore(*pass, totalScores);

  const auto& levels = _militaryMerit->contents;
  // At the last level, next equals reached, which is how the lines below recognise a finished
  // pass.
  const int reached = LevelAt(totalScores),
            next = std::min<int>(reached + 1, std::ssize(levels) - 1);
  const int need = GetNeedScores(next);
  // With targets 100, 250 and 400 and a score of 300, next is the third level. It needs 150, of
  // which 300 - (400 - 150) = 50 are gained, and the hint names the other 100.
  const int gained = reached == next ? need : totalScores - (levels[next].target - need);
  _needScoresSlider->Show(gained, need);
  _passportLevelText->SetText(std::to_string(reached + 1));
  _maxLevelText->SetText(LocalizationKey("pass.levelOf").GetLocalized(reached + 1, levels.size()));
  _hintText->SetText(reached == next
                         ? LocalizationKey("pass.complete").GetLocalized()
                         : LocalizationKey("pass.toNext").GetLocalized(need - gained, next + 1));
}

// Decides whether the bar grows from the score shown last or stands at the new one at once, and
// then rebuilds the list around it.
void PassportWindow::ShowTrack(const Pass& pass) {
  Settings& settings = Service<Settings>();
  const std::string key = LastScoreKey(_militaryMeritCategory);
  // What was shown last time may belong to a season that had a higher score.
  const int last = settings.GetInt(key, 0);
  // A running animation isn't restarted. It ends by showing the newest score, so points that
  // arrive meanwhile aren't lost.
  const bool moves = _scoreAnimation.IsRunning();
  const bool grows = !moves && last < pass.totalScores && ActiveInHierarchy();
  if (!moves) _shownScores = grows ? last : pass.totalScores;
  // Saved before the animation ends, so that the same gain isn't played again if the window closes
  // halfway.
  if (last != pass.totalScores) settings.SetInt(key, pass.totalScores);

  // The last level stands beside the list.
  std::vector<int> rows(std::max<int>(std::ssize(_militaryMerit->contents) - 1, 0));
  // A row's number is also its index in the season's levels, which FillRow relies on.
  for (int row = 0; row < std::ssize(rows); ++row) rows[row] = row;
  // Compared before SetRows replaces the old rows.
  const bool isNew = _levels.Rows().size() != rows.size();
  _levels.SetRows(std::move(rows));
  ShowLevel(_shownScores);
  if (grows) _scoreAnimation = Start(PassporProgressBarChange(last, pass.totalScores));
  // Counted from one here. Used as an index below, the same number means the first level not yet
  // reached, which the jump puts in the middle. If neither the rows nor the score have grown, the
  // player's scroll position is kept.
  const int reached = LevelAt(pass.totalScores) + 1;
  if (std::ranges::count(kReportedLevels, reached) > 0) Analytics::PassPortLevelIsArrive(reached);
  if (isNew || grows)
    _scroller->JumpTo(std::clamp(reached, 0, _scroller->NumberOfCells() - 1),
                      {.scrollerOffset = 0.5f, .cellOffset = 0.5f});
  // Forces Updatestatus to fill the milestone cell again. The pass may have changed although the
  // milestone is the same.
  _milestone = -1;
  Updatestatus();
}

Routine PassportWindow::FillBar(int from, int to) {
  for (float time = 0; time < kBarSeconds; time += Time::DeltaTime()) {
    ShowLevel(from + static_cast<int>((to - from) * time / kBarSeconds));
    co_await NextFrame{};
  }
}

// One level-up is shown, however many levels were gained.
Routine PassportWindow::PassporProgressBarChange(int lastScores, int totalScores) {
  const int before = LevelAt(lastScores), now = LevelAt(totalScores);
  if (now > before) {
    // One point below the next target, so the bar looks full while the level doesn't change yet.
    // With targets 100, 250 and 400, going from 60 to 300 runs from 60 towards 99, plays the
    // sound, and then runs from 250 towards 300.
    const int full = _militaryMerit->contents[before + 1].target - 1;
    const int start = _militaryMerit->contents[now].target;
    co_await FillBar(lastScores, full);
    ui::Sounds().PlayRewardSound();
    co_await FillBar(start, totalScores);
  } else {
    co_await FillBar(lastScores, totalScores);
  }
  // The server may have told of more points meanwhile.
  const Pass* pass = RemoteMilitary();
  ShowLevel(pass ? pass->totalScores : totalScores);
}

// Checks nothing: the caller must have made sure that there is a pass and a season and that the
// level exists.
PassportListItem::Row PassportWindow::RowOf(int level) const {
  const Pass& pass = *RemoteMilitary();
  const User::MilitaryMeritContent& content = _militaryMerit->contents[level];
  return {.level = level + 1,
          .content = content,
          .need = GetNeedScores(level),
          .received = std::ranges::count(pass.receivedRewards, content.target) > 0,
          .receivedExtra = std::ranges::count(pass.receivedExtraRewards, content.target) > 0};
}

void PassportWindow::FillRow(PassportListItem& cell, int level) {
  const Pass* pass = RemoteMilitary();
  if (!pass || !_militaryMerit || level >= std::ssize(_militaryMerit->contents)) return;
  const PassportListItem::Row row = RowOf(level);
  cell.Selected.Bind(this, &PassportWindow::OnSelectRewards);
  // Takes the score on the bar, not the real one, so that a row isn't marked as reached before the
  // bar gets there.
  cell.Setup(row, *pass, _shownScores);
  cell.ShowSelection(_rewardArea->CurrSelectData());
}

// Keeps the next milestone in sight: the level whose number is a multiple of five, or the last.
void PassportWindow::Updatestatus() {
  // Runs on each scroll, so it returns early if there is nothing to show and refills the cell only
  // if the milestone changes.
  const Pass* pass = RemoteMilitary();
  if (!pass || !_militaryMerit || _militaryMerit->contents.empty()) return;
  const int last = static_cast<int>(std::ssize(_militaryMerit->contents)) - 1;
  constexpr int kMilestone = PassportListItem::kMilestone;
  const int seen = std::max(_scroller->LastVisible(), 0) + 1;
  // With a step of five, seeing up to index 3 gives index 4, which is level 5. Once level 5 itself
  // is in view, the result is index 9, level 10. Near the end it is capped at the last level.
  const int milestone = std::min(seen / kMilestone * kMilestone + kMilestone - 1, last);
  const int reached = std::max(LevelAt(pass->totalScores), 0);
  // No jump is offered at the last level, which has no row, or while the list has no visible
  // cells.
  const bool canJump = _scroller->LastVisible() >= 0 && reached < last;
  _leftArrow->SetActive(canJump && reached < _scroller->FirstVisible());
  _rightArrow->SetActive(canJump && reached > _scroller->LastVisible());
  if (std::exchange(_milestone, milestone) == milestone) return;
  // The milestone is judged by the real score and doesn't follow the bar's animation.
  _tips->Setup(RowOf(milestone), *pass, pass->totalScores);
  _tips->ShowSelection(_rewardArea->CurrSelectData());
}

void PassportWindow::JumpCurrentLevel() {
  const Pass* pass = RemoteMilitary();
  if (!pass || !_militaryMerit) return;
  // Two levels before it stay in sight.
  _scroller->JumpTo(std::clamp(LevelAt(pass->totalScores), 0, _scroller->NumberOfCells() - 1),
                    {.cellOffset = -2, .ease = Ease::InOutSine, .time = 0.5f});
}

// Handles taps on the rows and on the milestone cell alike. A side without rewards can't be
// selected.
void PassportWindow::OnSelectRewards(const PassportListItem& cell,
                                     PassportListItem::SelectData selected) {
  const Pass* pass = RemoteMilitary();
  const LocalAnnex rewards = cell.RewardsOf(selected.Extra);
  if (!pass || PassportUtil::GetList(rewards, true).empty()) return;
  // A second tap on the same reward takes the selection back.
  if (_rewardArea->CurrSelectData() == selected)
    _rewardArea->ShowIntroduction();
  else
    _rewardArea->Setup(rewards, selected);
  ShowSelection();
}

void PassportWindow::SetLeftPassportInfo() {
  _rewardArea->ShowIntroduction();
  ShowSelection();
}

// Has to follow each change of the selection, as the reward area tells nobody about it. Rows out
// of view are skipped, since FillRow marks them when they appear.
void PassportWindow::ShowSelection() {
  if (const Pass* pass = RemoteMilitary()) _rewardArea->Refresh(*pass);
  for (ListCell* row : _scroller->ActiveCells())
    static_cast<PassportListItem*>(row)->ShowSelection(_rewardArea->CurrSelectData());
  _tips->ShowSelection(_rewardArea->CurrSelectData());
}

void PassportWindow::ShowTheme(const Pass& pass) {
  // The answer may come after the window is gone, so the callback holds a reference that it can
  // test. Without a theme, the current title and pictures stay.
  App::CurrentPassPortUiData(pass.eventId.ToString(),
                             [self = Ref(this)](const Def<PassPortUIData>& theme) {
                               if (!self || !theme) return;
                               self->_titleText->SetText(TextOrEmpty(theme->TitleKey()));
                               if (theme->PassPortWindowBgSprite())
                                 self->_backgroundImage->SetSprite(theme->PassPortWindowBgSprite());
                               self->_rewardArea->ShowTheme(*theme);
                             });
}

// The first pass has two packs to choose from, so its button names the price of the cheaper one.
void PassportWindow::ShowPrice() {
  const Pass* pass = RemoteMilitary();
  const User::MilitaryMeritData* season = PassportUtil::SeasonOf(pass);
  if (!season) return;
  const bool hasChoice = _militaryMeritCategory == User::Activity::MilitaryMeritCategory_0;
  const Def<PackItemData> pack =
      hasChoice ? season->config.seniorPack : PassportManager::TrackPack(_militaryMeritCategory);
  // The choice of how to pay is offered for a pass with a single pack, as long as the track isn't
  // bought and the pack also has a price in points.
  _buyModeUiController->SetActive(!hasChoice && pack && !pass->hasExtraRewards &&
                                  pack->BaseStoreInfo()._currencyPointsCost.has_value());
  if (!pack) return;
  ui::PriceLook look = App::PriceLookOf(*pack->CreatePackItem());
  look.caption = LocalizationKey(hasChoice ? "pass.unlockFrom" : "pass.unlock").GetLocalized();
  // While a discount runs, the price of the luxury pack serves as the old price beside the current
  // one.
  if (!hasChoice && pass->discount > 0 && !look.money.empty() && season->config.luxuryPack)
    look.oldMoney = App::PriceLookOf(*season->config.luxuryPack->CreatePackItem()).money;
  _rewardArea->UnlockExtraButton()->Show(look);
  // The discount is a fraction: 0.25 shows as 25 percent. With two packs to choose from, none is
  // shown.
  _rewardArea->ShowDiscount(hasChoice ? 0 : RoundToInt(pass->discount * 100));
  // Stays disabled while a purchase is under way, so that a refresh can't invite a second one.
  _rewardArea->UnlockExtraButton()->SetInteractable(!App::Get<PassportManager>().IsBuyingTrack());
}

void PassportWindow::PurchaseVIP() {
  ui::Sounds().PlayOpenStore();
  App::ScreenManager()->ShowScreen(App::UserProfile().HasVip() ? Screens::VipLevelInfoScreen
                                                               : Screens::PremiumScreen);
}

void PassportWindow::CollectAllReward() {
  const Pass* pass = RemoteMilitary();
  // Checked here as well as on the button, because OnExtraTrackBought calls this without a tap.
  if (!PassportUtil::Notification(pass)) return;
  using Result = std::shared_ptr<HandlerResponses::MilitaryMeritResult>;
  ui::Sounds().PlayRewardSound();
  // The request and the booking don't touch the window; they work with a copied category and the
  // result alone. Only the popup and the failure path need it.
  App::Claim<Result>(this, {.id = fmt::format("battle pass {}", _militaryMeritCategory),
                            .button = _collectAllButton,
                            .forbidDismiss = true,
                            .request =
                                [category = _militaryMeritCategory] {
                                  return App::GetMetagameHandlerClient().ClaimMilitaryMerit(
                                      category, 0, "soha");
                                },
                            .pay = [](const Result& result) { PassportManager::Book(*result); },
                            .reveal =
                                [this](const Result& result) {
                                  ui::Get<PassportObtainItemPopup>()->Setup(*result);
                                  Refresh();
                                },
                            .failed =
                                [this] {
                                  // The server may have paid although its answer was lost.
                                  App::ResyncServer();
                                  App::ScreenManager()->Close(this);
                                }});
}

void PassportWindow::OpenPurchaseLevelPopup() {
  // Without a running pass there is no level to count from.
  if (!RemoteMilitary()) return;
  const auto popup = ui::Get<PassportPurchasePopup>();
  popup->Setup(_militaryMeritCategory);
  App::ScreenManager()->AppendWindow(popup);
}

void PassportWindow::CantBuyLevelTip() {
  App::GameEventsController().UnlockTankSlot(_cantBuyLevelKey.GetLocalized());
}

// The first pass opens a popup with its two packs, and the others go straight to the purchase.
void PassportWindow::PurchaseExtra() {
  if (_militaryMeritCategory == User::Activity::MilitaryMeritCategory_0)
    return PassportPurchaseExtraPopup::Open(_militaryMeritCategory);
  Buy();
}

// Buys the same pack whose price ShowPrice puts on the button. Change the two together, or the
// player would pay for something else than he saw.
void PassportWindow::Buy() {
  App::Get<PassportManager>().BuyExtraTrack(_militaryMeritCategory,
                                            PassportManager::TrackPack(_militaryMeritCategory));
}

void PassportWindow::OpenDescriptionPopup() {
  const Pass* pass = RemoteMilitary();
  if (!pass || !_militaryMerit) return;
  const auto popup = ui::Get<PassportDescriptionPopup>();
  // A part of a day counts as a whole one, so 27.5 days are given as 28.
  popup->Setup(_militaryMeritCategory, _militaryMerit->config,
               CeilToInt((pass->endDate - pass->startDate).TotalDays()));
  App::ScreenManager()->AppendWindow(popup);
}

void PassportWindow::OpenAccessToPointsPopup() {
  const auto popup = ui::Get<PassportAccessToPointsPopup>();
  popup->Setup(_militaryMeritCategory);
  App::ScreenManager()->AppendWindow(popup);
}

// The manager reports purchases for each category, so those of other passes are filtered out, as
// is news for a hidden window.
void PassportWindow::OnExtraTrackBought(int category) {
  if (category != _militaryMeritCategory || !ActiveInHierarchy()) return;
  const auto notice = ui::Get<UnlockExtraTips>();
  notice->Setup(category, [self = Ref(this)] {
    // Claiming waits for the notice's callback. The flag is cleared as it is read, so one request
    // leads to one claim, and the reference covers a window that is gone by then.
    if (self && std::exchange(self->NeedCollectAllReward, false)) self->CollectAllReward();
  });
  App::ScreenManager()->AppendWindow(notice);
}
