#pragma once

#include "app/managers.h"
#include "metagame/records/fwd.h"

// The prize draw.
class GashaponManager final : public Component {
 public:
  void RefreshMetadata();
  // Whether the draw runs, and is open to the player.
  bool IsEnable() const;
  // Null until it has been fetched.
  const HandlerResponses::GashaponMetadata* Metadata() const;
  // How many tickets the player holds.
  int RaffleTickets() const;
  // Opens the page of the draw.
  void ShowScreen();
  // Appends the popup that tells how to get tickets.
  void ShowGetTicketsPopup();
  // Whether a chest of the wheel's points waits.
  bool HasCanClaimChest() const;
  // Ends the lucky round, or notes that the next free draw has come.
  void UpdateLuckyOver();
  void UpdateFreeCost();
  void Show();
  Event<> GashaponMetadataRefreshed;
};

namespace App {

inline ::GashaponManager& GashaponManager() { return Get<::GashaponManager>(); }
void RefreshGashaponMetadata();

}  // namespace App
