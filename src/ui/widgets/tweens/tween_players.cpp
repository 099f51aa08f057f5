/*
 * Starts tween actions and moves them on in each late frame through an execution, which holds the
 * rest state of the object. The late frame uses the execution without a check, so the components
 * make it beforehand, in OnCreated or OnStart. Hover is worked out every frame from the mouse and
 * the touches, and only a change of it reaches the subclasses.
 */
#include "ui/widgets/tweens/tween_players.h"

#include "engine/canvas/events/event_system.h"
#include "engine/canvas/rect_transform.h"
#include "engine/input/input.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(UITween_ActionPlayer)
    .Operation("PlayActions", &UITween_ActionPlayer::PlayActions)
    .Operation("StopActions", &UITween_ActionPlayer::StopActions);
REGISTER_COMPONENT(UITween_OnEvent);
REGISTER_COMPONENT(UITween_Button);
REGISTER_COMPONENT(UITween_EventHandler);
REGISTER_COMPONENT(UITween_PointerHandler);
REGISTER_COMPONENT(UITween_CallBackAction);

void UITween_ActionPlayer::PlayActions() {
  for (UITween_Action& action : Actions) Play(action);
}

void UITween_ActionPlayer::PlayActionByName(std::string_view name) {
  for (UITween_Action& action : Actions) {
    // Names may repeat: every match plays, and an unknown name does nothing.
    if (action.Name == name) Play(action);
  }
}

void UITween_ActionPlayer::StopActions() {
  for (UITween_Action& action : Actions) action.Stop();
}

void UITween_ActionPlayer::StopActionByName(std::string_view name) {
  for (UITween_Action& action : Actions) {
    if (action.Name == name) action.Stop();
  }
}

UITween_Action& UITween_ActionPlayer::ActionAt(int index) {
  // With two actions, 0 and 1 pass, while -1 and 2 throw.
  if (index >= 0 && index < std::ssize(Actions)) return Actions[index];
  throw RangeError(fmt::format("\"{}\" has no action {}", Object().Path(), index), "index");
}

void UITween_ActionPlayer::Play(UITween_Action& action) {
  // The rest state has to be renewed first, because the first frame is set from it.
  if (action.NewRestTranform) GetExecution().NewRestTransform(Object());
  GetExecution().SetFirstFrame(action);
  action.Play();
}

void UITween_ActionPlayer::OnLateFrame() {
  for (UITween_Action& action : Actions) Execution->UpdateAction(action);
}

void UITween_OnEvent::OnCreated() {
  // Taken before any action has moved the object.
  Execution.emplace(Object());
  Play(onCreated);
}

void UITween_OnEvent::Play(UITween_Action& action) {
  // The seed is the distance from the origin without its fraction: an object at (3, 4, 0) passes
  // 5.
  if (action.Effect) action.Play(TruncateToInt(glm::length(Object().Position())));
}

void UITween_OnEvent::OnLateFrame() {
  for (UITween_Action* action : {&onEnabled, &onCreated, &onFirstFrame})
    Execution->UpdateAction(*action);
}

bool HoverWidget::IsUnder(Vector2 pixel) const {
  if (!RectOf(*this).ContainsScreenPoint(pixel)) return false;
  // Being inside the rectangle is not enough: an object of another branch that takes the hit there
  // ends the hover.
  const SceneObject* hit = Service<EventSystem>().Hit(pixel);
  return hit && hit->IsChildOf(Object());
}

void HoverWidget::OnFrame() {
  const Input& input = Service<Input>();
  const bool hovered = IsUnder(input.MousePosition()) ||
                       std::ranges::any_of(input.Touches(), [&](const Touch& touch) {
                         // A finger that has just been lifted no longer counts.
                         return !touch.IsOver() && IsUnder(touch.position);
                       });
  // Stores the new state first, then reports it only if it differs from the old one.
  if (std::exchange(_hovered, hovered) != hovered) hovered ? OnPointerEnter() : OnPointerExit();
}

void UITween_Button::OnLateFrame() {
  for (UITween_Action* action : {&PointerDown, &PointerUp, &PointerEnter, &PointerExit})
    _execution->UpdateButtonAction(*action);
}
