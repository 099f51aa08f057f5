// The small views of ranks and of what they bring.
#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "ui/windows/list_window.h"

// A tank that a rank unlocks.
class RankTankItem final : public ui::Widget {
 public:
  void SetUp(const TankItem& tank);

 private:
  Ref<Text> _name, _tier, _power;
  Ref<Image> _picture, _bg, _premiumImage, _eightTierBg, _notPremiumTopBg;
  LocalizationKey _tankTierKey = "ranks.tier";
  FIELDS(_name, _tier, _power, _picture, _bg, _premiumImage, _eightTierBg, _notPremiumTopBg,
         _tankTierKey)
};

// A reward or an unlocked feature, as a picture with a description.
class RankReward final : public ui::Widget {
 public:
  void Setup(Asset<Sprite> icon, std::string description);

 private:
  Ref<Image> _rewardIcon;
  Ref<Text> _descriptionText;
  FIELDS(_rewardIcon, _descriptionText)
};

// A prize whose picture has a size of its own.
class RankUpPrizeCell final : public ui::Widget {
 public:
  void Setup(Asset<Sprite> icon, std::string description, float width, float height);
  Image& PrizeIcon() const;

 private:
  Ref<RectTransform> _img;
  Ref<Image> _prizeIcon;
  Ref<Text> _prizeText;
  FIELDS(_img, _prizeIcon, _prizeText)
};

// A row of a plain list of ranks. The player's own rank is marked.
class RankListItem final : public ListItem<Def<RankData>> {
 public:
  std::optional<UniqueId> RankId() const override;

 private:
  void Configure(const Def<RankData>& rank) override;

  Ref<Image> _rankImage, _rankSelected;
  Ref<Text> _rankAbbreviation, _rankTitle;
  FIELDS_AND(ListItemBase, _rankImage, _rankSelected, _rankAbbreviation, _rankTitle)
};
