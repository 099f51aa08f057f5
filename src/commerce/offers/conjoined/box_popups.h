// The small windows of the conjoined offers: what is in a box, and the rules.
#pragma once

#include <vector>

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/graphics/sprite.h"
#include "engine/storage/asset.h"
#include "metagame/records/store/special_offer.h"
#include "ui/window.h"

class RemoteOfferData;
class RewardItemBase;
class RewardItemData;

// What a box holds for certain, what it may hold, and how many cards of each rarity.
class ConjoinedOffersChristmasBoxPopup final : public GameScreen::Window {
 public:
  void Setup(const Def<RemoteOfferData>& box, HandlerResponses::ConjoinedType type,
             std::string title, Asset<Sprite> picture);

 private:
  void Wire(Wiring& w) override;
  void ShowRewards(const RemoteOfferData& box, const ChestData* chest);
  void ShowCards(const ChestData* chest);
  void Add(RewardItemData reward, double chance);

  HandlerResponses::ConjoinedType _type{};
  std::vector<Ref<RewardItemBase>> _cells;

  Ref<Text> _chestTitleText;
  Ref<Image> _chestBackground;
  Ref<Text> _commonQuantityText, _rareQuantityText, _epicsQuantityText, _goldensQuantityText;
  Ref<Button> _commonQuantityObj, _rareQuantityObj, _epicsQuantityObj;
  Ref<SceneObject> _certainTitle, _possibleTitle, _itemParentOne, _itemParentTwo;
  Template<RewardItemBase> _itemTemplateOne;
  FIELDS_AND(GameScreen::Window, _chestTitleText, _chestBackground, _commonQuantityText,
             _rareQuantityText, _epicsQuantityText, _goldensQuantityText, _commonQuantityObj,
             _rareQuantityObj, _epicsQuantityObj, _certainTitle, _possibleTitle, _itemParentOne,
             _itemParentTwo, _itemTemplateOne)
};

class ConjoinedOffersTankTipPop final : public GameScreen::Window {
 public:
  // The rules of the tank's offer, or those of the event's theme.
  void SetUp(bool isTankOffer, const Def<TankData>& tank);

 private:
  Ref<Text> _tipText;
  LocalizationKey _tankOfferTip = "conjoined.tankRules";
  FIELDS_AND(GameScreen::Window, _tipText, _tankOfferTip)
};
