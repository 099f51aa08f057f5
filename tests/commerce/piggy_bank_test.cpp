/*
 * Follows a piggy bank from its deposits to its purchase or expiry. The client's manager and the
 * local server keep their own count, so the tests book deposits on both sides, or on one side on
 * purpose, and then fetch the server's state to compare. The window leads from a full or ready
 * bank through the pay sheet to the next bank, until none is left. Interrupted payments and
 * deposits from battles are covered too.
 */
#include "app/clock.h"
#include "commerce/billing/local_billing.h"
#include "commerce/piggy_bank/piggy_bank_garage_sync.h"
#include "commerce/piggy_bank/piggy_bank_manager.h"
#include "commerce/piggy_bank/piggy_bank_window.h"
#include "data/modes/play_data.h"
#include "data/packs/piggy_bank_data.h"
#include "garage/right_panel/garage_right_panel.h"
#include "local_server/economy/battle_pay.h"
#include "local_server/economy/wares.h"
#include "match/results/window/piggy_bank_battle_reward.h"
#include "support/game/claims_test.h"
#include "support/game/pay_sheet.h"
#include "support/game/reveal.h"

namespace {

using State = PiggyBankWindow::State;

struct PiggyBankTest : ClaimsTest {
  // Empty when the player has no bank, so a caller may dereference it only while one is known to
  // exist.
  static std::optional<PiggyBank::BankInfo> Bank() {
    return App::PiggyBankManager().GetCurrentBankInfo();
  }
  // Replaces what the client has counted with the server's figures, which is how the tests find
  // out whether the two agree.
  void Fetch() { Await(App::PiggyBankManager().PiggyBankServerSync()); }
  // Both sides book the same upgrades, each on its own.
  void Upgrade(int count) {
    server->Transact([&](LocalServer::Transaction& transaction) {
      for (int i = 0; i < count; ++i)
        LocalServer::OnPartUpgraded::Run(transaction.LedgerOf(kPlayer));
    });
    for (int i = 0; i < count; ++i) App::PiggyBankManager().UpgradeDeposit(App::ServerTime());
  }
  // The garage button brings up the same window object each time, so a reference from an earlier
  // call stays usable and some callers drop the result.
  Ref<PiggyBankWindow> Open() {
    ui.Tap(ui::Get<GarageRightPanel>(), "PiggyBankButton");
    const auto window = ui::Get<PiggyBankWindow>();
    EXPECT_TRUE(Shows(window));
    Wait(1);
    return window;
  }
};

TEST_F(PiggyBankTest, ItFillsIsBoughtForMoneyAndTheNextBankFollows) {
  Enter();
  Fetch();
  EXPECT_EQ(Bank()->BankLoad, 215);
  auto window = Open();
  EXPECT_EQ(window->CurrentState(), State::CanOpen);
  ui.Picture("piggy_bank_ready");
  ui.Tap(window, "_buttonInfo");
  ui.Picture("piggy_bank_info");
  ui.Tap(window, "_understoodButton");

  const int gems = Profile().HardCurrency();
  ui.Tap(window, "_buyButton");
  // The second tap must not start a second payment. The gems are expected to grow by 215 once.
  ui.Tap(window, "_buyButton");
  AnswerPaySheet(*this);
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() == gems + 215; }));
  ui.Picture("piggy_bank_opened");
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Gems x215"));
  Wait(5);
  EXPECT_EQ(Bank()->BankLoad, 0);
  // A bank that was bought counts here as well, not just one that ran out of time.
  EXPECT_EQ(Bank()->ExpiredBanksCount, 1);
  EXPECT_EQ(window->CurrentState(), State::NewBank);
  ui.Picture("piggy_bank_new");
  ExpectBothSidesAgree();

  // The button marks the next bank as new until the player has opened it.
  const auto isMarked = [&] {
    Stack().Close(window);
    Wait(1);
    return ui.Visible(ui::Get<GarageRightPanel>(), "PiggyBankButton/_alert");
  };
  EXPECT_TRUE(isMarked());
  Open();
  EXPECT_FALSE(isMarked());
  Open();

  // The last bank closes the window, and then there is none.
  Upgrade(60);
  EXPECT_TRUE(Bank()->IsFull);
  EXPECT_EQ(window->CurrentState(), State::FullLoad);
  ui.Picture("piggy_bank_full");
  ui.Tap(window, "_buyButton");
  AnswerPaySheet(*this);
  EXPECT_THAT(CollectRewards(*this), testing::Contains("Gems x600"));
  Wait(6);
  EXPECT_FALSE(window->Active());
  EXPECT_FALSE(App::PiggyBankManager().CanShowBankAtGarage());
  ExpectBothSidesAgree();
}

TEST_F(PiggyBankTest, AFullBankExpiresOnBothSides) {
  Enter();
  Fetch();
  // An upgrade adds 10, so nine of them would bring 215 to 305. The bank stops at its limit of
  // 300.
  Upgrade(9);
  EXPECT_TRUE(Bank()->IsFull);
  // A full bank is still there after 71 hours and gone after 73, so its time runs out in between.
  // The short waits let the client notice the new time.
  PassTime(TimeSpan::FromHours(71));
  Wait(0.5);
  EXPECT_EQ(Bank()->BankLoad, 300);
  PassTime(TimeSpan::FromHours(2));
  Wait(0.5);
  EXPECT_EQ(Bank()->BankLoad, 0);
  EXPECT_EQ(Bank()->ExpiredBanksCount, 1);
  // The server has expired the bank on its own, and fetching its state must not count the same
  // bank twice.
  Fetch();
  EXPECT_EQ(Bank()->ExpiredBanksCount, 1);
}

TEST_F(PiggyBankTest, NothingIsLostOrPaidTwiceWhateverHappensDuringThePayment) {
  Enter();
  Fetch();
  const int gems = Profile().HardCurrency();

  auto window = Open();
  ui.Tap(window, "_buyButton");
  AnswerPaySheet(*this, LocalBilling::Choice::Cancel);
  // A cancelled payment leaves both the load and the window as they were.
  EXPECT_EQ(Bank()->BankLoad, 215);
  EXPECT_TRUE(window->Active());

  // The server has seen one more deposit than the client: the bank is read anew.
  server->Transact([](LocalServer::Transaction& transaction) {
    LocalServer::OnPartUpgraded::Run(transaction.LedgerOf(kPlayer));
  });
  Wait(0.5);
  ui.Tap(window, "_buyButton");
  EXPECT_TRUE(PlayUntil([] { return Bank() && Bank()->BankLoad == 225; }));
  EXPECT_EQ(Profile().HardCurrency(), gems);

  // The window closes, and the line breaks, while the player pays.
  Wait(0.5);
  ui.Tap(window, "_buyButton");
  // Waits for the sheet, so that closing the window and reconnecting really fall into the middle
  // of the payment.
  ASSERT_TRUE(PlayUntil([] { return static_cast<bool>(TestBilling().Sheet()); }));
  Stack().Close(window);
  Resync();
  AnswerPaySheet(*this);
  EXPECT_TRUE(PlayUntil([&] { return Profile().HardCurrency() == gems + 225; }));
  Settle();
  Wait(3);
  // One bank used up means that the payment was applied once, even though the connection was
  // renewed around it.
  EXPECT_EQ(Bank()->ExpiredBanksCount, 1);
  ExpectBothSidesAgree();
}

TEST_F(PiggyBankTest, ABattleFillsItOnBothSidesAndTheResultsShowIt) {
  Enter({.battles = 12});
  Fetch();
  EXPECT_FALSE(App::PiggyBankManager().CanShowBankAtGarage());
  // The battle is booked on the server first and then on the client, as two separate deposits.
  server->Transact([&](LocalServer::Transaction& transaction) {
    const Def<PlayData> play = Catalogue::Current().playDatas[0];
    LocalServer::EndBattle(transaction.LedgerOf(kPlayer), {*play->Mode(), Json::Object{}, play});
  });
  App::PiggyBankManager().BattleDeposit(App::ServerTime());
  const int load = Bank()->BankLoad;
  EXPECT_EQ(load, 5);
  EXPECT_TRUE(App::PiggyBankManager().NotifyBattleRewardAtBattleEnd());
  // The client's 5 is replaced by the server's own count, so an equal load shows that both booked
  // the same amount.
  Fetch();
  EXPECT_EQ(Bank()->BankLoad, load);
  Stack().BootScreen().Dismiss();
  ui.Present<PiggyBankBattleReward>("piggy_bank_battle", &PiggyBankBattleReward::Show);
}

}  // namespace
