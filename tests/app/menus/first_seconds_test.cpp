// What a player sees and does on a slow line right after a start, while the answers are still on
// their way.
#include <atomic>
#include <thread>

#include "app/overlays.h"
#include "app/scenes.h"
#include "commerce/orders/purchase.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "support/game/offers_test.h"

namespace {

class FirstSecondsTest : public OffersTest {
 public:
  ~FirstSecondsTest() override {
    server->SetMischief([](const auto&) { return Mishap::None; });
  }

  // Plays on although the server still owes an answer. Time passes no faster than the machine's,
  // since other answers may just take long.
  bool PlayOn(const std::function<bool()>& done) {
    for (int frame = 0; frame < 3000 && !done(); ++frame) {
      Frames();
      std::this_thread::sleep_for(std::chrono::duration<double>(kFrame));
    }
    return done();
  }
  // Signs in while the answers for this route are held back.
  void SignInWithout(const std::string& route) {
    server->SetMischief([this, route](const LocalServer::Request& request) {
      return _holds && request.route == route ? Mishap::Delay : Mishap::None;
    });
    Prepare(LocalServer::ReadyPlayer::Veteran());
    App::GetInstance();
    ASSERT_TRUE(PlayOn([] {
      return App::State() == App::AppState::Menus && !App::ChangingScene() &&
             App::Connecting() == 0 && App::ScreenManager();
    }));
  }
  void Answer() {
    _holds = false;
    server->ReleaseDelayed();
  }

 private:
  std::atomic<bool> _holds = true;
};

TEST_F(FirstSecondsTest, AnUpgradeWaitsForTheNewsOfASaleAndCostsItsPrice) {
  PassTime(Until("upgrade", "CheapParts"));
  SignInWithout("metagame.eventHandler.getSpecialOffers2");
  const auto tank = Profile().EquippedTank();
  const auto upgrade = std::make_shared<BuyablePartUpgrade>(
      tank, TankPartName::Turret, tank->PartsUpgrades()[TankPartName::Turret] + 1);
  const int listed = upgrade->BaseStoreInfo().SoftCurrency().Value();
  const int before = Profile().SoftCurrency();
  App::Purchase(&App::GetInstance(), {.item = upgrade, .ask = Ask::Never});
  Frames(10);
  EXPECT_EQ(Profile().SoftCurrency(), before);
  Answer();
  ASSERT_TRUE(PlayUntil([&] { return Profile().SoftCurrency() != before; }, 10));
  EXPECT_EQ(Profile().SoftCurrency(), before - (listed - listed * 3 / 10));
  ExpectBothSidesAgree();
}

}  // namespace
