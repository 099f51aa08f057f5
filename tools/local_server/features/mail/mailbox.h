// The letters that the server sends. Their texts are shipped with the client, as
// "mail.text.NAME.title" and "mail.text.NAME.body".
#pragma once

#include <string_view>
#include <vector>

#include "metagame/records/common/annex.h"
#include "metagame/records/common/local_annex.h"

namespace LocalServer {

class Ledger;

// The letter arrives with the player's next mails. What it holds is paid when it is claimed. With
// `body`, it has the text of that letter under a title of its own.
void SendLetter(Ledger& ledger, std::string_view name,
                std::optional<HandlerResponses::Email::Annex> annex = {},
                std::string_view body = {});
// One letter with all that was reached in an event and not claimed in time; none without any. The
// letter's title names the event.
void SendGiftsLeft(Ledger& ledger, const std::vector<LocalAnnex>& gifts, std::string_view name,
                   std::string_view body = "giftsLeft");
// Sends the price of each tank in the rewards that the player owns. The client books the rewards by
// itself, and knows nothing of these coins. To be called before the rewards are granted.
void PayForOwnedTanks(Ledger& ledger, const LocalAnnex& rewards);

}  // namespace LocalServer
