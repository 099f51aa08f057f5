/*
 * Keeps the player's present piggy bank in `_current` and takes it through deposits, expiry and
 * sale. The server's record sets it up, and `_expiredBanksCount`, which also counts the banks
 * bought, chooses the capacity, the least load and the product that apply to it. Deposits leave
 * tokens behind, which `ReplayPending` turns into events for a garage that was not there at the
 * time. During a sale neither expiry nor a server record replaces the bank.
 */
#include "commerce/piggy_bank/piggy_bank_manager.h"

#include "app/catalogue.h"
#include "app/clock.h"
#include "app/scenes.h"
#include "app/services.h"
#include "app/session.h"
#include "commerce/store/store.h"
#include "core/analytics/events/commerce/milestones.h"
#include "core/analytics/events/commerce/offers.h"
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "data/packs/piggy_bank_data.h"
#include "data/store/iap_id.h"
#include "garage/rewards/reveal/obtain_item_popup_view.h"
#include "metagame/records/store/orders.h"
#include "metagame/session/metagame_handler_client.h"
#include "platform/remote_config/remote_config.h"
#include "profile/local_profile.h"
#include "ui/screen_manager.h"

LIVES_WITH_APPLICATION(PiggyBankManager);

namespace {

using PiggyBank::BankInfo;
using PiggyBank::PiggyEvent;

// The pointer is not tested here, so call this only where the feature is known to be on, for
// instance after `IsPiggyBankOn` or once there is a bank.
const PiggyBankData& BankRules() { return *Catalogue::Current().piggyBankData; }
int BankPeriods() { return static_cast<int>(BankRules().PeriodsBanks().size()); }

bool IsPiggyBankOn() {
  using namespace ZRV::Modules;
  return Catalogue::Current().piggyBankData &&
         RemoteConfig::Get<BasicRemoteConfig>("PiggyBank").Enabled;
}

bool SavingHasBegun() {
  return App::UserProfile().Stats().Battles >= BankRules().MinUserBattlesTillSavingsBegin();
}

bool SellsBank(const StoreOrder& order) {
  const auto* pack = dynamic_cast<const PackItem*>(order.Buyable().get());
  return pack && pack->Category() == PackCategory::PiggyBank;
}

}  // namespace

void PiggyBankManager::OnCreated() {
  App::Store().OrderAdded.Bind(this, &PiggyBankManager::OnOrderAdded);
  App::Store().OrderFinished.Bind(this, &PiggyBankManager::OnOrderFinished);
}

void PiggyBankManager::OnFrame() {
  // Expiry is put off during a sale or a battle and caught up in the first frame after it.
  if (!_current || IsSelling() || App::State() == App::AppState::Battle) return;
  if (!_current->Expire(App::ServerTime())) return;
  // Cleared before the event, so that its handlers find no bank. The empty successor is then made
  // on the device, without waiting for the server, and announced on its own.
  _current.reset();
  ++_expiredBanksCount;
  Tell(BankExpiredEvent, PiggyEvent::Expired);
  _current.emplace(HandlerResponses::PiggyBank{.expiredBanksCount = _expiredBanksCount},
                   BankRules());
  Tell(NewBankEvent, PiggyEvent::NewBank);
}

void PiggyBankManager::Tell(SyncEvent& event, PiggyEvent type) {
  event.Raise(type);
  Changed.Raise();
}

TaskPtr<bool> PiggyBankManager::PiggyBankServerSync() {
  if (!IsPiggyBankOn()) {
    // With the feature off there is nothing to fetch. The answer is true, so that a caller which
    // retries on failure stops.
    _current.reset();
    Changed.Raise();
    return Framework::CompletedTask(true);
  }
  const auto outcome = Framework::MakeTask<Framework::ActionTask<bool>>();
  App::GetMetagameHandlerClient().GetPiggyBank()->OnFinished(this, [this, outcome](auto& answer) {
    const auto record = answer.ResultOr(nullptr);
    // During a sale the record is ignored, since it would replace the bank being sold. The task
    // still reports success, because the server did answer.
    if (record && !IsSelling()) {
      _expiredBanksCount = record->expiredBanksCount;
      _current.emplace(*record, BankRules());
      Changed.Raise();
    }
    outcome->Complete(record != nullptr);
  });
  return outcome;
}

bool PiggyBankManager::CanDeposit() const {
  return _current && !_current->FullLoad() && SavingHasBegun();
}

// Needs a bank, which the callers make sure of with `CanDeposit`.
void PiggyBankManager::Deposit(int amount, DateTime now) {
  // Read before the deposit, because afterwards the bank no longer looks new.
  if (_current->Load() == 0) _wonANewBankToken = true;
  _current->Deposit(amount, now);
  // A full bank takes no further deposit, so the next deposit cannot clear this token while that
  // bank stays.
  _filledBankToken = _current->FullLoad();
}

void PiggyBankManager::BattleDeposit(DateTime now) {
  if (!CanDeposit()) return;
  const int amount = BankRules().BattleDeposit();
  // Only a battle's deposit is marked for replay. An upgrade's is announced once, in
  // `UpgradeDeposit`.
  _battleDepositToken = true;
  Deposit(amount, now);
  BattleDepositMade.Raise(PiggyEvent::Battle, amount);
  Analytics::PiggyBattleDeposit();
  // Raising the event does not use up the token, so `ReplayPending` raises it again later.
  if (_filledBankToken) FilledBankEvent.Raise(PiggyEvent::Filled);
  if (_filledBankToken) Analytics::PiggyBankFilled();
  Changed.Raise();
}

void PiggyBankManager::UpgradeDeposit(DateTime now) {
  if (!CanDeposit()) return;
  const int amount = BankRules().UpgradeDeposit();
  Deposit(amount, now);
  UpgradeDepositMade.Raise(PiggyEvent::Upgrade, amount);
  Analytics::PiggyUpgradeDeposit();
  if (_filledBankToken) FilledBankEvent.Raise(PiggyEvent::Filled);
  if (_filledBankToken) Analytics::PiggyBankFilled();
  Changed.Raise();
}

// Each token is cleared before its event is raised, so a handler that calls back in cannot repeat
// it. The tokens are flags and not counters: two battles without a replay between them give one
// event, with the amount of a single deposit.
void PiggyBankManager::ReplayPending() {
  if (std::exchange(_wonANewBankToken, false)) NewBankEvent.Raise(PiggyEvent::NewBank);
  if (std::exchange(_filledBankToken, false)) FilledBankEvent.Raise(PiggyEvent::Filled);
  if (std::exchange(_battleDepositToken, false))
    BattleDepositMade.Raise(PiggyEvent::Battle, BankRules().BattleDeposit());
}

std::optional<BankInfo> PiggyBankManager::GetCurrentBankInfo() const {
  if (!_current) return {};
  const PiggyBankData& rules = BankRules();
  // Keeps the count within the rules: with 3 periods and 5 banks used, the rules are asked about
  // 3.
  const int used = std::min(_expiredBanksCount, BankPeriods());
  return BankInfo{.BankLoad = _current->Load(),
                  .IsFull = _current->FullLoad(),
                  .CanOpen = _current->Load() >= rules.MinBuyLoad(used),
                  .ExpirationTime = TimeSpan::FromHours(rules.ExpirationHours()),
                  .ExpiredBanksCount = used,
                  .MinLoadToOpen = rules.MinBuyLoad(used),
                  .MaxBankLoad = rules.MaxCapacity(used),
                  .BattleDeposit = rules.BattleDeposit(),
                  .UpgradeDeposit = rules.UpgradeDeposit(),
                  .ExpiringDate = _current->ExpiringDate(),
                  .ExpirationHours = rules.ExpirationHours(),
                  .CurrentIap = rules.CurrentIap(used),
                  .MaxBanksCount = BankPeriods()};
}

std::optional<TimeSpan> PiggyBankManager::TimeLeftToExpire() const {
  return _current ? _current->TimeLeftToExpire(App::ServerTime()) : std::nullopt;
}

// The first bank appears only once something is in it, while later ones appear empty too. With 3
// periods the button shows for counts 0, 1 and 2, and from 3 on there are no more banks.
bool PiggyBankManager::CanShowBankAtGarage() const {
  return _current && (_current->Load() >= 1 || _expiredBanksCount > 0) && SavingHasBegun() &&
         _expiredBanksCount < BankPeriods();
}

bool PiggyBankManager::NotifyBattleRewardAtBattleEnd() const {
  // With a battle deposit of 10, a load of 30 still qualifies and 31 does not.
  return _current && _current->Load() <= 3 * BankRules().BattleDeposit();
}

// Looks for the piggy bank pack whose product matches the present bank, and makes an item from it
// that carries the load of this moment. A later deposit does not change an item already made.
std::shared_ptr<PackDynamicItem> PiggyBankManager::CreatePack() const {
  const auto info = GetCurrentBankInfo();
  if (!info) return nullptr;
  for (const Def<PackItemData>& pack : App::Packs()) {
    const auto bank = pack.As<PackDynamicItemData>();
    const Def<IapId>& product = pack->BaseStoreInfo().IapId();
    if (bank && pack->Category() == PackCategory::PiggyBank && product &&
        product->ToString() == info->CurrentIap)
      return bank->CreateDynamicItem({std::make_shared<CurrencyChange>(0, info->BankLoad)});
  }
  // An empty product means that no pack is expected, so only a named one without a pack is logged.
  if (!info->CurrentIap.empty()) Log::Error("There should be a pack of type Piggy Bank");
  return nullptr;
}

Json PiggyBankManager::GetAckRequestData() const {
  if (!_current) return Json::Object{};
  return Json::Object{{"type", "piggyBank"}, {"bankLoad", _current->Load()}};
}

void PiggyBankManager::OnOrderAdded(const OrderPtr& order) {
  if (!_current || !SellsBank(*order)) return;
  // The order is remembered so that its end can be recognised, and the load because the popup
  // needs the amount as it was when the order was placed.
  _sale = order;
  _soldLoad = _current->Load();
}

void PiggyBankManager::OnOrderFinished(const OrderPtr& order) {
  // The null test matters when nothing is on sale: a null order would equal the empty `_sale` and
  // be dereferenced below.
  if (!order || order != _sale) return;
  // Released before `BoughtBank`, whose event makes the garage ask the server for the next bank. A
  // sale still open would make that answer be ignored. After a failed order the bank simply stays.
  _sale.reset();
  if (!order->IsFaulted()) BoughtBank();
}

// The next sync brings the next bank.
void PiggyBankManager::BoughtBank() {
  Analytics::BuyBankLogEvent();
  Analytics::BoughtBank();
  // Without a screen manager there is no popup, but the bank still counts as sold.
  if (App::ScreenManager()) {
    const auto popup = ui::Get<ObtainItemPopupView>();
    popup->ObtainData.Add(CommonData(ItemType::HardCurrency, _soldLoad));
    popup->FinishAdd();
  }
  _current.reset();
  // Counted here at once, and replaced by the server's own count at the next sync.
  ++_expiredBanksCount;
  Tell(BoughtBankEvent, PiggyEvent::Bought);
}
