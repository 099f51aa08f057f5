#include "garage/home/right_side_home_window.h"

#include "app/clock.h"
#include "app/menus/follow_profile.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/ads/ads_manager.h"
#include "data/customs/tank_customs_data.h"
#include "data/rewards/ads_placement_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/customs/decorate_window.h"
#include "profile/local_profile.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RightSideHomeWindow);

namespace {

void OpenDecorations(CustomsKind kind) {
  ui::Sounds().PlayBottomBarButtons();
  App::ScreenManager()->ShowScreen(Screens::DecorateScreen);
  ui::Get<DecorateWindow>()->SelectTab(kind);
}

Def<Ads::PlacementData> HomeAdPlacement() { return AdsManager::PlacementNamed("HomeGold"); }

}  // namespace

void RightSideHomeWindow::Wire(Wiring& w) {
  w.Click(_patternExpiration, [] { OpenDecorations(CustomsKind::Parrern); });
  w.Click(_decalExpiration, [] { OpenDecorations(CustomsKind::Decals); });
  w.Click(_watchAdsOnlyButton, &RightSideHomeWindow::WatchAds);
}

void RightSideHomeWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  App::AdsManager().AvailabilityChanged.Bind(this, &RightSideHomeWindow::UpdateWatchAds);
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    for (Event<>* changed :
         {&profile.PatternChanged, &profile.DecalChanged, &profile.EquippedTankChanged})
      changed->Bind(this, &RightSideHomeWindow::UpdateCustomsInfo);
    UpdateCustomsInfo();
  });
}

void RightSideHomeWindow::OnEnabled() {
  Window::OnEnabled();
  UpdateWatchAds();
}

void RightSideHomeWindow::UpdateWatchAds() {
  if (!App::IsValid()) return;
  const auto placement = HomeAdPlacement().As<AdsPlacementData>();
  _watchAdsOnlyButton->SetActive(App::AdsManager().CanShowVideo(placement));
  if (placement)
    _videoReward->SetText(fmt::format("+{}", placement->CurrencyReward().HardCurrency()));
}

void RightSideHomeWindow::WatchAds() {
  ui::Sounds().PlayPopUpOpen();
  App::AdsManager().ShowVideo(HomeAdPlacement());
}

void RightSideHomeWindow::UpdateCustomsInfo() {
  const auto show = [this](const TankCustomsItem* worn, Button& chip, Image& picture,
                           ui::TimerChip& time) {
    const bool lasts = worn && worn->ExpireTime() > App::ServerTime();
    chip.SetActive(lasts);
    if (!lasts) return;
    picture.SetSprite(worn->Thumb());
    time.CountTo(worn->ExpireTime(), {.ended = [this] { UpdateCustomsInfo(); }});
  };
  const User::LocalProfile& player = App::UserProfile();
  show(player.EquippedPattern().get(), *_patternExpiration, *_pattern, *_patternExpirationText);
  show(player.EquippedDecal().get(), *_decalExpiration, *_decal, *_decalExpirationText);
}
