#pragma once

#include "commerce/offers/remote/special_remote_offer_manager.h"
#include "ui/window.h"

// The box of the VIP offer on the garage's home. It drops in once for each player, and then opens
// and closes in turn until the offer can be claimed.
class VIPOfferController final : public GameScreen::Window {
 public:
  void Show() override;
  void Refresh();
  // Shows the box for this offer, or hides it for null.
  void ShowOffer(SpecialRemoteOfferManager::OfferPtr offer);

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  Routine Play();
  void OnTapped();

  SpecialRemoteOfferManager::OfferPtr _offer;
  bool _dropFinished = false;
  float _delayTime = 3, _durationTime = 5;  // The seconds closed, and the seconds open.
  Ref<Button> _box;
  Ref<Image> _picture;
  Ref<SceneObject> _claimMark;
  FIELDS_AND(GameScreen::Window, _delayTime, _durationTime, _box, _picture, _claimMark)
};
