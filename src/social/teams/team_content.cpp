#include "social/teams/team_content.h"

#include "engine/base/pending.h"
#include "engine/world/component_class.h"

REGISTER_COMPONENT(TeamContent);

void TeamContent::Reset() { Pending("the team lobby"); }
void TeamContent::Refresh() { Pending("the team lobby"); }
void TeamContent::LeaveTeam() { Pending("the team lobby"); }
