#pragma once

#include "data/interfaces.h"
#include "engine/math/color.h"

// The pictures, texts and colours of one theme of the conjoined offers. Each text takes the offer's
// title.
class ConjoinedOfferBoxTankUIData final : public DefinitionAsset {
 public:
  enum class UiType { FIRST = 1, SECOND = 2, THIRD = 3 };
  enum class KeyType { BUYCHESTTIPKEY, CLAIMCHESTTIPKEY, DESCRIBEKEY, DOUBTKEY };

  // Empty for any other value.
  const LocalizationKey& GetKey(KeyType type) const;
  // The first one if there are fewer.
  const Asset<Sprite>& BuyChestSprite(int box) const;

  UiType uiTypeData = UiType::FIRST;
  LocalizationKey buyChestTipKey, claimChestTipKey, describeKey, doubtKey, mainInterfaceEntryKey;
  Asset<Sprite> _backgroundSprite, _buyChestSpriteOne, _buyChestSpriteTwo, _buyChestSpriteThree,
      _claimChestSprite, _progressEffectEmptySprite, _progressEffectFullSprite, _progressArrow,
      mainInterfaceEntrySprite;
  Color _progressLeftColor, _progressRightColor;
  FIELDS(uiTypeData, buyChestTipKey, claimChestTipKey, describeKey, doubtKey, mainInterfaceEntryKey,
         _backgroundSprite, _buyChestSpriteOne, _buyChestSpriteTwo, _buyChestSpriteThree,
         _claimChestSprite, _progressEffectEmptySprite, _progressEffectFullSprite, _progressArrow,
         mainInterfaceEntrySprite, _progressLeftColor, _progressRightColor)
};
