#include "core/definitions/definition_class.h"
#include "data/themes/gashapon_window_ui_data.h"
#include "data/themes/pass_port_ui_data.h"

REGISTER_DEFINITION(GashaponWindowUIData);
REGISTER_DEFINITION(PassPortUIData);
