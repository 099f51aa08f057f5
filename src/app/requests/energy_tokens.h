// Operations that also change the profile, and the results of offline battles.
#pragma once

#include "app/requests/forward.h"
#include "data/fwd.h"

class PackItemData;
class TankTokenData;

namespace App {

struct Balances;

// These two change it at once. When the server refuses, the next connect puts it right.
void RefilEnergy();
void ConvertTechPoints(TankItem& tank, int amount, int hardCost);

// For hard currency.
void BuyEnergyPack(Def<PackItemData> pack);
void BuyUnlimitedEnergyPack(Def<PackItemData> pack);
void GiveFreeDrone();
// `done` gets the tank shreds gained; -1 when it failed, or for a token that turns into none.
void ExchangeToken(Def<TankTokenData> token, int amount, std::function<void(int)> done = {});
inline void FixedTankRewards() { GetMetagameHandlerClient().FixedTankGiveReward(); }

inline constexpr auto OfflineMatchEnd = Forward<&MetagameHandlerClient::OfflineMatchEnd>;
// Keeps the result for the next connect, in place of an earlier one.
void OfflineMatchEndResend(Json result, const Balances& gains);

}  // namespace App
