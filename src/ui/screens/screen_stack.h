#pragma once

#include <functional>
#include <vector>

#include "ui/screens/ui_screen.h"

namespace GameScreen {

// Look-ups go by `UIScreen::Equals`, not by identity.
class ScreenStack {
 public:
  void Push(UIScreen& screen) { _stack.emplace(_stack.begin(), &screen); }
  // Both are null for an empty stack.
  UIScreen* Pop();
  UIScreen* Top() const { return _stack.empty() ? nullptr : _stack.front().Get(); }
  int Count() const { return static_cast<int>(_stack.size()); }
  // The top comes first.
  const std::vector<Ref<UIScreen>>& All() const { return _stack; }

  bool Contains(const UIScreen* screen) const { return Find(screen) != _stack.end(); }
  // With the screen go all that were destroyed.
  bool Remove(const UIScreen* screen);
  // Pops down to the screen and that too, if it is stacked.
  bool PopInStack(const UIScreen* screen, const std::function<void(UIScreen&)>& popAction);

 private:
  std::vector<Ref<UIScreen>>::const_iterator Find(const UIScreen* screen) const;

  std::vector<Ref<UIScreen>> _stack;
};

}  // namespace GameScreen
