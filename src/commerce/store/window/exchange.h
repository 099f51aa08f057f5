// The part of the store for currencies other than coins and gems (data/tokens/currency_tokens.h).
#pragma once

#include "commerce/store/window/store_rows.h"

// The packs that give or cost such a currency.
StoreRow::Packs ExchangePacks();

namespace App {
// Opens the store there.
void ShowExchange();
}  // namespace App
