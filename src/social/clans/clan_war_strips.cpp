#include "social/clans/clan_war_strips.h"

#include "engine/base/pending.h"

namespace App {

using engine::Pending;

bool IsClanWarStripEnabled(ClanWarStrip strip) {
  Pending("the clan war");
  return {};
}

void ShowClanWarStrip(SceneObject& parent, std::optional<ClanWarStrip> strip) {
  Pending("the clan war");
}

void ShowClanWarResultsScreen() { Pending("the clan war"); }

}  // namespace App
