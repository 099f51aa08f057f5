// The right panel's button for the points store.
#include "data/activity/activity.h"
#include "events/integral_shop/integral_shop_manager.h"
#include "events/passport/passport_manager.h"
#include "garage/right_panel/garage_right_panel.h"
#include "garage/right_panel/right_bar_button.h"
#include "metagame/records/events/integral_shop.h"
#include "ui/garage_audio.h"
#include "ui/kit/marks.h"

// Keeps the button in step with the shop manager: new metadata runs Refresh, which decides whether
// the button can show. The marks for news and rewards build on that decision, so a hidden button
// reports neither.
class IntegralShopButton final : public RightBarButton {
  void Wire(Wiring& w) override {
    w.OwnClick([] {
      ui::Sounds().PlayPopUpOpen();
      App::IntegralShopManager().ShowIntegralWindow();
    });
  }
  void OnCreated() override {
    App::IntegralShopManager().IntegralMetadataRefreshed.Bind(this, &IntegralShopButton::Refresh);
  }
  void OnPanelShown() override { Panel().ActiveIntegralTip(CanShow()); }
  bool HasNews() override { return CanShow() && App::IntegralShopManager().IsFirstOpen(); }
  bool HasReward() override { return CanShow() && App::IntegralShopManager().HasReward(); }

  // Visibility is settled first, and a button that can't show leaves its dot, timer and tip
  // untouched.
  void Refresh() override {
    const IntegralShopManager& store = App::IntegralShopManager();
    // The store also sells the pass of the points war.
    if (store.UnlockCondition() && Panel().ActiveInHierarchy())
      App::Get<PassportManager>().Refresh(User::Activity::MilitaryMeritCategory_2);
    SetCanShow(store.CanShow());
    if (!CanShow()) return;
    _IntegralShopRedPoint->SetActive(store.IsFirstOpen() || store.HasReward());
    // Metadata may be absent or have no end date; the timer is then hidden and no countdown
    // starts.
    const auto end = store.Metadata() ? store.Metadata()->EndDate() : std::nullopt;
    _IntegralShopEndTimeText->SetActive(end.has_value());
    // When the countdown runs out, the button hides itself without waiting for new metadata.
    if (end) _IntegralShopEndTimeText->CountTo(*end, {.ended = [this] { SetCanShow(false); }});
    Panel().ActiveIntegralTip(true);
  }

  Ref<ui::TimerChip> _IntegralShopEndTimeText;
  Ref<SceneObject> _IntegralShopRedPoint;
  FIELDS_AND(RightBarButton, _IntegralShopEndTimeText, _IntegralShopRedPoint)
};

REGISTER_COMPONENT(IntegralShopButton);
RIGHT_BAR_BUTTON(IntegralShop, IntegralShopButton);
