/*
 * Turns prize records into words and pictures, and runs the lights of the wheel's cells. `PrizeOf`
 * picks the one prize that stands for a reward, and `LineOf` words it for messages.
 * `GashaponPrizeItem::Setup` gets a look from `LookOf`, and `Show` passes it to the tile and keeps
 * the prize for the tips. The light effects of a turntable cell share the tween `_light`; each
 * begins with `PlayIdle`, directly or through `Play`, so that a new effect ends the one before.
 */
#include "events/gashapon/gashapon_prizes.h"

#include "core/text/amount_texts.h"
#include "data/chests/chest_data.h"
#include "data/customs/timed_gear.h"
#include "data/gear/unlimited_energy_data.h"
#include "data/packs/coupon_data.h"
#include "data/rewards/annexes.h"
#include "data/tanks/tank_data.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "events/gashapon/gashapon_window.h"
#include "garage/destinations.h"
#include "garage/rewards/cells/reward_item_tips_popup.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/kit/animate.h"
#include "ui/wiring.h"

// A layout may have a button for each kind of prize.
REGISTER_COMPONENT(GashaponTurntableItem)
    .Operation("RewardJump", &GashaponTurntableItem::RewardJump)
    .Operation("ClickShowTips", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsHardOrSoft", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsPattern", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsDecal", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsAmmo", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsDrone", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsCoupon", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsCashCoupon", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsStar", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsTech", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsRotate", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsToken", &GashaponTurntableItem::ClickShowTips)
    .Operation("ClickShowTipsChest", &GashaponTurntableItem::ClickShowTips);
REGISTER_COMPONENT(GashaponRewardItem);

using HandlerResponses::GashaponRarity;

namespace {

// Whatever is neither golden nor purple is shown as rare, blue included.
ui::Rarity RarityOf(GashaponRarity rarity) {
  if (rarity == GashaponRarity::Golden) return ui::Rarity::Legendary;
  return rarity == GashaponRarity::Purple ? ui::Rarity::Epic : ui::Rarity::Rare;
}

// How long the prize lasts; empty for one that stays.
std::string HoursOf(const RewardItemData& prize) {
  const auto text = [](double hours) {
    return LocalizationKey("prize.hoursShort").GetLocalized(hours);
  };
  if (const auto gear = prize.Data().As<TimedGearData>()) return text(Rewards::WholeHoursOf(*gear));
  const auto energy = prize.Data().As<UnlimitedEnergyData>();
  return energy ? text(energy->Duration().TotalHours()) : "";
}

}  // namespace

std::optional<RewardItemData> Gashapon::PrizeOf(const HandlerResponses::Email::Annex& rewards,
                                                int multiple) {
  // Only the first entry is used, even if the annex holds several. With a multiple of 3, an amount
  // of 50 becomes 150. An annex without entries gives no prize, which callers have to test for.
  auto entries = PassportUtil::GetList(Utils::ConvertLocalAnnex(rewards), true);
  if (entries.empty()) return std::nullopt;
  entries.front().amount *= multiple;
  return Rewards::ItemOf(entries.front());
}

std::string Gashapon::LineOf(const HandlerResponses::Email::Annex& rewards, int multiple) {
  const auto prize = PrizeOf(rewards, multiple);
  if (!prize) return {};
  const std::string title = Rewards::TitleOf(*prize);
  // `PrizeOf` has already multiplied the amount. The last line prints that amount and so leaves
  // `times` out, or the factor would appear twice. Lines without an amount need it: a tank with a
  // multiple of 3 reads as its title and "x3".
  const std::string times = multiple > 1 ? fmt::format("x{}", multiple) : "";
  if (const std::string hours = HoursOf(*prize); !hours.empty())
    return fmt::format("{}({}){}", title, hours, times);
  if (prize->Data().As<PackCouponData>() || prize->Data().As<TankData>()) return title + times;
  return fmt::format("{}x{}", title, prize->MinCount());
}

Color Gashapon::ColorOf(GashaponRarity rarity) { return ui::ColorOf(RarityOf(rarity)); }

void GashaponPrizeItem::Wire(Wiring& w) {
  w.Click(_tile->AsButton(), &GashaponPrizeItem::ClickShowTips);
}

void GashaponPrizeItem::Setup(const RewardItemData& prize, GashaponRarity rarity) {
  Show(prize, LookOf(prize), rarity);
}

void GashaponPrizeItem::SetChestInfo(const Def<ChestData>& chest, int amount,
                                     GashaponRarity rarity) {
  Setup(Rewards::ItemOf({chest, PassportUtil::PassportRewardItemType::Chests, amount}), rarity);
}

void GashaponPrizeItem::Show(const RewardItemData& prize, ui::RewardLook look,
                             GashaponRarity rarity) {
  _data = prize;
  // The rarity on the wheel replaces any that the look brought with it.
  look.rarity = RarityOf(rarity);
  _tile->Show(look);
}

RectTransform& GashaponPrizeItem::TipsTarget() const { return RectOf(*this); }

ui::RewardLook GashaponPrizeItem::LookOf(const RewardItemData& prize) const {
  return Rewards::LookOf(prize);
}

void GashaponPrizeItem::ClickShowTips() {
  constexpr int kTipOrder = 10;
  RewardItemTipsPopup::Get()->ShowItem(_data, &TipsTarget(), 0, kTipOrder);
}

void GashaponTurntableItem::Wire(Wiring& w) {
  // Without the base call, a click on the tile would no longer open the tips.
  GashaponPrizeItem::Wire(w);
  w.Click(_seeButton, &GashaponTurntableItem::RewardJump);
  w.StartsHidden(_selectImage);
}

void GashaponTurntableItem::Setup(const RewardItemData& prize, GashaponRarity rarity) {
  GashaponPrizeItem::Setup(prize, rarity);
  _seeButton->SetActive(static_cast<bool>(prize.Data().As<TimedGearData>()));
  _duration->SetText(HoursOf(prize));
}

void GashaponTurntableItem::SetupOnlyIcon(const RewardItemData& prize, GashaponRarity rarity) {
  // Goes past `LookOf`, so the tile gets a picture but no count. The duration is cleared below
  // because an earlier `Setup` may have filled it.
  Show(prize, {.picture = Rewards::PictureOf(prize)}, rarity);
  _seeButton->SetActive(static_cast<bool>(prize.Data().As<TimedGearData>()));
  _duration->SetText("");
}

ui::RewardLook GashaponTurntableItem::LookOf(const RewardItemData& prize) const {
  ui::RewardLook look = Rewards::LookOf(prize);
  look.text = "x" + Utils::MinifyLong(prize.MinCount());
  return look;
}

void GashaponTurntableItem::SetLight(float share) {
  // At 0 the image is switched off, not just drawn fully transparent.
  _selectImage->SetActive(share > 0);
  _selectImage->SetColor(Color(1, 1, 1, share));
}

void GashaponTurntableItem::PlayIdle() {
  // The tween has to end first, or its next step would light the cell again.
  _light.Kill();
  SetHighlight(false);
}

void GashaponTurntableItem::Play(int totalFrame, int startFadeOutFrame, int fadeOutTotalFrame) {
  constexpr float kFramesPerSecond = 60;
  // A fade of 0 frames is raised to 1, since the step below divides by it.
  const auto total = static_cast<float>(totalFrame), start = static_cast<float>(startFadeOutFrame),
             fade = static_cast<float>(std::max(fadeOutTotalFrame, 1));
  PlayIdle();
  SetHighlight(true);
  _light = Tween(*this, {.ease = Ease::Linear});
  // The tween's share is turned back into frames. With 60 frames in all and a fade of 20 that
  // starts at 30, the light is full for half a second, at 0.5 in frame 40, and out from frame 50
  // on.
  _light
      .Append(total / kFramesPerSecond,
              [=, this](float share) { SetLight(1 - Clamp01((share * total - start) / fade)); })
      .AppendCallback([this] { SetHighlight(false); });
}

void GashaponTurntableItem::PlayTwinkleOne(float delay) {
  constexpr float kRise = 0.12f, kFall = 0.4f;
  // The cell stays dark during the delay. The flash itself then takes 0.12 seconds to rise and 0.4
  // to fall.
  PlayIdle();
  const auto light = [this](float share) { SetLight(share); };
  _light = Tween(*this, {.delay = delay, .ease = Ease::Linear});
  _light.AppendValue(0.0f, 0.8f, kRise, light).AppendValue(0.8f, 0.0f, kFall, light);
}

void GashaponTurntableItem::PlayTwinkleTwo() {
  constexpr float kBlink = 0.12f;
  constexpr int kBlinks = 3;
  PlayIdle();
  const auto light = [this](float share) { SetLight(share); };
  SetHighlight(true);
  _light = Tween(*this, {.ease = Ease::Linear});
  // Each turn dims the light to 0.2 and brings it back in 0.24 seconds, so the three take 0.72.
  // The last step ends at 1, and the light stays on until `PlayIdle` or another effect.
  for (int i = 0; i < kBlinks; ++i)
    _light.AppendValue(1.0f, 0.2f, kBlink, light).AppendValue(0.2f, 1.0f, kBlink, light);
  ui::Animate(_tile->Object(), "bump");
}

void GashaponTurntableItem::PlayTwinkleTwoEnd() {
  // Ends any blinking at once and leaves the cell lit, as `PlayTwinkleTwo` does when it runs to
  // its end.
  PlayIdle();
  SetHighlight(true);
}

// The light fades out slowly, so that it leaves a tail.
void GashaponTurntableItem::PlayTwinkleThree() {
  constexpr int kTailFrames = 18;
  // The fade starts in frame 0 and lasts as long as the whole effect, so the light falls evenly
  // from full to nothing in 18 frames, or 0.3 seconds.
  Play(kTailFrames, 0, kTailFrames);
}

void GashaponTurntableItem::RewardJump() {
  // The window can refuse to leave the page, by the same check as for claiming a chest.
  if (ui::Get<GashaponWindow>()->PlayCheck()) Destinations::ShowInWorkshop(Data().Data());
}

void GashaponRewardItem::SetEffect(bool shines) { _effectObj->SetActive(shines); }
void GashaponRewardItem::PlayNormalSingle() { ui::Animate(Object(), "pop"); }
void GashaponRewardItem::PlayLuckySingle() { ui::Animate(Object(), "stamp"); }
void GashaponRewardItem::PlayMultiple() { ui::Animate(Object(), "pop"); }
// Acts on the same object as the three methods above, so it can end what any of them started.
void GashaponRewardItem::PlayMultipleEnd() { ui::StopAnimating(Object()); }
