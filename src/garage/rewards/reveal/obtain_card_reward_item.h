#pragma once

#include "engine/animation/animator.h"
#include "engine/animation/curve.h"
#include "engine/animation/tween.h"
#include "garage/rewards/cells/special_card_item.h"
#include "garage/rewards/items/obtain_item_data.h"

// The class of a card's back and of its glow.
enum class RewarderType { Golden, Silver, Copper };

// One card of the reveal popup. It rises into its place, and then turns from its back to its face.
class ObtainCardRewardItem : public SpecialCardItem {
 public:
  // What the card's face shows. Empty labels are hidden.
  struct Face {
    Asset<Sprite> picture;
    std::string title, amount, tier, rarity, effect;
    bool isForVip = false;
    RewarderType back = RewarderType::Golden;
  };
  static Face FaceOf(const ObtainEntry& entry);

  // Raised once, when the card has turned.
  Event<> FlipEnded;

  // Tells the card its place among the others, counted from 0. Call it before `Setup`.
  void Place(int index, bool singleRow, int dataLength);
  // Shows the entry, and starts the wait for the turn. This class ignores `locked`.
  virtual void Setup(const ObtainEntry& entry, float delayTime, bool locked);
  // Whether the popup shows the card only after the one before it.
  virtual bool IsPremium() const { return false; }

  ItemType CurrItemType() const { return _itemType; }
  RewarderType GetRewarderType() const { return _rewarderType; }
  int DataLength() const { return _datalength; }
  // Counted from 1.
  int IndexVa() const { return _indes; }
  // Whether it rises a little later than its neighbours.
  bool Long() const;
  bool IsFaceUp() const { return _content->ActiveSelf(); }

  // Call it before `Setup` to have the card start face up.
  void ShowImmediate() { _needPlayAni = false; }
  // Turns the card now, unless it has begun to turn.
  void PlayAniImmediate();
  void StartUpAnim() { _startanimator->SetTrigger("OpenTwo"); }
  // Sweeps a gleam over a golden card.
  void ShowEffects();
  void ShowEffectHig() { _effectsHig->SetActive(_rewarderType != RewarderType::Copper); }
  // The tutorial's highlight.
  void ShowHightEffect() { _hightEffect->SetActive(true); }

 protected:
  void Wire(Wiring& w) override;
  void OnStart() override { Start(Enter()); }

  void Show(const Face& face);
  // Shows the picture of the card's item type, and returns the name of that type.
  std::string ShowCommon();
  void DisplayLabel(std::string title, std::string amount, std::string tier = {},
                    std::string rarity = {}, std::string effect = {});
  void ShowCardBack(float delayTime);
  void PlayCardAni();

  ItemType _itemType{};
  RewarderType _rewarderType{};
  Ref<Image> _thumb, _face, _backImage;
  Ref<Text> _title, _amount, _effectText, _cardRarityText, _tierText;
  Ref<SceneObject> _body, _content, _vipTag, _hightEffect, _effectsHig;
  Ref<RectTransform> _effects;
  Ref<Animator> _startanimator;
  // In the order of `RewarderType`.
  std::vector<Asset<Sprite>> _backSprites{
      "sprites/rewards/back_gold", "sprites/rewards/back_silver", "sprites/rewards/back_copper"};
  // How far below its place the rising card is, and its opacity, over one second.
  Curve _longItemAnim{{0, 40}, {0.25f, -8}, {0.4f, 0, 0, 0}};
  Curve _alphaItemAnim = Curve::Linear(0, 0, 0.2f, 1);
  float _rewarderUpTime = 1.1f;  // The seconds until the first card turns.

 private:
  Routine Enter();
  void Turn(const std::string& state, float share);
  void ShowSide(bool faceUp);
  void EndAnim();

  Tween _waitForFlip;
  bool _needPlayAni = true, _havePlayAni = false, _singleRow = true;
  int _indes = 0, _datalength = 0;
  FIELDS_AND(SpecialCardItem, _thumb, _face, _backImage, _title, _amount, _effectText,
             _cardRarityText, _tierText, _body, _content, _vipTag, _hightEffect, _effectsHig,
             _effects, _startanimator, _backSprites, _longItemAnim, _alphaItemAnim, _rewarderUpTime)
};
