#pragma once

#include "metagame/records/clans/clan_lists.h"
#include "platform/localization/localization_key.h"
#include "ui/window.h"

class ClanBadge;

// Suggests a clan to a player who has none, with a reward for joining one for the first time.
class ClanRecruitPopup final : public GameScreen::Window {
 public:
  using SuggestedClan = HandlerResponses::Clans::SuggestedClan;

  void Setup(const SuggestedClan& clanRecruit);
  void Show() override;
  void Join();
  // Asks whether the player really wants no clan.
  void Back() override;
  void ShowDetails();
  void TryClaimRewards();

 private:
  void Wire(Wiring& w) override;
  Routine LoadPosition();

  std::optional<SuggestedClan> _clan;

  Ref<ClanBadge> _badge;
  Ref<Text> _name, _position, _members, _handTipsText;
  Ref<SceneObject> _handTips;
  Ref<Button> _joinBtn, _detailsBtn, _closeButton;
  LocalizationKey _handTipsKey = "clans.joinReward", _warningTitleKey = "clans.recruit.leave",
                  _warningContentKey = "clans.recruit.leaveText",
                  _warningConfirmKey = "clans.recruit.later", _joinErrorKey = "clans.join.failed";
  FIELDS_AND(GameScreen::Window, _badge, _name, _position, _members, _handTipsText, _handTips,
             _joinBtn, _detailsBtn, _closeButton, _handTipsKey, _warningTitleKey,
             _warningContentKey, _warningConfirmKey, _joinErrorKey)
};
