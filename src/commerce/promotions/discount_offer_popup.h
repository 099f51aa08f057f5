#pragma once

#include <optional>

#include "core/types/unique_id.h"
#include "data/store/discount_offer.h"
#include "ui/kit/marks.h"
#include "ui/screens/keys.h"
#include "ui/window.h"

// Announces a discount that the server gives the player, or a promotion of the store's packs, and
// leads to the place where it counts. It closes itself when that has ended.
class DiscountOfferPopup final : public GameScreen::Window {
 public:
  struct Face {
    Asset<Sprite> icon;
    std::string note, title, text;  // The note is the figure, such as "-30%".
    DateTime end;
  };

  // None for an offer that is not to be announced, and for a promotion that does not run now.
  static std::optional<Face> FaceOf(const DiscountOffer* offer);
  static std::optional<Face> FaceOf(UniqueId promotion);

  // False for an offer that is not to be announced.
  bool SetUp(std::shared_ptr<const DiscountOffer> offer);
  // Takes one of the four ids of `DoubleActivityController`. False for any other, and for a
  // promotion that does not run for the player.
  bool SetupDoubleActivityEndDate(UniqueId promotion);

  void Show() override;
  void DoAction();

 private:
  void Wire(Wiring& w) override;
  void CloseIfOver();
  void Fill(const Face& face);

  std::shared_ptr<const DiscountOffer> _offer;
  UniqueId _promotion;

  Ref<Text> _discountText, _titleText, _descriptionText;
  Ref<Image> _picture;
  Ref<ui::TimerChip> _timeLeft;
  Ref<Button> _actionButton;
  FIELDS_AND(GameScreen::Window, _discountText, _titleText, _descriptionText, _picture, _timeLeft,
             _actionButton)
};

namespace Windows {
// All of these can wait in the queue at the same time.
inline const ui::Key<DiscountOfferPopup> StickerDiscount{"StickerDiscount"},
    SoftDoubleActivity{"SoftDoubleActivity"}, HardDoubleActivity{"HardDoubleActivity"},
    AmmoDoubleActivity{"AmmoDoubleActivity"}, ChestDoubleActivity{"ChestDoubleActivity"};
}  // namespace Windows
