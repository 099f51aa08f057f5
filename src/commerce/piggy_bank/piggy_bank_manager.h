#pragma once

#include "app/managers.h"
#include "core/tasks/task.h"
#include "data/packs/piggy_bank.h"
#include "data/store/order.h"
#include "engine/json/json.h"

class PackDynamicItem;

namespace PiggyBank {

// The bank as windows show it.
struct BankInfo {
  int BankLoad = 0;
  bool IsFull = false, CanOpen = false;
  TimeSpan ExpirationTime;
  int ExpiredBanksCount = 0;  // The number of banks used so far.
  int MinLoadToOpen = 0, MaxBankLoad = 0, BattleDeposit = 0, UpgradeDeposit = 0;
  std::optional<DateTime> ExpiringDate;
  int ExpirationHours = 0;
  std::string CurrentIap;
  int MaxBanksCount = 0;
};

}  // namespace PiggyBank

// The savings that battles and upgrades add to, and that the player buys for real money. The client
// and the server each add the deposits; the server's bank replaces this one at every sync.
class PiggyBankManager final : public Component {
 public:
  using PiggyEvent = PiggyBank::PiggyEvent;
  using SyncEvent = Event<PiggyEvent>;
  using DepositEvent = Event<PiggyEvent, int>;

  DepositEvent BattleDepositMade, UpgradeDepositMade;
  SyncEvent FilledBankEvent, NewBankEvent, BoughtBankEvent, BankExpiredEvent;
  // Raised after each of the events above, and when the bank has been fetched.
  Event<> Changed;

  // Fetches the bank from the server. The result is false if that has failed; the current bank then
  // stays.
  TaskPtr<bool> PiggyBankServerSync();

  void BattleDeposit(DateTime now);
  void UpgradeDeposit(DateTime now);
  // Raises the events of the last battle again, when the garage has been opened.
  void ReplayPending();

  // None before the first sync, between a purchase and the next sync, and while the feature is off.
  std::optional<PiggyBank::BankInfo> GetCurrentBankInfo() const;
  std::optional<TimeSpan> TimeLeftToExpire() const;
  bool CanShowBankAtGarage() const;
  // Whether the results of a battle show its deposit, in place of a toast.
  bool NotifyBattleRewardAtBattleEnd() const;

  // The pack that sells the present bank, with its load; null without a bank.
  std::shared_ptr<PackDynamicItem> CreatePack() const;
  // What the server must agree to before the bank is bought; empty without a bank.
  Json GetAckRequestData() const;

 private:
  void OnCreated() override;
  void OnFrame() override;
  void OnOrderAdded(const OrderPtr& order);
  void OnOrderFinished(const OrderPtr& order);
  void BoughtBank();

  // Checks the order itself, because a reconnect may end it without any event.
  bool IsSelling() const { return _sale && !_sale->IsFinished(); }
  bool CanDeposit() const;
  void Deposit(int amount, DateTime now);
  void Tell(SyncEvent& event, PiggyEvent type);

  int _expiredBanksCount = 0;
  std::optional<PiggyBank::PiggyBank> _current;
  // The order that is buying the bank. Until it ends, the bank neither expires nor is replaced, so
  // that the player gets what was confirmed.
  OrderPtr _sale;
  int _soldLoad = 0;
  bool _wonANewBankToken = false, _filledBankToken = false, _battleDepositToken = false;
};

namespace App {

inline ::PiggyBankManager& PiggyBankManager() { return Get<::PiggyBankManager>(); }

}  // namespace App
