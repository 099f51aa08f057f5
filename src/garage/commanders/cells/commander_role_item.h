#pragma once

#include "core/definitions/def.h"
#include "data/fwd.h"
#include "engine/canvas/scrolling/list_view.h"
#include "ui/kit/marks.h"

class StarListItem;

// Opens a commander wherever one is tapped: his page, the preview of one who is still to come, or a
// word on the level that opens the commanders.
void OpenCommander(const Def<CommanderData>& commander);

// One card of the commanders' page.
class CommanderRoleItem final : public ui::Cell {
 public:
  // Without a commander, this is the last card of the row, which announces that more will follow.
  void Setup(const Def<CommanderData>& commander);
  void Select();
  const Def<CommanderData>& Commander() const { return _commander; }
  // For the tutorial.
  SceneObject& TutorialHandTip() const { return *_tutorialHandTip; }

  // The loan on this card has run out.
  Event<> ExpireEvent;

 private:
  void Wire(Wiring& w) override;
  void Refresh();
  void ShowState();

  Def<CommanderData> _commander;

  Ref<SceneObject> _cardPanel, _emptyPanel, _tutorialHandTip;
  Ref<Image> _face, _icon;
  Ref<Text> _titleText, _levelText, _statusText, _experienceCardText;
  Ref<StarListItem> _starPanel;
  Ref<ui::TimerChip> _countdown, _loanTime;
  Ref<ui::RedDot> _alert;
  Ref<ui::LockCover> _lock;
  FIELDS_AND(ListCell, _cardPanel, _emptyPanel, _tutorialHandTip, _face, _icon, _titleText,
             _levelText, _statusText, _experienceCardText, _starPanel, _countdown, _loanTime,
             _alert, _lock)
};
