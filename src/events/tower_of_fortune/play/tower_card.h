#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "ui/widget.h"
#include "ui/widgets/tweens/currencies_to_target.h"

// The picture of a prize.
class TowerOfFortuneMiddleIcon : public ui::Widget {
 public:
  virtual void Setup(const TowerOfFortuneCardData& card);
  // Sends the prize flying as a stream of icons. `arrived` is called when the first is there.
  void FlyTo(SceneObject& target, std::function<void()> arrived);
  void StopFlight();

 private:
  void Wire(Wiring& w) override;

  std::function<void()> _arrived;

  Ref<Image> _picture;
  Ref<UITween_CurrenciesToTarget> _anim;
  FIELDS(_picture, _anim)
};

// The picture of a pattern, a decal or a power-up card. Of the first two it also tells what they do
// to a tank, and how long they last.
class TowerOfFortuneSpecialCustomCard final : public TowerOfFortuneMiddleIcon {
 public:
  static bool IsFor(TowerOfFortuneCardType type);

  void Setup(const TowerOfFortuneCardData& card) override;

 private:
  Ref<SceneObject> _powerUpBg, _timeTag;
  Ref<Image> _labeledBg;
  Ref<Text> _statusText, _timeText;
  FIELDS_AND(TowerOfFortuneMiddleIcon, _powerUpBg, _timeTag, _labeledBg, _statusText, _timeText)
};

// How many there are of a prize, or how long it lasts.
std::string AmountOfTowerCard(const TowerOfFortuneCardData& card);

// One of the cards of a floor. It lies on its face until the player has picked one.
class TowerOfFortuneCard final : public ui::Widget {
 public:
  // A tap on the card's back.
  Event<> OnToFCardClick;

  // Lays a new card down, after a delay.
  void Restart(FloorType floorType, float delay);
  // After a bomb, a card that still lies on its face can be picked again, and the others are
  // dimmed.
  void Rearm();
  // Turns the card over. If the player has picked a bomb, only bombs are turned over.
  void OnCardPrizeIsKnown(const TowerOfFortuneCardData& prize, bool chosen, bool chosenIsBomb);
  // Moves the card away to this place, where it hides.
  void PopCardOut(Vector3 target);

  bool IsCovered() const { return _covers->ActiveSelf(); }
  const TowerOfFortuneCardData& CardData() const { return _cardData; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void CardReset();
  void PopulateInfo();
  void Flip();

  TowerOfFortuneCardData _cardData;

  // In the order of `FloorType`.
  std::vector<Ref<SceneObject>> _backCard;
  Ref<Button> _coversButton;
  Ref<SceneObject> _covers, _front, _bombFrontCard, _glow, _mask;
  Ref<Image> _face;
  Ref<Text> _title, _quantity;
  Ref<TowerOfFortuneMiddleIcon> _middleIcon;
  FIELDS(_backCard, _coversButton, _covers, _front, _bombFrontCard, _glow, _mask, _face, _title,
         _quantity, _middleIcon)
};
