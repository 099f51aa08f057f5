/*
 * Describes a ladder: what entry costs, how many wins and losses bound a run, and what it pays.
 * The setters put overrides on the fields that the getters read, so readers need not know whether
 * a value was shipped or set later. TournamentRules turns the price, the win bounds and the two
 * rewards into what a player pays and gets.
 */
#pragma once

#include "data/identified_definition.h"
#include "data/overridable.h"
#include "metagame/records/competition/tournament.h"
#include "platform/localization/localization_key.h"

class MedalData;

// A ladder that a mode may carry: win so many battles before losing too many.
class TournamentData final : public IdentifiedDefinition,
                             public ITitled,
                             public IThumbnail,
                             public IOverridable {
 public:
  // The tier is passed into the text, so overriding the tier changes the title too.
  std::string Title() const override { return _title.GetLocalized(Tier()); }
  Asset<Sprite> Thumbnail() const override { return _thumbnail; }

  int Tier() const { return _tier; }
  void SetTier(int value) { _tier.Override(value); }
  // The base price. TournamentRules::EntryPrice treats a negative one as 0 and doubles it for each
  // counted win: 100 after 3 wins is 800.
  int EntryPrice() const { return _entryPrice; }
  void SetEntryPrice(int value) { _entryPrice.Override(value); }
  // Fewer wins bring nothing. With 3 here and 7 needed, 2 wins get no prize, 5 get MinReward and 7
  // get Reward.
  int MinWins() const { return _minWins; }
  void SetMinWins(int value) { _minWins.Override(value); }
  int WinsNeeded() const { return _winsNeeded; }
  void SetWinsNeeded(int value) { _winsNeeded.Override(value); }
  int MaxLoses() const { return _maxLoses; }
  void SetMaxLoses(int value) { _maxLoses.Override(value); }
  const HandlerResponses::TournamentReward& Reward() const { return _reward; }
  void SetReward(HandlerResponses::TournamentReward value) { _reward.Override(std::move(value)); }
  const HandlerResponses::TournamentReward& MinReward() const { return _minReward; }
  void SetMinReward(HandlerResponses::TournamentReward value) {
    _minReward.Override(std::move(value));
  }
  // Refers to the same type, so ladders can form a chain; code that follows it has to stop at an
  // empty reference.
  const Def<TournamentData>& RequiredTournament() const { return _requiredTournament; }
  void SetRequiredTournament(Def<TournamentData> value) {
    _requiredTournament.Override(std::move(value));
  }
  TimeSpan FreeWaitTime() const { return _freeWaitTime; }
  void SetFreeWaitTime(TimeSpan value) { _freeWaitTime.Override(value); }
  const Def<MedalData>& Medal() const { return _medal; }
  void SetMedal(Def<MedalData> value) { _medal.Override(std::move(value)); }

 private:
  LocalizationKey _title;
  Asset<Sprite> _thumbnail;
  Overridable<int> _tier, _entryPrice, _minWins, _winsNeeded, _maxLoses;
  Overridable<HandlerResponses::TournamentReward> _reward, _minReward;
  OverridableUnlessEmpty<Def<TournamentData>> _requiredTournament;
  Overridable<TimeSpan> _freeWaitTime;
  OverridableUnlessEmpty<Def<MedalData>> _medal;
  FIELDS_AND(IdentifiedDefinition, _title, _thumbnail, _tier, _entryPrice, _minWins, _winsNeeded,
             _maxLoses, _reward, _minReward, _requiredTournament, _freeWaitTime, _medal)
};
