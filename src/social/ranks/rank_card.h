#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class RankReward;
class RankTankItem;

// A major rank in the list of ranks. Its reward panel opens to the right of the card.
class RankCard final : public ui::Cell {
 public:
  // Despite the names, `UnlocksTier` is a rank that the player has passed, and `DoesntUnlockTier`
  // is one beyond the next.
  enum class CardType { CurrentRank, NextRank, UnlocksTier, DoesntUnlockTier };
  enum class RankCardColorThemes { Green, DarkGreen, Gold };

  Event<RankCard&> Tapped;

  const Def<RankData>& Rank() const { return _rank; }
  // A missing rank is ignored.
  void SetUp(const Def<RankData>& rank);
  CardType RankCardType() const { return _type; }
  void SetRankCardType(CardType type);
  bool ActiveRewardPanel() const;
  void SetActiveRewardPanel(bool open);
  // The tier of the tanks that the rank unlocks, or 0.
  int UnlocksTier() const { return _unlocksTierTanks; }
  void SetUnlocksTier(int tier);
  // A tier outside 1 to 11 is written in digits.
  static std::string CovertToRoman(int tier);

  // The pointers of the tutorial about ranks.
  void SetUpRankTutorialStepThridObject(bool show);
  void SetUpRankTutorialStepFourthObject(bool show);

 private:
  void Wire(Wiring& w) override;
  void UpdateRewardsElements();
  void UpdateTanksTierUnlocking();
  void UpdateCardType();
  void ShowRankUnlockedTank();
  void SetColorTheme(RankCardColorThemes theme);

  Def<RankData> _rank;
  CardType _type = CardType::DoesntUnlockTier;
  int _unlocksTierTanks = 0;
  std::vector<Ref<RankTankItem>> _tankRows;  // The spare ones are hidden.

  Ref<Image> _face, _rankCardMask, bigIcon, _rankSlider;
  Ref<Text> centeredTitle, centeredRankTitle, unlocksTierText, progress, _upgradeExpTipText,
      _lockedExpTip;
  Ref<RankReward> coinsReward, diamondReward, fullFuelReward;
  Template<RankTankItem> _tankRow;
  Ref<SceneObject> _itemParent, _rewardGo, _rewardTanksGo, _bg, unlockTankTipGo, _rankSliderGo,
      _rankLockedMaskGo, _notUnlockedGo, _lockedIcon, _unlockedText, _currentBgGo,
      _upgradeTipContentGo, _MilitaryRankTutorialStepThrid, _MilitaryRankTutorialStepFourth;
  Asset<Sprite> coinsSprite = "sprites/rewards/coins", diamondsSprite = "sprites/rewards/gems",
                fullFuelSprite = "ui/icons/energy";
  LocalizationKey coinsText = "ranks.coins", diamondsText = "ranks.gems",
                  fullFuelText = "ranks.fullEnergy", _maxLocalizationKey = "ranks.max",
                  _unlockKey = "ranks.toUnlock", _stageKey = "ranks.stage",
                  _unlocksTierKey = "ranks.unlocksTier";
  FIELDS_AND(ListCell, _face, _rankCardMask, bigIcon, _rankSlider, centeredTitle, centeredRankTitle,
             unlocksTierText, progress, _upgradeExpTipText, _lockedExpTip, coinsReward,
             diamondReward, fullFuelReward, _tankRow, _itemParent, _rewardGo, _rewardTanksGo, _bg,
             unlockTankTipGo, _rankSliderGo, _rankLockedMaskGo, _notUnlockedGo, _lockedIcon,
             _unlockedText, _currentBgGo, _upgradeTipContentGo, _MilitaryRankTutorialStepThrid,
             _MilitaryRankTutorialStepFourth, coinsSprite, diamondsSprite, fullFuelSprite,
             coinsText, diamondsText, fullFuelText, _maxLocalizationKey, _unlockKey, _stageKey,
             _unlocksTierKey)
};
