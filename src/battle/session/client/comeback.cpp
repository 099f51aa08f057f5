// The way back into a match that an earlier run of the program has entered.
#include "battle/records/kept_place.h"
#include "battle/session/tank_network_manager.h"
#include "battle/tank/tank_controller.h"

using namespace TankNetwork;

// Without match info the battle id is a default UniqueId.
KeptPlace TankNetworkManager::PlaceToKeep() const {
  return {.battleId = _matchInfo ? _matchInfo->BattleId : UniqueId(),
          .token = _clientState->ReconnectionToken,
          .hasDriven = _clientState->Started,
          .commanderId = CommanderId,
          .commanderStageId = CommanderStageId,
          .partyMembers = PartyMembers};
}

// Tick 0 counts as not driven, and so does having no local tank.
bool TankNetworkManager::HasDriven() const {
  const TankController* tank = LocalController();
  return tank && tank->ReceivedState().tick > 0;
}

void TankNetworkManager::AskForPlace(const std::string& host, int port, const KeptPlace& place) {
  // A running client or server keeps its state: everything below would overwrite the match it is
  // in.
  if (ClientConnection() || IsServerActive()) return;
  // Comes before the fields are filled, so that forgetting the last match can't wipe the values
  // taken from the place.
  ForgetLastMatch(host, port);
  SpectatorMode = false;
  CommanderId = place.commanderId;
  CommanderStageId = place.commanderStageId;
  PartyMembers = place.partyMembers;
  _matchInfo.emplace().BattleId = place.battleId;
  _clientState->ReconnectionToken = place.token;
  _clientState->Started = true;  // Marks this as a rejoin.
  _comeback = Comeback::Asking;
  // Started has just been overwritten, so the real answer waits here until TakePlace puts it back.
  _isEntryPaid = place.hasDriven;
  Dial();
  // The match may end while the player decides.
  RegisterHandler(TankNetworkEvents::ServerBattleFinished,
                  [this](NetworkMessage&) { StopClient(); });
}

void TankNetworkManager::TakePlace() {
  if (!HoldsPlace()) return;
  _comeback = Comeback::Entering;
  // From here on Started tells again whether the entry was paid, not that this is a rejoin.
  _clientState->Started = _isEntryPaid;
  RegisterClientHandlers();
  Start(StartMatch(*_matchInfo, ClientConnection()));
}
