// The right panel's button for the lucky wheel.
#include "app/catalogue.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "events/gashapon/gashapon_manager.h"
#include "garage/right_panel/right_bar_button.h"
#include "metagame/records/events/gashapon.h"
#include "tutorial/tutorial_steps.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"

// Shows the wheel's state on the button: lucky round, free spin or countdown. `Refresh` derives
// everything from the manager's metadata, and `HasReward` then reads back which marks it has
// switched on.
class GashaponButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] {
      ui::Sounds().PlayPopUpOpen();
      App::GashaponManager().Show();
    });
  }
  void OnCreated() override {
    GashaponManager& wheel = App::GashaponManager();
    for (Event<>* changed :
         {&wheel.GashaponMetadataRefreshed, &wheel.GashaponMetadataFailedToRefresh})
      changed->Bind(this, &GashaponButton::Refresh);
    wheel.GashaponPlayed.Bind(this, &GashaponButton::Refresh);
    wheel.GashaponClaimChest.Bind(this, &GashaponButton::Refresh);
  }
  // No event announces that the wheel opens or closes, so this is checked in every frame.
  void Step() override {
    // Compares with what the last `Refresh` decided, so a change of the wheel's state is noticed
    // by the next frame.
    if (CanShow() != App::GashaponManager().IsEnable()) Refresh();
  }
  bool HasNews() override { return CanShow() && !HasSeenTutorial(); }
  // The mark also shows during the lucky round, which gives nothing away.
  bool HasReward() override {
    // An active tip text stands for a free spin. In the lucky round it is hidden, so only a chest
    // to claim counts there.
    return CanShow() && _gashaponAlert->ActiveSelf() &&
           (_gashaponTipText->ActiveSelf() || App::GashaponManager().HasCanClaimChest());
  }

  static bool HasSeenTutorial() { return App::GetTutorialsDate(TutorialType::Gashapon, 1); }

  void Refresh() override {
    GashaponManager& wheel = App::GashaponManager();
    const HandlerResponses::GashaponMetadata* data = wheel.Metadata();
    // Below the return, `data` is known to be non-null, because the button can show only with
    // metadata.
    SetCanShow(wheel.IsEnable() && data);
    if (!CanShow()) return;
    // During the lucky round, the page offers no free spin. It is available again afterwards.
    const bool lucky = data->isLuck, free = data->isFreeCost && !lucky;
    const HandlerResponses::GashaponConfig& config = data->gashaponConfig;
    // The two marks exclude each other: until the tutorial has been seen, the new mark takes the
    // place of the alert.
    _gashaponNew->SetActive(!HasSeenTutorial());
    _gashaponAlert->SetActive(HasSeenTutorial() && (lucky || free || wheel.HasCanClaimChest()));
    _gashaponTitleText->SetText(
        lucky ? LocalizationKey("luckyWheel.luckyButton").GetLocalized(wheel.LuckRewardMultiple())
              : LocalizationKey("luckyWheel.title").GetLocalized());
    // Without a theme or an entry sprite, the button keeps the image it has.
    if (const auto theme = App::CurrentGashaponUiData(config.themeId);
        theme && theme->MainInterfaceEntrySprite())
      _normalGashaponImage->SetSprite(theme->MainInterfaceEntrySprite());

    _gashaponTipText->SetActive(free);
    _gashaponTimeText->SetActive(!free);
    // A free spin has nothing to count down to.
    if (free) return;
    // The countdown runs to the end of the lucky round or to the next free spin. A start at 10:00
    // with 4 hours ends at 14:00. A missing start counts from the default `DateTime`.
    const DateTime start =
        (lucky ? data->gashapon.luckTurnTime : data->gashapon.freeNumTime).value_or(DateTime());
    const int hours = lucky ? config.luck.activeDurationHours : config.freeNumUnLockHours;
    // `lucky` is captured by value, because the callback runs after `Refresh` has returned. It
    // reports the end of the phase for which the countdown was started.
    _gashaponTimeText->CountTo(start + TimeSpan::FromHours(hours), {.ended = [lucky] {
                                 GashaponManager& wheel = App::GashaponManager();
                                 lucky ? wheel.UpdateLuckyOver() : wheel.UpdateFreeCost();
                               }});
  }

  Ref<Text> _gashaponTitleText, _gashaponTipText;
  Ref<ui::TimerChip> _gashaponTimeText;
  Ref<Image> _normalGashaponImage;
  Ref<SceneObject> _gashaponAlert, _gashaponNew;
  FIELDS_AND(RightBarButton, _gashaponTitleText, _gashaponTipText, _gashaponTimeText,
             _normalGashaponImage, _gashaponAlert, _gashaponNew)
};

REGISTER_COMPONENT(GashaponButton);
RIGHT_BAR_BUTTON(Gashapon, GashaponButton);
