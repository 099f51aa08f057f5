#pragma once

#include <functional>
#include <vector>

#include "ui/screens/ui_screen.h"

namespace GameScreen {

// Two screens are the same if `UIScreen::Equals` says so, even if they are different objects.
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
  // Removes this screen, and also all entries whose screens were destroyed. False if it is not
  // stacked.
  bool Remove(const UIScreen* screen);
  // Pops all screens above this one, and then this one too. Does nothing if it is not stacked.
  bool PopInStack(const UIScreen* screen, const std::function<void(UIScreen&)>& popAction);

 private:
  std::vector<Ref<UIScreen>>::const_iterator Find(const UIScreen* screen) const;

  std::vector<Ref<UIScreen>> _stack;
};

}  // namespace GameScreen
