/*
 * Gives each menu event its own method, which hands a clip field to the shared Play. Play counts
 * the request, forgets the clips it has noted once the time has moved on, and starts the clip only
 * if it is not among those already begun at this moment. The clips get their defaults when the
 * object is built, and OnCreated then makes the source that they all sound on, so that source must
 * exist before the first sound. Callers reach the one instance through ui::Sounds.
 */
#pragma once

#include "core/app/singleton.h"
#include "core/audio/audio_clip_info.h"
#include "ui/fwd.h"

// Plays the sounds of the menus, all on one source. They overlap freely, but each begins at most
// once a frame:
//   ui::Sounds().PlayBackButton();
class GarageAudio final : public Framework::AutoCreateSingleton<GarageAudio> {
 public:
  using Clip = Framework::AudioClipInfo;

  void PlayTabsAndJoinButtons() { Play(_tabsAndJoinButtons); }
  void PlayBackButton() { Play(_backButton); }
  void PlayBattleButtonSound() { Play(_battleButton); }
  void PlayBottomBarButtons() { Play(_bottomBarButtons); }
  void PlayCoinsBuySpendButton() { Play(_coinsBuySpendButton); }
  void PlayDiamondsBuySpendButton() { Play(_diamondsBuySpendButton); }
  void PlaySideBarButtons() { Play(_sideBarButtons); }
  void PlayOpenSideBar() { Play(_openSideBar); }
  void PlayPopUpOpen() { Play(_popUpOpen); }
  void PlayBackWithoutAnimation() { Play(_backWithoutAnimation); }
  void PlayScrollLists() { Play(_scrollLists); }
  void PlayOpenStore() { Play(_openStore); }
  void PlaySelectTank() { Play(_selectTank); }
  void PlaySelectUpgrade() { Play(_selectUpgrade); }
  void PlayClaimUpgrade() { Play(_claimUpgrade); }
  void PlayRewardSound() { Play(_rewardClip); }
  void PlayPiggyReward() { Play(_piggyReward); }
  void PlayeMedalRewardSound() { Play(_medalReward); }
  void PlayBattlePackFillingSound() { Play(_battlePackFilling); }
  void PlayBattlePackFullSound() { Play(_battlePackFull); }
  void PlayBattlePackRetreatingSound() { Play(_battlePackRetreating); }
  void PlayChestOpeningSimpleCard() { Play(_chestOpeningSimpleCard); }
  void PlayChestOpeningSpecialCard() { Play(_chestOpeningSpecialCard); }
  void PlayChestOpeningSpecialCardAnimation() { Play(_chestOpeningSpecialCardAnimation); }
  void TechUpgrageDone() { Play(_upgaradeDone); }
  void GashaponPlay() { Play(_gashaponPlay); }
  void GashaponReward() { Play(_gashaponReward); }
  void GashaponTriggerLuckyOne() { Play(_gashaponTriggerLuckyOne); }
  void GashaponTriggerLuckyTwo() { Play(_gashaponTriggerLuckyTwo); }

  // How many sounds have been played here.
  int PlayedCount() const { return _playedCount; }

  // Some callers play these on a source of their own.
  Clip _tabsAndJoinButtons = Named("tab");
  Clip _backButton = Named("back");
  // Besides its own sound, this clip gives the shared source its mixer group when OnCreated makes
  // it.
  Clip _battleButton = Named("battle");
  Clip _bottomBarButtons = Named("tap");
  Clip _coinsBuySpendButton = Named("coins");
  Clip _diamondsBuySpendButton = Named("gems");
  Clip _sideBarButtons = Named("tap");
  Clip _openSideBar = Named("slide");
  Clip _popUpOpen = Named("open");
  Clip _backWithoutAnimation = Named("close");
  Clip _scrollLists = Named("tick");
  Clip _openStore = Named("store");
  Clip _selectTank = Named("clank");
  Clip _selectUpgrade = Named("select");
  Clip _claimUpgrade = Named("upgrade");
  Clip _rewardClip = Named("reward");
  // Several fields share a name, as this one does with the coins button. Each still holds a Clip
  // of its own, so one can be changed without the other.
  Clip _piggyReward = Named("coins");
  Clip _medalReward = Named("fanfare");
  Clip _battlePackFilling = Named("fill");
  Clip _battlePackFull = Named("reward");
  Clip _battlePackRetreating = Named("slide");
  Clip _chestOpeningSimpleCard = Named("card");
  Clip _chestOpeningSpecialCard = Named("fanfare");
  Clip _chestOpeningSpecialCardAnimation = Named("shimmer");
  Clip _upgaradeDone = Named("upgrade");
  Clip _gashaponReward = Named("reward");
  Clip _gashaponPlay = Named("spin");
  Clip _gashaponTriggerLuckyOne = Named("shimmer");
  Clip _gashaponTriggerLuckyTwo = Named("fanfare");
  Ref<AudioSource> _buttonPressAudioSource;

 private:
  // Named("tab") refers to "audio/ui/tab". It is static because the fields above call it while the
  // object is still being built.
  static Clip Named(std::string_view sound);
  void OnCreated() override;
  // The count goes up before the check for repeats: three tabs that ask for one clip in the same
  // frame add 3 to it, though a single sound begins.
  void Play(const Clip& clip);

  int _playedCount = 0;
  // The time of the latest request. Play swaps in the current time and clears `_begun` when the
  // two differ, so this relies on the time standing still within a frame.
  RealTime _begunAt;
  // Holding the clips themselves keeps them alive, so a new clip cannot take the address of one
  // that is still listed.
  std::vector<std::shared_ptr<AudioClip>> _begun;
  FIELDS(_tabsAndJoinButtons, _backButton, _battleButton, _bottomBarButtons, _coinsBuySpendButton,
         _diamondsBuySpendButton, _sideBarButtons, _openSideBar, _popUpOpen, _backWithoutAnimation,
         _scrollLists, _openStore, _selectTank, _selectUpgrade, _claimUpgrade, _rewardClip,
         _piggyReward, _medalReward, _battlePackFilling, _battlePackFull, _battlePackRetreating,
         _chestOpeningSimpleCard, _chestOpeningSpecialCard, _chestOpeningSpecialCardAnimation,
         _upgaradeDone, _gashaponReward, _gashaponPlay, _gashaponTriggerLuckyOne,
         _gashaponTriggerLuckyTwo)
};

namespace ui {
GarageAudio& Sounds();
}
