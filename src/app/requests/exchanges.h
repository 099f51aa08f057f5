// Exchanging a tank's tech points for global ones, and tokens for tank shreds.
#pragma once

#include "app/requests/forward.h"
#include "data/fwd.h"

class TankTokenData;

namespace App {

// Changes the profile at once. If the server refuses, the next connect corrects it.
void ConvertTechPoints(TankItem& tank, int amount, int hardCost);

// `done` receives the number of tank shreds gained. It receives -1 if the request failed, or if the
// token does not turn into shreds.
void ExchangeToken(Def<TankTokenData> token, int amount, std::function<void(int)> done = {});

}  // namespace App
