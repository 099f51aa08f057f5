// The right panel's button for the pass whose points come from daily missions.
#include "app/services.h"
#include "data/activity/activity.h"
#include "events/passport/passport_manager.h"
#include "events/passport/passport_util.h"
#include "events/passport/passport_window.h"
#include "garage/right_panel/right_bar_button.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"
#include "ui/screen_manager.h"

// Refresh recomputes the whole button, and runs again whenever the manager reports a change in
// this category; changes in other passes are ignored.
class PassportButton final : public RightBarButton {
  static constexpr int kCategory = User::Activity::MilitaryMeritCategory_1;

  void Wire(Wiring& w) override {
    w.OwnClick([] {
      ui::Sounds().PlayPopUpOpen();
      App::ScreenManager()->ShowScreen(Screens::MilitaryMerit);
    });
  }
  void OnCreated() override {
    App::Get<PassportManager>().Changed.Bind(this, [this](int category) {
      if (category == kCategory) Refresh();
    });
  }
  bool HasNews() override { return CanShow() && PassportWindow::IsNew(); }
  // CanShow comes first, so a button that Refresh has hidden never looks up its pass here.
  bool HasReward() override {
    return CanShow() && PassportUtil::Notification(PassportManager::RunningPass(kCategory));
  }

  void Refresh() override {
    const auto* pass = PassportManager::RunningPass(kCategory);
    // This has to come before the alert is set, because HasNews and HasReward both read CanShow.
    // It also covers a missing pass, which makes CanShow false and ends the method before the pass
    // is used.
    SetCanShow(PassportManager::IsUnlocked() && pass);
    if (!CanShow()) return;
    // When the countdown runs out the button hides itself, without waiting for a change event.
    _passportTimerText->CountTo(pass->endDate, {.ended = [this] { SetCanShow(false); }});
    _passportAlert->SetActive(HasNews() || HasReward());
    _passportNormalIcon->SetActive(!pass->hasExtraRewards);
    _passportExtraIcon->SetActive(pass->hasExtraRewards);
  }

  Ref<ui::TimerChip> _passportTimerText;
  Ref<SceneObject> _passportAlert, _passportNormalIcon, _passportExtraIcon;
  FIELDS_AND(RightBarButton, _passportTimerText, _passportAlert, _passportNormalIcon,
             _passportExtraIcon)
};

REGISTER_COMPONENT(PassportButton);
RIGHT_BAR_BUTTON(Passport, PassportButton);
