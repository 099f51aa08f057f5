// What new players get for nothing: the currency alert's gifts, and refills of energy.
#include "data/catalogue.h"
#include "data/packs/pack_item_data.h"
#include "engine/base/enum_names.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"
#include "metagame/records/game_data/document.h"

namespace LocalServer {
namespace {

// Each gift leads to the first pack of the category that is sold after it.
void OfferGifts(HandlerResponses::Metagame::Document& document, DateTime) {
  using enum PackCategory;
  const auto& packs = Catalogue::Current().packs;
  for (const Def<PackItemData>& pack : packs) {
    const PackCategory category = pack->Category();
    if (category != NoviceWelfareHardPackFree && category != NoviceWelfareSoftPackFree) continue;
    const PackCategory sold =
        category == NoviceWelfareHardPackFree ? NoviceWelfareHardPack : NoviceWelfareSoftPack;
    const auto next =
        std::ranges::find(packs, sold, [](const auto& one) { return one->Category(); });
    document.activity->offerPacks.push_back(
        {.classify = EnumName(category),
         .itemId = IdOf(pack),
         .dependentId = next == packs.end() ? std::nullopt : std::optional(IdOf(*next))});
  }
}

Json RefillEnergy(Ledger& ledger, const Json&) {
  const Def<RankData> rank = Catalogue::Current().ranks.Get(ledger.user.rankId);
  if (!rank || !rank->FreeEnergy()) throw Refusal{"rank mismatch: energy is not free"};
  ledger.Apply(EnergyChange(true));
  return {};
}

const OnGameData kOfferGifts(OfferGifts);
const Routes kRefillRoute("metagame.userHandler", {{"refilMyEnergyPlease", Booked(RefillEnergy)}});

}  // namespace
}  // namespace LocalServer
