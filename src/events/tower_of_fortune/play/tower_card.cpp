/*
 * Takes a tower card from the deal until it leaves the board, and draws the prize on it. Restart
 * lays the card down covered, OnCardPrizeIsKnown stores the prize and may turn the card, and
 * PopCardOut moves it away and deactivates it until the next Restart. Whether a card is covered is
 * not stored separately: it is the active flag of `_covers`, which CardReset sets and PopulateInfo
 * clears. The prize picture can also fly to a target and call back when the first icon arrives.
 */
#include "events/tower_of_fortune/play/tower_card.h"

#include "data/customs/tank_customs_data.h"
#include "engine/animation/tween.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/tower_of_fortune/tower_rewards.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/animate.h"
#include "ui/texts/effect_texts.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(TowerOfFortuneMiddleIcon);
REGISTER_COMPONENT(TowerOfFortuneSpecialCustomCard);
REGISTER_COMPONENT(TowerOfFortuneCard);

std::string AmountOfTowerCard(const TowerOfFortuneCardData& card) {
  // The text of the reward's look goes before the quantity. A card with neither gives an empty
  // string, and a quantity of 5 gives "x5".
  const std::string time = Rewards::LookOf(App::RewardOfTowerCard(card)).text;
  return !time.empty() ? time : card.Quantity ? Format("x{0:N0}", *card.Quantity) : "";
}

void TowerOfFortuneMiddleIcon::Wire(Wiring& w) {
  w.On(_anim->_OnFirstHit, [this] {
    // The callback is taken out before it runs, so it is called once at most, and it may start
    // another flight without having its new callback wiped.
    if (const auto arrived = std::exchange(_arrived, {})) arrived();
  });
}

void TowerOfFortuneMiddleIcon::Setup(const TowerOfFortuneCardData& card) {
  _picture->SetSprite(Rewards::PictureOf(App::RewardOfTowerCard(card)));
}

void TowerOfFortuneMiddleIcon::FlyTo(SceneObject& target, std::function<void()> arrived) {
  _arrived = std::move(arrived);
  // The flying icons copy the sprite of the picture, so Setup must have been called for this prize
  // before.
  _anim->_Sprite = _picture->GetSprite();
  _anim->_Target = &target;
  _anim->Play();
}

void TowerOfFortuneMiddleIcon::StopFlight() {
  // The callback is dropped, not called. Whoever stops a flight must do its work, as the cards
  // panel does by counting the prize itself.
  _arrived = {};
  _anim->CleanAll();
}

bool TowerOfFortuneSpecialCustomCard::IsFor(TowerOfFortuneCardType type) {
  using enum TowerOfFortuneCardType;
  return type == Pattern || type == Decal || type == PowerUpCommon || type == PowerUpRare ||
         type == PowerUpLegendary;
}

void TowerOfFortuneSpecialCustomCard::Setup(const TowerOfFortuneCardData& card) {
  TowerOfFortuneMiddleIcon::Setup(card);
  const RewardItemData reward = App::RewardOfTowerCard(card);
  // Null for a power-up card, which then keeps the plain background and shows neither tag nor
  // status.
  const auto custom = reward.Data().As<TankCustomsData>();
  _powerUpBg->SetActive(!custom);
  _labeledBg->SetActive(custom != nullptr);
  _labeledBg->SetColor(ui::ColorOf(Rewards::RarityOf(reward)));
  _timeTag->SetActive(custom != nullptr);
  _statusText->SetActive(custom != nullptr);
  if (!custom) return;
  _timeText->SetText(AmountOfTowerCard(card));
  _statusText->SetText(Utils::CustomsEffectText(*custom, true));
}

void TowerOfFortuneCard::Defaults() { _backCard.resize(3); }

void TowerOfFortuneCard::Wire(Wiring& w) {
  w.Click(_coversButton, [this] { OnToFCardClick.Raise(); });
  w.StartsHidden(_front, _bombFrontCard, _glow, _mask);
}

void TowerOfFortuneCard::Restart(FloorType floorType, float delay) {
  // A flip or a move left over from the last board would go on changing the scale or position that
  // CardReset is about to set.
  KillTweens(*this);
  SetActive(true);
  CardReset();
  // The numeric value of the floor type picks the back to show.
  for (int type = 0; type < std::ssize(_backCard); ++type)
    _backCard[type]->SetActive(type == static_cast<int>(floorType));
  ui::Animate(Object(), "pop", delay);
}

void TowerOfFortuneCard::CardReset() {
  // PopCardOut leaves the card at its target and at a fifth of its size, so both must be undone.
  RectOf(*this).SetAnchoredPosition(Vector2(0));
  Object().SetLocalScale(Vector3(1));
  _covers->SetActive(true);
  _front->SetActive(false);
  _bombFrontCard->SetActive(false);
  _glow->SetActive(false);
  _mask->SetActive(false);
}

void TowerOfFortuneCard::Rearm() { _mask->SetActive(!IsCovered()); }

void TowerOfFortuneCard::OnCardPrizeIsKnown(const TowerOfFortuneCardData& prize, bool chosen,
                                            bool chosenIsBomb) {
  // Stored even if the card stays covered, so CardData may hold a prize that the player has not
  // seen yet.
  _cardData = prize;
  _mask->SetActive(!chosen);
  _glow->SetActive(chosen && !prize.IsBomb());
  if (chosen) Object().SetAsLastSibling();
  if (!chosenIsBomb || prize.IsBomb()) Flip();
}

void TowerOfFortuneCard::PopulateInfo() {
  // From here on IsCovered is false, and the card can no longer be picked.
  _covers->SetActive(false);
  _bombFrontCard->SetActive(_cardData.IsBomb());
  _front->SetActive(!_cardData.IsBomb());
  if (_cardData.IsBomb()) return;
  const RewardItemData reward = App::RewardOfTowerCard(_cardData);
  _face->SetColor(ui::ColorOf(Rewards::RarityOf(reward)));
  _title->SetText(Rewards::TitleOf(reward));
  _quantity->SetText(AmountOfTowerCard(_cardData));
  _middleIcon->Setup(_cardData);
}

// A card that already shows a bomb is not turned again.
void TowerOfFortuneCard::Flip() {
  if (!IsCovered()) return PopulateInfo();
  // The content changes when the card is at its narrowest, 0.02 of its width, so the swap is
  // hardly seen. Until then, for 0.14 of the 0.28 seconds, the card still counts as covered.
  constexpr float kHalfTurn = 0.14f;
  const auto narrow = [this](float width) { Object().SetLocalScale({width, 1, 1}); };
  Tween(*this)
      .AppendValue(1.f, 0.02f, kHalfTurn, narrow)
      .AppendCallback([this] { PopulateInfo(); })
      .AppendValue(0.02f, 1.f, kHalfTurn, narrow);
}

void TowerOfFortuneCard::PopCardOut(Vector3 target) {
  constexpr float kEndScale = 0.2f;
  const Vector3 start = Object().Position();
  // Turning inactive is the sign that the card has arrived: the cards panel waits for it before it
  // goes on. The durations are random, so the cards do not all arrive together.
  Tween(*this, {.onComplete = [this] {
    SetActive(false);
  }}).Append(Random::Shared().Range(0.4f, 0.75f), [=, this](float t) {
    Object().SetPosition(LerpUnclamped(start, target, t));
    Object().SetLocalScale(Vector3(LerpUnclamped(1.f, kEndScale, t)));
  });
}
