/*
 * Keeps the tunable rules of the piggy bank, each of which can be overridden at run time. The list
 * of periods describes successive banks, and the number of banks already expired serves as the
 * index into it. `PiggyBank` takes its capacity and its hours from here when it is built from a
 * server record.
 */
#pragma once

#include "core/definitions/def.h"
#include "data/interfaces.h"
#include "data/overridable.h"

// The rules of the piggy bank, which battles and upgrades fill with hard currency.
class PiggyBankData final : public DefinitionAsset, public IOverridable {
 public:
  // The terms of one bank. The defaults also stand for a bank past the end of the list, so a
  // capacity of 0 means that there is nothing to fill.
  struct PeriodsBankData {
    std::string _iap;
    int _minBuyLoad = 0, _maxCapacity = 0;
    FIELDS(_iap, _minBuyLoad, _maxCapacity)
  };

  int MinUserBattlesTillSavingsBegin() const { return _minUserBattlesTillSavingsBegin; }
  void SetMinUserBattlesTillSavingsBegin(int value) {
    _minUserBattlesTillSavingsBegin.Override(value);
  }
  int MaxPiggyBanksPerUser() const { return _maxPiggyBanksPerUser; }
  void SetMaxPiggyBanksPerUser(int value) { _maxPiggyBanksPerUser.Override(value); }
  int BattleDeposit() const { return _battleDeposit; }
  void SetBattleDeposit(int value) { _battleDeposit.Override(value); }
  int UpgradeDeposit() const { return _upgradeDeposit; }
  void SetUpgradeDeposit(int value) { _upgradeDeposit.Override(value); }
  int ExpirationHours() const { return _expirationHours; }
  void SetExpirationHours(int value) { _expirationHours.Override(value); }
  const std::string& MaxUserCreationDate() const { return _maxUserCreationDate; }
  // The optional is handed on as it is, so an absent value reaches `Override` as well.
  void SetMaxUserCreationDate(std::optional<std::string> value) {
    _maxUserCreationDate.Override(std::move(value));
  }
  const std::vector<PeriodsBankData>& PeriodsBanks() const { return _periodsBanks; }
  void SetPeriodsBanks(std::optional<std::vector<PeriodsBankData>> value) {
    _periodsBanks.Override(std::move(value));
  }

  // The values of the player's bank after this many banks have expired; empty if there is no
  // further bank.
  int MaxCapacity(int expiredBanksCount) const { return Period(expiredBanksCount)._maxCapacity; }
  // With two periods, counts of 0 and 1 read the first and the second, and a count of 2 gives 0.
  int MinBuyLoad(int expiredBanksCount) const { return Period(expiredBanksCount)._minBuyLoad; }
  // Returns a copy because `Period` yields a temporary, and a reference into that would dangle.
  std::string CurrentIap(int expiredBanksCount) const { return Period(expiredBanksCount)._iap; }

 private:
  // By value, since past the end there is no stored entry to refer to.
  PeriodsBankData Period(size_t index) const;

  Overridable<int> _minUserBattlesTillSavingsBegin, _maxPiggyBanksPerUser, _battleDeposit;
  Overridable<int> _upgradeDeposit, _expirationHours;
  Overridable<std::string> _maxUserCreationDate;
  Overridable<std::vector<PeriodsBankData>> _periodsBanks;
  FIELDS(_minUserBattlesTillSavingsBegin, _maxPiggyBanksPerUser, _battleDeposit, _upgradeDeposit,
         _expirationHours, _maxUserCreationDate, _periodsBanks)
};
