/*
 * Declares the cell that stands for one tournament in the list. The owner calls `Setup` once with
 * a definition and later `Refresh`, which reads the player's standing again for the same
 * tournament. The cell doesn't select itself: it raises `EventItemSelected` and waits for
 * `SetSelected`, so that the owner can keep a single cell marked.
 */
#pragma once

#include "engine/world/event.h"
#include "platform/localization/localization_key.h"
#include "ui/widget.h"

// One tournament of the list. Its picture has colours once its medal has been won. A tap on a
// locked one tells what is missing.
class TournamentItem final : public ui::Widget {
 public:
  // Raised on each tap, also on a locked cell or one that is already selected.
  Event<TournamentItem&> EventItemSelected;

  void Setup(const Def<TournamentData>& tournament);
  // Passes a copy, so that `Setup` doesn't assign `_tournamentData` from a reference to itself.
  void Refresh() { Setup(Def(_tournamentData)); }
  void TournamentSelected();
  void SetSelected(bool selected);
  void RequirementClose();

  const Def<::TournamentData>& Data() const { return _tournamentData; }
  SceneObject& TutorialObject() const { return *_tutorialObject; }

 private:
  // One line of the requirements: its text and a check mark that shows when it is met.
  struct Requirement {
    Ref<SceneObject> panel, checkMark;
    Ref<Text> text;
    FIELDS(panel, checkMark, text)
  };

  void Wire(Wiring& w) override;
  void ShowReward();
  void ShowStatus();
  void ShowRequirements();
  static void Show(const Requirement& requirement, std::string text, bool isMet);

  Def<::TournamentData> _tournamentData;
  // Worked out in `Setup` and kept for `SetSelected`, so it is as old as the last refresh.
  bool _isLocked = false;

  Ref<Text> _title, _cardText, _integralReward, _cardsReward, _thirdRewardText, _status;
  Ref<Image> _thumb, _thirdRewardImage;
  Ref<SceneObject> _thirdRewardContent, _statusBg, _freeLabel, _lockedBg, _selected,
      _contentRectTransform, _requirementPanel, _tutorialObject;
  Requirement _tournamentRequirementTank, _tournamentRequirementMedal;
  LocalizationKey _tournamentTitleKey = "tournament.item", _inProgressKey = "tournament.inProgress",
                  _rewardKey = "tournament.rewardWaits", _endedKey = "tournament.ended",
                  _tournamentRequirementTankTierkey = "tournament.needsTank";
  FIELDS(_title, _cardText, _integralReward, _cardsReward, _thirdRewardText, _status, _thumb,
         _thirdRewardImage, _thirdRewardContent, _statusBg, _freeLabel, _lockedBg, _selected,
         _contentRectTransform, _requirementPanel, _tutorialObject, _tournamentRequirementTank,
         _tournamentRequirementMedal, _tournamentTitleKey, _inProgressKey, _rewardKey, _endedKey,
         _tournamentRequirementTankTierkey)
};
