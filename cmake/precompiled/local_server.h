// For the local server: the player's books, and the routes that write them.
#include "data/catalogue.h"
#include "local_server/economy/ledger.h"
#include "local_server/routes.h"
#include "metagame/records/user/user_profile.h"
#include "standard.h"
