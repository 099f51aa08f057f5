#pragma once

#include <string>

// Spaces the suggestions out by a number of battles: a refusal makes the next pause longer, and an
// acceptance makes it shorter. The device keeps the numbers for each player.
class AdviseCounter {
 public:
  explicit AdviseCounter(std::string userPublicId = {}) {
    SetUserPublicId(std::move(userPublicId));
  }

  // Also loads the stored numbers of this player.
  void SetUserPublicId(std::string id);
  int BattlesTillNextAdvise() const { return _battlesTillNextAdvise; }
  void SetBattlesTillNextAdvise(int battles);
  int Interval() const { return _interval; }
  void SetInterval(int battles);
  int RefusalsInARoll() const { return _zeroSumHistory; }
  int AccumulatedRefusedAdvises() const { return _refusalAccumulator; }

  // Whether the player has refused often enough to be offered something for money.
  bool GiveBuySuggestion() const { return _zeroSumHistory > 1 || _refusalAccumulator > 3; }
  void ResetRefusalRecords();
  void RecordAdviceAcceptedInternal();
  void RecordAdviceRefusedInternal();

 private:
  std::string KeyFor(std::string_view name) const;
  void Store() const;

  std::string _userPublicId;
  int _zeroSumHistory = 0, _refusalAccumulator = 0, _battlesTillNextAdvise = 1, _interval = 1;
};
