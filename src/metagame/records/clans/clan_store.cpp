/*
 * Tells by the server's clock whether a card is still running, and turns its type from text into
 * the enum, matching case exactly.
 */
#include "metagame/records/clans/clan_store.h"

#include "core/server_clock.h"

namespace HandlerResponses::Clans {

// At the exact moment of `expire` the card has ended.
bool ClanUserCard::Active() const { return expire > ServerClock::Now(); }

std::optional<ClanItemType> ClanUserCard::CardType() const {
  if (cardType == "flag") return ClanItemType::Flag;
  if (cardType == "decorate") return ClanItemType::Decorate;
  return std::nullopt;
}

}  // namespace HandlerResponses::Clans
