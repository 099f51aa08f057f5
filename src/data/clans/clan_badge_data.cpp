/*
 * Registers the three kinds of badge definition and works out a clan's default badge from its id
 * and the ids of the catalogue's pieces.
 */
#include "data/clans/clan_badge_data.h"

#include "core/definitions/definition_class.h"
#include "data/catalogue.h"

REGISTER_DEFINITION(ClanBadgeData);
REGISTER_DEFINITION(ClanBadgeBackgroundData);
REGISTER_DEFINITION(ClanBadgePatternData);

ClanBadgeInfo DefaultClanBadge(UniqueId clanId) {
  const auto ids = [](const DefinitionList<ClanBadgeData>& pieces) {
    std::vector<UniqueId> all;
    for (const auto& piece : pieces) all.push_back(piece->UniqueId());
    return all;
  };
  const Catalogue& catalogue = Catalogue::Current();
  // The three lists have the same type, so only their order tells shapes, overlays and symbols
  // apart.
  return ClanBadgeInfo::GetFromClanId(clanId, ids(catalogue.clanBadgeShapes),
                                      ids(catalogue.clanBadgeOverlays),
                                      ids(catalogue.clanBadgeSymbols));
}
