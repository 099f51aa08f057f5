/*
 * Opens the windows about tanks, replaces the profile under them by an edit of the player and a
 * resync, and checks that a window that is still open reads like one opened afresh. Weak pointers
 * to the first profile's tanks tell whether anything still holds them. ReplacedProfile supplies
 * the windows with a way to open each, and the texts by which two showings are compared. The
 * second test checks that the upgrade pages stay with the tank the player has paged to.
 */
#include <regex>

#include "data/catalogue.h"
#include "data/tanks/tank_item.h"
#include "engine/canvas/text/text.h"
#include "garage/attributes/tank_upgrade_attribute_gain_popup.h"
#include "garage/collection/tank_collection_window.h"
#include "garage/collection/tank_shreds.h"
#include "garage/home/home_fixture.h"
#include "garage/quick_equip/quick_equip_ammo_popup.h"
#include "garage/quick_equip/quick_equip_power_up_cards.h"
#include "garage/quick_equip/quick_equip_tank_popup.h"
#include "garage/tank_list/tank_info_popup.h"
#include "garage/tank_list/tank_preview_list_window.h"
#include "garage/tank_list/tank_unlocking_popup.h"
#include "garage/tech_tree/research/buy_tech_window.h"
#include "garage/tech_tree/research/convert_tech_points_window.h"
#include "garage/tech_tree/research/tank_tech_list_window.h"
#include "garage/tech_tree/research/tank_tech_window.h"
#include "garage/tech_tree/tech_tree_window.h"
#include "garage/troop/battle_tank_rules.h"
#include "garage/troop/unlock_tank_slot_pop.h"
#include "garage/troop_editor/tank_list_window.h"
#include "garage/troop_editor/tank_troop_editor.h"
#include "garage/unlocks/get_new_tank_window.h"
#include "garage/upgrades/customs_store_window.h"
#include "garage/upgrades/upgrade_list_window.h"
#include "garage/upgrades/use_part_item_popups.h"
#include "profile/inventory/inventory.h"

namespace {

// All windows about tanks, open at once, while a connect replaces the profile.
struct ReplacedProfile : Home {
  struct Page {
    const char* name;
    // Called before the profile is replaced and again after it, so it must look the tank up at
    // each call. A captured tank would keep the old profile's object alive and spoil the count of
    // kept tanks.
    std::function<GameScreen::Window*()> open;
  };

  ReplacedProfile() { Enter(); }

  std::shared_ptr<TankItem> Tank() { return Profile().EquippedTank(); }

  template <class T>
  static Page Plain(const char* name, std::function<void(T&)> setUp = {}) {
    return {name, [setUp] {
              const Ref window = ui::Get<T>();
              if (setUp) setUp(*window);
              // Some set-ups show the window themselves, as the one for quick ammunition does with
              // Show(0), so Show is left out when the window is already active. The qualified name
              // reaches the base's Active even where T has a member of that name.
              window->GameScreen::Window::Active() ? void() : window->Show();
              return static_cast<GameScreen::Window*>(window.Get());
            }};
  }

  std::vector<Page> Pages() {
    // Finds the node when a window is opened, not when the list is made. The copies in the set-ups
    // hold just the fixture's pointer and no tank.
    const auto node = [this]() -> const TechTreeNode& { return *SkillNodesOf(*Tank()).at(0); };
    return {
        Plain<TankPreviewListWindow>("tanks for sale"),
        Plain<UpgradeListWindow>("parts"),
        Plain<TankUpgradeAttributeGainPopup>("gains", [this](auto& w) { w.Setup(Tank()); }),
        Plain<UsePartUpgradeItemPopup>("discount cards"),
        Plain<UsePartSpeedupItemPopup>("time cards"),
        Plain<TankTechListWindow>("skills of the tank"),
        Plain<TankTechWindow>("a skill", [=, this](auto& w) { w.Setup(Tank(), node()); }),
        Plain<TechTreeWindow>("tech tree", [this](auto& w) { w.SetUp(Tank()); }),
        Plain<BuyTechWindow>("research", [=, this](auto& w) { w.Setup(Tank(), node()); }),
        Plain<ConvertTechPointsWindow>("tech points", [this](auto& w) { w.SetUp(Tank()); }),
        // The list of tanks for sale has named its tank.
        Plain<TankInfoPopup>("facts"),
        Plain<TankUnlockingPopup>(
            "conditions",
            [](auto& w) {
              w.UnlockingInfo(Catalogue::Current().Find<TankData>("Monolith")->CreateItem());
            }),
        Plain<TankCollectionWindow>("collection"),
        Plain<TokenAcquisitionPopup>("shreds"),
        Plain<TankListWindow>("tanks"),
        Plain<TankTroopEditor>("troop"),
        Plain<UnlockTankSlotPop>(
            "slot", [](auto& w) { w.Setup(UnlockTankSlotPop::PopupType::Locked, 2, true); }),
        Plain<BattleTankRules>("troop bonus"),
        Plain<GetNewTankWindow>("new tank", [this](auto& w) { w.SetTankData(Tank()->Data()); }),
        Plain<QuickEquipTankPopup>("quick troop", [](auto& w) { w.TakeAdvise(0); }),
        Plain<QuickEquipPowerUpCards>("quick cards", [](auto& w) { w.SetUp(0); }),
        Plain<QuickEquipAmmoPopup>("quick ammunition", [](auto& w) { w.Show(0); }),
    };
  }

  // What the player reads, but for the times that run.
  static std::vector<std::string> TextsOf(const GameScreen::Window& window) {
    // Matches clock times such as 1:05:30 and numbers with a unit such as 12s. They differ between
    // two readings of the same window, so both turn into TIME before they are compared.
    static const std::regex kTime(R"(\d+(:\d\d)+|\d+\s?[smhdсмчд]\b)");
    std::vector<std::string> texts;
    for (const Text* text : window.Object().GetComponentsInChildren<Text>())
      if (!text->GetText().empty())
        texts.push_back(std::regex_replace(text->GetText(), kTime, "TIME"));
    // A list may deal its cells anew.
    std::ranges::sort(texts);
    return texts;
  }
};

TEST_F(ReplacedProfile, EachWindowFollowsTheNewOneAndNoneKeepsTheOld) {
  ui::Get<CustomsStoreWindow>()->Inter(Tank()->Data());
  ui.Settle();
  // Weak, so that the test itself keeps no tank alive: an entry expires when the last owner lets
  // go.
  std::vector<std::weak_ptr<TankItem>> old;
  for (const auto& tank : Profile().Inventory().Items<TankItem>()) old.push_back(tank);
  std::vector<Ref<GameScreen::Window>> windows;
  const std::vector<Page> pages = Pages();
  for (const Page& page : pages) windows.push_back(page.open());
  Wait(1);

  EditPlayer([](Json& player) {
    player.Set("nickname", "Replaced");
    player.Set("softCurrency", 4'321);
    player.Set("hardCurrency", 87);
    player.Set("tankShredCurrency", 7);
    // All tanks get new levels and points, so that a window that still reads an old tank can be
    // told by its texts.
    Json tanks = Json::Array{};
    for (Json tank : player["tanks"].Items()) {
      tank.Set("partsLevels", Json::Object{{"muzzle", 1}, {"chassis", 2}, {"engine", 1}});
      tank.Set("localTechPoints", 6'543);
      tanks.Add(tank);
    }
    player.Set("tanks", tanks);
  });
  Resync();
  Wait(2);
  const auto kept = [&] {
    return std::ranges::count_if(old, [](const auto& tank) { return !tank.expired(); });
  };

  // The texts of all windows are taken before the loop below closes and reopens the first one,
  // which might alter the others. A window that is gone or inactive leaves an empty list.
  std::vector<std::vector<std::string>> followed;
  for (const auto& window : windows)
    followed.push_back(window && window->Active() ? TextsOf(*window) : std::vector<std::string>());
  for (size_t i = 0; i < pages.size(); ++i) {
    if (followed[i].empty()) continue;  // It has closed, since its subject is gone.
    // If this window holds an old tank, reopening it with a new one can release that tank. The
    // count then falls, say from 1 to 0, and the comparison below names the window.
    const ptrdiff_t before = kept();
    windows[i]->Dismiss();
    ui.Settle();
    pages[i].open();
    Wait(2.5);
    // The reopened window is read through the Ref from the first opening, which relies on ui::Get
    // giving the same object again.
    EXPECT_EQ(followed[i], TextsOf(*windows[i])) << pages[i].name;
    EXPECT_EQ(before, kept()) << pages[i].name << " kept a tank of the old profile";
  }
  // This also covers holders that are no window, and the closed windows that the loop has skipped.
  EXPECT_EQ(kept(), 0);
}

TEST_F(ReplacedProfile, TheUpgradesStayWithTheTankThatIsShown) {
  ui::Get<CustomsStoreWindow>()->Inter(Tank()->Data());
  ui.Settle();
  const Ref upgrades = ui::Get<UpgradeListWindow>();
  // Moves on from the equipped tank, so a resync that fell back to that one would show another
  // name.
  ui.Tap(upgrades, "_rightButtonGo");
  Wait(1);
  const std::string shown = ui.TextOf(upgrades, "_tankName");
  Resync();
  Wait(1);
  EXPECT_EQ(ui.TextOf(upgrades, "_tankName"), shown);
}

}  // namespace
