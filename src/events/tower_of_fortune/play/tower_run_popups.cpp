/*
 * Turns taps in a run's popups into events or a callback, so that what follows from them is
 * decided elsewhere. The bomb popup and the confirmation choose their words by the floor of the
 * active run and by the shared counter of free continues. The bomb popup is a widget that switches
 * itself on inside the run's window, whereas the confirmation and the finale go through the screen
 * manager. The explosion is rendered by its own camera into a texture, which a raw image then
 * shows.
 */
#include "events/tower_of_fortune/play/tower_run_popups.h"

#include "app/menu_flags.h"
#include "app/services.h"
#include "commerce/ads/ads_manager.h"
#include "engine/canvas/graphics/raw_image.h"
#include "engine/canvas/text/text.h"
#include "engine/graphics/camera.h"
#include "engine/storage/object_template.h"
#include "engine/world/component_class.h"
#include "engine/world/instantiate.h"
#include "events/tower_of_fortune/play/tower_of_fortune_window.h"
#include "events/tower_of_fortune/tower_of_fortune_manager.h"
#include "garage/garage_controllers.h"
#include "ui/garage_audio.h"
#include "ui/kit/price_button.h"
#include "ui/screen_manager.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneExplosionCamera);
REGISTER_COMPONENT(TowerOfFortuneFoundLandmine);
REGISTER_COMPONENT(TowerOfFortuneConfirmationPopup);
REGISTER_COMPONENT(TowerOfFortuneScreenFinale);

namespace {

// Each prize takes the player one floor up, so he has prizes if he is above the first floor.
bool HasPrizes() {
  // Without an active run the answer is yes, so the player reads the warning about a loss. With a
  // run, floor 1 gives false and floor 2 gives true.
  const auto& run = App::TowerOfFortuneManager().ActiveTowerOfFortune();
  return !run || run->Floor > 1;
}

}  // namespace

// ---- The explosion ----

// Moves the explosion far below the hall, so that no other camera shows it.
void TowerOfFortuneExplosionCamera::OnEnabled() {
  constexpr int kPicturePixels = 1500;
  GarageControllers* garage = App::GarageControllers();
  if (!garage || !_rawImage) return;
  // The stage, its camera and the render target are built once and reused. Only the explosion is
  // instantiated each time the widget is enabled.
  if (!_stage) {
    _stage = &garage->Object().AddChild("TowerExplosion");
    _stage->SetLocalPosition({0, -300, 0});
    SceneObject& eye = _stage->AddChild("Camera");
    eye.SetLocalPosition({0, 4, -19});
    eye.LookAt(_stage->Position() + Vector3{0, 3, 0});
    Camera& camera = eye.AddComponent<Camera>();
    camera.fieldOfView = 57;
    camera.clear = Camera::Clear::Color;
    // The alpha of 0 leaves the picture transparent wherever the camera draws nothing.
    camera.backgroundColor = {0, 0, 0, 0};
    camera.targetTexture = Texture::CreateRenderTarget(kPicturePixels, kPicturePixels);
  }
  const Asset<ObjectTemplate> explosion("effects/explosion");
  if (const auto loaded = explosion.Get()) _blast = &Instantiate(loaded->Root(), _stage.Get());
  _stage->SetActive(true);
  _rawImage->SetTexture(_stage->GetComponentInChildren<Camera>()->targetTexture);
}

void TowerOfFortuneExplosionCamera::OnDisabled() {
  // The blast is destroyed, so the next enabling begins with a new one. The stage is only switched
  // off, which also stops its camera from rendering.
  if (_blast) _blast->Destroy();
  if (_stage) _stage->SetActive(false);
}

void TowerOfFortuneExplosionCamera::OnDestroyed() {
  // The stage is a child of the garage object, not of this widget, so it would outlive the widget
  // if it were not destroyed here.
  if (_stage) _stage->Destroy();
}

// ---- The bomb ----

void TowerOfFortuneFoundLandmine::Wire(Wiring& w) {
  w.Click(_giveUpButton, [this] { GiveUp.Raise(); });
  w.Click(_continueButton, [this] { Continue.Raise(); });
  w.Click(_adsButton, [this] { PlayOnForFree.Raise(); });
}

void TowerOfFortuneFoundLandmine::OnCreated() {
  // A refresh of the metadata can arrive while the popup is open, so price, tip and ad button are
  // then worked out again.
  App::TowerOfFortuneManager().TowerOfFortuneMetadataRefreshed.Bind(
      this, &TowerOfFortuneFoundLandmine::SetFreeContinueTimesShow);
}

void TowerOfFortuneFoundLandmine::Append(int continueCost, bool shouldDisplayAdButton) {
  // Both values must be stored before SetFreeContinueTimesShow, which reads them here and again
  // after each metadata refresh.
  _hardQuantity = continueCost;
  _shouldDisplayAdButton = shouldDisplayAdButton;
  _text->SetText((HasPrizes() ? _loseAllKey : _nothingYetKey).GetLocalized());
  SetFreeContinueTimesShow();
  SetActive(true);
}

void TowerOfFortuneFoundLandmine::Enqueue(std::function<void()> presented, float delay) {
  SetActive(true);
  Object().GetComponentInParent<TowerOfFortuneWindow>()->Enqueue(std::move(presented), delay);
}

void TowerOfFortuneFoundLandmine::SetFreeContinueTimesShow() {
  const int free = App::TowerRefreshBombTimes();
  _freeTipText->SetActive(free > 0);
  _freeTipText->SetText(_freeTipKey.GetLocalized(free));
  // With a cost of 30 and two free continues, the button shows 0 as the price and 30 as the old
  // one. Without free continues it shows 30, and the old amount is 0.
  _continueButton->Show({.currency = Currency::Hard,
                         .amount = free > 0 ? 0 : _hardQuantity,
                         .oldAmount = free > 0 ? _hardQuantity : 0,
                         .caption = _continueKey.GetLocalized()});
  // An ad is offered only when no free continue is left, the caller has allowed it and an ad is
  // available.
  _adsButton->SetActive(_shouldDisplayAdButton && free < 1 && AdsManager::IsAvailable());
}

// ---- The question ----

void TowerOfFortuneConfirmationPopup::Wire(Wiring& w) {
  w.Click(_confirmButton, &TowerOfFortuneConfirmationPopup::OnConfirm);
  w.Click(_declineButton, [this] {
    ui::Sounds().PlayBackWithoutAnimation();
    Close();
  });
}

void TowerOfFortuneConfirmationPopup::Append(std::function<void()> confirm) {
  _confirmCallback = std::move(confirm);
  App::ScreenManager()->AppendWindow(this);
}

void TowerOfFortuneConfirmationPopup::Show() {
  Window::Show();
  // The text is chosen at each showing, because the floor and the free continues can have changed
  // since the last one. Having no prizes takes precedence over the free continues.
  const LocalizationKey& tip = !HasPrizes()                       ? _nothingYetKey
                               : App::TowerRefreshBombTimes() > 0 ? hasFreeTimesTipKey
                                                                  : noFreeTimesTipKey;
  _centerContentText->SetText(tip.GetLocalized());
}

void TowerOfFortuneConfirmationPopup::OnConfirm() {
  // This does not close the popup; if it should go away, the callback has to call Close.
  if (_confirmCallback) _confirmCallback();
}

void TowerOfFortuneConfirmationPopup::Close() { App::ScreenManager()->Close(this); }

// ---- The top ----

void TowerOfFortuneScreenFinale::Wire(Wiring& w) {
  w.Click(_collectButton, [this] { Collected.Raise(); });
}

void TowerOfFortuneScreenFinale::Append() { App::ScreenManager()->AppendWindow(this); }
void TowerOfFortuneScreenFinale::Close() { App::ScreenManager()->Close(this); }
