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
  Event<> GashaponMetadataRefreshed;
};

namespace App {

inline ::GashaponManager& GashaponManager() { return Get<::GashaponManager>(); }
void RefreshGashaponMetadata();

}  // namespace App
