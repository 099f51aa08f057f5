#pragma once

#include "data/modes/mode_data.h"
#include "data/packs/pack_item_data.h"
#include "data/tokens/token_kinds.h"
#include "local_server/world/calendar.h"
#include "local_server/world/content_file.h"
#include "local_server/world/pauses.h"
#include "metagame/records/common/local_annex.h"

namespace LocalServer {

struct WarBattles {
  Def<ModeData> mode;
  int free = 0;                                   // Per day. Battles are refilled up to this.
  int price = 0, perPurchase = 0, purchases = 0;  // `purchases` is the limit per day.
  FIELDS(mode, free, price, perPurchase, purchases)
};

struct WarPrize {
  int rarity = 1, weight = 1;  // The first of rarity 4 is the grand prize.
  LocalAnnex reward;
  FIELDS(rarity, weight, reward)
};

struct WarGoods {
  Def<PackItemData> pack;
  int daily = 0, season = 0;  // 0 means without a limit.
  FIELDS(pack, daily, season)
};

struct WarMission {
  std::string type;
  int target = 0;
  int score = 0;  // Score for the points war's pass.
  FIELDS(type, target, score)
};

struct PointsWarContent {
  static constexpr char kFile[] = "points_war.json";

  Period Season(DateTime now) const { return WithPauses(schedule).Latest(now); }

  Schedule schedule;
  // For how many days after a season's end the points can still be spent.
  int tokensOutlast = 0;
  WarBattles battles;
  int tokenCost = 0, refillPrice = 0, luck = 0;
  Schedule refill;
  std::vector<WarPrize> pool;
  std::vector<WarGoods> store, tokenStore;
  std::vector<WarMission> missions;
  FIELDS(schedule, tokensOutlast, battles, tokenCost, refillPrice, luck, refill, pool, store,
         tokenStore, missions)
};

}  // namespace LocalServer
