/*
 * Draws the two kinds of line in the store's record: boxes opened for the clan and cards bought by
 * members. Each Setup looks up the item's data for a record from the server and fills the labels,
 * with empty texts where the data is not found. Only the box line has a button; its press passes a
 * contribution check before the event goes out.
 */
#include "social/clans/store/store_record_cells.h"

#include "app/catalogue.h"
#include "app/session.h"
#include "core/text/format.h"
#include "data/chests/chest_data.h"
#include "data/clans/clan_data.h"
#include "data/clans/social_card_item_data.h"
#include "data/clans/social_goods.h"
#include "engine/base/strings.h"
#include "engine/canvas/controls/button.h"
#include "engine/canvas/graphics/image.h"
#include "engine/canvas/text/text.h"
#include "engine/world/component_class.h"
#include "metagame/records/clans/clan.h"
#include "platform/localization/time_localization.h"
#include "profile/local_profile.h"
#include "social/clans/facts/clan_log.h"
#include "ui/kit/labels.h"
#include "ui/texts/player_text.h"
#include "ui/wiring.h"

REGISTER_COMPONENT(SocialStoreRecordItemCell);
REGISTER_COMPONENT(SocialStoreRecordCardItemCell);

void SocialStoreRecordItemCell::Wire(Wiring& w) {
  w.Click(_receiveBtn, &SocialStoreRecordItemCell::ReceiveItem);
}

void SocialStoreRecordItemCell::SetProcessing(bool processing) {
  _receiveBtn->SetInteractable(!processing);
}

void SocialStoreRecordItemCell::Setup(const ClanPackBox& box) {
  _pack = box;
  const Def<SocialMemberItemData> data = App::SocialMemberItemDatas().Get(box.packBoxId);
  // The box may name an item that the catalogue doesn't have, or one without a chest. The title is
  // then empty and the common text is used if there is no data.
  const Def<ChestData> chest =
      data && !data->Reward().chests.empty() ? data->Reward().chests[0] : nullptr;
  const bool fromGame = data && data->ClanPackType() == ClanPackType::ASSISTANCE;
  // The buyer's name is text from a player, so its tags are escaped before it goes into the label.
  _description->SetText(
      (fromGame ? _assistanceKey : _commonKey)
          .GetLocalized(Utils::EscapeTags(box.buyerName), chest ? chest->Title() : ""));
  if (chest) _icon->SetSprite(chest->Thumbnail());
  _buyTime->SetText(Utils::DayAndTimeText(box.createdAt));
  _curText->SetText(Format("{0}/{1}", box.claimUids.size(), box.claimLimit));
  _buyer->SetActive(box.buyerId == App::UserProfile().Id());
  // One status decides both the button and the text beside it, so the two can't disagree.
  const PackBoxes::Status status = PackBoxes::StatusOf(box);
  _receiveBtn->SetActive(status == PackBoxes::Status::Claimable);
  ui::ShowOrHide(*_statusText, PackBoxes::TextOf(status));
}

void SocialStoreRecordItemCell::ReceiveItem() {
  if (PackBoxes::CheckContribution(App::SocialMemberItemDatas().Get(_pack.packBoxId)))
    ReceiveItemAction.Raise(*this);
}

void SocialStoreRecordCardItemCell::Setup(const HandlerResponses::Clans::ClanLogNotice& notice) {
  const Def<SocialCardItemData> card = ClanCardOf(notice);
  // The count arrives as text, and anything that isn't a number becomes 0. It is capped at the
  // card's limit: "57" with a limit of 50 shows 50 of 50, and the effect is worked out for 50 too.
  int buyers = ParseNumber<int>(notice.targetValue).value_or(0);
  if (card) buyers = std::min(buyers, card->BuyerLimit());
  _description->SetText(_descriptionKey.GetLocalized(Utils::EscapeTags(notice.triggerName),
                                                     card ? card->Title() : ""));
  _attributeText->SetText(card ? ClanCardEffect(*card, buyers) : "");
  _timeText->SetText(Utils::DayAndTimeText(notice.createTime));
  _curText->SetText(card ? _buyersKey.GetLocalized(buyers, card->BuyerLimit()) : "");
  ui::ShowOrHide(*_icon, card ? card->Thumbnail() : nullptr);
}
