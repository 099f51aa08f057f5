// The full-screen view in which chests are opened. See docs/chests.md.
#pragma once

#include <functional>
#include <optional>
#include <vector>

#include "core/assets/asset_id.h"
#include "data/fwd.h"
#include "metagame/records/common/chest_rewards.h"
#include "ui/screens/back_key.h"
#include "ui/window.h"

class CardGrid;
class ChestOpener;
class ChestOpeningBGView;
class RewardItemData;
namespace engine {
class Camera;
class ObjectTemplate;
class RawImage;
}  // namespace engine
namespace ui {
class CurrencyPill;
class RewardTile;
}  // namespace ui

// Shows a crate opening on the garage's chest stand, and then hands the rewards to the reveal
// popup. It only shows: the caller has asked the server and paid the player. It closes itself after
// the last reveal.
class ChestOpeningView : public GameScreen::Window, public GameScreen::IBackKeyHandler {
 public:
  using ChestRewards = HandlerResponses::ChestRewards;

  Event<> EventOpenView, EventCloseView;
  // Called before each further chest or page. Whoever sets it also clears it.
  std::function<void()> EventOpenNextChest;

  // Starts an opening. With `skillAll` there is no crate, and the cards appear face up. The rewards
  // may be given before or after this call. Without a chest it only shows the background.
  void ShowChestView(const Def<ChestData>& slotData, bool appendWindow = true,
                     bool skillAll = false);
  // `techTreePoints` replaces the record's own.
  void ShowRewards(ChestRewards rewards, int techTreePoints);
  // Does the same as `ShowChestView` and `ShowRewards`, but without a crate. If another chest is
  // being opened, this one follows.
  void ShowChestOpeningWithChestData(ChestRewards rewards, const Def<ChestData>& chestData,
                                     bool appendWindow = true);
  // Opens each chest in turn, with the crate of its `chestId`, after any that is being opened.
  void ShowMultipleChestsView(std::vector<ChestRewards> chestRewardsList);
  // Like `ShowMultipleChestsView`, but the caller shows the first chest of the list.
  void SetMultipleChests(std::vector<ChestRewards> chestRewardsList);
  void ShowNextChest();
  // Opens a model of the caller's in the shown view. It needs no `ChestOpener` of its own.
  void SpawnChest(const ObjectTemplate& model);
  // Lays the rewards out in the shown view itself, without a crate and without the reveal popup.
  void ShowPassportRewards();

  // Cuts the crate's opening short, and has the cards appear face up.
  void SkipAnim();
  // Lays the cards out in the view, without presenting the special prizes one by one.
  virtual void SkipAnimation();
  void OnBackgroundClick();
  // Closes the view after a failed request.
  void Failed(bool showMessage);
  void CloseView();
  // Despite their names, the first lets the back key close the next opening, and the second does
  // not.
  void DisableBacks() { _allowEscape = true; }
  void EnableBacks() { _allowEscape = false; }

  // Whether the view is on the stack of screens.
  bool IsOpen() const;
  const std::optional<ChestRewards>& RewardsReceived() const { return _rewardsReceived; }
  ChestOpener* Crate() const;
  ChestOpeningBGView& Background() const;
  // The coupon that is shown below the cards that the view lays out itself.
  UniqueId HasCouponsId() const { return _hasCouponsId; }
  void SetHasCouponsId(UniqueId id);

  void Show() override;
  void Dismiss() override;
  // Cuts the presentation short, so that the player still sees what he has got.
  void OnBackKey() override;

 protected:
  struct Opening {
    AssetSystem::ObjectTemplateId crate;
    std::string title;
    Color light;
    bool skipAll = false;
  };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnDisabled() override;
  virtual void EnableChest();
  virtual void DisableChest();

  void Begin(Opening opening, bool appendWindow);
  void Append();
  // Ends the running routine of the view, and starts this one.
  void Run(Routine routine);
  Routine AnimateCards();

  bool _skip = false;
  bool _appendsLater = false;  // The next chest waits until the rewards on show are closed.

 private:
  bool IsOpening() const;
  Routine Play(Opening opening);
  Routine OpenCrate();
  Routine Reveal(bool turnCards);
  Routine FinishChest();
  void PlaceCrate(const ObjectTemplate& model);
  void RemoveCrate();
  void PauseHall(bool paused);
  void ShowListed(size_t index, bool appendWindow);
  void ShowCount();

  // in_view_reveal.cpp
  Routine PlaceSpecialPrize(RewardItemData prize, float delay);
  Routine PlaySpecialAnimation(RewardItemData prize);
  void PlaceCard(const RewardItemData& reward);
  void ShowCurrencies();
  void HidePrizes();

  std::optional<ChestRewards> _rewardsReceived;
  std::optional<Opening> _waitingOpening;  // Starts when the view is shown.
  std::vector<ChestRewards> _multipleChestRewardsList;
  size_t _multipleIndex = 0;  // The index of the next chest.
  Ref<ChestOpener> _chestOpener;
  Ref<Camera> _pausedCamera;  // Switched off while the background hides the hall.
  RoutineHandle _running;
  std::vector<Ref<SceneObject>> _rewards;
  UniqueId _hasCouponsId;
  bool _skipflop = false;

  Ref<ChestOpeningBGView> _background;
  Ref<RawImage> _cameraGo;
  Ref<Text> _chestTitle, _chestCount, _newItemText;
  Ref<SceneObject> _loadingBlock, _prizesPanel, _specialPanel, _lastPanel;
  Ref<ui::CurrencyPill> _softCurrencyPanel, _hardCurrencyPanel, _techTreePointsPanel, _couponsPanel;
  Ref<CardGrid> _cardGrid;
  Template<ui::RewardTile> _cardItem;
  Ref<ui::RewardTile> _specialCard;
  Ref<Button> _confirmButton, _skipAnimationButton;
  LocalizationKey _newPatternKey = "chests.newPattern", _newDecalKey = "chests.newDecal",
                  _newMedalKey = "chests.newMedal", _newEnergyKey = "chests.newEnergy",
                  _newAmmoKey = "chests.newAmmo", _errorKey = "chests.error",
                  _countKey = "chests.count";
  FIELDS_AND(GameScreen::Window, _background, _cameraGo, _chestTitle, _chestCount, _newItemText,
             _loadingBlock, _prizesPanel, _specialPanel, _lastPanel, _softCurrencyPanel,
             _hardCurrencyPanel, _techTreePointsPanel, _couponsPanel, _cardGrid, _cardItem,
             _specialCard, _confirmButton, _skipAnimationButton, _newPatternKey, _newDecalKey,
             _newMedalKey, _newEnergyKey, _newAmmoKey, _errorKey, _countKey)
};
