// The tables from which a bot's decal and pattern are drawn: an area for each mode, in it a row for
// each tier, in it the weighted entries.
#pragma once

#include <span>

#include "data/bots/weighted_draw.h"
#include "data/customs/tank_customs_data.h"
#include "data/modes/game_rules.h"

namespace BotTables {

// Whether bots may wear it. `allowedIds` is the server's list.
bool MayWear(const TankCustomsData* custom, std::span<const UniqueId> activityItems,
             std::span<const std::string> allowedIds);

template <class Entry>
struct CustomsArea {
  struct Row {
    int _tier = 0;
    bool _isDefault = false;
    std::vector<Entry> _randomDatas;
    FIELDS(_tier, _isDefault, _randomDatas)
  };

  std::vector<Entry> RandomDatas(int tier) const {
    const Row* row = RowOfTier(_allRandomDatas, tier);
    return row ? row->_randomDatas : std::vector<Entry>();
  }
  static int AllWeight(const std::vector<Entry>& entries) {
    return BotTables::AllWeight(entries, &Entry::_weight);
  }

  void Check(ContentCheck& check) const {
    check.Required("_allRandomDatas", !_allRandomDatas.empty());
    check.Each("_allRandomDatas", _allRandomDatas, [&](const Row& row) {
      CheckWeights(check, "_randomDatas", row._randomDatas, &Entry::_weight);
    });
  }

  TankNetwork::GameMode _mode{};
  bool _byModeId = false;  // Use `_modeId` in place of `_mode`.
  Def<ModeData> _modeId;
  bool _isDefaultMode = false;
  std::vector<Row> _allRandomDatas;
  FIELDS(_mode, _byModeId, _modeId, _isDefaultMode, _allRandomDatas)
};

}  // namespace BotTables

class BotDecalDatas final : public DefinitionAsset, public IOverridable {
 public:
  struct DecalWeight {
    bool IsEnable(std::span<const UniqueId> activityItems,
                  std::span<const std::string> allowedIds) const {
      return _isNoDecal || _isSelectActivityDecal ||
             BotTables::MayWear(_decal.get(), activityItems, allowedIds);
    }

    Def<TankDecalData> _decal;
    bool _isNoDecal = false;
    bool _isSelectActivityDecal = false;  // Any decal of the rarity "ActivityItem".
    int _weight = 0;
    FIELDS(_decal, _isNoDecal, _isSelectActivityDecal, _weight)
  };

  struct RandomDecalAreaDatas : BotTables::CustomsArea<DecalWeight> {
    // Null if the draw gives no decal.
    static std::shared_ptr<TankDecalItem> GetRandomDecal(const std::vector<DecalWeight>& entries,
                                                         Random& random);
  };

  // The area for exactly this mode, or else for its kind, or else the default one, or else null.
  const RandomDecalAreaDatas* GetRandomAreaDatas(TankNetwork::GameMode mode, UniqueId modeId) const;
  void Check(ContentCheck& check) const override {
    check.Records("_randomDecalAreaDatas", _randomDecalAreaDatas);
  }

 private:
  std::vector<RandomDecalAreaDatas> _randomDecalAreaDatas;
  FIELDS(_randomDecalAreaDatas)
};

// The same for patterns.
class BotPatternDatas final : public DefinitionAsset, public IOverridable {
 public:
  struct PatternWeight {
    bool IsEnable(std::span<const UniqueId> activityItems,
                  std::span<const std::string> allowedIds) const {
      return _isNoPattern || _isSelectActivityPattern ||
             BotTables::MayWear(_pattern.get(), activityItems, allowedIds);
    }

    Def<TankPatternData> _pattern;
    bool _isNoPattern = false, _isSelectActivityPattern = false;
    int _weight = 0;
    FIELDS(_pattern, _isNoPattern, _isSelectActivityPattern, _weight)
  };

  struct RandomPatternAreaDatas : BotTables::CustomsArea<PatternWeight> {
    static std::shared_ptr<TankPatternItem> GetRandomPattern(
        const std::vector<PatternWeight>& entries, Random& random);
  };

  const RandomPatternAreaDatas* GetRandomAreaDatas(TankNetwork::GameMode mode,
                                                   UniqueId modeId) const;
  void Check(ContentCheck& check) const override {
    check.Records("_randomPatternAreaDatas", _randomPatternAreaDatas);
  }

 private:
  std::vector<RandomPatternAreaDatas> _randomPatternAreaDatas;
  FIELDS(_randomPatternAreaDatas)
};
