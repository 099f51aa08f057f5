#include "events/gashapon/gashapon_manager.h"

#include "app/sync/refresh.h"
#include "engine/base/log.h"
#include "engine/base/pending.h"

LIVES_WITH_APPLICATION(GashaponManager);
REFRESH_AFTER_SYNC(Gashapon, App::RefreshGashaponMetadata);

void GashaponManager::RefreshMetadata() { Pending("the prize draw"); }

void App::RefreshGashaponMetadata() {
  Log::Info("Refreshing gashapon metadata");
  GashaponManager().RefreshMetadata();
}

bool GashaponManager::IsEnable() const {
  Pending("the prize draw");
  return {};
}

const HandlerResponses::GashaponMetadata* GashaponManager::Metadata() const {
  Pending("the prize draw");
  return {};
}

int GashaponManager::RaffleTickets() const {
  Pending("the prize draw");
  return {};
}

void GashaponManager::ShowScreen() { Pending("the prize draw"); }
void GashaponManager::ShowGetTicketsPopup() { Pending("the prize draw"); }

bool GashaponManager::HasCanClaimChest() const {
  Pending("the prize draw");
  return false;
}

void GashaponManager::UpdateLuckyOver() { Pending("the prize draw"); }
void GashaponManager::UpdateFreeCost() { Pending("the prize draw"); }
void GashaponManager::Show() { Pending("the prize draw"); }
