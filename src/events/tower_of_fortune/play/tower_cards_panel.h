#pragma once

#include "events/tower_of_fortune/tower_of_fortune_data.h"
#include "ui/widget.h"

class TowerOfFortuneAudio;
class TowerOfFortuneBottomBar;
class TowerOfFortuneCard;
class TowerOfFortuneMiddleIcon;
class TowerOfFortuneOnboarding;
class TowerOfFortuneSkipDelays;
class TowerOfFortuneSpecialCustomCard;

// One of the floors that are marked on the way to the top.
class TowerOfFortuneFloorMark final : public ui::Widget {
 public:
  Event<> Tapped;

  void Show(int floor, bool reached);
  Vector3 Place() const;

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _face;
  Ref<SceneObject> _safe, _supply;
  Ref<Text> _number;
  FIELDS(_face, _safe, _supply, _number)
};

// The board of a run: eight cards, of which the player picks one on each floor, by a tap or by
// chance. It also tells how far he has come.
class TowerOfFortuneCardsPanel final : public ui::Widget {
 public:
  static constexpr int kCards = 8, kMarkEvery = 5;

  // A card has been picked. The player cannot pick another until the next deal.
  Event<> CardClicked;
  // The cards of a floor that has been won are gone.
  Event<> BoardCleared;

  struct Parts {
    TowerOfFortuneBottomBar& bottomBar;
    TowerOfFortuneAudio& audio;
    TowerOfFortuneSkipDelays& skipDelays;
    TowerOfFortuneOnboarding& onboarding;
  };
  // With `cardTemplate` the cards are copies of it.
  void Setup(const Parts& parts, const SceneObject* cardTemplate);
  // Deals the cards of the run's floor.
  void SetupCardsOnScreen();
  // Lets the player pick again from the same cards, after a bomb or a failed request.
  void Rearm();
  // Blocks the cards until the next ones are dealt.
  void Lock() { AllowPick(false); }
  void OnPlaySuccess(TowerOfFortunePlayData playData);
  void OnRandomClickCards();
  void OnSomeCardClicked(int cardId);
  // Ends the display of the prizes at once.
  void Skip() { _skipped = true; }

  bool CanPick() const { return _canPick; }
  const std::vector<Ref<TowerOfFortuneCard>>& Cards() const { return _cards; }

 private:
  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnDisabled() override;

  void AllowPick(bool allowed);
  Routine FruitMachineAnimation(int card);
  Routine ShowPrizes(TowerOfFortuneCardData prize, bool isLast);
  void SetUpReward(const TowerOfFortuneCardData& reward);
  void CountPrize();
  void SetUpLevel();
  void ShowFloorTip(int floor);
  void LeftFloorTip(int index);
  void ShowTutorialsIfNeeded();

  std::vector<Ref<TowerOfFortuneCard>> _cards;
  int _cardClickedId = 0;
  bool _canPick = false, _skipped = false;
  std::vector<int> _bombs;  // The places that show a bomb while the player goes on.
  std::optional<TowerOfFortuneCardData> _uncounted;  // The prize that flies to its counter.
  Ref<TowerOfFortuneBottomBar> _bottomBar;
  Ref<TowerOfFortuneAudio> _audio;
  Ref<TowerOfFortuneSkipDelays> _skipDelays;
  Ref<TowerOfFortuneOnboarding> _onboarding;

  std::vector<Ref<SceneObject>> cardPositionList;
  Template<TowerOfFortuneCard> _cardTemplate;
  Ref<RectTransform> _cardTargetTransform, SignNode;
  Ref<Button> _randomButton;
  Ref<Text> _currnetNum, _rewardText, _rewardCountText, _floorTipText, _leftFloorTipText;
  Ref<Image> currentExpImage;
  Ref<SceneObject> _currnetRewards, _floorTipPanel, _leftFloorTipPanel, _content;
  Ref<TowerOfFortuneMiddleIcon> _middleIcon;
  Ref<TowerOfFortuneSpecialCustomCard> _specialCard;  // Replaces `_middleIcon`.
  Ref<ScrollView> _scrollRect;
  std::vector<Ref<TowerOfFortuneFloorMark>> _level;
  LocalizationKey _securityKey = "tower.tip.safe", _rewardKey = "tower.tip.supply",
                  _floorKey = "tower.floorOf";
  FIELDS(cardPositionList, _cardTemplate, _cardTargetTransform, SignNode, _randomButton,
         _currnetNum, _rewardText, _rewardCountText, _floorTipText, _leftFloorTipText,
         currentExpImage, _currnetRewards, _floorTipPanel, _leftFloorTipPanel, _middleIcon,
         _specialCard, _scrollRect, _content, _level, _securityKey, _rewardKey, _floorKey)
};
