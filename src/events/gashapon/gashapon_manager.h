#pragma once

#include <deque>

#include "app/managers.h"
#include "metagame/records/events/gashapon.h"

class RaffleTicketsData;

// The lucky wheel. The server decides every spin; this holds the wheel's state, sends the requests,
// and books what they bring, so that nothing depends on the wheel's window. See
// docs/lucky_wheel.md.
class GashaponManager final : public Component {
 public:
  using GashaponMetadata = HandlerResponses::GashaponMetadata;
  using GashaponResult = HandlerResponses::GashaponResult;
  using Prize = HandlerResponses::GashaponPrizes;
  using ChestContents = std::vector<HandlerResponses::ChestRewards>;

  // How a spin is asked for: one, or ten.
  static constexpr std::string_view kOnce = "only", kTenTimes = "any";

  // Whether the wheel is open to the player.
  bool IsEnable() const { return _metadata != nullptr; }
  // Null while the wheel is closed. Spins and claims change the record; a refresh replaces it.
  const GashaponMetadata* Metadata() const { return _metadata.get(); }
  const std::shared_ptr<GashaponMetadata>& Record() const { return _metadata; }

  // All are 0 while the wheel is closed.
  int OneHardCost() const;
  int TenHardCost() const;
  int OneCouponsCost() const;
  int TenCouponsCost() const;
  int BroadcastHistoryNum() const;

  // By how much a lucky spin multiplies its prize: 1 outside the lucky hours.
  float LuckRewardMultiple() const;
  // The factor of the last lucky wheel, even if its lucky hours are over.
  float LuckRewardMultipleForAnim() const;
  // Sets the result of `LuckRewardMultipleForAnim` while the wheel is closed.
  void SetLuckRewardMultipleForAnim(float multiple) { _luckRewardMultipleForAnim = multiple; }

  Def<RaffleTicketsData> RaffleTicketsData() const;
  // How many tickets the player holds.
  int RaffleTickets() const;
  // Whether this pattern or decal is on the normal wheel.
  bool HasCustomsById(UniqueId id) const;
  // Whether the player can claim a chest of the wheel's track.
  bool HasCanClaimChest() const;

  void RefreshMetadata();
  void PlayGashaponOnce() { Play(kOnce); }
  void PlayGashaponMultiple() { Play(kTenTimes); }
  void ClaimChest(int target);
  void JoinGashaponBroadcast();
  void LeaveGashaponBroadcast();
  // A lucky spin has been paid for.
  void NoteLuckySpin();
  // These note at once that the lucky hours have ended, or that the next free spin has come, and
  // ask the server.
  void UpdateLuckyOver();
  void UpdateFreeCost();

  // Others' great prizes, the newest first.
  const std::deque<Prize>& GashaponPrizes() const { return _gashaponPrizes; }
  const std::deque<Prize>& GashaponPrizesFotLuck() const { return _gashaponPrizesFotLuck; }
  void AddGashaponPrize(Prize prize);
  void AddGashaponPrizeForLuck(Prize prize);

  // The theme that was on when the client itself asked for a refresh; empty otherwise.
  UniqueId OldTheme() const { return _oldTheme; }
  void SetOldTheme(UniqueId theme) { _oldTheme = theme; }

  // Opens the wheel's page, or tells that it is closed.
  void ShowScreen();
  void Show() { ShowScreen(); }
  // Appends the popup that tells how to get tickets.
  void ShowGetTicketsPopup();

  Event<> GashaponMetadataRefreshed, GashaponMetadataFailedToRefresh;
  // The prizes have been booked by then.
  Event<const GashaponResult&, std::string_view /* kOnce or kTenTimes */> GashaponPlayed;
  Event<> GashaponFailedToPlay;
  Event<const HandlerResponses::Email::Annex&, const ChestContents&> GashaponClaimChest;
  Event<> GashaponClaimChestFailed;
  Event<> GashaponPrizesRefreshed, GashaponPrizesRefreshedForLuck;

 private:
  using Config = HandlerResponses::GashaponConfig;

  void OnMetadata(std::shared_ptr<GashaponMetadata> metadata);
  void Reload();
  void Play(std::string_view type);
  // Takes over the player's state from an answer.
  void Apply(const HandlerResponses::GashaponDataBase& state);
  void Book(const GashaponResult& result, std::string_view type, const Config& config);
  void AwaitNextTheme();
  Routine RefreshAt(DateTime time);
  void RefreshTopBar();

  std::shared_ptr<GashaponMetadata> _metadata;
  std::deque<Prize> _gashaponPrizes, _gashaponPrizesFotLuck;
  UniqueId _oldTheme;
  float _luckRewardMultipleForAnim = 1;
  bool _isRefreshing = false, _refreshAgain = false;
  RoutineHandle _reload, _nextTheme;
};

namespace App {

inline ::GashaponManager& GashaponManager() { return Get<::GashaponManager>(); }
void RefreshGashaponMetadata();

}  // namespace App
