#pragma once

#include "core/audio/audio_clip_info.h"

namespace engine {
class AudioMixer;
}

// The sounds of a battle that come from no place, and the switch of its mixer. The HUD holds it.
class BattleAudio final : public Component {
 public:
  // Creates the component with the shipped sounds, as a child of `owner`.
  static BattleAudio& CreateUnder(SceneObject& owner);

  void PlayButtonPressed() { PlayOnButtons(_buttonPressedClip); }
  void PlayPopUpOpen() { PlayOnButtons(_popUpOpen); }
  void PlayPopUpClose() { PlayOnButtons(_closePopUp); }
  void PopupSound() { PlayOnButtons(_popupClip); }

  void PlayReloadSound() { PlayEvent(_reloadCompletedClip); }
  void PlayPickUpItem() { PlayEvent(_pickUpItemClip); }
  void PlayCountdownTime() { PlayEvent(_countdownClip); }
  void PlayRespawn() { PlayEvent(_respawnClip); }
  void PlayRewardSound() { PlayEvent(_rewardClip); }
  void PlayBountryWarDoubleReward() { PlayEvent(_uiFallDown); }
  void PlayRegeneration() { PlayEvent(_regenerationClip); }
  void PlayDiamonds() { PlayEvent(_uiDiamondsClip); }
  void PlayCoinsSound() { PlayEvent(_coinsClip); }
  void PlayUiTabsJoinSound() { PlayEvent(_uiTabsJoin); }
  void PlayUiTankSelectSound() { PlayEvent(_uiTankSelect); }
  // Both also silence the battlefield and its music.
  void PlayBattleVictory() { EndWith(_uiBattleVictory); }
  void PlayBattleDefeated() { EndWith(_uiBattleDefeated); }
  // `team` is true for the flag of the player's own team.
  void PlayFlagSound(bool team);

  void PlayUavSound();
  void KillStart();
  void PlayEmp(bool play);
  void TankMoveStar();
  void TankMoveStop();
  void TankExprolsionStar();
  void TankExprolsionStop();

  void ToggleScope(bool scoped);
  // The player's own shot drowns the rest for half a second.
  void TankFiredEffect();

 private:
  using Clip = Framework::AudioClipInfo;

  void OnCreated() override;
  void OnDestroyed() override;

  void PlayOnButtons(const Clip& clip) const;
  void PlayEvent(const Clip& clip) const;
  void EndWith(const Clip& clip);
  Routine HoldFireSnapshot();
  void UpdateSnapshots() const;

  Clip _reloadCompletedClip, _pickUpItemClip, _buttonPressedClip, _countdownClip, _respawnClip,
      _popUpOpen, _closePopUp, _rewardClip, _coinsClip, _flagClip, _flagEnemyClip, _popupClip,
      _uiTabsJoin, _uiTankSelect, _uiFallDown, _regenerationClip, _uiDiamondsClip, _uiBattleVictory,
      _uiBattleDefeated;
  Ref<AudioSource> _uavSource, _empSource, _flagSource, _tankMoveSource, _tankExprolsionSource,
      _kill, _march;
  Asset<AudioMixer> _inGameMixer;

  Ref<AudioSource> _buttonPressAudioSource, _gameEventsAudioSource;
  bool _scoped = false, _firing = false, _over = false;
  FIELDS(_reloadCompletedClip, _pickUpItemClip, _buttonPressedClip, _countdownClip, _respawnClip,
         _popUpOpen, _closePopUp, _rewardClip, _coinsClip, _flagClip, _flagEnemyClip, _popupClip,
         _uiTabsJoin, _uiTankSelect, _uiFallDown, _regenerationClip, _uiDiamondsClip,
         _uiBattleVictory, _uiBattleDefeated, _uavSource, _empSource, _flagSource, _tankMoveSource,
         _tankExprolsionSource, _kill, _march, _inGameMixer)
};
