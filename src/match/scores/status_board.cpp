/*
 * Runs a board from its entrance to its end. Open starts a routine that waits for the minimum time
 * and then for the request to close, and plays the leaving animation, whose end calls
 * FinishedClosing.
 */
#include "match/scores/status_board.h"

#include "engine/base/type_name.h"
#include "ui/wiring.h"

void StatusBoard::Wire(Wiring& w) {
  w.AnimationEnd("Leave", &StatusBoard::FinishedClosing);
  w.StartsHidden(Panel);
}

void StatusBoard::Open() {
  _isOpen = true;
  _shouldClose = false;
  ShowBody(true);
  // A routine left from an earlier opening would otherwise close the board too soon.
  StopAll();
  if (ActiveInHierarchy()) Start(CloseWhenDue());
}

void StatusBoard::ShowBody(bool show) {
  if (show) GetComponent<Animator>()->Play("Enter");
  Panel->SetActive(show);
}

Routine StatusBoard::CloseWhenDue() {
  co_await Seconds{_minimunOpenTime};
  co_await WaitWhile([this] { return !_shouldClose; });
  GetComponent<Animator>()->Play("Leave");
}

void StatusBoard::FinishedClosing() {
  _isOpen = false;
  StopAll();
  ShowBody(false);
}

// A hidden board doesn't finish its closing animation, so close it here.
void StatusBoard::OnDisabled() {
  // If only a parent was switched off, the board itself is still active and keeps its open state.
  if (ActiveSelf()) return;
  _isOpen = false;
  ShowBody(false);
}
