#pragma once

// The tab of the chat that the player is on, and those before it.
class ChatState {
 public:
  enum Type { LOCAL, GLOBAL, CLAN, NONE, FRIENDLY_BATTLE, CLAN_WAR };

  explicit ChatState(Type current = LOCAL) : _current(current) {}

  Type Get() const { return _current; }
  void Set(Type state) {
    if (_current != NONE) _previous = _current;
    if (_current == LOCAL || _current == GLOBAL) _previousGlobal = _current;
    _current = state;
  }
  Type GetPrevious() const { return _previous; }
  // The last room that is open to everybody.
  Type GetPreviousGlobal() const { return _previousGlobal; }

 private:
  Type _current, _previous = NONE, _previousGlobal = LOCAL;
};
