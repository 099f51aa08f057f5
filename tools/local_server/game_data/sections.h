// What the parts of `GameDataOf` share.
#pragma once

#include "core/types/convert_all.h"
#include "data/catalogue.h"
#include "data/store/buyable_info.h"
#include "local_server/game_data/game_data.h"

namespace LocalServer {

namespace Metagame = HandlerResponses::Metagame;

void WriteTunables(const Catalogue& catalogue, Metagame::Document& document);
void WriteCompetitions(const Catalogue& catalogue, Metagame::Document& document);
void WriteBattle(const Catalogue& catalogue, Metagame::Document& document);
// WriteTanks and WriteGoods fill different members of document.store, so neither may assign the
// store as a whole.
void WriteTanks(const Catalogue& catalogue, Metagame::Document& document);
void WriteGoods(const Catalogue& catalogue, Metagame::Document& document);
void WriteMissionsAndClans(const Catalogue& catalogue, Metagame::Document& document);

HandlerResponses::Email::Annex AnnexOf(const LocalAnnex& reward);
Metagame::PurchaseInfo PriceOf(const BuyableInfo& price);
Metagame::Pack PackRecordOf(const PackItemData& pack);

// Cuts off the fraction and does not round: 1.9 gives 1.
inline int Whole(double value) { return TruncateToInt(value); }

// Passes each element to IdOf as it is, while ListOf and MapOf dereference it first.
std::vector<UniqueId> IdsOf(const auto& definitions) {
  return ConvertAll(definitions, [](const auto& definition) { return IdOf(definition); });
}

// What `entryOf` makes of each definition: as a list, or by the definitions' ids.
auto ListOf(const auto& definitions, auto entryOf) {
  return ConvertAll(definitions, [&](const auto& definition) { return entryOf(*definition); });
}

// The entry type is worked out in decltype, which evaluates nothing, so an empty collection is
// fine here and gives an empty map. If two definitions share an id, the later one stays.
auto MapOf(const auto& definitions, auto entryOf) {
  IdMap<decltype(entryOf(**definitions.begin()))> entries;
  for (const auto& definition : definitions) entries[IdOf(definition)] = entryOf(*definition);
  return entries;
}

}  // namespace LocalServer
