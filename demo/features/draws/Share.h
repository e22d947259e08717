#pragma once

#include "demo/server/Trade.h"

// One of the prizes of a machine of "table/gashapon.xml", by their rates.
Amount drawOne(XmlRow machine);
