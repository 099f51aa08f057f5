#pragma once

#include "data/fwd.h"
#include "engine/math/color.h"
#include "engine/storage/asset.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

namespace engine {
class Outline;
}

// The base of the cards of rewards and of the inventory.
class SpecialCardItem : public ui::Widget {
 public:
  // Draws the card over its neighbours, and starts its background effect if it has one.
  void ActivateParticleEffects();

 protected:
  Asset<ObjectTemplate> _backgroundEffect;

 private:
  Ref<SceneObject> _startedEffect;
  FIELDS(_backgroundEffect)
};

// The card of a power-up card that the player has got.
class PowerUpCardRewardItem : public SpecialCardItem {
 public:
  void SetUp(const Def<PowerUpCardData>& card, int amount);

 private:
  void ShowRarity(const PowerUpCardData& card);

  Ref<Image> _thumb, _bg, _countBg, _cardRarityOutline;
  Ref<Text> _amount, _title, _cardRarityText;
  Optional<SceneObject> _cardRarity;
  Color _bgSupport, _bgAttack, _bgDefense;
  Color _outlineCommon, _outlineRare, _outlineLegendary, _outlineGoldLegendary;
  // The name of the common rarity. Without it, the card shows no rarity.
  LocalizationKey _TierKey = "prize.rarity.common";
  LocalizationKey _rareKey = "prize.rarity.rare", _legendaryKey = "prize.rarity.legendary",
                  _goldLegendaryKey = "prize.rarity.golden";
  FIELDS_AND(SpecialCardItem, _thumb, _bg, _countBg, _cardRarityOutline, _amount, _title,
             _cardRarityText, _cardRarity, _bgSupport, _bgAttack, _bgDefense, _outlineCommon,
             _outlineRare, _outlineLegendary, _outlineGoldLegendary, _TierKey, _rareKey,
             _legendaryKey, _goldLegendaryKey)
};
