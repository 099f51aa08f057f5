/*
 * Switches the button and its picture together; a clickable one gets an empty material.
 */
#include "commerce/popups/fule_item.h"

#include "engine/world/component_class.h"

REGISTER_COMPONENT(FuleItem);

void FuleItem::SetCanClick(bool isClick) {
  _button->SetInteractable(isClick);
  _buttonImage->SetMaterial(isClick ? Asset<Material>() : _uiBw);
}
