#pragma once

#include "core/definitions/definition_set.h"
#include "engine/fields/mapping.h"

// A reading that decides for itself what the references to definitions mean.
class DefinitionReading : public Reading {
 public:
  using Reading::Reading;

  // Null leaves the field as it is.
  virtual DefinitionAsset* Resolve(const std::string& className, const Json& reference) = 0;
};
