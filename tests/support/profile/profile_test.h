#pragma once

#include <string>
#include <vector>

#include "core/analytics/services/recorder.h"
#include "core/server_clock.h"
#include "profile/inventory/inventory.h"
#include "profile/local_profile.h"
#include "profile/profile_host.h"
#include "support/data/definitions_test.h"

// A small game: ranks, levels, three tanks, gear, tokens, commanders, packs and chests. Its names
// are in profile_test.cpp; `more` files are added to them.
Catalogue& InstallProfileDefinitions(std::vector<DefinitionFile> more = {});

// A new player of whichever catalogue is installed, made the world's current one: some money, full
// energy, the first `tanks` tanks in the troop, three kinds of ammunition, and empty slots for the
// rest. Players with different tags have different ids.
std::shared_ptr<User::LocalProfile> SignInTestPlayer(int tanks = 2, std::string_view tag = {});

// Notes what the profile starts elsewhere.
struct FakeProfileHost : ProfileHost {
  void GetInventory() override { calls.push_back("GetInventory"); }
  void UpdatePlayerClan() override { calls.push_back("UpdatePlayerClan"); }
  void RefreshDecorateLists() override { calls.push_back("RefreshDecorateLists"); }
  void PartUpgraded() override { calls.push_back("PartUpgraded"); }
  void ShowCommanderDetails(const Def<CommanderData>&, const CommanderRole&) override {
    calls.push_back("ShowCommanderDetails");
  }
  void ShowObtainedItems(std::vector<ObtainedItem> items, bool) override {
    shown = std::move(items);
  }
  void MarkNewItem(NewItemMark mark, int amount, UniqueId) override {
    marks.emplace_back(mark, amount);
  }
  bool HasScreenManager() const override { return true; }
  bool LevelSelectionOnTop() const override { return choosingLevel; }
  UniqueId AdsAmmoId() const override { return adsAmmo; }
  bool TryGetExpiredValue(InventoryTab tab, UniqueId id) const override;
  void AddExpired(InventoryTab tab, const std::vector<UniqueId>& ids) override;
  CommanderRole* GetRoleResult(UniqueId commanderId) override { return roles.Find(commanderId); }
  void RolesAdd(const CommanderRole& role) override { roles[role.roleId] = role; }
  std::vector<UniqueId> GetCurTankEquipCommanderIds(UniqueId) const override {
    return equippedCommanders;
  }

  std::vector<std::string> calls;
  std::vector<ObtainedItem> shown;
  std::vector<std::pair<NewItemMark, int>> marks;
  std::vector<std::pair<InventoryTab, UniqueId>> seenExpiring;
  IdMap<CommanderRole> roles;
  std::vector<UniqueId> equippedCommanders;
  UniqueId adsAmmo;
  bool choosingLevel = false;
};

// The small game with a signed-in player.
class ProfileTest : public WorldTest, public Tracked {
 public:
  using Lines = std::vector<std::string>;

  ProfileTest();

  template <class T>
  Def<T> Get(std::string_view name) {
    if (Def<T> found = Catalogue::Current().Find<T>(name)) return found;
    throw KeyNotFoundError(fmt::format("There is no {} \"{}\"", TypeName<T>(), name));
  }

  // Has the event leave `name` among those that `Heard` hands out.
  void Listen(auto& event, std::string name) {
    event.Bind(this, [this, name] { _heard.push_back(name); });
  }
  Lines Heard() { return std::exchange(_heard, {}); }

  static DateTime Now() { return ServerClock::Now(); }
  // Moves the server's clock alone.
  static void Pass(TimeSpan time) { Service<ServerClock>().Synchronise(Now() + time); }

  Catalogue& catalogue = InstallProfileDefinitions();
  std::shared_ptr<FakeProfileHost> host = std::make_shared<FakeProfileHost>();
  Analytics::Recorder& recorder = Analytics::Recorder::Install();
  User::LocalProfile& player = *SignInTestPlayer();
  User::Inventory& inventory = player.Inventory();

 private:
  Lines _heard;
};
