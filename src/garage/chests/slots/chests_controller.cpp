#include "garage/chests/slots/chests_controller.h"

#include "app/managers.h"
#include "app/menus/follow_profile.h"
#include "app/requests/chests.h"
#include "app/services.h"
#include "app/session.h"
#include "data/catalogue.h"
#include "data/chests/user_chest_slots.h"
#include "garage/chests/opening/chest_opener.h"
#include "garage/chests/opening/chest_opening_view.h"
#include "garage/chests/slots/chest_item_ui.h"
#include "garage/chests/slots/chest_opening_pop_up.h"
#include "metagame/records/store/orders.h"
#include "profile/local_profile.h"
#include "tutorial/tutorial_steps.h"
#include "ui/screen_manager.h"

LIVES_WITH_GARAGE(ChestsController);

namespace {

UserChestSlots& PlayerSlots() { return App::UserProfile().ChestSlots(); }

Def<ChestData> ChestInSlot(int slot) {
  if (slot < 0 || slot >= PlayerSlots().Count() || !PlayerSlots()[slot]) return {};
  return Catalogue::Current().chests.Get(PlayerSlots()[slot]->ItemId());
}

bool IsChestTutorialDone() { return App::GetTutorialsDate(TutorialType::TutorialChestRewars, 4); }
bool IsTutorialChestDue() {
  return ChestsController::IsAfterFirstBattle() && !IsChestTutorialDone();
}

}  // namespace

template <class Visit>
void ChestsController::ForEachCard(Visit visit) {
  for (const auto& row : _chests) {
    for (int slot = 0; slot < std::ssize(row); ++slot) {
      if (row[slot]) visit(*row[slot], slot);
    }
  }
}

void ChestsController::OnCreated() {
  App::FollowProfile(this, [this](User::LocalProfile& profile) { Follow(profile); });
}

void ChestsController::Follow(User::LocalProfile& profile) {
  // The player has seen what is in the tutorial chest, but the connection broke before the server
  // was told. The rewards are paid now, without showing them again.
  if (IsTutorialChestDue() && _openedTutorialChest == profile.Id())
    profile.TutorialChestOpenHandler(0);
  profile.ChestOpened.Bind(this, [this, &profile](int slot, const auto& rewards) {
    if (IsTutorialChestDue()) _openedTutorialChest = profile.Id();
    Start(HandleOpenChest(slot, rewards));
  });
  profile.StoreChestOpened.Bind(
      this, [this](const Def<ChestData>&, const auto& rewards) { OnChestOpened(rewards); });
  // A purchase has failed. The client then reconnects, which shows whether the server has booked
  // it.
  profile.ChestError.Bind(this, [] { ui::Get<ChestOpeningView>()->Failed(false); });
  profile.ChestSlots().EventChestsUpdated.Bind(this, &ChestsController::OnSlotsChanged);
  // VIP shortens a running unlock, and only the server knows the new date.
  profile.VipStatusChanged.Bind(this, &ChestsController::UpdateChestSlots);
  profile.VipLevelChanged.Bind(this, &ChestsController::UpdateChestSlots);
  Refresh();
}

void ChestsController::Attach(std::vector<Ref<ChestItemUI>> cards) {
  for (const Ref<ChestItemUI>& card : cards)
    card->EventOpenChest.Bind(this, &ChestsController::OpenChestPopUp);
  _chests.push_back(std::move(cards));
  UpdateChests();
}

bool ChestsController::IsAfterFirstBattle() { return App::UserProfile().Stats().Battles == 1; }

// A crate that is being opened goes on, since the opening view waits for its rewards.
void ChestsController::Refresh() {
  Stop("Slots");
  UpdateChestSlots();
  App::UserProfile().SetChestsNewIndex();
  RefreshChests();
  if (IsTutorialChestDue() && _openedTutorialChest != App::UserProfile().Id())
    HandleTutorialChest();
}

void ChestsController::UpdateChestSlots() {
  if (IsChestTutorialDone()) Start("Slots", GetChestSlot());
}

Routine ChestsController::GetChestSlot() {
  // Asks again if the player has started or opened a chest while the answer was on its way.
  for (int changes = -1; changes != _changes;) {
    changes = _changes;
    const auto list = (co_await App::GetChestSlots())->ResultOr(nullptr);
    if (!list) co_return;
    if (changes == _changes) co_return PlayerSlots().InitializeChestSlots(list->chestSlots);
  }
}

void ChestsController::OnSlotsChanged() {
  ++_changes;
  App::UserProfile().SetChestsNewIndex();
  UpdateChests();
}

void ChestsController::RefreshChests() {
  ForEachCard([](ChestItemUI& card, int) { card.Reset(); });
  UpdateChests();
}

void ChestsController::UpdateChests() {
  ForEachCard([](ChestItemUI& card, int slot) { card.SetUp(ChestInSlot(slot), slot); });
}

void ChestsController::RefreshNewMarks() {
  ForEachCard([](ChestItemUI& card, int) { card.RefreshNewMark(); });
}

void ChestsController::HandleButtonStates(bool state) {
  ForEachCard([state](ChestItemUI& card, int) { card.SetActive(state); });
}

void ChestsController::DeleteChests() {
  ForEachCard([](ChestItemUI& card, int slot) {
    if (card.Chest() && !ChestInSlot(slot)) card.DestroyChest();
  });
}

void ChestsController::HandleTutorialChest() {
  const Def<ChestData> chest = Catalogue::Current().TutorialChestData();
  if (!chest || PlayerSlots().Count() == 0) return;
  PlayerSlots().UpdateChestSlot(
      0, std::make_shared<HeldChest>(IdOf(chest), std::nullopt, std::nullopt, std::nullopt,
                                     ChestType::Common));
}

Routine ChestsController::HandleOpenChest(int slot, HandlerResponses::ChestRewards rewards) {
  const auto view = ui::Get<ChestOpeningView>();
  const bool wasOpen = view->IsOpen();
  Ref<ChestItemUI> opened;  // The large card lies over the one on the home.
  ForEachCard([&](ChestItemUI& card, int shown) {
    if (shown == slot && card.Chest() && card.ActiveInHierarchy()) opened = &card;
  });
  if (opened) {
    opened->StartChestAnimation();
    const RoutineHandle opening = opened->Chest()->StartOpening(false);
    co_await opening;
    if (opened) opened->FinishOpeningChest();
  }
  if (!wasOpen || view->IsOpen()) co_return OnChestOpened(rewards);
  // An invitation has led the player away. The view would keep the rewards for the next chest, so
  // it opens anew.
  view->ShowChestOpeningWithChestData(rewards, Catalogue::Current().chests.Get(rewards.chestId));
  App::GetInventory();
}

void ChestsController::OnChestOpened(const HandlerResponses::ChestRewards& rewards) {
  ui::Get<ChestOpeningView>()->ShowRewards(rewards, 0);
  App::GetInventory();
}

void ChestsController::OpenChestPopUp(int slot, bool startOpening) {
  const Def<ChestData> chest = ChestInSlot(slot);
  if (!chest) return;
  const auto popup = ui::Get<ChestOpeningPopUp>();
  if (!App::ScreenManager()->IsOnTop(popup)) App::ScreenManager()->AppendWindow(popup);
  popup->Init(slot, startOpening, chest->Tutorial());
  ForEachCard([slot](ChestItemUI& card, int shown) {
    if (shown == slot) card.DisableTip();
  });
}

void ChestsController::ShowChestPopUp(int slot) {
  if (!ChestInSlot(slot)) return;
  OpenChestPopUp(slot,
                 !PlayerSlots()[slot]->OpenTime() && !PlayerSlots().IsAnyChestDeliverInProgress());
}
