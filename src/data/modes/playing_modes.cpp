/*
 * Turns a server record into a mode on offer, and answers whether this player has unlocked it and
 * whether a squad may play it.
 */
#include "data/modes/playing_modes.h"

#include "data/catalogue.h"
#include "data/definition_host.h"
#include "data/modes/mode_data.h"
#include "data/modes/play_data.h"
#include "metagame/records/user/user_state.h"

PlayingMode PlayingMode::Of(const HandlerResponses::UserPlayingMode& record) {
  const Catalogue& catalogue = Catalogue::Current();
  // Both ids must match the same entry; if none does, `PlayData` becomes null.
  const auto play = std::ranges::find_if(catalogue.playDatas, [&](const auto& candidate) {
    return candidate->MapSceneId() == record.mapId && candidate->ModeId() == record.modeId;
  });
  return {.ModeData = catalogue.modes.Get(record.modeId),
          .PlayData = play == catalogue.playDatas.end() ? nullptr : *play,
          .IsRotative = record.isRotative,
          .StartDate = record.startDate,
          .EndDate = record.endDate};
}

bool PlayingMode::AllowSquad() const { return ModeData && ModeData->IsTeam(); }

bool PlayingMode::Unlocked() const {
  const Def<PlayerLevelData> needed = ModeData ? ModeData->UnlockedLevel() : nullptr;
  const Def<PlayerLevelData> reached = DefinitionHost::Current().PlayerLevel();
  // No needed level means unlocked, even if the player's own level is null; a needed level with a
  // null player level means locked. Reaching the level exactly is enough.
  return !needed || (reached && reached->Level() >= needed->Level());
}
