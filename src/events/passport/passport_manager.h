#pragma once

#include "app/managers.h"
#include "app/menus/feed.h"
#include "core/definitions/def.h"
#include "data/fwd.h"
#include "metagame/records/common/local_annex.h"
#include "metagame/records/fwd.h"

// Keeps the player's records of the battle passes fresh, and books what is claimed and bought in
// them, whether or not a window is open. The rules are in passport_util.h. It lives with the
// garage.
class PassportManager final : public Component {
 public:
  using PassPtr = std::shared_ptr<HandlerResponses::MilitaryMerit>;

  // Both with the category of the pass. The first is raised whenever its record may have changed.
  Event<int> Changed, ExtraTrackBought;

  // The passes open with the player's eighth battle.
  static bool IsUnlocked();
  // The record of a season that is running, or null.
  static const HandlerResponses::MilitaryMerit* RunningPass(int category);
  // Whether the first answer about this pass is still missing.
  bool AwaitsPass(int category) const { return IsUnlocked() && _passes[category].AwaitsFirst(); }
  // The pack that sells the extra track: the cheaper one while there is a discount, and always that
  // of the points war. None without a season.
  static Def<PackItemData> TrackPack(int category);
  // What such a pack holds beside the track: customs and tank shreds.
  static LocalAnnex ExtrasOf(const Def<PackItemData>& pack);

  // Asks the server. By itself, a record is only asked for again when its day or season ends.
  TaskPtr<bool> Refresh(int category);

  // What a claim has paid, without the contents of its chests.
  static LocalAnnex RewardsOf(const HandlerResponses::MilitaryMeritResult& result);
  static void Book(const HandlerResponses::MilitaryMeritResult& result);
  // Sells the extra track, and shows the pack's extras. `Changed` follows, whatever the end.
  void BuyExtraTrack(int category, const Def<PackItemData>& pack);
  bool IsBuyingTrack() const { return _isBuying; }

 private:
  static constexpr int kCategories = 3;

  void OnCreated() override;
  static App::Feed<PassPtr>::Options OptionsOf(int category);
  Routine Announce(int category);

  App::Feed<PassPtr> _passes[kCategories] = {App::Feed<PassPtr>(OptionsOf(0)),
                                             App::Feed<PassPtr>(OptionsOf(1)),
                                             App::Feed<PassPtr>(OptionsOf(2))};
  bool _isBuying = false;
};
