#pragma once

#include <memory>

#include "data/fwd.h"
#include "metagame/records/fwd.h"
#include "ui/screens/dismiss_guard.h"
#include "ui/window.h"

class ButtonHelpRequested;
class ChestContents;
class FlashFeedback;
class HeldChest;
namespace ui {
class PriceButton;
}

// The popup of one chest slot: what the chest may hold, and the ways to unlock and open it.
class ChestOpeningPopUp final : public GameScreen::Window {
 public:
  // The popup must be shown already. `startOpening` offers to start the unlocking.
  void Init(int slotClicked, bool startOpening, bool isTutorial);
  // How long the chest takes to unlock without VIP.
  TimeSpan ChestTierTime() const;

  // The controls (chest_claims.cpp).
  void StartOpeningChest();
  void BuyChest();
  void ClaimChest();

  void RightArrow() { MoveTo(NeighbourSlot(1)); }
  void LeftArrow() { MoveTo(NeighbourSlot(-1)); }
  void RequestHelpForClan();
  void ShowStorePremiumSection();
  void ClosePopupIfLastBox();

  void Show() override;
  void Dismiss() override;

 private:
  enum class Mode { Start, Counting, Ready };

  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnFrame() override;

  // Null when the slot is empty, or holds another chest by now.
  const HeldChest* Held() const;
  Mode CurrentMode() const;
  TimeSpan TimeLeft() const;
  int NeighbourSlot(int direction) const;
  void MoveTo(int slot);
  void Close();

  void ShowMode();
  void ShowDurations();
  void ShowTimeLeft();
  void ShowClanHelp();

  bool IsBusy() const;
  void OpenTutorialChest(int secondsLeft);
  // Without a price, the chest must be ready.
  void OpenOnServer(std::optional<int> price);

  int _slotClicked = -1, _priceValue = 0;
  Def<ChestData> _slotData;
  bool _startOpening = false, _isTutorial = false;
  Mode _mode = Mode::Start;
  int64_t _shownSecond = -1;
  GameScreen::DismissGuard _tutorialGuard;

  Ref<Text> _title, _openingTime, _deliverTimeNoVip, _deliverTimeVip, _vipChestSpeed;
  Ref<Image> _stage, _chestThumbnail;
  Ref<ChestContents> _contents;
  Ref<SceneObject> _specialPrizesPanel, _medalPrizes, _timersPanel, _openTimeText,
      _otherChestOpening, _readyToOpenText, _actionBlocker, _buttonHighlight;
  Ref<CanvasGroup> _noPremiumCanvasGroup;
  Ref<Button> _startOpeningButton, _openButton, _closeButton, _isPremiumGoButton,
      _buttonRequestHelp, _leftArrow, _rightArrow;
  Ref<ui::PriceButton> _openNowButton;
  Ref<ButtonHelpRequested> _buttonRequestedHelp;
  Ref<FlashFeedback> _flash;
  LocalizationKey _openNowKey = "chests.openNow";
  FIELDS_AND(GameScreen::Window, _title, _openingTime, _deliverTimeNoVip, _deliverTimeVip,
             _vipChestSpeed, _stage, _chestThumbnail, _contents, _specialPrizesPanel, _medalPrizes,
             _timersPanel, _openTimeText, _otherChestOpening, _readyToOpenText, _actionBlocker,
             _buttonHighlight, _noPremiumCanvasGroup, _startOpeningButton, _openButton,
             _closeButton, _isPremiumGoButton, _buttonRequestHelp, _leftArrow, _rightArrow,
             _openNowButton, _buttonRequestedHelp, _flash, _openNowKey)
};
