/*
 * Reports a definition whose id was left empty; a subclass with its own Check calls this one from
 * it.
 */
#include "data/identified_definition.h"

#include "data/content_check.h"

void IdentifiedDefinition::Check(ContentCheck& check) const {
  check.Expect(!_uniqueId.IsEmpty(), "_uniqueId", "is missing");
}
