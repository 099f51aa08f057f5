/*
 * Keeps screens in a vector whose front is the top, and finds them by equality, not by address.
 */
#include "ui/screens/screen_stack.h"

namespace GameScreen {

UIScreen* ScreenStack::Pop() {
  UIScreen* top = Top();
  if (!_stack.empty()) _stack.erase(_stack.begin());
  return top;
}

bool ScreenStack::Remove(const UIScreen* screen) {
  const auto found = Find(screen);
  if (found == _stack.end()) return false;
  _stack.erase(found);
  std::erase(_stack, AnyRef());
  return true;
}

bool ScreenStack::PopInStack(const UIScreen* screen,
                             const std::function<void(UIScreen&)>& popAction) {
  if (!Contains(screen)) return false;
  // Contains is asked again on each turn because popAction may change the stack; on an emptied
  // one, Pop would return null and the loop would never end.
  for (bool reached = false; !reached && Contains(screen);) {
    UIScreen* popped = Pop();
    if (!popped) continue;
    reached = popped->Equals(*screen);
    popAction(*popped);
  }
  return true;
}

std::vector<Ref<UIScreen>>::const_iterator ScreenStack::Find(const UIScreen* screen) const {
  return std::ranges::find_if(
      _stack, [&](const auto& stacked) { return screen && stacked && stacked->Equals(*screen); });
}

}  // namespace GameScreen
