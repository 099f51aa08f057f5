// How the tip is opened, sized and placed.
#include "garage/rewards/cells/reward_item_tips_popup.h"

#include "app/per_world.h"
#include "app/services.h"
#include "data/chests/chest_data.h"
#include "engine/canvas/layout/layout.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "garage/rewards/items/reward_looks.h"
#include "ui/build.h"
#include "ui/screens/keys.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(RewardItemTipsPopup);

namespace {

// Above every popup of the menus.
constexpr int kTipOrder = 900;

// Returns a reference, so that Get can store the tip in the slot that CloseIfOpen reads.
Ref<RewardItemTipsPopup>& TipOfScene() { return App::PerWorld<TipOfScene>(); }

}  // namespace

Ref<RewardItemTipsPopup> RewardItemTipsPopup::Get() {
  Ref<RewardItemTipsPopup>& tip = TipOfScene();
  // The slot is written on each call here too; otherwise CloseIfOpen would not find a tip that
  // came from ui::Get.
  if (App::ScreenManager()) return tip = ui::Get<RewardItemTipsPopup>();
  if (!tip) tip = &ui::Build<RewardItemTipsPopup>();
  return tip;
}

// Reads the slot instead of calling Get, so that closing never builds a tip. It returns true only
// if this call dismissed one; a tip already on its way out gives false.
bool RewardItemTipsPopup::CloseIfOpen() {
  const Ref<RewardItemTipsPopup> tip = TipOfScene();
  if (!tip || !tip->Active() || tip->Dismissing()) return false;
  tip->Dismiss();
  return true;
}

void RewardItemTipsPopup::Wire(Wiring& w) {
  w.StartsHidden(_itemPropsImg, _fuelInfiniteObj, _ownerObj);
}

void RewardItemTipsPopup::ShowItem(const RewardItemData& data, RectTransform* target, float differ,
                                   int canvas, float minRectX) {
  _ownerObj->SetActive(false);
  rectSizeMinX = minRectX;
  // The texts must be filled in before Present, which measures them to set the width.
  Fill(data);
  Present(data, target, differ, canvas);
}

void RewardItemTipsPopup::ShowItem(const RewardItemData& data, Vector2 position, float differ,
                                   int canvas) {
  // The null target makes Present skip its own placing. The position is then written as given,
  // without being clamped to the screen.
  ShowItem(data, nullptr, differ, canvas);
  _rectBg->SetAnchoredPosition(position);
}

void RewardItemTipsPopup::ShowItem(const Def<IdentifiedDefinition>& data, MissionRewardKind type,
                                   RectTransform* target, float differ, int canvas) {
  const auto show = [&](ItemType shown) { ShowItem({data, shown, 1}, target, differ, canvas); };
  switch (type) {
    case MissionRewardKind::Soft:
      return show(ItemType::SoftCurrency);
    case MissionRewardKind::Hard:
      return show(ItemType::HardCurrency);
    case MissionRewardKind::Score:
      return show(ItemType::Integral);
    case MissionRewardKind::TechTreePoints:
      return show(ItemType::Technology_Public);
    case MissionRewardKind::TankShred:
      return show(ItemType::TankShredCurrency);
    case MissionRewardKind::Patterns:
    case MissionRewardKind::Decals:
      return show(ItemType::Painting);
    case MissionRewardKind::Ammos:
      return show(ItemType::Ammo);
    case MissionRewardKind::Chest:
      return ShowChestItem(data, target, differ, canvas);
    // No tip opens for this kind, and one that is already open stays as it is.
    case MissionRewardKind::PassScore:
      return;
  }
}

void RewardItemTipsPopup::ShowItem(const Def<IdentifiedDefinition>& data,
                                   PassportUtil::PassportRewardItemType type, int count,
                                   RectTransform* target, float differ, int canvas) {
  if (type == PassportUtil::PassportRewardItemType::Chests)
    return ShowChestItem(data, target, differ, canvas);
  // The converted type serves only as a test: ItemOf builds the reward from the original type, and
  // a type that cannot be converted opens nothing.
  if (ItemType shown; RewardItemBaseUtil::ConvertItemType(type, shown))
    ShowItem(Rewards::ItemOf({data, type, count}), target, differ, canvas);
}

void RewardItemTipsPopup::ShowItem(ItemType type, RectTransform* target, float differ, int canvas) {
  ShowItem({nullptr, type, 1}, target, differ, canvas);
}

void RewardItemTipsPopup::ShowChestItem(const Def<IdentifiedDefinition>& data,
                                        RectTransform* target, float differ, int canvas) {
  // The type cannot tell a chest, so the definition does, and SoftCurrency only fills the field.
  // Data that is not a ChestData opens nothing.
  if (data.As<ChestData>()) ShowItem({data, ItemType::SoftCurrency, 1}, target, differ, canvas);
}

void RewardItemTipsPopup::ShowText(std::string name, std::string description, std::string note,
                                   Asset<Sprite> icon, RectTransform* target) {
  Setup(std::move(name), std::move(description), std::move(note), std::move(icon));
  _ownerObj->SetActive(false);
  // The texts are already set, so the empty reward only supplies the type and rarity for the
  // colours.
  Present({}, target, 0, 0);
}

void RewardItemTipsPopup::Present(const RewardItemData& data, RectTransform* target, float differ,
                                  int canvas) {
  _face->SetColor(ui::ColorOf(Rewards::RarityOf(data)));
  _itemPropsImg->SetColor(Rewards::TintOf(data.Type()));
  Show();
  BringToFront(kTipOrder + canvas);
  // The width has to be settled before the placing, which works from the background's size.
  UpdatePerfectX(rectSizeMinX);
  if (target) SetPerfectPos(*target, differ);
}

void RewardItemTipsPopup::UpdatePerfectX(float minRectX) {
  RebuildNow(*this);
  const auto wrapped = [](const Text& text, int lines) {
    // The even share of a line: a text 600 wide on 3 lines gives 200. A line count of 0 is treated
    // as 1, which avoids a division by zero.
    return text.PreferredWidth() / std::max(lines, 1);
  };
  const auto needed = [&](const Text& text, int lines) {
    if (!text.ActiveSelf()) return 0.f;
    // Adds the space that the background has beyond the text. With a share of 200, a background of
    // 300 and a text box of 240, the result is 260.
    return wrapped(text, lines) + _rectBg->Width() - RectOf(text).Width();
  };
  const bool descriptionLeads = wrapped(*_descriptionText, _prefectDescriptHor) >
                                wrapped(*_durationText, _prefectDurationHor);
  const float texts =
      std::max({needed(*_name, _prefectTitleHor), needed(*_descriptionText, _prefectDescriptHor),
                needed(*_durationText, _prefectDurationHor)});
  // If the description leads, 260 becomes 350, and a minRectX of 400 would raise that to 400.
  _rectBg->SetWidth(std::max(texts + (descriptionLeads ? 90 : 60), minRectX));
  // The new width can change the wrapping and with it the height, which SetPerfectPos reads next.
  RebuildNow(*this);
}

// The tip goes to the side of the cell that faces the middle of the screen. If it has no room
// there, it goes above or below the cell.
void RewardItemTipsPopup::SetPerfectPos(const RectTransform& target, float differ) {
  const RectTransform& screen = RectOf(*this);
  const auto corners = target.WorldCorners();
  const Vector2 low = screen.ScreenToLocal(Vector2(corners[0]));
  const Vector2 high = screen.ScreenToLocal(Vector2(corners[2]));
  const Vector2 cell = (low + high) / 2.f, cellHalf = (high - low) / 2.f;
  // The sum is not finite if either coordinate is not, so one test covers both. The tip then goes
  // to the middle.
  if (!std::isfinite(cell.x + cell.y)) return _rectBg->SetAnchoredPosition({0, 0});

  const Vector2 half = _rectBg->Size() / 2.f;
  // The farthest that the tip's centre may lie from the middle. For a screen 1920 wide, a margin
  // of 20 and a tip 400 wide, that is 960 - 20 - 200 = 740. The floor of 0 keeps the bounds of the
  // clamp in order when the tip is larger than the screen.
  const Vector2 limit = glm::max(screen.Size() / 2.f - _maxDifferX - half, Vector2(0));
  const Vector2 inward(cell.x < 0 ? 1 : -1, cell.y < 0 ? 1 : -1);
  // Beside the cell, with the outer edges level. A cell at y -300 with half height 50 and a tip
  // with half height 120 give -300 + 70 = -230, so both bottoms lie at -350.
  Vector2 place(cell.x + inward.x * (cellHalf.x + half.x + differ),
                cell.y + inward.y * (half.y - cellHalf.y));
  const bool centred = std::abs(cell.x) < 0.5f;
  // A cell on the middle line has no inward side, so it takes this branch as well. Only then does
  // differ widen the vertical gap.
  if (centred || std::abs(place.x) > limit.x)
    place = {cell.x, cell.y + inward.y * (cellHalf.y + half.y + (centred ? differ : 0))};
  _rectBg->SetAnchoredPosition(glm::clamp(place, -limit, limit));
}
