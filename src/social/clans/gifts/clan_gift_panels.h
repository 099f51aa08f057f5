// The gifts that clan members cause for each other, a tab of what the clan shares.
#pragma once

#include "platform/localization/localization_key.h"
#include "social/clans/clan_gift_manager.h"
#include "ui/widget.h"
#include "ui/widgets/scrolling/bound_list.h"

namespace ui {
class TimerChip;
}

// A cell knows its gift by id and leaves the claim itself to whoever binds ClaimClicked.
class ClanGiftListItem final : public ui::Cell {
 public:
  Event<UniqueId> ClaimClicked;

  void Setup(const CachedClanGiftData& gift, std::string giverLine);
  // The cell's own button calls this before the manager has answered, so a claim that is shown may
  // still be undone by a new Setup.
  void SetClaimed(bool isClaimed);

 private:
  void Wire(Wiring& w) override;

  UniqueId _id;

  Ref<Text> _giftTitleText, _gifterText, _xpGivenText;
  Ref<Image> _iconImage;
  Ref<ui::TimerChip> _expirationText;
  Ref<Button> _claimButton;
  // Takes the place of _claimButton; SetClaimed shows exactly one of the two.
  Ref<SceneObject> _claimedButton;
  FIELDS_AND(ListCell, _giftTitleText, _gifterText, _xpGivenText, _iconImage, _expirationText,
             _claimButton, _claimedButton)
};

class ClanGiftsListPanel final : public ui::Widget {
 public:
  void RefreshList();
  void OnGiftClaimed(UniqueId id);

 private:
  void OnCreated() override;
  void OnEnabled() override { RefreshList(); }

  ui::BoundList<CachedClanGiftData> _clanGiftDatas;

  Template<ClanGiftListItem> _clanGiftTemplate;
  Ref<ListView> _scroller;
  Ref<SceneObject> _noClanGiftsPanel;
  // The first text takes the giver and the name of the source. The second, for clan war kills,
  // takes the giver and an amount.
  LocalizationKey _iapGiftKey = "clanGifts.bought", _clanWarKillsGiftKey = "clanGifts.destroyed";
  FIELDS(_clanGiftTemplate, _scroller, _noClanGiftsPanel, _iapGiftKey, _clanWarKillsGiftKey)
};

class SharedChestProgressBar final : public ui::Widget {
 public:
  void SetProgress(int currentProgressValue, int maxProgressValue);
  int CurrentProgress() const { return _progress; }
  int MaxProgress() const { return _maxValue; }

 private:
  // _maxValue is never below 1: it starts at 100, and SetProgress raises smaller values to 1.
  int _progress = 0, _maxValue = 100;

  Ref<Image> _progressBarFill;
  Ref<Text> _progressText;
  FIELDS(_progressBarFill, _progressText)
};

// The chest that the keys of all gifts fill, or one that is full.
class ClanGiftsSharedChestPanel final : public ui::Widget {
 public:
  void RefreshPanel();
  void ClaimChest();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { RefreshPanel(); }

  // The first full chest at the last refresh, or an empty id when none is full, in which case
  // ClaimChest does nothing.
  UniqueId _claimable;

  Ref<Text> _chestTitle;
  Ref<Image> _chestImage;
  Ref<SharedChestProgressBar> _progressBar;
  Ref<Button> _claimButton;
  // These are opposites: the hint shows while no chest is full, the effect once one can be
  // claimed.
  Ref<SceneObject> _hintPanel, _readyEffect;
  Ref<ui::TimerChip> _expiresInText;
  LocalizationKey _clanChestTitleKey = "clanGifts.chest";
  FIELDS(_chestTitle, _chestImage, _progressBar, _claimButton, _hintPanel, _readyEffect,
         _expiresInText, _clanChestTitleKey)
};

// All of it, with the time that is left and the choice whether others learn the player's name.
class ClanGiftsPanel final : public ui::Widget {
 public:
  void OpenInfoPopup();
  void CloseInfoPopup();
  void OnToggleClicked();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnEnabled() override { ShowTime(); }
  void OnDisabled() override;
  // Hides the chip when the end has passed; otherwise it counts down and hides the chip when the
  // count ends.
  void ShowTime();

  Ref<ui::TimerChip> _remainingDuration;
  Ref<SceneObject> _infoPopup;
  // Holds the choice while the popup is open. OpenInfoPopup loads it from the profile, and
  // CloseInfoPopup sends it if it differs.
  Ref<Toggle> _showNameToggle;
  Ref<Button> _infoButton, _closeInfoButton;
  Ref<ClanGiftsListPanel> _list;
  Ref<ClanGiftsSharedChestPanel> _chest;
  FIELDS(_remainingDuration, _infoPopup, _showNameToggle, _infoButton, _closeInfoButton, _list,
         _chest)
};
