/*
 * Fills an offer with its terms of sale and, if it has them, its looks, then turns keys, colour
 * text and asset ids into things the game can show.
 */
#include "data/packs/remote_offer_data.h"

#include "data/catalogue.h"
#include "data/packs/string_image_dict.h"

RemoteOfferData::TemplateId RemoteOfferData::GetObjectTemplateId(
    const HandlerResponses::AssetId& asset) {
  if (asset.guid.empty()) return std::nullopt;
  return AssetSystem::ObjectTemplateId(asset.guid, asset.fileId);
}

void RemoteOfferData::Initialize(Sale sale, Presentation presentation) {
  InitializeWithoutPopupInfos(std::move(sale));
  _shown = std::move(presentation);
  // The icon is looked up once, here. Without a dictionary the offer keeps the icon it had, which
  // is none for a new offer.
  if (const auto& icons = Catalogue::Current().offesIconsDict)
    _buttonIcon = icons->GetSprite(_shown.buttonIconKey);
}

void RemoteOfferData::InitializeWithoutPopupInfos(Sale sale) {
  _sale = std::move(sale);
  name = _sale.name.empty() ? "RemoteOffer" : _sale.name;
  SetUniqueId(_sale.id);
}

std::shared_ptr<BuyablePackItem> RemoteOfferData::CreateItem() { return CreateRemoteOfferItem(); }

std::shared_ptr<RemoteOfferItem> RemoteOfferData::CreateRemoteOfferItem() {
  return std::make_shared<RemoteOfferItem>(this);
}

std::optional<Color> RemoteOfferData::ButtonBgColor() const {
  if (_shown.buttonBgColor.empty()) return std::nullopt;
  // Missing text gives no colour at all, but text that can't be parsed gives this fixed one.
  return Color::Parse(_shown.buttonBgColor).value_or(Color::Rgb(0x616650));
}

std::vector<AssetSystem::AssetId> RemoteOfferData::AssetsToDownload() const {
  // Only the button's template is listed. The popup's and the store card's have to be requested
  // separately.
  if (const TemplateId button = ButtonTemplate()) return {*button};
  return {};
}
