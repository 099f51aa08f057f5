#pragma once

#include <optional>
#include <vector>

#include "data/interfaces.h"
#include "data/overridable.h"
#include "engine/math/random.h"
#include "metagame/records/game_data/battle_rules.h"
#include "metagame/records/user/commanders.h"

// The tiers and commanders of the bots that a player of some rank meets.
class BotTierData final : public DefinitionAsset, public IOverridable {
 public:
  struct RankBand {
    bool Covers(const RankData& rank) const;
    void Check(ContentCheck& check) const;

    Def<RankData> _minRankData, _maxRankData;
    FIELDS(_minRankData, _maxRankData)
  };

  struct RankAreaData : RankBand {
    struct RandomTierResult {
      std::vector<int> Tiers;
      float Minf = 0, Maxf = 0;  // From the last entry that was drawn.
    };

    int allWeight() const;
    // Draws as many times as there are entries.
    RandomTierResult Draw(Random& random) const;
    void Check(ContentCheck& check) const;

    std::vector<HandlerResponses::Metagame::TierData> _botTierDatas;
    FIELDS_AND(RankBand, _botTierDatas)
  };

  struct RankAreaCommanderData : RankBand {
    struct CommanderItem {
      float Chance() const { return _chance; }
      // Draws a total level, and tells it as star and level.
      HandlerResponses::Metagame::CommanderRoleResult GetRoleResult(Random& random) const;
      void Check(ContentCheck& check) const;

      Def<CommanderData> _data;
      int _minLevel = 0, _maxLevel = 0;
      float _chance = 0;
      FIELDS(_data, _minLevel, _maxLevel, _chance)
    };

    void Check(ContentCheck& check) const;

    std::vector<CommanderItem> _botCommanderList;
    FIELDS_AND(RankBand, _botCommanderList)
  };

  const std::vector<RankAreaData>& RankAreaDatas() const { return _rankAreaDatas; }
  void SetRankAreaDatas(std::optional<std::vector<RankAreaData>> bands) {
    _rankAreaDatas.Override(std::move(bands));
  }

  // The result for the first band of ranks that includes this rank, even if that result is empty.
  // No value if there is no such band.
  std::optional<RankAreaData::RandomTierResult> GetTierBatas(const Def<RankData>& rank,
                                                             Random& random) const;
  std::optional<std::vector<RankAreaCommanderData::CommanderItem>> GetCommanderBatas(
      const Def<RankData>& rank, Random& random) const;

  // The customs of activities that bots may show in this mode.
  std::vector<UniqueId> GetActivityItemPatternIds(UniqueId modeId) const;
  std::vector<UniqueId> GetActivityItemDecalIds(UniqueId modeId) const;

  void Check(ContentCheck& check) const override;

 private:
  std::vector<UniqueId> IdsUnlessExcluded(const auto& customs, UniqueId modeId) const;

  Overridable<std::vector<RankAreaData>> _rankAreaDatas;
  std::vector<RankAreaCommanderData> _rankAreaCommanders;
  std::vector<Def<TankPatternData>> _activityItemPatterns;
  std::vector<Def<TankDecalData>> _activityItemDecals;
  std::vector<Def<ModeData>> _excludeModes;
  FIELDS(_rankAreaDatas, _rankAreaCommanders, _activityItemPatterns, _activityItemDecals,
         _excludeModes)
};
