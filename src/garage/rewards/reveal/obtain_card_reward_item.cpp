/*
 * Runs one reward card from its entrance to its turned face. `Place` comes first, then `Setup`
 * fills the labels and has `ShowCardBack` either show the face at once or start a timed wait. The
 * end of that wait, or an earlier `PlayAniImmediate`, triggers the "Open" animation, whose
 * progress drives `Turn` and whose end raises `FlipEnded`. The entrance in `Enter` runs
 * independently of the turn.
 */
#include "garage/rewards/reveal/obtain_card_reward_item.h"

#include "engine/canvas/canvas_group.h"
#include "engine/canvas/tweens.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/garage_audio.h"
#include "ui/kit/labels.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(ObtainCardRewardItem);

void ObtainCardRewardItem::Wire(Wiring& w) {
  w.Needs<CanvasGroup>();
  w.On(_startanimator->Animated, &ObtainCardRewardItem::Turn);
  w.AnimationEnd(_startanimator, "Open", &ObtainCardRewardItem::EndAnim);
  w.StartsHidden(_content, _vipTag, _hightEffect, _effectsHig);
}

void ObtainCardRewardItem::Place(int index, bool singleRow, int dataLength) {
  _indes = index + 1;
  _singleRow = singleRow;
  _datalength = dataLength;
  // The card stays transparent until `Enter` fades it in.
  GetComponent<CanvasGroup>()->SetAlpha(0);
}

bool ObtainCardRewardItem::Long() const {
  // In one row these are the second, fourth and sixth cards. Two rows are filled column by column,
  // so cards 3, 4, 7 and 8 make up every second column, and both cards of a column rise together.
  return _singleRow ? _indes % 2 == 0 : _indes % 4 == 0 || _indes % 4 == 3;
}

void ObtainCardRewardItem::Setup(const ObtainEntry& entry, float delayTime, bool locked) {
  _itemType = entry.type;
  Show(FaceOf(entry));
  const Color color = ui::ColorOf(Rewards::RarityOf(entry.AsItem()));
  _face->SetColor(color);
  if (auto* glow = _effectsHig->GetComponent<Image>()) glow->SetColor(color);
  // A chest does not wait for its place in the sequence; it turns after `_rewarderUpTime` alone.
  // `Show` must have run before this, as the back's sprite and the glow depend on `_rewarderType`.
  ShowCardBack(entry.kind == ObtainEntry::Kind::Chest ? 0 : delayTime);
}

void ObtainCardRewardItem::Show(const Face& face) {
  _thumb->SetSprite(face.picture);
  _vipTag->SetActive(face.isForVip);
  _rewarderType = face.back;
  DisplayLabel(face.title, face.amount, face.tier, face.rarity, face.effect);
}

std::string ObtainCardRewardItem::ShowCommon() {
  const RewardItemTypeData record = RewardItemBaseUtil::RecordOf(_itemType);
  _thumb->SetSprite(record.Icon());
  return record.Key().GetLocalized();
}

void ObtainCardRewardItem::DisplayLabel(std::string title, std::string amount, std::string tier,
                                        std::string rarity, std::string effect) {
  _title->SetText(std::move(title));
  ui::ShowOrHide(*_amount, std::move(amount));
  ui::ShowOrHide(*_tierText, tier.empty() ? "" : LocalizationKey("prize.tier").GetLocalized(tier));
  ui::ShowOrHide(*_cardRarityText, std::move(rarity));
  ui::ShowOrHide(*_effectText, std::move(effect));
}

void ObtainCardRewardItem::ShowCardBack(float delayTime) {
  _backImage->SetSprite(_backSprites.at(static_cast<size_t>(_rewarderType)));
  // A card that starts face up counts as already turned, so `PlayAniImmediate` leaves it alone.
  _havePlayAni = !_needPlayAni;
  ShowSide(!_needPlayAni);
  _waitForFlip.Kill();
  if (!_needPlayAni) return;
  // With the default times, the fourth card of a single row gets a delay of 3 * 0.13 = 0.39 s and
  // turns after 1.49 s.
  _waitForFlip = Tween(*this, {.unscaled = true, .onComplete = [this] { PlayCardAni(); }})
                     .AppendInterval(_rewarderUpTime + delayTime);
}

void ObtainCardRewardItem::PlayAniImmediate() {
  if (_havePlayAni) return;
  // Otherwise the pending wait would trigger the turn a second time.
  _waitForFlip.Kill();
  PlayCardAni();
}

void ObtainCardRewardItem::PlayCardAni() {
  _havePlayAni = true;
  _startanimator->SetEnabled(true);
  _startanimator->SetTrigger("Open");
  ui::Sounds().PlayChestOpeningSimpleCard();
}

// The card narrows to its edge, changes sides there, and widens again. It swells a little
// meanwhile.
void ObtainCardRewardItem::Turn(const std::string& state, float share) {
  if (state != "Open") return;
  const float angle = std::clamp(share, 0.f, 1.f) * std::numbers::pi_v<float>;
  const float swell = 1 + 0.14f * std::sin(angle);
  // The width follows the cosine: full at share 0, and at 0.5 just 1.14 * 0.02, or about 0.023.
  // The lower bound of 0.02 keeps the scale from reaching zero.
  _startanimator->Object().SetLocalScale(
      {swell * std::max(std::abs(std::cos(angle)), 0.02f), swell, 1});
  ShowSide(share >= 0.5f);
}

void ObtainCardRewardItem::ShowSide(bool faceUp) {
  _content->SetActive(faceUp);
  _backImage->SetActive(!faceUp);
  if (faceUp) ShowEffectHig();
}

void ObtainCardRewardItem::EndAnim() {
  // Leaves the card at full width and face up, even if the last animated step fell short of 1.
  // Listeners of `FlipEnded` therefore find it turned.
  Turn("Open", 1);
  StartUpAnim();
  FlipEnded.Raise();
}

void ObtainCardRewardItem::ShowEffects() {
  if (_rewarderType == RewarderType::Golden) TweenAnchoredPosition(*_effects, {246, -102}, 1);
}

Routine ObtainCardRewardItem::Enter() {
  co_await Seconds{0.5};
  if (Long()) co_await Seconds{0.1};
  for (float time = 0; time < 1;) {
    time += Time::DeltaTime();
    // The curve holds the distance below the final place, hence the minus sign. It starts 40
    // below, overshoots to 8 above at 0.25 s, and settles at 0.4 s.
    RectOf(_body).SetAnchoredY(-_longItemAnim.Evaluate(time));
    GetComponent<CanvasGroup>()->SetAlpha(_alphaItemAnim.Evaluate(time));
    co_await NextFrame{};
  }
}
