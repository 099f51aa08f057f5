// The announcement and the tips that the right panel queues.
#include <algorithm>

#include "app/catalogue.h"
#include "app/services.h"
#include "app/session.h"
#include "app/shared/show_rules.h"
#include "core/device/region.h"
#include "engine/storage/settings.h"
#include "garage/right_panel/garage_right_panel.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

namespace {

// `due` is the flag that lets the popup come once after each sign-in.
void QueuePanelPopup(RightPanelPopup popup, GameScreen::WindowPriority priority, bool& (*due)(),
                     std::function<void()> presented = {}) {
  const auto& windows = Service<RightPanelPopups>().windows;
  const auto source = windows.find(popup);
  // A popup whose feature has declared no window is left out quietly, as is one whose flag has
  // already been used.
  if (!due() || source == windows.end()) return;
  const AnyRef window = source->second();
  if (!window) return;
  // The flag falls inside the callback and not when the window is queued. `due` returns a
  // reference, so the callback writes to the flag itself, and it holds a copy of `presented`
  // because it outlives this call.
  App::ScreenManager()->EnqueueWindow(window, priority, [due, presented](auto&) {
    due() = false;
    if (presented) presented();
  });
}

bool IsInRussia() {
  std::string region = ZRV::Region::Id();
  // Lets "ru" match as well as "RU". The parameter is unsigned because `toupper` is undefined for
  // negative characters.
  std::ranges::transform(region, region.begin(), [](unsigned char c) { return std::toupper(c); });
  return region == "RU";
}

}  // namespace

RightPanelPopups::Table& RightPanelPopups::Declared() {
  // Created at the first call, so declarations made during static initialisation work whichever
  // file comes first.
  static Table table;
  return table;
}

bool RightPanelPopups::Declare(RightPanelPopup popup, AnyRef (*window)()) {
  // The first declaration of a popup stays; a second one changes nothing and returns false.
  return Declared().emplace(popup, window).second;
}

std::string GarageRightPanel::ShowPlayerAnnouncementPopupStr() {
  // The public id keeps the counts of several accounts on one device apart.
  return "ShowPlayerAnnouncementPopup" + App::UserProfile().PublicId().ToString();
}

void GarageRightPanel::ShowPlayerAnnouncementPopup() {
  if (!IsInRussia()) return;
  const User::LocalProfile& profile = App::UserProfile();
  const std::string countKey = ShowPlayerAnnouncementPopupStr();
  const std::string gate = "AnnouncementTipPopTime" + profile.Id().ToString();
  Settings& settings = Service<Settings>();
  // An open gate starts the count again at 0. This has to happen before the count is read below,
  // or the old total would still block the popup.
  if (App::IsEnable(gate, NextPopupLimit::AnnouncementTipPop)) {
    App::SetDayDate(gate, 1);
    settings.SetInt(countKey, 0);
    settings.Save();
  }

  const int count = settings.GetInt(countKey);
  const App::PlayerAnnouncement& limits = App::PlayerAnnouncementContditon();
  // With `_timesOfDay` 2, counts 0 and 1 pass and 2 stops. A level equal to the limit is enough.
  if (count >= limits._timesOfDay || profile.Level() < limits._levelLimit) return;
  QueuePanelPopup(RightPanelPopup::Announcement, GameScreen::WindowPriority::PlatformAnnouncement,
                  App::IsLoginToAnnouncementPopup,
                  [countKey, count] { Service<Settings>().SetInt(countKey, count + 1); });
}

void GarageRightPanel::ActiveChamionShipTip(bool show) {
  if (show &&
      App::IsEnable(RightPanelPopups::kChampionshipGate, NextPopupLimit::ChampionshipTipPop))
    QueuePanelPopup(RightPanelPopup::ChampionshipTip,
                    GameScreen::WindowPriority::ChampionshipTipPop, App::IsLoginToChampionship);
}

void GarageRightPanel::ActiveBountyWarTip(bool show) {
  if (show && App::IsEnable(RightPanelPopups::kBountyWarGate, NextPopupLimit::BountyWar))
    QueuePanelPopup(RightPanelPopup::BountyWarTip, GameScreen::WindowPriority::BountyWarTipPop,
                    App::IsLoginToBountyWar);
}

void GarageRightPanel::ActiveIntegralTip(bool show) {
  if (show && App::IsEnable(RightPanelPopups::kIntegralWarGate, NextPopupLimit::Other))
    QueuePanelPopup(RightPanelPopup::IntegralWarTip, GameScreen::WindowPriority::IntegralWarTipPop,
                    App::IsLoginToIntegralWar);
}

void GarageRightPanel::ActiveSocialStoreTip() {
  // Has no gate of its own and depends only on the flag and on a declared window, so Show can call
  // it each time.
  QueuePanelPopup(RightPanelPopup::SocialStoreTip, GameScreen::WindowPriority::SocialStoreTipPopup,
                  App::IsLoginToSocialStoreTip);
}
