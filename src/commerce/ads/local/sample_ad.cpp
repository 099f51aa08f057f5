#include "commerce/ads/local/sample_ad.h"

#include "app/services.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/input/input.h"
#include "engine/storage/settings.h"
#include "platform/localization/localization_key.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SampleAd);

namespace {

struct Campaign {
  const char *picture, *brand, *pitch;
};
constexpr Campaign kCampaigns[] = {
    {"sprites/tanks/monolith", "ads.motors", "ads.motors.pitch"},
    {"sprites/tanks/quickstep", "ads.parcels", "ads.parcels.pitch"},
    {"sprites/tanks/crownbreaker", "ads.dentist", "ads.dentist.pitch"},
};

// Returns the made-up ads one after another. The position is stored, so it survives a restart.
const Campaign& NextCampaign() {
  constexpr std::string_view kKey = "SampleAd.Shown";
  Settings& settings = Service<Settings>();
  const int shown = settings.GetInt(kKey);
  settings.SetInt(kKey, (shown + 1) % static_cast<int>(std::size(kCampaigns)));
  return kCampaigns[static_cast<size_t>(shown) % std::size(kCampaigns)];
}

}  // namespace

void SampleAd::Wire(Wiring& w) {
  w.Click(_closeButton, &SampleAd::Close);
  w.Click(_collectButton, &SampleAd::Close);
}

void SampleAd::Setup(bool rewarded) {
  const Campaign& campaign = NextCampaign();
  _picture->SetSprite(campaign.picture);
  _brand->SetText(LocalizationKey(campaign.brand).GetLocalized());
  _pitch->SetText(LocalizationKey(campaign.pitch).GetLocalized());
  _rewarded = rewarded;
  _end = Time::Now() + (rewarded ? kSeconds : 0);
  if (auto* screens = App::ScreenManager()) _guard = screens->ForbidDismiss(*this);
  ShowTimeLeft();
}

void SampleAd::ShowTimeLeft() {
  const double left = std::max(_end - Time::Now(), 0.0);
  _meter->ShowShare(1 - static_cast<float>(left) / kSeconds, "");
  const int seconds = CeilToInt(left);
  if (std::exchange(_shownSeconds, seconds) == seconds) return;
  _countdown->SetText(LocalizationKey("ads.rewardIn").GetLocalized(seconds));
  const bool earned = _rewarded && seconds == 0;
  _countdown->SetActive(seconds > 0);
  _meter->SetActive(seconds > 0);
  _collectButton->SetActive(earned);
  _closeButton->SetActive(!earned);
}

void SampleAd::OnFrame() {
  if (_rewarded) ShowTimeLeft();
  if (Service<Input>().Up(Key::Escape)) Close();
}

// The panel stays for a moment, so that the second of two quick taps does not hit a button behind
// it.
void SampleAd::Close() {
  if (std::exchange(_closed, true)) return;
  Invoke("Close", 0.3f, [this, earned = _rewarded && Time::Now() >= _end] {
    Closed.Raise(earned);
    Object().Destroy();  // The guard holds to the end of the frame, so the back key does no more.
  });
}
