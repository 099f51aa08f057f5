// The marks and animations of a cell that stands for a day of a calendar or a step of a track.
#include "engine/animation/animator.h"
#include "engine/canvas/controls/slider.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/mask.h"
#include "engine/canvas/tweens.h"
#include "events/missions/victory_gift.h"
#include "garage/rewards/cells/common_reward_item.h"
#include "garage/rewards/cells/optional_parts.h"
#include "garage/rewards/daily/daily_login_window.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "ui/screens/keys.h"

namespace {

// SetUpCanCollectFx stops and starts its delayed effect under this one name, so that a later call
// can cancel a wait begun by an earlier one.
constexpr std::string_view kCollectFxRoutine = "CanCollectFx";

}  // namespace

// isShow is the received state: it turns on the receive marks and turns off the masks and the
// background effect. isSelect drives the marks of the chosen day. SetUpFillCheckState sets the
// masks and _receiveMask too, so of the two the later call wins.
void CommonRewardItem::SetUpDaysAndReceiveText(Color dayColor, bool isShow, bool isSelect,
                                               bool isTipsAnim) {
  if (_dayText) _dayText->SetColor(dayColor);
  Rewards::ShowIfPresent(_receive, isShow);
  Rewards::ShowIfPresent(_receiveMask, isShow);
  ShowMasks(!isShow);
  Rewards::ShowIfPresent(_bgEffs, !isShow);
  for (const auto& mark : {_select, _goldBorder, _VictoryGiftAlert})
    Rewards::ShowIfPresent(mark, isSelect);
  // The alert changes only while the calendar is open; otherwise it stays as it was.
  if (const auto calendar = ui::Find<DailyLoginWindow>(); calendar && calendar->Active())
    Rewards::ShowIfPresent(_alert, isSelect && !calendar->IsReceive());
  if (isTipsAnim && !VictoryGift::IsWindowOpen() && ActiveInHierarchy()) Start(TipsAnim());
  if (_isDailyLogin) SetUpCanCollectFx(isSelect);
}

void CommonRewardItem::SetDayText(std::string text) {
  Rewards::WriteIfPresent(_dayText, std::move(text));
}

void CommonRewardItem::ShowMasks(bool show) {
  if (!_bgTopMask || !_bgRewardMask) return;
  _bgTopMask->SetActive(show);
  _bgRewardMask->SetActive(show);
}

void CommonRewardItem::SetUpCanCollectFx(bool canShow) {
  // Without this, a wait left from an earlier call could show the effect after canShow has turned
  // false.
  Stop(kCollectFxRoutine);
  // If the effect is wanted while the popup is on screen, it is left as it is and comes on 0.4
  // seconds after the popup closes. Otherwise it follows canShow at once.
  if (_CanCollectFx && canShow && ObtainItemPopupView::IsOnScreen() && ActiveInHierarchy())
    Start(kCollectFxRoutine, WaiClose(_CanCollectFx));
  else
    Rewards::ShowIfPresent(_CanCollectFx, canShow);
  for (const auto& mark : {_CanCollectAlert, _canCollectRewardBg, _canCollectDayText})
    Rewards::ShowIfPresent(mark, canShow);
  if (_canCollectDayText) Object().SetLocalScale(canShow ? Vector3(1.05f, 1.05f, 1) : Vector3(1));
  if (_titleText) _titleText->SetColor(canShow ? Color::White() : Color{0.62f, 0.62f, 0.62f, 1});
}

void CommonRewardItem::SetUpFillCheckState(bool canShow) {
  Rewards::ShowIfPresent(_FillCheckText, canShow);
  ShowMasks(!canShow);
  // With no victory gift window the mask follows canShow. With the window open it does the
  // opposite, so canShow true then hides it.
  Rewards::ShowIfPresent(_receiveMask, canShow != VictoryGift::IsWindowOpen());
}

void CommonRewardItem::SetVip1Day(bool show) {
  constexpr int kDays = 4;
  Rewards::WriteIfPresent(_titleText, LocalizationKey("prize.vipDays").GetLocalized(kDays));
  // This hides _VipIcon along with the other badges, so it must come before the line that shows
  // it.
  ResetDailyLogion();
  Rewards::ShowIfPresent(_VipIcon, show);
  Rewards::ShowIfPresent(_amountText, false);
}

// Leaves out the badges that the layout lacks, so callers may dereference each pointer.
std::vector<SceneObject*> CommonRewardItem::Badges() const {
  std::vector<SceneObject*> badges;
  for (const auto& badge :
       {_VipIcon, _GlodIcon, _SoftIcon, _PatternsIcon, _AmmoIcon, _FuleIcon, _ScoreIcon, _DecalIcon,
        _ChestIcon, _TechTreePointsIcon, couponIcon, _energyIcon, _tankIcon, _powerUpCards}) {
    if (badge) badges.push_back(badge.Get());
  }
  return badges;
}

void CommonRewardItem::ResetDailyLogion() {
  for (SceneObject* badge : Badges()) badge->SetActive(false);
}

void CommonRewardItem::Decolorization(bool faded) {
  for (SceneObject* badge : Badges()) ImageDecolorization(*badge, faded);
  if (_fuelIcon) ImageDecolorization(*_fuelIcon, faded);
  if (_icon) _icon->SetAlpha(faded ? 0.5f : 1);
}

void CommonRewardItem::ImageDecolorization(SceneObject& badge, bool faded) {
  // Hidden badges are faded too, and so look right when they are shown later.
  for (Image* image : badge.GetComponentsInChildren<Image>(Search::IncludeInactive)) {
    if (!image->GetComponent<Mask>()) image->SetColor({1, 1, 1, faded ? 0.5f : 1});
  }
}

void CommonRewardItem::SetupProgresSlider(bool isAnim, float progres) {
  if (!_slider || VictoryGift::IsWindowOpen()) return;
  _slider->SetActive(progres >= 0);
  _slider->SetValue(progres);
  if (isAnim && ActiveInHierarchy()) Start(SliderAnim(0, 1, 1));
}

void CommonRewardItem::GetVictoryGift(bool isShow, bool isWinsAnimShow) {
  Rewards::ShowIfPresent(_trueObj, isShow);
  Rewards::ShowIfPresent(_circularEff, isWinsAnimShow);
}

void CommonRewardItem::WaitingCloseSelect(SceneObject& object) { Start(WaiClose(&object)); }

void CommonRewardItem::ShowChapterAlphaIconAnim() {
  if (!_icon) return;
  _icon->SetAlpha(0.5f);
  TweenAlpha(*_icon, 1, 0.5f, {.ease = Ease::InOutQuad});
}

Routine CommonRewardItem::WaiClose(Ref<SceneObject> object) {
  co_await WaitWhile(ObtainItemPopupView::IsOnScreen);
  co_await Seconds{0.4};
  Rewards::ShowIfPresent(object, true);
}

Routine CommonRewardItem::TipsAnim() {
  co_await Seconds{0.8};
  // The animator is destroyed at the end, so the animation plays once per cell and a later run
  // ends at the check below.
  const Ref<Animator> animator = GetComponent<Animator>();
  if (!animator) co_return;
  animator->SetEnabled(true);
  animator->SetTrigger("Open");
  co_await Seconds{1};
  if (animator) animator->Destroy();
}

Routine CommonRewardItem::SliderAnim(float start, float end, float time) {
  co_await Seconds{0.3};
  for (float elapsed = 0; elapsed < time;) {
    co_await PhysicsStep{};
    // Each step counts double: with steps of 0.02, a time of 1 is reached after about 25 steps.
    // The std::min below keeps the overshoot of the last step from passing end.
    elapsed += 2 * Time::DeltaTime();
    _slider->SetValue(std::lerp(start, end, std::min(elapsed / time, 1.f)));
  }
}
