#pragma once

#include "garage/bottom_bar/garage_botton_bar.h"
#include "garage/level_select/level_select_controller.h"
#include "garage/modes/mode_item.h"
#include "garage/modes/mode_select_window.h"
#include "social/chat/window/battle_message.h"
#include "support/game/other_clients.h"
#include "support/ui/ui_driver.h"

// Two veterans of one clan who want to fight together. Each has a whole client, and works it by
// taps. Functions work in the current world, which is the first player's outside `InHis`.
class TwoFriendsTest : public AppWithRoomsTest {
 protected:
  static constexpr UniqueId kFriend = "5ec2e7aa-2222-4222-8222-222222222222"_id;

  TwoFriendsTest() { SignInAs(LocalServer::ReadyPlayer::Veteran()); }

  void FriendComes() { friends.emplace(*this, std::vector{kFriend}); }
  // Runs `action` in the friend's client.
  auto InHis(auto action) { return (*friends)[0].In(action); }

  [[nodiscard]] bool PlayBoth(const std::function<bool()>& done) {
    return friends ? friends->Play(done) : PlayWithRooms(done);
  }
  // Until the test holds in the friend's client.
  [[nodiscard]] bool PlayUntilHe(const std::function<bool()>& done) {
    return PlayBoth([&] { return InHis(done); });
  }
  void PlayBothFor(double seconds) {
    const RealTime end = world.clock.Real() + seconds;
    ASSERT_TRUE(PlayBoth([&] { return world.clock.Real() >= end; }));
  }

  static void Tap(ui::Driver::Owner owner, std::string_view part) {
    ui::Driver(World::Current()).Tap(owner, part);
  }
  static bool Shows(ui::Driver::Owner owner, std::string_view part) {
    return ui::Driver(World::Current()).Visible(owner, part);
  }
  static void Picture(std::string_view name) { ui::Driver(World::Current()).Picture(name); }

  static LevelSelectController& Levels() { return *ui::Get<LevelSelectController>(); }
  // The first open squad in that window's list.
  static BattleMessage* SquadIn(const Component& window) {
    for (auto* squad : window.Object().GetComponentsInChildren<BattleMessage>())
      if (squad->ActiveInHierarchy()) return squad;
    return nullptr;
  }

  void OpenMode(ModeCardType type, bool his = false) {
    const auto in = [&](auto action) { his ? InHis(action) : action(); };
    in([] { Tap(ui::Get<GarageBottonBar>(), "_battleButton"); });
    PlayBothFor(1.5);
    in([type] { Tap(*ui::Get<ModeSelectWindow>()->GetModeItem(type), "_button"); });
    PlayBothFor(1.5);
  }

  std::optional<OtherClients> friends;
};
