#pragma once

#include "engine/world/event.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

class DynamicTournamentProgress;
class TournamentTrack;

// Shown after a tournament's battle, before the rewards: what it has changed in the run.
class TournamentFeedBack final : public ui::Widget {
 public:
  // The player has seen it.
  Event<> Continued;

  // The player's record still holds the run as it was before the battle.
  void Setup(UniqueId tournament, bool victory);

 private:
  void Wire(Wiring& w) override;
  void OnAssembled() override;
  void Continue();
  Routine PlaySounds(bool drives);

  Ref<Text> _tournamentTitle, _tournamentProgress, _MaxProgressText, _tournamentLoses;
  Ref<Image> _tournamentIcon;
  Ref<Slider> _progressSlider, _losesSlider;
  Ref<DynamicTournamentProgress> _wins, _loses;
  Ref<SceneObject> _winLerp, _loseLerp, _run;
  Ref<TournamentTrack> _track;
  LocalizationKey _tournamentLosesKey = "tournament.loses";
  FIELDS(_tournamentTitle, _tournamentProgress, _MaxProgressText, _tournamentLoses, _tournamentIcon,
         _progressSlider, _losesSlider, _wins, _loses, _winLerp, _loseLerp, _run, _track,
         _tournamentLosesKey)
};
