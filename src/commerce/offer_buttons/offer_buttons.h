// Buttons of the right bar, each for one offer. The code that creates a button also handles its
// taps.
#pragma once

#include <optional>

#include "commerce/offer_buttons/special_offer_utils.h"
#include "data/fwd.h"
#include "engine/canvas/controls/button.h"
#include "garage/right_panel/right_bar_button.h"
#include "metagame/records/game_data/pack.h"
#include "platform/localization/localization_key.h"

class PackItem;

// An offer that hides itself when its time is over.
class RightBarOfferButton : public RightBarButton {
 public:
  // Null hides the button.
  virtual void SetUpInfo(const PackItem* item) = 0;
  void UpdateTimer();

  DateTime ExpirationDate() const { return _expirationDate; }
  void SetExpirationDate(DateTime date);

 protected:
  void Wire(Wiring& w) override;

  Ref<Image> _image;
  Ref<Text> _title, _timer;

 private:
  void OnFrame() override { UpdateTimer(); }

  DateTime _expirationDate;
  FIELDS_AND(RightBarButton, _image, _title, _timer)
};

// The offer that comes with a new rank.
class RightBarRankOfferButton final : public RightBarOfferButton {
 public:
  void SetUpInfo(const PackItem* item) override;
};

// The offer that comes with a new tier of tanks.
class RightBarTierOfferButton final : public RightBarOfferButton {
 public:
  void SetUpInfo(const PackItem* item) override;
};

// An offer with a discount, and perhaps a limited stock. A layout may leave out any of its texts.
class SpecialOfferButton : public RightBarButton {
 public:
  using Pack = HandlerResponses::Metagame::Pack;

  int TotalQuantity = 0, MaxPurchases = 0;
  TimeSpan TotalTime;
  DateTime StartDate;
  float BonusValue = 0;

  auto& OnClick() const { return GetComponent<Button>()->Clicked; }
  DateTime ExpirationDate() const { return _expirationDate; }
  // Set it last: it starts the countdown, which also shows the stock.
  void SetExpirationDate(DateTime date);
  void SetTitle(std::string title);
  void SetDisplayName(std::string name);
  int RemainingUses() const { return _remainingUses; }
  void SetRemainingUses(int uses);
  const Pack& GetPack() const { return _pack; }
  void SetPack(Pack pack);
  // The largest `int` for an offer without a limited stock.
  int GetAvailableAmount() const;

 protected:
  void Wire(Wiring& w) override;

 private:
  void ShowQuantity();

  DateTime _expirationDate;
  int _remainingUses = 0;
  Pack _pack;

  Optional<Text> _remainingTimeText, _titleText, _remainingUsesText, _quantityText,
      _displayNameText, _discountText;
  LocalizationKey _remainingUsesKey = "offerButton.usesLeft", _quantityKey = "offerButton.stock",
                  _discountKey = "offerButton.discount";
  std::optional<SpecialOfferQuantity> _quantity;
  FIELDS_AND(RightBarButton, _remainingTimeText, _titleText, _remainingUsesText, _quantityText,
             _displayNameText, _discountText, _remainingUsesKey, _quantityKey, _discountKey,
             _quantity)
};

// A special offer of coins or gems.
class DynamicOfferButton final : public SpecialOfferButton {
 public:
  // Call it after `SetPack`.
  void Setup();

 private:
  Ref<Image> _buttonIcon;
  Asset<Sprite> _hardCurrencyWallet = "sprites/packs/gems3",
                _softCurrencySafe = "sprites/packs/coins3";
  LocalizationKey _limitedTimeOfferKey = "offerButton.limitedTime";
  FIELDS_AND(SpecialOfferButton, _buttonIcon, _hardCurrencyWallet, _softCurrencySafe,
             _limitedTimeOfferKey)
};

// A streak of offers. Once its time is over it has the offers fetched again, until it gets a new
// date.
class OfferStreakButton final : public RightBarButton {
 public:
  DateTime ExpirationDate() const { return _expirationDate; }
  void SetExpirationDate(DateTime date);

 private:
  void Wire(Wiring& w) override;
  void OnFrame() override;

  DateTime _expirationDate;
  RealTime _nextRefresh;

  Ref<Text> _remainingTimeText;
  FIELDS_AND(RightBarButton, _remainingTimeText)
};

// One of the dots that tell which page of a carousel is in view.
class SelectionDot final : public ui::Widget {
 public:
  bool IsSelected() const { return _isSelected; }
  void SetIsSelected(bool selected);

 private:
  void OnCreated() override { SetIsSelected(_isSelected); }

  Optional<Image> _dotImage;
  Color _selectedTint, _unselectedTint;
  float _selectedScale = 1.1f, _unselectedScale = 1;
  bool _isSelected = false;
  FIELDS(_dotImage, _selectedTint, _unselectedTint, _selectedScale, _unselectedScale, _isSelected)
};
