/*
 * Picks the current news from the remote configuration, downloads their pictures and decides
 * whether the notice board must open by itself. A changed configuration or a followed profile runs
 * `UpdateMessage`, which starts the missing downloads and queues the board if there is urgent
 * news. `ShowUrgentNews` then shows the news and stores the newest date, which is what stops the
 * same news from being forced again.
 */
#include "social/mail/announcement_controller.h"

#include "app/clock.h"
#include "app/links.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "core/analytics/events/connection.h"
#include "engine/base/strings.h"
#include "engine/net/web_request.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_manager.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "social/mail/notice_board.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(AnnouncementController);

namespace {

constexpr std::string_view kLastShown = "LastAnnouncementTicks";

std::string InLanguage(const OrderedMap<std::string, std::string>& texts) {
  // The order is the priority: the current language first, then "default". With neither, the text
  // is empty.
  for (const std::string& language :
       {LocalizationManager::CurrentLanguage(), std::string("default")})
    if (const auto found = texts.find(language); found != texts.end()) return found->second;
  return "";
}

}  // namespace

bool Announcement::CanShow() const {
  const DateTime now = App::ServerTime();
  // The period counts only if both dates are set; one date alone sets no limit. At the exact
  // moment of either date the news is not shown.
  return !StartDate || !EndDate || (*StartDate < now && now < *EndDate);
}

std::string Announcement::GetTitle() const { return InLanguage(Title); }
std::string Announcement::GetContent() const { return InLanguage(Content); }

AnnouncementController::Config AnnouncementController::GetConfig() {
  return ZRV::Modules::RemoteConfig::Get<Config>("AnnouncementController");
}

std::vector<Announcement> AnnouncementController::GetAnnouncements() const {
  Config config = GetConfig();
  if (!config.Enabled) return {};
  std::erase_if(config.Announcements, [](const Announcement& news) { return !news.CanShow(); });
  // A member of a local variable is not moved by itself on return, so without the explicit move
  // the list would be copied.
  return std::move(config.Announcements);
}

void AnnouncementController::OnCreated() {
  ZRV::Modules::RemoteConfig::Changed().Bind(this, &AnnouncementController::UpdateMessage);
  // At the first visit, only the connect tells that the player has fought.
  App::FollowProfile(this, [this](User::LocalProfile&) {
    // Forgetting the failed addresses in both lists lets `UpdateMessage` request them again.
    // Pictures still under way stay in `_requested` and are not fetched twice.
    for (const std::string& address : std::exchange(_failed, {})) std::erase(_requested, address);
    UpdateMessage();
  });
}

void AnnouncementController::UpdateMessage() {
  for (const Announcement& news : GetAnnouncements()) {
    if (!news.ImageUrl.empty() && !TextureDict.contains(news.ImageUrl) &&
        std::ranges::count(_requested, news.ImageUrl) == 0) {
      // Noted before the download starts, so a second update, or another piece of news with the
      // same picture, does not request it again.
      _requested.push_back(news.ImageUrl);
      Start(GetTexture(news.ImageUrl));
    }
  }
  if (UrgentNews() && App::ScreenManager()) App::QueueNoticeBoard(GameScreen::WindowPriority::Low);
}

std::optional<DateTime> AnnouncementController::UrgentNews() const {
  std::optional<DateTime> newest;
  // The first forced date stands in for the empty optional, and later ones replace it only if they
  // are newer.
  for (const Announcement& news : GetAnnouncements())
    if (news.ForceDisplay) newest = std::max(newest.value_or(news.DisplayDate), news.DisplayDate);
  const std::string shown = Service<Settings>().GetString(kLastShown, "0");
  // A missing or unreadable setting counts as 0, as if nothing had been shown. With 500 stored,
  // news of 500 is seen and news of 501 is not.
  const bool isUnseen = newest && newest->Ticks() > ParseNumber<int64_t>(shown).value_or(0);
  return isUnseen && App::UserProfile().Stats().Battles >= 1 ? newest : std::nullopt;
}

void AnnouncementController::ShowUrgentNews() {
  const auto newest = UrgentNews();
  if (!newest) return;
  App::ShowNews();
  // Storing the newest date also settles all older forced news.
  Service<Settings>().SetString(kLastShown, std::to_string(newest->Ticks()));
  Service<Settings>().Save();
  Analytics::WhatsNewForcedDisplay();
}

// The address is taken by value because the coroutine outlives the caller's loop; a reference
// would dangle after the first `co_await`.
Routine AnnouncementController::GetTexture(std::string address) {
  const auto request =
      co_await WebRequest::Fetch({.url = App::FullAddress(address), .maxBytes = 8 << 20});
  const std::string file(FileNameOfUrl(address));
  const auto picture = request->Succeeded() ? Sprite::Decode(request->Response().body, file)
                                            : Failure("{}", request->ErrorText());
  if (!picture) {
    Log::Warning("Cannot show the picture {} of the news: {}", file, picture.error());
    // A failure is not retried at once; the address waits here until a profile is followed again.
    _failed.push_back(address);
    co_return;
  }
  TextureDict[address] = *picture;
  // Raised after the picture is stored, so listeners already find it in `TextureDict`.
  OnDownloadedTexture.Raise(address, TextureDict[address]);
}
