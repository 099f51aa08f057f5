/*
 * Makes popups and picks who shows them: `Build` puts a new builder under the screen manager, if
 * there is one, and gives it the first displayer of the shared registry. The purchase question
 * takes the same path.
 */
#include "ui/popups/popup.h"

#include "ui/build.h"
#include "ui/screen_manager.h"
#include "ui/texts/localized_texts_common.h"

namespace PopUp {
namespace {

struct DefaultPopupDisplayer final : Tracked, IPopUpDisplayer {
  void ShowPopUp(SceneObject& popup) override { popup.SetActive(true); }
  void HidePopUp(SceneObject& popup) override { popup.SetActive(false); }
};

struct Registry {
  DefaultPopupDisplayer fallback;
  std::vector<Ref<IPopUpDisplayer>> displayers;
};

}  // namespace

PopUpBuilder& Build() {
  const auto* screens = GameScreen::ScreenManager::Instance();
  return ui::Build<PopUpBuilder>(screens ? &screens->Object() : nullptr).WithDisplayer(Displayer());
}

IPopUpDisplayer& Displayer() {
  // Empty references must go first, or `front` could be one of them.
  std::erase(Displayers(), AnyRef());
  return Displayers().empty() ? Service<Registry>().fallback : *Displayers().front();
}

std::vector<Ref<IPopUpDisplayer>>& Displayers() { return Service<Registry>().displayers; }

void PurchaseConfirmationPop(int64_t cost, PopUpAction buyAction) {
  const LocalizedTextsCommon& texts = LocalizedTextsCommon::Instance();
  // A cost of 1200 gives the button the text "1,200", followed by the currency's icon.
  const PopUpButtonData buy{
      .action = std::move(buyAction),
      .elements = {Format("{0:N0}", cost), PopUpImgElement{Currency::PointCurrency}}};
  Build()
      .WithConfirmation(texts.PurchaseConfirmationTitle, texts.PurchaseConfirmationContentForPoint,
                        buy)
      .Show();
}

}  // namespace PopUp
