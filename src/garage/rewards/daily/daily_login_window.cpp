/*
 * Draws the calendar in two windows that share one flow: Refresh sets the claim button, checks
 * through IsFor that the calendar suits the window, and lets ShowDays fill the cells. It runs on
 * Show and again on each change of the calendar while the window is open. A claim goes to
 * DailyLogin, and the windows learn of its result through that change.
 */
#include "garage/rewards/daily/daily_login_window.h"

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/commerce/rewards.h"
#include "core/analytics/events/tutorial.h"
#include "data/packs/pack_item_data.h"
#include "data/rewards/annexes.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/world/component_class.h"
#include "events/event_state.h"
#include "garage/rewards/daily/daily_login.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"
#include "ui/widgets/counters/countdown.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(DailyLoginCell);
REGISTER_COMPONENT(NewPersonLoginCell);
REGISTER_COMPONENT(DailyLoginWindow);
REGISTER_COMPONENT(NewPersonDailyLoginWindow);
REGISTER_COMPONENT(DailyLoginRwardItem);

void DailyLoginWindowBase::Wire(Wiring& w) {
  w.Click(_receiveButton, [this] { App::Get<DailyLogin>().ClaimToday(_receiveButton); });
  w.StartsHidden(_receiveButton, _nextDayText);
}

void DailyLoginWindowBase::OnCreated() {
  Window::OnCreated();
  // A window that is closing is not redrawn, since Refresh could ask to close it a second time.
  App::DailyLoginChanged().Bind(this, [this] {
    if (Active() && !Dismissing()) Refresh();
  });
}

void DailyLoginWindowBase::Show() {
  Window::Show();
  Refresh();
  DailyLogin* login = App::Find<DailyLogin>();
  if (App::DailyCheckInResult() || !login) return;
  // The callback handles just the failure. Drawing a calendar that arrives is left to the handler
  // bound in OnCreated.
  login->Refresh()->OnFinished(this, [this](const auto&) {
    if (!App::DailyCheckInResult()) Leave();
  });
}

// While a connect fetches the calendar anew, the days stay as they are.
void DailyLoginWindowBase::Refresh() {
  const auto calendar = App::DailyCheckInResult();
  const bool canClaim = calendar && DailyLogin::CanClaim(*calendar);
  // Without a calendar both the button and the text for the next day are hidden, as neither would
  // be true.
  _receiveButton->SetActive(canClaim);
  _nextDayText->SetActive(calendar && !canClaim);
  if (!calendar) return;
  // The kind of calendar can change while the window is open, for instance from the first week to
  // the month, and this window cannot draw the other kind.
  if (!IsFor(*calendar)) return Leave();
  ShowDays(*calendar);
  ui::StartCountdown(_daytime, DailyLogin::NextDay(*calendar));
}

// Closes the window in the next frame, because the window may just be opening.
void DailyLoginWindowBase::Leave() {
  // Nothing is scheduled for a window that is already hidden, or when the screen manager is gone.
  if (!ActiveInHierarchy() || !App::ScreenManager()) return;
  Invoke("Leave", 0, [this] { App::ScreenManager()->Close(this); });
}

bool DailyLoginWindowBase::ShowDay(CommonRewardItem& cell, const Calendar& calendar, int day,
                                   bool groupsAmmo) {
  // With 20 rewards, cells 20 to 27 of the month are hidden. Days count from 0 here and from 1 on
  // the screen.
  cell.SetActive(day < std::ssize(calendar.rewards));
  if (!cell.ActiveSelf()) return false;
  cell.SetDayText(LocalizationKey("dailyLogin.day").GetLocalized(day + 1));
  const auto entries =
      PassportUtil::GetList(Utils::ConvertLocalAnnex(calendar.rewards[day]), groupsAmmo);
  // One cell has room for one reward, and the last entry of the list is taken. An empty list
  // leaves the cell's reward untouched.
  if (!entries.empty()) cell.Setup(entries.back());
  return true;
}

void DailyLoginWindowBase::TryCollectTutorialPackReward() {
  User::LocalProfile& profile = App::UserProfile();
  const auto& rules = App::UserProfileData().DailyCheckinReward();
  // A claim that has been paid sets DailyCheckInTutorialDone, so this has to be called before that
  // to grant anything.
  if (profile.DailyCheckInTutorialDone() || profile.TanksTutorialDone() || !rules) return;
  const Def<PackItemData> pack = App::Packs().Get(rules->tutorialPackReward);
  if (!pack) return;
  Analytics::FinishDailyCheckInNewTutorial();
  ReportTutorialPack();
  profile.Claim(*pack->CreatePackItem());
}

bool DailyLoginWindow::IsFor(const Calendar& calendar) const { return !calendar.newPlayer; }

void DailyLoginWindow::ShowDays(const Calendar& calendar) {
  const int today = calendar.currentNumber;
  isReceive = today >= 0 && DailyLogin::IsCollected(calendar, today);
  // The highlight moves on once today is collected: with today at 4 it marks day 4 before the
  // claim and day 5 after it. Before the start today is -1, which matches no cell.
  const int selected = isReceive ? today + 1 : today;
  // With 28 rewards this holds from index 27 on, when no further day can be announced.
  const bool isLast = today + 1 >= std::ssize(calendar.rewards);
  _about->SetText(LocalizationKey(isLast ? "checkIn.lastDay" : "dailyLogin.about").GetLocalized());
  for (int day = 0; day < std::ssize(_dailyLoginRwardItems); ++day) {
    CommonRewardItem& cell = *_dailyLoginRwardItems[day];
    if (!ShowDay(cell, calendar, day, false)) continue;
    const bool collected = DailyLogin::IsCollected(calendar, day);
    // Only days before today can be missed. They are greyed like collected ones, but get the fill
    // check as well.
    const bool missed = day < today && !collected;
    cell.SetUpDaysAndReceiveText(day == selected ? selectColor : defaultColor, collected,
                                 day == selected);
    cell.SetUpFillCheckState(missed);
    cell.SetUpCanCollectFx(day == today && !collected);
    cell.Decolorization(collected || missed);
  }
}

bool NewPersonDailyLoginWindow::IsFor(const Calendar& calendar) const {
  // A new player's calendar alone is not enough: the switch that disables the check-in closes this
  // window too.
  return calendar.newPlayer && !App::DailyCheckInDisable();
}

void NewPersonDailyLoginWindow::ShowDays(const Calendar& calendar) {
  // Rewards are taken in order, so the count is also the index of the next one: after 3 collected,
  // days 0 to 2 are done and day 3 is next.
  const int next = static_cast<int>(calendar.collectedList.size());
  for (int day = 0; day < std::ssize(_dailyLoginRwardItems); ++day) {
    CommonRewardItem& cell = *_dailyLoginRwardItems[day];
    if (!ShowDay(cell, calendar, day, true)) continue;
    const bool collected = day < next;
    cell.SetUpCanCollectFx(day == next);
    cell.Decolorization(collected);
    const bool isToday = day == calendar.currentNumber;
    // The mask colour wins over today's, so today's cell turns grey as soon as it is collected.
    cell.SetUpDaysAndReceiveText(collected ? maskColor
                                 : isToday ? selectColor
                                           : defaultColor,
                                 collected, collected);
  }
  ui::StartCountdown(_time, DateTime::Parse(calendar.endDate).value_or(DateTime()));
}

void NewPersonDailyLoginWindow::ReportTutorialPack() {
  const auto calendar = App::DailyCheckInResult();
  // Reports count days from 1, and 0 stands for no calendar.
  const int day = calendar ? calendar->currentNumber + 1 : 0;
  Analytics::ClaimNewPersonDailyLoginReward(day);
  Analytics::SendSevenDayThinkingLogEvent(std::to_string(day));
}

void DailyLoginRwardItem::SetUp(Asset<Sprite> sprite, int amount) {
  Icon->SetSprite(std::move(sprite));
  Number->SetText(std::to_string(amount));
}

void DailyLoginRwardItem::IsReceive(bool isSelect, bool hasReceive) {
  // The two marks are independent: a cell can be selected and received at once.
  SelectBg->SetActive(isSelect);
  ReceiveImage->SetActive(hasReceive);
}
