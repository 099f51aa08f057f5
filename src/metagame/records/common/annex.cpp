/*
 * Holds the explicit instantiation of the Annex type description that annex.h declares extern.
 */
#include "metagame/records/common/annex.h"

#include "engine/fields/type.h"

template const Type& engine::TypeOf<HandlerResponses::Email::Annex>();
