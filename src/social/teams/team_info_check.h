#pragma once

#include <deque>
#include <functional>

#include "core/definitions/def.h"
#include "core/types/unique_id.h"
#include "engine/world/ref.h"
#include "metagame/records/parties/team_party.h"

class ModeData;

// Finds out on the device whether a request about a team can succeed, so that the player hears at
// once. The result is a code that the server's answers have too.
class TeamInfoCheckData final : public Tracked {
 public:
  using StateEnum = TeamBattleParty::StateEnum;
  using Result = std::function<void(StateEnum)>;
  enum class CheckType {
    LevelUnlockCheck,
    TeamOpenTimeCheck,
    HaveTeamCheck,
    TeamEnergyCheck,
    HardCurrencyCheck,
    MembersCheck,
    TankTierCheck,
    TankTierLimit,
    LobbyBlackListCheck,
    TeamBlackListCheck
  };

  // An empty team id checks without a team, against the mode. With one, the team's own mode counts.
  void Reset(UniqueId teamId, Def<ModeData> mode);
  // If an earlier attempt was refused, its remaining checks are still in the list and run first.
  void AddCheck(std::initializer_list<CheckType> kinds);
  void OnFinished(Result callback) { _onFinished = std::move(callback); }
  // The result may come within this call, or much later.
  void OnStart();
  // Until the server has told of the team, another attempt would only repeat this one.
  bool IsAsking() const { return _isAsking; }

  const Def<::ModeData>& ModeData() const { return _modeData; }

 private:
  void Run(const TeamBattleParty::TeamInfo* team);
  StateEnum Check(CheckType kind, const TeamBattleParty::TeamInfo* team) const;

  Result _onFinished;
  UniqueId _teamId;
  Def<::ModeData> _modeData;
  std::deque<CheckType> _checks;
  bool _isAsking = false;
};

namespace TeamUtils {

// Whether the leader of a team with this list has removed the player.
bool WasSentAway(const std::vector<UniqueId>& blacklist);
// Tells the player why a team cannot be created or joined.
void ExplainRefusal(TeamBattleParty::StateEnum state, const Def<ModeData>& mode);

}  // namespace TeamUtils
