#pragma once

#include "core/definitions/definition_asset.h"

// Lays the server's JSON over the authored fields of a definition, by their stored names, and logs
// it. It is all or nothing: a value that cannot be read is logged, and everything stays as it was.
// The id never changes, and a field keeps its value when it names a definition that we do not have.
void OverwriteDefinition(DefinitionAsset& definition, const Json& fields);
