// Remembers on this device whether the player has ever opened a window.
#pragma once

#include <string_view>

namespace App {

bool HasOpened(std::string_view key);
void NoteOpened(std::string_view key);

// A base class for such a window, which names its setting in `kSeenKey`.
template <class Window>
struct FirstVisit {
  static bool IsNew() { return !HasOpened(Window::kSeenKey); }
  static void Entered() { NoteOpened(Window::kSeenKey); }
};

}  // namespace App
