#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/world/event.h"
#include "ui/kit/marks.h"

class StarListItem;

// The slot of a commander beside a tank: who he is, and whether he serves on the equipped tank.
class CommanderCustomItem final : public ui::Widget {
 public:
  enum class CommanderCustomState { StayTuned, CommingSoon, Lock, Rest, Active };

  // The slot has been tapped, unless it is empty.
  Event<CommanderCustomItem&> Chosen;

  void Setup(const Def<CommanderData>& commander);
  void SetEmpty();
  void Refresh();
  void SetSelect(bool selected);
  void SelectOnClick();
  // Opens the commander's page.
  void Select();

  const Def<CommanderData>& Commander() const { return _roleInfo; }
  UniqueId CommanderId() const;
  CommanderCustomState State() const { return curState; }
  bool IsEmpty() const { return !_roleInfo; }
  bool CanClick() const { return curState != CommanderCustomState::StayTuned; }
  SceneObject& TutorialHandTip() const { return *_tutorialHandTip; }

 private:
  void Wire(Wiring& w) override;
  void SetState(CommanderCustomState state);
  void ShowLoan();

  Def<CommanderData> _roleInfo;
  CommanderCustomState curState = CommanderCustomState::StayTuned;

  Ref<Image> _face, _icon;
  Ref<Text> _name;
  Ref<SceneObject> _cardPanel, _emptyPanel, _displayObj, _lockedObj, _lockedCommingSoonObj,
      _selectObj, _alertCanUp, _tutorialHandTip;
  Ref<StarListItem> _stars;
  Ref<ui::TimerChip> _loanTime;
  Ref<ui::RedDot> _alert;
  FIELDS(_face, _icon, _name, _cardPanel, _emptyPanel, _displayObj, _lockedObj,
         _lockedCommingSoonObj, _selectObj, _alertCanUp, _tutorialHandTip, _stars, _loanTime,
         _alert)
};
