// What a player sees and does on a slow line right after a start, while the answers are still on
// their way.
#include <atomic>
#include <thread>

#include "app/catalogue.h"
#include "app/overlays.h"
#include "app/scenes.h"
#include "commerce/orders/purchase.h"
#include "data/gear/ammo_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tanks/tank_item.h"
#include "data/tanks/tank_upgrades.h"
#include "events/missions/window/missions_window.h"
#include "garage/left_panel/garage_left_panel.h"
#include "profile/inventory/inventory.h"
#include "social/clans/social_window.h"
#include "social/mail/notice_board.h"
#include "social/mail/window/mailbox_window.h"
#include "social/mail/window/notice_window.h"
#include "support/game/offers_test.h"

namespace {

// Holds back the answers of one route during the sign-in, lets the test play in that state and
// releases them on demand. A test calls SignInWithout first, uses PlayOn while the answer is owed,
// and then calls Answer.
class FirstSecondsTest : public OffersTest {
 public:
  ~FirstSecondsTest() override {
    // The handler set by SignInWithout captures this object, so it has to be replaced before the
    // members it reads are gone.
    server->SetMischief([](const auto&) { return Mishap::None; });
  }

  // Plays on although the server still owes an answer. Time passes no faster than the machine's,
  // since other answers may just take long.
  bool PlayOn(const std::function<bool()>& done) {
    // Gives up after 3000 frames. Each frame is followed by a sleep of its own length, and the
    // condition is asked once more at the end so that the last frame counts too.
    for (int frame = 0; frame < 3000 && !done(); ++frame) {
      Frames();
      std::this_thread::sleep_for(std::chrono::duration<double>(kFrame));
    }
    return done();
  }
  // Signs in while the answers for this route are held back.
  void SignInWithout(const std::string& route) {
    // The flag is read anew for each request, so one handler serves both phases: it delays this
    // route until Answer is called and lets it through from then on.
    server->SetMischief([this, route](const LocalServer::Request& request) {
      return _holds && request.route == route ? Mishap::Delay : Mishap::None;
    });
    Prepare(LocalServer::ReadyPlayer::Veteran());
    App::GetInstance();
    // A failed assertion here leaves this function and not the test that called it, so the test
    // would go on without menus.
    ASSERT_TRUE(PlayOn([] {
      return App::State() == App::AppState::Menus && !App::ChangingScene() &&
             App::Connecting() == 0 && App::ScreenManager();
    }));
  }
  // The flag goes down before the release. The other way round, a request arriving in between
  // would be delayed with nobody left to release it.
  void Answer() {
    _holds = false;
    server->ReleaseDelayed();
  }

 private:
  std::atomic<bool> _holds = true;
};

struct Page {
  const char *name, *route;
  // A plain function pointer, so the lambdas in the table below cannot capture anything.
  Ref<GameScreen::Window> (*open)();
  const char* wait;  // The part that tells of it.
};

// GoogleTest finds this function by the type's namespace and uses it to print the parameter by its
// name.
void PrintTo(const Page& page, std::ostream* out) { *out << page.name; }

// T has to be the window that the key brings up, because it is looked up by type right after the
// screen is shown.
template <class T>
Ref<GameScreen::Window> Screen(const ui::ScreenKey& key) {
  App::ScreenManager()->ShowScreen(key);
  return ui::Get<T>();
}

const Page kPages[] = {
    {"Missions", "metagame.metagameHandler.getMissions",
     [] { return Screen<MissionsWindow>(Screens::MissionsScreen); }, "_status/_waiting"},
    {"Mailbox", "metagame.metagameHandler.getUserEmails",
     [] { return Screen<MailboxWindow>(Screens::MailboxScreen); }, "_status/_waiting"},
    {"Notices", "metagame.metagameHandler.getEventNoticeEmails",
     [] {
       // The notices have no screen key of their own. Their window is appended to the screen
       // manager and returned directly.
       App::ScreenManager()->AppendWindow(App::NoticeWindow());
       return Ref<GameScreen::Window>(App::NoticeWindow());
     },
     "_status/_waiting"},
    {"Clan", "metagame.clanHandler.getClan", [] { return Screen<SocialWindow>(Screens::Social); },
     "_loading"}};

class FirstVisitTest : public FirstSecondsTest, public testing::WithParamInterface<Page> {};

// The sign of waiting has to be visible while the answer is held, and has to go by itself once it
// comes, without the page being opened again.
TEST_P(FirstVisitTest, ThePageTellsOfTheWaitAndFillsItself) {
  SignInWithout(GetParam().route);
  const Ref page = GetParam().open();
  ASSERT_TRUE(PlayOn([&] { return page->ActiveInHierarchy(); }));
  Frames(3);
  EXPECT_TRUE(ui.Visible(page, GetParam().wait));
  Answer();
  EXPECT_TRUE(PlayUntil([&] { return !ui.Visible(page, GetParam().wait); }, 10));
}

INSTANTIATE_TEST_SUITE_P(EachPage, FirstVisitTest, testing::ValuesIn(kPages),
                         [](const auto& info) { return info.param.name; });

TEST_F(FirstSecondsTest, TheHomeStopsWaitingForAPassThatDoesNotCome) {
  SignInWithout("metagame.metagameHandler.getMilitaryMerit");
  const auto waits = [&] { return ui.Visible(ui::Get<GarageLeftPanel>(), "_passPortContentGo"); };
  EXPECT_TRUE(waits());
  // Plays up to thirty seconds in steps of one second. The answer is never released, so the sign
  // can go only because the wait itself ends.
  for (int second = 0; second < 30 && waits(); ++second) Frames(std::lround(1 / kFrame));
  EXPECT_FALSE(waits());
}

TEST_F(FirstSecondsTest, AnUpgradeWaitsForTheNewsOfASaleAndCostsItsPrice) {
  // The clock is moved before the sign-in, so the sale is already running when the player arrives.
  PassTime(Until("upgrade", "CheapParts"));
  SignInWithout("metagame.eventHandler.getSpecialOffers2");
  const auto tank = Profile().EquippedTank();
  // The level asked for is the one after the turret's present level, so the order is for the next
  // step.
  const auto upgrade = std::make_shared<BuyablePartUpgrade>(
      tank, TankPartName::Turret, tank->PartsUpgrades()[TankPartName::Turret] + 1);
  const int listed = upgrade->BaseStoreInfo().SoftCurrency().Value();
  const int before = Profile().SoftCurrency();
  App::Purchase(&App::GetInstance(), {.item = upgrade, .ask = Ask::Never});
  Frames(10);
  // The purchase has been ordered but nothing is paid yet: without the offers the price is not
  // settled.
  EXPECT_EQ(Profile().SoftCurrency(), before);
  Answer();
  ASSERT_TRUE(PlayUntil([&] { return Profile().SoftCurrency() != before; }, 10));
  // The discount of three tenths is rounded down before it is taken off. A listed price of 255
  // gives 765 / 10 = 76 off, and 179 is paid.
  EXPECT_EQ(Profile().SoftCurrency(), before - (listed - listed * 3 / 10));
  ExpectBothSidesAgree();
}

TEST_F(FirstSecondsTest, APromotionCountsBeforeTheOffersHaveCome) {
  PassTime(Until("storeAmmo", "MoreShells"));
  SignInWithout("metagame.eventHandler.getSpecialOffers2");
  const auto piercing = Catalogue::Current().Find<AmmoData>("Piercing")->CreateItem();
  const auto held = [&] { return Profile().Inventory().GetAmount(*piercing); };
  const int before = held();
  const auto pack = *std::ranges::find(App::Packs(), "PiercingShells", &PackItemData::AssetName);
  App::Purchase(&App::GetInstance(), {.item = pack->CreatePackItem(), .ask = Ask::Never});
  // The offers are still held back here, so the shells must arrive without them. That is why
  // PlayOn is used, which accepts an answer that is owed.
  ASSERT_TRUE(PlayOn([&] { return held() != before; }));
  EXPECT_EQ(held(), before + 40);
  Answer();
  ExpectBothSidesAgree();
}

}  // namespace
