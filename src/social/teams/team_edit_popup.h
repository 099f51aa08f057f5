#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/controls/dropdown.h"
#include "engine/canvas/controls/input_field.h"
#include "ui/window.h"

// Creates a team, or lets its leader change its name and its tier.
class TeamEditPopup final : public GameScreen::Window {
 public:
  static constexpr int MaxNameLen = 20;

  // For a new team. The caller appends the popup afterwards.
  void SetupCreateTeam(std::string_view nickName);
  void Show() override;
  void Dismiss() override;
  void CreateTeam();
  void UpdateTeamInfo();

 private:
  void Wire(Wiring& w) override;
  void OnCreated() override;
  void OnTeamChanged();
  void OnRefused();
  void StopWaiting();
  // Whether the player's team has the name and the tier that the form shows.
  bool HasTeamAsAsked() const;
  void TierChanged(int index);
  void SelectTier(int tier);
  void SetRewardInfo(int tier);
  Routine Jump(Ref<Text> number, int start, int end);
  // An empty key if the name may be tried.
  LocalizationKey FaultOfName() const;
  void ShowWarning(const LocalizationKey& fault);
  bool ConditionCheck() const;
  Def<ModeData> Mode() const;
  int Tier() const;

  bool _waiting = false;

  Ref<InputField> _nickNameIF;
  Ref<Text> _messageWarning, _title, _reward1Num, _reward2Num, _fee;
  Ref<Dropdown> _tierDropdown;
  Ref<Image> _rewardItem;
  Ref<SceneObject> _ImageFlashContent;
  Ref<Button> _createButton, _updateButton;
  LocalizationKey _tierKey = "tankList.tier", _defaultRoomNameKey = "team.defaultName",
                  _createRoomKey = "team.create", _editRoomKey = "team.edit";
  FIELDS_AND(GameScreen::Window, _nickNameIF, _messageWarning, _title, _reward1Num, _reward2Num,
             _fee, _tierDropdown, _rewardItem, _ImageFlashContent, _createButton, _updateButton,
             _tierKey, _defaultRoomNameKey, _createRoomKey, _editRoomKey)
};
