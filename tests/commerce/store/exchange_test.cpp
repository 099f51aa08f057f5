// A currency is added as docs/purchases.md tells, with definitions alone.
#include "commerce/store/window/exchange.h"

#include "commerce/store/cards/store_list_item.h"
#include "commerce/store/window/store_window.h"
#include "data/catalogue_loader.h"
#include "data/tokens/token_data.h"
#include "engine/storage/files.h"
#include "garage/top_bar/token_purse.h"
#include "support/game/buyer_test.h"
#include "support/game/reveal.h"
#include "support/ui/ui_driver.h"

namespace {

using testing::ElementsAre;

// The id here is the one that the cost in kPacks names, while the reward there names the token as
// "Scrap". Change either and the packs must follow.
constexpr char kScrap[] = R"([
  {"name": "Scrap", "_uniqueId": "b2a7c9d4-5e16-4f3a-8c0d-7e91a2b3c4d5", "_title": "token.finish",
   "_description": "token.finish.use", "_thumbnail": "sprites/tokens/finish"}])";
// One pack for each direction: 10 hard currency buy 50 scrap, and 30 scrap buy 1000 coins.
constexpr char kPacks[] = R"([
  {"name": "Scrap50", "_uniqueId": "c3b8dae5-6f27-404b-9d1e-8fa2b3c4d5e6", "_category": "Packages",
   "_title": "token.finish", "_spritePath": "sprites/tokens/finish",
   "_storeInfo": {"_hardCurrencyCost": 10},
   "_claimablesFactories": [{"type": "TokenFactoryData", "_tokenData": "Scrap", "_amount": 50}]},
  {"name": "CoinsForScrap", "_uniqueId": "d4c9ebf6-7038-415c-ae2f-90b3c4d5e6f7",
   "_category": "Packages", "_title": "pack.coins.1", "_spritePath": "sprites/packs/coins1",
   "_storeInfo": {"_tokenCost": {"id": "b2a7c9d4-5e16-4f3a-8c0d-7e91a2b3c4d5", "num": 30}},
   "_claimablesFactories": [{"type": "CurrencyFactoryData", "_softCurrency": 1000}]}])";

// Runs the store on the shipped definitions with one more token and two packs, which are in place
// before the player signs in.
struct ExchangeTest : BuyerTest {
  ExchangeTest() {
    InstallScrap();
    // The definitions are installed a second time within a transaction of the server, so that its
    // side knows the new goods as well.
    server->Transact([](LocalServer::Transaction&) { InstallScrap(); });
    SignInAs(LocalServer::ReadyPlayer::Veteran());
  }

  static void InstallScrap() {
    // The new files are added to the full set, since Install takes a whole catalogue and the store
    // needs the shipped goods too.
    auto files = ReadDefinitionFiles(Service<Folders>().assets / "definitions").value();
    files.push_back({"goods/TokenData.scrap.json", kScrap});
    files.push_back({"goods/PackItemData.scrap.json", kPacks});
    LoadedCatalogue loaded = LoadCatalogue(files, ContentBounds::Check);
    // The definitions must load without a single problem, which shows that a currency needs no
    // code of its own.
    EXPECT_THAT(loaded.problems, ElementsAre());
    Catalogue::Install(std::move(loaded.catalogue));
  }

  StoreListItem& CardOf(std::string_view pack) {
    for (auto* card : ui::Get<StoreWindow>()->Object().GetComponentsInChildren<StoreListItem>()) {
      // A card may have no item at the moment, and is then passed over.
      if (card->Item() && card->Item()->Data()->AssetName() == pack) return *card;
    }
    throw ArgumentError(fmt::format("No card shows {}", pack));
  }
  int Scrap() { return Profile().GetTokenDataAmount(IdOf(Named(App::TankTokenDatas(), "Scrap"))); }

  ui::Driver ui{world};
};

TEST_F(ExchangeTest, ANewCurrencyIsSeenBoughtAndSpent) {
  const int before = Scrap();
  App::ShowExchange();
  PlayOut();
  ui.Picture("store_exchange");
  EXPECT_TRUE(world.FindFirst<TokenPurse>()->ActiveInHierarchy());

  ui.Tap(CardOf("Scrap50"), "_price");
  EXPECT_EQ(CollectRewards(*this).size(), 1);
  EXPECT_EQ(Scrap(), before + 50);
  PlayOut();

  ui.Tap(CardOf("CoinsForScrap"), "_price");
  EXPECT_THAT(CollectRewards(*this), ElementsAre("Coins x1,000"));
  // 50 bought and 30 spent leave 20 more than before.
  EXPECT_EQ(Scrap(), before + 20);
  ExpectBothSidesAgree();
}

}  // namespace
