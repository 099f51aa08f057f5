#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

// One medal, which is shadowed until it has been won. On a player's own profile a tap tells how to
// win it.
class MedalItem final : public ui::Widget {
 public:
  // `from` is the last place of the weekly tournament that brings the medal, or 0.
  void Setup(const Def<MedalData>& medal, bool won, Def<TournamentData> tournament, int from);
  // Only the picture.
  void Setup(const Asset<Sprite>& icon);
  void SetupPopUp();

 private:
  void Wire(Wiring& w) override;

  bool _won = false;
  Def<TournamentData> _data;
  int _from = 0;

  Ref<Image> _icon;
  Ref<Text> _description, _noneText;
  Ref<SceneObject> _glow;
  FIELDS(_icon, _description, _noneText, _glow)
};

// How a medal is won.
class MedalRequirementWindow final : public GameScreen::Window {
 public:
  void Setup(const Asset<Sprite>& icon, bool won, const Def<TournamentData>& tournament,
             int minPosition);

 private:
  Ref<Image> _icon, _iconmask;
  Ref<Text> _medalRequirement;
  LocalizationKey _winChallengekey = "medals.winChallenge",
                  _finishTopTournament = "medals.finishTop",
                  _finishFirstInTournament = "medals.finishFirst";
  FIELDS_AND(GameScreen::Window, _icon, _iconmask, _medalRequirement, _winChallengekey,
             _finishTopTournament, _finishFirstInTournament)
};

// Announces a medal that has just been won.
class MedalRewardWindow final : public GameScreen::Window {
 public:
  void Setup(const MedalData& medal);
  void Disable();
  void PlaySound();

 private:
  void Wire(Wiring& w) override;

  Ref<Image> _icon;
  Ref<Text> _title;
  FIELDS_AND(GameScreen::Window, _icon, _title)
};
