/*
 * Draws the VIP club: the player's points and membership, the benefits of one level, and the daily
 * box. Setup redraws all of it from the profile and returns the table to the player's own level,
 * while narrower profile events refresh only the progress or the membership. The arrows go through
 * Browse to ShowLevel, which stores the level in _shownLevel and then fills the table and the box
 * for it. _shownLevel is null until a level has been shown, and the per-frame check waits for
 * that.
 */
#include "commerce/vip/vip_level_info_window.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/menus/claim.h"
#include "app/menus/follow_profile.h"
#include "app/menus/gate.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/coupons/coupons_list_window.h"
#include "commerce/subscription/subscription_offer_pop_up.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/packs/coupon_data.h"
#include "data/packs/item_factories.h"
#include "data/packs/pack_item_data.h"
#include "data/progress/vip_level_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/world/component_class.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "tutorial/tutorial_type.h"
#include "ui/garage_audio.h"
#include "ui/popups/popup.h"
#include "ui/screen_manager.h"
#include "ui/theme.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(VipLevelInfoWindow);

void VipLevelInfoWindow::Wire(Wiring& w) {
  w.Click(_previous, [this] { Browse(App::VipLevels().GetPrev(_shownLevel)); });
  w.Click(_next, [this] { Browse(App::VipLevels().GetNext(_shownLevel)); });
  w.Click(_claimButton, &VipLevelInfoWindow::ClaimBox);
  w.Click(_loginPointsButton, [] { AutomaticReceive(); });
  w.Click(_couponsButton, &VipLevelInfoWindow::ShowActiveCouponsWindows);
  w.Click(_goToStoreButton, [] {
    ui::Sounds().PlayOpenStore();
    App::ScreenManager()->ShowScreen(Screens::PremiumScreen);
  });
  w.Control("BoxInfo", [] { VipShortcuts::SeeVipChestReward(); });
  w.Control("Help", &VipLevelInfoWindow::ShowInfoPopup);
}

void VipLevelInfoWindow::OnCreated() {
  Window::OnCreated();
  if (!App::IsValid()) return;
  // The gate is closed when the window is created, not each time it is shown.
  App::Gate(VipWindowdailyShow).CloseForToday();
  App::FollowProfile(this, [this](User::LocalProfile& profile) {
    // Points and membership flags that change while the player browses must not move the table, so
    // these handlers redraw only their own part where they can. Setup would jump back to the
    // player's own level.
    profile.VipPointsChanged.Bind(this, [this](int, int) { ShowProgress(); });
    profile.VipStatusChanged.Bind(this, [this](bool) { Setup(); });
    profile.VipFreeTrialChanged.Bind(this, [this](bool) { ShowMembership(); });
    for (Event<>* changed : {&profile.VipLevelChanged, &profile.VipEndingDateChanged})
      changed->Bind(this, &VipLevelInfoWindow::Setup);
    for (Event<>* changed : {&profile.DiscountCouponChanged, &profile.HcRewardCouponChanged})
      changed->Bind(this, &VipLevelInfoWindow::ShowMembership);
    // The events report only later changes, so the present state is drawn here once.
    Setup();
  });
}

void VipLevelInfoWindow::Show() {
  Window::Show();
  if (auto* screens = App::ScreenManager(); screens && Screens::VipLevelInfoScreen.IsBuilt())
    screens->DequeueScreen(Screens::VipLevelInfoScreen);
  if (App::UserProfile().HasVip()) Entered();
  Setup();
  ShowDiscountWindow();
}

// The day may end while the window is open.
void VipLevelInfoWindow::OnFrame() {
  if (!_shownLevel) return;
  _discountDot->Show(HasDiscount());
  // The countdown is active only after a claimed box has been drawn. When the new day begins,
  // Setup leads to ShowBox, which hides the countdown again, so the redraw happens once and not on
  // every frame.
  if (_nextBox->ActiveSelf() && OnReceive()) Setup();
}

void VipLevelInfoWindow::Setup() {
  // ShowProgress reads the title through the level without a check, so a profile without a level
  // must stop here.
  if (!App::UserProfile().VipLevel()) return;
  ShowProgress();
  ShowMembership();
  ShowLevel(App::UserProfile().VipLevel());
  DailyboxOpen();
}

void VipLevelInfoWindow::ShowProgress() {
  const User::LocalProfile& profile = App::UserProfile();
  const Def<VipLevelData> next = App::VipLevels().GetNext(profile.VipLevel());
  // Negative points count as zero, both on the track and in the hint.
  const int points = std::max(profile.VipPoints(), 0);
  _levelText->SetText(profile.VipLevel()->Title());
  // Points are compared with the total that the next level needs. With 300 points and a next level
  // at 500, the track shows 300 of 500 and the hint says 200. On the last level there is no next
  // one, so the track is full and the hint is empty.
  if (next)
    _progress->Show(points, next->VipPointsNeeded());
  else
    _progress->ShowShare(1, LocalizationKey("vip.maxed").GetLocalized());
  _pointsHint->SetText(
      next ? LocalizationKey("vip.toNext")
                 .GetLocalized(Format("{0:N0}", next->VipPointsNeeded() - points), next->VipLevel())
           : "");
}

void VipLevelInfoWindow::ShowMembership() {
  const User::LocalProfile& profile = App::UserProfile();
  const bool isMember = profile.HasVip();
  _membership->SetText(LocalizationKey(isMember ? "vip.active" : "vip.inactive").GetLocalized());
  _membership->SetColor(*ui::Theme::ColorNamed(isMember ? "lime" : "text"));
  // The timer is hidden first and started only for a member, so no old countdown remains after the
  // membership has ended. When the countdown ends, Setup redraws the window without waiting for a
  // profile event.
  _vipTimeLeft->SetActive(false);
  if (isMember) _vipTimeLeft->CountTo(profile.VipEndingDate(), {.ended = [this] { Setup(); }});
  _goToStoreButton->SetActive(!isMember);
  _freeTrialBadge->SetActive(profile.HasVipFreeTrial());
  _goToVipText->SetText(
      LocalizationKey(profile.HasVipFreeTrial() ? "vip.tryFree" : "vip.become").GetLocalized());
  _tutorialDot->Show(App::GetTutorialsDate(TutorialType::VIPTutorial, 3));
  _lessThanADay->SetActive(CouponOnItsLastDay() != nullptr);
}

void VipLevelInfoWindow::ShowCurrentVipLevel(Def<VipLevelData> leftData, Def<VipLevelData>) {
  ShowLevel(leftData);
}

void VipLevelInfoWindow::Browse(const Def<VipLevelData>& level) {
  ui::Sounds().PlaySideBarButtons();
  ShowLevel(level);
}

void VipLevelInfoWindow::ShowLevel(const Def<VipLevelData>& level) {
  using CouponReward = VipLevelData::CouponReward;
  // Beyond the first or last level Browse passes null, and the level on show then stays as it is.
  if (!level) return;
  _shownLevel = level;
  _tableTitle->SetText(LocalizationKey("vip.benefitsOf").GetLocalized(level->VipLevel()));
  _ownLevelMark->SetActive(level == App::UserProfile().VipLevel());
  const bool hasPrevious = static_cast<bool>(App::VipLevels().GetPrev(level));
  const bool hasNext = static_cast<bool>(App::VipLevels().GetNext(level));
  _previous->SetInteractable(hasPrevious);
  _previousEffect->SetActive(hasPrevious);
  _next->SetInteractable(hasNext);
  _nextEffect->SetActive(hasNext);
  _benefits->Show(level);

  const UserLocalProfileData& rules = App::UserProfileData();
  _loginNoVip->SetText(fmt::format("+{}", rules.LoginBonusNoVip()));
  // The VIP bonus comes on top of the ordinary one. With 10 for everyone and 20 for VIP, the two
  // cells read +10 and +30.
  _loginVip->SetText(fmt::format("+{}", rules.LoginBonusVip() + rules.LoginBonusNoVip()));

  const VipLevelData::CouponBenefit coupon = level->GetCouponBenefit();
  const bool isDiscount = coupon.type == CouponReward::IapDiscount;
  _couponRow->SetActive(coupon.type != CouponReward::None);
  _couponIcon->SetSprite(ui::Theme::Icon(isDiscount ? "sale" : "gem"));
  _couponValue->SetText(CouponTextOf(*level));
  // This must follow the filling of the benefits and the switching of the coupon row, because the
  // shading depends on which rows are active.
  ShadeRows();
  ShowBox();
}

void VipLevelInfoWindow::ShadeRows() {
  std::vector<SceneObject*> rows;
  for (int i = 0; i < _benefits->Object().ChildCount(); ++i)
    rows.push_back(&_benefits->Object().Child(i));
  // The fixed rows continue the alternation where the benefit rows stop, so their order here must
  // match their order on the screen.
  for (const auto& row : {_couponRow, _guestRow, _memberRow}) rows.push_back(row.Get());
  bool isShaded = false;
  for (const SceneObject* row : rows) {
    // A hidden row does not flip the shading. If the second of four rows is hidden, the first is
    // plain, the third shaded and the fourth plain. Each active row needs an Image, which is used
    // without a check.
    if (!row->ActiveSelf()) continue;
    row->GetComponent<Image>()->SetEnabled(isShaded);
    isShaded = !isShaded;
  }
}

void VipLevelInfoWindow::ShowBox() {
  const User::LocalProfile& profile = App::UserProfile();
  const Def<ChestData> chest = DailyChestOf(*_shownLevel);
  _boxPanel->SetActive(static_cast<bool>(chest));
  // A level without a daily chest hides the panel, and the rest of the box is left untouched.
  if (!chest) return;
  const bool isOwn = _shownLevel == profile.VipLevel();
  // Only a member's own level can count as claimed. Other levels show a closed box even when
  // today's box has been taken.
  const bool isClaimed = isOwn && profile.HasVip() && !OnReceive();
  // The open picture is found by adding "_open" to the path of the chest's thumbnail, so a chest
  // needs both sprites.
  _boxPicture->SetSprite(isClaimed ? Asset<Sprite>(chest->Thumbnail().Path() + "_open")
                                   : chest->Thumbnail());
  _boxEffect->SetActive(!isClaimed);
  _boxContents->Show(*_shownLevel, false);

  const bool canClaim = profile.HasVip() && isOwn && !isClaimed;
  // The first reason that applies wins: no membership, then another level, then already claimed. A
  // player without VIP who looks at another level is therefore told about membership, not about
  // the level.
  _claimText->SetText(!profile.HasVip() ? LocalizationKey("vip.membersOnly").GetLocalized()
                      : !isOwn
                          ? LocalizationKey("vip.atLevel").GetLocalized(_shownLevel->VipLevel())
                      : isClaimed ? LocalizationKey("vip.claimed").GetLocalized()
                                  : LocalizationKey("vip.claim").GetLocalized());
  _claimButton->GetComponent<Image>()->SetSprite(canClaim ? "ui/buttons/primary"
                                                          : "ui/buttons/secondary");
  // This is wider than canClaim: without VIP the button can be tapped on every level, and a member
  // can tap it on the own level even after claiming. A claim under way blocks it in all cases.
  _claimButton->SetInteractable((isOwn || !profile.HasVip()) && !App::IsClaiming("VIP box"));
  // OnFrame takes an active countdown as the sign of a claimed box, so it is cleared before the
  // state is decided anew.
  _nextBox->SetActive(false);

  if (isClaimed) _nextBox->CountTo(EndOfLocalDay(App::ServerTime()));
}

void VipLevelInfoWindow::ShowInfoPopup() {
  const UserLocalProfileData& rules = App::UserProfileData();
  ui::Sounds().PlayPopUpOpen();
  PopUp::Build()
      .WithOk(LocalizationKey("vip.howTo.title"),
              LocalizationKey("vip.howTo")
                  .GetLocalized(rules.LoginBonusNoVip(),
                                rules.LoginBonusVip() + rules.LoginBonusNoVip()))
      .Show();
}
