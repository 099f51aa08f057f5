#pragma once

#include "core/analytics/player.h"
#include "core/analytics/services/recorder.h"
#include "support/engine/world_test.h"

// A world whose analytics are recorded, with a signed-in player that the test may change or remove.
class AnalyticsTest : public WorldTest {
 public:
  using To = Analytics::Recorder::To;
  using Lines = std::vector<std::string>;

  static constexpr UniqueId kPublicId = "11111111-1111-1111-1111-111111111111"_id;
  static constexpr const char* kPrivateId = "5ec2e75e-c2e7-5ec2-e75e-c2e75ec2e75e";

  struct Account : Analytics::PlayerSource {
    std::optional<Analytics::Player> Current() const override { return player; }
    std::string AccountGuid() const override { return guid; }
    Analytics::TokenKind KindOfToken(UniqueId id) const override { return tokenKind; }

    std::optional<Analytics::Player> player = Analytics::Player{.publicId = kPublicId};
    std::string guid = kPrivateId;
    Analytics::TokenKind tokenKind = Analytics::TokenKind::Other;
  };

  AnalyticsTest();

  Analytics::Player& Player() { return *account->player; }
  // All that one service has got, as `name {parameters}`.
  Lines SentTo(To to) const;
  // The events since the last call, a module event once, as `Events name {own parameters}`. What
  // the sinks add is left out; " +player" stands for the common properties and for the facade's
  // keys.
  Lines Take();

  std::shared_ptr<Account> account = std::make_shared<Account>();
  Analytics::Recorder& recorder = Analytics::Recorder::Install();
};
