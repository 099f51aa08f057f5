// The player's commanders: who serves on which tank, loans, and the exchange of fragments. Stars
// and levels are bought in the store.
#include "metagame/records/user/commanders.h"

#include "data/catalogue.h"
#include "data/progress/player_level_data.h"
#include "data/tokens/commander_data.h"
#include "data/tokens/token_kinds.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/fields/mapping.h"
#include "local_server/economy/ledger.h"
#include "local_server/world/hooks.h"

namespace LocalServer {
namespace {

using namespace HandlerResponses::Metagame;

// Answers the client's requests about commanders from two places: the posts on tanks are a state
// of their own, while the commanders a player has are part of his user data. A commander with an
// expiry is on loan, one without is his for good, and both kinds stand in the same list. Ended
// loans are not removed by a timer, so the code calls EndLoans before it reads or searches that
// list. Cards, fragments and the unlocking reward change the player's tokens and goods through the
// ledger.
struct CommanderPosts {
  static constexpr char kKey[] = "commanders";
  IdMap<std::vector<UniqueId>> tankCommanders;
  FIELDS(tankCommanders)
};

const UserLocalProfileData& Rules() { return *Catalogue::Current().userProfileData; }

void EndLoans(Ledger& ledger) {
  std::erase_if(ledger.user.userCommanders, [&](const CommanderRoleResult& role) {
    // A loan that ends at this very moment is over. Roles without an expiry are never removed.
    return role.expiresAt && *role.expiresAt <= ledger.now;
  });
}

Json GetUserCommander(Call& call) {
  Ledger& ledger = call.PlayerLedger();
  // Even this plain question changes the list, so that the client is not shown a loan that has run
  // out.
  EndLoans(ledger);
  return Json::Object{{"userCommanders", WriteJson(ledger.user.userCommanders)}};
}

Json GetTankCommanders(Call& call) {
  return WriteJson(call.State<CommanderPosts>(call.PlayerId()));
}

// The request does not say in which direction: it sends a commander to his tank, or back.
Json SetTankCommander(Ledger& ledger, const Json& body) {
  const UniqueId tank = IdIn(body["tankId"]), commander = IdIn(body["commanderId"]);
  CommanderPosts& posts = ledger.State<CommanderPosts>();
  // Checked before the lookup below, which would otherwise create an entry for a tank the player
  // does not have.
  if (!ledger.Tank(tank)) throw Refusal{"no such tank"};
  std::vector<UniqueId>& crew = posts.tankCommanders[tank];
  // The number erased tells the direction: if the commander was on this tank he is now off it, and
  // if not, he is to be sent. Taking him back needs no check of ownership, so it also works after
  // his loan has ended.
  if (std::erase(crew, commander) == 0) {
    EndLoans(ledger);
    // An owned commander and one on loan are equally good here, since both have the same role id.
    if (std::ranges::count(ledger.user.userCommanders, commander, &CommanderRoleResult::roleId) ==
        0)
      throw Refusal{"no such commander"};
    crew.push_back(commander);
  }
  return WriteJson(posts);
}

// A loan that still runs is prolonged.
Json UseCommanderCard(Ledger& ledger, const Json& body) {
  const UniqueId id = IdIn(body["tokenId"]);
  const auto card = Catalogue::Current().tankTokenDatas.Get(id).As<ExperienceCard>();
  if (!card) throw Refusal{"no such card"};
  ledger.UseToken(id);
  // Must come before the search: a loan that had run out would otherwise be found and prolonged
  // from its old end, in the past.
  EndLoans(ledger);
  std::vector<CommanderRoleResult>& roles = ledger.user.userCommanders;
  // Only loans are looked at. A commander the player owns keeps his own entry, and the loan stands
  // beside it.
  auto loan = std::ranges::find_if(roles, [&](const CommanderRoleResult& role) {
    return role.roleId == card->RoleId() && role.expiresAt;
  });
  // A new loan begins as one that ends now, so the hours added below are right for both cases: a
  // 24-hour card gives a new loan 24 hours, and one with 5 hours left 29.
  if (loan == roles.end())
    loan = roles.insert(loan, {.roleId = card->RoleId(), .expiresAt = ledger.now});
  // Star counts before level: star 2 with level 1 beats star 1 with level 5. A weaker card
  // lengthens a loan without lowering it.
  std::tie(loan->star, loan->level) =
      std::max(std::pair(loan->star, loan->level), std::pair(card->Star(), card->Level()));
  *loan->expiresAt += TimeSpan::FromHours(card->DurationHours());
  return Json::Object{
      {"response", WriteJson(ExperienceCardResult{id, ledger.user.tokenCollection[id], loan->roleId,
                                                  loan->star, loan->level, *loan->expiresAt})}};
}

Json ExchangeToken(Ledger& ledger, const Json& body) {
  const UniqueId id = IdIn(body["tokenId"]);
  const int amount = body["tokenNum"].AsInt();
  const auto& tokens = Catalogue::Current().tankTokenDatas;
  // Common fragments belong to the same token class as the commanders' own and differ only by
  // their type.
  const auto isCommon = [](const Def<TokenData>& token) {
    const auto fragment = token.As<CommanderFragmentData>();
    return fragment && fragment->FragmentType() == CommanderFragmentType::Common;
  };
  const auto common = std::ranges::find_if(tokens, isCommon);
  const auto own = tokens.Get(id);
  // An amount below 1 is refused, since a negative one would turn the exchange around. Common
  // fragments cannot be exchanged for themselves.
  if (amount < 1 || common == tokens.end() || !own.As<CommanderFragmentData>() || isCommon(own))
    throw Refusal{"nothing to exchange"};
  auto& held = ledger.user.tokenCollection;
  // One for one: 5 fragments of a commander become 5 common ones. The taking comes first, so if it
  // throws, nothing has been added.
  Ledger::Take(held[id], amount);
  Ledger::Add(held[IdOf(*common)], amount);
  return WriteJson(
      CommanderFragmentExchangeResult{{{id, held[id]}, {IdOf(*common), held[IdOf(*common)]}}});
}

Json UnLockCommander(Ledger& ledger, const Json&) {
  const Def<PlayerLevelData> opens = Rules().CommanderLevelUnlocked();
  // If the rules name no level, commanders stay locked for everyone.
  if (!opens || ledger.PlayerLevel() < opens->Level()) throw Refusal{"commanders are locked"};
  // The flag is set and its former value read in one step, so the reward is granted only the first
  // time. Asking again is no error.
  if (!std::exchange(ledger.user.extendRecord.isUnLockCommander, true))
    ledger.Grant(Rules().CommanderUnlcokReward());
  return {};
}

// For developers: any step, for nothing.
Json DebugSetCommander(Ledger& ledger, const Json& body) {
  const UniqueId id = IdIn(body["roleId"]);
  if (!Rules().CommanderDatas().Get(id)) throw Refusal{"no such commander"};
  std::vector<CommanderRoleResult>& roles = ledger.user.userCommanders;
  // Replaces the owned entry only; a loan of the same commander stays.
  std::erase_if(roles, [id](const auto& role) { return role.roleId == id && !role.expiresAt; });
  roles.push_back({id, body["star"].AsInt(), body["level"].AsInt()});
  return {};
}

const Routes kCommanderRoutes("metagame.commanderHandler",
                              {{"getUserCommander", GetUserCommander},
                               {"getTankCommanders", GetTankCommanders},
                               {"setTankCommander", Booked(SetTankCommander)},
                               {"useCommanderCard", Booked(UseCommanderCard)},
                               {"exchangeToken", Booked(ExchangeToken)},
                               {"unLockCommander", Booked(UnLockCommander)},
                               {"debugSetCommander", Booked(DebugSetCommander)}});

// Two commanders on the way up, and enough to recruit a third.
void RecruitForVeteran(Ledger& ledger) {
  const auto& commanders = Rules().CommanderDatas();
  ledger.user.extendRecord.isUnLockCommander = true;
  // Replaces the whole list, loans included, and needs at least two commanders in the rules. The
  // numbers are star, then level.
  ledger.user.userCommanders = {{IdOf(commanders[0]), 2, 1}, {IdOf(commanders[1]), 1, 3}};
  for (const auto& token : Catalogue::Current().tankTokenDatas) {
    // These amounts are set, not added, so whatever the player held of these tokens before is
    // overwritten.
    if (token.As<CommanderMedalData>()) ledger.user.tokenCollection[IdOf(token)] = 150;
    if (token.As<CommanderFragmentData>()) ledger.user.tokenCollection[IdOf(token)] = 24;
    if (token.As<ExperienceCard>()) ledger.user.tokenCollection[IdOf(token)] = 2;
  }
}

const OnVeteran kRecruitForVeteran(RecruitForVeteran);

}  // namespace
}  // namespace LocalServer
