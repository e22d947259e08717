#pragma once

#include "engine/base/Object.h"

// The model of a family of panels: keeps their data, opens and closes them. Each is a singleton.
//   class CBuyProxy : public CProxyBase, public CSingleton<CBuyProxy> { … };
class CProxyBase : public Object {};
