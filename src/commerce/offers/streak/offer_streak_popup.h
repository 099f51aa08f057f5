#pragma once

#include "engine/canvas/scrolling/scroll_view.h"
#include "metagame/records/store/offer_streak.h"
#include "ui/kit/marks.h"
#include "ui/kit/price_button.h"
#include "ui/kit/progress_track.h"
#include "ui/window.h"

class BuyModeUiController;

// The card of one offer of the series: its number, and how it stands.
class OfferStreakOfferCard final : public ui::Widget {
 public:
  void Setup(int number, OfferStreakData::Place place, Asset<Sprite> typeIcon);
  void SetSelected(bool selected);

  Event<> Tapped;

 private:
  void Wire(Wiring& w) override;

  Ref<Text> numberText;
  Ref<Image> offerTypeIcon;
  Ref<SceneObject> fadeOutCover, boughtImage, notBoughtImage, hiddenOfferPanel, currentMark;
  FIELDS(numberText, offerTypeIcon, fadeOutCover, boughtImage, notBoughtImage, hiddenOfferPanel,
         currentMark)
};

// A series of offers that are bought one after another, and the prize at its end.
class OfferStreakPopup final : public GameScreen::Window {
 public:
  // Null or a streak without offers keeps what is shown.
  void Setup(std::shared_ptr<OfferStreakData> streak);
  void RefreshPopup();
  void CardClicked(int place);
  void FinalPrizeChestClicked();
  void BuyButtonClick();
  void CollectFinalPrizeButtonClick();
  // Tells for a moment why the offer on show cannot be bought.
  void CantBuyPressed();
  // After the player has seen what the grand prize holds.
  void OnFinish();

  void Show() override;

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;
  void ShowCards();
  void ScrollToCurrent();
  void SetupOfferUI(UniqueId offer);
  void SetupFinalPrizeUI();
  bool CanBuy(UniqueId offer) const;
  void HideCantBuyText();

  std::shared_ptr<OfferStreakData> _currentStreakEvent;
  std::vector<Ref<OfferStreakOfferCard>> _cards;  // One for each offer of the series.
  UniqueId _shownOffer;                           // Empty while the final prize is shown.
  bool _refreshing = false, _showsPoints = false;

  Ref<Text> _eventTitle, _offerTitle, _noteText;
  Ref<ScrollView> _cardView;
  Ref<SceneObject> _cardContent;
  Template<OfferStreakOfferCard> _card;
  Ref<ui::Meter> progressBar;
  Ref<ui::RewardTile> _finalPrize;
  std::vector<Ref<ui::RewardTile>> _goods;
  Ref<Image> offerImage;
  Ref<ui::DiscountRibbon> _ribbon;
  Ref<ui::TimerChip> timeRemainingText;
  Ref<BuyModeUiController> _buyModeUiController;
  Ref<ui::PriceButton> priceButton;
  Ref<Button> cantBuyButton, finalPrizeCollectButton;
  Ref<Button> finalPrizeCollectAllButton, finalPrizeClaimedAllButton;  // Each tells how it stands.
  Ref<SceneObject> cantBuyText;
  FIELDS_AND(GameScreen::Window, _eventTitle, _offerTitle, _noteText, _cardView, _cardContent,
             _card, progressBar, _finalPrize, _goods, offerImage, _ribbon, timeRemainingText,
             _buyModeUiController, priceButton, cantBuyButton, finalPrizeCollectButton,
             finalPrizeCollectAllButton, finalPrizeClaimedAllButton, cantBuyText)
};
