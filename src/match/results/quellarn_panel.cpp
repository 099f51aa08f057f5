/*
 * Shows a promoted application and grants hard currency for opening its link. Show makes the panel
 * ready and has Reload fill in the name, the icon and the reward. GoTo works from the config that
 * Reload kept: it opens the link and hands App::Claim the request to the server, the local payment
 * and the delayed reveal. CloseAnimator hides both parts and raises Closed.
 */
#include "match/results/quellarn_panel.h"

#include "app/menus/claim.h"
#include "app/session.h"
#include "data/tunables/user_local_profile_data.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/user/extend_record.h"
#include "metagame/session/metagame_handler_client.h"
#include "profile/local_profile.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(QuellarnPanel);

namespace {

constexpr float kDelayRewardPanelActive = 3;

// The server pays for each address once.
void PayVisit(const std::string& url, int reward) {
  User::LocalProfile& profile = App::UserProfile();
  // The record can be absent, and the next line dereferences it, so an empty one is stored first.
  if (!profile.ExtendRecordData()) profile.SetExtendRecordData({});
  auto& visits = profile.ExtendRecordData()->quellarn;
  // A listed address returns before anything changes, so a repeat adds neither a visit nor
  // currency. With a reward of 10, the first visit takes 50 to 60 and a second leaves it at 60.
  if (std::ranges::count(visits, url, &HandlerResponses::UserQuellarnRequest::itemId) > 0) return;
  visits.push_back({url});
  profile.SetHardCurrency(profile.HardCurrency() + reward);
}

}  // namespace

void QuellarnPanel::Wire(Wiring& w) {
  w.Click(_button, &QuellarnPanel::GoTo);
  w.Click(_closeButton, &QuellarnPanel::CloseAnimator);
  w.StartsHidden(_content, _rewardPanel);
}

void QuellarnPanel::Show() {
  // The reveal in GoTo disables the button, so a panel that is shown again has to enable it.
  _button->SetInteractable(true);
  _rewardPanel->SetActive(false);
  _content->SetActive(true);
  Reload();
}

void QuellarnPanel::Reload() {
  const auto& config = App::Get<QuellarnController>().GetData();
  _config = config.value_or(QuellarnController::Config());
  _appName->SetText(_config.name);
  const std::string reward = fmt::format("x{}", User::Profile::Data().QuellarnRewardHard());
  _rewardNum->SetText(reward);
  _rewardPanelGoldNum->SetText(reward);
  LoadIcon();
}

void QuellarnPanel::LoadIcon() {
  const Asset<Sprite> icon = App::Get<QuellarnController>().GetIcon();
  _defaultImage->SetActive(!icon);
  _image->SetActive(static_cast<bool>(icon));
  if (icon) _image->SetSprite(icon);
}

// The link is opened at once. The reward is shown a little later, and only if the server has paid
// it.
void QuellarnPanel::GoTo() {
  // The callbacks below capture copies of the address and the reward, so a Reload in the meantime
  // cannot change what is claimed.
  const std::string url = _config.url;
  const int reward = User::Profile::Data().QuellarnRewardHard();
  const RealTime tapped = Time::Real();
  App::Get<QuellarnController>().GotoUrl(url);
  App::Claim<bool>(this, {.id = "promotion " + url,
                          .button = _button,
                          .request =
                              [url] {
                                return App::GetMetagameHandlerClient().SetExtendRecord(
                                    "quellarn", {Json::Object{{"itemId", url}}});
                              },
                          .pay = [url, reward](bool) { PayVisit(url, reward); },
                          .reveal =
                              [this, tapped](bool) {
                                _button->SetInteractable(false);
                                const auto waited = static_cast<float>(Time::Real() - tapped);
                                // The wait for the server counts towards the delay: an answer
                                // after 1 second leaves 2, and one after 5 gives 0 instead of a
                                // negative delay.
                                Invoke("OpenGetRewardPanel",
                                       std::max(kDelayRewardPanelActive - waited, 0.0f),
                                       [this] { _rewardPanel->SetActive(true); });
                              }});
}

void QuellarnPanel::CloseAnimator() {
  _content->SetActive(false);
  _rewardPanel->SetActive(false);
  Closed.Raise();
}
