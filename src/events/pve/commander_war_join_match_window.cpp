/*
 * Fills the join window from the CommanderId and CommanderStageId that the campaign manager holds
 * when Show runs, so both must be chosen before it opens, while Tip supplies a randomly drawn
 * hint.
 */
#include "events/pve/commander_war_join_match_window.h"

#include "app/overlays/loading.h"
#include "data/tokens/commander_data.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/math/random.h"
#include "engine/world/component_class.h"
#include "events/pve/commander_replica_manager.h"
#include "profile/local_profile.h"

REGISTER_COMPONENT(CommanderWarJoinMatchWindow);

namespace {

const LoadingMessageData* DrawTip() {
  // The weights add up to 1, matching the range of the random number below; keep that sum when
  // adding or removing a tip.
  static const Loading::MessageGroup kTips{.Messages = {{{.Message = "campaign.tip1"}, 0.3f},
                                                        {{.Message = "campaign.tip2"}, 0.3f},
                                                        {{.Message = "campaign.tip3"}, 0.2f},
                                                        {{.Message = "campaign.tip4"}, 0.2f}}};
  return Loading::GetMessage(kTips, Service<Random>().Range(0.0f, 1.0f));
}

}  // namespace

std::string CommanderWarJoinMatchWindow::Tip() const {
  const LoadingMessageData* tip = DrawTip();
  return tip ? tip->Message.GetLocalized() : "";
}

void CommanderWarJoinMatchWindow::Show() {
  EventJoinMatchWindow::Show();
  const CommanderReplicaManager& campaigns = App::CommanderReplicaManager();
  const auto* stage = campaigns.GetStage(campaigns.CommanderId, campaigns.CommanderStageId);
  // The stage is null without a configuration or when the ids don't match; the empty text then
  // replaces whatever an earlier showing left.
  _stageText->SetText(
      stage ? LocalizationKey("campaign.stage").GetLocalized(stage->tier, stage->stage) : "");
  const auto commander = User::Profile::Data().CommanderDatas().Get(campaigns.CommanderId);
  _commander->SetSprite(commander ? commander->Thumbnail() : Asset<Sprite>());
}
