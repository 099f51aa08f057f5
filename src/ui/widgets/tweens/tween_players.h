// Components that play tween actions on their own object, and two that only pass moments on.
#pragma once

#include "engine/canvas/events/pointer_handlers.h"
#include "ui/widget.h"
#include "ui/widgets/tweens/tween_action.h"

// Plays when code asks. An index outside the list raises a range error.
class UITween_ActionPlayer final : public ui::Widget {
 public:
  void PlayActions();
  void PlayActionByName(std::string_view name);
  void PlayActionByID(int index) { Play(ActionAt(index)); }
  void StopActions();
  void StopActionByName(std::string_view name);
  void StopActionByID(int index) { ActionAt(index).Stop(); }

  // The position in this list is the ID that the methods above take.
  std::vector<UITween_Action> Actions;

 private:
  // Takes the rest state at creation, unless an earlier play has already done so.
  void OnCreated() override { GetExecution(); }
  void OnLateFrame() override;
  // Makes the execution on first use, so that a play requested before OnCreated works too. The
  // rest state is then the state of the object at that moment.
  UITween_ActionExecution& GetExecution() {
    return Execution ? *Execution : Execution.emplace(Object());
  }
  // The reference points into `Actions`, so it must not be kept while the list changes.
  UITween_Action& ActionAt(int index);
  void Play(UITween_Action& action);

  std::optional<UITween_ActionExecution> Execution;
  FIELDS(Actions)
};

// Plays at the moments of its object's life.
class UITween_OnEvent final : public ui::Widget {
 public:
  UITween_Action onEnabled, onCreated, onFirstFrame;

 private:
  void OnCreated() override;
  // `Play` touches the action but not the execution, so this doesn't depend on OnCreated having
  // run.
  void OnEnabled() override { Play(onEnabled); }
  void OnStart() override { Play(onFirstFrame); }
  void OnLateFrame() override;
  // Leaves an action without an effect unstarted.
  void Play(UITween_Action& action);

  // Shared by the three actions, which therefore start from the same rest state. Empty until
  // OnCreated.
  std::optional<UITween_ActionExecution> Execution;
  FIELDS(onEnabled, onCreated, onFirstFrame)
};

// Notices when the mouse or a finger comes over the object, and when it leaves.
class HoverWidget : public ui::Widget, public IPressHandler {
 protected:
  // Called once for each change, not once a frame.
  virtual void OnPointerEnter() = 0;
  virtual void OnPointerExit() = 0;

 private:
  // A subclass that overrides this must call it, or enter and exit are no longer noticed.
  void OnFrame() override;
  bool IsUnder(Vector2 pixel) const;

  // Starts as false, so a pointer already over the object in the first frame counts as entering.
  bool _hovered = false;
};

// Plays under the pointer.
class UITween_Button final : public HoverWidget {
 public:
  // Doesn't stop the other actions: a running PointerEnter goes on beside it.
  void OnPointerDown(const PointerEvent&) override { PointerDown.Play(); }
  void OnPointerUp(const PointerEvent&) override { PointerUp.Play(); }

  UITween_Action PointerDown, PointerUp, PointerEnter, PointerExit;

 private:
  void OnPointerEnter() override { PointerEnter.Play(); }
  void OnPointerExit() override { PointerExit.Play(); }
  // The state of the object at this moment is the rest state for all four actions.
  void OnStart() override { _execution.emplace(Object()); }
  void OnLateFrame() override;

  std::optional<UITween_ActionExecution> _execution;
  FIELDS(PointerDown, PointerUp, PointerEnter, PointerExit)
};

class UITween_EventHandler final : public ui::Widget {
 public:
  Hook<> onFirstFrame, onCreated, onEnabled, onDisabled;

 private:
  void OnCreated() override { onCreated.Raise(); }
  void OnEnabled() override { onEnabled.Raise(); }
  void OnStart() override { onFirstFrame.Raise(); }
  void OnDisabled() override { onDisabled.Raise(); }
  FIELDS(onFirstFrame, onCreated, onEnabled, onDisabled)
};

// Presses and clicks arrive through the press handler, but enter and exit come from the frame
// check of the base class.
class UITween_PointerHandler final : public HoverWidget {
 public:
  void OnPointerDown(const PointerEvent&) override { OnMouseDown.Raise(); }
  void OnPointerUp(const PointerEvent&) override { OnMouseUp.Raise(); }
  void OnPointerClick(const PointerEvent&) override { OnClick.Raise(); }

  Hook<> OnClick, OnMouseEnter, OnMouseExit, OnMouseDown, OnMouseUp;

 private:
  void OnPointerEnter() override { OnMouseEnter.Raise(); }
  void OnPointerExit() override { OnMouseExit.Raise(); }
  FIELDS(OnClick, OnMouseEnter, OnMouseExit, OnMouseDown, OnMouseUp)
};

// Only marks an object.
class UITween_CallBackAction final : public Component {};
