#pragma once

#include <vector>

#include "core/types/unique_id.h"
#include "data/fwd.h"
#include "engine/world/component.h"
#include "metagame/records/fwd.h"
#include "profile/fwd.h"

class ChestItemUI;

// Keeps the cards of the chest slots in step with the profile and the server, opens their popup,
// and passes the rewards of opened chests to the opening view. It lives with the garage.
class ChestsController final : public Component {
 public:
  // Adds a row of cards; card k shows slot k.
  void Attach(std::vector<Ref<ChestItemUI>> cards);

  void Refresh();
  void UpdateChestSlots();
  void RefreshChests();
  void UpdateChests();
  void HandleTutorialChest();
  // The chest tutorial shows its hints only while this is true.
  static bool IsAfterFirstBattle();

  void OpenChestPopUp(int slot, bool startOpening);
  // Acts as a tap on the slot's card.
  void ShowChestPopUp(int slot);
  void HandleButtonStates(bool state);
  // Removes the crates that are left in empty slots.
  void DeleteChests();
  // The player has looked at a slot, which may have been marked as new.
  void RefreshNewMarks();

 private:
  void OnCreated() override;
  void Follow(User::LocalProfile& profile);
  void OnSlotsChanged();
  void OnChestOpened(const HandlerResponses::ChestRewards& rewards);
  Routine HandleOpenChest(int slot, HandlerResponses::ChestRewards rewards);
  Routine GetChestSlot();
  template <class Visit>
  void ForEachCard(Visit visit);

  std::vector<std::vector<Ref<ChestItemUI>>> _chests;
  UniqueId _openedTutorialChest;  // The id of the player who has seen the tutorial chest's rewards.
  int _changes = 0;  // Counts the changes of the slots, to tell a list that is out of date.
};
