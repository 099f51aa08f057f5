/*
 * Shows a promotion in two places: a small button in the right panel and the popup that it opens.
 * The button follows the controller's events and asks it again whether to appear; a tap makes the
 * controller fill and show the popup. The popup knows nothing of campaigns and only runs the
 * callback that belongs to the player's choice.
 */
#include "commerce/other_games/cross/cross_advertisement_popup_view.h"

#include "app/services.h"
#include "commerce/other_games/cross/cross_advertisement_controller.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/world/component_class.h"
#include "garage/right_panel/right_bar_button.h"
#include "ui/garage_audio.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(CrossAdvertisementPopupView);

void CrossAdvertisementPopupView::Wire(Wiring& w) {
  w.Click(_actionButton, &CrossAdvertisementPopupView::OnAdvertisementClicked);
  w.Click(_closeButton, &CrossAdvertisementPopupView::OnCloseClicked);
}

// Both callbacks are replaced on each showing, so one left over from an earlier showing can't run.
void CrossAdvertisementPopupView::SetupAndShow(const ZRV::Modules::TexturePack& pack,
                                               std::function<void()> followed,
                                               std::function<void()> closed) {
  _mainImage->SetTexture(pack.popupBaseTexture);
  _actionButtonImage->SetTexture(pack.popupButtonTexture);
  _advertisementClicked = std::move(followed);
  _closeClicked = std::move(closed);
  App::ScreenManager()->AppendWindow(this);
}

// The callback is taken out of the member before it runs, so a second tap before the window has
// closed does nothing more. `_closeClicked` is not run here, so a followed promotion is not also
// reported as closed.
void CrossAdvertisementPopupView::OnAdvertisementClicked() {
  if (const auto clicked = std::exchange(_advertisementClicked, nullptr)) clicked();
  DismissView();
}

void CrossAdvertisementPopupView::OnCloseClicked() {
  DismissView();
  if (const auto closed = std::exchange(_closeClicked, nullptr)) closed();
}

// There may be no screen manager, and then nothing is closed.
void CrossAdvertisementPopupView::DismissView() {
  if (auto* screens = App::ScreenManager()) screens->Close(this);
}

// The right panel's button for the promoted game.
class CrossAdvertisementButtonView final : public RightBarButton {
  using Controller = ZRV::Modules::CrossAdvertisementController;

  void Wire(Wiring& w) override {
    w.OwnClick([this] {
      ui::Sounds().PlayBottomBarButtons();
      App::Get<Controller>().Advertise();
      // Advertising has just blocked the campaign, so this refresh hides the button.
      Refresh();
    });
  }
  void OnCreated() override {
    RightBarButton::OnCreated();
    auto& controller = App::Get<Controller>();
    controller.AdvertisementIsAvailable.Bind(this, [this] { Refresh(); });
    controller.AdvertisementInvalidated.Bind(this, [this] {
      SetCanShow(false);
      // Dismissing directly runs neither callback, because the player has made no choice.
      if (const auto popup = ui::Find<CrossAdvertisementPopupView>()) popup->DismissView();
    });
  }
  void Refresh() override {
    const bool shows = App::Get<Controller>().CanAdvertise();
    // The picture is only taken when advertising is possible, which implies that the pack has been
    // loaded.
    if (shows) image->SetTexture(App::Get<Controller>().Pack().miniButtonTexture);
    SetCanShow(shows);
  }

  Ref<RawImage> image;
  FIELDS_AND(RightBarButton, image)
};

REGISTER_COMPONENT(CrossAdvertisementButtonView);
RIGHT_BAR_BUTTON(CrossAdvertisement, CrossAdvertisementButtonView);
