/*
 * Replaces the promotion's services with ones that work from fixed samples, write to the log and
 * open a fixed page. `CallChangedEvent` moves the mock on to its next sample and then tells the
 * listeners, who read it through `Get`.
 */
#include "commerce/other_games/cross/promotion_doubles.h"

#include "engine/device/device.h"
#include "engine/world/world.h"

namespace ZRV::Modules {

namespace {

CrossAdvertisementConfig Sample(const std::string& game) {
  const std::string page = "https://example.com/" + game;
  return {.IsEnabled = true,
          .GameName = game,
          .CampaignName = game + "-campaign",
          .PopupBaseImagePath = game + "/popup.png",
          .PopupButtonImagePath = game + "/button.png",
          .MiniButtonImagePath = game + "/mini.png",
          .GameAppStoreUrl = page,
          .GamePlayStoreUrl = page,
          .ImpressionTrackUrl = page + "/impression",
          .ClickTrackUrl = page + "/click"};
}

// Built at the first call and kept until the program ends, so the returned reference stays valid.
const std::vector<CrossAdvertisementConfig>& Samples() {
  static const std::vector samples{Sample("first-game"), Sample("second-game")};
  return samples;
}

}  // namespace

void FakeNativeSupport::OpenApp(const CrossAdvertisementConfig&) {
  Service<Device>().OpenUrl("https://example.com");
}

void DebugLogAnalytics::LogAdvertisementShow(bool showPopupBefore) {
  Log::Info("Log AdvertisementShow {}", showPopupBefore);
}
void DebugLogAnalytics::LogAdvertisementClick(bool showPopupBefore) {
  Log::Info("Log AdvertisementClick {}", showPopupBefore);
}
void DebugLogAnalytics::LogAdvertisementClosed() { Log::Info("Log AdvertisementClosed"); }

CrossAdvertisementConfig RemoteConfigMock::Get() const { return Samples()[_index]; }

void RemoteConfigMock::CallChangedEvent() {
  // With two samples the index runs 0, 1, 0. It moves before the event is raised, so a handler
  // that calls `Get` receives the new campaign.
  _index = (_index + 1) % Samples().size();
  _changed.Raise();
}

}  // namespace ZRV::Modules
