// The smaller parts of a run's window.
#pragma once

#include "core/audio/audio_clip_info.h"
#include "ui/widget.h"
#include "ui/window.h"

// The sounds of the tower.
class TowerOfFortuneAudio final : public ui::Widget {
 public:
  using Clip = Framework::AudioClipInfo;

  void PlayTopPanelFloorChanging() { Play(_topPanelFloorChanging); }
  void PlayMapFloorChanging() { Play(_mapFloorChaging); }
  void PlayCardsDrawn() { Play(_cardsDrawn); }
  void PlayCardFlipped() { Play(_cardFlipped); }
  void PlayRewardsGoingToBottomBar() { Play(_rewardsGoingToBottomBar); }
  void PlayPopupOpen() { Play(_popupOpen); }
  void PlayPopupClose() { Play(_popupClose); }
  void PlayNegativeFeedback() { Play(_negativeFeedback); }
  void PlayGetReward() { Play(_getReward); }
  // A little later, after the bang.
  void PlaySkullLaugh();

  // The tower has a music of its own, for which that of the menus fades out.
  void StartMusic();
  // Brings the menus' music back, at this volume.
  void StopMusic(float menusVolume = 1);

 private:
  static Clip Named(std::string_view sound);
  void OnCreated() override;
  void OnFrame() override;
  void Play(const Clip& clip);

  Clip _topPanelFloorChanging = Named("tick"), _mapFloorChaging = Named("slide");
  Clip _cardsDrawn = Named("deal"), _cardFlipped = Named("card");
  Clip _rewardsGoingToBottomBar = Named("shimmer"), _getReward = Named("reward");
  Clip _popupOpen = Named("open"), _popupClose = Named("close");
  Clip _negativeFeedback = Named("bang"), _skullLaugh = Named("laugh");
  Clip _backgroundLoop{"audio/music/tower", 1, "audio/music"};
  Ref<AudioSource> _audioSource, _music;
  FIELDS(_topPanelFloorChanging, _mapFloorChaging, _cardsDrawn, _cardFlipped,
         _rewardsGoingToBottomBar, _getReward, _popupOpen, _popupClose, _negativeFeedback,
         _skullLaugh, _backgroundLoop)
};

// Lies over the board while the prizes are shown. A tap cuts that short.
class TowerOfFortuneSkipDelays final : public ui::Widget {
 public:
  Event<> SkipDelays;

  // Call it when an answer has come.
  void Activate();
  void Deactivate() { SetActive(false); }
  void OnSkipDelays();

 private:
  void Wire(Wiring& w) override;

  GameTime _answered;
  int _clicks = 0;
  int CLICK_LIMIT = 1;  // So many taps are needed.
  FIELDS(CLICK_LIMIT)
};

// Explains the three kinds of floors.
class TowerOfFortuneOnboarding final : public ui::Widget {
 public:
  // `index` is 0 for the normal floor, 1 for the lucky floor, and 2 for the super-lucky floor. If
  // the window is hidden, the delay begins when it is shown.
  void ShowOnboarding(int index, bool disableTopCell, bool withDelay);
  // Turns the page, or closes the explanation after the last.
  void Next();
  void Close();
  bool IsOpen() const { return _panel->ActiveSelf(); }

 private:
  struct Request {
    int index;
    bool disableTopCell;
  };

  void Defaults() override;
  void Wire(Wiring& w) override;
  void OnEnabled() override;
  void OnDisabled() override { _waiting.reset(); }
  Routine ActivateWithDelay();
  void Activate(Request request);

  std::optional<Request> _waiting;
  int _index = 0, _page = 0;
  GameTime _pageShown;

  Ref<SceneObject> _panel;
  Ref<Button> _backdropButton, _nextButton;
  Ref<Text> _title, _text;
  // The floors that the explanations are about, and what they hold.
  std::vector<Ref<SceneObject>> _topCells, _onboardingElements;
  std::vector<LocalizationKey> _titleKeys, _textKeys;
  LocalizationKey _secondPageKey = "tower.explain.bomb";
  float timeToWait = 0.6f;
  FIELDS(_panel, _backdropButton, _nextButton, _title, _text, _topCells, _onboardingElements,
         _titleKeys, _textKeys, _secondPageKey, timeToWait)
};
