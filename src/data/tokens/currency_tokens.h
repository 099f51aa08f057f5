#pragma once

#include "core/fwd.h"

class PackItemData;
class TokenData;

// A token of no special kind is a currency. The top bar shows its balance, and the store lists the
// packs that give or cost it.
bool IsCurrency(const TokenData& token);
bool TradesCurrency(const PackItemData& pack);
