/*
 * Writes the answers to selected requests to the debug log. A table maps each route to the text of
 * its line and to whether failed answers count too; routes that are not in it are passed over. A
 * chosen answer is copied, the private ids in the copy are masked while it is still a JSON tree,
 * and the client then removes its secrets from the resulting text. Masking must come before the
 * conversion to text, since it goes by keys.
 */
#include "metagame/session/answer_log.h"

#include "engine/base/strings.h"
#include "metagame/session/metagame_handler_client.h"

namespace {

// `GoodAnswer` drops a response whose `succeeded` is false; `AnyAnswer` logs it all the same.
enum class Logged { GoodAnswer, AnyAnswer };

struct Line {
  std::string_view route, text;
  Logged logged = Logged::GoodAnswer;
};

// Routes must match exactly, odd spellings included. The "{}" in a text marks where the answer
// goes, and an entry without a third value logs successful answers only.
constexpr Line kLines[] = {
    {"metagame.battleHandler.createParty", "{}", Logged::AnyAnswer},
    {"metagame.championshipHandler.activateQAChampionshipBattleRoyale", "{}"},
    {"metagame.championshipHandler.activateQAChampionshipBountyWar", "{}"},
    {"metagame.championshipHandler.activateQAChampionshipFreeForAll", "{}"},
    {"metagame.championshipHandler.claimRewards", "{}"},
    {"metagame.clanHandler.buyClanCard", "{}"},
    {"metagame.clanHandler.claimClanChest", "{}"},
    {"metagame.clanHandler.getClan", "{}"},
    {"metagame.clanHandler.getClanCards", "{}"},
    {"metagame.clanHandler.getClanHelpRequests", "Get clan helps successful. Response result: {}"},
    {"metagame.clanHandler.getClanUserCards", "{}"},
    {"metagame.clanHandler.getContributionRank", "{}"},
    {"metagame.clanHandler.getSuggestedClans", "SUGGESTIONS:{}"},
    {"metagame.clanHandler.getUserClans", "{}"},
    {"metagame.clanHandler.giveAllClanHelps", "Help all. Response result: {}"},
    {"metagame.clanHandler.giveClanHelp", "Give help. Response result: {}"},
    {"metagame.clanHandler.requestClanHelp", "Request help successful. Response result: {}"},
    {"metagame.clanHandler.setActiveCard", "{}"},
    {"metagame.commanderHandler.exchangeToken",
     "<color=#ff0000>=====>CommanderFragmentExchangeTask:{}</color>"},
    {"metagame.commanderHandler.getUserCommander",
     "<color=#ff0000>=====>isUnLockCommander_2:{}</color>"},
    {"metagame.commanderHandler.useCommanderCard",
     "<color=#ff0000>=====>UseExperienceCardTask:{}</color>"},
    {"metagame.eventHandler.claimOfferReward",
     "metagame.eventHandler.claimOfferReward task.Result: {}"},
    {"metagame.eventHandler.getActivityTime", "<color=#ff0000>GetActiveTimeTask:{}</color>",
     Logged::AnyAnswer},
    {"metagame.metagameHandler.convertMilitaryMerit", "ConvertMilitaryMeritTask task.Result: {}"},
    {"metagame.metagameHandler.delEmail", "delEmail task.Result: {}"},
    {"metagame.metagameHandler.getDailyCheckinBigRewardResponse",
     "getDailyCheckinBigRewardResponseTask task.Result: {}"},
    {"metagame.metagameHandler.getDailyCheckinResponse",
     "getDailyCheckinResponseTask task.Result: {}"},
    {"metagame.metagameHandler.markEmailAsRead", "markEmailAsRead task.Result: {}"},
    {"metagame.metagameHandler.offsetMilitaryMerit", "OffsetMilitaryMeritTask task.Result: {}"},
    {"metagame.metagameHandler.openChestEarlier", "{}", Logged::AnyAnswer},
    {"metagame.metagameHandler.receiveEmailReward", "receiveEmailReward task.Result: {}"},
    {"metagame.metagameHandler.upadteMilitaryMerit", "UpadteMilitaryMeritTask task.Result: {}"},
    {"metagame.storeHandler.getCumulativeActivity", "GetAccumulativeActivityTask task.Result: {}"},
    {"metagame.tournamentHandler.enterTournament", "{}", Logged::AnyAnswer},
    {"metagame.userHandler.buildActive", "{}"},
    {"metagame.userHandler.claimBuildReward", "{}"},
    {"metagame.userHandler.claimFirstPackRechaarge",
     "metagame.userHandler.claimFirstPackRechaarge: {}"},
    {"metagame.userHandler.getClanWarReward", "{}", Logged::AnyAnswer},
};

// Whoever knows a private id can sign in with it, so that of a clan mate must not be logged either.
// A player's record has it as "id", beside the public one.
void HidePrivateIds(Json& value) {
  // Arrays and objects are walked to the bottom; other values have no keys and are left alone.
  if (value.IsArray()) {
    for (Json& item : value.MakeArray()) HidePrivateIds(item);
  } else if (value.IsObject()) {
    // Decided before the loop, so the order of the keys does not matter. {"id": 7, "publicId": 9}
    // becomes {"id": "***", "publicId": 9}, while {"id": 7, "name": "x"} stays as it is, its id
    // not being a player's.
    const bool isPlayer = value.Contains("publicId");
    for (auto& [key, member] : value.MakeObject()) {
      if (key == "userId" || key == "uid" || (isPlayer && key == "id"))
        member = "***";
      else
        HidePrivateIds(member);
    }
  }
}

}  // namespace

// The table is searched from the start, and the first entry with the route of the response
// decides.
void LogAnswer(const MetagameHandlerClient& client, const MetagameResponse& response) {
  const auto line = std::ranges::find(kLines, response.route, &Line::route);
  if (line == std::end(kLines) || (line->logged == Logged::GoodAnswer && !response.succeeded))
    return;
  // A copy, because masking overwrites values and the response is still needed unmasked by others.
  Json answer = response.body;
  HidePrivateIds(answer);
  // The text is filled in by `Replace` and passed as an argument, so braces in the JSON answer are
  // not taken for placeholders of the log format.
  Log::Debug("{}", Replace(line->text, "{}", client.WithoutSecrets(answer.ToString())));
}
