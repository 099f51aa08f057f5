/*
 * Offers the store's announcement to the right panel and leads the player on to the store. Tip
 * supplies the popup only while CanShow holds: the level is high enough, the store has begun and
 * not ended, and the stored flag is not set. Show sets that flag, so the popup counts as seen as
 * soon as it opens, whichever button is pressed.
 */
#include "social/clans/store/social_store_tip_popup.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/services.h"
#include "app/session.h"
#include "data/clans/clan_data.h"
#include "data/clans/player_clan_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/text/text.h"
#include "engine/storage/settings.h"
#include "engine/world/component_class.h"
#include "garage/right_panel/right_panel_popups.h"
#include "platform/environment/app_environment.h"
#include "platform/localization/time_localization.h"
#include "profile/local_profile.h"
#include "social/clans/clan_store_manager.h"
#include "social/clans/social_window.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialStoreTipPopup);

namespace {

// The days stand in for the store's length when the player has no clan to take the real end from.
constexpr int kLeastLevel = 5, kDaysWithoutClan = 15;

// It holds the login secret, so it is never shown or logged.
std::string SaveKey() {
  // With the GUID in the key, the flag of one player does not hide the announcement from another
  // who uses the same settings.
  return fmt::format("{}_{}", SocialStoreTipPopup::SocialCardWarTipSaveKey,
                     App::Env().PublicGUID());
}

// Older versions have stored a date, which tells the same as "1".
bool WasShown() {
  const std::string stored = Service<Settings>().GetString(SaveKey());
  // An empty value and "-1" both mean not shown yet; whatever else is stored means shown.
  return !stored.empty() && stored != "-1";
}

// A store that has not been loaded yet has no end.
DateTime EndOfStore(DateTime start) {
  // Without a clan, a store that began on 1 March ends on 16 March here.
  if (!App::UserProfile().HasClan()) return start.AddDays(kDaysWithoutClan);
  const auto* store = App::ClanStoreManager().ClanStore();
  return store ? store->expire : DateTime();
}

AnyRef Tip() {
  return SocialStoreTipPopup::CanShow() ? AnyRef(ui::Get<SocialStoreTipPopup>()) : AnyRef();
}

RIGHT_PANEL_POPUP(SocialStoreTip, Tip);

}  // namespace

bool SocialStoreTipPopup::CanShow() {
  const std::optional<DateTime> start = App::Clan().Store().StartDate();
  // The check of start must come before it is dereferenced, since the store may have no start date
  // yet.
  return App::UserProfile().Level() >= kLeastLevel && start && *start <= App::ServerTime() &&
         EndOfStore(*start) > App::ServerTime() && !WasShown();
}

void SocialStoreTipPopup::Wire(Wiring& w) {
  w.Click(_gotoButton, &SocialStoreTipPopup::GotoSee);
  w.Click(_findClanButton, &SocialStoreTipPopup::GotoSee);
}

void SocialStoreTipPopup::Show() {
  Window::Show();
  // The store is for members only.
  _gotoButton->SetActive(App::UserProfile().HasClan());
  _findClanButton->SetActive(!App::UserProfile().HasClan());
  // A reconnect brings the clan without its store.
  App::ClanStoreManager().StoreRefreshed.Bind(this, &SocialStoreTipPopup::ShowPeriod);
  App::ClanStoreManager().RefreshStore();
  // Draws the period from what is known now. ShowPeriod runs again when StoreRefreshed brings the
  // real end, and until then the text may be empty.
  ShowPeriod();
  // Saved at once, so that the flag is not lost if the game closes while the popup is open.
  Service<Settings>().SetString(SaveKey(), "1");
  Service<Settings>().Save();
}

void SocialStoreTipPopup::ShowPeriod() {
  const DateTime start = App::Clan().Store().StartDate().value_or(App::ServerTime());
  const DateTime end = EndOfStore(start);
  _periodText->SetText(end.IsSet() ? Utils::DayText(start) + "~" + Utils::DayText(end) : "");
}

void SocialStoreTipPopup::GotoSee() {
  Back();
  App::ScreenManager()->ShowScreen(Screens::Social);
  const auto page = ui::Get<SocialWindow>();
  // A player without a clan cannot use the store and lands on the front page instead.
  App::UserProfile().HasClan() ? page->ShowStore() : page->ShowFrontPage();
}
