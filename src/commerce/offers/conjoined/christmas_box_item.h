#pragma once

#include "commerce/offers/remote/remote_offers_manager.h"
#include "engine/canvas/graphics/sprite.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/widget.h"

// One box of a conjoined offer: what it costs, and whether the player has it. A tap on its picture
// tells what is inside.
class ChristmasBoxItem final : public ui::Widget {
 public:
  using ConjoinedType = HandlerResponses::ConjoinedType;

  struct Look {
    std::string title, description;
    std::string contentTitle;  // Of the popup that lists what is in the box; else the same.
    Asset<Sprite> picture;
  };

  void Setup(const Def<RemoteOfferData>& box, ConjoinedType type, bool isFree, Look look);
  // Ticks off a box that has been received since the last call. False if there is none.
  bool Seal();
  void BuyItem();
  void OpenChristmasBoxPopup();
  // Ends the upgrades of this tank that are under way: a box has brought it with all of them.
  static void ClearTankUpgradeOrder(const TankData& tank);

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;
  void ShowPrice();

  Def<RemoteOfferData> _box;
  ConjoinedType _type{};
  bool _isFree = false, _showsPoints = false;
  bool _received = false, _waitsForSeal = false;
  Look _look;

  Ref<Text> _titleText, _descriptionText;
  Ref<Image> _iconImage;
  Ref<Button> _infoButton;
  Ref<SceneObject> _effectObj, _receivedObj;
  Ref<ui::LockCover> _lock;
  Ref<ui::PriceButton> _buyButton;
  LocalizationKey _notCollectableKey = "conjoined.locked";
  FIELDS(_titleText, _descriptionText, _iconImage, _infoButton, _effectObj, _receivedObj, _lock,
         _buyButton, _notCollectableKey)
};

namespace App {

// Asks before points are spent, and buys. What follows a purchase does not depend on any window.
void BuyConjoinedBox(const Def<RemoteOfferData>& box, HandlerResponses::ConjoinedType type);

}  // namespace App
