#pragma once

#include <vector>

#include "app/managers.h"
#include "metagame/records/parties/friendly_party.h"

// The open squads of the player's clan, and joining one. It also keeps the profile's current squad
// in step with what the server tells. `BattleInvitesPanel` shows the squads in the chat.
class BattleInvitesMessageController final : public Component {
 public:
  using PartyPtr = std::shared_ptr<FriendlyBattleParty::Party>;

  static constexpr int kMembersOfParty = 4;

  // Fetches the squads anew. It replaces a fetch that is still running.
  void GetParties();
  const std::vector<PartyPtr>& Partys() const { return _partys; }
  int PartysNumber() const { return static_cast<int>(_partys.size()); }
  int GetPartiesNumber() const { return PartysNumber(); }
  // Whether it is the squad that the player is in.
  static bool IsCurrent(const FriendlyBattleParty::Party& party);

  // Whether the leader is in a battle, so that new members have to wait. A leader who is not in a
  // battle is always ready.
  static bool LeaderFights(const FriendlyBattleParty::Party& party);

  // Joins the fullest squad that has a place left, and whose leader is there. Without one it ends
  // at once.
  Routine AutomaticallyJoinExistentParty();
  // Ends when the server has answered. True if the player is in the squad now.
  TaskPtr<bool> Join(UniqueId party);
  // Leaves the squad. The squad no longer counts as the player's own, even if late updates about it
  // arrive.
  TaskPtr<bool> Leave(UniqueId party);
  bool Leaving() const { return !_left.IsEmpty(); }
  // The player is not ready any more. Until the server has answered, the squad may still start a
  // battle with him.
  void StandDown();
  bool StandingDown() const { return _standingDown && !_standingDown->IsFinished(); }
  // False until the server has told for the first time whether the player is in a squad.
  bool KnowsOwnSquad() const { return _knowsOwn; }

  // A known squad has changed; squads have come or gone.
  Event<> UpdatePartyAction, AddOrRemovePartyAction;

 private:
  void OnCreated() override;
  void Forget();
  Routine Fetch(UniqueId clan);
  void OnPartyUpdated(const Json& push);
  Routine Apply(FriendlyBattleParty::Party party);
  void Add(PartyPtr party);
  bool IsOwn(const FriendlyBattleParty::Party& party) const;
  void FollowPages();
  void CallToSquadPage();

  std::vector<PartyPtr> _partys;  // The oldest first; each has members.
  RoutineHandle _fetching;
  UniqueId _left;  // The squad being left, until the server answers.
  TaskPtr<bool> _standingDown;
  bool _knowsOwn = false;
  bool _isCalled = false;  // The player knows that the squad waits for him.
};

namespace App {

inline ::BattleInvitesMessageController& BattleInvites() {
  return Get<::BattleInvitesMessageController>();
}

}  // namespace App
