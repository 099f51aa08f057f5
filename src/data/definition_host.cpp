#include "data/definition_host.h"

#include "data/store/buyable.h"
#include "engine/world/world.h"

DefinitionHost& DefinitionHost::Current() { return Service<DefinitionHost>(); }

BuyableInfo DefinitionHost::GetBuyableInfo(const IBuyable& buyable) const {
  return buyable.BaseStoreInfo();
}
